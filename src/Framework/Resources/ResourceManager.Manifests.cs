using System.Linq;

namespace Veltrix.Resources;

/// <summary>Called when the manifests have arrived, or have not.</summary>
public delegate void ManifestLoadCallback(bool success);

public static partial class ResourceManager
{
    private static List<BundleManifest> mManifests = [];
    private static ManifestLoadState mManifestLoadState;
    private static string[] mManifestBundlesNames = [];
    private static List<ManifestLoadCallback> mManifestLoadCallbacks = [];
    private static List<string> mCurrentVariants = [];
    private static Dictionary<string, List<string>> mBundlesWithVariant = [];

    private enum ManifestLoadState
    {
        NOT_LOADED,
        LOADING,
        LOADED,
    }

    public static bool IsManifest(string bundleName) => Array.IndexOf(mManifestBundlesNames, bundleName) >= 0;

    /// <summary>Loads the product's manifests, once; after a failure the next call tries again.</summary>
    public static void LoadManifests(ManifestLoadCallback callback)
    {
        if (mManifestLoadState == ManifestLoadState.LOADED)
        {
            callback(true);
            return;
        }
        mManifestLoadCallbacks.Add(callback);
        if (mManifestLoadState == ManifestLoadState.NOT_LOADED)
        {
            mManifestLoadState = ManifestLoadState.LOADING;
            WWWAsync.pInstance.StartRoutine(LoadManifestBundles());
        }
    }

    public static BundleManifest? GetManifestContainingBundle(string bundleName) => mManifests.Find(manifest => manifest.HashOf(bundleName) != default);

    public static ContentHash GetBundleHash(string bundleName)
    {
        BundleManifest? manifest = GetManifestContainingBundle(bundleName);
        return manifest == null ? default : manifest.HashOf(bundleName);
    }

    public static (string Name, string Variant) SplitBundleNameAndVariant(string bundleName)
    {
        int point = bundleName.LastIndexOf('.');
        return point < 0 ? (bundleName, "") : (bundleName[..point], bundleName[(point + 1)..]);
    }

    /// <summary>The bundle's name with the variant of the player's language, else the default one.</summary>
    public static string GetCurrentBundleVariant(string bundleName)
    {
        string name = SplitBundleNameAndVariant(bundleName).Name;
        if (!mBundlesWithVariant.TryGetValue(name, out List<string>? variants))
        {
            return bundleName;
        }
        string variant = variants.Find(mCurrentVariants.Contains) ?? (variants.Contains(DEFAULT_VARIANT) ? DEFAULT_VARIANT : variants[0]);
        return name + "." + variant;
    }

    public static bool IsBundleCached(string bundleNameWithoutVariant)
    {
        string name = GetCurrentBundleVariant(GetEngineBundleName(bundleNameWithoutVariant));
        ContentHash hash = GetBundleHash(name);
        return Runtime.Current.BundleCache.Has(name, hash);
    }

    internal static void LoadDependencies(string bundleName, AssetLoader.LoadEventHandler callback, bool dontDestroyDependencies)
    {
        string[] dependencies = DependenciesOf(bundleName);
        if (dependencies.Length == 0)
        {
            callback(null, ResourceLoadEvent.COMPLETE, 1f, null);
            return;
        }
        new AssetLoader().Load(dependencies, null, callback, dontDestroyDependencies, resourceType: ResourceType.ASSET_BUNDLE);
    }

    internal static void UnloadDependencies(string bundleName) => Array.ForEach(DependenciesOf(bundleName), name => Unload(name));

    private static string[] DependenciesOf(string bundleName)
    {
        BundleManifest? manifest = GetManifestContainingBundle(bundleName);
        return manifest == null ? [] : [.. manifest.DependenciesOf(bundleName).Select(GetCurrentBundleVariant)];
    }

    private static IEnumerator LoadManifestBundles()
    {
        ProductConfig.Init();
        while (ProductConfig.pInstance is null)
        {
            yield return null;
        }
        List<string> names = [ProjectConfig.pInstance!._ProjectName, .. ProductConfig.pInstance.Manifests ?? []];
        names.RemoveAll(string.IsNullOrEmpty);
        mManifestBundlesNames = [.. names.ConvertAll(name => "RS_ROOT/" + name.ToLowerInvariant())];
        new AssetLoader().Load(mManifestBundlesNames, null, OnManifestsLoaded, dontDestroy: true, ignoreAssetVersion: true);
    }

    private static void OnManifestsLoaded(AssetLoader? loader, ResourceLoadEvent loadEvent, float progress, object? userData)
    {
        if (loadEvent is not (ResourceLoadEvent.COMPLETE or ResourceLoadEvent.ERROR))
        {
            return;
        }
        bool success = loadEvent == ResourceLoadEvent.COMPLETE;
        if (success)
        {
            foreach (string name in mManifestBundlesNames)
            {
                if (LoadAssetFromBundle(name, BundleManifest.AssetName, typeof(BundleManifest)) is BundleManifest manifest)
                {
                    Add(manifest);
                }
            }
            mCurrentVariants.Add(Utilities.GetLocaleLanguage().ToLowerInvariant());
        }
        mManifestLoadState = success ? ManifestLoadState.LOADED : ManifestLoadState.NOT_LOADED;
        ManifestLoadCallback[] waiting = [.. mManifestLoadCallbacks];
        mManifestLoadCallbacks.Clear();
        Array.ForEach(waiting, callback => callback(success));
    }

    private static void Add(BundleManifest manifest)
    {
        mManifests.Add(manifest);
        foreach (string bundle in manifest.WithVariant)
        {
            (string name, string variant) = SplitBundleNameAndVariant(bundle);
            if (!mBundlesWithVariant.TryGetValue(name, out List<string>? variants))
            {
                variants = [];
                mBundlesWithVariant.Add(name, variants);
            }
            variants.Add(variant);
        }
    }
}
