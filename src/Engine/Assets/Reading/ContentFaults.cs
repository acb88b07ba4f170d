using System.Linq;

namespace Engine;

/// <summary>Collects the faults of several steps, so that one of them doesn't hide those after it. Faults that can be ignored are left out.</summary>
internal sealed class ContentFaults
{
    private List<ContentException>? found;

    public void Add(ContentException fault)
    {
        ContentException[] serious = [.. fault.Faults.Where(static innerFault => !innerFault.IsIgnorable)];
        if (serious.Length > 0)
        {
            (found ??= []).AddRange(serious);
        }
    }

    /// <summary>Throws all faults in one exception, each only once.</summary>
    public void ThrowIfAny()
    {
        if (found is not null)
        {
            ContentException[] faults = found.DistinctBy(static fault => fault.Message).ToArray();
            throw faults is [var single] ? single : new ContentException(faults);
        }
    }
}
