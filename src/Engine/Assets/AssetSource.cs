namespace Engine;

/// <summary>Files that belong together: a folder, or a bundle.</summary>
public abstract class AssetSource
{
    public abstract string Name { get; }

    /// <summary>All files as paths with "/", relative to the source.</summary>
    public abstract IReadOnlyCollection<string> Paths { get; }

    public abstract byte[] Read(string path);
}
