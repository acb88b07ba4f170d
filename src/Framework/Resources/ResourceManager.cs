namespace Veltrix.Resources;

/// <summary>Loads bundles, assets and files by their paths, counts their users, and changes scenes.</summary>
public static partial class ResourceManager
{
    public const string DEFAULT_VARIANT = "en-us";

    private const int LOG_PRIORITY = 10;

    private static List<Resource> mLoadedResources = [];

    /// <summary>The bundles that are kept until the scene changes.</summary>
    private static HashSet<string> mKeptBundles = [];

    /// <summary>Loads an address, or returns what is already loaded. The callback receives the progress and the result.</summary>
    public static object? Load(
        string? inURL,
        ResourceEventHandler? inCallback,
        ResourceType inType = ResourceType.NONE,
        bool inDontDestroy = false,
        bool inDisableCache = false,
        bool inDownloadOnly = false,
        bool inIgnoreAssetVersion = false,
        object? inUserData = null)
    {
        if (string.IsNullOrEmpty(inURL))
        {
            Call(inCallback, "", ResourceLoadEvent.ERROR, 0f, null, inUserData);
            return null;
        }
        string url = FormatBundleURL(inURL);
        Resource? resource = Find(url);
        if (resource is not null)
        {
            return ReuseResource(resource, inCallback, inDontDestroy, inDownloadOnly, inUserData);
        }
        ResourceType type = inType == ResourceType.NONE ? TypeOf(url) : inType;
        resource = type == ResourceType.ASSET_BUNDLE
            ? IsManifest(url)
                ? new ManifestBundleResource(url)
                : new BundleResource(url, inDontDestroy) { DisableCache = inDisableCache, pDownloadOnly = inDownloadOnly }
            : new Resource(url, type)
            {
                pDontDestroy = inDontDestroy,
                DisableCache = inDisableCache,
                pDownloadOnly = inDownloadOnly,
                IgnoreAssetVersion = inIgnoreAssetVersion,
            };
        resource.AddDelegate(inCallback, inUserData);
        mLoadedResources.Add(resource);
        resource.Load();
        return null;
    }

    /// <summary>Downloads a file before it is needed; only XML files are also kept in memory. The caller has to inform the player of a failure.</summary>
    public static object? PrefetchBundle(string inURL, ResourceEventHandler? inCallback, bool inDontDestroy, object? inUserData)
    {
        string url = FormatBundleURL(inURL);
        string[] nameParts = url[(url.LastIndexOf('/') + 1)..].Split('.');
        if (mPreloadedLevelResource is { pHasFailed: false } && mPreloadedLevelResource.pURL == url)
        {
            ReusePreloadedLevel(inCallback, inUserData);
            return null;
        }
        bool isXml = nameParts.Length == 2 && nameParts[1].Equals("xml", StringComparison.OrdinalIgnoreCase);
        return Load(url, inCallback, inDontDestroy: inDontDestroy, inDownloadOnly: !isXml, inUserData: inUserData);
    }

    /// <summary>
    /// Loads the bundle of a path and keeps it until the scene changes, even if its screens release it. For screens and pictures that are
    /// shown again and again, which would otherwise be loaded each time. Names of built-in pictures are ignored.
    /// </summary>
    public static void KeepInScene(string inURL)
    {
        string url = BundleOf(FormatBundleURL(inURL));
        if (url.Contains('/', StringComparison.Ordinal) && mKeptBundles.Add(url))
        {
            // The change of scenes releases this reference.
            Load(url, null, ResourceType.ASSET_BUNDLE);
        }
    }

    /// <summary>Releases one reference; returns true if the resource was unloaded.</summary>
    public static bool Unload(string? inURL, bool splitURL = true)
    {
        if (string.IsNullOrEmpty(inURL))
        {
            return false;
        }
        Resource? resource = Find(splitURL ? BundleOf(FormatBundleURL(inURL)) : FormatBundleURL(inURL));
        if (resource is null || !resource.Release(forceRelease: false))
        {
            return false;
        }
        Unregister(resource);
        return true;
    }

    /// <summary>Releases one reference of each resource that isn't kept, and unloads those that are unused then. Called when the scene changes.</summary>
    public static void ReleaseResources(bool inPostponeAdditiveRelease)
    {
        mKeptBundles.Clear();
        foreach (Resource resource in mLoadedResources.ToArray())
        {
            if (IsNeeded(resource) || (resource.pIsLoading && !resource.pAdditive))
            {
                // The references belong to bundles that depend on this one and release it themselves, or to callers that still wait
                // for it and release it later.
                continue;
            }
            if (inPostponeAdditiveRelease && resource is { pAdditive: true, pDontDestroy: false })
            {
                mLastAdditiveResources.Add(resource);
                Unregister(resource);
            }
            else if (!resource.pDontDestroy && !resource.pDownloadOnly && resource.Release(forceRelease: false))
            {
                Unregister(resource);
            }
        }
    }

    public static bool SetDontDestroy(string inURL, bool inDontDestroy)
    {
        if (Find(FormatBundleURL(inURL)) is not { } resource)
        {
            return false;
        }
        resource.pDontDestroy = inDontDestroy;
        return true;
    }

    public static ResourceLoadEvent GetCurrentLoadEvent(string inURL) => Find(FormatBundleURL(inURL)) switch
    {
        null => ResourceLoadEvent.NONE,
        { pIsLoading: true } => ResourceLoadEvent.PROGRESS,
        { } resource => IsNullOrDestroyed(resource.pResource) ? ResourceLoadEvent.ERROR : ResourceLoadEvent.COMPLETE,
    };

    public static bool IsLoading() => mLoadedResources.Exists(resource => resource.pIsLoading);

    /// <summary>Returns a line of debug text for each loaded address.</summary>
    public static List<string> GetResourcesList() => mLoadedResources.ConvertAll(resource => $"{resource.pURL} : ref count = {resource.pRefCount}");

    public static void UnloadUnusedAssets(bool canGCCollect)
    {
        Runtime.Current.Assets.UnloadUnused();
        if (canGCCollect)
        {
            GC.Collect();
        }
    }

    internal static void Unregister(Resource resource) => mLoadedResources.Remove(resource);

    /// <summary>Calls a callback. An exception in it doesn't prevent the other callbacks from being called.</summary>
    internal static void Call(ResourceEventHandler? callback, string url, ResourceLoadEvent loadEvent, float progress, object? loaded, object? userData)
    {
        try
        {
            callback?.Invoke(url, loadEvent, progress, loaded, userData);
        }
        catch (Exception exception)
        {
            EngineLog.Exception(exception);
        }
    }

    private static Resource? Find(string url) => mLoadedResources.Find(resource => resource.pURL == url);

    private static object? ReuseResource(Resource resource, ResourceEventHandler? callback, bool dontDestroy, bool downloadOnly, object? userData)
    {
        if (resource.pDownloadOnly && downloadOnly)
        {
            resource.AddDelegate(callback, userData);
            return null;
        }
        resource.pRefCount++;
        if (!resource.pIsLoading)
        {
            Call(callback, resource.pURL, ResourceLoadEvent.COMPLETE, 1f, resource.pResource, userData);
            return resource.pResource;
        }
        resource.KeepInMemory(dontDestroy);
        resource.AddDelegate(callback, userData);
        return null;
    }

    private static ResourceType TypeOf(string url)
    {
        int dotIndex = url.LastIndexOf('.');
        return (dotIndex < 0 ? "" : url[(dotIndex + 1)..].ToLowerInvariant()) switch
        {
            "" => ResourceType.ASSET_BUNDLE,
            "png" or "jpg" => ResourceType.IMAGE,
            "txt" => ResourceType.TEXT_ASSET,
            "ogg" => ResourceType.AUDIO,
            "xml" => ResourceType.XML,
            "bin" => ResourceType.BINARY,
            _ => ResourceType.NONE,
        };
    }

    /// <summary>Returns the first two parts of a path, which name its bundle. A complete web address is returned unchanged.</summary>
    internal static string BundleOf(string url)
    {
        string[] parts = url.Split('/');
        return IsWebAddress(url) || parts.Length < 3 ? url : parts[0] + "/" + parts[1];
    }

    private static bool IsWebAddress(string url) =>
        url.StartsWith("http://", StringComparison.Ordinal) || url.StartsWith("https://", StringComparison.Ordinal);
}
