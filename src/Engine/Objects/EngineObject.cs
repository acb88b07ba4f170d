using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>
/// Base of everything that can be destroyed: scene objects, components and assets.
/// A destroyed object equals null in == and != from the moment it is destroyed.
/// </summary>
public abstract partial class EngineObject
{
    private static int lastId;

    internal Life Life;

    /// <summary>A number that is unique while the game runs.</summary>
    public int Id { get; } = System.Threading.Interlocked.Increment(ref lastId);

    /// <summary>The object's name; a component has the name of its scene object.</summary>
    public virtual string Name { get; set; } = "";

    /// <summary>Whether the object was destroyed; false again while its own last hooks run.</summary>
    internal bool IsDestroyed => Life is Life.Doomed or Life.Dead;

    public static bool operator ==(EngineObject? left, EngineObject? right)
    {
        if (ReferenceEquals(left, right))
        {
            return true;
        }
        return left is null ? right!.IsDestroyed : right is null && left.IsDestroyed;
    }

    public static bool operator !=(EngineObject? left, EngineObject? right) => !(left == right);

    /// <summary>Whether a value is null or a destroyed object; for interfaces and plain objects, where == doesn't detect destruction.</summary>
    public static bool IsNullOrDestroyed([NotNullWhen(false)] object? value) =>
        value is null || (value is EngineObject engineObject && engineObject.IsDestroyed);

    /// <summary>
    /// Destroys a scene object with all objects below it, a component or an asset. It equals null at once; its disable and
    /// destruction hooks run at the end of the frame. With a delay, it is destroyed after that many scaled seconds.
    /// </summary>
    public static void Destroy(EngineObject? target, float delay = 0f)
    {
        if (target is not { Life: Life.Alive })
        {
            return;
        }
        if (delay > 0f)
        {
            Runtime.Current.Schedule.CallAfter(delay, () => Destroy(target));
            return;
        }
        target.MarkDestroyed();
    }

    /// <summary>Destroys an object and runs its last hooks at once.</summary>
    public static void DestroyNow(EngineObject? target)
    {
        if (target is not { Life: Life.Alive })
        {
            return;
        }
        target.MarkDestroyed();
        Runtime.Current.DestructionQueue.FinishDestruction(target);
    }

    public override bool Equals(object? other) => other is null ? IsDestroyed : other is EngineObject o && this == o;

    public override int GetHashCode() => Id;

    public override string ToString() => $"{Name} ({GetType().Name})";

    /// <summary>Marks the object as destroyed; its last hooks run at the end of the frame.</summary>
    private protected virtual void MarkDestroyed()
    {
        Life = Life.Doomed;
        Runtime.Current.DestructionQueue.Add(this);
    }

    /// <summary>Runs the last hooks and releases what the object holds.</summary>
    internal virtual void FinishDestruction()
    {
        Life = Life.Finishing;
        OnReleased();
        Life = Life.Dead;
    }

    /// <summary>Called once when an asset is destroyed; frees its resources.</summary>
    private protected virtual void OnReleased()
    {
    }
}

/// <summary>
/// The stages of an object's life. A doomed object is destroyed, but its last hooks haven't run yet. While it is finishing, it runs
/// them and doesn't count as destroyed.
/// </summary>
internal enum Life : byte
{
    Alive,
    Doomed,
    Finishing,
    Dead,
}
