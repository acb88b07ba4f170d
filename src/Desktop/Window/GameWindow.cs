using System.IO;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Desktop;

/// <summary>The window on the user's screen. Only one can be open at a time.</summary>
internal sealed class GameWindow : IDisposable
{
    /// <summary>How much of the monitor's width or height a new window takes at most.</summary>
    private const float MonitorShare = 0.86f;

    /// <summary>The frame rate if the monitor doesn't report its own.</summary>
    private const int DefaultFramesPerSecond = 60;

    /// <summary>The sizes of window icons in pixels, largest first.</summary>
    private static readonly int[] IconSizes = [128, 64, 48, 32, 16];

    private readonly Vector2 canvas;
    private bool isFullScreen;
    private bool wasClosed;
    private Vector2 appliedSize;

    /// <summary>Opens the game's own window.</summary>
    public GameWindow(StartOptions options)
        : this("Quillhaven", options.Canvas, options.Window) => SetIcon(Path.Combine(ContentFolder.Find(), "builtin/pictures/WindowIcon.png"));

    /// <summary>Opens a window with the canvas's proportions, as large as fits the monitor, or with a given size in pixels.</summary>
    public GameWindow(string title, Vector2 canvas, Vector2? size = null)
    {
        this.canvas = canvas;
        InitLibrary();
        Raylib.SetConfigFlags(
            ConfigFlags.ResizableWindow | ConfigFlags.VSyncHint | ConfigFlags.HiddenWindow | ConfigFlags.AlwaysRunWindow | ConfigFlags.Msaa4xHint);
        Vector2 first = size ?? canvas / 2f;
        Raylib.InitWindow((int)first.X, (int)first.Y, title);
        Title = title;
        if (size is null)
        {
            FitToMonitor();
        }
        Raylib.ClearWindowState(ConfigFlags.HiddenWindow);
        Raylib.SetWindowMinSize(180, 180);
        Raylib.SetExitKey(KeyboardKey.Null);
        Raylib.SetTargetFPS(GetMaxRefreshRate());
        Refresh();
    }

    /// <summary>The position of the canvas in the window in this frame.</summary>
    public Letterbox Letterbox { get; private set; }

    /// <summary>The mouse position in pixels. Some Macs report it in points, each of which is several pixels.</summary>
    public Vector2 MousePixel =>
        Raylib.GetMousePosition() * Letterbox.Window / Vector2.Max(Vector2.One, new Vector2(Raylib.GetScreenWidth(), Raylib.GetScreenHeight()));

    public string Title
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                Raylib.SetWindowTitle(value);
            }
        }
    }

    public bool IsMinimized => Raylib.IsWindowMinimized();

    public bool IsFocused => Raylib.IsWindowFocused();

    public bool IsClosing => wasClosed || Raylib.WindowShouldClose();

    /// <summary>Whether the mouse is on a bar beside the canvas, where the game doesn't draw its own arrow.</summary>
    public bool IsMouseOnBar
    {
        get
        {
            Vector2 mouse = Letterbox.ToCanvas(MousePixel);
            // The tolerance of one unit is for rounding.
            return Vector2.DistanceSquared(mouse, Vector2.Clamp(mouse, Vector2.Zero, canvas)) > 1f;
        }
    }

    private static bool IsAnyButtonDown =>
        Raylib.IsMouseButtonDown(MouseButton.Left) || Raylib.IsMouseButtonDown(MouseButton.Right) || Raylib.IsMouseButtonDown(MouseButton.Middle);

    /// <summary>Removes the limit of the frame rate.</summary>
    public void UncapFrameRate()
    {
        Raylib.ClearWindowState(ConfigFlags.VSyncHint);
        Raylib.SetTargetFPS(0);
    }

    /// <summary>Receives the window's events, as the end of each frame also does.</summary>
    public void PollEvents()
    {
        Raylib.PollInputEvents();
        // The library reports that the window was closed only until it receives events again.
        wasClosed |= Raylib.WindowShouldClose();
    }

    /// <summary>Reads the window's present size; to be called between two frames.</summary>
    public void Refresh() => Letterbox = new Letterbox(new Vector2(Raylib.GetRenderWidth(), Raylib.GetRenderHeight()), canvas);

    /// <summary>Applies the game's settings to the window: full screen, size, and whether the system's cursor is visible.</summary>
    public void ApplySettings(ScreenState screen)
    {
        if (isFullScreen != screen.IsFullScreen)
        {
            isFullScreen = !isFullScreen;
            Raylib.ToggleBorderlessWindowed();
        }
        if (!isFullScreen && appliedSize != screen.WindowSize)
        {
            appliedSize = screen.WindowSize;
            Raylib.SetWindowSize((int)appliedSize.X, (int)appliedSize.Y);
        }
        bool isCursorVisible = screen.IsCursorVisible || IsMouseOnBar;
        // On X11, a change during a drag would end the window's grab of the mouse: it would miss a release outside the window.
        if (Raylib.IsCursorHidden() == isCursorVisible && !IsAnyButtonDown)
        {
            if (isCursorVisible)
            {
                Raylib.ShowCursor();
            }
            else
            {
                Raylib.HideCursor();
            }
        }
    }

    /// <summary>Brings the window to the front, and restores it if it is minimised.</summary>
    public void BringToFront()
    {
        if (Raylib.IsWindowMinimized())
        {
            Raylib.RestoreWindow();
        }
        Raylib.SetWindowFocused();
    }

    public void Dispose() => Raylib.CloseWindow();

    /// <summary>Makes the first call to the window library, which fails on unsupported computers.</summary>
    private static void InitLibrary()
    {
        try
        {
            WindowLog.Begin();
        }
        catch (DllNotFoundException)
        {
            throw new DesktopException($"""
                The game can't open a window on this kind of computer ({RuntimeInformation.RuntimeIdentifier}).
                It runs on Linux and Windows with an Intel or AMD processor, and on Macs.
                """);
        }
    }

    /// <summary>
    /// Returns the highest refresh rate of all monitors, as the limit of the frame rate. Usually the monitor itself sets the pace; a
    /// limit below its rate would make motion uneven.
    /// </summary>
    private static int GetMaxRefreshRate()
    {
        int maxRate = 0;
        for (int i = 0; i < Raylib.GetMonitorCount(); i++)
        {
            maxRate = Math.Max(maxRate, Raylib.GetMonitorRefreshRate(i));
        }
        return maxRate > 0 ? maxRate : DefaultFramesPerSecond;
    }

    /// <summary>Sets the window's icon from a square PNG file.</summary>
    private static unsafe void SetIcon(string file)
    {
        // The window library can't open every path on Windows.
        Image picture = Raylib.LoadImageFromMemory(".png", File.ReadAllBytes(file));
        Span<Image> icons = stackalloc Image[IconSizes.Length];
        for (int i = 0; i < icons.Length; i++)
        {
            icons[i] = Raylib.ImageCopy(picture);
            Raylib.ImageResize(ref icons[i], IconSizes[i], IconSizes[i]);
        }
        fixed (Image* first = icons)
        {
            Raylib.SetWindowIcons(first, icons.Length);
        }
        foreach (Image icon in icons)
        {
            Raylib.UnloadImage(icon);
        }
        Raylib.UnloadImage(picture);
    }

    private void FitToMonitor()
    {
        int monitor = Raylib.GetCurrentMonitor();
        Vector2 monitorSize = new(Raylib.GetMonitorWidth(monitor), Raylib.GetMonitorHeight(monitor));
        if (monitorSize.X <= 0f || monitorSize.Y <= 0f)
        {
            return;
        }
        Vector2 size = canvas * Math.Min(monitorSize.X * MonitorShare / canvas.X, monitorSize.Y * MonitorShare / canvas.Y);
        Raylib.SetWindowSize((int)size.X, (int)size.Y);
        Vector2 corner = Raylib.GetMonitorPosition(monitor) + ((monitorSize - size) / 2f);
        Raylib.SetWindowPosition((int)corner.X, (int)corner.Y);
    }
}
