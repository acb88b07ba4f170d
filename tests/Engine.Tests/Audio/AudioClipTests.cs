/*
 * Checks that audio files are read into the right samples, length and errors. Sounds supplies the
 * bytes, either as WAV files built in memory or as shipped Vorbis files, AudioClip.Read opens
 * them, and ReadAll drains a clip's reader so that its samples can be compared or counted.
 */
using System.IO;

namespace Engine.Tests.Audio;

public sealed class AudioClipTests
{
    /// <summary>
    /// Every row encodes the same four samples, 0, 0.5, -0.5 and 0, followed by the bits per sample
    /// and the WAV format number.
    /// </summary>
    public static TheoryData<byte[], int, int> WavKinds => new()
    {
        { [128, 192, 64, 128], 8, 1 },
        { [0, 0, 0, 64, 0, 192, 0, 0], 16, 1 },
        { [0, 0, 0, 0, 0, 64, 0, 0, 192, 0, 0, 0], 24, 1 },
        { [0, 0, 0, 0, 0, 0, 0, 64, 0, 0, 0, 192, 0, 0, 0, 0], 32, 1 },
        { [0, 0, 0, 0, 0, 0, 0, 63, 0, 0, 0, 191, 0, 0, 0, 0], 32, 3 },
    };

    [Theory]
    [MemberData(nameof(WavKinds))]
    public void Wav_files_give_the_same_samples_whatever_their_format(byte[] data, int bits, int format)
    {
        AudioClip clip = AudioClip.Read("beep", Sounds.Wav(data, 2, (short)bits, (short)format));

        // Four samples in two channels are two moments of sound, hence a length of 2 / Rate.
        Assert.Equal((2, Sounds.Rate, 2f / Sounds.Rate), (clip.Channels, clip.SampleRate, clip.Length));
        Assert.Equal([0f, 0.5f, -0.5f, 0f], ReadAll(clip.OpenSamples()));
    }

    [Theory]
    [InlineData("SndCoin")]
    [InlineData("MusHub")]
    public void The_length_of_a_vorbis_file_is_known_before_it_is_decoded(string name)
    {
        AudioClip clip = AudioClip.Read(name, Sounds.Shipped(name));
        using SampleReader samples = clip.OpenSamples();

        Assert.Equal(clip.Length, ReadAll(samples).Count / (float)clip.Channels / clip.SampleRate, 0.001f);

        // The reader has already been read to its end, so this also checks that it can seek
        // backwards.
        samples.Seek(clip.Length - 0.1f);
        Assert.Equal(0.1f, ReadAll(samples).Count / (float)clip.Channels / clip.SampleRate, 0.001f);
        // Seeking past the end is allowed and leaves nothing to read.
        samples.Seek(clip.Length + 1f);
        Assert.Empty(ReadAll(samples));
    }

    [Fact]
    public void Invalid_files_are_refused_with_their_name()
    {
        byte[] cut = Sounds.Shipped("SndCoin")[..20];
        byte[] unknown = Sounds.Wav([0, 0], 1, 4, 17);
        // In order: an empty file, one too short for any header, a cut Vorbis file, a WAV of
        // format 17 and a WAV without channels.
        foreach (byte[] file in new[] { [], [1, 2, 3], cut, unknown, Sounds.Wav([0, 0], 0, 16) })
        {
            Assert.Contains("\"Broken\"", Assert.Throws<InvalidDataException>(() => AudioClip.Read("Broken", file)).Message);
        }
    }

    private static List<float> ReadAll(SampleReader reader)
    {
        List<float> allSamples = [];
        // The odd length cannot be filled with whole stereo pairs, and it makes the reader deliver
        // a longer clip in several pieces.
        float[] buffer = new float[1001];
        for (int count = reader.Read(buffer); count > 0; count = reader.Read(buffer))
        {
            allSamples.AddRange(buffer.AsSpan(0, count));
        }
        return allSamples;
    }
}
