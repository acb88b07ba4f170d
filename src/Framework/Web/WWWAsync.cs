/*
 * Owns the queue and drives it. Load, LoadBundle and Post add a WWWProcess, which tries to send at
 * once; OnFrame then updates each queued process until it reports its end, and Remove drops it.
 * The methods that cancel go through CancelTransfer, which also tells the handler. The queue is
 * static, but its updates come from the single instance that pInstance creates on first use.
 * Handlers run in the middle of these loops and may change the queue, so the loops work on copies.
 */
namespace Veltrix.Web;

/// <summary>
/// The queue for all downloads and service requests of the game. Each transfer is updated once a frame and ends with exactly one
/// COMPLETE or ERROR event.
/// </summary>
public partial class WWWAsync : VlxBehaviour
{
    internal const int DEBUG_LEVEL = 80;

    private static WWWAsync? mInstance;
    private static List<WWWProcess> mPendingProcessList = [];
    private static bool mSuspendLoading;

    /// <summary>
    /// Reused by OnFrame for its copy of the queue, which avoids a new list in each frame.
    /// </summary>
    private readonly List<WWWProcess> mCurrentProcessList = [];

    public static WWWAsync pInstance
    {
        get
        {
            if (mInstance == null)
            {
                var owner = new SceneObject("WWWAsyncDownloader");
                Runtime.Current.Scenes.KeepOnSceneChange(owner);
                mInstance = owner.Add<WWWAsync>();
                MobileUtilities.AddToPersistentScriptList(mInstance);
            }
            return mInstance;
        }
    }

    public static int pPendingProcessCount => mPendingProcessList.Count;

    public static int pPendingBundleProcessCount => mPendingProcessList.FindAll(process => process.pResourceType == ResourceType.ASSET_BUNDLE).Count;

    internal static bool pIsSuspended => mSuspendLoading;

    /// <summary>Whether the player is logging out; failures are not reported then.</summary>
    public bool pIsLoggingOut { get; internal set; }

    public static IWWWAsync Load(
        string inURL,
        ResourceType inType,
        WWWEventHandler? inCallback,
        bool inSendProgressEvents = false,
        bool inDisableCache = false,
        bool inDownloadOnly = false,
        bool inIgnoreAssetVersion = false)
    {
        // Queued before it is started, because Download may have to wait for the configuration or
        // the version list. The frame update then tries again.
        WWWProcess process = Add("downloading " + inURL);
        process.Download(inURL, inType, inCallback, inSendProgressEvents, inDisableCache, inDownloadOnly, inIgnoreAssetVersion);
        return process;
    }

    public static IWWWAsync LoadBundle(
        string inURL, ContentHash inHash, WWWEventHandler? inCallback, bool inSendProgressEvents, bool inDisableCache, bool inDownloadOnly)
    {
        WWWProcess process = Add("downloading " + inURL);
        process.DownloadBundle(inURL, inHash, inCallback, inSendProgressEvents, inDisableCache, inDownloadOnly);
        return process;
    }

    public static IWWWAsync Post(ServiceRequest inServiceRequest, WWWEventHandler? inCallback, bool inSendProgressEvents)
    {
        WWWProcess process = Add("posting to " + inServiceRequest._URL);
        process.PostForm(inServiceRequest, inCallback, inSendProgressEvents);
        return process;
    }

    /// <summary>Holds back bundle downloads and asset loads that have not started yet, or lets them continue.</summary>
    public static void SuspendLoad(bool inSuspend)
    {
        // The flag does not stop transfers that are already running, and it does not hold back
        // service requests or files other than bundles.
        mSuspendLoading = inSuspend;
        if (!inSuspend)
        {
            // StartLoad has no effect on a load that is already running. Waiting bundle downloads
            // need no call here, because their next update checks the flag again.
            mPendingLoadList.ForEach(load => load.StartLoad());
        }
    }

    /// <summary>Cancels the first running transfer of a URL. The handler of a cancelled transfer receives an error.</summary>
    public static void Unload(string inURL)
    {
        if (GetProcessFor(inURL) is WWWProcess process)
        {
            CancelTransfer(process);
        }
    }

    public static bool KillProcess(string inURL)
    {
        // FindAll returns a new list, so the matches can be removed from the queue while it is
        // walked. If a handler cancels another match first, that one gets no second event, because
        // Raise clears the handler after a final event.
        List<WWWProcess> matching = mPendingProcessList.FindAll(process => process.pURL == inURL);
        matching.ForEach(CancelTransfer);
        return matching.Count > 0;
    }

    public static void KillAllProcess() => Array.ForEach(mPendingProcessList.ToArray(), CancelTransfer);

    /// <summary>
    /// pURL is empty until the request is sent, so a transfer that still waits cannot be found by
    /// its URL. A bundle is found by its parsed address, other files by the URL given to Load.
    /// </summary>
    public static IWWWAsync? GetProcessFor(string inURL) => mPendingProcessList.Find(process => process.pURL == inURL);

    public static bool IsLocalPath(string path) => path.Contains("file:", StringComparison.OrdinalIgnoreCase);

    public static void DebugDump()
    {
        VlxDebug.Log("=== WWWAsync Pending List ===");
        // An empty URL marks a transfer that has not been sent yet.
        mPendingProcessList.ForEach(process => VlxDebug.Log(process.pURL.Length == 0 ? "NULL URL" : process.pURL));
        VlxDebug.Log("=== WWWAsync Pending Asset Loads ===");
        mPendingLoadList.ForEach(load => VlxDebug.Log(load.pURL));
    }

    protected override void OnFrame()
    {
        // Copied, because handlers can add and remove transfers.
        mCurrentProcessList.Clear();
        mCurrentProcessList.AddRange(mPendingProcessList);
        foreach (WWWProcess process in mCurrentProcessList)
        {
            // Skips a transfer that a handler cancelled earlier in this pass. Transfers added
            // during the pass are first updated in the next frame.
            if (mPendingProcessList.Contains(process) && process.Update())
            {
                // Update has already raised the final event, so the handler could read the
                // response before it is disposed here.
                Remove(process);
            }
        }
        // Runs after the transfers, so an asset load queued by a bundle's handler is first polled
        // in the same frame.
        StepAssetLoads();
    }

    protected override void OnSceneLoaded(string sceneName)
    {
        // Copied, because an image download removes itself from the queue here.
        foreach (WWWProcess process in mPendingProcessList.ToArray())
        {
            process.OnSceneLoaded(sceneName);
        }
    }

    /// <summary>
    /// Raises no event; the callers do that before or after. Kill disposes the request, so its data
    /// is gone afterwards.
    /// </summary>
    internal static void Remove(WWWProcess process)
    {
        mPendingProcessList.Remove(process);
        process.Kill();
    }

    private static void CancelTransfer(WWWProcess process)
    {
        // Removed first, so the handler finds the transfer out of the queue and can request the
        // same URL again. It sees an empty URL and no data.
        Remove(process);
        process.Raise(WWWAsyncEvent.ERROR);
    }

    private static WWWProcess Add(string description)
    {
        // Creates the instance if needed, because without its frame updates the new entry would
        // never progress.
        _ = pInstance;
        VlxDebug.LogFastP(DEBUG_LEVEL, "*****WWWAsync ", description);
        var process = new WWWProcess();
        mPendingProcessList.Add(process);
        return process;
    }
}
