using System.Text;

namespace Engine.Tests.Content;

/// <summary>Content files whose text is given by a test.</summary>
internal sealed class TextSource(params (string Path, string Text)[] files) : AssetSource
{
    public override string Name => "test";

    public override IReadOnlyCollection<string> Paths { get; } = files.Select(f => f.Path).ToArray();

    public override byte[] Read(string path) => Encoding.UTF8.GetBytes(files.Single(f => f.Path == path).Text);
}
