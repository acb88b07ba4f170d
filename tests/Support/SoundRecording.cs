namespace Support;

/// <summary>Records what a game plays, in the game's own time.</summary>
public sealed class SoundRecording : IAudioOutput
{
    public const int SampleRate = 48000;

    private readonly VoiceMixer mixer = new(SampleRate);
    private readonly List<float> samples = [];
    private double dueSamples;

    /// <summary>Returns the interleaved stereo samples recorded since the last call.</summary>
    public float[] Take()
    {
        float[] recorded = [.. samples];
        samples.Clear();
        return recorded;
    }

    public IAudioVoice? Play(AudioClip clip, float volume, float pitch, bool loops, float startSeconds) => mixer.Play(clip, volume, pitch, loops, startSeconds);

    public void Advance()
    {
        dueSamples += Runtime.Current.Time.UnscaledDelta * (double)SampleRate;
        float[] block = new float[(int)dueSamples * 2];
        dueSamples -= (int)dueSamples;
        mixer.Mix(block);
        samples.AddRange(block);
    }

    public void Dispose() => mixer.Dispose();
}
