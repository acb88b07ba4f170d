/*
 * Tracks background loads of assets from bundles that are already loaded. AsyncLoad queues an
 * operation and starts it unless loading is suspended. The frame update then polls the queue
 * through StepAssetLoads until each operation ends.
 */
namespace Veltrix.Web;

public partial class WWWAsync
{
    private static List<WWWAsyncOperation> mPendingLoadList = [];

    public static int pPendingLoadCount => mPendingLoadList.Count;

    /// <summary>Loads an asset from a loaded bundle in the background.</summary>
    public static void AsyncLoad(string inURL, AssetBundle inBundle, string inAssetName, Type? inType, ResourceEventHandler? inCallback, object? inUserData)
    {
        _ = pInstance;
        var load = new WWWAsyncOperation(inURL, inBundle, inAssetName, inType, inCallback, inUserData);
        mPendingLoadList.Add(load);
        if (!mSuspendLoading)
        {
            load.StartLoad();
        }
    }

    /// <summary>Cancels all pending asset loads. Their callbacks receive an error.</summary>
    public static void KillAsyncLoads()
    {
        WWWAsyncOperation[] pendingLoads = [.. mPendingLoadList];
        // Emptied before the callbacks run, so a load that a callback queues is kept.
        mPendingLoadList.Clear();
        Array.ForEach(pendingLoads, load => load.RaiseFinalEvent(null));
    }

    private static void StepAssetLoads()
    {
        foreach (WWWAsyncOperation load in mPendingLoadList.ToArray())
        {
            // A callback earlier in this pass may have cancelled the load, which must not receive
            // a second event.
            if (mPendingLoadList.Contains(load) && load.ProcessLoad())
            {
                mPendingLoadList.Remove(load);
            }
        }
    }
}
