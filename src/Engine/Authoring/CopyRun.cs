namespace Engine;

/// <summary>One act of copying: knows what was copied to what, so that references inside the copied tree lead into the copy.</summary>
internal sealed class CopyRun
{
    private readonly Dictionary<object, object> copies = new(ReferenceEqualityComparer.Instance);

    public void Clear() => copies.Clear();

    public void Note(object original, object copy) => copies.Add(original, copy);

    /// <summary>The copy of an object of the tree; anything else, such as an asset, is shared.</summary>
    public object? Aim(object? target) => target is not null && copies.TryGetValue(target, out object? copy) ? copy : target;

    /// <summary>Copies a value with all that belongs to it; objects of the engine are aimed anew.</summary>
    public object? Value(object? original)
    {
        if (original is null or string or EngineObject)
        {
            return Aim(original);
        }
        return copies.TryGetValue(original, out object? copy) ? copy : ValueCopier.Of(original.GetType()).Invoke(original, this);
    }

    /// <summary>Lets an event make the same calls as another.</summary>
    public void Fill(object? original, object? copy)
    {
        if (original is null || copy is null)
        {
            return;
        }
        if (original is BoundCalls from)
        {
            var calls = new BoundCall[from.Calls.Count];
            for (int i = 0; i < calls.Length; i++)
            {
                calls[i] = from.Calls[i].Aimed((Component?)Aim(from.Calls[i].Target));
            }
            ((BoundCalls)copy).BindOnly(calls);
            return;
        }
        AuthoredType.Of(original.GetType()).Copy(original, copy, this);
    }
}
