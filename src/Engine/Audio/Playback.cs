namespace Engine;

/// <summary>The playback of a clip by a source. After its end it can be reused, also with another clip.</summary>
internal sealed class Playback(AudioSource source)
{
    private AudioClip clip = null!;
    private float volume;
    private IAudioVoice? voice;
    private float currentVolume;
    private float currentPitch;
    private bool isPaused;
    private bool loops;

    public AudioSource Source => source;

    public bool IsOver { get; private set; } = true;

    /// <summary>The position in the clip, in seconds.</summary>
    public float Position { get; private set; }

    public bool IsPaused
    {
        get => isPaused;
        set
        {
            isPaused = value;
            voice?.IsPaused = value;
        }
    }

    public bool Loops
    {
        set
        {
            loops = value;
            voice?.Loops = value;
        }
    }

    public void Begin(IAudioOutput output, float globalVolume, AudioClip newClip, float ownVolume, bool doesLoop, float position)
    {
        (clip, volume, loops, Position) = (newClip, ownVolume, doesLoop, position);
        IsOver = isPaused = false;
        currentVolume = CalculateVolume(globalVolume);
        currentPitch = source.Pitch;
        voice = output.Play(clip, currentVolume, currentPitch, loops, Position);
    }

    /// <summary>Stops the clip. One that has already ended keeps its voice, because the device may still be playing its last moment.</summary>
    public void Stop()
    {
        if (!IsOver)
        {
            IsOver = true;
            voice?.Stop();
        }
    }

    /// <summary>Advances the position; returns false when the clip has ended or was stopped.</summary>
    public bool Advance(float seconds, float globalVolume)
    {
        if (IsOver || isPaused)
        {
            return !IsOver;
        }
        UpdateVoice(globalVolume);
        Position += seconds * currentPitch;
        if (Position < clip.Length)
        {
            return true;
        }
        if (loops && clip.Length > 0f)
        {
            Position %= clip.Length;
            return true;
        }
        IsOver = true;
        return false;
    }

    private void UpdateVoice(float globalVolume)
    {
        float newVolume = CalculateVolume(globalVolume);
        if (newVolume != currentVolume)
        {
            currentVolume = newVolume;
            voice?.Volume = newVolume;
        }
        if (source.Pitch != currentPitch)
        {
            currentPitch = source.Pitch;
            voice?.Pitch = currentPitch;
        }
    }

    private float CalculateVolume(float globalVolume) => source.IsMuted
        ? 0f
        : Math.Max(0f, volume * source.Volume * source.DistanceFactor * (source.IgnoresGlobalVolume && globalVolume > 0f ? 1f : globalVolume));
}
