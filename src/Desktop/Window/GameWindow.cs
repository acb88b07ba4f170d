using Raylib_cs;

namespace Desktop;

/// <summary>The window on the user's screen. Only one can be open.</summary>
internal sealed class GameWindow : IDisposable
{
    /// <summary>How much of the monitor's height a new window takes.</summary>
    private const float MonitorShare = 0.86f;
    private const int FramesPerSecond = 60;

    private readonly Vector2 canvas;
    private bool isFullScreen;
    private Vector2 wantedSize;

    /// <summary>Opens a window of the canvas's shape, as large as fits the monitor, or of a given size in pixels.</summary>
    public GameWindow(string title, Vector2 canvas, Vector2? size = null)
    {
        this.canvas = canvas;
        WindowLog.Begin();
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.VSyncHint | ConfigFlags.HiddenWindow | ConfigFlags.AlwaysRunWindow);
        Vector2 first = size ?? canvas / 2f;
        Raylib.InitWindow((int)first.X, (int)first.Y, title);
        if (size is null)
        {
            FitMonitor();
        }
        Raylib.ClearWindowState(ConfigFlags.HiddenWindow);
        Raylib.SetWindowMinSize(180, 180);
        Raylib.SetExitKey(KeyboardKey.Null);
        Raylib.SetTargetFPS(FramesPerSecond);
        Refresh();
    }

    /// <summary>Where the canvas lies in the window in this frame.</summary>
    public Letterbox Letterbox { get; private set; }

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
