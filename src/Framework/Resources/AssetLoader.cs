namespace Veltrix.Resources;

/// <summary>Loads a list of bundles, and reports once when all have ended. Each loader can be used only once.</summary>
public class AssetLoader
{
    private readonly List<string> mPendingAssets = [];
    private int mTotalPending;
    private LoadEventHandler? mEventHandler;
    private object? mUserData;

    public delegate void LoadEventHandler(AssetLoader? loader, ResourceLoadEvent loadEvent, float progress, object? userData);

    public enum State
    {
        NOT_LOADED,
        LOADING_PREP,
        LOADING,
        READY,
    }

    public State pState { get; private set; }

    public bool pIsReady => pState == State.READY;

    /// <summary>Number of entries that failed; the others are loaded anyway.</summary>
    public int pErrorCount { get; private set; }

    public string[] pAssets { get; set; } = [];

    /// <summary>Loads the bundles of paths such as "folder/bundle/asset", or "bundle/asset" if a data location is given.</summary>
    public void Load(
        string[] assetList,
        string? dataLocation,
        LoadEventHandler? callback,
        bool dontDestroy = false,
        bool ignoreAssetVersion = false,
        object? userData = null,
        ResourceType resourceType = ResourceType.NONE)
    {
        if (pState != State.NOT_LOADED)
        {
            return;
        }
        pState = State.LOADING_PREP;
        pAssets = assetList;
        mEventHandler = callback;
        mUserData = userData;
        foreach (string entry in assetList)
        {
            string url = ResourceManager.FormatBundleURL(BundleURL(entry, dataLocation));
            mPendingAssets.Add(url);
            ResourceManager.Load(url, OnResource, resourceType, dontDestroy, inIgnoreAssetVersion: ignoreAssetVersion);
        }
        mTotalPending = mPendingAssets.Count;
        pState = State.LOADING;
        EndIfDone();
    }

    /// <summary>Returns an asset from the loaded bundles; null before loading has ended.</summary>
    public T? Get<T>(string inAsset, string? inDataLocation = null) where T : EngineObject =>
        pIsReady ? ResourceManager.LoadAssetFromBundle(inDataLocation is null ? inAsset : inDataLocation + "/" + inAsset, typeof(T)) as T : null;

    public void Unload(string? inDataLocation = null) => Array.ForEach(pAssets, entry => ResourceManager.Unload(BundleURL(entry, inDataLocation)));

    private static string BundleURL(string entry, string? dataLocation)
    {
        string[] parts = entry.Split('/');
        return dataLocation is not null ? dataLocation + "/" + parts[0] : parts.Length > 1 ? parts[0] + "/" + parts[1] : entry;
    }

    private void OnResource(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent == ResourceLoadEvent.PROGRESS && mTotalPending > 0)
        {
            mEventHandler?.Invoke(this, ResourceLoadEvent.PROGRESS, (mTotalPending - mPendingAssets.Count + inProgress) / mTotalPending, mUserData);
        }
        if (!inEvent.IsFinal())
        {
            return;
        }
        if (inEvent == ResourceLoadEvent.ERROR)
        {
            VlxDebug.LogError("ERROR: RS ASSET LOADER SKIPPING ITEM: " + inURL);
            pErrorCount++;
        }
        mPendingAssets.Remove(inURL);
        EndIfDone();
    }

    /// <summary>Reports the end once Load has gone through the whole list. Bundles that were already loaded call back before that.</summary>
    private void EndIfDone()
    {
        if (pState == State.LOADING && mPendingAssets.Count == 0)
        {
            pState = State.READY;
            mEventHandler?.Invoke(this, pErrorCount == 0 ? ResourceLoadEvent.COMPLETE : ResourceLoadEvent.ERROR, 1f, mUserData);
        }
    }
}
