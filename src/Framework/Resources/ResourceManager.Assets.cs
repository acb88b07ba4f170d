/*
 * Gets single assets out of bundles, at once if the bundle is loaded or through a callback after
 * it has been loaded. The overloads with a callback find or create the bundle's Resource, queue
 * the request on it while it loads, and otherwise go straight to DeliverAsset. Resource calls
 * DeliverAsset too, for its queued requests, when the download completes. Requests count as
 * references to the bundle in pRefCount, which Unload lowers again. Missing or damaged assets lead
 * to null and an ERROR event, not to an exception.
 */
namespace Veltrix.Resources;

public static partial class ResourceManager
{
    /// <summary>Returns the asset "folder/bundle/asset" from a bundle that is already loaded.</summary>
    public static EngineObject? LoadAssetFromBundle(string inAssetPath, Type? inType = null)
    {
        // The path "a/b/c" means asset "c" in bundle "a/b"; a path with any other number of parts
        // gives null.
        string[] parts = inAssetPath.Split('/');
        VlxDebug.Assert(parts.Length == 3, "MALFORMED ASSET PATH: " + inAssetPath);
        return parts.Length == 3 ? LoadAssetFromBundle(parts[0] + "/" + parts[1], parts[2], inType) : null;
    }

    public static EngineObject? LoadAssetFromBundle(string inBundlePath, string inAssetName, Type? inType)
    {
        Resource? resource = Find(FormatBundleURL(inBundlePath));
        // Checking pIsLoading first avoids an error message from GetLoadedBundle for a bundle that
        // is merely not ready yet.
        AssetBundle? bundle = resource is null || resource.pIsLoading ? null : GetLoadedBundle(resource);
        if (bundle == null)
        {
            return null;
        }
        // The reference is taken only when the bundle is loaded; a null returned above has changed
        // no count.
        resource!.pRefCount++;
        return LoadAsset(bundle, inAssetName, inType);
    }

    /// <summary>Loads the asset "folder/bundle/asset" together with its bundle.</summary>
    public static EngineObject? LoadAssetFromBundle(
        string? inBundleURL, ResourceEventHandler? inCallback, Type? inType, bool inDontDestroy = false, object? inUserData = null)
    {
        // A null address gives no parts, so it ends in the error path below, where the callback is
        // called before this method returns.
        string[] parts = inBundleURL?.Split('/') ?? [];
        if (parts.Length == 3)
        {
            return LoadAssetFromBundle(parts[0] + "/" + parts[1], parts[2], inCallback, inType, inDontDestroy, inUserData);
        }
        VlxDebug.LogError("MALFORMED ASSET PATH: " + inBundleURL);
        Call(inCallback, inBundleURL ?? "", ResourceLoadEvent.ERROR, 0f, null, inUserData);
        return null;
    }

    public static EngineObject? LoadAssetFromBundle(
        string inBundleURL, string inAssetName, ResourceEventHandler? inCallback, Type? inType, bool inDontDestroy = false, object? inUserData = null)
    {
        string url = FormatBundleURL(inBundleURL);
        Resource? resource = Find(url);
        if (resource is null)
        {
            AddToDefaultBucket(url);
            resource = new BundleResource(url, inDontDestroy);
            // The request is queued and the resource listed before Load, because Load can call
            // back before it returns. The request would then be missed, and a failed resource
            // couldn't be removed from the list. No count is raised here, as a new Resource starts
            // with 1.
            resource.AddAsset(inAssetName, inType, inCallback, inUserData);
            mLoadedResources.Add(resource);
            resource.Load();
            // Null here means that the result will come through the callback, not that loading
            // failed.
            return null;
        }
        resource.pRefCount++;
        if (resource.pIsLoading)
        {
            // If the bundle was requested only for the download cache, its data would be dropped
            // on arrival and the asset couldn't be read. For other downloads this call changes
            // nothing, so inDontDestroy has no effect on them.
            resource.KeepInMemory(inDontDestroy);
            resource.AddAsset(inAssetName, inType, inCallback, inUserData);
            return null;
        }
        // With the bundle loaded, the callback runs before this returns, and the caller also gets
        // the asset as the result.
        return DeliverAsset(resource, inAssetName, inType, inCallback, inUserData);
    }

    /// <summary>Returns an asset that is part of the program, or else one from the product's own bundle.</summary>
    public static EngineObject? LoadAssetFromResources(string inAssetName, Type? inType = null)
    {
        EngineObject? asset = Runtime.Current.Assets.LoadBuiltIn(inAssetName, inType ?? typeof(EngineObject));
        string? bundle = ProductSettings.pInstance == null ? null : ProductSettings.pInstance._Resource;
        // A built-in asset takes precedence. For the product's bundle the joined path must have
        // three parts, so with a plain asset name _Resource needs the form "folder/bundle".
        return asset != null || string.IsNullOrEmpty(bundle) ? asset : LoadAssetFromBundle(bundle + "/" + inAssetName, inType);
    }

    /// <summary>Gets an asset from a loaded bundle and passes it to the callback.</summary>
    internal static EngineObject? DeliverAsset(Resource resource, string name, Type? type, ResourceEventHandler? callback, object? userData)
    {
        AssetBundle? bundle = GetLoadedBundle(resource);
        EngineObject? asset = bundle == null ? null : LoadAsset(bundle, name, type);
        // Logs only if the bundle itself was there, because GetLoadedBundle has already logged the
        // other case.
        if (bundle != null && asset == null)
        {
            VlxDebug.LogError($"ERROR: Asset not found: {name}, AssetBundle: {resource.pURL}");
        }
        bool isFound = asset != null;
        // The callback gets the bundle's address with the asset name appended, and progress 1 on
        // success or 0 on failure.
        Call(callback, resource.pURL + "/" + name, isFound ? ResourceLoadEvent.COMPLETE : ResourceLoadEvent.ERROR, isFound ? 1f : 0f, asset, userData);
        return asset;
    }

    /// <summary>Returns null for a damaged asset, as for a missing one, so that the callback is informed.</summary>
    private static EngineObject? LoadAsset(AssetBundle bundle, string name, Type? type)
    {
        try
        {
            return bundle.Load(name, type ?? typeof(EngineObject));
        }
        catch (ContentException exception)
        {
            // Minor damage was already reported where it was found.
            if (!exception.IsIgnorable)
            {
                EngineLog.Error(exception.Message);
            }
            return null;
        }
        catch (Exception exception)
        {
            // Sounds, movies and fonts throw other exceptions.
            EngineLog.Error($"{bundle.Name}/{name}: {exception.Message}");
            return null;
        }
    }

    /// <summary>
    /// Returns the bundle only if it is present, not destroyed and really an AssetBundle; otherwise
    /// it logs the reason and returns null.
    /// </summary>
    private static AssetBundle? GetLoadedBundle(Resource resource)
    {
        if (IsNullOrDestroyed(resource.pResource))
        {
            VlxDebug.LogError("ERROR: Object reference is null: " + resource.pURL, LOG_PRIORITY);
        }
        else if (resource.pResource is not AssetBundle)
        {
            VlxDebug.LogError("ERROR: Object not an AssetBundle: " + resource.pURL, LOG_PRIORITY);
        }
        else
        {
            return (AssetBundle)resource.pResource;
        }
        return null;
    }
}
