/*
 * Translates Raylib's keys into the engine's codes through one dictionary, which is filled when
 * the class is initialised and not changed afterwards. WindowInput goes through All to ask which
 * keys are held, and calls GetCode for single keys from the queue of presses. Both draw on the
 * same table, so a key added in CreateCodes reaches both.
 */
using System.Linq;
using Raylib_cs;

namespace Desktop;

/// <summary>Maps the window library's keys to those of the engine.</summary>
internal static class KeyMap
{
    private static readonly Dictionary<KeyboardKey, KeyCode> Codes = CreateCodes();

    /// <summary>
    /// Must stay below Codes: static initialisers run in the order of the text, and Codes would
    /// still be null here.
    /// </summary>
    public static (KeyboardKey Key, KeyCode Code)[] All { get; } = [.. Codes.Select(static pair => (pair.Key, pair.Value))];

    /// <summary>
    /// A key without an entry gives the enum's zero value instead of an exception.
    /// </summary>
    public static KeyCode GetCode(KeyboardKey key) => Codes.GetValueOrDefault(key);

    private static Dictionary<KeyboardKey, KeyCode> CreateCodes()
    {
        var codes = new Dictionary<KeyboardKey, KeyCode>
        {
            [KeyboardKey.Space] = KeyCode.Space, [KeyboardKey.Enter] = KeyCode.Enter, [KeyboardKey.Escape] = KeyCode.Escape,
            [KeyboardKey.Backspace] = KeyCode.Backspace, [KeyboardKey.Tab] = KeyCode.Tab, [KeyboardKey.Delete] = KeyCode.Delete,
            [KeyboardKey.Insert] = KeyCode.Insert, [KeyboardKey.Home] = KeyCode.Home, [KeyboardKey.End] = KeyCode.End,
            [KeyboardKey.PageUp] = KeyCode.PageUp, [KeyboardKey.PageDown] = KeyCode.PageDown,
            [KeyboardKey.Left] = KeyCode.Left, [KeyboardKey.Right] = KeyCode.Right, [KeyboardKey.Up] = KeyCode.Up, [KeyboardKey.Down] = KeyCode.Down,
            [KeyboardKey.LeftShift] = KeyCode.LeftShift, [KeyboardKey.RightShift] = KeyCode.RightShift,
            [KeyboardKey.LeftControl] = KeyCode.LeftControl, [KeyboardKey.RightControl] = KeyCode.RightControl,
            [KeyboardKey.LeftAlt] = KeyCode.LeftAlt, [KeyboardKey.RightAlt] = KeyCode.RightAlt,
            [KeyboardKey.Grave] = KeyCode.Backquote, [KeyboardKey.Minus] = KeyCode.Minus, [KeyboardKey.Equal] = KeyCode.Equals,
            [KeyboardKey.Comma] = KeyCode.Comma, [KeyboardKey.Period] = KeyCode.Period, [KeyboardKey.Slash] = KeyCode.Slash,
            [KeyboardKey.Semicolon] = KeyCode.Semicolon, [KeyboardKey.Apostrophe] = KeyCode.Quote,
            [KeyboardKey.LeftBracket] = KeyCode.LeftBracket, [KeyboardKey.RightBracket] = KeyCode.RightBracket, [KeyboardKey.Backslash] = KeyCode.Backslash,
            [KeyboardKey.KpEnter] = KeyCode.KeypadEnter, [KeyboardKey.KpAdd] = KeyCode.KeypadPlus, [KeyboardKey.KpSubtract] = KeyCode.KeypadMinus,
            [KeyboardKey.KpMultiply] = KeyCode.KeypadMultiply, [KeyboardKey.KpDivide] = KeyCode.KeypadDivide, [KeyboardKey.KpDecimal] = KeyCode.KeypadPeriod,
        };
        // Control keeps its own entry, so here two keys share one code, and All contains that code
        // twice.
        if (OperatingSystem.IsMacOS())
        {
            // On Macs the Command key is used like Ctrl elsewhere: to copy, paste and select all.
            codes[KeyboardKey.LeftSuper] = KeyCode.LeftControl;
            codes[KeyboardKey.RightSuper] = KeyCode.RightControl;
        }
        AddKeyRange(codes, KeyboardKey.A, KeyCode.A, 26);
        AddKeyRange(codes, KeyboardKey.Zero, KeyCode.Digit0, 10);
        AddKeyRange(codes, KeyboardKey.F1, KeyCode.F1, 12);
        // Ends at Kp9. An eleventh key would be KpDecimal, which already has an entry, so Add
        // would throw.
        AddKeyRange(codes, KeyboardKey.Kp0, KeyCode.Keypad0, 10);
        return codes;
    }

    /// <summary>
    /// Pairs keys and codes by their distance from the first, so both enums must number the range
    /// consecutively: with A and A, i = 2 maps C to C.
    /// </summary>
    private static void AddKeyRange(Dictionary<KeyboardKey, KeyCode> codes, KeyboardKey key, KeyCode code, int count)
    {
        for (int i = 0; i < count; i++)
        {
            codes.Add(key + i, code + i);
        }
    }
}
