using Engine;

namespace Backend.Content;

/// <summary>A folder that is served as one packed bundle.</summary>
internal sealed class BundleFolder(string name, string folder)
{
    private readonly Lock packing = new();
    private WeakReference<byte[]>? packed;
    private IReadOnlyList<string> dependencies = [];

    /// <summary>The area and the name, such as "data/shop".</summary>
    public string Name { get; } = name;

    public AssetSource Files { get; } = new FolderSource(folder);

    /// <summary>Returns the packed files. They are cached until memory runs short, and packed again when needed.</summary>
    public byte[] Pack()
    {
        lock (packing)
        {
            if (packed is null || !packed.TryGetTarget(out byte[]? bytes))
            {
                bytes = BundleArchive.Pack(Name, dependencies, Files.Paths.Select(path => (path, Files.Read(path))));
                packed = new WeakReference<byte[]>(bytes);
            }
            return bytes;
        }
    }

    /// <summary>Sets the bundles that this one depends on, and returns its entry for the manifest.</summary>
    public BundleEntry CreateEntry(IReadOnlyList<string> neededBundles)
    {
        dependencies = neededBundles;
        byte[] bytes = Pack();
        return new BundleEntry(Name, ContentHash.Compute(bytes), bytes.Length, neededBundles);
    }
}
