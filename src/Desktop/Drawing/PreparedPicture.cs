using System.Runtime.InteropServices;
using Raylib_cs;

namespace Desktop;

/// <summary>
/// A picture as the graphics card takes it: premultiplied, with all its smaller sizes. It is made beside the frames, so
/// that the frame in which it is first drawn only has to send it.
/// </summary>
internal sealed unsafe class PreparedPicture : IDisposable
{
    /// <summary>How much sharper than the window a halved picture must be: some are shown a little enlarged.</summary>
    private const float Reserve = 1.1f;

    private readonly int width;
    private readonly int height;
    private readonly int sizes = 1;
    private uint* pixels;

    /// <summary>Prepares a picture of some density, in pixels per canvas unit. Where the window shows less than half of it, it is halved.</summary>
    public PreparedPicture(int width, int height, ReadOnlySpan<byte> straight, float density, float pixelsPerUnit)
    {
        float halfIsSharpUpTo = density / 2f / Reserve;
        bool isHalved = pixelsPerUnit <= halfIsSharpUpTo && width % 2 == 0 && height % 2 == 0;
        SharpUpTo = isHalved ? halfIsSharpUpTo : float.PositiveInfinity;
        (this.width, this.height) = isHalved ? (width / 2, height / 2) : (width, height);

        long count = (long)this.width * this.height;
        for ((int w, int h) = (this.width, this.height); w > 1 || h > 1; sizes++)
        {
            (w, h) = (Half(w), Half(h));
            count += (long)w * h;
        }
        pixels = (uint*)NativeMemory.Alloc((nuint)count, sizeof(uint));
        if (isHalved)
        {
            MakeHalved(straight, width);
        }
        else
        {
            Premultiplied.Make(straight, new Span<byte>(pixels, width * height * sizeof(uint)));
        }
        MakeSmallerSizes();
    }

    ~PreparedPicture() => Free();

    /// <summary>The window pixels per canvas unit up to which the picture is as sharp as its file.</summary>
    public float SharpUpTo { get; }

    /// <summary>Sends the picture to the card and gives the card's number for it; on the drawing thread only.</summary>
    public uint Send() => Rlgl.LoadTexture(pixels, width, height, PixelFormat.UncompressedR8G8B8A8, sizes);

    public void Dispose()
    {
        Free();
        GC.SuppressFinalize(this);
    }

    private static int Half(int length) => Math.Max(1, length / 2);

    private void MakeHalved(ReadOnlySpan<byte> straight, int straightWidth)
    {
        uint[] rows = new uint[straightWidth * 2];
        Span<byte> bytes = MemoryMarshal.AsBytes(rows.AsSpan());
        fixed (uint* from = rows)
        {
            for (int y = 0; y < height; y++)
            {
                Premultiplied.Make(straight.Slice(y * bytes.Length, bytes.Length), bytes);
                Reduce(from, straightWidth, 2, pixels + ((long)y * width));
            }
        }
    }

    private void MakeSmallerSizes()
    {
        uint* from = pixels;
        (int w, int h) = (width, height);
        for (int i = 1; i < sizes; i++)
        {
            uint* to = from + ((long)w * h);
            Reduce(from, w, h, to);
            from = to;
            (w, h) = (Half(w), Half(h));
        }
    }

    /// <summary>Makes each pixel of the next smaller size out of four.</summary>
    private static void Reduce(uint* from, int width, int height, uint* to)
    {
        int right = width > 1 ? 1 : 0;
        int below = height > 1 ? width : 0;
        for (int y = 0; y < Half(height); y++)
        {
            uint* row = from + ((long)y * 2 * width);
            for (int x = Half(width); x > 0; x--)
            {
                (uint a, uint b, uint c, uint d) = (row[0], row[right], row[below], row[below + right]);
                // Two of the four parts of a colour go through one addition.
                uint redBlue = (a & 0xFF00FF) + (b & 0xFF00FF) + (c & 0xFF00FF) + (d & 0xFF00FF) + 0x20002;
                uint greenAlpha = ((a >> 8) & 0xFF00FF) + ((b >> 8) & 0xFF00FF) + ((c >> 8) & 0xFF00FF) + ((d >> 8) & 0xFF00FF) + 0x20002;
                *to++ = ((redBlue >> 2) & 0xFF00FF) | (((greenAlpha >> 2) & 0xFF00FF) << 8);
                row += 2;
            }
        }
    }

    private void Free()
    {
        NativeMemory.Free(pixels);
        pixels = null;
    }
}
