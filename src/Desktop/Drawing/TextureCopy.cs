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
