using Veltrix.Ui;

namespace Veltrix.Product;

public partial class PrefetchManager
{
    private const string PERMISSION_GRANTED = "PermissionGranted";

    public float _NetworkCheckTime = 1f;
    public LocaleString _OfflineFailedText = new("You lost your Internet connection! Please connect to the Internet to continue downloading.");
    public LocaleString _OnlineFailedText = new("You couldn't connect to the Quellaran servers. Please try to connect again later.");
    public LocaleString _PrefetchPermissionText = new("");

    /// <summary>Lies behind the error dialog.</summary>
    public Color _MaskColor = new(0.5f, 0.5f, 0.5f, 0.5f);

    private readonly List<SceneObject> mPermissionNotifyList = [];
    private UIGenericDB? mErrorDB;
    private bool mIsNetworkLost;
    private float mNetworkCheckTimer;

    /// <summary>Raised when the player lets the download begin.</summary>
    public static event Action? pOnPermissionAccepted;

    /// <summary>What comes from this machine costs the player neither time nor money.</summary>
    private static bool pIsFromHere => Uri.TryCreate(ProductConfig.pInstance?.GetDataURL(""), UriKind.Absolute, out Uri? server) && server.IsLoopback;

    /// <summary>Asks the player whether so much may be downloaded; false when there is nothing to ask.</summary>
    public virtual bool CanShowPermissionDB(SceneObject messageObject)
    {
        if (Runtime.Current.Store.Has(PERMISSION_GRANTED) || mState != PrefetchState.WAIT_FOR_START || pTotalBundlesSize <= 0f || pIsFromHere)
        {
            return false;
        }
        UICursorManager.SetCursor("Arrow", true);
        AddToPermissionNotifyList(messageObject);
        string size = MathF.Ceiling(pTotalBundlesSize / 1024f).ToString(System.Globalization.CultureInfo.InvariantCulture);
        string text = _PrefetchPermissionText.GetLocalizedString().Replace("[Size]", size, StringComparison.Ordinal);
        GameUtilities.DisplayGenericDB("PfUIGenericDB", text, null, Owner, null, nameof(OnPermissionAccepted), nameof(OnPermissionRejected));
        return true;
    }

    /// <summary>Adds an object that is told the player's answer.</summary>
    public void AddToPermissionNotifyList(SceneObject messageObject)
    {
        if (!mPermissionNotifyList.Contains(messageObject))
        {
            mPermissionNotifyList.Add(messageObject);
        }
    }

    public void OnPermissionAccepted()
    {
        Runtime.Current.Store.SetInt(PERMISSION_GRANTED, 1);
        pOnPermissionAccepted?.Invoke();
        TellAnswer("OnPrefetchPermissionAccepted");
    }

    public void OnPermissionRejected() => TellAnswer("OnPrefetchPermissionRejected");

    /// <summary>The player wants to go on. When the servers were out of reach, only asking them tells whether they are back.</summary>
    public void OnRetry()
    {
        OnDBClose();
        if (mHasFailed)
        {
            StartRoutine(TestConnection());
        }
    }

    /// <summary>Goes on after a failure, as soon as there is a connection.</summary>
    public void OnDBClose()
    {
        if (!Utilities.IsConnectedToWWW())
        {
            return;
        }
        CloseErrorDB();
        bool hadFailed = mHasFailed;
        mIsNetworkLost = false;
        mHasFailed = false;
        if (hadFailed)
        {
            DownloadBundles();
        }
    }

    /// <summary>Asks the content server for anything at all, and goes on when it answers.</summary>
    public IEnumerator TestConnection()
    {
        if (ProductConfig.pInstance is null)
        {
            yield break;
        }
        using NetRequest request = NetRequest.Get(ProductConfig.pInstance.ContentServerURL!.TrimEnd('/'));
        request.Send();
        while (!request.IsDone)
        {
            yield return null;
        }
        Utilities.ConnectedToInternet = request.Error.Length == 0;
        if (Utilities.ConnectedToInternet && mHasFailed)
        {
            OnDBClose();
        }
    }

    private void TellAnswer(string message)
    {
        foreach (SceneObject listener in mPermissionNotifyList.ToArray())
        {
            if (listener != null)
            {
                listener.Send(message);
            }
        }
    }

    private void ShowErrorDB()
    {
        if (!mHasFailed || !pVisible || mErrorDB != null)
        {
            return;
        }
        bool isOnline = Utilities.IsConnectedToWWW();
        mIsNetworkLost = !isOnline;
        mErrorDB = GameUtilities.DisplayGenericDB("PfUIGenericDB", (isOnline ? _OnlineFailedText : _OfflineFailedText).GetLocalizedString(), null, Owner, nameof(OnRetry), destroyOnClick: false);
        if (mErrorDB != null)
        {
            mErrorDB.SetExclusive(_MaskColor);
            Runtime.Current.Scenes.Keep(mErrorDB.Owner);
        }
    }

    private void CloseErrorDB()
    {
        if (mErrorDB != null)
        {
            mErrorDB.RemoveExclusive();
            mErrorDB.Destroy();
        }
        mErrorDB = null;
    }

    /// <summary>Stops when the connection is lost and goes on when it is back; true while downloads can go on.</summary>
    private bool WatchConnection()
    {
        bool isOnline = Utilities.IsConnectedToWWW();
        if (mErrorDB != null)
        {
            if (!isOnline && !mIsNetworkLost)
            {
                mIsNetworkLost = true;
                mErrorDB.SetText(_OfflineFailedText.GetLocalizedString(), false);
            }
            return false;
        }
        if (mState == PrefetchState.WAIT && isOnline)
        {
            GoOn();
        }
        if (isOnline || pDownloadBundleCount == 0 || mState < PrefetchState.WAIT_FOR_START)
        {
            return isOnline;
        }
        mState = PrefetchState.WAIT;
        if (!mHasFailed)
        {
            mBundles.DropLoading();
            WWWAsync.KillAsyncLoads();
            mHasFailed = true;
            ShowErrorDB();
        }
        return false;
    }

    /// <summary>The connection is back. What the player has not begun yet still waits for that.</summary>
    private void GoOn()
    {
        if (mHasBegun)
        {
            OnDBClose();
        }
        else
        {
            mHasFailed = false;
            mState = PrefetchState.WAIT_FOR_START;
        }
    }

    private void WatchMobileData(float seconds)
    {
        mNetworkCheckTimer -= seconds;
        if (mNetworkCheckTimer <= 0f)
        {
            mNetworkCheckTimer = _NetworkCheckTime;
            Show(mNetworkMessage, Runtime.Current.Device.Internet == Reachability.MobileData);
        }
    }
}
