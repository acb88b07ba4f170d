using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>Finds letters on the user's keyboard, for example the A of a French one, where Americans have the Q.</summary>
internal static partial class LetterKeys
{
    private const uint CoreKeyboard = 0x100;

    /// <summary>The key codes of X11 are the scan codes plus this number.</summary>
    private const int KeyCodeOffset = 8;

    private const uint ScanCodeToKey = 1;

    /// <summary>The rows of an American keyboard, each with the scan code of its first key. Dvorak keyboards have the V on the full stop.</summary>
    private static readonly (string Letters, int FirstScanCode)[] Rows = [("QWERTYUIOP", 16), ("ASDFGHJKL", 30), ("ZXCVBNM,.", 44)];

    private static readonly Lazy<nint> Display = new(static () => XOpenDisplay(0));

    /// <summary>Returns the key with a capital letter from A to Z. Keyboards without Latin letters use the American positions.</summary>
    public static KeyCode Find(char letter)
    {
        KeyboardState state = default;
        if (OperatingSystem.IsLinux() && Display.Value != 0)
        {
            _ = XkbGetState(Display.Value, CoreKeyboard, out state);
        }
        foreach ((string letters, int firstScanCode) in Rows)
        {
            for (int i = 0; i < letters.Length; i++)
            {
                if (ReadLetter(firstScanCode + i, state.Layout) == letter)
                {
                    return letters[i] switch { ',' => KeyCode.Comma, '.' => KeyCode.Period, char key => KeyCode.A + (key - 'A') };
                }
            }
        }
        return KeyCode.A + (letter - 'A');
    }

    /// <summary>Returns the capital letter on a key, or another number if it has none. On macOS no letter is found.</summary>
    private static uint ReadLetter(int scanCode, int layout)
    {
        if (OperatingSystem.IsWindows())
        {
            return MapVirtualKey((uint)scanCode, ScanCodeToKey);
        }
        if (!OperatingSystem.IsLinux() || Display.Value == 0)
        {
            return 0;
        }
        nuint symbol = XkbKeycodeToKeysym(Display.Value, (byte)(scanCode + KeyCodeOffset), layout, 0);
        return symbol is >= 'a' and <= 'z' ? (uint)symbol - 'a' + 'A' : 0;
    }

    [LibraryImport("user32.dll", EntryPoint = "MapVirtualKeyW")]
    private static partial uint MapVirtualKey(uint code, uint kind);

    [LibraryImport("libX11.so.6")]
    private static partial nint XOpenDisplay(nint name);

    [LibraryImport("libX11.so.6")]
    private static partial int XkbGetState(nint display, uint device, out KeyboardState state);

    [LibraryImport("libX11.so.6")]
    private static partial nuint XkbKeycodeToKeysym(nint display, byte key, int layout, int level);

    /// <summary>Declares only the first field of the library's structure, but reserves memory for all of them.</summary>
    [StructLayout(LayoutKind.Sequential, Size = 32)]
    private struct KeyboardState
    {
        /// <summary>The index of the layout that the user has chosen.</summary>
        public byte Layout;
    }
}
