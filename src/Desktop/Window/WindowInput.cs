using System.Text;
using Raylib_cs;

namespace Desktop;

/// <summary>Reads the mouse and the keyboard of the window, including very short presses. On a touch screen the system reports a finger as the mouse.</summary>
internal sealed class WindowInput(GameWindow window, OverlayInput overlays) : IInputDevices, IDisposable
{
    private readonly WindowMouse mouse = new(window);
    private readonly MouseTouchSimulator touchSimulator = new();

    /// <summary>Keys that were pressed, and letters that were typed, but that no reading has reported yet.</summary>
    private readonly List<KeyboardKey> keys = [];
    private readonly List<Rune> letters = [];

    /// <summary>Whether the last reading ended with Tab or Enter.</summary>
    private bool isFieldOver;

    public void Read(InputSample sample)
    {
        Collect(sample);
        if (mouse.CountPresses())
        {
            // The window may not know yet where the mouse was pressed.
            window.PollEvents();
            Collect(sample);
        }
        ReportKeys(sample);
        mouse.Report(sample);
        overlays.Process(sample);
        touchSimulator.Process(sample);
    }

    public void Dispose() => mouse.Dispose();

    /// <summary>Reads the input that the window has received since the last call.</summary>
    private void Collect(InputSample sample)
    {
        // The window library counts to the left.
        sample.Wheel += Raylib.GetMouseWheelMoveV() * new Vector2(-1f, 1f);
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
        for (int key = Raylib.GetKeyPressed(); key != 0; key = Raylib.GetKeyPressed())
        {
            keys.Add((KeyboardKey)key);
        }
        for (int character = Raylib.GetCharPressed(); character != 0; character = Raylib.GetCharPressed())
        {
            if (Rune.TryCreate(character, out Rune letter))
            {
                letters.Add(letter);
            }
        }
    }

    /// <summary>
    /// Reports the pressed keys and the typed text up to the first Tab or Enter. The rest belongs to the next field, so it waits. The
    /// reading after such a key reports no keys, so that the same key can be pressed again.
    /// </summary>
    private void ReportKeys(InputSample sample)
    {
        int end = isFieldOver ? -1 : keys.FindIndex(EndsField);
        int count = isFieldOver ? 0 : end < 0 ? keys.Count : end + 1;
        isFieldOver = end >= 0;
        int waitingLetters = 0;
        for (int i = count; i < keys.Count; i++)
        {
            sample.HeldKeys.Remove(KeyMap.GetCode(keys[i]));
            waitingLetters += IsLetterKey(keys[i]) ? 1 : 0;
        }
        for (int i = 0; i < count; i++)
        {
            if (KeyMap.GetCode(keys[i]) is var code and not KeyCode.None)
            {
                sample.PressedKeys.Add(code);
                // A key that was already released counts as held for one frame, but Shift for a capital letter doesn't count for Tab.
                if (!isFieldOver || i >= end - 1 || code is not (KeyCode.LeftShift or KeyCode.RightShift))
                {
                    sample.HeldKeys.Add(code);
                }
            }
        }
        keys.RemoveRange(0, count);
        // The window library reports keys and letters apart, so the letters that wait are counted by their keys.
        int letterCount = Math.Max(0, letters.Count - waitingLetters);
        for (int i = 0; i < letterCount; i++)
        {
            sample.TypedText.AddRange(letters[i].ToString());
        }
        letters.RemoveRange(0, letterCount);
    }

    private static bool EndsField(KeyboardKey key) => key is KeyboardKey.Tab or KeyboardKey.Enter or KeyboardKey.KpEnter;

    /// <summary>Whether a key types a character: a letter, digit, punctuation mark or space.</summary>
    private static bool IsLetterKey(KeyboardKey key) =>
        key < KeyboardKey.Escape || (key is >= KeyboardKey.Kp0 and <= KeyboardKey.KpEqual && key != KeyboardKey.KpEnter);
}
