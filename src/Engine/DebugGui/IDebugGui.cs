namespace Engine;

/// <summary>Draws the developer overlays and answers what the user did with them. Components use it through <see cref="DebugGui"/>.</summary>
public interface IDebugGui
{
    /// <summary>The size of the area for overlays in points.</summary>
    Vector2 Size { get; }

    float RowHeight { get; }

    /// <summary>The colour of texts.</summary>
    Color Color { get; set; }

    /// <summary>Begins a window that can be dragged and resized; its place follows.</summary>
    void BeginWindow(string title, ref Rect place);

    /// <summary>Begins a fixed area without a frame. It catches the pointer only where its contents are.</summary>
    void BeginArea(Rect place);

    /// <summary>Begins an area that scrolls, and tells how far it is scrolled.</summary>
    Vector2 BeginScroll(float height);

    /// <summary>Begins a row: what follows stands side by side.</summary>
    void BeginRow();

    /// <summary>Ends what was begun last.</summary>
    void End();

    void Space(float size);

    void Label(string text, float width, bool isRightAligned);

    /// <summary>A size of 0 is what the text needs.</summary>
    bool Button(string text, Vector2 size);

    bool Toggle(string text, bool value);

    string TextField(string text, float width);

    float Slider(string text, float value, float min, float max);
}
