namespace Veltrix.Pet;

/// <summary>Plays an animation clip, once or several times.</summary>
public class AIBehavior_PlayAnim : AIBehavior
{
    public string _AnimName = "";

    /// <summary>Null to keep the clip's own wrap mode.</summary>
    public ClipWrap? _Mode = ClipWrap.Once;

    public float _CrossFadeTime = 0.1f;

    /// <summary>Whether to wait until the current clip has ended.</summary>
    public bool _Queue;

    /// <summary>Whether to restart the clip if it is already playing.</summary>
    public bool _ResetAnim;

    /// <summary>Whether to complete as soon as the clip plays, and to stay completed.</summary>
    public bool _CompletedAfterPlay;

    public bool _ClearAnimNameWhenCompleted;

    /// <summary>Number of repetitions after the first time.</summary>
    public int _NumLoops;

    private int mNumLoops;
    private bool mIsQueued;

    public override bool CanBeExecuted(AIActor Actor) => _AnimName.Length > 0;

    public override void OnStart(AIActor Actor)
    {
        mNumLoops = _NumLoops;
        State = PlayAnim(Actor) ? AIBehaviorState.ACTIVE : AIBehaviorState.FAILED;
    }

    public override AIBehaviorState Think(AIActor Actor)
    {
        if (State == AIBehaviorState.INACTIVE || (State == AIBehaviorState.COMPLETED && !_CompletedAfterPlay))
        {
            OnStart(Actor);
            return State;
        }
        if (State != AIBehaviorState.ACTIVE)
        {
            return State;
        }
        bool isPlaying = Actor.IsPlaying(_AnimName);
        mIsQueued &= !isPlaying && Actor.animation is var clips && clips != null && clips.IsPlaying;
        if (mIsQueued || (isPlaying && !_CompletedAfterPlay))
        {
            return State;
        }
        if (!isPlaying && (mNumLoops > 0 || _Mode is ClipWrap.Loop or ClipWrap.PingPong or ClipWrap.Hold))
        {
            mNumLoops--;
            PlayAnim(Actor);
            return State;
        }
        if (_ClearAnimNameWhenCompleted)
        {
            _AnimName = "";
        }
        return SetState(AIBehaviorState.COMPLETED);
    }

    /// <summary>Returns false if the creature doesn't have the clip.</summary>
    private bool PlayAnim(AIActor actor)
    {
        ClipPlayer? clips = actor.animation;
        PlayedClip? clip = clips == null ? null : clips[_AnimName];
        if (clip is null)
        {
            return false;
        }
        bool isPlaying = clip.IsPlaying;
        mIsQueued = _Queue && !isPlaying;
        if (mIsQueued)
        {
            clips!.Queue(_AnimName, _CrossFadeTime);
        }
        else if (!isPlaying)
        {
            clips!.CrossFade(_AnimName, _CrossFadeTime, stopsAll: true);
        }
        if (!isPlaying || _ResetAnim)
        {
            clip.Time = 0f;
        }
        if (_Mode is { } mode)
        {
            clip.Wrap = mode;
        }
        return true;
    }
}

/// <summary>Plays random clips one after another.</summary>
public class AIBehavior_PlayRandomAnim : AIBehavior
{
    private const int NONE = -1;

    public string[] _Animations = [];

    /// <summary>Seconds to fade into the first clip after a start.</summary>
    public float _InitialFade = 0.4f;

    /// <summary>Seconds to fade from one clip into the next.</summary>
    public float _InLoopFadeTime = 0.2f;

    /// <summary>Whether to go on after the first clip.</summary>
    public bool _Looped = true;

    public bool _ForceAlwaysStartByFirstAnim = true;

    private int mCurrentAnim = NONE;

    public override void OnStart(AIActor Actor)
    {
        PlayAnim(Actor);
        State = mCurrentAnim == NONE ? AIBehaviorState.COMPLETED : AIBehaviorState.ACTIVE;
    }

    public override AIBehaviorState Think(AIActor Actor)
    {
        if (mCurrentAnim == NONE || State != AIBehaviorState.ACTIVE)
        {
            OnStart(Actor);
            return State;
        }
        if (IsPlayingAnim(Actor))
        {
            return State;
        }
        if (!_Looped)
        {
            return SetState(AIBehaviorState.COMPLETED);
        }
        PlayAnim(Actor);
        return State;
    }

    public override void OnTerminate(AIActor Actor)
    {
        base.OnTerminate(Actor);
        mCurrentAnim = NONE;
    }

    private void PlayAnim(AIActor actor)
    {
        if (_Animations.Length == 0)
        {
            return;
        }
        bool isFirst = mCurrentAnim == NONE;
        mCurrentAnim = isFirst && _ForceAlwaysStartByFirstAnim ? 0 : Runtime.Current.Random.Range(0, _Animations.Length);
        PlayedClip? clip = actor.FadeTo(_Animations[mCurrentAnim], isFirst ? _InitialFade : _InLoopFadeTime, ClipWrap.Once);
        // The same clip may be chosen again.
        clip?.Time = 0f;
    }

    private bool IsPlayingAnim(AIActor actor) =>
        actor.animation is var clips
            && clips != null
            && clips[_Animations[mCurrentAnim]] is { IsPlaying: true } clip
            && clip.Length - clip.Time > _InLoopFadeTime;
}
