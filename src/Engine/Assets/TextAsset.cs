namespace Engine;

/// <summary>The contents of a file, as text and as bytes.</summary>
public sealed class TextAsset : EngineObject
{
    public TextAsset(string name, byte[] bytes)
    {
        Name = name;
        Bytes = bytes;
    }

    public byte[] Bytes { get; }

    public string Text => field ??= new System.IO.StreamReader(new System.IO.MemoryStream(Bytes), System.Text.Encoding.UTF8).ReadToEnd();
}
