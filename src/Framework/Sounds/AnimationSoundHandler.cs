namespace Veltrix.Sounds;

/// <summary>Plays a random clip from the set that an animation event names.</summary>
public class AnimationSoundHandler : VlxBehaviour
{
    public List<SoundData> _SoundData = [];

    /// <summary>Called by animation events.</summary>
    public void OnPlaySound(string eventName)
    {
        if (_SoundData.Find(data => data._EventName == eventName) is not { _Sounds.Count: > 0 } data)
        {
            return;
        }
        AudioClip clip = data._Sounds[Runtime.Current.Random.Range(0, data._Sounds.Count)];
        if (data._Channel == null)
        {
            SoundChannel.Play(clip, data._PoolName, 0, inForce: true, null);
            return;
        }
        data._Channel.pClip = clip;
        data._Channel.Play();
    }
}

/// <summary>The clips for one animation event. They play on the given channel, or on one of the pool if it is null.</summary>
public class SoundData
{
    public string _EventName = "";
    public SoundChannel? _Channel;
    public string _PoolName = "";
    public List<AudioClip> _Sounds = [];
}
