using System.Runtime.InteropServices;
using Raylib_cs;

namespace Desktop;

/// <summary>
/// A picture in the form that the graphics card needs: premultiplied, with all mipmaps. It is made in the background, so that the
/// frame that first draws it only has to upload it.
/// </summary>
internal sealed unsafe class PreparedPicture : IDisposable
{
    /// <summary>How many times sharper than the window a halved picture must be, because some pictures are shown slightly enlarged.</summary>
    private const float SharpnessMargin = 1.1f;

    private readonly int width;
    private readonly int height;
    private readonly int mipmapCount = 1;
    private uint* pixels;

    /// <summary>Prepares a picture with a density in pixels per canvas unit. If the window shows it at less than half its size, it is halved.</summary>
    public PreparedPicture(int width, int height, ReadOnlySpan<byte> straight, float density, float pixelsPerUnit)
    {
        float maxHalvedScale = density / 2f / SharpnessMargin;
        bool isHalved = pixelsPerUnit <= maxHalvedScale && width % 2 == 0 && height % 2 == 0;
        MaxSharpScale = isHalved ? maxHalvedScale : float.PositiveInfinity;
        (this.width, this.height) = isHalved ? (width / 2, height / 2) : (width, height);

        long count = (long)this.width * this.height;
        for ((int w, int h) = (this.width, this.height); w > 1 || h > 1; mipmapCount++)
        {
            (w, h) = (HalveLength(w), HalveLength(h));
            count += (long)w * h;
        }
        pixels = (uint*)NativeMemory.Alloc((nuint)count, sizeof(uint));
        if (isHalved)
        {
            FillHalved(straight, width);
        }
        else
        {
            Premultiplied.FromStraight(straight, new Span<byte>(pixels, width * height * sizeof(uint)));
        }
        MakeMipmaps();
    }

    ~PreparedPicture() => Free();

    /// <summary>The window's pixels per canvas unit up to which the picture is as sharp as its file.</summary>
    public float MaxSharpScale { get; }

    /// <summary>Uploads the picture to the graphics card and returns its texture ID; on the drawing thread only.</summary>
    public uint Upload() => Rlgl.LoadTexture(pixels, width, height, PixelFormat.UncompressedR8G8B8A8, mipmapCount);

    public void Dispose()
    {
        Free();
        GC.SuppressFinalize(this);
    }

    private static int HalveLength(int length) => Math.Max(1, length / 2);

    private void FillHalved(ReadOnlySpan<byte> straight, int straightWidth)
    {
        uint[] rows = new uint[straightWidth * 2];
        Span<byte> bytes = MemoryMarshal.AsBytes(rows.AsSpan());
        fixed (uint* source = rows)
        {
            for (int y = 0; y < height; y++)
            {
                Premultiplied.FromStraight(straight.Slice(y * bytes.Length, bytes.Length), bytes);
                Downsample(source, straightWidth, 2, pixels + ((long)y * width));
            }
        }
    }

    private void MakeMipmaps()
    {
        uint* source = pixels;
        (int w, int h) = (width, height);
        for (int i = 1; i < mipmapCount; i++)
        {
            uint* target = source + ((long)w * h);
            Downsample(source, w, h, target);
            source = target;
            (w, h) = (HalveLength(w), HalveLength(h));
        }
    }

    /// <summary>Makes the next smaller mipmap. Each of its pixels is the average of four.</summary>
    private static void Downsample(uint* source, int width, int height, uint* target)
    {
        int right = width > 1 ? 1 : 0;
        int below = height > 1 ? width : 0;
        for (int y = 0; y < HalveLength(height); y++)
        {
            uint* row = source + ((long)y * 2 * width);
            for (int x = HalveLength(width); x > 0; x--)
            {
                (uint a, uint b, uint c, uint d) = (row[0], row[right], row[below], row[below + right]);
                // Two of a colour's four channels share one addition. 0x20002 rounds both averages.
                uint redBlue = (a & 0xFF00FF) + (b & 0xFF00FF) + (c & 0xFF00FF) + (d & 0xFF00FF) + 0x20002;
                uint greenAlpha = ((a >> 8) & 0xFF00FF) + ((b >> 8) & 0xFF00FF) + ((c >> 8) & 0xFF00FF) + ((d >> 8) & 0xFF00FF) + 0x20002;
                *target++ = ((redBlue >> 2) & 0xFF00FF) | (((greenAlpha >> 2) & 0xFF00FF) << 8);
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
