using System.Buffers.Binary;

namespace Engine;

/// <summary>The format of a sound file, and its length in seconds.</summary>
internal readonly record struct SoundHeader(int Channels, int SampleRate, float Length);

/// <summary>Reads the format and the length of an Ogg Vorbis file from its first and last page, without opening the decoder.</summary>
internal static class OggHeader
{
    private const int PageHeaderSize = 28;
    private const int FormatHeaderSize = 16;

    public static SoundHeader? TryRead(ReadOnlySpan<byte> file)
    {
        if (file.Length < PageHeaderSize + FormatHeaderSize || !file.StartsWith("OggS"u8) || !file.Slice(PageHeaderSize + 1, 6).SequenceEqual("vorbis"u8))
        {
            return null;
        }
        int channels = file[PageHeaderSize + 11];
        int rate = BinaryPrimitives.ReadInt32LittleEndian(file[(PageHeaderSize + 12)..]);
        int lastPage = file.LastIndexOf("OggS"u8);
        if (channels == 0 || rate <= 0 || lastPage + 14 > file.Length)
        {
            return null;
        }
        long frames = BinaryPrimitives.ReadInt64LittleEndian(file[(lastPage + 6)..]);
        return new SoundHeader(channels, rate, Math.Max(0L, frames) / (float)rate);
    }
}

/// <summary>The format of a WAV file, and where its samples are.</summary>
internal sealed record WavHeader(int Channels, int SampleRate, int BitsPerSample, bool IsFloat, int DataStart, int DataLength)
{
    private const int PcmFormat = 1;
    private const int FloatFormat = 3;
    private const int ExtensibleFormat = 0xFFFE;

    /// <summary>Bytes of a frame, which has one sample for each channel.</summary>
    public int FrameSize => Channels * BitsPerSample / 8;

    public SoundHeader SoundHeader => new(Channels, SampleRate, DataLength / FrameSize / (float)SampleRate);

    public static WavHeader? TryRead(ReadOnlySpan<byte> file)
    {
        if (file.Length < 12 || !file.StartsWith("RIFF"u8) || !file[8..].StartsWith("WAVE"u8))
        {
            return null;
        }
        WavHeader? header = null;
        for (long position = 12; position + 8 <= file.Length;)
        {
            ReadOnlySpan<byte> chunk = file[(int)position..];
            uint length = BinaryPrimitives.ReadUInt32LittleEndian(chunk[4..]);
            ReadOnlySpan<byte> body = chunk[8..];
            if (chunk.StartsWith("fmt "u8) && body.Length >= 16)
            {
                header = ReadFormat(body);
            }
            else if (chunk.StartsWith("data"u8))
            {
                // If the file was cut off, or written as a stream without its length, the data ends with the file.
                int availableLength = (int)Math.Min(length, (uint)body.Length);
                return header is null
                    ? null
                    : header with { DataStart = (int)position + 8, DataLength = availableLength / header.FrameSize * header.FrameSize };
            }
            position += 8L + length + (length & 1);
        }
        return null;
    }

    private static WavHeader? ReadFormat(ReadOnlySpan<byte> body)
    {
        int format = BinaryPrimitives.ReadUInt16LittleEndian(body);
        if (format == ExtensibleFormat && body.Length >= 26)
        {
            format = BinaryPrimitives.ReadUInt16LittleEndian(body[24..]);
        }
        var header = new WavHeader(
            BinaryPrimitives.ReadUInt16LittleEndian(body[2..]),
            BinaryPrimitives.ReadInt32LittleEndian(body[4..]),
            BinaryPrimitives.ReadUInt16LittleEndian(body[14..]),
            format == FloatFormat, 0, 0);
        bool isKnown = (format == PcmFormat && header.BitsPerSample is (8 or 16 or 24 or 32)) || (format == FloatFormat && header.BitsPerSample == 32);
        return isKnown && header.Channels > 0 && header.SampleRate > 0 ? header : null;
    }
}
