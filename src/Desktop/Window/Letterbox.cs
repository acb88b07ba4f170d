namespace Desktop;

/// <summary>
/// The position of the canvas in the window: as large as possible, centred, with bars at two sides. Window pixels are counted from
/// the upper left, like the mouse position; canvas units from the lower left.
/// </summary>
internal readonly record struct Letterbox
{
    private const float MinBarPixels = 2f;

    public Letterbox(Vector2 window, Vector2 canvas)
    {
        Window = window;
        Canvas = canvas;
        float scaleX = window.X / canvas.X;
        float scaleY = window.Y / canvas.Y;
        PixelsPerUnit = Math.Max(0.01f, Math.Min(scaleX, scaleY));
        Vector2 bars = window - (canvas * PixelsPerUnit);
        if (Math.Max(bars.X, bars.Y) < MinBarPixels)
        {
            // A window with the canvas's proportions, except for rounding, is filled without bars.
            PixelsPerUnit = Math.Max(scaleX, scaleY);
        }
        Vector2 margin = (window - (canvas * PixelsPerUnit)) / 2f;
        // Rounded to whole pixels, so that graphics on the canvas's grid stay sharp.
        Origin = new Vector2(MathF.Round(margin.X), MathF.Round(margin.Y));
    }

    public Vector2 Window { get; }

    public Vector2 Canvas { get; }

    public float PixelsPerUnit { get; }

    /// <summary>The width of the left bar and the height of the lower one, in pixels.</summary>
    public Vector2 Origin { get; }

    public Vector2 ToCanvas(Vector2 pixel) => new(
        (pixel.X - Origin.X) / PixelsPerUnit,
        (Window.Y - pixel.Y - Origin.Y) / PixelsPerUnit);

    public Vector2 ToWindow(Vector2 point) => new(
        Origin.X + (point.X * PixelsPerUnit),
        Window.Y - Origin.Y - (point.Y * PixelsPerUnit));
}
