namespace Veltrix.Resources;

/// <summary>One loaded or loading address, with those who wait for it and the number of those who use it.</summary>
public class Resource
{
    private readonly List<(ResourceEventHandler Callback, object? UserData)> mRequesters = [];
    private readonly List<AssetRequest> mAssets = [];

    internal Resource(string url, ResourceType type)
    {
        pURL = url;
        pType = type;
    }

    /// <summary>A waiting request for a single asset of this bundle.</summary>
    private readonly record struct AssetRequest(string Name, Type? Type, ResourceEventHandler? Callback, object? UserData);

    public string pURL { get; }

    public ResourceType pType { get; }

    /// <summary>What was loaded: a bundle, texture, text, audio clip or bytes.</summary>
    public object? pResource { get; private set; }

    public bool pIsLoading { get; private set; } = true;

    internal bool pHasFailed => !pIsLoading && IsGone(pResource);

    public int pRefCount { get; set; } = 1;

    /// <summary>Belongs to a scene that was added to another.</summary>
    public bool pAdditive { get; set; }

    /// <summary>Outlives the change of scenes.</summary>
    public bool pDontDestroy { get; set; }

    /// <summary>Is only to lie in the download cache.</summary>
    public bool pDownloadOnly { get; set; }

    internal bool DisableCache { get; init; }

    internal bool IgnoreAssetVersion { get; init; }

    public void AddDelegate(ResourceEventHandler? callback, object? userData)
    {
        if (callback is not null)
        {
            mRequesters.Add((callback, userData));
        }
    }

    public void AddAsset(string assetName, Type? type, ResourceEventHandler? callback, object? userData) =>
        mAssets.Add(new AssetRequest(assetName, type, callback, userData));

    /// <summary>Somebody wants what was only to be kept in the download cache: it is held once it has arrived.</summary>
    internal void TakeIntoUse(bool dontDestroy)
    {
        if (pDownloadOnly)
        {
            pDownloadOnly = false;
            pDontDestroy = dontDestroy;
        }
    }

    internal virtual void Load() =>
        WWWAsync.Load(ResourceManager.ResolveURL(pURL), pType, OnDownload, inSendProgressEvents: true, DisableCache, pDownloadOnly, IgnoreAssetVersion);

    /// <summary>Gives one reference back; true when the record was dropped and has to leave the list.</summary>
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

    /// <summary>Frees the file's data but keeps what was made from it.</summary>
    internal bool ReleaseBundleData()
    {
        if (pIsLoading || pResource is not AssetBundle bundle || IsGone(bundle))
        {
            return false;
        }
        bundle.Unload(withAssets: false);
        ResourceManager.UnloadUnusedAssets(canGCCollect: false);
        return true;
    }

    /// <summary>Gives back what was loaded for this one alone.</summary>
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
                End(!IsGone(loaded) || pDownloadOnly, loaded);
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
            // Before the report: who asks again when told of a failure gets a new download.
            ResourceManager.Forget(this);
            ReleaseDependencies();
        }
        Report(isLoaded ? ResourceLoadEvent.COMPLETE : ResourceLoadEvent.ERROR, isLoaded ? 1f : 0f, loaded);
        mRequesters.Clear();
        mAssets.Clear();
        pDownloadOnly = false;
    }

    private void Report(ResourceLoadEvent loadEvent, float progress, object? loaded)
    {
        foreach ((ResourceEventHandler callback, object? userData) in mRequesters.ToArray())
        {
            ResourceManager.Call(callback, pURL, loadEvent, progress, loaded, userData);
        }
        foreach (AssetRequest request in mAssets.ToArray())
        {
            if (loadEvent == ResourceLoadEvent.COMPLETE)
            {
                ResourceManager.GiveAsset(this, request.Name, request.Type, request.Callback, request.UserData);
            }
            else
            {
                ResourceManager.Call(request.Callback, pURL + "/" + request.Name, loadEvent, progress, null, request.UserData);
            }
        }
    }
}
