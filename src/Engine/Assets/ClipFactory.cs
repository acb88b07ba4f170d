namespace Engine;

/// <summary>Makes sounds from their files.</summary>
internal static class ClipFactory
{
    public static AudioClip Make(string name, byte[] file) => AudioClip.Read(name, file);
}
