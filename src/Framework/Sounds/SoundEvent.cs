namespace Veltrix.Sounds;

public enum SoundEventType
{
    NONE,
    PLAY,
    PAUSE,
    STOP,
    END,
    END_QUEUE,
    TRIGGER,
}

/// <summary>What a channel tells its event target.</summary>
public struct SoundEvent
{
    public SoundEventType mType;
    public string mPool;
    public string mChannel;
    public string? mTrigger;
    public AudioClip? mClip;
}
