namespace Engine;

/// <summary>
/// Immediate-mode overlays for developers, drawn anew every frame from a component's OnDebugGui. Places are in points (pixels
/// of an ordinary monitor) from the upper left, so that texts can be read whatever the size of the game's canvas. What is
/// begun ends with its using block; labels and fields stand one below the other unless they are in a row.
/// </summary>
/// <example><code>
/// using (DebugGui.Window("Sound", ref place))
/// {
///     volume = DebugGui.Slider("Volume", volume, 0f, 1f);
///     if (DebugGui.Button("Test")) { ... }
/// }
/// </code></example>
public static class DebugGui
{
    /// <summary>The size of the area for overlays.</summary>
    public static Vector2 Size => Gui.Size;

    /// <summary>The height of a label or button with the gap below it.</summary>
    public static float RowHeight => Gui.RowHeight;

    /// <summary>The colour of the texts that follow.</summary>
    public static Color Color
    {
        get => Gui.Color;
        set => Gui.Color = value;
    }

    private static IDebugGui Gui => Runtime.Current.DebugGui;

    /// <summary>A window that can be dragged and resized by the user; the place is where it first opens, and follows.</summary>
    public static Block Window(string title, ref Rect place)
    {
        Gui.BeginWindow(title, ref place);
        return new Block(Gui);
    }

    /// <summary>A fixed area without a frame.</summary>
    public static Block Area(Rect place)
    {
        Gui.BeginArea(place);
        return new Block(Gui);
    }

    /// <summary>Puts what follows side by side.</summary>
    public static Block Row()
    {
        Gui.BeginRow();
        return new Block(Gui);
    }

    /// <summary>An area that scrolls, by default as high as there is room. It tells how far it is scrolled, so that long lists can leave out what is not seen.</summary>
    public static Block Scroll(out Vector2 position, float height = 0f)
    {
        position = Gui.BeginScroll(height);
        return new Block(Gui);
    }

    /// <summary>Leaves a gap, across in a row and down elsewhere.</summary>
    public static void Space(float size) => Gui.Space(size);

    public static void Label(string text, float width = 0f, bool isRightAligned = false) => Gui.Label(text, width, isRightAligned);

    /// <summary>A label at a place of its own.</summary>
    public static void Label(Rect place, string text)
    {
        using (Area(place))
        {
            Label(text);
        }
    }

    /// <summary>True when the button was pressed.</summary>
    public static bool Button(string text, float width = 0f) => Gui.Button(text, new Vector2(width, 0f));

    /// <summary>A button at a place of its own.</summary>
    public static bool Button(Rect place, string text)
    {
        using (Area(place))
        {
            return Gui.Button(text, place.Size);
        }
    }

    /// <summary>A box to tick; returns its new state.</summary>
    public static bool Toggle(string text, bool value) => Gui.Toggle(text, value);

    /// <summary>A field to type in; returns its new text.</summary>
    public static string TextField(string text, float width = 0f) => Gui.TextField(text, width);

    /// <summary>A bar to drag; returns its new value.</summary>
    public static float Slider(string text, float value, float min, float max) => Gui.Slider(text, value, min, max);

    /// <summary>Something that was begun; it ends when this is disposed of.</summary>
    public readonly ref struct Block(IDebugGui gui)
    {
        public void Dispose() => gui.End();
    }
}
