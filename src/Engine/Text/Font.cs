namespace Engine;

/// <summary>A typeface, read from a TrueType file.</summary>
public sealed partial class Font : EngineObject
{
    public Font(string name, byte[] file)
    {
        Name = name;
        File = file;
    }

    internal byte[] File { get; }
}
