using System.Linq;

namespace Support;

/// <summary>Content files that a test creates in memory.</summary>
public sealed class MemorySource(params (string Path, byte[] File)[] files) : AssetSource
{
    public override string Name => "test";

    public override IReadOnlyCollection<string> Paths { get; } = [.. files.Select(static f => f.Path)];

    public override byte[] Read(string path) => files.Single(f => f.Path == path).File;
}
