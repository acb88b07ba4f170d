/*
 * Turns a PNG file into a Picture with four bytes per pixel: red, green, blue, alpha. Read checks
 * the header, has ReadChunks join the compressed data and fill a 256-entry colour table, and then
 * lets Unpack decompress row by row, where Unfilter restores each row with the help of the one
 * before it. Null means that this reader gives up, and Picture.Decode then tries the general
 * decoder. No state outlives a call.
 */
using System.Buffers.Binary;
using System.IO;
using System.IO.Compression;

namespace Engine;

/// <summary>
/// Reads common PNG files (RGBA or palette, 8 bits, not interlaced) several times faster than the general decoder, because the
/// runtime's own library decompresses them.
/// </summary>
internal static class PngReader
{
    private const int PaletteColorType = 3;
    private const int RgbaColorType = 6;

    /// <summary>Larger images are left to the general decoder and its checks.</summary>
    private const int MaxSideLength = 8192;

    private static ReadOnlySpan<byte> Signature => [0x89, 0x50, 0x4E, 0x47, 0x0D, 0x0A, 0x1A, 0x0A];

    /// <summary>Returns the image, or null if the file is damaged or of any other kind.</summary>
    public static Picture? Read(byte[] file)
    {
        // The signature takes 8 bytes and the header chunk 25, so 33 bytes are enough for the
        // fixed offsets read below.
        if (!file.AsSpan().StartsWith(Signature) || file.Length < 33)
        {
            return null;
        }
        int width = BinaryPrimitives.ReadInt32BigEndian(file.AsSpan(16));
        int height = BinaryPrimitives.ReadInt32BigEndian(file.AsSpan(20));
        (int depth, int colorType, int interlace) = (file[24], file[25], file[28]);
        if (width is <= 0 or > MaxSideLength
            || height is <= 0 or > MaxSideLength
            || depth != 8
            || interlace != 0
            || colorType is not (PaletteColorType or RgbaColorType))
        {
            return null;
        }
        uint[] colors = new uint[256];
        using var compressedPixels = new MemoryStream();
        if (!ReadChunks(file, compressedPixels, colors))
        {
            return null;
        }
        // Writing left the position at the end; without the rewind the decompressor would find no
        // data.
        compressedPixels.Position = 0;
        try
        {
            using var rows = new ZLibStream(compressedPixels, CompressionMode.Decompress);
            // The size limit keeps the product within an int: 8192 * 8192 * 4 is 268,435,456. The
            // array may start with arbitrary contents because Unpack either fills every byte or
            // throws.
            byte[] pixels = GC.AllocateUninitializedArray<byte>(width * height * 4);
            Unpack(rows, pixels, width, height, colorType == PaletteColorType ? colors : null);
            return new Picture(width, height, pixels);
        }
        catch (Exception failure) when (failure is InvalidDataException or EndOfStreamException)
        {
            return null;
        }
    }

    /// <summary>Collects the compressed pixels and the palette from the file's chunks; returns false if a chunk reaches beyond the end of the file.</summary>
    private static bool ReadChunks(byte[] file, MemoryStream compressedPixels, uint[] colors)
    {
        // Entries start as opaque black, so colours that the file gives no opacity for stay
        // opaque.
        Array.Fill(colors, 0xFF000000);
        for (int position = Signature.Length; position + 12 <= file.Length;)
        {
            int length = BinaryPrimitives.ReadInt32BigEndian(file.AsSpan(position));
            // A chunk takes 12 bytes besides its data: length, name and checksum, which isn't
            // verified. Subtracting them from what is left, instead of adding them to the length,
            // avoids an overflow when the length is huge.
            if (length < 0 || length > file.Length - position - 12)
            {
                return false;
            }
            ReadOnlySpan<byte> name = file.AsSpan(position + 4, 4);
            ReadOnlySpan<byte> data = file.AsSpan(position + 8, length);
            if (name.SequenceEqual("IDAT"u8))
            {
                // These chunks form one compressed stream that can be split anywhere, so they are
                // joined before decompression.
                compressedPixels.Write(data);
            }
            else if (name.SequenceEqual("PLTE"u8))
            {
                for (int i = 0; i < Math.Min(256, length / 3); i++)
                {
                    // Red goes into the lowest byte, which gives RGBA order in little-endian
                    // memory: 255, 128, 0 becomes 0xFF0080FF if opaque. Keeping the top byte lets
                    // the two palette chunks come in either order.
                    colors[i] = (colors[i] & 0xFF000000) | data[i * 3] | ((uint)data[(i * 3) + 1] << 8) | ((uint)data[(i * 3) + 2] << 16);
                }
            }
            else if (name.SequenceEqual("tRNS"u8))
            {
                for (int i = 0; i < Math.Min(256, length); i++)
                {
                    colors[i] = (colors[i] & 0xFFFFFF) | ((uint)data[i] << 24);
                }
            }
            position += length + 12;
        }
        return true;
    }

    /// <summary>
    /// Each row is stored as a filter byte and the filtered bytes. The row above the first counts
    /// as zeros, which the new array supplies; later the two buffers swap roles, so that above
    /// holds the restored previous row.
    /// </summary>
    private static void Unpack(Stream rows, byte[] pixels, int width, int height, uint[]? colors)
    {
        int bytesPerPixel = colors is null ? 4 : 1;
        byte[] above = new byte[width * bytesPerPixel];
        byte[] row = new byte[width * bytesPerPixel];
        Span<byte> filter = stackalloc byte[1];
        for (int y = 0; y < height; y++)
        {
            rows.ReadExactly(filter);
            rows.ReadExactly(row);
            Unfilter(filter[0], row, above, bytesPerPixel);
            Span<byte> result = pixels.AsSpan(y * width * 4, width * 4);
            if (colors is null)
            {
                row.CopyTo(result);
            }
            else
            {
                Span<uint> target = System.Runtime.InteropServices.MemoryMarshal.Cast<byte, uint>(result);
                for (int x = 0; x < target.Length; x++)
                {
                    target[x] = colors[row[x]];
                }
            }
            (above, row) = (row, above);
        }
    }

    /// <summary>
    /// Reverses the PNG filter of a row: adds to each byte its left neighbour, the one above, their average, or the <see
    /// cref="GetNearest"/> one.
    /// </summary>
    private static void Unfilter(byte filter, Span<byte> row, ReadOnlySpan<byte> above, int bytesPerPixel)
    {
        switch (filter)
        {
            case 0:
                return;
            case 1:
                // The first pixel has no left neighbour and stays as it is. The loop must run
                // forwards, since it adds bytes that are already restored; sums wrap at 256, so
                // 250 + 10 gives 4.
                for (int i = bytesPerPixel; i < row.Length; i++)
                {
                    row[i] += row[i - bytesPerPixel];
                }
                return;
            case 2:
                for (int i = 0; i < row.Length; i++)
                {
                    row[i] += above[i];
                }
                return;
            case 3:
                for (int i = 0; i < row.Length; i++)
                {
                    row[i] += (byte)(((i < bytesPerPixel ? 0 : row[i - bytesPerPixel]) + above[i]) / 2);
                }
                return;
            case 4:
                for (int i = 0; i < row.Length; i++)
                {
                    row[i] += i < bytesPerPixel ? above[i] : GetNearest(row[i - bytesPerPixel], above[i], above[i - bytesPerPixel]);
                }
                return;
            default:
                throw new InvalidDataException("Unknown filter.");
        }
    }

    /// <summary>Returns the one of three neighbours that is nearest to left + above - corner (the Paeth predictor).</summary>
    private static byte GetNearest(int left, int above, int corner)
    {
        // The estimate's distance to left is |above - corner|, because left cancels out. For left
        // 10, above 20 and corner 12 the distances are 8, 2 and 6, so above wins. Ties prefer
        // left, then above, as PNG prescribes.
        int toLeft = Math.Abs(above - corner);
        int toAbove = Math.Abs(left - corner);
        int toCorner = Math.Abs(left + above - (2 * corner));
        return (byte)(toLeft <= toAbove && toLeft <= toCorner ? left : toAbove <= toCorner ? above : corner);
    }
}
