namespace Engine;

/// <summary>A connection over a gap, from the object's position to <see cref="End"/>.</summary>
public sealed class NavLink : Component
{
    /// <summary>The far side of the gap, in the object's local coordinates.</summary>
    [Authored]
    public Vector3 End { get; set; }

    /// <summary>Whether agents can cross in both directions.</summary>
    [Authored]
    public bool IsTwoWay { get; set; } = true;
}
