namespace Veltrix.Web;

/// <summary>A download or a service request in the queue of <see cref="WWWAsync"/>.</summary>
internal sealed partial class WWWProcess : IWWWAsync
{
    private const string TIME_OUT_ERROR = "Empty reply from server";
    private const string OFFLINE_ERROR = "No Internet Connection";
    private const string DATA_TAMPERED_ERROR = "Data Validation Failed";
    private const string RESPONSE_SIGNATURE_KEYNAME = "SIGNATURE";
    private const int DEFAULT_TIME_OUT = 30;
    private const float PROGRESS_STEP = 0.25f;

    /// <summary>Fraction of <see cref="mMaxResponseTime"/> that remains after a faster response.</summary>
    private const float RESPONSE_TIME_DECAY = 0.9f;

    /// <summary>Longest recent response time of the services in seconds, which decreases with faster responses. Timeouts are never shorter than this.</summary>
    private static float mMaxResponseTime;

    private NetRequest? mWebRequest;
    private WWWEventHandler? mEventDelegate;
    private string mURL = "";
    private bool mProcessProgressEvents;
    private bool mHasWaitedOneFrame;
    private int mNumRetries;
    /// <summary>Seconds since the last progress.</summary>
    private float mTimer;
    private float mLastTotalProgress;
    private float mLastProgress;
    private float mTimeSent;
    private float mAttemptStartTime;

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

    /// <summary>Runs once per frame. Returns true when the transfer has ended.</summary>
    public bool Update()
    {
        if (mIsInsecure)
        {
            VlxDebug.LogError($"*****WWWAsync {mURL}: credentials are not sent over an unencrypted connection", 0);
            Raise(WWWAsyncEvent.ERROR);
            return true;
        }
        if (mWebRequest is null)
        {
            Start();
            return false;
        }
        return mWebRequest.IsDone ? Finish() : CheckProgress();
    }

    /// <summary>Cancels the request without an event.</summary>
    public void Kill()
    {
        mWebRequest?.Dispose();
        mWebRequest = null;
    }

    /// <summary>Cancels an image download, because the texture would be lost with the old scene.</summary>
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

    /// <summary>Sends the request as soon as everything that it needs is loaded.</summary>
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
        if (!mHasWaitedOneFrame)
        {
            mHasWaitedOneFrame = true;
            return false;
        }
        if (mWebRequest.Error.Length > 0)
        {
            return ProcessError(mWebRequest.StatusCode != 0 ? mWebRequest.Error : OFFLINE_ERROR);
        }
        Utilities.ConnectedToInternet = true;
        if (mServiceRequest is not null)
        {
            mMaxResponseTime = Math.Max(Runtime.Current.Time.UnscaledNow - mAttemptStartTime, mMaxResponseTime * RESPONSE_TIME_DECAY);
        }
        VlxDebug.LogFastP(
            WWWAsync.DEBUG_LEVEL,
            "*****WWWAsync processing done. Total time for ",
            mWebRequest.Url,
            " = ",
            Runtime.Current.Time.RealSecondsSinceStart - mTimeSent);
        Raise(WWWAsyncEvent.COMPLETE);
        return true;
    }

    /// <summary>Checks a running request, and ends or repeats it if it makes no progress for too long.</summary>
    private bool CheckProgress()
    {
        float progress = pProgress;
        // Includes the download, because a post is fully sent long before the end of a long response arrives.
        float totalProgress = mWebRequest!.UploadProgress + mWebRequest.DownloadProgress;
        mTimer = totalProgress == mLastTotalProgress ? mTimer + Runtime.Current.Time.UnscaledDelta : 0f;
        mLastTotalProgress = totalProgress;
        if (mTimer > GetTimeout())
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

    /// <summary>Returns how many seconds this attempt may last without progress.</summary>
    private float GetTimeout()
    {
        float maxTimeout = GetDefaultTimeout(isPost: mServiceRequest is not null);
        if (mServiceRequest is not { pTimeoutSeconds: > 0 and var timeout })
        {
            return maxTimeout;
        }
        // Each attempt waits longer than the one before: the total for three attempts stays the same, but the last one also succeeds
        // if the services have become slow.
        float attemptTimeout = timeout * (2 + mNumRetries) / 3f;
        return Math.Min(Math.Max(attemptTimeout, 2f * mMaxResponseTime), maxTimeout);
    }

    /// <summary>Returns how many seconds a request may last without progress.</summary>
    internal static int GetDefaultTimeout(bool isPost)
    {
        EnvironmentDetails? details = ProductSettings.pInstance!.GetEnvironmentDetails();
        return details is null ? DEFAULT_TIME_OUT : isPost ? details._PostTimeOutInSecs : details._DownloadTimeOutInSecs;
    }

    /// <summary>Sends the same request again if the retry rules in GameDataConfig.xml allow it; otherwise reports the failure.</summary>
    private bool ProcessError(string errorText)
    {
        // The full URL, because the caller may have given only a path.
        string address = mWebRequest!.Url;
        VlxDebug.LogError($"*****WWWAsync {address} processing error: {errorText}  {mNumRetries}", 0);
        // Code that lets the player wait for a response reports the failure itself.
        if (Utilities.OnServerError(errorText, address, ref mNumRetries, inIsQuiet: true))
        {
            VlxDebug.LogFastP(WWWAsync.DEBUG_LEVEL, "\tStarting retry attempt ", mNumRetries);
            if (mServiceRequest is not null && mWebRequest is not { StatusCode: >= 400 })
            {
                mServiceRequest.pIsRepeated = true;
            }
            Kill();
            mLastTotalProgress = 0f;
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
            // A handler that cancels its own transfer must not receive a second final event.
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
