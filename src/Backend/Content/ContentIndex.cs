using System.Reflection;
using Engine;

namespace Backend.Content;

/// <summary>
/// All content that there is, found once by looking through the folders. Requests are answered from this list only, so
/// that no address is ever used as a path. Several backends can share it.
/// </summary>
public sealed class ContentIndex
{
    private readonly string contentFolder;
    private readonly IReadOnlyList<Assembly> types;
    private readonly Lazy<BundleManifest> manifest;
    private readonly Lazy<byte[]> versions;

    /// <summary>Looks through a folder whose files name components of the assemblies.</summary>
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

    /// <summary>The loose files by "area/path".</summary>
    internal SortedDictionary<string, string> Files { get; } = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>The bundles by "area/name".</summary>
    internal SortedDictionary<string, BundleFolder> Bundles { get; } = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Finds out what the bundles need of each other, and packs them all once to learn their hashes.</summary>
    private BundleManifest MakeManifest()
    {
        var sources = Bundles.ToDictionary(static b => b.Key, static b => b.Value.Files);
        var plan = new BundlePlan(sources, new FolderSource(Path.Combine(contentFolder, "builtin")), types);
        return new BundleManifest(Bundles.Values.AsParallel().AsOrdered().Select(bundle => bundle.Describe(plan.NeedsOf(bundle.Name))));
    }
}
