namespace Engine;

/// <summary>
/// The state of the input devices at the beginning of a frame. "Pressed" and "released" mean since the last frame. A finger on the
/// screen also moves the mouse and holds its primary button, as long as no mouse button is held.
/// </summary>
public sealed partial class InputState
{
    private readonly FingerSet fingers = new();
    private readonly AxisSet axes = new();
    private Vector2 lastDevicePosition;
    private Vector2? touchPosition;
    private int resetFrame = -1;

    /// <summary>The newest reading; positions are canvas units from the lower left.</summary>
    public InputSample Current { get; private set; } = new();

    public InputSample Previous { get; private set; } = new();

    public Vector2 MousePosition => Current.MousePosition;

    /// <summary>The mouse's movement since the last frame.</summary>
    public Vector2 MouseDelta => Current.MousePosition - Previous.MousePosition;

    public Vector2 Wheel => IsReset ? default : Current.Wheel;

    /// <summary>The fingers on the screen and those lifted since the last frame, in the order in which they touched it.</summary>
    public IReadOnlyList<Finger> Fingers => fingers.All;

    /// <summary>What was typed since the last frame.</summary>
    public string TypedText => Current.TypedText.Count == 0 || IsReset ? "" : string.Concat(Current.TypedText);

    /// <summary>The clipboard that input fields use; a window replaces it with the system's.</summary>
    public IClipboard Clipboard { get; set; } = new InMemoryClipboard();

    /// <summary>
    /// Returns the key that has a capital letter on the user's keyboard, for shortcuts. The names of the keys are those of an American
    /// keyboard; a window replaces this function with one that knows the user's.
    /// </summary>
    public Func<char, KeyCode> FindLetterKey { get; set; } = static letter => KeyCode.A + (letter - 'A');

    /// <summary>Whether any key or mouse button is held.</summary>
    public bool IsAnyHeld => !IsReset && (Current.HeldKeys.Count > 0 || Current.MouseButtons != 0);

    /// <summary>Whether any key or mouse button went down since the last frame.</summary>
    public bool WasAnyPressed => !IsReset && ((Current.MouseButtons & ~Previous.MouseButtons) != 0 || !Current.HeldKeys.IsSubsetOf(Previous.HeldKeys));

    /// <summary>Whether the mouse position comes from a finger instead of the mouse.</summary>
    internal bool IsMouseFromTouch => touchPosition is not null;

    private bool IsReset => resetFrame == Runtime.Current.Time.FrameNumber;

    public bool IsHeld(KeyCode key) => !IsReset && Current.HeldKeys.Contains(key);

    public bool WasPressed(KeyCode key) => IsHeld(key) && !Previous.HeldKeys.Contains(key);

    public bool WasReleased(KeyCode key) => !IsReset && !Current.HeldKeys.Contains(key) && Previous.HeldKeys.Contains(key);

    /// <summary>Whether a mouse button is held: 0 is the primary, 1 the secondary, 2 the middle one.</summary>
    public bool IsButtonHeld(int button) => !IsReset && HasButton(Current, button);

    public bool WasButtonPressed(int button) => IsButtonHeld(button) && !HasButton(Previous, button);

    public bool WasButtonReleased(int button) => !IsReset && !HasButton(Current, button) && HasButton(Previous, button);

    /// <summary>
    /// Makes all keys, buttons and axes read as released for the rest of this frame. If they are still held in the next frame, they
    /// don't count as pressed again.
    /// </summary>
    public void Reset() => resetFrame = Runtime.Current.Time.FrameNumber;

    internal void Sample(IInputDevices devices)
    {
        (Previous, Current) = (Current, Previous);
        Current.Clear();
        devices.Read(Current);
        fingers.Update(Current.Touches, Runtime.Current.Time.UnscaledNow);
        ApplyTouchToMouse();
    }

    private static bool HasButton(InputSample sample, int button) => (sample.MouseButtons & (1 << button)) != 0;

    private void ApplyTouchToMouse()
    {
        Vector2 devicePosition = Current.MousePosition;
        if (Current.Touches.Count > 0 && Current.MouseButtons == 0)
        {
            touchPosition = Current.Touches[0].Position;
            Current.MouseButtons = Current.Touches[0].IsCancelled ? 0 : 1;
        }
        else if (devicePosition != lastDevicePosition || Current.MouseButtons != 0 || Current.Wheel != Vector2.Zero)
        {
            touchPosition = null;
        }
        lastDevicePosition = devicePosition;
        // The mouse position stays where the last finger left it until the mouse itself is used.
        Current.MousePosition = touchPosition ?? devicePosition;
    }
}
