namespace Desktop;

/// <summary>
/// Where the canvas lies in the window: as large as it fits, in the middle, with bars at two sides. Window pixels are
/// counted from the upper left, as the mouse is; canvas units from the lower left.
/// </summary>
internal readonly record struct Letterbox
{
    private const float ThinnestBar = 2f;

    public Letterbox(Vector2 window, Vector2 canvas)
    {
        Window = window;
        Canvas = canvas;
        float across = window.X / canvas.X;
        float down = window.Y / canvas.Y;
        PixelsPerUnit = Math.Max(0.01f, Math.Min(across, down));
        Vector2 bars = window - (canvas * PixelsPerUnit);
        if (Math.Max(bars.X, bars.Y) < ThinnestBar)
        {
            // A window of the canvas's shape but for a rounded pixel is filled.
            PixelsPerUnit = Math.Max(across, down);
        }
        Vector2 margin = (window - (canvas * PixelsPerUnit)) / 2f;
        // Whole pixels, so that what is drawn on the grid of the canvas stays crisp.
        Origin = new Vector2(MathF.Round(margin.X), MathF.Round(margin.Y));
    }

    public Vector2 Window { get; }

    public Vector2 Canvas { get; }

    public float PixelsPerUnit { get; }

    /// <summary>The width of the left and the lower bar, in pixels.</summary>
    public Vector2 Origin { get; }

    public Vector2 ToCanvas(Vector2 pixel) => new(
        (pixel.X - Origin.X) / PixelsPerUnit,
        (Window.Y - pixel.Y - Origin.Y) / PixelsPerUnit);

    public Vector2 ToWindow(Vector2 place) => new(
        Origin.X + (place.X * PixelsPerUnit),
        Window.Y - Origin.Y - (place.Y * PixelsPerUnit));
}
