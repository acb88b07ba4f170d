using Veltrix.Sounds;

namespace Veltrix.Avatars;

/// <summary>A time in a clip, and the data that is sent then.</summary>
public class AnimData
{
    /// <summary>Seconds since the start of the clip.</summary>
    public float _Time;

    public string _DataString = "";
    public int _ID;
}

/// <summary>A message that is sent at certain times of a clip.</summary>
public class AvatarAnimEvent
{
    public string _Animation = "";

    /// <summary>Sorted by time.</summary>
    public AnimData[] _Times = [];

    /// <summary>Name of the message; this object is its argument.</summary>
    public string _Function = "";

    public SceneObject? _Target;
    public SceneObject? _Parent;

    /// <summary>The entry of <see cref="_Times"/> that was reached last.</summary>
    [RunTime]
    public AnimData? mData;
}

/// <summary>Sends messages at the right times while a clip plays on the same object.</summary>
public class AnimEvents : VlxBehaviour
{
    public AvatarAnimEvent[] _Events = [];

    private Routine? mProcessing;

    /// <summary>Message handler: starts the events of a clip that is played.</summary>
    public void Animate(AvatarAnimation inSettings)
    {
        if (animation != null && animation.Has(inSettings.mName))
        {
            StartAnimationEventProcessing(inSettings.mName);
        }
    }

    /// <summary>Starts the events of a clip. Only the first entry for the clip that has a target is used.</summary>
    public void StartAnimationEventProcessing(string inAnimName)
    {
        foreach (AvatarAnimEvent animEvent in _Events)
        {
            if (animEvent._Target != null && animEvent._Animation == inAnimName)
            {
                StopAnimatingEventProcessing();
                mProcessing = StartRoutine(ProcessAnimationEvents(animEvent));
                return;
            }
        }
    }

    /// <summary>Message handler: plays the sound named in the event's text, through the object's <see cref="AnimationSoundHandler"/>.</summary>
    public void PlaySound(AvatarAnimEvent inEvent) => Send(nameof(AnimationSoundHandler.OnPlaySound), inEvent.mData?._DataString ?? "");

    public void StopAnimatingEventProcessing() => StopRoutine(mProcessing);

    /// <summary>Sends the messages of a clip at their times. If the clip ends early, the remaining ones are sent at once.</summary>
    private IEnumerator ProcessAnimationEvents(AvatarAnimEvent inEvent)
    {
        // The component that plays the clip may receive its message later in this frame.
        yield return null;
        foreach (AnimData animData in inEvent._Times)
        {
            while (animation != null && animation[inEvent._Animation] is { IsPlaying: true } clip && animData._Time > clip.Time)
            {
                yield return null;
            }
            if (inEvent._Target != null)
            {
                inEvent.mData = animData;
                inEvent._Target.Send(inEvent._Function, inEvent, needsReceiver: true);
            }
        }
    }
}
