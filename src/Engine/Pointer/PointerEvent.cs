namespace Engine;

/// <summary>
/// The state of one pointer, which the handlers of all its events receive. A finger has its own object from the touch to the release;
/// each mouse button has one that every press reuses.
/// </summary>
public sealed class PointerEvent
{
    /// <summary>The finger's identifier; -1 for the mouse's primary button, -2 for the secondary and -3 for the middle one.</summary>
    public int PointerId { get; init; }

    /// <summary>The mouse button: 0 primary, 1 secondary, 2 middle; fingers count as primary.</summary>
    public int Button { get; init; }

    /// <summary>Position in canvas units from the lower left.</summary>
    public Vector2 Position { get; internal set; }

    /// <summary>Movement since the last frame.</summary>
    public Vector2 Delta { get; internal set; }

    public Vector2 PressPosition { get; internal set; }

    public Vector2 ScrollDelta { get; internal set; }

    public bool IsDragging { get; internal set; }

    /// <summary>Whether a drag begins only after the pointer has moved some distance. An <see cref="IBeforeDragHandler"/> can switch this off.</summary>
    public bool UsesDragThreshold { get; set; } = true;

    /// <summary>Whether the press can still become a click.</summary>
    public bool CanClick { get; internal set; }

    /// <summary>1 for a single click, 2 for the second of a double click, and so on.</summary>
    public int ClickCount { get; internal set; }

    /// <summary>The topmost object under the pointer.</summary>
    public SceneObject? Hovered { get; internal set; }

    /// <summary>The object that handles the press.</summary>
    public SceneObject? Pressed { get; internal set; }

    /// <summary>The object that handles the drag.</summary>
    public SceneObject? Dragged { get; internal set; }

    /// <summary>What is under the pointer now; <see cref="PressHit"/> is what was under it at the press.</summary>
    public PointerHit Hit { get; internal set; }

    public PointerHit PressHit { get; internal set; }
}

/// <summary>Something under the pointer: the object, the caster that found it and the point in the world.</summary>
public readonly record struct PointerHit(SceneObject? Target, IPointerCaster? Caster, Vector3 WorldPosition, float Distance)
{
    /// <summary>Sorts the hits of casters with the same priority: higher orders are on top; if they are equal, the nearer hit is.</summary>
    public float Order { get; init; }
}
