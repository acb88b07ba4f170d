using Engine;

namespace Backend.Content;

/// <summary>A folder that is served as one packed bundle.</summary>
internal sealed class BundleFolder(string name, string folder)
{
    private readonly Lock packing = new();
    private WeakReference<byte[]>? packed;
    private IReadOnlyList<string> needs = [];

    /// <summary>Area and name, such as "data/shop".</summary>
    public string Name { get; } = name;

    public AssetSource Files { get; } = new FolderSource(folder);

    /// <summary>The packed files. They are let go when memory is needed, and packed again when asked for.</summary>
    public byte[] Pack()
    {
        lock (packing)
        {
            if (packed is null || !packed.TryGetTarget(out byte[]? bytes))
            {
                bytes = BundleArchive.Pack(Name, needs, Files.Paths.Select(path => (path, Files.Read(path))));
                packed = new WeakReference<byte[]>(bytes);
            }
            return bytes;
        }
    }

    /// <summary>Describes the bundle for the manifest, once it is known what it needs.</summary>
    public BundleEntry Describe(IReadOnlyList<string> neededBundles)
    {
        needs = neededBundles;
        byte[] bytes = Pack();
        return new BundleEntry(Name, ContentHash.Of(bytes), bytes.Length, neededBundles);
    }
}
