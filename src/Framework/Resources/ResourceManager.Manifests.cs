/*
 * Loads the bundle manifests and answers questions from them: a bundle's hash, its language
 * variant and its dependencies. LoadManifests queues the callback and starts LoadManifestBundles,
 * which waits for the product configuration and hands the manifest names to an AssetLoader.
 * OnManifestsLoaded then fills the shared lists, or clears them after a failure, and calls the
 * queued callbacks. Until the manifests are read, the lookups find nothing: hashes are default,
 * names stay unchanged and dependencies are empty.
 */
using System.Linq;

namespace Veltrix.Resources;

/// <summary>Called when the manifests have been loaded, or have failed to load.</summary>
public delegate void ManifestLoadCallback(bool success);

public static partial class ResourceManager
{
    private static List<BundleManifest> mManifests = [];
    private static ManifestLoadState mManifestLoadState;
    private static string[] mManifestBundlesNames = [];
    private static List<ManifestLoadCallback> mManifestLoadCallbacks = [];
    private static List<string> mCurrentVariants = [];
    /// <summary>
    /// Maps a bundle's name without variant to its variants, in the order in which the manifests
    /// list them. A list is created only to receive a variant, so none is empty.
    /// </summary>
    private static Dictionary<string, List<string>> mBundlesWithVariant = [];

    private enum ManifestLoadState
    {
        NOT_LOADED,
        LOADING,
        LOADED,
    }

    public static bool IsManifest(string bundleName) => Array.IndexOf(mManifestBundlesNames, bundleName) >= 0;

    /// <summary>Loads the product's manifests once; after a failure, the next call tries again.</summary>
    public static void LoadManifests(ManifestLoadCallback callback)
    {
        if (mManifestLoadState == ManifestLoadState.LOADED)
        {
            callback(true);
            return;
        }
        mManifestLoadCallbacks.Add(callback);
        // Only the first caller starts the routine; those who come while it is loading just wait
        // in the list.
        if (mManifestLoadState == ManifestLoadState.NOT_LOADED)
        {
            mManifestLoadState = ManifestLoadState.LOADING;
            WWWAsync.pInstance.StartRoutine(LoadManifestBundles());
        }
    }

    /// <summary>
    /// A default hash means that the manifest doesn't list the bundle. If several do, the first one
    /// read wins.
    /// </summary>
    public static BundleManifest? GetManifestContainingBundle(string bundleName) => mManifests.Find(manifest => manifest.GetHash(bundleName) != default);

    public static ContentHash GetBundleHash(string bundleName)
    {
        BundleManifest? manifest = GetManifestContainingBundle(bundleName);
        return manifest == null ? default : manifest.GetHash(bundleName);
    }

    public static (string Name, string Variant) SplitBundleNameAndVariant(string bundleName)
    {
        // Splits at the last dot, so "data/ui.de" gives "data/ui" and "de", and "data/a.b.de"
        // gives "data/a.b" and "de".
        int dotIndex = bundleName.LastIndexOf('.');
        return dotIndex < 0 ? (bundleName, "") : (bundleName[..dotIndex], bundleName[(dotIndex + 1)..]);
    }

    /// <summary>
    /// Returns the bundle's name with the variant for the player's language, or else with the default variant. If there is neither, the
    /// bundle without a variant is for all other languages.
    /// </summary>
    public static string GetCurrentBundleVariant(string bundleName)
    {
        // A variant in the given name is dropped, so that "data/ui.de" can become "data/ui.en-us"
        // for another player.
        string name = SplitBundleNameAndVariant(bundleName).Name;
        if (!mBundlesWithVariant.TryGetValue(name, out List<string>? variants))
        {
            return bundleName;
        }
        string? variant = variants.Find(mCurrentVariants.Contains) ?? variants.Find(static variant => variant == DEFAULT_VARIANT);
        // With only the variant "de" and a French player, this returns "data/ui" if a manifest
        // lists it, or else "data/ui.de", the first variant there is.
        return variant is null && GetManifestContainingBundle(name) != null ? name : name + "." + (variant ?? variants[0]);
    }

    public static bool IsBundleCached(string bundleNameWithoutVariant)
    {
        string name = GetCurrentBundleVariant(GetEngineBundleName(bundleNameWithoutVariant));
        ContentHash hash = GetBundleHash(name);
        return Runtime.Current.BundleCache.Has(name, hash);
    }

    /// <summary>Returns the addresses of the bundles on which a bundle depends, in the player's language.</summary>
    internal static string[] DependenciesOf(string bundleName)
    {
        BundleManifest? manifest = GetManifestContainingBundle(bundleName);
        return manifest == null ? [] : [.. manifest.GetDependencies(bundleName).Select(name => FormatBundleURL(GetCurrentBundleVariant(name)))];
    }

    /// <summary>Whether a bundle that is in use depends on this one.</summary>
    internal static bool IsNeeded(Resource resource)
    {
        // The additive, current and preloaded bundles are held outside mLoadedResources, so they
        // have to be checked separately. ReleaseResources relies on this to spare their
        // dependencies.
        return mLoadedResources.Exists(Uses) || mLastAdditiveResources.Exists(Uses) || Uses(mCurrentLevelResource) || Uses(mPreloadedLevelResource);

        bool Uses(Resource? dependent) => dependent is BundleResource bundle && bundle.DependsOn(resource.pURL);
    }

    private static IEnumerator LoadManifestBundles()
    {
        ProductConfig.Init();
        while (ProductConfig.pInstance is null)
        {
            yield return null;
        }
        // The order matters, as the manifests are read and later searched in it, with the
        // project's own first.
        List<string> names = [ProjectConfig.pInstance!._ProjectName, .. ProductConfig.pInstance.Manifests ?? []];
        names.RemoveAll(string.IsNullOrEmpty);
        // Has to be set before loading begins, because Load uses IsManifest to choose the resource
        // class. Distinct comes after the lower-casing, so "Main" and "main" give a single
        // "RS_ROOT/main", whose variants are read once.
        mManifestBundlesNames = [.. names.ConvertAll(name => "RS_ROOT/" + name.ToLowerInvariant()).Distinct()];
        new AssetLoader().Load(mManifestBundlesNames, null, OnManifestsLoaded, dontDestroy: true, ignoreAssetVersion: true);
    }

    private static void OnManifestsLoaded(AssetLoader? loader, ResourceLoadEvent loadEvent, float progress, object? userData)
    {
        if (!loadEvent.IsFinal())
        {
            return;
        }
        // Reading stops at the first manifest that fails, so earlier ones may already have been
        // added; the failure branch clears them.
        bool success = loadEvent == ResourceLoadEvent.COMPLETE && Array.TrueForAll(mManifestBundlesNames, ReadManifest);
        if (success)
        {
            mCurrentVariants.Add(Utilities.GetLocaleLanguage().ToLowerInvariant());
        }
        else
        {
            // Otherwise the next attempt would find the damaged manifests again.
            Array.ForEach(mManifestBundlesNames, DropManifest);
            mManifests.Clear();
            mBundlesWithVariant.Clear();
        }
        mManifestLoadState = success ? ManifestLoadState.LOADED : ManifestLoadState.NOT_LOADED;
        // The state is set and the list is copied and emptied before the calls, so a callback can
        // call LoadManifests again after a failure and be queued for the new attempt.
        ManifestLoadCallback[] callbacks = [.. mManifestLoadCallbacks];
        mManifestLoadCallbacks.Clear();
        Array.ForEach(callbacks, callback => callback(success));
    }

    private static bool ReadManifest(string name)
    {
        if (LoadAssetFromBundle(name, BundleManifest.AssetName, typeof(BundleManifest)) is not BundleManifest manifest)
        {
            return false;
        }
        Add(manifest);
        return true;
    }

    private static void DropManifest(string name)
    {
        // The resource leaves the list only if the forced release succeeds; a name that was never
        // loaded is skipped.
        if (Find(name) is { } loaded && loaded.Release(forceRelease: true))
        {
            Unregister(loaded);
        }
    }

    private static void Add(BundleManifest manifest)
    {
        mManifests.Add(manifest);
        foreach (string bundle in manifest.LocalizedBundles)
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
