/*
 * Runs one pooled audio channel, which plays a single clip or a queue of clips. Acquire and
 * Release both reset it through Empty, while Play starts the present clip directly or as a stream.
 * Tick has to run every frame, because it carries out delayed starts, raises due triggers and
 * notices that a clip has ended, upon which EndClip enters the next one or finishes. Pause, Tick
 * and Empty go by pLastEvent to tell a playing channel from a paused or idle one.
 */
namespace Veltrix.Sounds;

public partial class SoundChannel
{
    /// <summary>Takes the channel for a new use; whoever used it is told that it stopped.</summary>
    public bool Acquire()
    {
        Empty(Runtime.Current.Time.Now, sendStop: true);
        OnUseChanged(this, isAcquired: true);
        return true;
    }

    /// <summary>Gives the channel back to its pool.</summary>
    public bool Release() => Release(sendStop: true);

    public void Play(SoundSettings settings)
    {
        ApplySettings(settings);
        Play();
    }

    public void Play()
    {
        mDelayedStart = false;
        // An index of -1 means that no queue entry has been entered, so only then does playing
        // begin at entry 0. Otherwise Play stays with the present entry.
        if (mCurrentClip == -1 && _ClipQueue is { Count: > 0 })
        {
            EnterQueue(0);
        }
        AudioClip? clip = pClip;
        if (clip == null)
        {
            EngineLog.Warning($"WARNING: Play called with null clip, channel: {pName}, pool: {_Pool}", this);
            SendEvent(SoundEventType.PLAY, null, _EventTarget);
            return;
        }
        // A streamed clip reports its start through the owner passed here, so sending PLAY as well
        // would announce it twice.
        if (!StartClip(this))
        {
            SendEvent(SoundEventType.PLAY, clip, _EventTarget);
        }
    }

    public void Pause()
    {
        if (!pInUse)
        {
            return;
        }
        if (pLastEvent != SoundEventType.PLAY && !mDelayedStart)
        {
            if (pIsPlaying)
            {
                EngineLog.Error($"ERROR: Invalid channel state, channel: {pName}, playing with last event: {pLastEvent}", this);
            }
            return;
        }
        // A start that is still waiting is cancelled, or the next Tick would play the channel
        // despite the pause.
        mDelayedStart = false;
        if (mStreamInstance is not null)
        {
            mStreamInstance.Pause();
        }
        else
        {
            pAudioSource.Pause();
        }
        SendEvent(SoundEventType.PAUSE, pClip, _EventTarget);
    }

    public void Stop()
    {
        // Target and clip are read first, because Release clears both. It is told not to send
        // STOP, since the event follows below, once the channel is already free.
        SceneObject? target = _EventTarget;
        AudioClip? clip = pClip;
        Silence();
        if (_ReleaseOnStop)
        {
            Release(sendStop: false);
        }
        SendEvent(SoundEventType.STOP, clip, target);
    }

    public void Mute(bool mute) => pAudioSource.IsMuted = mute;

    /// <summary>Stops and gives the channel back, without telling anybody.</summary>
    public void Kill()
    {
        Silence();
        Release(sendStop: false);
    }

    /// <summary>One frame's step: begins what was to begin, raises triggers and sees whether the clip has ended.</summary>
    public void Tick()
    {
        if (mDelayedStart)
        {
            mDelayedStart = false;
            Play();
        }
        else if (mAppPaused)
        {
            // The source may be silent while the app is paused, and the last branch would take
            // that for the end of the clip.
            return;
        }
        else if (pIsPlaying)
        {
            if (pClip == null)
            {
                Kill();
                return;
            }
            SendTriggers(DueTriggers(), _EventTarget);
        }
        else if (pLastEvent == SoundEventType.PLAY)
        {
            // A paused channel is silent too, but its last event is PAUSE, so it doesn't get here.
            EndClip();
        }
    }

    private bool Release(bool sendStop)
    {
        Empty(FREE, sendStop);
        OnUseChanged(this, isAcquired: false);
        return true;
    }

    /// <summary>Puts the channel back to how it was authored, without a clip.</summary>
    private void Empty(float useTime, bool sendStop)
    {
        // These are kept for the STOP event, which goes out only after the channel has been
        // cleared.
        SoundEventType lastEvent = pLastEvent;
        AudioClip? clip = pClip;
        SceneObject? target = _EventTarget;
        Silence();
        mUseTime = useTime;
        pClip = null;
        _Priority = 0;
        pLastEvent = SoundEventType.NONE;
        _EventTarget = null;
        _Triggers = null;
        pClipQueue = null;
        _LoopQueue = mAuthoredLoopQueue;
        _TriggerQueue = mAuthoredTriggerQueue;
        if (sendStop && lastEvent is SoundEventType.PLAY or SoundEventType.PAUSE)
        {
            SendEvent(SoundEventType.STOP, clip, target);
            // Cleared again, so that the channel is left without a last event even after sending
            // STOP.
            pLastEvent = SoundEventType.NONE;
        }
    }

    /// <summary>
    /// Ends the sound without sending an event, which is left to the callers. A delayed start is
    /// dropped as well, so that Tick can't revive the channel.
    /// </summary>
    private void Silence()
    {
        ResetTriggers();
        mDelayedStart = false;
        mStreamInstance?.Stop();
        mStreamInstance = null;
        pAudioSource.Stop();
    }

    /// <summary>Starts the present clip; true when it is streamed, so that the stream reports its beginning to its owner.</summary>
    private bool StartClip(SoundChannel? owner)
    {
        mStreamInstance?.Stop();
        mStreamInstance = null;
        VlxDebug.LogFastM(LOG_MASK, "############################## ", mIsStreaming ? "STREAMING PLAY: " : "NON-STREAMING PLAY: ", pClipName, ", POOL: ", _Pool);
        if (mIsStreaming)
        {
            mStreamInstance = new BundleStream(pAudioSource, owner);
            return true;
        }
        pAudioSource.Play();
        return false;
    }

    /// <summary>
    /// Clips and trigger lists are matched by index. With three clips and two lists, the third clip
    /// gets null, but without any lists the present triggers stay as they are.
    /// </summary>
    private void EnterQueue(int index)
    {
        mCurrentClip = index;
        pClip = _ClipQueue![index];
        if (_TriggerQueue is { Count: > 0 })
        {
            pTriggers = index < _TriggerQueue.Count ? _TriggerQueue[index] : null;
        }
    }

    /// <summary>
    /// Moves on when a clip has run out. In a queue of three, index 2 gives next = 3, which becomes
    /// 0 if the queue loops and otherwise ends it with END_QUEUE. Without a queue the index is
    /// negative, so both queue branches are skipped and END is sent.
    /// </summary>
    private void EndClip()
    {
        SceneObject? target = _EventTarget;
        AudioClip? clip = pClip;
        // Collected before EnterQueue or Release replaces the triggers, or the last ones of the
        // ended clip would be lost.
        List<SoundTrigger> triggers = DueTriggers();
        int next = mCurrentClip + 1;
        if (mCurrentClip >= 0 && next >= _ClipQueue!.Count && _LoopQueue)
        {
            next = 0;
        }
        if (mCurrentClip >= 0 && next < _ClipQueue!.Count)
        {
            EnterQueue(next);
            if (pClip != null)
            {
                // Without an owner the stream doesn't announce its start. PLAY is sent below
                // instead, so listeners hear of the old clip's end first.
                StartClip(owner: null);
            }
            SendTriggers(triggers, target);
            SendEvent(SoundEventType.END, clip, target);
            SendEvent(SoundEventType.PLAY, pClip, target);
            return;
        }
        // Chosen before Release, which clears the queue.
        SoundEventType end = mCurrentClip < 0 ? SoundEventType.END : SoundEventType.END_QUEUE;
        if (_ReleaseOnStop)
        {
            Release(sendStop: false);
        }
        SendTriggers(triggers, target);
        SendEvent(end, clip, target);
    }
}
