using System.Reflection;

namespace Framework.Tests;

/// <summary>Bundles that a test creates in memory.</summary>
internal static class LoadedBundles
{
    /// <summary>Adds a bundle as if it had been downloaded already.</summary>
    /// <param name="url">Its address, such as "RS_DATA/fox".</param>
    /// <param name="files">Its files.</param>
    public static void Add(string url, params (string Name, byte[] Content)[] files)
    {
        var resource = new BundleResource(url);
        SetProperty(nameof(Resource.pResource), new AssetBundle(new BundleArchive(BundleArchive.Pack("data/" + url.Split('/')[^1], [], files))));
        SetProperty(nameof(Resource.pIsLoading), false);
        var loadedResources =
            (List<Resource>)typeof(ResourceManager).GetField("mLoadedResources", BindingFlags.NonPublic | BindingFlags.Static)!.GetValue(null)!;
        loadedResources.Add(resource);

        void SetProperty(string name, object value) => typeof(Resource).GetProperty(name)!.SetValue(resource, value);
    }
}
