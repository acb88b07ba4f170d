using System.IO;

namespace Engine;

/// <summary>A sound in its stored form (WAV or Ogg Vorbis). It is decoded when it is played.</summary>
public sealed class AudioClip : EngineObject
{
    /// <summary>The longest clip, in seconds, that is decoded once and kept in memory. Longer ones are decoded piece by piece each time they play.</summary>
    private const float MaxCachedSeconds = 10f;

    private byte[] file = [];
    private float[]? samples;

    /// <summary>The length in seconds.</summary>
    public float Length { get; init; }

    public int Channels { get; init; } = 1;

    public int SampleRate { get; init; } = 44100;

    /// <summary>Creates a clip from a WAV or Ogg Vorbis file.</summary>
    public static AudioClip Read(string name, byte[] file)
    {
        SoundHeader header = OggHeader.TryRead(file) ?? WavHeader.TryRead(file)?.SoundHeader
            ?? throw new InvalidDataException($"The sound \"{name}\" is no WAV (PCM or float) or Ogg Vorbis file; save it as one of these.");
        return new AudioClip { Name = name, Channels = header.Channels, SampleRate = header.SampleRate, Length = header.Length, file = file };
    }

    /// <summary>Returns a reader at the beginning of the samples; can be called on any thread.</summary>
    public SampleReader OpenSamples()
    {
        if (Length > MaxCachedSeconds)
        {
            return OpenFile();
        }
        samples ??= Decode();
        return new DecodedSamples(samples, Channels, SampleRate);
    }

    private protected override void OnReleased()
    {
        file = [];
        samples = null;
    }

    private SampleReader OpenFile() =>
        file.Length == 0 ? new DecodedSamples([], Channels, SampleRate)
        : WavHeader.TryRead(file) is { } wav ? new WavSamples(file, wav)
        : new VorbisSamples(file);

    private float[] Decode()
    {
        using SampleReader reader = OpenFile();
        float[] decoded = new float[((int)MathF.Ceiling(Length * SampleRate) + 1) * Channels];
        int count = 0;
        for (int samplesRead = reader.Read(decoded); samplesRead > 0; samplesRead = reader.Read(decoded.AsSpan(count)))
        {
            count += samplesRead;
        }
        return decoded[..count];
    }
}
