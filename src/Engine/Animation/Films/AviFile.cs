using System.Buffers.Binary;
using System.IO;

namespace Engine;

/// <summary>Finds the pictures and the samples of an AVI file. Whatever lies beyond the file's end is left out.</summary>
internal sealed class AviFile
{
    private const int HeadLength = 8;
    private const int LongestFormat = 1024;

    private readonly List<Range> samples = [];
    private byte[]? soundFormat;
    private int streams;
    private int pictureStream = -1;
    private int soundStream = -1;

    private AviFile()
    {
    }

    public List<Range> Pictures { get; } = [];

    /// <summary>Pictures a second.</summary>
    public float Rate { get; private set; }

    public static AviFile Read(string name, byte[] file)
    {
        var film = new AviFile();
        if (file.Length > 12 && file.AsSpan().StartsWith("RIFF"u8) && file.AsSpan(8).StartsWith("AVI "u8))
        {
            film.ReadParts(file);
        }
        if (film.Pictures.Count == 0 || !float.IsFinite(film.Rate) || film.Rate <= 0f)
        {
            throw new InvalidDataException($"The film \"{name}\" is no AVI file with JPEG pictures (Motion JPEG); save it as one.");
        }
        return film;
    }

    /// <summary>The samples as a WAV file of their own; none for a silent film.</summary>
    public byte[]? MakeSound(byte[] file)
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
        writer.Write(4 + HeadLength + soundFormat.Length + HeadLength + length);
        writer.Write("WAVEfmt "u8);
        writer.Write(soundFormat.Length);
        writer.Write(soundFormat);
        writer.Write("data"u8);
        writer.Write(length);
        samples.ForEach(part => writer.Write(file.AsSpan()[part]));
        return sound.ToArray();
    }

    /// <summary>Goes through the file's parts. Lists are entered, so that what they hold comes next.</summary>
    private void ReadParts(byte[] file)
    {
        for (int at = 12; at <= file.Length - HeadLength;)
        {
            ReadOnlySpan<byte> part = file.AsSpan(at);
            int start = at + HeadLength;
            int length = (int)Math.Min(BinaryPrimitives.ReadUInt32LittleEndian(part[4..]), (uint)(file.Length - start));
            if (part.StartsWith("LIST"u8) && length >= 4 && !part[HeadLength..].StartsWith("INFO"u8))
            {
                at = start + 4;
                continue;
            }
            ReadOnlySpan<byte> body = part.Slice(HeadLength, length);
            if (part.StartsWith("strh"u8))
            {
                ReadStream(body);
            }
            else if (part.StartsWith("strf"u8))
            {
                if (soundStream >= 0 && soundStream == streams - 1)
                {
                    soundFormat = body[..Math.Min(length, LongestFormat)].ToArray();
                }
            }
            else
            {
                ReadPiece(part, new Range(start, start + length));
            }
            at = start + length + (length & 1);
        }
    }

    /// <summary>Takes the first stream of pictures and the first of samples.</summary>
    private void ReadStream(ReadOnlySpan<byte> head)
    {
        if (head.Length >= 28 && pictureStream < 0 && head.StartsWith("vids"u8))
        {
            pictureStream = streams;
            Rate = BinaryPrimitives.ReadUInt32LittleEndian(head[24..]) / (float)BinaryPrimitives.ReadUInt32LittleEndian(head[20..]);
        }
        else if (soundStream < 0 && head.StartsWith("auds"u8))
        {
            soundStream = streams;
        }
        streams++;
    }

    /// <summary>Notes a picture or some samples; their names begin with the number of their stream.</summary>
    private void ReadPiece(ReadOnlySpan<byte> name, Range place)
    {
        int stream = char.IsAsciiDigit((char)name[0]) && char.IsAsciiDigit((char)name[1]) ? ((name[0] - '0') * 10) + name[1] - '0' : -1;
        if (stream < 0)
        {
            return;
        }
        if (stream == soundStream)
        {
            samples.Add(place);
        }
        else if (stream == pictureStream)
        {
            // An empty piece lets the picture before it stay.
            bool isEmpty = place.End.Value == place.Start.Value;
            if (!isEmpty || Pictures.Count > 0)
            {
                Pictures.Add(isEmpty ? Pictures[^1] : place);
            }
        }
    }
}
