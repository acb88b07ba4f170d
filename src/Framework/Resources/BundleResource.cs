namespace Veltrix.Resources;

/// <summary>A bundle: loads what it depends on first, and the variant in the player's language.</summary>
public class BundleResource : Resource
{
    private readonly string mBundleName;

    internal BundleResource(string url, bool dontDestroy = false) : base(url, ResourceType.ASSET_BUNDLE)
    {
        mBundleName = ResourceManager.GetEngineBundleName(url);
        pDontDestroy = dontDestroy;
    }

    internal override void Load() => ResourceManager.LoadManifests(success =>
    {
        if (success)
        {
            ResourceManager.LoadDependencies(ResourceManager.GetCurrentBundleVariant(mBundleName), OnDependencies, pDontDestroy);
        }
        else
        {
            OnDownload(WWWAsyncEvent.ERROR, null);
        }
    });

    internal override bool Release(bool forceRelease)
    {
        bool isDropped = base.Release(forceRelease);
        if (isDropped)
        {
            ResourceManager.UnloadDependencies(ResourceManager.GetCurrentBundleVariant(mBundleName));
        }
        return isDropped;
    }

    private void OnDependencies(AssetLoader? loader, ResourceLoadEvent loadEvent, float progress, object? userData)
    {
        if (loadEvent == ResourceLoadEvent.ERROR)
        {
            OnDownload(WWWAsyncEvent.ERROR, null);
        }
        else if (loadEvent == ResourceLoadEvent.COMPLETE)
        {
            string name = ResourceManager.GetCurrentBundleVariant(mBundleName);
            WWWAsync.LoadBundle(ResourceManager.ResolveURL(name), ResourceManager.GetBundleHash(name), OnDownload, inSendProgressEvents: true, DisableCache, pDownloadOnly);
        }
    }
}

/// <summary>A manifest's bundle: always fetched anew, and kept.</summary>
public class ManifestBundleResource : Resource
{
    internal ManifestBundleResource(string url) : base(url, ResourceType.ASSET_BUNDLE) => pDontDestroy = true;

    internal override void Load() =>
        WWWAsync.LoadBundle(ResourceManager.ResolveURL(pURL), default, OnDownload, inSendProgressEvents: true, inDisableCache: true, inDownloadOnly: false);
}
