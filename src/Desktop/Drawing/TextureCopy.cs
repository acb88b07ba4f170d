using System.Collections.Concurrent;

namespace Desktop;

/// <summary>
/// What the graphics card holds of a texture. One that nobody destroyed gives its memory back when it is collected; since
/// only the drawing thread may free it, the numbers wait in a queue until then.
/// </summary>
internal sealed class TextureCopy(ConcurrentQueue<TextureCopy.Numbers> freed)
{
    public readonly record struct Numbers(uint Texture, uint Framebuffer);

    ~TextureCopy() => Free();

    /// <summary>The card's number for the texture, and for a camera's target that of its frame buffer.</summary>
    public Numbers Held { get; set; }

    public int Width { get; set; }

    public int Height { get; set; }

    public int Version { get; set; }

    /// <summary>Whether the card holds smaller sizes as well, made for all pixels that it has.</summary>
    public bool HasSmallerSizes { get; set; }

    /// <summary>The pixels per canvas unit up to which the copy is sharp: a small window is given smaller copies.</summary>
    public float SharpUpTo { get; set; } = float.PositiveInfinity;

    public bool IsReduced => SharpUpTo < float.PositiveInfinity;

    /// <summary>What waits to be sent to the card when the texture is first drawn.</summary>
    public PreparedPicture? Prepared { get; set; }

    public bool IsSmooth { get; set; }

    public bool Repeats { get; set; }

    public void Free()
    {
        if (Held != default)
        {
            freed.Enqueue(Held);
            Held = default;
        }
    }
}
