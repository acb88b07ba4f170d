namespace Veltrix.Sounds;

/// <summary>How a sound is played on a channel.</summary>
public class SoundSettings
{
    /// <summary>Name of a particular channel in the pool; empty for any.</summary>
    public string _Channel = "";

    public string _Pool = "";
    public int _Priority;
    public float _Volume = 1f;
    public float _Pitch = 1f;
    public float _MinVolume;
    public float _MaxVolume = 1f;
    public float _RolloffFactor = 0.1f;
    public float _RolloffBegin;
    public float _RolloffEnd = float.PositiveInfinity;
    public bool _UseRolloffDistance;
    public bool _Loop;
    public bool _ReleaseOnStop = true;
    public bool _FollowListener;
    public SceneObject? _EventTarget;

    public SoundSettings Copy() => (SoundSettings)MemberwiseClone();
}
