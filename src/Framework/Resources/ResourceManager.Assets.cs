namespace Veltrix.Resources;

public static partial class ResourceManager
{
    /// <summary>An asset "folder/bundle/asset" out of a bundle that is loaded already.</summary>
    public static EngineObject? LoadAssetFromBundle(string inAssetPath, Type? inType = null)
    {
        string[] parts = inAssetPath.Split('/');
        VlxDebug.Assert(parts.Length == 3, "MALFORMED ASSET PATH: " + inAssetPath);
        return parts.Length == 3 ? LoadAssetFromBundle(parts[0] + "/" + parts[1], parts[2], inType) : null;
    }

    public static EngineObject? LoadAssetFromBundle(string inBundlePath, string inAssetName, Type? inType)
    {
        Resource? resource = Find(FormatBundleURL(inBundlePath));
        AssetBundle? bundle = resource is null || resource.pIsLoading ? null : BundleIn(resource);
        if (bundle == null)
        {
            return null;
        }
        resource!.pRefCount++;
        return Take(bundle, inAssetName, inType);
    }

    /// <summary>Loads an asset "folder/bundle/asset" with its bundle.</summary>
    public static EngineObject? LoadAssetFromBundle(string? inBundleURL, ResourceEventHandler? inCallback, Type? inType, bool inDontDestroy = false, object? inUserData = null)
    {
        string[] parts = inBundleURL?.Split('/') ?? [];
        if (parts.Length == 3)
        {
            return LoadAssetFromBundle(parts[0] + "/" + parts[1], parts[2], inCallback, inType, inDontDestroy, inUserData);
        }
        VlxDebug.LogError("MALFORMED ASSET PATH: " + inBundleURL);
        Call(inCallback, inBundleURL ?? "", ResourceLoadEvent.ERROR, 0f, null, inUserData);
        return null;
    }

    public static EngineObject? LoadAssetFromBundle(string inBundleURL, string inAssetName, ResourceEventHandler? inCallback, Type? inType, bool inDontDestroy = false, object? inUserData = null)
    {
        string url = FormatBundleURL(inBundleURL);
        Resource? resource = Find(url);
        if (resource is null)
        {
            AddToDefaultBucket(url);
            resource = new BundleResource(url, inDontDestroy);
            resource.AddAsset(inAssetName, inType, inCallback, inUserData);
            mLoadedResources.Add(resource);
            resource.Load();
            return null;
        }
        resource.pRefCount++;
        if (resource.pIsLoading)
        {
            resource.TakeIntoUse(inDontDestroy);
            resource.AddAsset(inAssetName, inType, inCallback, inUserData);
            return null;
        }
        return GiveAsset(resource, inAssetName, inType, inCallback, inUserData);
    }

    /// <summary>An asset that ships with the program, else one of the product's own bundle.</summary>
    public static EngineObject? LoadAssetFromResources(string inAssetName, Type? inType = null)
    {
        EngineObject? asset = Runtime.Current.Assets.Load(inAssetName, inType ?? typeof(EngineObject));
        string? bundle = ProductSettings.pInstance == null ? null : ProductSettings.pInstance._Resource;
        return asset != null || string.IsNullOrEmpty(bundle) ? asset : LoadAssetFromBundle(bundle + "/" + inAssetName, inType);
    }

    /// <summary>Takes an asset out of a loaded bundle and hands it to the one who asked.</summary>
    internal static EngineObject? GiveAsset(Resource resource, string name, Type? type, ResourceEventHandler? callback, object? userData)
    {
        AssetBundle? bundle = BundleIn(resource);
        EngineObject? asset = bundle == null ? null : Take(bundle, name, type);
        if (bundle != null && asset == null)
        {
            VlxDebug.LogError($"ERROR: Asset not found: {name}, AssetBundle: {resource.pURL}");
        }
        bool isFound = asset != null;
        Call(callback, resource.pURL + "/" + name, isFound ? ResourceLoadEvent.COMPLETE : ResourceLoadEvent.ERROR, isFound ? 1f : 0f, asset, userData);
        return asset;
    }

    /// <summary>A damaged asset counts as missing: whoever waits for it must hear of it.</summary>
    private static EngineObject? Take(AssetBundle bundle, string name, Type? type)
    {
        try
        {
            return bundle.Load(name, type ?? typeof(EngineObject));
        }
        catch (ContentException damage)
        {
            // What is bearable was reported where it was found.
            if (!damage.IsBearable)
            {
                EngineLog.Error(damage.Message);
            }
            return null;
        }
        catch (Exception damage)
        {
            // Sounds, films and fonts have failures of their own.
            EngineLog.Error($"{bundle.Name}/{name}: {damage.Message}");
            return null;
        }
    }

    private static AssetBundle? BundleIn(Resource resource)
    {
        if (IsGone(resource.pResource))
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
