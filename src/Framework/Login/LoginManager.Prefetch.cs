using Veltrix.Ui;

namespace Veltrix.Accounts;

// The title, and the download that a tap on it begins.
public partial class LoginManager
{
    /// <summary>What can be used from the start, and again when the download is done.</summary>
    public List<SceneObject?> _ActivateOnPrefetchDone = [];

    private bool mStartPrefetching;
    private bool mShowPrefetchPermissionDB = true;
    private bool mPrefetchDone;

    /// <summary>The player wants to begin: asks whether what is missing may be downloaded.</summary>
    public virtual void ShowPrefetchPermissionDB()
    {
        PrefetchManager? prefetch = PrefetchManager.pInstance;
        if (prefetch != null && prefetch.pPrefetchState == PrefetchState.DONE)
        {
            // Back from a login that failed.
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

    /// <summary>Lets the player begin anew from the title, as one who has just come.</summary>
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

    private void LeadToPrefetch()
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
