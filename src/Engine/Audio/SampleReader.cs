using System.Buffers.Binary;
using System.IO;
using NVorbis;

namespace Engine;

/// <summary>Decodes a sound from its beginning to its end, as numbers from -1 to 1, the channels taking turns.</summary>
public abstract class SampleReader(int channels, int sampleRate) : IDisposable
{
    public int Channels { get; } = channels;

    public int SampleRate { get; } = sampleRate;

    /// <summary>Fills the room as far as it can and tells how much; 0 at the end.</summary>
    public abstract int Read(Span<float> room);

    /// <summary>Goes on from another place; one past the end is the end.</summary>
    public abstract void Seek(float seconds);

    public virtual void Dispose()
    {
    }
}

/// <summary>Samples that were decoded before.</summary>
internal sealed class KeptSamples(float[] samples, int channels, int sampleRate) : SampleReader(channels, sampleRate)
{
    private int at;

    public override int Read(Span<float> room)
    {
        int count = Math.Min(room.Length, samples.Length - at);
        samples.AsSpan(at, count).CopyTo(room);
        at += count;
        return count;
    }

    public override void Seek(float seconds) => at = (int)Math.Clamp((long)(seconds * SampleRate) * Channels, 0L, samples.Length);
}

/// <summary>The samples of a WAV file.</summary>
internal sealed class WavSamples(byte[] file, WavHeader header) : SampleReader(header.Channels, header.SampleRate)
{
    private int at;

    public override int Read(Span<float> room)
    {
        int size = header.Bits / 8;
        int count = Math.Min(room.Length / Channels * Channels, (header.DataLength - at) / size);
        ReadOnlySpan<byte> data = file.AsSpan(header.DataStart + at, count * size);
        for (int i = 0; i < count; i++)
        {
            ReadOnlySpan<byte> sample = data[(i * size)..];
            room[i] = header.Bits switch
            {
                8 => (sample[0] - 128) / 128f,
                16 => BinaryPrimitives.ReadInt16LittleEndian(sample) / 32768f,
                24 => ((sample[0] << 8) | (sample[1] << 16) | (sample[2] << 24)) / 2147483648f,
                _ => header.IsFloat ? BinaryPrimitives.ReadSingleLittleEndian(sample) : BinaryPrimitives.ReadInt32LittleEndian(sample) / 2147483648f,
            };
        }
        at += count * size;
        return count;
    }

    public override void Seek(float seconds) => at = (int)Math.Clamp((long)(seconds * SampleRate) * header.FrameSize, 0L, header.DataLength);
}

/// <summary>The samples of an Ogg Vorbis file.</summary>
internal sealed class VorbisSamples : SampleReader
{
    private readonly VorbisReader reader;
    private bool isPastEnd;

    public VorbisSamples(byte[] file)
        : this(new VorbisReader(new MemoryStream(file), closeOnDispose: true))
    {
    }

    private VorbisSamples(VorbisReader reader)
        : base(reader.Channels, reader.SampleRate) => this.reader = reader;

    public override int Read(Span<float> room) => isPastEnd ? 0 : reader.ReadSamples(room[..(room.Length / Channels * Channels)]);

    public override void Seek(float seconds)
    {
        long frame = Math.Max(0L, (long)(seconds * SampleRate));
        isPastEnd = frame >= reader.TotalSamples;
        if (!isPastEnd)
        {
            reader.SeekTo(frame);
        }
    }

    public override void Dispose() => reader.Dispose();
}
