using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>
/// The one way to a screen, or a tutorial, out of a bundle. The gear turns until it is there; when it does not arrive, the
/// player can try again or go back. Who asked hears of exactly one end, unless the request was dropped.
/// </summary>
public sealed class ScreenRequest
{
    private static int mGears;
    private static bool mIsOffering;

    private readonly string mPath;

    /// <summary>Whose method waits for the screen, if it is somebody's.</summary>
    private readonly object? mAsker;
    private readonly Action<SceneObject> mOnOpened;
    private readonly Action? mOnGivenUp;
    private readonly bool mShowsGear;
    private readonly bool mIsOffer = mIsOffering;
    private bool mHasGear;
    private bool mIsOver;
    private Scene? mScene;
    private bool mHasPlayer;

    /// <summary>Tells when the player leaves the place at which an offered screen is wanted.</summary>
    private StateManager? mPlaces;

    private ScreenRequest(string path, object? asker, Action<SceneObject> onOpened, Action? onGivenUp, bool showGear)
    {
        mPath = path;
        mAsker = asker;
        mOnOpened = onOpened;
        mOnGivenUp = onGivenUp;
        mShowsGear = showGear;
    }

    /// <summary>Asks for a copy of a template "folder/bundle/asset". Without something to do when the player gives up, only another try is offered.</summary>
    public static ScreenRequest For<T>(string path, Action<T> onOpened, Action? onGivenUp = null, bool showGear = true) where T : Component =>
        new(path, onOpened.Target, copy => onOpened(copy.Get<T>()!), onGivenUp, showGear);

    /// <summary>
    /// Opens a screen for which the player has not asked: it comes only as long as the player stays at this place of the hub, and
    /// when it does not arrive, it is given up without a question.
    /// </summary>
    public static void Offer(Action open)
    {
        bool wasOffering = mIsOffering;
        mIsOffering = true;
        try
        {
            open();
        }
        finally
        {
            mIsOffering = wasOffering;
        }
    }

    /// <summary>Sends the request, or sends it again. What is loaded already is there at once.</summary>
    public void Send()
    {
        if (!mIsOver)
        {
            mScene = Runtime.Current.Scenes.Active;
            mHasPlayer = UserInfo.pIsReady;
            if (mIsOffer && mPlaces == null && StateManager.pInstance != null)
            {
                mPlaces = StateManager.pInstance;
                mPlaces.OnStateChanged += OnPlaceChanged;
            }
            ShowGear(mShowsGear);
            ResourceManager.LoadAssetFromBundle(mPath, OnLoaded, typeof(SceneObject));
        }
    }

    /// <summary>Nobody waits any longer: neither a screen nor a question comes.</summary>
    public void Drop()
    {
        End();
        ShowGear(false);
    }

    private void OnLoaded(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        // Who is destroyed in this frame has not dropped the request yet.
        bool isAskerGone = mAsker is EngineObject && EngineObject.IsGone(mAsker);
        // What the screen shows, and whom it belongs to, go with the player.
        bool isPlayerGone = mHasPlayer && (!UserInfo.pIsReady || WWWAsync.pInstance.pIsPlayerLeaving || ResourceManager.pLevelToLoad == GameConfig.pLoginScene);
        if (isAskerGone || isPlayerGone || (mIsOffer && (ResourceManager.pIsTransition || Runtime.Current.Scenes.Active != mScene)))
        {
            Drop();
        }
        if (mIsOver)
        {
            // A change of scenes has given everything back by itself.
            if (inObject is SceneObject && Runtime.Current.Scenes.Active == mScene)
            {
                ResourceManager.Unload(mPath);
            }
            return;
        }
        ShowGear(false);
        if (inObject is not SceneObject template)
        {
            if (mIsOffer)
            {
                GiveUp();
                return;
            }
            RetryDialog.Ask(Send, mOnGivenUp is null ? null : GiveUp);
            return;
        }
        End();
        SceneObject copy = Instantiate(template);
        if (copy == null)
        {
            // A lesson that the player knows is gone at once.
            ResourceManager.Unload(mPath);
            mOnGivenUp?.Invoke();
            return;
        }
        copy.Name = template.Name;
        BundleUser.Add(copy, mPath);
        mOnOpened(copy);
    }

    private void GiveUp()
    {
        if (!mIsOver)
        {
            End();
            mOnGivenUp?.Invoke();
        }
    }

    private void End()
    {
        mIsOver = true;
        if (mPlaces != null)
        {
            mPlaces.OnStateChanged -= OnPlaceChanged;
        }
        mPlaces = null;
    }

    private void OnPlaceChanged(HubState state, List<object?> parameters) => Drop();

    /// <summary>The gear turns as long as one of the requests wants it.</summary>
    private void ShowGear(bool show)
    {
        if (show == mHasGear)
        {
            return;
        }
        mHasGear = show;
        mGears += show ? 1 : -1;
        UICursorManager.ShowExclusiveLoadingGear(mGears > 0);
    }
}
