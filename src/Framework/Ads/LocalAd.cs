namespace Veltrix.Ad;

/// <summary>Stands in for a network's ad with a screen from a bundle. The screen is loaded once and can be shown repeatedly.</summary>
public sealed class LocalAd
{
    private string mUnit = "";
    private SceneObject? mTemplate;
    private UILocalAd? mShown;
    private bool mIsLoading;

    public event Action? Loaded;
    public event Action? FailedToLoad;
    public event Action? Opening;

    /// <summary>Raised when the ad was watched to its end, before <see cref="Closed"/>.</summary>
    public event Action? Rewarded;

    public event Action? Closed;

    /// <summary>Loads the screen at a path "folder/bundle/asset". If it is already loaded, <see cref="Loaded"/> is raised at once.</summary>
    public void Load(string unit)
    {
        if (mTemplate != null && unit == mUnit)
        {
            Loaded?.Invoke();
        }
        else if (!unit.Contains('/', StringComparison.Ordinal))
        {
            // Providers can be configured without ad units.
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
        // The ad stays open when the scene changes.
        Runtime.Current.Scenes.KeepOnSceneChange(screen);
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

    /// <summary>Loads the screen asynchronously: its images are large and not needed at once.</summary>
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
