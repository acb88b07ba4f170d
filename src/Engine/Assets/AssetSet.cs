namespace Engine;

/// <summary>
/// The assets of one source. An asset is made from its file when first asked for and then shared. Names are file names
/// without folder and ending, and ignore case.
/// </summary>
public sealed partial class AssetSet(AssetSource source, AssetLibrary library) : IDisposable
{
    public AssetSource Source { get; } = source;

    public AssetLibrary Library { get; } = library;

    /// <summary>The asset of a name and type; none when the source has no such asset.</summary>
    public T? Load<T>(string name) where T : EngineObject => throw new NotImplementedException();

    public EngineObject? Load(string name, Type type) => throw new NotImplementedException();

    public void Dispose()
    {
    }
}
