namespace Engine;

/// <summary>All assets at hand: those that ship with the program, and those of the loaded bundles.</summary>
public sealed partial class AssetLibrary(string builtInFolder) : IDisposable
{
    public string BuiltInFolder { get; } = builtInFolder;

    /// <summary>An asset that ships with the program, by name, ignoring case; none when there is none.</summary>
    public T? Load<T>(string name) where T : EngineObject => throw new NotImplementedException();

    public void Dispose()
    {
    }
}
