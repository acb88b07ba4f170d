namespace Engine;

/// <summary>Plays samples: a sound device, or nothing.</summary>
public interface IAudioOutput : IDisposable
{
    /// <summary>Starts a voice; none when the device can play no more.</summary>
    IAudioVoice? Play(AudioClip clip, float volume, float pitch, bool loops, float startSeconds);

    /// <summary>Lets the device read on; called once a frame.</summary>
    void Advance();
}

/// <summary>A clip that is being played.</summary>
public interface IAudioVoice
{
    float Volume { set; }

    float Pitch { set; }

    bool IsPaused { set; }

    bool Loops { set; }

    void Stop();
}

/// <summary>Plays nothing. Sources still run and end in time.</summary>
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
