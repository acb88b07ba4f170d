namespace Engine;

/// <summary>One reading of the mouse, keyboard and touch screen.</summary>
public sealed class InputSample
{
    /// <summary>Mouse position in canvas units from the lower left.</summary>
    public Vector2 MousePosition { get; set; }

    /// <summary>How far the mouse wheel, or two fingers on a touchpad, have scrolled to the right and up, in notches of a wheel.</summary>
    public Vector2 Wheel { get; set; }

    /// <summary>The held mouse buttons as bits: 1 primary, 2 secondary, 4 middle.</summary>
    public int MouseButtons { get; set; }

    public HashSet<KeyCode> HeldKeys { get; } = [];

    /// <summary>The characters typed since the last frame, in order, including key repeats.</summary>
    public List<char> TypedText { get; } = [];

    /// <summary>Editing keys pressed since the last frame, including key repeats.</summary>
    public List<KeyCode> PressedKeys { get; } = [];

    public List<TouchPoint> Touches { get; } = [];

    /// <summary>The device's acceleration in multiples of gravity; zero if it has no sensor.</summary>
    public Vector3 Acceleration { get; set; }

    public void Clear()
    {
        MousePosition = default;
        Wheel = default;
        MouseButtons = 0;
        HeldKeys.Clear();
        TypedText.Clear();
        PressedKeys.Clear();
        Touches.Clear();
        Acceleration = default;
    }
}

/// <summary>A finger on the screen, in canvas units. When the device cancels a touch, it reports it once more as cancelled.</summary>
public readonly record struct TouchPoint(int Id, Vector2 Position, bool IsCancelled = false);
