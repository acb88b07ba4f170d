using System.IO;
using System.IO.Compression;
using System.Linq;
using System.Text;
using System.Threading;

namespace Engine;

/// <summary>The files of a packed bundle. They are unpacked in memory only, and can be read on any thread.</summary>
public sealed class BundleArchive : AssetSource
{
    /// <summary>The file with the bundle's name in its first line, and a line for each bundle that it needs.</summary>
    private const string LabelFile = "bundle.label";

    private readonly Dictionary<string, ZipArchiveEntry> entries = new(StringComparer.OrdinalIgnoreCase);
    private readonly Lock readLock = new();

    public BundleArchive(byte[] packed)
    {
        foreach (ZipArchiveEntry entry in new ZipArchive(new MemoryStream(packed), ZipArchiveMode.Read).Entries)
        {
            entries[entry.FullName] = entry;
        }
        string[] label = Encoding.UTF8.GetString(Read(LabelFile)).Split('\n');
        Name = label[0];
        Dependencies = label[1..];
        Paths = entries.Keys.Where(static path => path != LabelFile).ToArray();
    }

    /// <summary>The area and the name, such as "data/shop" or "data/shop.fr-fr".</summary>
    public override string Name { get; } = "";

    /// <summary>The bundles whose assets these files use, without the ending for a language.</summary>
    public IReadOnlyList<string> Dependencies { get; }

    public override IReadOnlyCollection<string> Paths { get; }

    /// <summary>
    /// Packs files into a bundle. The same files always give the same bytes, so that a bundle's hash changes with its
    /// content only.
    /// </summary>
    public static byte[] Pack(string name, IEnumerable<string> dependencies, IEnumerable<(string Path, byte[] Bytes)> files)
    {
        byte[] label = Encoding.UTF8.GetBytes(string.Join('\n', dependencies.Prepend(name)));
        using var packed = new MemoryStream();
        using (var archive = new ZipArchive(packed, ZipArchiveMode.Create, leaveOpen: true))
        {
            foreach ((string path, byte[] bytes) in files.Append((Path: LabelFile, Bytes: label)).OrderBy(static f => f.Path, StringComparer.Ordinal))
            {
                ZipArchiveEntry entry = archive.CreateEntry(path, IsCompressed(path) ? CompressionLevel.NoCompression : CompressionLevel.Fastest);
                entry.LastWriteTime = new DateTimeOffset(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);
                using Stream stream = entry.Open();
                stream.Write(bytes);
            }
        }
        return packed.ToArray();
    }

    public override byte[] Read(string path)
    {
        if (!entries.TryGetValue(path, out ZipArchiveEntry? entry))
        {
            throw new FileNotFoundException($"Bundle \"{Name}\" has no file \"{path}\".");
        }
        byte[] bytes = new byte[entry.Length];
        lock (readLock)
        {
            using Stream stream = entry.Open();
            stream.ReadExactly(bytes);
        }
        return bytes;
    }

    private static bool IsCompressed(string path) => Path.GetExtension(path) is ".png" or ".jpg" or ".ogg";
}
