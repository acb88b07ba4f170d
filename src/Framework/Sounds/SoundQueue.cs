namespace Veltrix.Sounds;

/// <summary>A queue of fixed length that plays its clips one after another, each with its triggers.</summary>
public class SoundQueue : ISound
{
    public SoundSettings _Settings;
    public List<AudioClip?> _ClipQueue;
    public List<SoundTriggerList?>? _TriggerQueue;

    public SoundQueue(int size, SoundSettings? settings = null)
        : this([.. new AudioClip?[size]], settings ?? new SoundSettings(), [.. new SoundTriggerList?[size]])
    {
    }

    public SoundQueue(List<AudioClip?> clipQueue, SoundSettings settings, List<SoundTriggerList?>? triggerQueue = null)
    {
        _ClipQueue = clipQueue;
        _Settings = settings;
        _TriggerQueue = triggerQueue;
    }

    public SoundChannel? Play(bool force = false) => SoundChannel.Play(_ClipQueue, _Settings, _TriggerQueue, force);

    public void Clear()
    {
        _Settings = new SoundSettings();
        _ClipQueue = [.. new AudioClip?[_ClipQueue.Count]];
        _TriggerQueue = _TriggerQueue is null ? null : [.. new SoundTriggerList?[_TriggerQueue.Count]];
    }

    public int GetNextAvailableIndex() => _ClipQueue.FindIndex(clip => clip == null);

    /// <summary>Puts a clip into the first free slot. Returns its index, or -1 if the queue is full.</summary>
    public int AddClip(AudioClip clip, SoundTriggerList? triggers = null)
    {
        int index = GetNextAvailableIndex();
        if (index >= 0)
        {
            _ClipQueue[index] = clip;
            if (index < (_TriggerQueue?.Count ?? 0))
            {
                _TriggerQueue![index] = triggers;
            }
        }
        return index;
    }

    public int AddClip(AudioClip clip, List<SoundTrigger>? triggers) => AddClip(clip, triggers is null ? null : new SoundTriggerList(triggers));
}
