using System.Diagnostics;
using System.IO;
using System.Reflection;
using System.Runtime.InteropServices;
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

    /// <summary>The longest that a stepped frame waits for requests and loads.</summary>
    private static readonly TimeSpan StepPatience = TimeSpan.FromSeconds(10);

    /// <summary>The code whose types the content names.</summary>
    private static readonly Assembly[] GameCode = [typeof(Veltrix.Util.Utilities).Assembly, typeof(Brindlemoor.GameData).Assembly];

    private bool isPaused;
    private bool isFocused;
    private volatile bool isStopped;

    public int Run()
    {
        string content = ContentFolder.Find();
        using BackendHost backend = BackendHost.Start(new BackendOptions
        {
            ContentFolder = content,
            UserFolder = options.UserFolder,
            ConsoleCode = options.ConsoleCode,
            ContentTypes = GameCode,
            Log = static text => EngineLog.Error(text),
        });
        backend.Introduce();
        using var window = new GameWindow("Quillhaven", options.Canvas, options.Window);
        var display = new WindowDisplay(window);
        using SoundDevice? sound = options.IsMute || options.Screenshot is not null ? null : SoundDevice.Open();
        using var game = new Runtime(new RuntimeOptions
        {
            CanvasSize = options.Canvas,
            Display = display,
            Input = new WindowInput(window, new OverlayInput(display.Overlays, window)),
            Audio = sound?.Mixer ?? (IAudioOutput)new NoAudioOutput(),
            BuiltInContent = Path.Combine(content, "builtin"),
            UserFolder = options.UserFolder,
        });
        game.DebugGui = display.Overlays;
        game.Assets.Types.Add(GameCode);
        game.Input.Clipboard = new WindowClipboard();
        game.Device.AddressOpener = AddressOpener.OpenWithSystem;
        EngineLog.Written += Report;
        LossNotice.Announce(backend.State.Loss);
        LoadScene(game, backend);
        if (options.Screenshot is not null)
        {
            return TakeScreenshot(game, window, display, options.Screenshot);
        }
        // Stopped from outside, the game still ends in order.
        using PosixSignalRegistration interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
        using PosixSignalRegistration terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
        Play(game, window, sound?.Mixer);
        game.NotifyClosing();
        game.PendingWork.WaitUntilIdle(LastWords);
        return 0;
    }

    private void Stop(PosixSignalContext signal)
    {
        signal.Cancel = true;
        isStopped = true;
    }

    /// <summary>Begins with the scene asked for. One that lies in a bundle comes by way of the start, which fetches it.</summary>
    private void LoadScene(Runtime game, BackendHost backend)
    {
        string scene = options.Scene ?? FirstScene;
        LaunchSettings.Set(LaunchSettings.Page, options.Page);
        if (backend.Content.Manifest.HashOf("scene/" + scene.ToLowerInvariant()).IsKnown)
        {
            LaunchSettings.Set(LaunchSettings.FirstScene, scene);
            scene = FirstScene;
        }
        try
        {
            game.Scenes.Load(scene);
        }
        catch (ArgumentException missing)
        {
            throw new DesktopException(missing.Message);
        }
    }

    private void Play(Runtime game, GameWindow window, VoiceMixer? mixer)
    {
        isFocused = window.IsFocused;
        long last = Stopwatch.GetTimestamp();
        while (!window.IsClosing && !game.IsQuitting && !isStopped)
        {
            Follow(game, window);
            window.Follow(game.Screen);
            mixer?.IsPaused = isPaused;
            if (isPaused)
            {
                // Nothing is shown; the game stands still until the window is back.
                Thread.Sleep(50);
                Raylib.PollInputEvents();
                last = Stopwatch.GetTimestamp();
                continue;
            }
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

    /// <summary>Plays the wanted frames in stepped time, so that every run shows the same, and saves the last one.</summary>
    private int TakeScreenshot(Runtime game, GameWindow window, WindowDisplay display, string path)
    {
        window.Uncap();
        Screenshot? taken = null;
        for (int frame = 1; frame <= options.Frames; frame++)
        {
            game.PendingWork.WaitUntilIdle(StepPatience);
            if (frame == options.Frames)
            {
                display.Finishing = () => taken = Screenshot.Take();
            }
            window.Refresh();
            game.Step(1f / 60f);
        }
        taken!.Save(path);
        if (taken.IsBlank)
        {
            throw new DesktopException($"The window showed one colour throughout; see {path}.");
        }
        Console.WriteLine($"Saved {path}");
        return 0;
    }

    private static void Report(LogEntry entry)
    {
        if (entry.Kind != LogKind.Info)
        {
            Console.Error.WriteLine($"{entry.Kind}: {(entry.Stack.Length > 0 ? entry.Stack : entry.Text)}");
        }
    }
}
