namespace Veltrix.Ad;

/// <summary>What a network would send: here a screen out of a bundle. It is loaded once and can be shown again and again.</summary>
public sealed class LocalAd
{
    private string mUnit = "";
    private SceneObject? mTemplate;
    private UILocalAd? mShown;
    private bool mIsLoading;

    public event Action? Loaded;
    public event Action? FailedToLoad;
    public event Action? Opening;

    /// <summary>It was watched to its end; comes before <see cref="Closed"/>.</summary>
    public event Action? Rewarded;

    public event Action? Closed;

    /// <summary>Fetches the screen with a path "folder/bundle/asset"; one that is there already answers at once.</summary>
    public void Load(string unit)
    {
        if (mTemplate != null && unit == mUnit)
        {
            Loaded?.Invoke();
        }
        else if (!unit.Contains('/', StringComparison.Ordinal))
        {
            // Providers are also set up without units.
            FailedToLoad?.Invoke();
        }
        else if (!mIsLoading)
        {
            mUnit = unit;
            mIsLoading = true;
            ResourceManager.Load(unit[..unit.LastIndexOf('/')], OnBundleLoaded, inDontDestroy: true);
        }
    }

    public void Show()
    {
        if (mShown != null || mTemplate == null)
        {
            return;
        }
        SceneObject screen = Instantiate(mTemplate);
        // A scene that changes meanwhile does not take it away.
        Runtime.Current.Scenes.Keep(screen);
        mShown = screen.Get<UILocalAd>()!;
        mShown.Ended += OnEnded;
        Opening?.Invoke();
    }

    public void Hide()
    {
        if (mShown != null)
        {
            Destroy(mShown.Owner);
        }
        mShown = null;
    }

    private void OnEnded(bool isWatched)
    {
        mShown = null;
        if (isWatched)
        {
            Rewarded?.Invoke();
        }
        Closed?.Invoke();
    }

    /// <summary>Its pictures are large, and nobody waits for them: they are read beside the frames.</summary>
    private void OnBundleLoaded(string url, ResourceLoadEvent loadEvent, float progress, object? bundle, object? userData)
    {
        if (bundle is AssetBundle loaded)
        {
            WWWAsync.AsyncLoad(mUnit, loaded, mUnit[(mUnit.LastIndexOf('/') + 1)..], typeof(SceneObject), OnLoaded, null);
        }
        else
        {
            OnLoaded(url, loadEvent, progress, null, userData);
        }
    }

    private void OnLoaded(string url, ResourceLoadEvent loadEvent, float progress, object? asset, object? userData)
    {
        if (!loadEvent.IsFinal())
        {
            return;
        }
        mIsLoading = false;
        mTemplate = asset as SceneObject;
        if (mTemplate == null)
        {
            FailedToLoad?.Invoke();
        }
        else
        {
            Loaded?.Invoke();
        }
    }
}
