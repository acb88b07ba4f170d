namespace Engine;

/// <summary>The playing of a clip by a source. When it is over it can begin again, also with another clip.</summary>
internal sealed class Playback(AudioSource source)
{
    private AudioClip clip = null!;
    private float volume;
    private IAudioVoice? voice;
    private float heardVolume;
    private float heardPitch;
    private bool isPaused;
    private bool loops;

    public AudioSource Source => source;

    public bool IsOver { get; private set; } = true;

    /// <summary>Seconds from the beginning of the clip.</summary>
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

    public void Begin(IAudioOutput output, float globalVolume, AudioClip played, float ownVolume, bool doesLoop, float position)
    {
        (clip, volume, loops, Position) = (played, ownVolume, doesLoop, position);
        IsOver = isPaused = false;
        heardVolume = VolumeNow(globalVolume);
        heardPitch = source.Pitch;
        voice = output.Play(clip, heardVolume, heardPitch, loops, Position);
    }

    public void Stop()
    {
        IsOver = true;
        voice?.Stop();
    }

    /// <summary>Lets time pass; false when the clip has ended or was stopped.</summary>
    public bool Advance(float seconds, float globalVolume)
    {
        if (IsOver || isPaused)
        {
            return !IsOver;
        }
        Update(globalVolume);
        Position += seconds * heardPitch;
        if (Position < clip.Length)
        {
            return true;
        }
        if (loops && clip.Length > 0f)
        {
            Position %= clip.Length;
            return true;
        }
        // The device is a moment behind and ends by itself.
        IsOver = true;
        return false;
    }

    private void Update(float globalVolume)
    {
        float volumeNow = VolumeNow(globalVolume);
        if (volumeNow != heardVolume)
        {
            heardVolume = volumeNow;
            voice?.Volume = volumeNow;
        }
        if (source.Pitch != heardPitch)
        {
            heardPitch = source.Pitch;
            voice?.Pitch = heardPitch;
        }
    }

    private float VolumeNow(float globalVolume) => source.IsMuted ? 0f : Math.Max(0f, volume * source.Volume * source.Nearness * globalVolume);
}
