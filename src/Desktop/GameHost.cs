using System.Diagnostics;
using System.IO;
using System.Reflection;
using System.Threading;
using Backend;
using Veltrix.Product;

namespace Desktop;

/// <summary>Runs the game: starts the backend, opens the window, and plays frame after frame until it is closed.</summary>
internal sealed class GameHost(StartOptions options)
{
    /// <summary>The game's first scene.</summary>
    private const string FirstScene = "Startup";

    /// <summary>How long a closing game waits for its pending requests.</summary>
    private static readonly TimeSpan PendingRequestsTimeout = TimeSpan.FromSeconds(3);

    /// <summary>How long a new start waits for the running game to respond.</summary>
    private static readonly TimeSpan WindowRequestTimeout = TimeSpan.FromSeconds(5);

    /// <summary>How long a new start waits for a closing game to unlock its folder.</summary>
    private static readonly TimeSpan UnlockTimeout = TimeSpan.FromSeconds(10);

    /// <summary>How long the window may stay empty while the first scene loads.</summary>
    private static readonly TimeSpan LoadTimeout = TimeSpan.FromSeconds(10);

    /// <summary>The assemblies with the types that the content uses.</summary>
    private static readonly Assembly[] GameAssemblies = [typeof(Veltrix.Util.Utilities).Assembly, typeof(Brindlemoor.GameData).Assembly];

    private bool isPaused;
    private bool isFocused;

    public int Run()
    {
        string content = ContentFolder.Find();
        using GameFolder? folder = GameFolder.TryLock(options.UserFolder)
            ?? (options.Screenshot is null ? GameFolder.LockWhenFree(options.UserFolder, UnlockTimeout) : null);
        if (folder is null)
        {
            return ShowRunningGame();
        }
        using var signals = new StopSignals();
        SystemAllocator.ReleaseLargeBlocks();
        // Starts loading the first scene's assets now, because opening the window takes as long.
        var assets = new AssetLibrary(Path.Combine(content, "builtin"));
        assets.PreloadPictures(options.Scene ?? FirstScene);
        using var backend = new BackendStart(new BackendOptions
        {
            ContentFolder = content,
            UserFolder = options.UserFolder,
            ConsoleCode = options.ConsoleCode,
            GrantsEverything = options.ConsoleCode.Length > 0,
            ContentTypes = GameAssemblies,
            Log = static text => EngineLog.Error(text),
        });
        using var window = new GameWindow(options);
        var display = new WindowDisplay(window);
        using SoundDevice? sound = options.IsMute || options.Screenshot is not null ? null : SoundDevice.Open();
        using var input = new WindowInput(window, new OverlayInput(display.Overlays, window));
        using var game = new Runtime(new RuntimeOptions
        {
            CanvasSize = options.Canvas,
            Display = display,
            Input = input,
            Audio = sound?.Mixer ?? (IAudioOutput)new NoAudioOutput(),
            Assets = assets,
            UserFolder = options.UserFolder,
        });
        game.DebugGui = display.Overlays;
        game.Assets.Types.Add(GameAssemblies);
        game.Input.Clipboard = new WindowClipboard();
        game.Input.FindLetterKey = LetterKeys.Find;
        game.Device.AddressOpener = AddressOpener.OpenWithSystem;
        EngineLog.EntryWritten += PrintProblem;
        if (options.Scene is null && options.Screenshot is null)
        {
            LaunchSettings.SetLater(() => TrySetLaunchSettings(backend));
        }
        else if (!WaitForBackend(window, backend))
        {
            return 0;
        }
        LoadScene(game, backend);
        LossNotice.Announce(game.Store.LossMessage, "Settings");
        if (options.Screenshot is not null)
        {
            int result = ScreenshotRun.Take(game, window, display, options.Screenshot, options.Frames);
            backend.ThrowIfFailed();
            return result;
        }
        signals.Begin();
        Play(game, window, folder, signals, sound?.Mixer, backend);
        game.NotifyClosing();
        game.PendingWork.WaitUntilIdle(PendingRequestsTimeout);
        return 0;
    }

    private static bool TrySetLaunchSettings(BackendStart backend)
    {
        bool isSet = backend.TrySetLaunchSettings();
        if (isSet)
        {
            LossNotice.Announce(backend.Host.State.Loss?.Text, "Saved progress");
        }
        return isSet;
    }

    /// <summary>Waits for the backend, which named scenes and screenshots need from their first frame. Returns false if the window is closed before.</summary>
    private static bool WaitForBackend(GameWindow window, BackendStart backend)
    {
        while (!backend.IsCompleted && !window.IsClosing)
        {
            Thread.Sleep(10);
            window.PollEvents();
        }
        backend.ThrowIfFailed();
        return TrySetLaunchSettings(backend);
    }

    /// <summary>Shows the window of the game that is already open, since only one may use the folder.</summary>
    private int ShowRunningGame()
    {
        if (options.Screenshot is null && GameFolder.RequestWindow(options.UserFolder, WindowRequestTimeout))
        {
            Terminal.Print("The game is open already; its window comes forward.");
            return 0;
        }
        throw new StartProblemException(
            "The game is running already, and two at once would overwrite each other's progress.",
            "Close the other game first, or give this one a folder of its own (--user).");
    }

    /// <summary>Loads the first scene. If the requested scene is in a bundle, the startup scene is loaded instead, which then downloads it.</summary>
    private void LoadScene(Runtime game, BackendStart backend)
    {
        string scene = options.Scene ?? FirstScene;
        LaunchSettings.Set(LaunchSettings.Page, options.Page);
        if (options.Scene is not null && backend.Host.Content.Manifest.GetHash("scene/" + scene.ToLowerInvariant()).IsKnown)
        {
            LaunchSettings.Set(LaunchSettings.FirstScene, scene);
            scene = FirstScene;
        }
        try
        {
            game.Scenes.LoadInBackground(scene);
        }
        catch (ArgumentException missing)
        {
            throw new DesktopException(missing.Message);
        }
        game.PendingWork.WaitUntilIdle(LoadTimeout);
    }

    private void Play(Runtime game, GameWindow window, GameFolder folder, StopSignals signals, VoiceMixer? mixer, BackendStart backend)
    {
        isFocused = window.IsFocused;
        var clock = new ClockJumpDetector(TimeProvider.System);
        var reminders = new ReminderNotices(game.Device.Reminders, window, game.Options.TimeProvider);
        string title = window.Title;
        long last = Stopwatch.GetTimestamp();
        while (!window.IsClosing && !game.IsQuitting && !signals.IsStopRequested)
        {
            if (folder.TakeWindowRequest())
            {
                window.BringToFront();
            }
            backend.ThrowIfFailed();
            NotifyWindowChanges(game, window);
            if (clock.HasJumped() && !isPaused)
            {
                game.NotifyPaused(true);
                game.NotifyPaused(false);
            }
            window.ApplySettings(game.Screen);
            mixer?.IsPaused = isPaused;
            if (isPaused)
            {
                // The window is minimised, so the game stands still until it is restored.
                reminders.ShowDue();
                Thread.Sleep(50);
                window.PollEvents();
                last = Stopwatch.GetTimestamp();
                continue;
            }
            window.Title = title;
            window.Refresh();
            long now = Stopwatch.GetTimestamp();
            game.Step((float)Stopwatch.GetElapsedTime(last, now).TotalSeconds);
            last = now;
        }
    }

    /// <summary>Tells the game when the window is minimised or restored, and when it loses or gains the keyboard focus.</summary>
    private void NotifyWindowChanges(Runtime game, GameWindow window)
    {
        if (isFocused != window.IsFocused)
        {
            isFocused = !isFocused;
            game.NotifyFocus(isFocused);
        }
        if (isPaused != window.IsMinimized)
        {
            isPaused = !isPaused;
            game.NotifyPaused(isPaused);
        }
    }

    private static void PrintProblem(LogEntry entry)
    {
        if (entry.Kind != LogKind.Info)
        {
            Terminal.PrintError($"{entry.Kind}: {(entry.Stack.Length > 0 ? entry.Stack : entry.Text)}");
        }
    }
}
