using System.IO;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Desktop;

/// <summary>The window on the user's screen. Only one can be open.</summary>
internal sealed class GameWindow : IDisposable
{
    /// <summary>How much of the monitor's height a new window takes.</summary>
    private const float MonitorShare = 0.86f;

    /// <summary>Where the monitor doesn't tell its own rate.</summary>
    private const int UsualFramesPerSecond = 60;

    /// <summary>The sizes in which systems show a window's icon, the largest first.</summary>
    private static readonly int[] IconSizes = [128, 64, 48, 32, 16];

    private readonly Vector2 canvas;
    private bool isFullScreen;
    private Vector2 wantedSize;

    /// <summary>The game's own window.</summary>
    public GameWindow(StartOptions options)
        : this("Quillhaven", options.Canvas, options.Window) => ShowIcon(Path.Combine(ContentFolder.Find(), "builtin/pictures/WindowIcon.png"));

    /// <summary>Opens a window of the canvas's shape, as large as fits the monitor, or of a given size in pixels.</summary>
    public GameWindow(string title, Vector2 canvas, Vector2? size = null)
    {
        this.canvas = canvas;
        Begin();
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.VSyncHint | ConfigFlags.HiddenWindow | ConfigFlags.AlwaysRunWindow | ConfigFlags.Msaa4xHint);
        Vector2 first = size ?? canvas / 2f;
        Raylib.InitWindow((int)first.X, (int)first.Y, title);
        Title = title;
        if (size is null)
        {
            FitMonitor();
        }
        Raylib.ClearWindowState(ConfigFlags.HiddenWindow);
        Raylib.SetWindowMinSize(180, 180);
        Raylib.SetExitKey(KeyboardKey.Null);
        Raylib.SetTargetFPS(FastestMonitor());
        Refresh();
    }

    /// <summary>Where the canvas lies in the window in this frame.</summary>
    public Letterbox Letterbox { get; private set; }

    /// <summary>Where the mouse is, in pixels. On some Macs the system counts it in points, each of which is several pixels.</summary>
    public Vector2 MousePixel => Raylib.GetMousePosition() * Letterbox.Window / Vector2.Max(Vector2.One, new Vector2(Raylib.GetScreenWidth(), Raylib.GetScreenHeight()));

    /// <summary>What the window is called.</summary>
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

    public bool IsClosing => Raylib.WindowShouldClose();

    /// <summary>Lets frames follow one another as fast as they can be drawn.</summary>
    public void Uncap()
    {
        Raylib.ClearWindowState(ConfigFlags.VSyncHint);
        Raylib.SetTargetFPS(0);
    }

    /// <summary>Takes note of the window's present size; between two frames.</summary>
    public void Refresh() => Letterbox = new Letterbox(new Vector2(Raylib.GetRenderWidth(), Raylib.GetRenderHeight()), canvas);

    /// <summary>Does what the game wants of its window: full screen or not, a size, and whether the system's cursor is seen.</summary>
    public void Follow(ScreenState screen)
    {
        if (isFullScreen != screen.IsFullScreen)
        {
            isFullScreen = !isFullScreen;
            Raylib.ToggleBorderlessWindowed();
        }
        if (!isFullScreen && wantedSize != screen.WindowSize)
        {
            wantedSize = screen.WindowSize;
            Raylib.SetWindowSize((int)wantedSize.X, (int)wantedSize.Y);
        }
        if (Raylib.IsCursorHidden() == screen.IsCursorVisible)
        {
            if (screen.IsCursorVisible)
            {
                Raylib.ShowCursor();
            }
            else
            {
                Raylib.HideCursor();
            }
        }
    }

    /// <summary>Puts the window before those of other programs.</summary>
    public void ComeForward()
    {
        if (Raylib.IsWindowMinimized())
        {
            Raylib.RestoreWindow();
        }
        Raylib.SetWindowFocused();
    }

    public void Dispose() => Raylib.CloseWindow();

    /// <summary>The first call of the window's library.</summary>
    private static void Begin()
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
    /// The most frames that any monitor can show in a second. The screen itself sets the pace; this only holds where it doesn't,
    /// and a limit below the screen's rate would make motion uneven.
    /// </summary>
    private static int FastestMonitor()
    {
        int fastest = 0;
        for (int i = 0; i < Raylib.GetMonitorCount(); i++)
        {
            fastest = Math.Max(fastest, Raylib.GetMonitorRefreshRate(i));
        }
        return fastest > 0 ? fastest : UsualFramesPerSecond;
    }

    /// <summary>Gives the window its icon, from a square PNG file.</summary>
    private static unsafe void ShowIcon(string file)
    {
        Image picture = Raylib.LoadImage(file);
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

    private void FitMonitor()
    {
        int monitor = Raylib.GetCurrentMonitor();
        Vector2 room = new(Raylib.GetMonitorWidth(monitor), Raylib.GetMonitorHeight(monitor));
        if (room.X <= 0f || room.Y <= 0f)
        {
            return;
        }
        Vector2 size = canvas * Math.Min(room.X * MonitorShare / canvas.X, room.Y * MonitorShare / canvas.Y);
        Raylib.SetWindowSize((int)size.X, (int)size.Y);
        Vector2 corner = Raylib.GetMonitorPosition(monitor) + ((room - size) / 2f);
        Raylib.SetWindowPosition((int)corner.X, (int)corner.Y);
    }
}
