namespace Engine;

/// <summary>A single copy operation. It knows the copy of each original, so that references inside the copied tree lead into the copy.</summary>
internal sealed class CopyRun
{
    private readonly Dictionary<object, object> copies = new(ReferenceEqualityComparer.Instance);

    public void Clear() => copies.Clear();

    public void Register(object original, object copy) => copies.Add(original, copy);

    /// <summary>Returns the copy of an object in the copied tree. Anything else, such as an asset, is shared and returned as it is.</summary>
    public object? ResolveReference(object? target) => target is not null && copies.TryGetValue(target, out object? copy) ? copy : target;

    /// <summary>Copies a value with everything in it. References to engine objects in the copied tree lead to their copies.</summary>
    public object? CopyValue(object? original)
    {
        if (original is null or string or EngineObject)
        {
            return ResolveReference(original);
        }
        return copies.TryGetValue(original, out object? copy) ? copy : ValueCopier.GetCopier(original.GetType()).Invoke(original, this);
    }

    /// <summary>Copies the bound calls of an event, or the members of a record, to an existing object.</summary>
    public void Fill(object? original, object? copy)
    {
        if (original is null || copy is null)
        {
            return;
        }
        if (original is BoundCalls source)
        {
            var calls = new BoundCall[source.Calls.Count];
            for (int i = 0; i < calls.Length; i++)
            {
                calls[i] = source.Calls[i].WithTarget((Component?)ResolveReference(source.Calls[i].Target));
            }
            ((BoundCalls)copy).ReplaceCalls(calls);
            return;
        }
        AuthoredType.Get(original.GetType()).Copy(original, copy, this);
    }
}
