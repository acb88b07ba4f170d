using System.Diagnostics;
using System.Globalization;
using System.Threading;
using Backend;
using Brindlemoor.GameFlow;
using Desktop;
using Veltrix.Resources;

namespace Benchmarks.Start;

/// <summary>
/// Starts the game as the program does, without a window if there is no display, and plays in real time up to the hub with a player
/// who taps at once. Prints when each stage was reached, and the memory in use at the end.
/// </summary>
internal sealed class TimedStart(string userFolder)
{
    private static readonly TimeSpan FrameLength = TimeSpan.FromSeconds(1.0 / 60.0);

    private static readonly Vector2 Canvas = new(1080f, 1920f);

    private readonly SimulatedInput hand = new();
    private long frameStart;

    public void Play()
    {
        PrintStage("program runs");
        SystemAllocator.ReleaseLargeBlocks();
        var assets = new AssetLibrary(AllContent.BuiltIn);
        assets.PreloadPictures("Startup");
        // A player without a creature would get to the first battle instead of the hub.
        using var backend = new BackendStart(new BackendOptions
        {
            ContentFolder = AllContent.Folder,
            UserFolder = userFolder,
            ContentTypes = AllContent.GameTypes,
            NewPlayerItems = [(17001, 1)],
        });
        using GameWindow? window = HasDisplay ? new GameWindow("Quillhaven", Canvas) : null;
        PrintStage("window is open");
        using var game = new Runtime(new RuntimeOptions
        {
            CanvasSize = Canvas,
            Display = window is null ? new NoDisplay { ShowsPictures = true } : new WindowDisplay(window),
            Assets = assets,
            UserFolder = userFolder,
            Input = hand,
        });
        game.Assets.Types.Add(AllContent.GameTypes);
        game.Scenes.LoadInBackground("Startup");
        Veltrix.Product.LaunchSettings.SetLater(() =>
        {
            bool isReady = backend.TrySetLaunchSettings();
            if (isReady)
            {
                PrintStage("backend answers");
            }
            return isReady;
        });
        game.PendingWork.WaitUntilIdle(TimeSpan.FromSeconds(10));
        frameStart = Stopwatch.GetTimestamp();
        hand.StepGame = _ => Frame();
        Frame();
        PrintStage("first frame");
        PlayUntil(() => IsOpen("Login"));
        PrintStage("title can be tapped");
        hand.Tap(Finder.ByName("TapToStart")!);
        PlayUntil(() => game.Scenes.Active.Name == "Hub" || Finder.ByName("PfUIGenericDB") != null);
        if (Finder.ByName("PfUIGenericDB") != null)
        {
            // On the first start the game asks whether it may download.
            hand.Tap(Finder.ByName("Yes")!);
            PlayUntil(() => game.Scenes.Active.Name == "Hub");
        }
        PrintStage("hub scene loaded");
        PlayUntil(() => IsOpen("Hub") && Finder.OfType<UiMainHub>() != null);
        PrintStage("hub can be used");
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"processor time until there={Environment.CpuUsage.TotalTime.TotalMilliseconds:0}"));
        hand.Wait(2f);
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"MB in use there={Environment.WorkingSet / 1_000_000}"));

        bool IsOpen(string scene) => game.Scenes.Active.Name == scene && !ResourceManager.pLevelLoading && !ResourceManager.pLevelLoadingScreen;
    }

    private static bool HasDisplay => !OperatingSystem.IsLinux() || !string.IsNullOrEmpty(Environment.GetEnvironmentVariable("DISPLAY"));

    private static void PrintStage(string stage)
    {
        using Process self = Process.GetCurrentProcess();
        double milliseconds = (DateTime.UtcNow - self.StartTime.ToUniversalTime()).TotalMilliseconds;
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{stage}={milliseconds:0}"));
    }

    private void PlayUntil(Func<bool> condition)
    {
        for (long start = Stopwatch.GetTimestamp(); !condition(); Frame())
        {
            if (Stopwatch.GetElapsedTime(start) > TimeSpan.FromMinutes(1))
            {
                throw new TimeoutException($"The game goes no further than the scene {Runtime.Current.Scenes.Active.Name}.");
            }
            FirstQuestions.Answer(hand);
        }
    }

    /// <summary>Plays one frame, and waits so that there are no more than 60 a second.</summary>
    private void Frame()
    {
        TimeSpan remaining = FrameLength - Stopwatch.GetElapsedTime(frameStart);
        if (remaining > TimeSpan.Zero)
        {
            Thread.Sleep(remaining);
        }
        long now = Stopwatch.GetTimestamp();
        float seconds = (float)Stopwatch.GetElapsedTime(frameStart, now).TotalSeconds;
        frameStart = now;
        Runtime.Current.Step(seconds);
    }
}
