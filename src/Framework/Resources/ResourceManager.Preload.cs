namespace Veltrix.Resources;

public static partial class ResourceManager
{
    /// <summary>The bundle of a scene that was loaded before changing to that scene.</summary>
    private static Resource? mPreloadedLevelResource;

    /// <summary>Loads the bundle of a scene before changing to that scene.</summary>
    public static object? PreloadLevel(string inLevel, ResourceEventHandler? inCallback)
    {
        string url = GetSceneURL(inLevel);
        if (mPreloadedLevelResource is not { pHasFailed: false } || mPreloadedLevelResource.pURL != url)
        {
            ReleaseUnlisted(mPreloadedLevelResource);
            mPreloadedLevelResource = RemoveListed(url);
        }
        if (mPreloadedLevelResource is null)
        {
            mPreloadedLevelResource = new BundleResource(url);
            mPreloadedLevelResource.AddDelegate(inCallback, null);
            mPreloadedLevelResource.Load();
            return null;
        }
        return ReusePreloadedLevel(inCallback, null);
    }

    /// <summary>Adds a callback to the preloaded bundle, or calls it at once if the bundle has already loaded.</summary>
    private static object? ReusePreloadedLevel(ResourceEventHandler? callback, object? userData)
    {
        Resource preloaded = mPreloadedLevelResource!;
        if (preloaded.pIsLoading)
        {
            preloaded.AddDelegate(callback, userData);
            return null;
        }
        Call(callback, preloaded.pURL, ResourceLoadEvent.COMPLETE, 1f, preloaded.pResource, userData);
        return preloaded.pResource;
    }
}
