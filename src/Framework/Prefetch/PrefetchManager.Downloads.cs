namespace Veltrix.Product;

public partial class PrefetchManager
{
    private const float IDLE_TIME_OUT = 20f;
    private const int LOG_MASK = 8;

    private static readonly string[] PrefetchedFolders = ["RS_DATA", "RS_SOUND", "RS_SHARED", "RS_CONTENT"];

    /// <summary>Maximum number of downloads at the same time.</summary>
    public int _BundleDownloadCount = 4;

    private PrefetchBundles mBundles = new(ResourceManager.IsBundleCached);
    /// <summary>Whether the player has started the download.</summary>
    private bool mHasBegun;
    private bool mIsPaused;
    private bool mHasFailed;
    private float mIdleDeadline;

    /// <summary>Number of finished bundles; -1 until the list of bundles is known.</summary>
    public int pCompletedCount => mState < PrefetchState.WAIT_FOR_START ? -1 : mBundles.pPresentCount;

    public int pDownloadBundleCount => mBundles.pCount;

    /// <summary>Total size of the download, as the sum of the sizes in the version list divided by 1024.</summary>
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
            ResetIdleDeadline();
            mIsPaused = value;
            if (!value)
            {
                DownloadBundles();
            }
        }
    }

    /// <summary>Stops the remaining downloads after a failure.</summary>
    public void TerminateDownload()
    {
        if (mHasFailed)
        {
            mBundles.ForEachLoading(url => WWWAsync.KillProcess(ResourceManager.ParseURL(url, useLocalAsset: false)));
        }
    }

    private void FindMissingBundles(PrefetchList? allowedBundles)
    {
        string locale = Utilities.GetLocaleLanguage();
        mBundles = new PrefetchBundles(ResourceManager.IsBundleCached);
        foreach (AssetVersion version in WWWAsync.pVersionList.Values)
        {
            string name = version.AssetName;
            bool isAllowed = allowedBundles is not { BundleNames.Count: > 0 } || allowedBundles.BundleNames.Contains(name);
            if (isAllowed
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
            mSamplingTimer = _SamplingTimeInSecs - _FirstSamplingTimeInSecs;
            ShowHints();
        }
        ResetIdleDeadline();
        StartDownloads();
    }

    /// <summary>Starts new downloads up to the maximum, and ends the prefetch when all bundles are on the device.</summary>
    private void StartDownloads()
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
        ResetIdleDeadline();
        string url = (string)inUserData!;
        if (!inEvent.IsFinal())
        {
            mBundles.SetProgress(url, inProgress);
        }
        else if (mBundles.SetResult(url, inEvent == ResourceLoadEvent.COMPLETE))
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

    private void ResetIdleDeadline() => mIdleDeadline = Runtime.Current.Time.RealSecondsSinceStart + IDLE_TIME_OUT;

    /// <summary>If there has been no progress for 20 seconds, counts bundles as finished that are on the device by now.</summary>
    private void CheckForStall()
    {
        if (!mIsPaused && Runtime.Current.Time.RealSecondsSinceStart >= mIdleDeadline)
        {
            VlxDebug.LogError("@@@ Prefetch is stuck !!!!!! ", 0);
            mBundles.MarkPresent();
            ResetIdleDeadline();
        }
    }
}
