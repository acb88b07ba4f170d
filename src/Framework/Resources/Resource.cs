namespace Veltrix.Resources;

/// <summary>An address that is loaded or being loaded, with the callbacks that wait for it and the number of its users.</summary>
public class Resource
{
    private readonly List<(ResourceEventHandler Callback, object? UserData)> mCallbacks = [];
    private readonly List<AssetRequest> mAssets = [];

    internal Resource(string url, ResourceType type)
    {
        pURL = url;
        pType = type;
    }

    /// <summary>A pending request for a single asset of this bundle.</summary>
    private readonly record struct AssetRequest(string Name, Type? Type, ResourceEventHandler? Callback, object? UserData);

    public string pURL { get; }

    public ResourceType pType { get; }

    /// <summary>The loaded object: a bundle, texture, text, audio clip or bytes.</summary>
    public object? pResource { get; private set; }

    public bool pIsLoading { get; private set; } = true;

    internal bool pHasFailed => !pIsLoading && IsNullOrDestroyed(pResource);

    public int pRefCount { get; set; } = 1;

    /// <summary>Whether it belongs to a scene that was added to another one.</summary>
    public bool pAdditive { get; set; }

    /// <summary>Whether it stays loaded when the scene changes.</summary>
    public bool pDontDestroy { get; set; }

    /// <summary>Whether it is only downloaded to the cache, and not kept in memory.</summary>
    public bool pDownloadOnly { get; set; }

    internal bool DisableCache { get; init; }

    internal bool IgnoreAssetVersion { get; init; }

    public void AddDelegate(ResourceEventHandler? callback, object? userData)
    {
        if (callback is not null)
        {
            mCallbacks.Add((callback, userData));
        }
    }

    public void AddAsset(string assetName, Type? type, ResourceEventHandler? callback, object? userData) =>
        mAssets.Add(new AssetRequest(assetName, type, callback, userData));

    /// <summary>Keeps the resource in memory once it has loaded, although it was requested only for the download cache at first.</summary>
    internal void KeepInMemory(bool dontDestroy)
    {
        if (pDownloadOnly)
        {
            pDownloadOnly = false;
            pDontDestroy = dontDestroy;
        }
    }

    internal virtual void Load() =>
        WWWAsync.Load(ResourceManager.ResolveURL(pURL), pType, OnDownload, inSendProgressEvents: true, DisableCache, pDownloadOnly, IgnoreAssetVersion);

    /// <summary>Releases one reference. Returns true if that has unloaded the resource; the caller then removes it from the list.</summary>
    internal virtual bool Release(bool forceRelease)
    {
        bool isUnused = pRefCount <= 1;
        pRefCount = Math.Max(pRefCount - 1, 0);
        if (pIsLoading)
        {
            VlxDebug.Log("NOTE: Loading in progess, can not release resource, all callbacks terminated instead - URL: " + pURL);
            pDontDestroy = false;
            return false;
        }
        switch (pType)
        {
            case ResourceType.XML:
                break;
            case ResourceType.IMAGE when isUnused || forceRelease:
                Destroy(pResource as Texture);
                break;
            case ResourceType.ASSET_BUNDLE when (isUnused || forceRelease) && !ResourceManager.IsNeeded(this):
                UnloadBundle(pResource as AssetBundle);
                break;
            default:
                return false;
        }
        pResource = null;
        pRefCount = 0;
        return true;
    }

    /// <summary>Frees the data of the bundle's file, but keeps the assets that were loaded from it.</summary>
    internal bool ReleaseBundleData()
    {
        if (pIsLoading || pResource is not AssetBundle bundle || IsNullOrDestroyed(bundle))
        {
            return false;
        }
        bundle.Unload(withAssets: false);
        ResourceManager.UnloadUnusedAssets(canGCCollect: false);
        return true;
    }

    /// <summary>Releases what was loaded only for this resource.</summary>
    protected virtual void ReleaseDependencies()
    {
    }

    protected void OnDownload(WWWAsyncEvent asyncEvent, IWWWAsync? download)
    {
        switch (asyncEvent)
        {
            case WWWAsyncEvent.PROGRESS:
                Report(ResourceLoadEvent.PROGRESS, download!.pProgress, null);
                break;
            case WWWAsyncEvent.COMPLETE:
                object? loaded = Read(download!);
                End(!IsNullOrDestroyed(loaded) || pDownloadOnly, loaded);
                break;
            case WWWAsyncEvent.ERROR:
                End(isLoaded: false, null);
                break;
        }
    }

    private static void UnloadBundle(AssetBundle? bundle)
    {
        if (bundle != null)
        {
            bundle.Unload(withAssets: true);
        }
    }

    private object? Read(IWWWAsync download)
    {
        if (pDownloadOnly && !pDontDestroy)
        {
            UnloadBundle(download.pAssetBundle);
            return null;
        }
        return pType switch
        {
            ResourceType.ASSET_BUNDLE => download.pAssetBundle,
            ResourceType.IMAGE => download.pTexture,
            ResourceType.MOVIE => download.pMovie,
            ResourceType.TEXT_ASSET or ResourceType.XML => download.pData,
            ResourceType.AUDIO or ResourceType.NONSTREAMING_AUDIO => download.pAudioClip,
            _ => download.pBytes,
        };
    }

    private void End(bool isLoaded, object? loaded)
    {
        pResource = loaded;
        pIsLoading = false;
        if (!isLoaded || (pDownloadOnly && !pDontDestroy))
        {
            // This comes before the callbacks, so that a retry in one of them starts a new download.
            ResourceManager.Unregister(this);
            ReleaseDependencies();
        }
        Report(isLoaded ? ResourceLoadEvent.COMPLETE : ResourceLoadEvent.ERROR, isLoaded ? 1f : 0f, loaded);
        mCallbacks.Clear();
        mAssets.Clear();
        pDownloadOnly = false;
    }

    private void Report(ResourceLoadEvent loadEvent, float progress, object? loaded)
    {
        foreach ((ResourceEventHandler callback, object? userData) in mCallbacks.ToArray())
        {
            ResourceManager.Call(callback, pURL, loadEvent, progress, loaded, userData);
        }
        foreach (AssetRequest request in mAssets.ToArray())
        {
            if (loadEvent == ResourceLoadEvent.COMPLETE)
            {
                ResourceManager.DeliverAsset(this, request.Name, request.Type, request.Callback, request.UserData);
            }
            else
            {
                ResourceManager.Call(request.Callback, pURL + "/" + request.Name, loadEvent, progress, null, request.UserData);
            }
        }
    }
}
