using Raylib_cs;

namespace Desktop;

/// <summary>
/// Mouse and keyboard of the window, with every press however short. Where the screen can be touched, the system reports a finger as the mouse.
/// </summary>
internal sealed class WindowInput(GameWindow window, OverlayInput overlays) : IInputDevices, IDisposable
{
    private static readonly MouseButton[] Buttons = [MouseButton.Left, MouseButton.Right, MouseButton.Middle];

    private readonly PressCounter? counter = PressCounter.Open();
    private readonly ButtonMemory[] memories = new ButtonMemory[Buttons.Length];
    private readonly MouseFingers fingers = new();

    public void Read(InputSample sample)
    {
        Span<int> presses = stackalloc int[Buttons.Length];
        counter?.Take(presses);
        Collect(sample);
        if (presses.ContainsAnyExcept(0))
        {
            // The window may not have heard yet where the mouse was pressed.
            Raylib.PollInputEvents();
            Collect(sample);
        }
        sample.MousePosition = window.Letterbox.ToCanvas(window.MousePixel);
        for (int i = 0; i < Buttons.Length; i++)
        {
            // What is pressed in other windows is none of the game's business.
            int own = Raylib.IsCursorOnScreen() ? presses[i] : 0;
            sample.MouseButtons |= memories[i].Follow(Raylib.IsMouseButtonDown(Buttons[i]), own) ? 1 << i : 0;
        }
        overlays.Take(sample);
        fingers.Take(sample);
    }

    public void Dispose() => counter?.Dispose();

    /// <summary>Takes over what the window heard since it was last asked.</summary>
    private static void Collect(InputSample sample)
    {
        sample.Wheel += Raylib.GetMouseWheelMoveV();
        ReadKeys(sample);
    }

    private static void ReadKeys(InputSample sample)
    {
        foreach ((KeyboardKey key, KeyCode code) in KeyMap.All)
        {
            if (Raylib.IsKeyDown(key))
            {
                sample.HeldKeys.Add(code);
                if (Raylib.IsKeyPressedRepeat(key))
                {
                    sample.StruckKeys.Add(code);
                }
            }
        }
        // A key that went down and up between two frames is only in this queue; it counts as held for one frame.
        for (int key = Raylib.GetKeyPressed(); key != 0; key = Raylib.GetKeyPressed())
        {
            if (KeyMap.CodeOf((KeyboardKey)key) is var code and not KeyCode.None)
            {
                sample.HeldKeys.Add(code);
                sample.StruckKeys.Add(code);
            }
        }
        for (int character = Raylib.GetCharPressed(); character != 0; character = Raylib.GetCharPressed())
        {
            if (System.Text.Rune.TryCreate(character, out System.Text.Rune rune))
            {
                sample.TypedText.AddRange(rune.ToString());
            }
        }
    }
}
