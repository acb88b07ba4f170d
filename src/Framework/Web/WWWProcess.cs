namespace Veltrix.Web;

/// <summary>One download or post of the queue.</summary>
internal sealed partial class WWWProcess : IWWWAsync
{
    private const string TIME_OUT_ERROR = "Empty reply from server";
    private const string OFFLINE_ERROR = "No Internet Connection";
    private const string DATA_TAMPERED_ERROR = "Data Validation Failed";
    private const string RESPONSE_SIGNATURE_KEYNAME = "SIGNATURE";
    private const int DEFAULT_TIME_OUT = 30;
    private const float PROGRESS_STEP = 0.25f;

    /// <summary>A quicker answer leaves so much of <see cref="mSlowness"/>.</summary>
    private const float SLOWNESS_KEPT = 0.9f;

    /// <summary>For how many seconds the services have lately let callers wait. Nobody gives up before they would answer.</summary>
    private static float mSlowness;

    private NetRequest? mWebRequest;
    private WWWEventHandler? mEventDelegate;
    private string mURL = "";
    private bool mProcessProgressEvents;
    private bool mIsFinal;
    private int mNumRetries;
    private float mTimer;
    private float mProgressSeen;
    private float mLastProgress;
    private float mTimeSent;
    private float mTimeTried;

    public NetRequest? pWebRequest => mWebRequest;

    public string pURL => mWebRequest is null ? "" : mURL;

    public ResourceType pResourceType { get; private set; }

    public bool pIsDone => mWebRequest?.IsDone ?? false;

    public float pProgress => mWebRequest is null ? 0f : mServiceRequest is null ? mWebRequest.DownloadProgress : mWebRequest.UploadProgress;

    public string pError => mWebRequest?.Error ?? "";

    public string pData => mWebRequest?.Text ?? "";

    public byte[]? pBytes => mWebRequest?.Bytes;

    public Texture? pTexture => mWebRequest?.Texture;

    public AudioClip? pAudioClip => mWebRequest?.AudioClip;

    public object? pMovie => null;

    public AssetBundle? pAssetBundle => mWebRequest?.Bundle;

    public bool pFromCache { get; private set; }

    /// <summary>One frame's step; true when the process has ended.</summary>
    public bool Update()
    {
        if (mIsRefused)
        {
            VlxDebug.LogError($"*****WWWAsync {mURL}: a login is not sent over an open connection", 0);
            Raise(WWWAsyncEvent.ERROR);
            return true;
        }
        if (mWebRequest is null)
        {
            Start();
            return false;
        }
        return mWebRequest.IsDone ? Finish() : Watch();
    }

    /// <summary>Gives the request up, without an event.</summary>
    public void Kill()
    {
        mWebRequest?.Dispose();
        mWebRequest = null;
    }

    /// <summary>A picture that arrives while the scene changes would be lost with the old scene.</summary>
    public void OnSceneLoaded(string inSceneName)
    {
        if (pResourceType != ResourceType.IMAGE || mWebRequest is null)
        {
            return;
        }
        VlxDebug.LogError("Downloading texture during scene transition is not allowed. Aborting the texture download : " + mURL, WWWAsync.DEBUG_LEVEL);
        Raise(WWWAsyncEvent.ERROR);
        WWWAsync.Remove(this);
    }

    /// <summary>Sends the request as soon as what it needs is there.</summary>
    private void Start()
    {
        if (mServiceRequest is null)
        {
            StartDownload();
        }
        else if (WWWAsync.pProductRules is not null)
        {
            StartPost();
        }
    }

    private bool Finish()
    {
        if (mWebRequest!.Error.Length == 0 && mServiceRequest is not null && IsDataTampered())
        {
            return ProcessError(DATA_TAMPERED_ERROR);
        }
        if (!mIsFinal)
        {
            mIsFinal = true;
            return false;
        }
        if (mWebRequest.Error.Length > 0)
        {
            return ProcessError(mWebRequest.StatusCode != 0 ? mWebRequest.Error : OFFLINE_ERROR);
        }
        Utilities.ConnectedToInternet = true;
        if (mServiceRequest is not null)
        {
            mSlowness = Math.Max(Runtime.Current.Time.UnscaledNow - mTimeTried, mSlowness * SLOWNESS_KEPT);
        }
        VlxDebug.LogFastP(WWWAsync.DEBUG_LEVEL, "*****WWWAsync processing done. Total time for ", mWebRequest.Url, " = ", Runtime.Current.Time.SinceStart - mTimeSent);
        Raise(WWWAsyncEvent.COMPLETE);
        return true;
    }

    /// <summary>Watches a running request: one whose progress stands still for too long is given up.</summary>
    private bool Watch()
    {
        float progress = pProgress;
        // A post has been sent long before the last of a long answer is here.
        float moved = mWebRequest!.UploadProgress + mWebRequest.DownloadProgress;
        mTimer = moved == mProgressSeen ? mTimer + Runtime.Current.Time.UnscaledDelta : 0f;
        mProgressSeen = moved;
        if (mTimer > GetPatience())
        {
            mTimer = 0f;
            return ProcessError(TIME_OUT_ERROR);
        }
        if (progress > mLastProgress + PROGRESS_STEP)
        {
            mLastProgress = progress;
            VlxDebug.LogFastP(WWWAsync.DEBUG_LEVEL, "*****WWWAsync progress update: ", mURL, " is ", MathF.Round(progress * 100f), "%");
        }
        if (mProcessProgressEvents)
        {
            Raise(WWWAsyncEvent.PROGRESS);
        }
        return false;
    }

    /// <summary>For how many seconds this try may stand still.</summary>
    private float GetPatience()
    {
        float longest = TimeOut(isPost: mServiceRequest is not null);
        if (mServiceRequest is not { pPatience: > 0 and var patience })
        {
            return longest;
        }
        // Three tries last as long as ever, but the last one also hears services that have become slow.
        float forThisTry = patience * (2 + mNumRetries) / 3f;
        return Math.Min(Math.Max(forThisTry, 2f * mSlowness), longest);
    }

    /// <summary>For how many seconds a request may stand still.</summary>
    internal static int TimeOut(bool isPost)
    {
        EnvironmentDetails? details = ProductSettings.pInstance!.GetEnvironmentDetails();
        return details is null ? DEFAULT_TIME_OUT : isPost ? details._PostTimeOutInSecs : details._DownloadTimeOutInSecs;
    }

    /// <summary>Sends the request again where the policy allows it, else reports the failure.</summary>
    private bool ProcessError(string errorText)
    {
        // The caller may have named it by a path only.
        string address = mWebRequest!.Url;
        VlxDebug.LogError($"*****WWWAsync {address} processing error: {errorText}  {mNumRetries}", 0);
        if (Utilities.OnServerError(errorText, address, ref mNumRetries))
        {
            VlxDebug.LogFastP(WWWAsync.DEBUG_LEVEL, "\tStarting retry attempt ", mNumRetries);
            if (mServiceRequest is not null && mWebRequest is not { StatusCode: >= 400 })
            {
                mServiceRequest.pIsRepeated = true;
            }
            Kill();
            mProgressSeen = 0f;
            mLastProgress = 0f;
            Start();
            return false;
        }
        Raise(WWWAsyncEvent.ERROR);
        return true;
    }

    internal void Raise(WWWAsyncEvent asyncEvent)
    {
        WWWEventHandler? handler = mEventDelegate;
        if (asyncEvent.IsFinal())
        {
            // A handler that gives its transfer up hears of no second end.
            mEventDelegate = null;
        }
        try
        {
            handler?.Invoke(asyncEvent, this);
        }
        catch (Exception failure)
        {
            VlxDebug.LogError("System exception caught: " + failure, 0);
        }
    }
}
