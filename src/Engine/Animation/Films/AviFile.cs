using System.Buffers.Binary;
using System.IO;

namespace Engine;

/// <summary>Finds the pictures and the sound samples in an AVI file. Parts beyond the end of the file are ignored.</summary>
internal sealed class AviFile
{
    private const int ChunkHeaderLength = 8;
    private const int MaxFormatLength = 1024;

    private readonly List<Range> samples = [];
    private byte[]? soundFormat;
    private int streamCount;
    private int pictureStream = -1;
    private int soundStream = -1;

    private AviFile()
    {
    }

    public List<Range> Pictures { get; } = [];

    /// <summary>Pictures per second.</summary>
    public float FrameRate { get; private set; }

    public static AviFile Read(string name, byte[] file)
    {
        var film = new AviFile();
        if (file.Length > 12 && file.AsSpan().StartsWith("RIFF"u8) && file.AsSpan(8).StartsWith("AVI "u8))
        {
            film.ReadChunks(file);
        }
        if (film.Pictures.Count == 0 || !float.IsFinite(film.FrameRate) || film.FrameRate <= 0f)
        {
            throw new InvalidDataException($"The film \"{name}\" is no AVI file with JPEG pictures (Motion JPEG); save it as one.");
        }
        return film;
    }

    /// <summary>Returns the sound as a WAV file, or null for a silent film.</summary>
    public byte[]? ExtractSound(byte[] file)
    {
        if (soundFormat is null || samples.Count == 0)
        {
            return null;
        }
        using var sound = new MemoryStream();
        using var writer = new BinaryWriter(sound);
        int length = 0;
        samples.ForEach(part => length += part.End.Value - part.Start.Value);
        writer.Write("RIFF"u8);
        writer.Write(4 + ChunkHeaderLength + soundFormat.Length + ChunkHeaderLength + length);
        writer.Write("WAVEfmt "u8);
        writer.Write(soundFormat.Length);
        writer.Write(soundFormat);
        writer.Write("data"u8);
        writer.Write(length);
        samples.ForEach(part => writer.Write(file.AsSpan()[part]));
        return sound.ToArray();
    }

    /// <summary>Reads the file's chunks. Of a list only the header is skipped, so that its contents are read next.</summary>
    private void ReadChunks(byte[] file)
    {
        for (int position = 12; position <= file.Length - ChunkHeaderLength;)
        {
            ReadOnlySpan<byte> part = file.AsSpan(position);
            int start = position + ChunkHeaderLength;
            int length = (int)Math.Min(BinaryPrimitives.ReadUInt32LittleEndian(part[4..]), (uint)(file.Length - start));
            if (part.StartsWith("LIST"u8) && length >= 4 && !part[ChunkHeaderLength..].StartsWith("INFO"u8))
            {
                position = start + 4;
                continue;
            }
            ReadOnlySpan<byte> body = part.Slice(ChunkHeaderLength, length);
            if (part.StartsWith("strh"u8))
            {
                ReadStreamHeader(body);
            }
            else if (part.StartsWith("strf"u8))
            {
                if (soundStream >= 0 && soundStream == streamCount - 1)
                {
                    soundFormat = body[..Math.Min(length, MaxFormatLength)].ToArray();
                }
            }
            else
            {
                AddStreamData(part, new Range(start, start + length));
            }
            position = start + length + (length & 1);
        }
    }

    /// <summary>Reads the header of a stream. The first one with pictures and the first one with sound are used.</summary>
    private void ReadStreamHeader(ReadOnlySpan<byte> header)
    {
        if (header.Length >= 28 && pictureStream < 0 && header.StartsWith("vids"u8))
        {
            pictureStream = streamCount;
            // The rate is stored as a fraction: its numerator follows its denominator.
            FrameRate = BinaryPrimitives.ReadUInt32LittleEndian(header[24..]) / (float)BinaryPrimitives.ReadUInt32LittleEndian(header[20..]);
        }
        else if (soundStream < 0 && header.StartsWith("auds"u8))
        {
            soundStream = streamCount;
        }
        streamCount++;
    }

    /// <summary>Stores the range of a picture or of sound samples. The names of these chunks begin with the number of their stream.</summary>
    private void AddStreamData(ReadOnlySpan<byte> name, Range range)
    {
        int stream = char.IsAsciiDigit((char)name[0]) && char.IsAsciiDigit((char)name[1]) ? ((name[0] - '0') * 10) + name[1] - '0' : -1;
        if (stream < 0)
        {
            return;
        }
        if (stream == soundStream)
        {
            samples.Add(range);
        }
        else if (stream == pictureStream)
        {
            // An empty chunk repeats the picture before it.
            bool isEmpty = range.End.Value == range.Start.Value;
            if (!isEmpty || Pictures.Count > 0)
            {
                Pictures.Add(isEmpty ? Pictures[^1] : range);
            }
        }
    }
}
