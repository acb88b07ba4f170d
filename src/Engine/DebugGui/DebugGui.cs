namespace Engine;

/// <summary>
/// Immediate-mode overlays for developers. Draw them every frame in a component's OnDebugGui. Positions are in points (pixels of an
/// ordinary monitor) from the upper left corner, so that texts stay readable at any size of the game's canvas. A window or row ends
/// with its using block. Labels and fields are placed one below the other, except in a row.
/// </summary>
/// <example><code>
/// using (DebugGui.Window("Sound", ref rect))
/// {
///     volume = DebugGui.Slider("Volume", volume, 0f, 1f);
///     if (DebugGui.Button("Test")) { ... }
/// }
/// </code></example>
public static class DebugGui
{
    /// <summary>The size of the overlay area in points.</summary>
    public static Vector2 Size => Gui.Size;

    /// <summary>The height of a label or button, including the gap below it.</summary>
    public static float RowHeight => Gui.RowHeight;

    /// <summary>The colour of all texts that are drawn after it is set.</summary>
    public static Color Color
    {
        get => Gui.Color;
        set => Gui.Color = value;
    }

    private static IDebugGui Gui => Runtime.Current.DebugGui;

    /// <summary>Begins a window that the user can drag and resize. The rectangle is where it first opens, and is updated when the user changes it.</summary>
    public static Block Window(string title, ref Rect rect)
    {
        Gui.BeginWindow(title, ref rect);
        return new Block(Gui);
    }

    /// <summary>Begins a fixed area without a frame.</summary>
    public static Block Area(Rect rect)
    {
        Gui.BeginArea(rect);
        return new Block(Gui);
    }

    /// <summary>Begins a row: its contents are placed side by side.</summary>
    public static Block Row()
    {
        Gui.BeginRow();
        return new Block(Gui);
    }

    /// <summary>
    /// Begins a scrollable area, by default as high as the free space. Returns its scroll position, so that long lists can skip the
    /// rows that aren't visible.
    /// </summary>
    public static Block Scroll(out Vector2 position, float height = 0f)
    {
        position = Gui.BeginScroll(height);
        return new Block(Gui);
    }

    /// <summary>Adds a gap: horizontal in a row, otherwise vertical.</summary>
    public static void Space(float size) => Gui.Space(size);

    public static void Label(string text, float width = 0f, bool isRightAligned = false) => Gui.Label(text, width, isRightAligned);

    /// <summary>Draws a label at a given position.</summary>
    public static void Label(Rect rect, string text)
    {
        using (Area(rect))
        {
            Label(text);
        }
    }

    /// <summary>Draws a button; returns true when it was pressed.</summary>
    public static bool Button(string text, float width = 0f) => Gui.Button(text, new Vector2(width, 0f));

    /// <summary>Draws a button at a given position; returns true when it was pressed.</summary>
    public static bool Button(Rect rect, string text)
    {
        using (Area(rect))
        {
            return Gui.Button(text, rect.Size);
        }
    }

    /// <summary>Draws a checkbox; returns its new state.</summary>
    public static bool Toggle(string text, bool value) => Gui.Toggle(text, value);

    /// <summary>Draws a text field; returns its new text.</summary>
    public static string TextField(string text, float width = 0f) => Gui.TextField(text, width);

    /// <summary>Draws a slider; returns its new value.</summary>
    public static float Slider(string text, float value, float min, float max) => Gui.Slider(text, value, min, max);

    /// <summary>A window, area or row that ends when this is disposed.</summary>
    public readonly ref struct Block(IDebugGui gui)
    {
        public void Dispose() => gui.End();
    }
}
