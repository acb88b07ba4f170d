using Raylib_cs;

namespace Desktop;

/// <summary>Reads the mouse and the keyboard of the window, including very short presses. On a touch screen the system reports a finger as the mouse.</summary>
internal sealed class WindowInput(GameWindow window, OverlayInput overlays) : IInputDevices, IDisposable
{
    private static readonly MouseButton[] Buttons = [MouseButton.Left, MouseButton.Right, MouseButton.Middle];

    private readonly PressCounter? counter = PressCounter.Open();
    private readonly ButtonTracker[] buttonTrackers = new ButtonTracker[Buttons.Length];
    private readonly MouseTouchSimulator touchSimulator = new();
    private readonly List<char> nextFieldText = [];

    public void Read(InputSample sample)
    {
        sample.TypedText.AddRange(nextFieldText);
        nextFieldText.Clear();
        Span<int> presses = stackalloc int[Buttons.Length];
        counter?.ReadPresses(presses);
        Collect(sample);
        if (presses.ContainsAnyExcept(0))
        {
            // The window may not know yet where the mouse was pressed.
            Raylib.PollInputEvents();
            Collect(sample);
        }
        sample.MousePosition = window.Letterbox.ToCanvas(window.MousePixel);
        for (int i = 0; i < Buttons.Length; i++)
        {
            // Presses in other windows are ignored.
            int ownPresses = Raylib.IsCursorOnScreen() ? presses[i] : 0;
            sample.MouseButtons |= buttonTrackers[i].Update(Raylib.IsMouseButtonDown(Buttons[i]), ownPresses) ? 1 << i : 0;
        }
        overlays.Process(sample);
        touchSimulator.Process(sample);
    }

    public void Dispose() => counter?.Dispose();

    /// <summary>Reads the input that the window has received since the last call.</summary>
    private void Collect(InputSample sample)
    {
        sample.Wheel += Raylib.GetMouseWheelMoveV();
        ReadKeys(sample);
    }

    /// <summary>
    /// Reads the keys and the typed text. What was typed after Tab or Enter belongs to the next field, so it waits for the next reading.
    /// The window library reports keys and letters apart, so the letters after such a key are counted by their keys.
    /// </summary>
    private void ReadKeys(InputSample sample)
    {
        foreach ((KeyboardKey key, KeyCode code) in KeyMap.All)
        {
            if (Raylib.IsKeyDown(key))
            {
                sample.HeldKeys.Add(code);
                if (Raylib.IsKeyPressedRepeat(key))
                {
                    sample.PressedKeys.Add(code);
                }
            }
        }
        bool isFieldOver = nextFieldText.Count > 0;
        int nextFieldLetters = 0;
        // A key that was pressed and released between two frames is only in this queue; it counts as held for one frame.
        for (int key = Raylib.GetKeyPressed(); key != 0; key = Raylib.GetKeyPressed())
        {
            nextFieldLetters += isFieldOver && IsLetterKey((KeyboardKey)key) ? 1 : 0;
            if (KeyMap.GetCode((KeyboardKey)key) is var code and not KeyCode.None)
            {
                sample.HeldKeys.Add(code);
                sample.PressedKeys.Add(code);
                isFieldOver |= code is KeyCode.Tab or KeyCode.Enter or KeyCode.KeypadEnter;
            }
        }
        for (int character = Raylib.GetCharPressed(); character != 0; character = Raylib.GetCharPressed())
        {
            if (System.Text.Rune.TryCreate(character, out System.Text.Rune rune))
            {
                sample.TypedText.AddRange(rune.ToString());
            }
        }
        if (nextFieldLetters > 0)
        {
            int end = Math.Max(sample.TypedText.Count - nextFieldLetters, 0);
            nextFieldText.AddRange(sample.TypedText[end..]);
            sample.TypedText.RemoveRange(end, sample.TypedText.Count - end);
        }
    }

    /// <summary>Whether a key types a character: a letter, digit, punctuation mark or space.</summary>
    private static bool IsLetterKey(KeyboardKey key) =>
        key < KeyboardKey.Escape || (key is >= KeyboardKey.Kp0 and <= KeyboardKey.KpEqual && key != KeyboardKey.KpEnter);
}
