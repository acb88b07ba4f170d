using System.Buffers.Binary;
using System.IO;
using NVorbis;

namespace Engine;

/// <summary>Decodes a sound into samples from -1 to 1, with the channels interleaved.</summary>
public abstract class SampleReader(int channels, int sampleRate) : IDisposable
{
    public int Channels { get; } = channels;

    public int SampleRate { get; } = sampleRate;

    /// <summary>Fills the buffer as far as possible and returns the number of samples; 0 at the end.</summary>
    public abstract int Read(Span<float> buffer);

    /// <summary>Continues from another position. A position after the end counts as the end.</summary>
    public abstract void Seek(float seconds);

    public virtual void Dispose()
    {
    }
}

/// <summary>Reads samples that are already decoded.</summary>
internal sealed class DecodedSamples(float[] samples, int channels, int sampleRate) : SampleReader(channels, sampleRate)
{
    private int position;

    public override int Read(Span<float> buffer)
    {
        int count = Math.Min(buffer.Length, samples.Length - position);
        samples.AsSpan(position, count).CopyTo(buffer);
        position += count;
        return count;
    }

    public override void Seek(float seconds) => position = (int)Math.Clamp((long)(seconds * SampleRate) * Channels, 0L, samples.Length);
}

/// <summary>Reads the samples of a WAV file.</summary>
internal sealed class WavSamples(byte[] file, WavHeader header) : SampleReader(header.Channels, header.SampleRate)
{
    private int position;

    public override int Read(Span<float> buffer)
    {
        int bytesPerSample = header.BitsPerSample / 8;
        int count = Math.Min(buffer.Length / Channels * Channels, (header.DataLength - position) / bytesPerSample);
        ReadOnlySpan<byte> data = file.AsSpan(header.DataStart + position, count * bytesPerSample);
        for (int i = 0; i < count; i++)
        {
            ReadOnlySpan<byte> sample = data[(i * bytesPerSample)..];
            buffer[i] = header.BitsPerSample switch
            {
                8 => (sample[0] - 128) / 128f,
                16 => BinaryPrimitives.ReadInt16LittleEndian(sample) / 32768f,
                24 => ((sample[0] << 8) | (sample[1] << 16) | (sample[2] << 24)) / 2147483648f,
                _ => header.IsFloat ? BinaryPrimitives.ReadSingleLittleEndian(sample) : BinaryPrimitives.ReadInt32LittleEndian(sample) / 2147483648f,
            };
        }
        position += count * bytesPerSample;
        return count;
    }

    public override void Seek(float seconds) => position = (int)Math.Clamp((long)(seconds * SampleRate) * header.FrameSize, 0L, header.DataLength);
}

/// <summary>
/// Reads the samples of an Ogg Vorbis file. Seeking decodes the file from its beginning, which takes about a tenth of a second per
/// minute of sound: the decoder's own seeking fails on some files and never ends on others.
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

    public override int Read(Span<float> buffer) => reader.ReadSamples(buffer[..(buffer.Length / Channels * Channels)]);

    public override void Seek(float seconds)
    {
        reader.Dispose();
        reader = Open(file);
        Span<float> skipped = stackalloc float[1024 * Channels];
        long samplesLeft = Math.Max(0L, (long)(seconds * SampleRate)) * Channels;
        int count = 1;
        while (samplesLeft > 0 && count > 0)
        {
            count = Read(skipped[..(int)Math.Min(samplesLeft, skipped.Length)]);
            samplesLeft -= count;
        }
    }

    public override void Dispose() => reader.Dispose();

    private static VorbisReader Open(byte[] file) => new(new MemoryStream(file), closeOnDispose: true);
}
