using System.Buffers.Binary;
using System.IO;
using System.IO.Compression;

namespace Engine;

/// <summary>
/// Reads the usual PNG files - eight bits for each part of a colour, or a palette, not interlaced - several times quicker
/// than the general decoder, since the system's own library unpacks them.
/// </summary>
internal static class PngReader
{
    private const int Palette = 3;
    private const int ColorWithAlpha = 6;

    /// <summary>Larger pictures are left to the general decoder, with its checks.</summary>
    private const int LargestSide = 8192;

    private static ReadOnlySpan<byte> Signature => [0x89, 0x50, 0x4E, 0x47, 0x0D, 0x0A, 0x1A, 0x0A];

    /// <summary>The picture; none for any other file, and for a damaged one.</summary>
    public static Picture? Read(byte[] file)
    {
        if (!file.AsSpan().StartsWith(Signature) || file.Length < 33)
        {
            return null;
        }
        int width = BinaryPrimitives.ReadInt32BigEndian(file.AsSpan(16));
        int height = BinaryPrimitives.ReadInt32BigEndian(file.AsSpan(20));
        (int depth, int kind, int interlace) = (file[24], file[25], file[28]);
        if (width is <= 0 or > LargestSide || height is <= 0 or > LargestSide || depth != 8 || interlace != 0 || kind is not (Palette or ColorWithAlpha))
        {
            return null;
        }
        uint[] colors = new uint[256];
        using var packed = new MemoryStream();
        if (!Collect(file, packed, colors))
        {
            return null;
        }
        packed.Position = 0;
        try
        {
            using var rows = new ZLibStream(packed, CompressionMode.Decompress);
            byte[] pixels = GC.AllocateUninitializedArray<byte>(width * height * 4);
            Unpack(rows, pixels, width, height, kind == Palette ? colors : null);
            return new Picture(width, height, pixels);
        }
        catch (Exception failure) when (failure is InvalidDataException or EndOfStreamException)
        {
            return null;
        }
    }

    /// <summary>Goes through the file's parts; false when one reaches beyond its end.</summary>
    private static bool Collect(byte[] file, MemoryStream packed, uint[] colors)
    {
        Array.Fill(colors, 0xFF000000);
        for (int at = Signature.Length; at + 12 <= file.Length;)
        {
            int length = BinaryPrimitives.ReadInt32BigEndian(file.AsSpan(at));
            if (length < 0 || length > file.Length - at - 12)
            {
                return false;
            }
            ReadOnlySpan<byte> name = file.AsSpan(at + 4, 4);
            ReadOnlySpan<byte> data = file.AsSpan(at + 8, length);
            if (name.SequenceEqual("IDAT"u8))
            {
                packed.Write(data);
            }
            else if (name.SequenceEqual("PLTE"u8))
            {
                for (int i = 0; i < Math.Min(256, length / 3); i++)
                {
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
            at += length + 12;
        }
        return true;
    }

    private static void Unpack(Stream rows, byte[] pixels, int width, int height, uint[]? colors)
    {
        int step = colors is null ? 4 : 1;
        byte[] above = new byte[width * step];
        byte[] row = new byte[width * step];
        Span<byte> filter = stackalloc byte[1];
        for (int y = 0; y < height; y++)
        {
            rows.ReadExactly(filter);
            rows.ReadExactly(row);
            Unfilter(filter[0], row, above, step);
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

    /// <summary>Adds to each byte what the file left out of it: its neighbour to the left, the one above, or what lies between.</summary>
    private static void Unfilter(byte filter, Span<byte> row, ReadOnlySpan<byte> above, int step)
    {
        switch (filter)
        {
            case 0:
                return;
            case 1:
                for (int i = step; i < row.Length; i++)
                {
                    row[i] += row[i - step];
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
                    row[i] += (byte)(((i < step ? 0 : row[i - step]) + above[i]) / 2);
                }
                return;
            case 4:
                for (int i = 0; i < row.Length; i++)
                {
                    row[i] += i < step ? above[i] : Nearest(row[i - step], above[i], above[i - step]);
                }
                return;
            default:
                throw new InvalidDataException("Unknown filter.");
        }
    }

    /// <summary>Of three neighbours the one that is nearest to left + above - corner.</summary>
    private static byte Nearest(int left, int above, int corner)
    {
        int toLeft = Math.Abs(above - corner);
        int toAbove = Math.Abs(left - corner);
        int toCorner = Math.Abs(left + above - (2 * corner));
        return (byte)(toLeft <= toAbove && toLeft <= toCorner ? left : toAbove <= toCorner ? above : corner);
    }
}
