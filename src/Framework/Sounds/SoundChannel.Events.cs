/*
 * Channel events reach a target object in two ways: SendEvent for changes of playback state, where
 * repeats are dropped, and SendTriggers for the timed marks within a clip. Both end in
 * DispatchEvent. TakeDueTriggers finds the marks to send by comparing the playback time with
 * mLastTrigger and mLastTriggerTime, which ResetTriggers sets back to the start.
 */
using System.Globalization;

namespace Veltrix.Sounds;

public partial class SoundChannel
{
    private float mLastTriggerTime = -1f;
    /// <summary>
    /// Index of the last trigger collected; -1 means none in this round.
    /// </summary>
    private int mLastTrigger = -1;

    public SoundEventType pLastEvent { get; private set; }

    /// <summary>Loads triggers from a text asset with lines of the form "milliseconds name".</summary>
    public void LoadTriggers(string url)
    {
        if (ResourceManager.LoadAssetFromBundle(url, typeof(TextAsset)) is not TextAsset text)
        {
            return;
        }
        List<SoundTrigger> triggers = [];
        foreach (string line in text.Text.Split('\n'))
        {
            string[] parts = line.Trim().Split(' ');
            if (parts.Length == 2)
            {
                // The line "1500 step" becomes a trigger named step at 1.5 seconds. A first part
                // that is not a number throws.
                triggers.Add(new SoundTrigger { _Name = parts[1], _Time = float.Parse(parts[0], CultureInfo.InvariantCulture) / 1000f });
            }
        }
        // A text without usable lines leaves the present triggers in place.
        if (triggers.Count > 0)
        {
            pTriggers = new SoundTriggerList(triggers);
        }
    }

    /// <summary>Sends an event to the target, unless the last event had the same type.</summary>
    internal void SendEvent(SoundEventType type, AudioClip? clip, SceneObject? target)
    {
        if (type == pLastEvent)
        {
            return;
        }
        // Recorded even if there is no target. Triggers bypass this method, so several can follow
        // each other and pLastEvent keeps the playback state.
        pLastEvent = type;
        DispatchEvent(type, clip, target);
    }

    private void DispatchEvent(SoundEventType type, AudioClip? clip, SceneObject? target, string? trigger = null)
    {
        if (target == null)
        {
            return;
        }
        var soundEvent = new SoundEvent { mType = type, mPool = _Pool, mChannel = pName, mTrigger = trigger, mClip = clip };
        // The target gets each event twice: under this common name and under the name for its
        // type.
        target.Send("OnSnEvent", soundEvent);
        target.Send(
            type switch
            {
                SoundEventType.PLAY => "OnSnPlay",
                SoundEventType.PAUSE => "OnSnPause",
                SoundEventType.STOP => "OnSnStop",
                SoundEventType.END => "OnSnEnd",
                SoundEventType.END_QUEUE => "OnSnEndQueue",
                _ => "OnSnTrigger",
            },
            soundEvent);
    }

    private void ResetTriggers()
    {
        mLastTriggerTime = -1f;
        mLastTrigger = -1;
    }

    /// <summary>
    /// Returns the triggers passed since the last call. If a looping clip has started again, the remaining ones of the last round
    /// come first.
    /// </summary>
    private List<SoundTrigger>? TakeDueTriggers(float time)
    {
        if (_Triggers is null)
        {
            return null;
        }
        AudioClip? clip = pClip;
        if (clip == null)
        {
            EngineLog.Error("ERROR: Trigger events are not valid with a null clip reference!! channel = " + pName, this);
            ResetTriggers();
            return null;
        }
        List<SoundTrigger>? due = null;
        // A time that runs backwards means a new round. With triggers at 0.2 and 1.9 in a 2-second
        // clip, going from 1.8 to 0.3 yields 1.9 first, then 0.2.
        if (pLoop && time < mLastTriggerTime)
        {
            Collect(_Triggers, clip.Length, ref due);
            ResetTriggers();
        }
        Collect(_Triggers, time, ref due);
        return due;
    }

    private void Collect(SoundTriggerList triggers, float endTime, ref List<SoundTrigger>? due)
    {
        // Stops at the first trigger that is not yet due, so the list must be in ascending order
        // of time. A trigger exactly at endTime waits for a later call.
        while (mLastTrigger + 1 < triggers.pLength && triggers[mLastTrigger + 1]!._Time < endTime)
        {
            (due ??= []).Add(triggers[++mLastTrigger]!);
        }
        mLastTriggerTime = endTime;
    }

    private void SendTriggers(List<SoundTrigger>? triggers, AudioClip? clip, SceneObject? target)
    {
        for (int i = 0; i < (triggers?.Count ?? 0); i++)
        {
            DispatchEvent(SoundEventType.TRIGGER, clip, target, triggers![i]._Name);
        }
    }
}
