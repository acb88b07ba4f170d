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

/// <summary>
/// The samples of an Ogg Vorbis file. Another place is reached by reading on from the beginning, which takes about a
/// tenth of a second a minute: the decoder's own search fails on some files and never ends on others.
/// </summary>
internal sealed class VorbisSamples : SampleReader
{
    private readonly byte[] file;
    private VorbisReader reader;

    public VorbisSamples(byte[] file)
        : this(file, Open(file))
    {
    }

    private VorbisSamples(byte[] file, VorbisReader reader)
        : base(reader.Channels, reader.SampleRate)
    {
        this.file = file;
        this.reader = reader;
    }

    public override int Read(Span<float> room) => reader.ReadSamples(room[..(room.Length / Channels * Channels)]);

    public override void Seek(float seconds)
    {
        reader.Dispose();
        reader = Open(file);
        Span<float> skipped = stackalloc float[1024 * Channels];
        long left = Math.Max(0L, (long)(seconds * SampleRate)) * Channels;
        int count = 1;
        while (left > 0 && count > 0)
        {
            count = Read(skipped[..(int)Math.Min(left, skipped.Length)]);
            left -= count;
        }
    }

    public override void Dispose() => reader.Dispose();

    private static VorbisReader Open(byte[] file) => new(new MemoryStream(file), closeOnDispose: true);
}
