namespace Engine;

/// <summary>Draws the developer overlays and returns the user's input. Components use it through <see cref="DebugGui"/>.</summary>
public interface IDebugGui
{
    /// <summary>The size of the overlay area in points.</summary>
    Vector2 Size { get; }

    float RowHeight { get; }

    /// <summary>The colour of all texts that are drawn after it is set.</summary>
    Color Color { get; set; }

    /// <summary>Begins a window that the user can drag and resize; the rectangle is updated when the user changes it.</summary>
    void BeginWindow(string title, ref Rect rect);

    /// <summary>Begins a fixed area without a frame. It blocks the pointer only where it has contents.</summary>
    void BeginArea(Rect rect);

    /// <summary>Begins a scrollable area; returns its scroll position.</summary>
    Vector2 BeginScroll(float height);

    /// <summary>Begins a row: its contents are placed side by side.</summary>
    void BeginRow();

    /// <summary>Ends the window, area or row that was begun last.</summary>
    void End();

    void Space(float size);

    void Label(string text, float width, bool isRightAligned);

    /// <summary>Draws a button; returns true when it was pressed. A width or height of 0 fits the text.</summary>
    bool Button(string text, Vector2 size);

    bool Toggle(string text, bool value);

    string TextField(string text, float width);

    float Slider(string text, float value, float min, float max);
}
