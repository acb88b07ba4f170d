/*
 * Lists the folder's files once, in the constructor, but reads a file's bytes from disk at each
 * call, so a file added later can be read though Paths lacks it.
 */
using System.IO;
using System.Linq;

namespace Engine;

/// <summary>The files of a folder and its subfolders.</summary>
public sealed class FolderSource : AssetSource
{
    private readonly string folder;

    public FolderSource(string folder)
    {
        this.folder = folder;
        Name = Path.GetFileName(Path.TrimEndingDirectorySeparator(folder));
        // Ordinal sorting makes the order independent of the file system; an empty or missing
        // folder gives no paths.
        Paths = folder.Length > 0 && Directory.Exists(folder)
            ? Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories)
                .Select(path => Path.GetRelativePath(folder, path).Replace('\\', '/')).Order(StringComparer.Ordinal).ToArray()
            : [];
    }

    public override string Name { get; }

    public override IReadOnlyCollection<string> Paths { get; }

    public override byte[] Read(string path) => File.ReadAllBytes(Path.Combine(folder, path));
}
