/*
 * Counts down while the player is idle and plays the next voice clip when the time runs out.
 * StartIdles must be called first, because the countdown begins stopped. Key input, when enabled,
 * and each attempt to play from a non-empty list put the timer back to the full interval. Clips
 * are taken in list order, wrapping at the end, and the last one played is remembered so that
 * sound events about other clips are ignored.
 */
using Veltrix.Sounds;

namespace Veltrix.Util;

/// <summary>Plays one of its voice clips whenever the player has done nothing for a while.</summary>
public class IdleManager : VlxBehaviour
{
    public bool _ShuffleVO = true;
    public List<AudioClip> _VOs = [];
    public string _Pool = "VO_Pool";
    public int _Priority;
    public float _Interval = 30f;
    public bool _ResetOnKeyInput = true;
    public int _PlayProbabilty = 100;
    public SceneObject? _MessageObject;

    private float mTimer = 30f;
    private bool mStopped = true;
    private int mNextPlayIdx;
    private string mDoNotPlay = "";
    private AudioClip? mClip;

    public void StartIdles()
    {
        mStopped = false;
        ResetIdles();
    }

    public void StopIdles() => mStopped = true;

    public void ResetIdles() => mTimer = _Interval;

    public void SetIdleVOs(List<AudioClip> vos) => _VOs = vos;

    public virtual void ShuffleIdles() => Utilities.Shuffle(_VOs);

    /// <summary>Plays the next clip now, but skips it if it has the given name.</summary>
    public virtual void OnHelpPressed(string? doNotPlayAudio)
    {
        mDoNotPlay = doNotPlayAudio ?? "";
        OnIdlePlay();
    }

    public virtual void OnIdlePlay()
    {
        if (_VOs.Count == 0)
        {
            return;
        }
        // SetIdleVOs can install a shorter list, which would leave the index past its end.
        mNextPlayIdx = mNextPlayIdx < _VOs.Count ? mNextPlayIdx : 0;
        if (mDoNotPlay.Length > 0 && _VOs[mNextPlayIdx].Name == mDoNotPlay)
        {
            // The name is used up only by a match; otherwise it stays and can skip a later clip.
            mDoNotPlay = "";
            mNextPlayIdx = (mNextPlayIdx + 1) % _VOs.Count;
        }
        // A failed draw leaves the index alone, so the same clip is up next, after another full
        // interval. At 0 nothing plays, as draws start at 1.
        if (_PlayProbabilty >= Runtime.Current.Random.Range(1, 100))
        {
            mClip = _VOs[mNextPlayIdx];
            SoundChannel.Play(mClip, _Pool, _Priority, inForce: false, Owner);
            mNextPlayIdx = (mNextPlayIdx + 1) % _VOs.Count;
        }
        ResetIdles();
    }

    /// <summary>Called by a message from the sound channel; tells the message object when a clip starts or ends.</summary>
    public void OnSnEvent(SoundEvent inEvent)
    {
        if (!SoundChannel.ClipCompare(inEvent.mClip, mClip))
        {
            return;
        }
        SceneObject receiver = _MessageObject == null ? Owner : _MessageObject;
        if (inEvent.mType is SoundEventType.STOP or SoundEventType.END)
        {
            receiver.Send("OnCoIdleStop", inEvent);
        }
        else if (inEvent.mType == SoundEventType.PLAY)
        {
            receiver.Send("OnCoIdlePlay", inEvent);
        }
    }

    protected override void OnStarted()
    {
        if (_VOs.Count > 1 && _ShuffleVO)
        {
            ShuffleIdles();
        }
    }

    protected override void OnFrame()
    {
        // The timer keeps its value here, so the countdown resumes where it stopped once loading
        // ends.
        if (mStopped || ResourceManager.pLevelLoading || _VOs.Count == 0)
        {
            return;
        }
        if (_ResetOnKeyInput && Inputs.VlxInput.anyKey)
        {
            ResetIdles();
            return;
        }
        mTimer -= Runtime.Current.Time.Delta;
        if (mTimer <= 0f)
        {
            OnIdlePlay();
        }
    }
}
