using System.Linq;

namespace Engine;

/// <summary>
/// A loaded bundle: files that were packed together, and the assets made from them. It contains data, no code. The bundles that it
/// needs must be loaded before it.
/// </summary>
public sealed class AssetBundle : EngineObject
{
    private readonly AssetSet assets;
    private BundleManifest? manifest;

    public AssetBundle(BundleArchive archive)
    {
        Name = archive.Name;
        Runtime game = Runtime.Current;
        assets = new AssetSet(archive, game.Assets);
        foreach (string dependency in archive.Dependencies)
        {
            if (game.Bundles.Find(
                other => BundleDependencies.RemoveLanguage(other.assets.Source.Name).Equals(dependency, StringComparison.OrdinalIgnoreCase)) is { } loaded)
            {
                assets.Dependencies.Add(loaded.assets);
            }
            else
            {
                EngineLog.Warning($"The bundle {Name} was loaded without {dependency}, which it needs; load that one first.", this);
            }
        }
        game.Bundles.Add(this);
    }

    public IEnumerable<string> AssetNames => assets.Index.Entries.Where(static entry => entry.Kind != AssetKind.Scene).Select(static entry => entry.Name);

    /// <summary>The scenes that can be loaded while the bundle is loaded.</summary>
    public IEnumerable<string> SceneNames => assets.Index.Entries.Where(static entry => entry.Kind == AssetKind.Scene).Select(static entry => entry.Name);

    /// <summary>Returns the asset with a name (ignoring case) and type, or null if the bundle has none.</summary>
    public T? Load<T>(string name) where T : EngineObject => Load(name, typeof(T)) as T;

    /// <summary>Returns the asset with a name, of any type if none is given.</summary>
    public EngineObject? Load(string name, Type? type = null) =>
        name.Equals(BundleManifest.AssetName, StringComparison.OrdinalIgnoreCase) && assets.Source.Paths.Contains(BundleManifest.FileName)
            ? manifest ??= BundleManifest.Read(assets.Source.Read(BundleManifest.FileName))
            : assets.Load(name, type ?? typeof(EngineObject));

    /// <summary>Loads an asset over several frames. Its files are read in the background.</summary>
    public AssetLoad LoadInBackground(string name, Type? type = null) => assets.LoadInBackground(name, type ?? typeof(EngineObject));

    /// <summary>Releases the bundle's files. The assets made from them stay, unless <paramref name="withAssets"/> is true.</summary>
    public void Unload(bool withAssets)
    {
        if (withAssets)
        {
            assets.Dispose();
        }
        Destroy(this);
    }

    private protected override void MarkDestroyed()
    {
        base.MarkDestroyed();
        assets.Close();
        Runtime.Current.Bundles.Remove(this);
    }
}
