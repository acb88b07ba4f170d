namespace Engine;

/// <summary>What a request makes of the bytes that come back. They can be read as text and bytes in any case.</summary>
public enum AnswerKind
{
    Bytes,
    Texture,
    Audio,
    Bundle,
}
