namespace Engine;

/// <summary>An output for sounds: a sound device, or none.</summary>
public interface IAudioOutput : IDisposable
{
    /// <summary>Starts to play a clip; returns null if the device can't play any more at once.</summary>
    IAudioVoice? Play(AudioClip clip, float volume, float pitch, bool loops, float startSeconds);

    /// <summary>Called once per frame, for outputs that follow the game's time, such as a recording. A sound device reads on a thread of its own.</summary>
    void Advance();
}

/// <summary>Controls a clip that is being played.</summary>
public interface IAudioVoice
{
    float Volume { set; }

    float Pitch { set; }

    bool IsPaused { set; }

    bool Loops { set; }

    void Stop();
}

/// <summary>An output that plays nothing. Sources still run and end in time.</summary>
public sealed class NoAudioOutput : IAudioOutput
{
    public IAudioVoice? Play(AudioClip clip, float volume, float pitch, bool loops, float startSeconds) => null;

    public void Advance()
    {
    }

    public void Dispose()
    {
    }
}
