using Raylib_cs;

namespace Desktop;

/// <summary>Reads the buttons and the position of the mouse, including presses that were shorter than a frame.</summary>
internal sealed class WindowMouse(GameWindow window) : IDisposable
{
    // Indices of the wheel's notches, which follow those of the buttons.
    private const int WheelUp = 3;
    private const int WheelDown = 4;
    private const int WheelLeft = 5;
    private const int WheelRight = 6;

    private static readonly MouseButton[] Buttons = [MouseButton.Left, MouseButton.Right, MouseButton.Middle];

    /// <summary>Reported while the mouse is outside the window or on a bar, so that the game's arrow doesn't stay at the edge.</summary>
    private static readonly Vector2 Outside = new(-10000f);

    private readonly PressCounter? counter = PressCounter.Open();
    private readonly ButtonTracker[] trackers = new ButtonTracker[Buttons.Length];

    /// <summary>How often each button was pressed and the wheel was turned since the last report, anywhere on the screen.</summary>
    private readonly int[] presses = new int[WheelRight + 1];

    /// <summary>Presses and releases of the primary button that were not reported yet.</summary>
    private readonly Queue<ButtonChange> primaryChanges = new();

    /// <summary>The buttons that were reported as pressed in the last frame.</summary>
    private int lastButtons;

    /// <summary>Whether the window has noticed the mouse. On macOS it doesn't notice a mouse that was inside from the start.</summary>
    private bool hasEntered;

    /// <summary>Counts the presses since the last call, and returns whether there were any.</summary>
    public bool CountPresses()
    {
        counter?.ReadPresses(presses, primaryChanges);
        return presses.AsSpan().ContainsAnyExcept(0);
    }

    /// <summary>Writes the buttons and the position into the sample.</summary>
    public void Report(InputSample sample)
    {
        for (int i = 0; i < Buttons.Length; i++)
        {
            // Presses in other windows are ignored.
            int ownPresses = Raylib.IsCursorOnScreen() ? presses[i] : 0;
            sample.MouseButtons |= trackers[i].Update(Raylib.IsMouseButtonDown(Buttons[i]), ownPresses) ? 1 << i : 0;
        }
        // Only the window library knows whether the wheel was turned in this window, but it reports only the last notch of a frame.
        if (sample.Wheel != Vector2.Zero && presses.AsSpan(WheelUp).ContainsAnyExcept(0))
        {
            sample.Wheel = new Vector2(presses[WheelRight] - presses[WheelLeft], presses[WheelUp] - presses[WheelDown]);
        }
        hasEntered |= Raylib.IsCursorOnScreen();
        // Until the mouse has moved inside the window, its position is zero.
        bool isInside = hasEntered ? Raylib.IsCursorOnScreen() : Raylib.GetMousePosition() != Vector2.Zero;
        // The mouse may have left before the end of a click or drag is reported, which still needs its position.
        bool isNeeded = (sample.MouseButtons | lastButtons) != 0;
        Vector2 pixel = FindPixel(sample.MouseButtons);
        sample.MousePosition = (isInside && !window.IsMouseOnBar) || isNeeded ? window.Letterbox.ToCanvas(pixel) : Outside;
        lastButtons = sample.MouseButtons;
    }

    public void Dispose() => counter?.Dispose();

    /// <summary>
    /// Returns the mouse position in pixels. When the primary button goes down or up, this is where that happened: during a long frame
    /// the mouse may have moved on to another button of the game.
    /// </summary>
    private Vector2 FindPixel(int buttons)
    {
        bool isPressed = (buttons & 1) != 0;
        if (isPressed != ((lastButtons & 1) != 0))
        {
            while (primaryChanges.TryDequeue(out ButtonChange change))
            {
                if (change.IsPress == isPressed)
                {
                    return change.Position - Raylib.GetWindowPosition();
                }
            }
        }
        else if (!isPressed)
        {
            // These happened in other windows.
            primaryChanges.Clear();
        }
        return window.MousePixel;
    }
}
