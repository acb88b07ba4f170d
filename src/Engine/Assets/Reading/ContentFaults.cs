using System.Linq;

namespace Engine;

/// <summary>Gathers the faults of several steps, so that one of them doesn't hide those that follow.</summary>
internal sealed class ContentFaults
{
    private List<ContentException>? found;

    public void Add(ContentException fault)
    {
        ContentException[] grave = [.. fault.Faults.Where(static one => !one.IsBearable)];
        if (grave.Length > 0)
        {
            (found ??= []).AddRange(grave);
        }
    }

    /// <summary>Reports all faults in one exception; each once, whoever met it.</summary>
    public void ThrowIfAny()
    {
        if (found is not null)
        {
            ContentException[] faults = found.DistinctBy(static fault => fault.Message).ToArray();
            throw faults is [var single] ? single : new ContentException(faults);
        }
    }
}
