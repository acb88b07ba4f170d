namespace Veltrix.Resources;

/// <summary>A bundle. It is loaded after the bundles on which it depends, in the variant for the player's language.</summary>
public class BundleResource : Resource
{
    private readonly string mBundleName;
    private string[] mDependencies = [];

    internal BundleResource(string url, bool dontDestroy = false) : base(url, ResourceType.ASSET_BUNDLE)
    {
        mBundleName = ResourceManager.GetEngineBundleName(url);
        pDontDestroy = dontDestroy;
    }

    /// <summary>Whether this bundle depends on the one with the given address. This ends when this bundle is unloaded.</summary>
    internal bool DependsOn(string url) => Array.IndexOf(mDependencies, url) >= 0;

    internal override void Load() => ResourceManager.LoadManifests(success =>
    {
        if (!success)
        {
            OnDownload(WWWAsyncEvent.ERROR, null);
            return;
        }
        mDependencies = ResourceManager.DependenciesOf(ResourceManager.GetCurrentBundleVariant(mBundleName));
        new AssetLoader().Load(mDependencies, null, OnDependencies, pDontDestroy, resourceType: ResourceType.ASSET_BUNDLE);
    });

    internal override bool Release(bool forceRelease)
    {
        bool isUnloaded = base.Release(forceRelease);
        if (isUnloaded)
        {
            ReleaseDependencies();
        }
        return isUnloaded;
    }

    protected override void ReleaseDependencies()
    {
        string[] dependencies = mDependencies;
        mDependencies = [];
        Array.ForEach(dependencies, url => ResourceManager.Unload(url));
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
            WWWAsync.LoadBundle(
                ResourceManager.ResolveURL(name), ResourceManager.GetBundleHash(name), OnDownload, inSendProgressEvents: true, DisableCache, pDownloadOnly);
        }
    }
}

/// <summary>The bundle of a manifest, which is always downloaded again and stays loaded.</summary>
public class ManifestBundleResource : Resource
{
    internal ManifestBundleResource(string url) : base(url, ResourceType.ASSET_BUNDLE) => pDontDestroy = true;

    internal override void Load() =>
        WWWAsync.LoadBundle(ResourceManager.ResolveURL(pURL), default, OnDownload, inSendProgressEvents: true, inDisableCache: true, inDownloadOnly: false);
}
