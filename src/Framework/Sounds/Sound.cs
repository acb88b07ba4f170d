namespace Veltrix.Sounds;

/// <summary>Something that can be played. Play returns the channel, or null if none was available.</summary>
public interface ISound
{
    SoundChannel? Play(bool force = false);
}

/// <summary>A clip with its settings and triggers.</summary>
public class Sound : ISound
{
    public SoundSettings _Settings = new();
    public AudioClip? _AudioClip;
    public SoundTriggerList? _Triggers;

    public Sound()
    {
    }

    public Sound(AudioClip? clip, SoundSettings settings, SoundTriggerList? triggers = null)
    {
        _AudioClip = clip;
        _Settings = settings;
        _Triggers = triggers;
    }

    public SoundChannel? Play(bool force = false) => SoundChannel.Play(_AudioClip, _Settings, _Triggers, force);
}

/// <summary>Plays one of several clips, each equally likely.</summary>
public class RandomSound : ISound
{
    public SoundSettings _Settings = new();
    public List<AudioClip> _ClipList = [];

    public SoundChannel? Play(bool force = false)
    {
        AudioClip? clip = _ClipList.Count == 0 ? null : _ClipList[Runtime.Current.Random.Range(0, _ClipList.Count)];
        return clip == null ? null : SoundChannel.Play(clip, _Settings, force);
    }
}
