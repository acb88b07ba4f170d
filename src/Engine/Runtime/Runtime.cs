namespace Engine;

/// <summary>
/// One running game: its scenes, its time and its way to the outside. A window advances and draws it once a frame;
/// tests and simulations may only advance it.
/// </summary>
public sealed partial class Runtime : IDisposable
{
    private static Runtime? current;

    public Runtime(RuntimeOptions options)
    {
        if (current is not null)
        {
            throw new InvalidOperationException("A game is running already; dispose of it before starting another.");
        }
        Options = options;
        Time = new FrameTime(options.TimeProvider);
        Screen = new ScreenState(options.CanvasSize);
        Random = new RandomSource(options.Seed);
        Assets = options.Assets ?? new AssetLibrary(options.BuiltInContent);
        Audio = new AudioMixer(options.Audio);
        EngineLog.Begin();
        current = this;
    }

    /// <summary>The running game.</summary>
    public static Runtime Current => current ?? throw new InvalidOperationException("No game is running: make a Runtime first.");

    public static Runtime? CurrentOrNone => current;

    public RuntimeOptions Options { get; }

    public FrameTime Time { get; }

    public ScreenState Screen { get; }

    public RandomSource Random { get; }

    public AssetLibrary Assets { get; }

    public AudioMixer Audio { get; }

    public SceneSet Scenes { get; } = new();

    public InputState Input { get; } = new();

    public PointerSystem Pointer { get; } = new();

    /// <summary>Requests and loads that run beside the frames.</summary>
    public PendingWork PendingWork { get; } = new();

    /// <summary>True once the game asked to end; the host closes the window then.</summary>
    public bool IsQuitting { get; private set; }

    internal Schedule Schedule { get; } = new();

    internal ComponentRoster Components { get; } = new();

    internal Graveyard Graveyard { get; } = new();

    internal CanvasSet Canvases { get; } = new();

    internal AnimationSet Animations { get; } = new();

    /// <summary>
    /// Carries out one frame without showing it. Scaled time passes by the given real seconds, but by no more than 0.3 a frame.
    /// </summary>
    public void Advance(float realSeconds)
    {
        Time.Advance(realSeconds);
        Input.Sample(Options.Input);
        Scenes.CarryOutRequests();
        Components.RunStarts();
        Pointer.Process(Input);
        Components.RunFrames();
        Schedule.RunDue();
        Ways.Advance(Time.Delta);
        Animations.Advance(Time.Delta, Time.UnscaledDelta);
        Audio.Advance(Time.UnscaledDelta);
        Components.RunStarts();
        Components.RunLateFrames();
        Settle();
        Schedule.RunEndOfFrame();
        Graveyard.BuryAll();
        Components.Tidy();
        Settle();
    }

    /// <summary>Shows the game as it stands, with the developers' overlays. The game itself runs the same whether it is drawn or not.</summary>
    public void Draw()
    {
        DrawFrame frame = Options.Display.BeginFrame();
        Canvases.Draw(frame);
        Options.Display.Show(frame);
        Components.RunDebugGuis();
        DebugLines.DrawLabels();
        Options.Display.EndFrame();
    }

    /// <summary>Carries out one frame and shows it.</summary>
    public void Step(float realSeconds)
    {
        Advance(realSeconds);
        Draw();
    }

    /// <summary>Asks the host to close the game at the end of the frame.</summary>
    public void Quit() => IsQuitting = true;

    public void NotifyPaused(bool paused) => Components.RunPaused(paused);

    public void NotifyFocus(bool focused) => Components.RunFocusChanged(focused);

    /// <summary>Raises focus loss, pause and quit, as closing the window does.</summary>
    public void NotifyClosing()
    {
        NotifyFocus(false);
        NotifyPaused(true);
        Components.RunQuitting();
    }

    /// <summary>Destroys everything and lets another game begin.</summary>
    public void Dispose()
    {
        try
        {
            Scenes.DestroyAll();
            Graveyard.BuryAll();
            Assets.Dispose();
            Graveyard.BuryAll();
            Audio.Dispose();
        }
        finally
        {
            current = null;
        }
    }

    /// <summary>Lets everything that was created start, and brings the layout up to date.</summary>
    private void Settle()
    {
        Components.RunStarts();
        Canvases.Layout();
    }
}
