/*
 * Serves asset files from an array of path and byte pairs; the text constructor encodes its
 * strings as UTF-8 and passes them on.
 */
using System.Linq;
using System.Text;

namespace Support;

/// <summary>Content files that a test creates in memory.</summary>
public sealed class MemorySource(params (string Path, byte[] File)[] files) : AssetSource
{
    public MemorySource(params (string Path, string Text)[] files)
        : this([.. files.Select(static file => (file.Path, Encoding.UTF8.GetBytes(file.Text)))])
    {
    }

    public override string Name => "test";

    public override IReadOnlyCollection<string> Paths { get; } = [.. files.Select(static f => f.Path)];

    /// <summary>
    /// Throws if no file has exactly this path, or if several do.
    /// </summary>
    public override byte[] Read(string path) => files.Single(f => f.Path == path).File;
}
