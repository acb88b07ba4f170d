/*
 * Each property passes straight through to its field, without checks or side effects. OnLateFrame
 * reads the rolloff and listener settings anew at each call, so changes to them show at its next
 * run.
 */
namespace Veltrix.Sounds;

// Properties with which code can change the settings that come from the content.
public partial class SoundChannel
{
    public float pRolloffBegin
    {
        get => _RolloffBegin;
        set => _RolloffBegin = value;
    }

    public float pRolloffEnd
    {
        get => _RolloffEnd;
        set => _RolloffEnd = value;
    }

    public bool pUseRolloffDistance
    {
        get => _UseRolloffDistance;
        set => _UseRolloffDistance = value;
    }

    public bool pReleaseOnStop
    {
        get => _ReleaseOnStop;
        set => _ReleaseOnStop = value;
    }

    public bool pFollowListener
    {
        get => _FollowListener;
        set => _FollowListener = value;
    }

    public bool pLoopQueue
    {
        get => _LoopQueue;
        set => _LoopQueue = value;
    }

    /// <summary>
    /// Hands out the list itself, so edits to it change the channel's queue.
    /// </summary>
    public List<SoundTriggerList?>? pTriggerQueue
    {
        get => _TriggerQueue;
        set => _TriggerQueue = value;
    }
}
