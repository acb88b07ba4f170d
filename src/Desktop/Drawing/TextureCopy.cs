using System.Collections.Concurrent;

namespace Desktop;

/// <summary>
/// A texture's copy on the graphics card. If a texture is garbage-collected without being destroyed, the IDs of its copy are put into
/// a queue to be freed, because only the drawing thread may do that.
/// </summary>
internal sealed class TextureCopy(ConcurrentQueue<TextureCopy.CardIds> idsToFree)
{
    public readonly record struct CardIds(uint Texture, uint Framebuffer);

    ~TextureCopy() => Free();

    /// <summary>The card's ID of the texture and, for a render target, of its framebuffer.</summary>
    public CardIds Ids { get; set; }

    public int Width { get; set; }

    public int Height { get; set; }

    public int Version { get; set; }

    /// <summary>Whether the copy has mipmaps that match its present pixels.</summary>
    public bool HasMipmaps { get; set; }

    /// <summary>The window's pixels per canvas unit up to which the copy is sharp. For a small window, pictures are halved.</summary>
    public float MaxSharpScale { get; set; } = float.PositiveInfinity;

    public bool IsReduced => MaxSharpScale < float.PositiveInfinity;

    /// <summary>The picture to upload when the texture is first drawn.</summary>
    public PreparedPicture? Prepared { get; set; }

    public bool IsSmooth { get; set; }

    public bool Repeats { get; set; }

    public void Free()
    {
        if (Ids != default)
        {
            idsToFree.Enqueue(Ids);
            Ids = default;
        }
    }
}
