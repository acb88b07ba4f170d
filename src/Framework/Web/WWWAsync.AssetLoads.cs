namespace Veltrix.Web;

public partial class WWWAsync
{
    private static List<WWWAsyncOperation> mPendingLoadList = [];

    public static int pPendingLoadCount => mPendingLoadList.Count;

    /// <summary>Loads one asset out of a loaded bundle over frames.</summary>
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

    /// <summary>Gives up every pending asset load; whoever waits for one hears of a failure.</summary>
    public static void KillAsyncLoads()
    {
        WWWAsyncOperation[] given = [.. mPendingLoadList];
        mPendingLoadList.Clear();
        Array.ForEach(given, load => load.Answer(null));
    }

    private static void StepAssetLoads()
    {
        foreach (WWWAsyncOperation load in mPendingLoadList.ToArray())
        {
            if (mPendingLoadList.Contains(load) && load.ProcessLoad())
            {
                mPendingLoadList.Remove(load);
            }
        }
    }
}
