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

    public void Clear()
    {
        MousePosition = default;
        Wheel = default;
        MouseButtons = 0;
        HeldKeys.Clear();
        TypedText.Clear();
        StruckKeys.Clear();
        Touches.Clear();
    }
}

/// <summary>One finger on the screen, in canvas units.</summary>
public readonly record struct TouchPoint(int Id, Vector2 Position);
