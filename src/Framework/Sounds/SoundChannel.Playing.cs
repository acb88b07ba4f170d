namespace Veltrix.Sounds;

public partial class SoundChannel
{
    /// <summary>Takes the channel for a new use; whoever used it is told that it stopped.</summary>
    public bool Acquire()
    {
        KeepDefaultSettings();
        Empty(Runtime.Current.Time.Now, sendStop: true);
        return true;
    }

    /// <summary>Gives the channel back to its pool.</summary>
    public bool Release()
    {
        Empty(FREE, sendStop: true);
        return true;
    }

    public void Play(SoundSettings settings)
    {
        ApplySettings(settings);
        Play();
    }

    public void Play()
    {
        mDelayedStart = false;
        if (pLastEvent == SoundEventType.PAUSE && mStreamInstance is not null)
        {
            if (mStreamInstance.Resume())
            {
                SendEvent(SoundEventType.PLAY, pClip, _EventTarget);
            }
            return;
        }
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
        // A stream is under way before it is heard.
        if (pLastEvent != SoundEventType.PLAY && !mDelayedStart && mStreamInstance is not { pPlaying: true })
        {
            if (pIsPlaying)
            {
                EngineLog.Error($"ERROR: Invalid channel state, channel: {pName}, playing with last event: {pLastEvent}", this);
            }
            return;
        }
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
        SceneObject? target = _EventTarget;
        AudioClip? clip = pClip;
        Silence();
        if (_ReleaseOnStop)
        {
            Empty(FREE, sendStop: false);
        }
        SendEvent(SoundEventType.STOP, clip, target);
    }

    public void Mute(bool mute) => pAudioSource.IsMuted = mute;

    /// <summary>Stops and gives the channel back, without telling anybody.</summary>
    public void Kill() => Empty(FREE, sendStop: false);

    /// <summary>One frame's step: begins what was to begin, raises triggers and sees whether the clip has ended.</summary>
    public void Tick()
    {
        if (mDelayedStart)
        {
            mDelayedStart = false;
            if (pClip == null)
            {
                EngineLog.Error("ERROR: Delayed start is set on a channel with no clip, channel: " + pName, this);
                return;
            }
            Play();
        }
        else if (mAppPaused)
        {
            return;
        }
        else if (pIsPlaying)
        {
            if (pClip == null)
            {
                Kill();
                return;
            }
            SendTriggers(DueTriggers(pAudioSource.Position), pClip, _EventTarget);
        }
        else if (pLastEvent == SoundEventType.PLAY)
        {
            EndClip();
        }
    }

    /// <summary>Puts the channel back to how it was authored, without a clip.</summary>
    private void Empty(float useTime, bool sendStop)
    {
        bool isCutOff = pLastEvent is SoundEventType.PLAY or SoundEventType.PAUSE;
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
        OnUseChanged(this, isAcquired: pInUse);
        // Last of all: whoever hears it may use the channel again at once.
        if (sendStop && isCutOff)
        {
            Tell(SoundEventType.STOP, clip, target);
        }
    }

    private void Silence()
    {
        ResetTriggers();
        LeaveTune();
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

    private void EnterQueue(int index)
    {
        mCurrentClip = index;
        pClip = _ClipQueue![index];
        if (_TriggerQueue is { Count: > 0 })
        {
            pTriggers = index < _TriggerQueue.Count ? _TriggerQueue[index] : null;
        }
    }

    private void EndClip()
    {
        SceneObject? target = _EventTarget;
        AudioClip? clip = pClip;
        List<SoundTrigger>? triggers = DueTriggers(clip == null ? 0f : clip.Length);
        bool isQueue = mCurrentClip >= 0;
        int next = isQueue && _LoopQueue && mCurrentClip + 1 >= _ClipQueue!.Count ? 0 : mCurrentClip + 1;
        bool goesOn = isQueue && next < _ClipQueue!.Count;
        if (goesOn)
        {
            EnterQueue(next);
            if (pClip != null)
            {
                StartClip(owner: null);
            }
        }
        else if (_ReleaseOnStop)
        {
            Empty(FREE, sendStop: false);
        }
        // Whoever hears of the end may stop the channel or use it for something else: its state is set before.
        SoundEventType end = isQueue && !goesOn ? SoundEventType.END_QUEUE : SoundEventType.END;
        pLastEvent = end;
        SendTriggers(triggers, clip, target);
        Tell(end, clip, target);
        if (goesOn && pLastEvent == end)
        {
            SendEvent(SoundEventType.PLAY, pClip, target);
        }
    }
}
