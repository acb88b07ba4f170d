using Raylib_cs;

namespace Desktop;

/// <summary>
/// Mouse and keyboard of the window. Where the screen can be touched, the system reports a finger as the mouse.
/// </summary>
internal sealed class WindowInput(GameWindow window, OverlayInput overlays) : IInputDevices
{
    private static readonly MouseButton[] Buttons = [MouseButton.Left, MouseButton.Right, MouseButton.Middle];

    public void Read(InputSample sample)
    {
        sample.MousePosition = window.Letterbox.ToCanvas(Raylib.GetMousePosition());
        ReadMouse(sample);
        ReadKeys(sample);
        overlays.Take(sample);
    }

    private static void ReadMouse(InputSample sample)
    {
        sample.Wheel = Raylib.GetMouseWheelMoveV();
        for (int i = 0; i < Buttons.Length; i++)
        {
            sample.MouseButtons |= Raylib.IsMouseButtonDown(Buttons[i]) ? 1 << i : 0;
        }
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
