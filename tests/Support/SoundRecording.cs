namespace Support;

/// <summary>Records what a game plays, as a sound device would hear it, in the game's own time.</summary>
public sealed class SoundRecording : IAudioOutput
{
    public const int SampleRate = 48000;

    private readonly VoiceMixer mixer = new(SampleRate);
    private readonly List<float> samples = [];
    private double due;

    /// <summary>What was heard since the last call, left and right taking turns.</summary>
    public float[] Take()
    {
        float[] heard = [.. samples];
        samples.Clear();
        return heard;
    }

    public IAudioVoice? Play(AudioClip clip, float volume, float pitch, bool loops, float startSeconds) => mixer.Play(clip, volume, pitch, loops, startSeconds);

    public void Advance()
    {
        due += Runtime.Current.Time.UnscaledDelta * (double)SampleRate;
        float[] block = new float[(int)due * 2];
        due -= (int)due;
        mixer.Mix(block);
        samples.AddRange(block);
    }

    public void Dispose() => mixer.Dispose();
}
