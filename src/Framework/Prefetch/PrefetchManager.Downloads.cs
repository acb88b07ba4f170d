namespace Veltrix.Product;

public partial class PrefetchManager
{
    private const float IDLE_TIME_OUT = 20f;
    private const int LOG_MASK = 8;

    private static readonly string[] PrefetchedFolders = ["RS_DATA", "RS_SOUND", "RS_SHARED", "RS_CONTENT"];

    /// <summary>How many downloads run at once.</summary>
    public int _BundleDownloadCount = 4;

    private PrefetchBundles mBundles = new(ResourceManager.IsBundleCached);
    private bool mHasBegun;
    private bool mIsPaused;
    private bool mHasFailed;
    private float mIdleDeadline;

    /// <summary>-1 until it is known what there is to download.</summary>
    public int pCompletedCount => mState < PrefetchState.WAIT_FOR_START ? -1 : mBundles.pPresentCount;

    public int pDownloadBundleCount => mBundles.pCount;

    /// <summary>The size of all that is to be downloaded, in units of 1024 of the version list's sizes.</summary>
    public float pTotalBundlesSize => mBundles.pTotalSize;

    public bool pPaused
    {
        get => mIsPaused;
        set
        {
            if (mIsPaused == value || pCompletedCount >= pDownloadBundleCount)
            {
                return;
            }
            PushIdleDeadline();
            mIsPaused = value;
            if (!value)
            {
                DownloadBundles();
            }
        }
    }

    /// <summary>Stops what still runs after a failure.</summary>
    public void TerminateDownload()
    {
        if (mHasFailed)
        {
            mBundles.ForEachLoading(url => WWWAsync.KillProcess(ResourceManager.ParseURL(url, useLocalAsset: false)));
        }
    }

    private void FindMissingBundles(PrefetchList? wanted)
    {
        string locale = Utilities.GetLocaleLanguage();
        mBundles = new PrefetchBundles(ResourceManager.IsBundleCached);
        foreach (AssetVersion version in WWWAsync.pVersionList.Values)
        {
            string name = version.AssetName;
            bool isWanted = wanted is not { BundleNames.Count: > 0 } || wanted.BundleNames.Contains(name);
            if (isWanted
                && Array.Exists(PrefetchedFolders, folder => name.Contains(folder, StringComparison.Ordinal))
                && ResourceManager.IsBundle(name)
                && !ResourceManager.IsBundleCached(name))
            {
                mBundles.Add(name, version.GetFileSize(locale) / 1024f);
            }
        }
    }

    private void DownloadBundles()
    {
        mHasBegun = true;
        if (mState != PrefetchState.BUNDLE_DOWNLOADING)
        {
            mState = PrefetchState.BUNDLE_DOWNLOADING;
            ShowHints();
        }
        PushIdleDeadline();
        FillDownloads();
    }

    /// <summary>Starts as many downloads as may run at once; ends the prefetch when every bundle is there.</summary>
    private void FillDownloads()
    {
        while (!mIsPaused && mBundles.pLoadingCount < _BundleDownloadCount && mBundles.StartNext() is { } url)
        {
            ResourceManager.PrefetchBundle(url, OnBundleEvent, false, url);
        }
        if (mBundles.pPresentCount == mBundles.pCount)
        {
            ShowProgressOfAll();
            pPrefetchState = PrefetchState.DONE;
        }
    }

    private void OnBundleEvent(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (this == null)
        {
            return;
        }
        PushIdleDeadline();
        string url = (string)inUserData!;
        if (!inEvent.IsFinal())
        {
            mBundles.Report(url, inProgress);
        }
        else if (mBundles.End(url, inEvent == ResourceLoadEvent.COMPLETE))
        {
            VlxDebug.LogFastM(LOG_MASK, "^^^^^^Prefetching ", inURL, inEvent == ResourceLoadEvent.COMPLETE ? " completed *******" : " failed *******");
            if (inEvent == ResourceLoadEvent.ERROR)
            {
                mHasFailed = true;
                ShowErrorDB();
            }
        }
        ShowProgressOfAll();
    }

    private void PushIdleDeadline() => mIdleDeadline = Runtime.Current.Time.SinceStart + IDLE_TIME_OUT;

    /// <summary>Nothing has been heard for long: bundles that are on the device by now count as finished.</summary>
    private void CreditStrayBundles()
    {
        if (!mIsPaused && Runtime.Current.Time.SinceStart >= mIdleDeadline)
        {
            VlxDebug.LogError("@@@ Prefetch is stuck !!!!!! ", 0);
            mBundles.FindPresent();
            PushIdleDeadline();
        }
    }
}
