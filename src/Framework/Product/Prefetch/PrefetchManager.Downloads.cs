/*
 * Downloads the asset bundles that the device still lacks, a few at a time. GetDownloadBundleCount
 * fills mDownloadList, and DownloadBundles walks it from mNextIndex while fewer than
 * _BundleDownloadCount calls are in flight. Events come back through OnBundleEvent, which drops
 * the running record and lets CheckCompleted free the slot, count the bundle and either ask for
 * more starts through mStartsMore or finish. A first error rewinds mNextIndex to 0, so the next
 * DownloadBundles recounts and tries again. CreditStrayBundles handles bundles that arrived
 * without a completion event.
 */
namespace Veltrix.Product;

public partial class PrefetchManager
{
    private const float IDLE_TIME_OUT = 20f;
    private const int LOG_MASK = 8;

    /// <summary>
    /// Matched as a case-sensitive part anywhere in the asset name, not as a leading folder.
    /// </summary>
    private static readonly string[] PrefetchedFolders = ["RS_DATA", "RS_SOUND", "RS_SHARED", "RS_CONTENT"];

    /// <summary>How many downloads run at once.</summary>
    public int _BundleDownloadCount = 4;

    private readonly List<AssetVersion> mDownloadList = [];
    private readonly List<BundleDownloadProgress> mRunningList = [];
    /// <summary>
    /// Names already counted as complete. Add returns false for a known name, which keeps one
    /// bundle from being counted twice by the loop and by CreditStrayBundles.
    /// </summary>
    private readonly HashSet<string> mFinished = [];
    private int mNextIndex;
    /// <summary>
    /// Counted apart from mRunningList, since this number alone limits new starts.
    /// </summary>
    private int mCallsInFlight;
    private bool mStartsMore;
    private bool mIsPaused;
    private bool mHasFailed;
    private float mIdleDeadline;
    private float mDownloadedBundlesSize;

    /// <summary>
    /// Stays at -1 until DownloadBundles makes its first pass from index 0 and sets the real count.
    /// </summary>
    public int pCompletedCount { get; private set; } = -1;

    public int pDownloadBundleCount => mDownloadList.Count;

    /// <summary>The size of all that is to be downloaded, in units of 1024 of the version list's sizes.</summary>
    public float pTotalBundlesSize { get; set; }

    public bool pPaused
    {
        get => mIsPaused;
        set
        {
            // Once the count has reached the list's length, pausing has no effect. Pausing only
            // prevents new starts; running downloads go on and still report.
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
        // FindAll tries to kill every running download, even after one kill fails. The records are
        // dropped only if all kills succeed: with 3 running and 2 killed, the list stays whole.
        if (mHasFailed && mRunningList.FindAll(running => WWWAsync.KillProcess(ResourceManager.ParseURL(running._URL, false))).Count == mRunningList.Count)
        {
            mRunningList.Clear();
        }
    }

    private static float SizeOf(AssetVersion version) => version.GetFileSize(Utilities.GetLocaleLanguage()) / 1024f;

    private void GetDownloadBundleCount(PrefetchList? wanted)
    {
        pTotalBundlesSize = 0f;
        mDownloadedBundlesSize = 0f;
        mDownloadList.Clear();
        foreach (AssetVersion version in WWWAsync.pVersionList.Values)
        {
            // A null or empty list of names means that no bundle is filtered out by name.
            bool isWanted = wanted is not { BundleNames.Count: > 0 } || wanted.BundleNames.Contains(version.AssetName);
            if (isWanted && Array.Exists(PrefetchedFolders, folder => version.AssetName.Contains(folder, StringComparison.Ordinal)) && IsMissing(version))
            {
                pTotalBundlesSize += SizeOf(version);
                mDownloadList.Add(version);
            }
        }
    }

    private static bool IsMissing(AssetVersion version) => ResourceManager.IsBundle(version.AssetName) && !ResourceManager.IsBundleCached(version.AssetName);

    private void DownloadBundles()
    {
        if (mState != PrefetchState.BUNDLE_DOWNLOADING)
        {
            mRunningList.Clear();
            ShowHints();
        }
        mState = PrefetchState.BUNDLE_DOWNLOADING;
        PushIdleDeadline();
        // Index 0 means a first pass or a retry. The count is rebuilt from what is on the device,
        // which also discards the steps added for failed downloads.
        if (mNextIndex == 0)
        {
            List<AssetVersion> present = mDownloadList.FindAll(version => !IsMissing(version));
            pCompletedCount = present.Count;
            mFinished.UnionWith(present.ConvertAll(version => version.AssetName));
        }
        for (; mNextIndex < mDownloadList.Count && mCallsInFlight < _BundleDownloadCount && !mIsPaused; mNextIndex++)
        {
            AssetVersion version = mDownloadList[mNextIndex];
            // After a rewind, a bundle may still be running from the pass before; a second request
            // would take another slot for it.
            if (FindRunning(version.AssetName) is not null)
            {
                continue;
            }
            if (IsMissing(version))
            {
                // The slot and the record are set up before the request, so that a callback
                // arriving during the call would find both.
                mCallsInFlight++;
                mRunningList.Add(new BundleDownloadProgress { _URL = version.AssetName, _Size = SizeOf(version) });
                ResourceManager.PrefetchBundle(version.AssetName, OnBundleEvent, false, version.AssetName);
            }
            else if (mFinished.Add(version.AssetName))
            {
                // It came in as part of another download.
                CheckCompleted(freesCall: false);
            }
        }
        // Covers a list with nothing left to fetch, where no event would ever end the download: an
        // empty list gives 0 >= 0. The state check avoids a second Finish when the loop's last
        // CheckCompleted has already called it.
        if (pCompletedCount >= mDownloadList.Count && mState != PrefetchState.DONE)
        {
            Finish();
        }
    }

    private BundleDownloadProgress? FindRunning(string name) => mRunningList.Find(running => running._URL == name);

    private void OnBundleEvent(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (this == null)
        {
            return;
        }
        PushIdleDeadline();
        // The record is found by the asset name passed as user data, because inURL need not have
        // the same form. It is null if the record has already been removed.
        BundleDownloadProgress? running = FindRunning((string)inUserData!);
        if (running is not null)
        {
            running._Progress = inProgress;
        }
        switch (inEvent)
        {
            case ResourceLoadEvent.PROGRESS:
                ShowProgressOfAll();
                break;
            case ResourceLoadEvent.ERROR:
                VlxDebug.LogFastM(LOG_MASK, "^^^^^^Prefetching ", inURL, " failed *******");
                // Only the first error shows the message. The flag is set before End, so
                // CheckCompleted neither asks for more starts nor finishes.
                if (!mHasFailed)
                {
                    mNextIndex = 0;
                    mHasFailed = true;
                    ShowErrorDB();
                }
                End(running);
                break;
            // A completion without a record is ignored, because CreditStrayBundles may have
            // counted that bundle already.
            case ResourceLoadEvent.COMPLETE when running is not null:
                VlxDebug.LogFastM(LOG_MASK, "^^^^^^Prefetching ", inURL, " completed *******");
                mFinished.Add(running._URL);
                mDownloadedBundlesSize += running._Size;
                End(running);
                break;
        }
    }

    private void End(BundleDownloadProgress? running)
    {
        if (running is not null)
        {
            mRunningList.Remove(running);
            CheckCompleted(freesCall: true);
        }
    }

    /// <summary>
    /// Pass true only if the bundle held a slot. With 4 calls in flight, true leaves 3 and makes
    /// room for one start; false changes only the completed count.
    /// </summary>
    private void CheckCompleted(bool freesCall)
    {
        if (freesCall)
        {
            mCallsInFlight = Math.Max(0, mCallsInFlight - 1);
        }
        pCompletedCount++;
        if (mState == PrefetchState.DONE || mHasFailed || !Utilities.IsConnectedToWWW())
        {
            return;
        }
        if (pCompletedCount < pDownloadBundleCount)
        {
            // Sets a flag instead of calling DownloadBundles, whose own loop can be the caller
            // here.
            mStartsMore = true;
        }
        else
        {
            Finish();
        }
        ShowProgressOfAll();
    }

    private void Finish()
    {
        mHasFailed = false;
        pPrefetchState = PrefetchState.DONE;
    }

    private void PushIdleDeadline() => mIdleDeadline = Runtime.Current.Time.SinceStart + IDLE_TIME_OUT;

    /// <summary>Nothing has been heard for long: bundles that are on the device by now count as finished.</summary>
    private void CreditStrayBundles()
    {
        if (mIsPaused || mHasFailed || mState == PrefetchState.DONE || Runtime.Current.Time.SinceStart < mIdleDeadline)
        {
            return;
        }
        VlxDebug.LogError("@@@ Prefetch is stuck !!!!!! ", 0);
        foreach (AssetVersion version in mDownloadList)
        {
            if (!IsMissing(version) && mFinished.Add(version.AssetName))
            {
                // A slot is freed only if a record was still there to remove; otherwise the bundle
                // came in without a call of its own.
                CheckCompleted(freesCall: FindRunning(version.AssetName) is { } running && mRunningList.Remove(running));
            }
        }
    }
}
