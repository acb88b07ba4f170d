/*
 * Checks when an AudioSource starts, pauses, ends and changes its voices, without any sound
 * device. The runtime is given a RecordingOutput, which keeps a Voice for each sound started, in
 * order, so a test can look up what the source asked for. Wait steps the runtime in tenths of a
 * second. Because the recorded voices do nothing by themselves, the position and end of a clip
 * seen here come from the engine's own timing.
 */
namespace Engine.Tests.Audio;

public sealed class AudioSourceTests : IDisposable
{
    private readonly RecordingOutput output = new();
    private readonly Runtime game;
    private readonly AudioSource source;

    public AudioSourceTests()
    {
        // The output must be passed in here, since the source reaches it only through the runtime.
        game = new Runtime(new RuntimeOptions { Audio = output });
        source = new SceneObject("Bell").Add<AudioSource>();
        source.Clip = new AudioClip { Name = "ring", Length = 1f };
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_clip_ends_after_its_length_even_while_game_time_is_paused()
    {
        // With game time stopped, the position can advance only by the time passed to Step.
        game.Time.Scale = 0f;
        source.Play();
        Wait(0.9f);
        Assert.True(source.IsPlaying);
        Assert.Equal(0.9f, source.Position, 0.001f);
        Wait(0.2f);
        Assert.False(source.IsPlaying);
        // The device may still be playing the last moment.
        source.Stop();
        // The clip had already ended when Stop was called, so its voice must be left to finish.
        Assert.False(output.Voices[0].IsStopped);

        // At double pitch the clip of 1 s lasts 0.5 s, so it is over after 0.6 s.
        source.Pitch = 2f;
        source.Play();
        Wait(0.6f);
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void A_paused_clip_continues_at_the_same_position()
    {
        source.Play();
        Wait(0.4f);
        source.Pause();
        Wait(2f);
        Assert.Equal((false, true), (source.IsPlaying, source.IsPaused));

        source.Play();
        Wait(0.1f);
        // The 2 s spent paused do not count: 0.4 + 0.1 = 0.5. Resuming reuses the first voice
        // instead of starting another.
        Assert.Equal(0.5f, source.Position, 0.001f);
        Assert.Single(output.Voices);

        // Moving the position while playing starts a second voice at the new place. The clip then
        // ends within the wait, as 0.8 + 0.3 is past 1 s.
        source.Position = 0.8f;
        Assert.Equal(0.8f, output.Voices[1].Start);
        Wait(0.3f);
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void A_looping_clip_wraps_until_it_no_longer_loops()
    {
        source.Loops = true;
        source.Play();
        Wait(2.3f);
        // After 2.3 s the clip of 1 s has wrapped twice and stands at 0.3.
        Assert.Equal(0.3f, source.Position, 0.001f);

        // The current round is played out: 0.3 + 0.8 = 1.1 s, just past the end.
        source.Loops = false;
        Wait(0.8f);
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void A_sources_volume_is_multiplied_by_the_global_volume_unless_it_is_muted()
    {
        source.Volume = 0.5f;
        game.Audio.Volume = 0.5f;
        source.Play();
        source.PlayOnce(new AudioClip { Length = 5f }, 0.4f);
        // The clip gets 0.5 × 0.5 = 0.25. The extra sound is also scaled by its own volume: 0.4 ×
        // 0.5 × 0.5 = 0.1.
        Assert.Equal([0.25f, 0.1f], output.Voices.Select(static v => v.Volume));

        // Only the global factor drops out, so the volumes become 0.5 and 0.4 × 0.5 = 0.2. The
        // step carries the change to voices that are already playing.
        source.IgnoresGlobalVolume = true;
        Wait(0.1f);
        Assert.Equal([0.5f, 0.2f], output.Voices.Select(static v => v.Volume));

        source.IgnoresGlobalVolume = false;
        game.Audio.Volume = 1f;
        Wait(0.1f);
        Assert.Equal([0.5f, 0.2f], output.Voices.Select(static v => v.Volume));

        source.IsMuted = true;
        Wait(0.1f);
        Assert.Equal([0f, 0f], output.Voices.Select(static v => v.Volume));
        // Muting silences the voices but does not halt playback.
        Assert.True(source.IsPlaying);
    }

    [Fact]
    public void A_source_plays_only_while_it_is_enabled()
    {
        source.PlaysOnStart = true;
        source.Play();
        source.PlayOnce(new AudioClip { Length = 5f });
        source.Owner.IsActive = false;
        // Playing on an inactive object has no effect: no third voice is recorded below.
        source.Play();
        Assert.False(source.IsPlaying);
        Assert.Equal([true, true], output.Voices.Select(static v => v.IsStopped));

        // Activation starts the clip again because PlaysOnStart is set.
        source.Owner.IsActive = true;
        Assert.True(source.IsPlaying);

        // Assigning another clip ends the playback of the old one.
        source.Clip = new AudioClip { Length = 1f };
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void Sounds_fade_with_the_distance_from_the_camera()
    {
        source.Transform.Position = new Vector3(0f, 0f, 24f);
        source.SpatialBlend = 1f;
        source.Play();
        // Without a camera there is no distance to measure, so the sound has full volume.
        Assert.Equal(1f, output.Voices[0].Volume);

        var camera = new SceneObject("View").Add<Camera>();
        camera.IsOrthographic = false;
        Wait(0.1f);
        // The volumes in these tests fit 6 / distance, capped at 1: 24 away gives 0.25, 12 away
        // gives 0.5 and 4 away gives 1.
        Assert.Equal(0.25f, output.Voices[0].Volume, 0.001f);
        source.SpatialBlend = 0.5f;
        Wait(0.1f);
        // Half of the blend stays at full volume: (1 + 0.25) / 2 = 0.625.
        Assert.Equal(0.625f, output.Voices[0].Volume, 0.001f);

        camera.Transform.Position = new Vector3(0f, 0f, 20f);
        Wait(0.1f);
        Assert.Equal(1f, output.Voices[0].Volume, 0.001f);
    }

    [Fact]
    public void A_sound_played_at_a_position_removes_its_object_afterwards()
    {
        new SceneObject("View").Add<Camera>().IsOrthographic = false;
        AudioSource.PlayAt(new AudioClip { Name = "splash", Length = 0.5f }, new Vector3(12f, 0f, 0f));
        Assert.Equal(0.5f, output.Voices[0].Volume, 0.001f);
        game.Time.Scale = 0f;
        Wait(0.4f);
        // The temporary object bears the clip's name, which is how the test finds it.
        Assert.True(Finder.ByName("splash") != null);
        Wait(0.3f);
        Assert.True(Finder.ByName("splash") == null);
        // The object is gone, but its voice was not cut off.
        Assert.False(output.Voices[0].IsStopped);
    }

    private void Wait(float seconds)
    {
        // Rounding keeps float error from losing or adding a step. Times must be multiples of 0.1
        // to be waited for exactly.
        for (int i = 0; i < MathF.Round(seconds / 0.1f); i++)
        {
            game.Step(0.1f);
        }
    }

    private sealed class RecordingOutput : IAudioOutput
    {
        public List<Voice> Voices { get; } = [];

        /// <summary>
        /// Pitch and loops are not recorded when a sound starts; only later assignments would reach
        /// the voice's properties.
        /// </summary>
        public IAudioVoice? Play(AudioClip clip, float volume, float pitch, bool loops, float startSeconds)
        {
            Voices.Add(new Voice { Volume = volume, Start = startSeconds });
            return Voices[^1];
        }

        /// <summary>
        /// Does nothing, so a recorded voice never ends on its own.
        /// </summary>
        public void Advance()
        {
        }

        public void Dispose()
        {
        }
    }

    private sealed class Voice : IAudioVoice
    {
        public float Start { get; init; }

        public float Volume { get; set; }

        public float Pitch { get; set; }

        public bool IsPaused { get; set; }

        public bool Loops { get; set; }

        public bool IsStopped { get; private set; }

        public void Stop() => IsStopped = true;
    }
}
