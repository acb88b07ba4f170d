namespace Engine;

/// <summary>A way over a gap, from the object's place to an end.</summary>
public sealed class NavLink : Component
{
    /// <summary>The other side, in the object's own coordinates.</summary>
    [Authored]
    public Vector3 End { get; set; }

    /// <summary>Leads back too.</summary>
    [Authored]
    public bool IsTwoWay { get; set; } = true;
}
