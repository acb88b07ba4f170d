namespace Veltrix.Sounds;

public partial class SoundChannel
{
    /// <summary>Reserves the channel for a new sound. If another one was playing, its event target receives a stop event.</summary>
    public bool Acquire()
    {
        SaveDefaultSettings();
        ResetChannel(Runtime.Current.Time.Now, sendStop: true);
        return true;
    }

    /// <summary>Gives the channel back to its pool.</summary>
    public bool Release()
    {
        ResetChannel(FREE, sendStop: true);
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
            SelectQueuedClip(0);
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
        // A stream that is still loading has not sent its play event yet, but can be paused.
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
        StopSource();
        if (_ReleaseOnStop)
        {
            ResetChannel(FREE, sendStop: false);
        }
        SendEvent(SoundEventType.STOP, clip, target);
    }

    public void Mute(bool mute) => pAudioSource.IsMuted = mute;

    /// <summary>Stops the sound and frees the channel without sending an event.</summary>
    public void Kill() => ResetChannel(FREE, sendStop: false);

    /// <summary>Runs once per frame: starts a delayed sound, sends triggers and detects the end of the clip.</summary>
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
            SendTriggers(TakeDueTriggers(pAudioSource.Position), pClip, _EventTarget);
        }
        else if (pLastEvent == SoundEventType.PLAY)
        {
            EndClip();
        }
    }

    /// <summary>Stops the sound and removes its clips, triggers, priority and event target from the channel.</summary>
    private void ResetChannel(float useTime, bool sendStop)
    {
        bool wasPlaying = pLastEvent is SoundEventType.PLAY or SoundEventType.PAUSE;
        AudioClip? clip = pClip;
        SceneObject? target = _EventTarget;
        StopSource();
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
        // Sent last, because the receiver may use the channel again at once.
        if (sendStop && wasPlaying)
        {
            DispatchEvent(SoundEventType.STOP, clip, target);
        }
    }

    private void StopSource()
    {
        ResetTriggers();
        SaveMusicPosition();
        mDelayedStart = false;
        mStreamInstance?.Stop();
        mStreamInstance = null;
        pAudioSource.Stop();
    }

    /// <summary>
    /// Starts the current clip. Returns true if it is streamed; the stream then sends the play event itself, through <paramref
    /// name="owner"/>.
    /// </summary>
    private bool StartClip(SoundChannel? owner)
    {
        if (mStreamInstance is not null)
        {
            VlxDebug.LogFastM(LOG_MASK, "############################## STOPPING PREVIOUS STREAM INSTANCE FOR NEXT PLAY, POOL: ", _Pool);
            mStreamInstance.Stop();
            mStreamInstance = null;
        }
        VlxDebug.LogFastM(
            LOG_MASK, "############################## ", mIsStreaming ? "STREAMING PLAY: " : "NON-STREAMING PLAY: ", pClipName, ", POOL: ", _Pool);
        if (mIsStreaming)
        {
            mStreamInstance = new BundleStream(pAudioSource, owner);
            return true;
        }
        pAudioSource.Play();
        return false;
    }

    private void SelectQueuedClip(int index)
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
        List<SoundTrigger>? triggers = TakeDueTriggers(clip == null ? 0f : clip.Length);
        bool isQueue = mCurrentClip >= 0;
        int next = isQueue && _LoopQueue && mCurrentClip + 1 >= _ClipQueue!.Count ? 0 : mCurrentClip + 1;
        bool hasNextClip = isQueue && next < _ClipQueue!.Count;
        if (hasNextClip)
        {
            SelectQueuedClip(next);
            if (pClip != null)
            {
                StartClip(owner: null);
            }
        }
        else if (_ReleaseOnStop)
        {
            ResetChannel(FREE, sendStop: false);
        }
        // The state is set before the events are sent, because a receiver may stop the channel or use it for another sound.
        SoundEventType endEvent = isQueue && !hasNextClip ? SoundEventType.END_QUEUE : SoundEventType.END;
        pLastEvent = endEvent;
        SendTriggers(triggers, clip, target);
        DispatchEvent(endEvent, clip, target);
        if (hasNextClip && pLastEvent == endEvent)
        {
            SendEvent(SoundEventType.PLAY, pClip, target);
        }
    }
}
