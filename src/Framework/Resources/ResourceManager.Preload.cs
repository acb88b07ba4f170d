namespace Veltrix.Resources;

public static partial class ResourceManager
{
    /// <summary>A scene's bundle that was loaded ahead of the change to it.</summary>
    private static Resource? mPreloadedLevelResource;

    /// <summary>Loads a scene's bundle ahead of the change to it.</summary>
    public static object? PreloadLevel(string inLevel, ResourceEventHandler? inCallback)
    {
        string url = SceneURL(inLevel);
        if (mPreloadedLevelResource is not { pHasFailed: false } || mPreloadedLevelResource.pURL != url)
        {
            LetGo(mPreloadedLevelResource);
            mPreloadedLevelResource = TakeOver(url);
        }
        if (mPreloadedLevelResource is null)
        {
            mPreloadedLevelResource = new BundleResource(url);
            mPreloadedLevelResource.AddDelegate(inCallback, null);
            mPreloadedLevelResource.Load();
            return null;
        }
        return JoinPreload(inCallback, null);
    }

    /// <summary>Waits with others for the preloaded bundle, or gives it at once.</summary>
    private static object? JoinPreload(ResourceEventHandler? callback, object? userData)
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
