using System.Diagnostics;
using System.Globalization;
using System.Threading;
using Backend;
using Brindlemoor.GameFlow;
using Desktop;
using Veltrix.Resources;

namespace Benchmarks.Start;

/// <summary>
/// Starts the game in a new process as the program does, without a window where there is no display, and plays it in real
/// time up to the hub with a player who taps at once. Tells when each place was reached, and the memory in use at the end.
/// </summary>
internal sealed class TimedStart(string userFolder)
{
    private static readonly TimeSpan FrameLength = TimeSpan.FromSeconds(1.0 / 60.0);

    private static readonly Vector2 Canvas = new(1080f, 1920f);

    private readonly SimulatedInput hand = new();
    private long frameStart;

    public void Play()
    {
        Tell("program runs");
        SystemAllocator.GiveBackLargeBlocks();
        var assets = new AssetLibrary(AllContent.BuiltIn);
        assets.ReadAhead("Startup");
        // Who has no creature yet comes to the first battle instead of the hub.
        using var backend = new BackendStart(new BackendOptions { ContentFolder = AllContent.Folder, UserFolder = userFolder, ContentTypes = AllContent.GameTypes, Belongings = [(17001, 1)] });
        using GameWindow? window = HasDisplay ? new GameWindow("Quillhaven", Canvas) : null;
        Tell("window is open");
        using var game = new Runtime(new RuntimeOptions
        {
            CanvasSize = Canvas,
            Display = window is null ? new NoDisplay { ShowsPictures = true } : new WindowDisplay(window),
            Assets = assets,
            UserFolder = userFolder,
            Input = hand,
        });
        game.Assets.Types.Add(AllContent.GameTypes);
        game.Scenes.LoadLater("Startup");
        Veltrix.Product.LaunchSettings.SetLater(() =>
        {
            bool isKnown = backend.Introduce();
            if (isKnown)
            {
                Tell("backend answers");
            }
            return isKnown;
        });
        game.PendingWork.WaitUntilIdle(TimeSpan.FromSeconds(10));
        frameStart = Stopwatch.GetTimestamp();
        hand.StepGame = _ => Frame();
        Frame();
        Tell("first frame");
        PlayUntil(() => IsOpen("Login"));
        Tell("title can be tapped");
        hand.Tap(Finder.ByName("TapToStart")!);
        PlayUntil(() => game.Scenes.Active.Name == "Hub" || Finder.ByName("PfUIGenericDB") != null);
        if (Finder.ByName("PfUIGenericDB") != null)
        {
            // The first time the game asks whether it may download.
            hand.Tap(Finder.ByName("Yes")!);
            PlayUntil(() => game.Scenes.Active.Name == "Hub");
        }
        Tell("hub scene loaded");
        PlayUntil(() => IsOpen("Hub") && Finder.OfType<UiMainHub>() != null);
        Tell("hub can be used");
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"processor time until there={Environment.CpuUsage.TotalTime.TotalMilliseconds:0}"));
        hand.Wait(2f);
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"MB in use there={Environment.WorkingSet / 1_000_000}"));

        bool IsOpen(string scene) => game.Scenes.Active.Name == scene && !ResourceManager.pLevelLoading && !ResourceManager.pLevelLoadingScreen;
    }

    private static bool HasDisplay => !OperatingSystem.IsLinux() || !string.IsNullOrEmpty(Environment.GetEnvironmentVariable("DISPLAY"));

    private static void Tell(string place)
    {
        using Process self = Process.GetCurrentProcess();
        double passed = (DateTime.UtcNow - self.StartTime.ToUniversalTime()).TotalMilliseconds;
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{place}={passed:0}"));
    }

    private void PlayUntil(Func<bool> happened)
    {
        for (long start = Stopwatch.GetTimestamp(); !happened(); Frame())
        {
            if (Stopwatch.GetElapsedTime(start) > TimeSpan.FromMinutes(1))
            {
                throw new TimeoutException($"The game goes no further than the scene {Runtime.Current.Scenes.Active.Name}.");
            }
            FirstQuestions.Answer(hand);
        }
    }

    /// <summary>One frame, no sooner than a screen of 60 pictures a second would show it.</summary>
    private void Frame()
    {
        TimeSpan left = FrameLength - Stopwatch.GetElapsedTime(frameStart);
        if (left > TimeSpan.Zero)
        {
            Thread.Sleep(left);
        }
        long now = Stopwatch.GetTimestamp();
        float seconds = (float)Stopwatch.GetElapsedTime(frameStart, now).TotalSeconds;
        frameStart = now;
        Runtime.Current.Step(seconds);
    }
}
