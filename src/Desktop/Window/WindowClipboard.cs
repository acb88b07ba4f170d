using Raylib_cs;

namespace Desktop;

/// <summary>The system's clipboard.</summary>
internal sealed class WindowClipboard : IClipboard
{
    public string Text
    {
        // None when the clipboard is empty or holds a picture.
        get => Raylib.GetClipboardText_() ?? "";
        set => Raylib.SetClipboardText(value);
    }
}
