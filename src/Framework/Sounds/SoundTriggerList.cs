namespace Veltrix.Sounds;

/// <summary>A named point in time of a clip.</summary>
public class SoundTrigger
{
    public string _Name = "";

    /// <summary>Seconds from the start of the clip.</summary>
    public float _Time;
}

/// <summary>The triggers of a clip, sorted by time.</summary>
public class SoundTriggerList : IEnumerable<SoundTrigger>
{
    public List<SoundTrigger>? _TriggerData;

    public SoundTriggerList()
    {
    }

    public SoundTriggerList(List<SoundTrigger>? triggers) => _TriggerData = triggers;

    public int pLength => _TriggerData?.Count ?? 0;

    public SoundTrigger? this[int index]
    {
        get => _TriggerData?[index];
        set
        {
            if (_TriggerData is not null && value is not null)
            {
                _TriggerData[index] = value;
            }
        }
    }

    public IEnumerator<SoundTrigger> GetEnumerator() => (_TriggerData ?? []).GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
