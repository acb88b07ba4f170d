namespace Engine;

/// <summary>
/// What happens to one pointer. A finger's event object lives from touch to lifting; each mouse button keeps its own, which
/// the next press fills anew.
/// </summary>
public sealed class PointerEvent
{
    /// <summary>The finger's number; -1 is the mouse's primary button, -2 its secondary, -3 its middle one.</summary>
    public int PointerId { get; init; }

    /// <summary>0 primary, 1 secondary, 2 middle; fingers count as primary.</summary>
    public int Button { get; init; }

    /// <summary>In canvas units from the lower left.</summary>
    public Vector2 Position { get; internal set; }

    /// <summary>The way since the last frame.</summary>
    public Vector2 Delta { get; internal set; }

    public Vector2 PressPosition { get; internal set; }

    public Vector2 ScrollDelta { get; internal set; }

    public bool IsDragging { get; internal set; }

    /// <summary>Whether a drag begins only after some way; a handler that is asked before the drag can switch it off.</summary>
    public bool UsesDragThreshold { get; set; } = true;

    /// <summary>Whether the press can still become a click.</summary>
    public bool CanClick { get; internal set; }

    /// <summary>1 for a single click, 2 for the second of a double click, and so on.</summary>
    public int ClickCount { get; internal set; }

    /// <summary>The object under the pointer now, topmost first.</summary>
    public SceneObject? Entered { get; internal set; }

    /// <summary>The object that took the press.</summary>
    public SceneObject? Pressed { get; internal set; }

    /// <summary>The object that takes the drag.</summary>
    public SceneObject? Dragged { get; internal set; }

    /// <summary>What the ray met now and when the button was pressed.</summary>
    public PointerHit Hit { get; internal set; }

    public PointerHit PressHit { get; internal set; }
}

/// <summary>What a pointer ray met: the object, the caster that found it and the point in the world.</summary>
public readonly record struct PointerHit(SceneObject? Target, IPointerCaster? Caster, Vector3 WorldPosition, float Distance)
{
    /// <summary>Orders what casters of one priority met: higher lies above, and among equals what is nearer.</summary>
    public float Order { get; init; }
}
