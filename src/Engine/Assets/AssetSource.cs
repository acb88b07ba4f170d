namespace Engine;

/// <summary>Files from which assets are made: a folder or a bundle.</summary>
public abstract class AssetSource
{
    public abstract string Name { get; }

    /// <summary>The paths of all files, relative to the source, with "/".</summary>
    public abstract IReadOnlyCollection<string> Paths { get; }

    public abstract byte[] Read(string path);
}
