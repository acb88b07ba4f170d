namespace Engine;

/// <summary>
/// One running game: its scenes, its time, and its connection to the devices. A host with a window advances and draws it once per
/// frame; tests and simulations may only advance it.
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
        Assets = options.Assets ?? new AssetLibrary(options.BuiltInContentFolder);
        Audio = new AudioMixer(options.Audio);
        EngineLog.RemoveSubscribers();
        current = this;
    }

    /// <summary>The running game; throws if there is none.</summary>
    public static Runtime Current => current ?? throw new InvalidOperationException("No game is running: make a Runtime first.");

    public static Runtime? CurrentOrNull => current;

    public RuntimeOptions Options { get; }

    public FrameTime Time { get; }

    public ScreenState Screen { get; }

    public RandomSource Random { get; }

    public AssetLibrary Assets { get; }

    public AudioMixer Audio { get; }

    public SceneSet Scenes { get; } = new();

    public InputState Input { get; } = new();

    public PointerSystem Pointer { get; } = new();

    /// <summary>Requests and loads that run in the background.</summary>
    public PendingWork PendingWork { get; } = new();

    /// <summary>Whether the game has asked to be closed; the host then closes the window.</summary>
    public bool IsQuitting { get; private set; }

    internal Schedule Schedule { get; } = new();

    internal ComponentRoster Components { get; } = new();

    internal DestructionQueue DestructionQueue { get; } = new();

    internal CanvasSet Canvases { get; } = new();

    internal AnimationSet Animations { get; } = new();

    /// <summary>Runs one frame without drawing it. At most <see cref="FrameTime.MaxFrameSeconds"/> of the given real seconds counts.</summary>
    public void Advance(float realSeconds)
    {
        Time.Advance(realSeconds);
        Input.Sample(Options.Input);
        Scenes.ProcessRequests();
        Components.RunStartHooks();
        Pointer.Process(Input);
        Components.RunFrameHooks();
        Schedule.RunDue();
        Navigation.Advance(Time.Delta);
        Animations.Advance(Time.Delta, Time.UnscaledDelta);
        Audio.Advance(Time.UnscaledDelta);
        // Components that were created in this frame get their start hooks now, so that their late hooks run as well.
        Components.RunStartHooks();
        Components.RunLateFrameHooks();
        RunStartsAndLayout();
        Schedule.RunEndOfFrame();
        DestructionQueue.FinishAll();
        Components.RemoveEnded();
        // The last hooks may have created or changed objects that this frame shows.
        RunStartsAndLayout();
    }

    /// <summary>Draws the current state of the game, with the developer overlays. The game runs the same whether it is drawn or not.</summary>
    public void Draw()
    {
        DrawFrame frame = Options.Display.BeginFrame();
        Canvases.Draw(frame);
        Options.Display.Show(frame);
        Components.RunDebugGuiHooks();
        DebugLines.DrawLabels();
        Options.Display.EndFrame();
    }

    /// <summary>Runs one frame and draws it.</summary>
    public void Step(float realSeconds)
    {
        Advance(realSeconds);
        Draw();
    }

    /// <summary>Asks the host to close the game at the end of the frame.</summary>
    public void Quit() => IsQuitting = true;

    public void NotifyPaused(bool paused) => Components.RunPausedHooks(paused);

    public void NotifyFocus(bool focused) => Components.RunFocusChangedHooks(focused);

    /// <summary>Notifies the components of the loss of focus, the pause and the end of the game, as when the window is closed.</summary>
    public void NotifyClosing()
    {
        NotifyFocus(false);
        NotifyPaused(true);
        Components.RunQuittingHooks();
    }

    /// <summary>Destroys everything, so that another game can be started.</summary>
    public void Dispose()
    {
        try
        {
            Scenes.DestroyAll();
            DestructionQueue.FinishAll();
            Assets.Dispose();
            DestructionQueue.FinishAll();
            Audio.Dispose();
        }
        finally
        {
            current = null;
        }
    }

    /// <summary>Runs the start hooks of all new components, and updates the layout.</summary>
    private void RunStartsAndLayout()
    {
        Components.RunStartHooks();
        Canvases.Layout();
    }
}
