/*
 * Checks the samples that VoiceMixer produces when voices are added up, looped, faded or damaged.
 * Mix asks the mixer for consecutive small blocks, so the state of voices and fades must carry
 * over from block to block and from one call of Mix to the next. The result is interleaved stereo,
 * and At picks the left sample at a given time.
 */
namespace Engine.Tests.Audio;

public sealed class VoiceMixerTests : IDisposable
{
    private readonly Runtime game = new(new RuntimeOptions());
    private readonly VoiceMixer mixer = new(Sounds.Rate);
    /// <summary>
    /// A constant signal makes each expected output simply 0.5 times the volume, and makes a fade
    /// visible as any other value.
    /// </summary>
    private readonly AudioClip steady = Sounds.Make(0.5f, static _ => 0.5f);

    public void Dispose() => game.Dispose();

    [Fact]
    public void Voices_are_added_at_their_volumes_until_they_end()
    {
        mixer.Play(steady, 1f, 1f, loops: false, 0f);
        mixer.Play(steady, 0.5f, 2f, loops: false, 0f);
        mixer.Play(steady, 1f, 1f, loops: false, 0.4f);

        float[] samples = Mix(1f);

        // All three voices sound here: 0.5 + 0.25 + 0.5 = 1.25, which the mixer limits to 1. The
        // third started at 0.4 s of its clip, so it lasts 0.1 s.
        Assert.Equal(1f, At(samples, 0.05f), 0.001f);
        // The third voice is over. The second, at double pitch, lasts until 0.25 s, which leaves
        // 0.5 + 0.25.
        Assert.Equal(0.75f, At(samples, 0.2f), 0.001f);
        Assert.Equal(0.5f, At(samples, 0.3f), 0.001f);
        Assert.Equal(0f, At(samples, 0.6f));
        // Neighbouring values are the left and right of one moment; a mono clip gives both the
        // same.
        Assert.Equal(samples[2000], samples[2001]);
    }

    [Fact]
    public void A_loop_has_no_gap()
    {
        // The 800 samples hold ten whole periods of 80, so the wave itself joins smoothly at the
        // wrap.
        AudioClip wave = Sounds.Make(0.1f, static i => MathF.Sin(i * MathF.Tau / 80f) * 0.9f);
        IAudioVoice voice = mixer.Play(wave, 1f, 1f, loops: true, 0f)!;

        float[] samples = Mix(0.35f);
        for (int i = 2; i < samples.Length; i++)
        {
            // Compares samples of the same channel. The sine's steepest step is about 0.9 × 2π /
            // 80 = 0.071, so anything over 0.08 is a break.
            Assert.True(MathF.Abs(samples[i] - samples[i - 2]) < 0.08f, $"a jump at {i / 2}");
        }

        voice.Loops = false;
        samples = Mix(0.3f);
        // The voice is midway through a round and must finish it. Index 30 is 15 moments in, away
        // from the wave's zero crossing at the start of this block.
        Assert.NotEqual(0f, samples[30]);
        Assert.Equal(0f, samples[^1]);
    }

    [Fact]
    public void A_stopped_or_paused_voice_fades_without_a_click()
    {
        IAudioVoice voice = mixer.Play(steady, 1f, 1f, loops: true, 0f)!;
        Mix(0.1f);
        voice.IsPaused = true;
        float[] samples = Mix(0.1f);
        // The first sample is still near the old level of 0.5, which shows a fade rather than a
        // cut.
        Assert.InRange(samples[0], 0.4f, 0.5f);
        Assert.Equal(0f, samples[^1]);

        voice.IsPaused = false;
        Assert.Equal(0.5f, Mix(0.1f)[^1], 0.001f);
        voice.Stop();
        Assert.Equal(0f, Mix(0.1f)[^1]);
    }

    [Fact]
    public void A_new_volume_is_reached_gradually()
    {
        IAudioVoice voice = mixer.Play(steady, 1f, 1f, loops: true, 0f)!;
        Mix(0.1f);
        voice.Volume = 0.2f;

        float[] samples = Mix(0.3f);

        // The volume is on its way from 0.5 to 0.2 × 0.5 = 0.1 and has not arrived after 0.05 s.
        Assert.InRange(At(samples, 0.05f), 0.3f, 0.45f);
        Assert.Equal(0.1f, samples[^1], 0.001f);
    }

    [Fact]
    public void All_sound_pauses_and_continues_without_a_click()
    {
        mixer.Play(steady, 1f, 1f, loops: true, 0f);
        Mix(0.1f);
        mixer.IsPaused = true;
        // Mixing goes on while paused, because the fade to silence happens in these blocks.
        float[] paused = Mix(0.1f);
        mixer.IsPaused = false;
        float[] continued = Mix(0.1f);

        Assert.InRange(paused[0], 0.4f, 0.5f);
        Assert.Equal(0f, paused[^1]);
        Assert.InRange(continued[0], 0f, 0.1f);
        Assert.Equal(0.5f, continued[^1], 0.001f);
    }

    [Fact]
    public void A_damaged_file_is_reported_and_the_others_play_on()
    {
        byte[] damaged = Sounds.Shipped("SndCoin");
        // Leaves the start intact, so that reading the clip succeeds and the damage shows only
        // during mixing.
        damaged.AsSpan(60, 2000).Fill(7);
        List<LogEntry> log = [];
        EngineLog.EntryWritten += log.Add;
        mixer.Play(AudioClip.Read("Damaged", damaged), 1f, 1f, loops: false, 0f);
        mixer.Play(steady, 1f, 1f, loops: false, 0f);

        Assert.Equal(0.5f, Mix(0.1f)[^1], 0.001f);
        // A single entry is expected although many blocks are mixed after the failure.
        Assert.Contains("Damaged", Assert.Single(log).Text);
    }

    private static float At(float[] samples, float seconds) => samples[(int)(seconds * Sounds.Rate) * 2];

    private float[] Mix(float seconds)
    {
        float[] samples = new float[(int)(seconds * Sounds.Rate) * 2];
        // Blocks hold up to 256 values, or 128 stereo pairs, and the last may be shorter: 0.1 s is
        // 1600 values, six full blocks and one of 64.
        for (int offset = 0; offset < samples.Length; offset += 256)
        {
            mixer.Mix(samples.AsSpan(offset, Math.Min(256, samples.Length - offset)));
        }
        return samples;
    }
}
