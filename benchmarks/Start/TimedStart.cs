using System.Diagnostics;
using System.Globalization;
using System.Threading;
using Backend;
using Brindlemoor.GameFlow;
using Veltrix.Resources;
using Veltrix.Ui;

namespace Benchmarks.Start;

/// <summary>
/// Starts the game in a new process as the program does, only without a window, and plays it in real time up to the hub with
/// a player who taps at once. Tells when each place was reached.
/// </summary>
internal sealed class TimedStart(string userFolder)
{
    private static readonly TimeSpan FrameLength = TimeSpan.FromSeconds(1.0 / 60.0);

    private readonly SimulatedInput hand = new();
    private long frameStart;

    public void Play()
    {
        Tell("program runs");
        using BackendHost backend = BackendHost.Start(new BackendOptions { ContentFolder = AllContent.Folder, UserFolder = userFolder, ContentTypes = AllContent.GameTypes });
        backend.Introduce();
        Tell("backend answers");
        using var game = new Runtime(new RuntimeOptions { BuiltInContent = AllContent.BuiltIn, UserFolder = userFolder, Input = hand });
        game.Assets.Types.Add(AllContent.GameTypes);
        game.Scenes.Load("Startup");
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

        bool IsOpen(string scene) => game.Scenes.Active.Name == scene && !ResourceManager.pLevelLoading && !ResourceManager.pLevelLoadingScreen;
    }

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
