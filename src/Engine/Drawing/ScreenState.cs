namespace Engine;

/// <summary>The screen as the game sees it, in canvas units, which don't depend on the window's size.</summary>
public sealed class ScreenState(Vector2 size)
{
    /// <summary>Raised when the size or the safe area has changed.</summary>
    public event Action? Changed;

    public Vector2 Size { get; private set; } = size;

    public float Width => Size.X;

    public float Height => Size.Y;

    /// <summary>Canvas units per inch, as on a hand-held device with this canvas size.</summary>
    public float Dpi { get; set; } = 400f;

    /// <summary>The part of the screen that no camera cut-out or rounded corner covers.</summary>
    public Rect SafeArea { get; private set; } = new(0f, 0f, size.X, size.Y);

    /// <summary>Whether the window fills the whole monitor; the window follows changes.</summary>
    public bool IsFullScreen { get; set; }

    /// <summary>The window's size in pixels; set it to resize the window. Zero if there is no window.</summary>
    public Vector2 WindowSize { get; set; }

    /// <summary>Whether the system's mouse pointer is shown over the window.</summary>
    public bool IsCursorVisible { get; set; } = true;

    public void Resize(Vector2 newSize, Rect? safeArea = null)
    {
        Size = newSize;
        SafeArea = safeArea ?? new Rect(0f, 0f, newSize.X, newSize.Y);
        Changed?.Invoke();
    }
}
