using Veltrix.Ui;

namespace Veltrix.Product;

/// <summary>Downloads all bundles that the game needs and the device doesn't have yet, and shows the progress on a screen.</summary>
public partial class PrefetchManager : UI
{
    public string _PrefetchListXml = "RS_DATA/PrefetchList.xml";

    /// <summary>Whether the screen stays open when the download has finished.</summary>
    public bool _ShowDownloadProgressAlways;

    private bool mIsMovieDone;
    private PrefetchState mState;

    /// <summary>Raised when every bundle is on the device.</summary>
    public static event Action? pOnPrefetchingDone;

    public static PrefetchManager? pInstance { get; private set; }

    public static bool pIsReady => pInstance != null && pInstance.mState == PrefetchState.DONE && pInstance.mIsMovieDone;

    /// <summary>Whether the list of bundles to download is known.</summary>
    public static bool pIsVersionDownloadComplete => pInstance != null && pInstance.mState > PrefetchState.PREFETCH_DATA_DOWNLOADING;

    public static bool pError => pInstance != null && pInstance.mHasFailed;

    public PrefetchState pPrefetchState
    {
        get => mState;
        set
        {
            mState = value;
            if (value == PrefetchState.DONE)
            {
                pVisible = _ShowDownloadProgressAlways;
                OnMoviePlayed();
            }
        }
    }

    /// <summary>Starts to load the list of bundles to download.</summary>
    public static void Init(string prefetchXML = "")
    {
        if (pInstance == null || pInstance.mState == PrefetchState.DONE)
        {
            return;
        }
        if (prefetchXML.Length > 0)
        {
            pInstance._PrefetchListXml = prefetchXML;
        }
        pInstance.StartDownloadingPrefetchData();
    }

    public static void StartPrefetch()
    {
        if (pInstance == null || pInstance.mState != PrefetchState.WAIT_FOR_START)
        {
            return;
        }
        Show(pInstance.mProgressBar, true);
        // For components of the screen that show an effect then; there are none today.
        pInstance.SendBelow("LoadEffect");
        pInstance.mIsPaused = false;
        // Downloads that failed before the player started the prefetch are tried again.
        pInstance.mHasFailed = false;
        if (pInstance.pDownloadBundleCount > 0)
        {
            pInstance.DownloadBundles();
        }
        else
        {
            pInstance.pPrefetchState = PrefetchState.DONE;
        }
    }

    public static void ShowDownloadProgress()
    {
        if (pInstance != null)
        {
            pInstance.ShowProgress();
        }
    }

    public static void Show(bool isVisible)
    {
        if (pInstance == null)
        {
            return;
        }
        pInstance.pVisible = isVisible;
        pInstance.ShowSplash(isVisible);
        if (isVisible)
        {
            pInstance.ShowErrorDB();
        }
    }

    /// <summary>Closes the screen and its dialog.</summary>
    public static void Kill()
    {
        if (pInstance != null)
        {
            pInstance.CloseErrorDB();
            Destroy(pInstance.Owner);
            pInstance = null;
        }
    }

    public virtual void StartDownloadingPrefetchData()
    {
        mState = PrefetchState.PREFETCH_DATA_DOWNLOADING;
        string product = ProductSettings.pInstance == null ? "" : ProductSettings.pInstance._ProductName;
        ResourceManager.Load(Utilities.AppendToFilename(_PrefetchListXml, "_" + product), OnPrefetchListLoaded);
    }

    /// <summary>Marks the introductory movie as shown, and reports the end of the prefetch if everything is downloaded.</summary>
    public void OnMoviePlayed()
    {
        mIsMovieDone = true;
        if (pIsReady)
        {
            pOnPrefetchingDone?.Invoke();
        }
    }

    public void ShowMovie() => OnMoviePlayed();

    protected override void OnCreated()
    {
        if (pInstance != null)
        {
            Destroy(Owner);
            return;
        }
        base.OnCreated();
        pInstance = this;
        Runtime.Current.Scenes.KeepOnSceneChange(Owner);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        ReleasePicture();
        if (ReferenceEquals(pInstance, this))
        {
            pInstance = null;
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (mState == PrefetchState.DONE)
        {
            return;
        }
        float seconds = Runtime.Current.Time.Delta;
        RotatePictures(seconds);
        UpdateMobileDataMessage(seconds);
        if (UpdateConnection() && mState == PrefetchState.BUNDLE_DOWNLOADING && !mHasFailed)
        {
            EstimateRemainingTime(seconds);
            CheckForStall();
            StartDownloads();
        }
    }

    private void OnPrefetchListLoaded(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (this == null || !inEvent.IsFinal())
        {
            return;
        }
        if (inEvent == ResourceLoadEvent.ERROR)
        {
            VlxDebug.LogError("Failed to download Prefetch List : " + inURL, 0);
        }
        mState = PrefetchState.WAIT_FOR_START;
        FindMissingBundles(inObject is string text ? Utilities.DeserializeFromXml<PrefetchList>(text) : null);
        ShowProgressOfAll();
        if (pDownloadBundleCount > 0 && !Utilities.IsConnectedToWWW())
        {
            mHasFailed = true;
            ShowErrorDB();
        }
    }
}
