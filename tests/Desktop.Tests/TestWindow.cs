namespace Desktop.Tests;

/// <summary>
/// A real window with a display that draws into it. Each test opens its own, because the graphics card can only be used from the
/// thread that opened the window.
/// </summary>
internal sealed class TestWindow : IDisposable
{
    public static readonly Vector2 Canvas = new(400f, 600f);

    private Screenshot? picture;

    public TestWindow(int width = 200, int height = 300)
    {
        Assert.SkipWhen(
            OperatingSystem.IsLinux() && string.IsNullOrEmpty(Environment.GetEnvironmentVariable("DISPLAY")),
            "There is no display; ./test brings a virtual one.");
        Window = new GameWindow("Quillhaven test", Canvas, new Vector2(width, height));
        Window.UncapFrameRate();
        Display = new WindowDisplay(Window) { FrameDrawn = () => picture = Screenshot.Take() };
    }

    public GameWindow Window { get; }

    public WindowDisplay Display { get; }

    /// <summary>Draws a frame and keeps a screenshot of it.</summary>
    public void Draw(Action<DrawFrame> fill)
    {
        Window.Refresh();
        DrawFrame frame = Display.BeginFrame();
        fill(frame);
        Display.Show(frame);
        Display.EndFrame();
    }

    /// <summary>The frame that was drawn last.</summary>
    public Texture Picture => new(picture!.Width, picture.Height, picture.Pixels);

    /// <summary>Returns the colour of a pixel, counted from the upper left, as "RRGGBB".</summary>
    public string At(int x, int y) => Convert.ToHexString(picture!.Pixels, ((y * picture.Width) + x) * 4, 3);

    public void Dispose() => Window.Dispose();
}
