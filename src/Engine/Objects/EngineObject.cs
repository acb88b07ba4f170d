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

    /// <summary>A number that no other object of this run bears.</summary>
    public int Id { get; } = System.Threading.Interlocked.Increment(ref lastId);

    /// <summary>The object's name; a component bears the name of its scene object.</summary>
    public virtual string Name { get; set; } = "";

    /// <summary>True from the moment of destruction on, except while the object's own last hooks run.</summary>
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

    /// <summary>Tells whether something is none or a destroyed object; for interfaces and plain objects, where == does not see destruction.</summary>
    public static bool IsGone([NotNullWhen(false)] object? value) =>
        value is null || (value is EngineObject engineObject && engineObject.IsDestroyed);

    /// <summary>
    /// Destroys an object with all below it, a component or an asset. It is gone at once; its disable and
    /// destruction hooks run at the end of the frame. With a delay it lives on for that many scaled seconds.
    /// </summary>
    public static void Destroy(EngineObject? target, float delay = 0f)
    {
        if (target is not { Life: Life.Alive })
        {
            return;
        }
        if (delay > 0f)
        {
            Runtime.Current.Schedule.After(delay, () => Destroy(target));
            return;
        }
        target.Doom();
    }

    /// <summary>Destroys at once, last hooks included.</summary>
    public static void DestroyNow(EngineObject? target)
    {
        if (target is not { Life: Life.Alive })
        {
            return;
        }
        target.Doom();
        Runtime.Current.Graveyard.Bury(target);
    }

    public override bool Equals(object? other) => other is null ? IsDestroyed : other is EngineObject o && this == o;

    public override int GetHashCode() => Id;

    public override string ToString() => $"{Name} ({GetType().Name})";

    /// <summary>Marks the object as destroyed and hands it to the end of the frame.</summary>
    private protected virtual void Doom()
    {
        Life = Life.Doomed;
        Runtime.Current.Graveyard.Add(this);
    }

    /// <summary>Runs the last hooks and lets go of what the object holds.</summary>
    internal virtual void Finish()
    {
        Life = Life.Finishing;
        OnReleased();
        Life = Life.Dead;
    }

    /// <summary>Called once when an asset is let go; frees what it holds.</summary>
    private protected virtual void OnReleased()
    {
    }
}

/// <summary>The stages of an object's life. A finishing object runs its last hooks and can read itself once more.</summary>
internal enum Life : byte
{
    Alive,
    Doomed,
    Finishing,
    Dead,
}
