namespace Veltrix.Web;

/// <summary>Loads one asset from a bundle.</summary>
public class WWWAsyncOperation(string inURL, AssetBundle inBundle, string inAssetName, Type? inType, ResourceEventHandler? inCallback, object? inUserData)
{
    private AssetLoad? mBundleRequest;
    private bool mHasWaitedOneFrame;

    public string pURL => inURL;

    public bool pLoadPending => mBundleRequest is null;

    public void StartLoad() => mBundleRequest ??= inBundle.LoadInBackground(inAssetName, inType ?? typeof(EngineObject));

    /// <summary>Runs once per frame. Returns true when the load has ended. The event is raised one frame after the asset was loaded.</summary>
    public bool ProcessLoad()
    {
        if (mBundleRequest is not { IsDone: true })
        {
            return false;
        }
        if (!mHasWaitedOneFrame)
        {
            mHasWaitedOneFrame = true;
            return inCallback is null;
        }
        if (mBundleRequest.Asset == null)
        {
            VlxDebug.LogError("ERROR: Asset not found for async load from bundle: " + inURL, 0);
        }
        RaiseFinalEvent(mBundleRequest.Asset);
        return true;
    }

    /// <summary>Raises the event that ends the load.</summary>
    internal void RaiseFinalEvent(EngineObject? asset)
    {
        bool isFound = asset != null;
        try
        {
            inCallback?.Invoke(inURL, isFound ? ResourceLoadEvent.COMPLETE : ResourceLoadEvent.ERROR, isFound ? 1f : 0f, asset, inUserData);
        }
        catch (Exception failure)
        {
            VlxDebug.LogError("System exception caught: " + failure, 0);
        }
    }
}
