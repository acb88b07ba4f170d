namespace Engine;

/// <summary>One reading of mouse, keyboard and touch screen.</summary>
public sealed class InputSample
{
    /// <summary>The mouse in canvas units from the lower left.</summary>
    public Vector2 MousePosition { get; set; }

    public Vector2 Wheel { get; set; }

    /// <summary>A bit for each held mouse button: 1 primary, 2 secondary, 4 middle.</summary>
    public int MouseButtons { get; set; }

    public HashSet<KeyCode> HeldKeys { get; } = [];

    /// <summary>The characters typed since the last frame, in order; repeated while a key is held.</summary>
    public List<char> TypedText { get; } = [];

    /// <summary>Editing keys struck since the last frame, repeats included.</summary>
    public List<KeyCode> StruckKeys { get; } = [];

    public List<TouchPoint> Touches { get; } = [];

    /// <summary>The device's acceleration as a share of gravity; zero where it has no such sensor.</summary>
    public Vector3 Acceleration { get; set; }

    public void Clear()
    {
        MousePosition = default;
        Wheel = default;
        MouseButtons = 0;
        HeldKeys.Clear();
        TypedText.Clear();
        StruckKeys.Clear();
        Touches.Clear();
        Acceleration = default;
    }
}

/// <summary>One finger on the screen, in canvas units. A device that takes a touch away reports it once more as cancelled.</summary>
public readonly record struct TouchPoint(int Id, Vector2 Position, bool IsCancelled = false);
