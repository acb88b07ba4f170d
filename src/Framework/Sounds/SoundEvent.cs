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

/// <summary>The data that a channel sends to its event target with each event.</summary>
public struct SoundEvent
{
    public SoundEventType mType;
    public string mPool;
    public string mChannel;
    public string? mTrigger;
    public AudioClip? mClip;
}
