using Veltrix.Sounds;

namespace Veltrix.Pet;

/// <summary>Plays a sound on the creature's own channel.</summary>
public class AIBehavior_PlaySound : AIBehavior
{
    public AudioClip? _AudioClip;

    /// <summary>Whether the sound is also played on mobile devices.</summary>
    public bool _PlayOnMobile;

    /// <summary>Name of one of the creature's own sounds, used if no clip is set.</summary>
    public string _SoundName = "";

    public bool _StopSoundOnTerminate;
    public bool _WaitForSoundToComplete;
    public SoundSettings _Settings = new();

    private SoundChannel? mSound;

    public override void OnStart(AIActor Actor)
    {
        mSound = null;
        AudioClip? clip = _AudioClip == null ? Actor._SoundMapper.GetAudioClip(_SoundName) : _AudioClip;
        if (clip != null && (_PlayOnMobile || !Platform.IsMobile) && Actor.TryGet(out SoundChannel? channel))
        {
            mSound = channel;
            channel.Acquire();
            channel.pClip = clip;
            channel.Play(_Settings);
        }
        State = mSound == null ? AIBehaviorState.FAILED : _WaitForSoundToComplete ? AIBehaviorState.ACTIVE : AIBehaviorState.COMPLETED;
    }

    public override AIBehaviorState Think(AIActor Actor) => SetState(
        mSound == null ? AIBehaviorState.FAILED
        : _WaitForSoundToComplete && mSound.pIsPlaying ? AIBehaviorState.ACTIVE
        : AIBehaviorState.COMPLETED);

    /// <summary>Ends as completed, even if the sound is still playing.</summary>
    public override void OnTerminate(AIActor Actor)
    {
        if (_StopSoundOnTerminate && mSound != null)
        {
            mSound.Stop();
        }
        mSound = null;
        State = AIBehaviorState.COMPLETED;
    }
}
