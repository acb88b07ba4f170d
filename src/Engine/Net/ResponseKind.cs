namespace Engine;

/// <summary>What a request converts the response into. Its text and bytes can be read in any case.</summary>
public enum ResponseKind
{
    Bytes,
    Texture,
    Audio,
    Bundle,
}
