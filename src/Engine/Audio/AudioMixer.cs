namespace Engine;

/// <summary>The global volume, and all sources that are playing.</summary>
public sealed class AudioMixer(IAudioOutput output) : IDisposable
{
    private readonly List<Playback> playing = [];

    /// <summary>The volume of all sources together, from 0 to 1.</summary>
    public float Volume { get; set; } = 1f;

    internal void Play(Playback playback, AudioClip clip, float volume, bool loops, float position)
    {
        playback.Begin(output, Volume, clip, volume, loops, position);
        if (!playing.Contains(playback))
        {
            playing.Add(playback);
        }
    }

    /// <summary>Advances everything that is playing. Clips end by the game's time, whether or not a device plays them.</summary>
    internal void Advance(float seconds)
    {
        for (int i = playing.Count - 1; i >= 0; i--)
        {
            if (!playing[i].Advance(seconds, Volume))
            {
                playing[i].Source.HandlePlaybackEnd();
                playing.RemoveAt(i);
            }
        }
        output.Advance();
    }

    public void Dispose() => output.Dispose();
}
