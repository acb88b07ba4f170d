using Raylib_cs;

namespace Desktop;

/// <summary>The system's clipboard.</summary>
internal sealed class WindowClipboard : IClipboard
{
    public string Text
    {
        // The library returns null if the clipboard is empty or contains a picture.
        get => Raylib.GetClipboardText_() ?? "";
        set => Raylib.SetClipboardText(value);
    }
}
