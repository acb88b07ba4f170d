using Veltrix.Ui;

namespace Veltrix.Accounts;

// The title, and the download that starts when the player taps it.
public partial class LoginManager
{
    /// <summary>Objects that are enabled at the start, and again when the download is done.</summary>
    public List<SceneObject?> _ActivateOnPrefetchDone = [];

    private bool mStartPrefetching;

    /// <summary>Whether the title has yet to be shown in this scene. Only a tap on it leads to <see cref="ShowPrefetchPermissionDB"/>.</summary>
    private bool mShowPrefetchPermissionDB = true;

    private bool mPrefetchDone;

    /// <summary>Called when the player taps the title: starts the download of missing files, or first asks for permission.</summary>
    public virtual void ShowPrefetchPermissionDB()
    {
        PrefetchManager? prefetch = PrefetchManager.pInstance;
        if (prefetch != null && prefetch.pPrefetchState == PrefetchState.DONE)
        {
            // The player is back from a failed login.
            OnPrefetchDone();
        }
        else if (prefetch == null || !prefetch.CanShowPermissionDB(Owner))
        {
            mStartPrefetching = true;
        }
    }

    public void OnPrefetchPermissionAccepted()
    {
        UICursorManager.SetCursor("Loading", false);
        mStartPrefetching = true;
    }

    public void OnPrefetchPermissionRejected() => ShowTitle();

    /// <summary>Shows the title again, as after the start of the game.</summary>
    public void ReturnToTitle()
    {
        ShowWaiting(false);
        _EnableSilentLogin = true;
        ShowTitle();
    }

    private static void ShowTitle()
    {
        UITapToStart? title = Finder.OfType<UITapToStart>(includeInactive: true);
        if (title != null)
        {
            title.pVisible = true;
        }
    }

    private static void SetActive(List<SceneObject?> objects)
    {
        foreach (SceneObject? entry in objects)
        {
            if (entry == null)
            {
                continue;
            }
            if (entry.TryGet(out UIWidget? widget))
            {
                widget.pState = WidgetState.INTERACTIVE;
            }
            else
            {
                entry.IsActive = true;
            }
        }
    }

    private void UpdatePrefetch()
    {
        PrefetchManager? prefetch = PrefetchManager.pInstance;
        if (!ProductConfig.pIsReady || prefetch == null || prefetch.pPrefetchState != PrefetchState.WAIT_FOR_START)
        {
            return;
        }
        if (mShowPrefetchPermissionDB)
        {
            mShowPrefetchPermissionDB = false;
            ResourceManager.DestroyLoadScreen();
            ShowTitle();
        }
        if (mStartPrefetching)
        {
            mStartPrefetching = false;
            PrefetchManager.ShowDownloadProgress();
            PrefetchManager.StartPrefetch();
        }
    }

    private void OnPrefetchDone()
    {
        if (pInstance != this)
        {
            return;
        }
        mPrefetchDone = true;
        SetActive(_ActivateOnPrefetchDone);
        SceneObject? screen = Finder.ByName("PfUILogin");
        if (screen != null && screen.TryGet(out UILogin? login))
        {
            login.Login();
        }
    }
}
