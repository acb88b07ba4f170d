using System.Diagnostics;
using System.IO;
using System.Reflection;
using System.Threading;
using Backend;
using Raylib_cs;
using Veltrix.Product;

namespace Desktop;

/// <summary>Runs the game: its services, its window, and frame after frame until it is closed.</summary>
internal sealed class GameHost(StartOptions options)
{
    /// <summary>The scene that the game begins with.</summary>
    private const string FirstScene = "Startup";

    /// <summary>How long a closing game may go on sending what it has begun to send.</summary>
    private static readonly TimeSpan LastWords = TimeSpan.FromSeconds(3);

    /// <summary>How long the game that has the folder may take to answer another start.</summary>
    private static readonly TimeSpan CallPatience = TimeSpan.FromSeconds(5);

    /// <summary>How long a game that is just closing may take to give its folder free.</summary>
    private static readonly TimeSpan ClosePatience = TimeSpan.FromSeconds(10);

    /// <summary>The longest that the window stays empty while the first scene is read.</summary>
    private static readonly TimeSpan LoadPatience = TimeSpan.FromSeconds(10);

    /// <summary>The code whose types the content names.</summary>
    private static readonly Assembly[] GameCode = [typeof(Veltrix.Util.Utilities).Assembly, typeof(Brindlemoor.GameData).Assembly];

    private bool isPaused;
    private bool isFocused;

    public int Run()
    {
        string content = ContentFolder.Find();
        using GameFolder? folder = GameFolder.Take(options.UserFolder) ?? (options.Screenshot is null ? GameFolder.TakeFromClosing(options.UserFolder, ClosePatience) : null);
        if (folder is null)
        {
            return LeaveToOther();
        }
        using var signals = new StopSignals();
        SystemAllocator.GiveBackLargeBlocks();
        // Opening the window takes as long as reading what it shows first.
        var assets = new AssetLibrary(Path.Combine(content, "builtin"));
        assets.ReadAhead(options.Scene ?? FirstScene);
        using var backend = new BackendStart(new BackendOptions
        {
            ContentFolder = content,
            UserFolder = options.UserFolder,
            ConsoleCode = options.ConsoleCode,
            GrantsEverything = options.ConsoleCode.Length > 0,
            ContentTypes = GameCode,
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
        game.Assets.Types.Add(GameCode);
        game.Input.Clipboard = new WindowClipboard();
        game.Device.AddressOpener = AddressOpener.OpenWithSystem;
        EngineLog.Written += Report;
        if (options.Scene is null && options.Screenshot is null)
        {
            LaunchSettings.SetLater(() => Introduce(backend));
        }
        else if (!AwaitServices(window, backend))
        {
            return 0;
        }
        LoadScene(game, backend);
        LossNotice.Announce(game.Store.Loss, "Settings");
        if (options.Screenshot is not null)
        {
            int result = ScreenshotRun.Take(game, window, display, options.Screenshot, options.Frames);
            backend.Check();
            return result;
        }
        signals.Begin();
        Play(game, window, folder, signals, sound?.Mixer, backend);
        game.NotifyClosing();
        game.PendingWork.WaitUntilIdle(LastWords);
        return 0;
    }

    private static bool Introduce(BackendStart backend)
    {
        bool isKnown = backend.Introduce();
        if (isKnown)
        {
            LossNotice.Announce(backend.Host.State.Loss?.Text, "Saved progress");
        }
        return isKnown;
    }

    /// <summary>Scenes that are named, and pictures, have the services from their first frame on. Tells whether they do; the window may be closed before.</summary>
    private static bool AwaitServices(GameWindow window, BackendStart backend)
    {
        while (!backend.HasEnded && !window.IsClosing)
        {
            Thread.Sleep(10);
            Raylib.PollInputEvents();
        }
        backend.Check();
        return Introduce(backend);
    }

    /// <summary>One game a folder: the window of the one that is open comes forward instead.</summary>
    private int LeaveToOther()
    {
        if (options.Screenshot is null && GameFolder.CallHolder(options.UserFolder, CallPatience))
        {
            Terminal.Tell("The game is open already; its window comes forward.");
            return 0;
        }
        throw new StartProblemException(
            "The game is running already, and two at once would overwrite each other's progress.",
            "Close the other game first, or give this one a folder of its own (--user).");
    }

    /// <summary>Begins with the scene asked for. One that lies in a bundle comes by way of the start, which fetches it.</summary>
    private void LoadScene(Runtime game, BackendStart backend)
    {
        string scene = options.Scene ?? FirstScene;
        LaunchSettings.Set(LaunchSettings.Page, options.Page);
        if (options.Scene is not null && backend.Host.Content.Manifest.HashOf("scene/" + scene.ToLowerInvariant()).IsKnown)
        {
            LaunchSettings.Set(LaunchSettings.FirstScene, scene);
            scene = FirstScene;
        }
        try
        {
            game.Scenes.LoadLater(scene);
        }
        catch (ArgumentException missing)
        {
            throw new DesktopException(missing.Message);
        }
        game.PendingWork.WaitUntilIdle(LoadPatience);
    }

    private void Play(Runtime game, GameWindow window, GameFolder folder, StopSignals signals, VoiceMixer? mixer, BackendStart backend)
    {
        isFocused = window.IsFocused;
        var clock = new ClockWatch(TimeProvider.System);
        var reminders = new ReminderNotices(game.Device.Reminders, window, game.Options.TimeProvider);
        string title = window.Title;
        long last = Stopwatch.GetTimestamp();
        while (!window.IsClosing && !game.IsQuitting && !signals.HasCome)
        {
            if (folder.WasCalled())
            {
                window.ComeForward();
            }
            backend.Check();
            Follow(game, window);
            if (clock.HasJumped() && !isPaused)
            {
                game.NotifyPaused(true);
                game.NotifyPaused(false);
            }
            window.Follow(game.Screen);
            mixer?.IsPaused = isPaused;
            if (isPaused)
            {
                // Nothing is shown; the game stands still until the window is back.
                reminders.ShowDue();
                Thread.Sleep(50);
                Raylib.PollInputEvents();
                last = Stopwatch.GetTimestamp();
                continue;
            }
            window.Title = title;
            window.Refresh();
            long now = Stopwatch.GetTimestamp();
            game.Advance((float)Stopwatch.GetElapsedTime(last, now).TotalSeconds);
            game.Draw();
            last = now;
        }
    }

    /// <summary>Tells the game when the window was minimised or restored, or has lost or gained the keyboard.</summary>
    private void Follow(Runtime game, GameWindow window)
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

    private static void Report(LogEntry entry)
    {
        if (entry.Kind != LogKind.Info)
        {
            Terminal.TellProblem($"{entry.Kind}: {(entry.Stack.Length > 0 ? entry.Stack : entry.Text)}");
        }
    }
}
