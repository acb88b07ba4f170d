using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>
/// Loads a screen or a tutorial from a bundle and creates it. The loading gear is shown meanwhile; if loading fails, the player can
/// retry or go back. Exactly one of the two callbacks is called, unless the request is cancelled.
/// </summary>
public sealed class ScreenRequest
{
    private static int mGearRequests;
    private static bool mIsOffering;

    private readonly string mPath;

    /// <summary>The object whose method receives the screen, or null. If it is destroyed first, the request is cancelled.</summary>
    private readonly object? mReceiver;
    private readonly Action<SceneObject> mOnOpened;
    private readonly Action? mOnGivenUp;
    private readonly bool mShowsGear;
    private readonly bool mIsOffer = mIsOffering;
    private bool mIsGearShown;
    private bool mHasEnded;
    private Scene? mScene;
    private bool mWasLoggedIn;

    /// <summary>Used to cancel an offered screen when the player leaves the hub state.</summary>
    private StateManager? mStateManager;

    private ScreenRequest(string path, object? receiver, Action<SceneObject> onOpened, Action? onGivenUp, bool showGear)
    {
        mPath = path;
        mReceiver = receiver;
        mOnOpened = onOpened;
        mOnGivenUp = onGivenUp;
        mShowsGear = showGear;
    }

    /// <summary>Whether the screen is loading; false while the player is asked whether to retry.</summary>
    public bool pIsLoading { get; private set; }

    /// <summary>
    /// Creates a request for a prefab "folder/bundle/asset". If <paramref name="onGivenUp"/> is null, the player can only retry when
    /// loading fails.
    /// </summary>
    public static ScreenRequest For<T>(string path, Action<T> onOpened, Action? onGivenUp = null, bool showGear = true) where T : Component =>
        new(path, onOpened.Target, copy => onOpened(copy.Get<T>()!), onGivenUp, showGear);

    /// <summary>
    /// Runs code that requests a screen for which the player has not asked. Such a screen opens only while the player stays in the
    /// same hub state, and if it fails to load, no dialog appears.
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

    /// <summary>Starts or repeats the request. If the prefab is already loaded, the screen is created at once.</summary>
    public void Send()
    {
        if (!mHasEnded)
        {
            mScene = Runtime.Current.Scenes.Active;
            mWasLoggedIn = UserInfo.pIsReady;
            if (mIsOffer && mStateManager == null && StateManager.pInstance != null)
            {
                mStateManager = StateManager.pInstance;
                mStateManager.OnStateChanged += OnHubStateChanged;
            }
            ShowGear(mShowsGear);
            pIsLoading = true;
            ResourceManager.LoadAssetFromBundle(mPath, OnLoaded, typeof(SceneObject));
        }
    }

    /// <summary>Cancels the request: neither the screen nor the dialog for a retry appears.</summary>
    public void Cancel()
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
        pIsLoading = false;
        // An object that is destroyed in this frame has not cancelled its request yet.
        bool isReceiverDestroyed = mReceiver is EngineObject && EngineObject.IsNullOrDestroyed(mReceiver);
        // The screen belongs to the player who was logged in, so the request is cancelled when that player logs out.
        bool hasPlayerLeft = mWasLoggedIn && (!UserInfo.pIsReady || WWWAsync.pInstance.pIsLoggingOut || ResourceManager.pLevelToLoad == GameConfig.pLoginScene);
        if (isReceiverDestroyed || hasPlayerLeft || (mIsOffer && (ResourceManager.pIsTransition || Runtime.Current.Scenes.Active != mScene)))
        {
            Cancel();
        }
        if (mHasEnded)
        {
            // A scene change has already unloaded the old scene's bundles.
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
            // A tutorial that the player has already completed destroys itself when it is created.
            ResourceManager.Unload(mPath);
            mOnGivenUp?.Invoke();
            return;
        }
        copy.Name = template.Name;
        BundleReference.Add(copy, mPath);
        mOnOpened(copy);
    }

    private void GiveUp()
    {
        if (!mHasEnded)
        {
            End();
            mOnGivenUp?.Invoke();
        }
    }

    private void End()
    {
        mHasEnded = true;
        pIsLoading = false;
        if (mStateManager != null)
        {
            mStateManager.OnStateChanged -= OnHubStateChanged;
        }
        mStateManager = null;
    }

    private void OnHubStateChanged(HubState state, List<object?> parameters) => Cancel();

    /// <summary>Shows the loading gear as long as at least one request needs it.</summary>
    private void ShowGear(bool show)
    {
        if (show == mIsGearShown)
        {
            return;
        }
        mIsGearShown = show;
        mGearRequests += show ? 1 : -1;
        UICursorManager.ShowExclusiveLoadingGear(mGearRequests > 0);
    }
}
