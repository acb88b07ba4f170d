namespace Veltrix.Sounds;

/// <summary>Plays a random clip of a named set when an animation asks for it.</summary>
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

/// <summary>The clips for one animation event, on a channel of their own or one of a pool.</summary>
public class SoundData
{
    public string _EventName = "";
    public SoundChannel? _Channel;
    public string _PoolName = "";
    public List<AudioClip> _Sounds = [];
}
