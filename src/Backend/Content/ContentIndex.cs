using System.Reflection;
using Engine;

namespace Backend.Content;

/// <summary>
/// An index of all content files and bundles, created once from the folders. URLs under "/content/" are looked up here and never used
/// as file paths. Several backends can share it.
/// </summary>
public sealed class ContentIndex
{
    private readonly string contentFolder;
    private readonly IReadOnlyList<Assembly> types;
    private readonly Lazy<BundleManifest> manifest;
    private readonly Lazy<byte[]> versions;

    /// <summary>Indexes a content folder. The assemblies contain the components that the content uses.</summary>
    public ContentIndex(string contentFolder, IReadOnlyList<Assembly> types)
    {
        this.contentFolder = contentFolder;
        this.types = types;
        manifest = new(MakeManifest);
        versions = new(() => VersionListWriter.Write(this));
        foreach (ContentArea area in ContentArea.All)
        {
            string files = Path.Combine(contentFolder, "files", area.Folder);
            foreach (string path in new FolderSource(files).Paths)
            {
                if (!Files.TryAdd($"{area.Folder}/{path}", Path.Combine(files, path)))
                {
                    throw new InvalidDataException($"{files}/{path}: another file differs from it in letter case only; rename one.");
                }
            }
            string bundles = Path.Combine(contentFolder, "bundles", area.Folder);
            foreach (string folder in Directory.Exists(bundles) ? Directory.GetDirectories(bundles) : [])
            {
                string name = $"{area.Folder}/{Path.GetFileName(folder).ToLowerInvariant()}";
                if (!Bundles.TryAdd(name, new BundleFolder(name, folder)))
                {
                    throw new InvalidDataException($"{folder}: another bundle differs from it in letter case only; rename one.");
                }
            }
        }
    }

    /// <summary>All bundles with their hashes, sizes and dependencies.</summary>
    public BundleManifest Manifest => manifest.Value;

    /// <summary>The list of all files and bundles with their versions, as it is published.</summary>
    internal byte[] Versions => versions.Value;

    /// <summary>The paths of the loose files by "area/path".</summary>
    internal SortedDictionary<string, string> Files { get; } = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>The bundles by "area/name".</summary>
    internal SortedDictionary<string, BundleFolder> Bundles { get; } = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Packs all bundles. As long as the result is kept, no request has to pack one again.</summary>
    public IReadOnlyList<byte[]> PackBundles() => [.. Manifest.Bundles.Select(bundle => Bundles[bundle.Name].Pack())];

    /// <summary>Determines the dependencies between the bundles, and packs each bundle once to get its hash.</summary>
    private BundleManifest MakeManifest()
    {
        var sources = Bundles.ToDictionary(static b => b.Key, static b => b.Value.Files);
        var dependencies = new BundleDependencies(sources, new FolderSource(Path.Combine(contentFolder, "builtin")), types);
        return new BundleManifest(Bundles.Values.AsParallel().AsOrdered().Select(bundle => bundle.CreateEntry(dependencies.GetDependencies(bundle.Name))));
    }
}
