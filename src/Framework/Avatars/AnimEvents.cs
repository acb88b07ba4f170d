using Veltrix.Sounds;

namespace Veltrix.Avatars;

/// <summary>A moment of a clip, and what its receiver is told then.</summary>
public class AnimData
{
    /// <summary>Seconds since the clip's start.</summary>
    public float _Time;

    public string _DataString = "";
    public int _ID;
}

/// <summary>The message that a clip sends at some moments.</summary>
public class AvatarAnimEvent
{
    public string _Animation = "";

    /// <summary>In their order.</summary>
    public AnimData[] _Times = [];

    /// <summary>The message; it comes with this record.</summary>
    public string _Function = "";

    public SceneObject? _Target;
    public SceneObject? _Parent;

    /// <summary>The moment that has come.</summary>
    [RunTime]
    public AnimData? mData;
}

/// <summary>Sends messages at the right moments while a clip is played beside it.</summary>
public class AnimEvents : VlxBehaviour
{
    public AvatarAnimEvent[] _Events = [];

    private Routine? mProcessing;

    /// <summary>The message of a clip that is played.</summary>
    public void Animate(AvatarAnimation inSettings)
    {
        if (animation != null && animation.Has(inSettings.mName))
        {
            StartAnimationEventProcessing(inSettings.mName);
        }
    }

    /// <summary>Follows a clip. Only the first of its events that has a receiver counts.</summary>
    public void StartAnimationEventProcessing(string inAnimName)
    {
        foreach (AvatarAnimEvent one in _Events)
        {
            if (one._Target != null && one._Animation == inAnimName)
            {
                StopAnimatingEventProcessing();
                mProcessing = StartRoutine(ProcessAnimationEvents(one));
                return;
            }
        }
    }

    /// <summary>The message of a moment with a sound: its text names the sound for the handler beside.</summary>
    public void PlaySound(AvatarAnimEvent inEvent) => Send(nameof(AnimationSoundHandler.OnPlaySound), inEvent.mData?._DataString ?? "");

    public void StopAnimatingEventProcessing() => StopRoutine(mProcessing);

    /// <summary>What a clip that ends early has not told by then, it tells at its end.</summary>
    private IEnumerator ProcessAnimationEvents(AvatarAnimEvent inEvent)
    {
        // Whoever plays the clip may hear of it after this.
        yield return null;
        foreach (AnimData moment in inEvent._Times)
        {
            while (animation != null && animation[inEvent._Animation] is { IsPlaying: true } clip && moment._Time > clip.Time)
            {
                yield return null;
            }
            if (inEvent._Target != null)
            {
                inEvent.mData = moment;
                inEvent._Target.Send(inEvent._Function, inEvent, needsReceiver: true);
            }
        }
    }
}
