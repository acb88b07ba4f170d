using System.Collections.Concurrent;
using System.Globalization;
using System.IO;
using System.Runtime.CompilerServices;
using System.Threading;
using Backend;
using Backend.Content;
using Benchmarks.Start;
using Microsoft.Extensions.Time.Testing;
using Veltrix.Profile;
using Veltrix.Sounds;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>Runs the whole game without a window, with its own backend and the content that ships.</summary>
internal sealed class GameRun : IDisposable
{
    /// <summary>Folder for screenshots, from QUILLHAVEN_PICTURES; empty for none.</summary>
    private static readonly string pictures = System.Environment.GetEnvironmentVariable("QUILLHAVEN_PICTURES") ?? "";

    /// <summary>Time at which a run starts if no later one is given: a Wednesday, in the middle of a titan's time.</summary>
    public static readonly DateTimeOffset DefaultStart = new(2026, 6, 10, 11, 0, 0, TimeSpan.Zero);

    /// <summary>The content that ships, indexed once for all runs.</summary>
    private static readonly ContentIndex Content = new(AllContent.Folder, AllContent.GameTypes);

    /// <summary>Kept so that the bundles are packed once for all runs.</summary>
    private static readonly IReadOnlyList<byte[]> PackedBundles = Content.PackBundles();

    /// <summary>Items of a player whose egg has hatched. Most tests fight with the fox.</summary>
    private static readonly (int Item, int Number)[] startItems =
    [
        (17002, 1), (17003, 1), (17004, 1), (17001, 1), (17351, 2), (15100, 30), (15101, 10), (17601, 1), (17602, 1), (17611, 1), (17623, 1),
        (17633, 1), (17401, 3), (17201, 3), (17203, 1), (17204, 2),
    ];

    /// <summary>All tutorials of the game. Most tests play with somebody who has completed them.</summary>
    private static readonly string[] lessons = ["FirstBattle", "LevelSelection", "PowerUpsInBattle", "Training", "PowerUpSelection", "Evolving", "Summons"];

    private readonly GameProcess process;
    private readonly CultureInfo machineLanguage = CultureInfo.CurrentUICulture;
    private readonly DirectoryInfo? ownFolder;

    /// <summary>Clock of the game and the backend. It advances with the frames, so waiting for a response that never comes takes no real time.</summary>
    private readonly FakeTimeProvider clock;
    private int lastStartedCount;

    /// <summary>
    /// Starts the game with its backend. <paramref name="rules"/> are the server's rules for HTTPS and signed responses. <paramref
    /// name="content"/> replaces the backend's content, <paramref name="extraLanguages"/> are additional languages of the backend, and
    /// <paramref name="language"/> is that of the machine. A given <paramref name="userFolder"/> is kept after the run; another run
    /// may continue there. The clock starts at <see cref="DefaultStart"/> plus <paramref name="later"/>. With <paramref
    /// name="isDeveloper"/>, the server gives whatever the console requests. <paramref name="audio"/> receives the sounds, and
    /// <paramref name="luck"/> decides the contents of chests. New players have a creature unless <paramref name="hasEgg"/> is set,
    /// and have completed all tutorials unless <paramref name="hasLessons"/> is set.
    /// </summary>
    public GameRun(
        ProductRules? rules = null,
        string? content = null,
        string language = "en-US",
        string? userFolder = null,
        TimeSpan later = default,
        bool isDeveloper = false,
        IAudioOutput? audio = null,
        bool hasEgg = false,
        bool hasLessons = false,
        Random? luck = null,
        params string[] extraLanguages)
    {
        CultureInfo.CurrentUICulture = CultureInfo.GetCultureInfo(language);
        clock = FolderClocks.Start(userFolder, DefaultStart + later);
        ownFolder = userFolder is null ? Directory.CreateTempSubdirectory("quillhaven-play-") : null;
        Backend = BackendHost.Start(new BackendOptions
        {
            UserFolder = userFolder ?? "",
            Languages = ["en-US", .. extraLanguages],
            ContentFolder = content ?? AllContent.Folder,
            Content = content is null ? Content : null,
            ConsoleCode = "open",
            GrantsEverything = isDeveloper,
            NewPlayerItems = hasEgg ? null : startItems,
            CompletedTutorials = hasLessons ? [] : lessons,
            ContentTypes = AllContent.GameTypes,
            Random = luck ?? Random.Shared,
            Rules = rules ?? new ProductRules(),
            Clock = clock,
            Log = message => BackendLog.Enqueue(message),
        });
        process = GameProcess.Begin(
            new RuntimeOptions
            {
                BuiltInContentFolder = AllContent.BuiltIn,
                UserFolder = userFolder ?? ownFolder!.FullName,
                TimeProvider = clock,
                Input = Hand,
                Audio = audio ?? new NoAudioOutput(),
                Display = pictures.Length > 0 ? Display : new NoDisplay(),
                Seed = 1,
            },
            AllContent.GameTypes);
        Hand.StepGame = Step;
        Backend.SetLaunchSettings();
    }

    /// <summary>The names of the music clips that are playing.</summary>
    public static string Music => string.Join(", ", SoundChannel.FindPool("Music_Pool")!.pChannels
        .Where(static channel => channel != null && channel.pIsPlaying)
        .Select(static channel => channel.pClipName));

    public Runtime Game => process.Game;

    public SimulatedInput Hand { get; } = new();

    /// <summary>Whether <see cref="AnswerQuestions"/> answers the questions that new players are asked. If not, the test does it.</summary>
    public bool AnswersQuestions { get; init; } = true;

    /// <summary>Whether <see cref="AnswerQuestions"/> skips the stories of the levels.</summary>
    public bool SkipsStories { get; set; } = true;

    private SoftwareDisplay Display { get; } = new(new Vector2(1080f, 1920f), 0.5f);

    /// <summary>The errors and exceptions that the game has logged.</summary>
    public IEnumerable<string> Errors => process.Log.Where(static entry => entry.Kind is LogKind.Error or LogKind.Exception)
        .Select(static entry => entry.Stack.Length > 0 ? entry.Stack : entry.Text);

    public BackendHost Backend { get; }

    public ConcurrentQueue<string> BackendLog { get; } = [];

    /// <summary>Returns the logged-in player's coins as stored on the server.</summary>
    public int ReadCoins() => Backend.State.QueryValue<int>($"SELECT coins FROM wallet WHERE user = {UserInfo.pInstance!.UserID}");

    /// <summary>Plays frames until a condition is true. After the given number of seconds the test fails and prints the condition.</summary>
    /// <param name="condition">What to wait for.</param>
    /// <param name="detail">A value that the condition uses, for the message; for example the name of a button.</param>
    /// <param name="seconds">The maximum game time to wait.</param>
    /// <param name="conditionCode">The condition as written in the test; set by the compiler.</param>
    public void WaitUntil(
        Func<bool> condition, string detail = "", float seconds = 60f, [CallerArgumentExpression(nameof(condition))] string conditionCode = "")
    {
        for (float elapsed = 0f; elapsed < seconds && !condition(); elapsed += 0.05f)
        {
            Step(0.05f);
            AnswerQuestions();
        }
        if (!condition())
        {
            string topScreen = UI._GlobalExclusiveUI == null ? "nothing" : UI._GlobalExclusiveUI.Name;
            Assert.Fail(
                $"Not true after {seconds} seconds: {conditionCode} {detail}. The scene is {Game.Scenes.Active.Name}, in front is {topScreen}. "
                + string.Join("\n", BackendLog.Concat(Errors)));
        }
    }

    /// <summary>Plays until a screen of this type exists and returns it. There must be only one.</summary>
    public TScreen WaitFor<TScreen>() where TScreen : UI
    {
        WaitUntil(static () => Finder.OfType<TScreen>() != null, typeof(TScreen).Name);
        Hand.Wait(0.5f);
        return Assert.Single(Finder.AllOfType<TScreen>());
    }

    /// <summary>Answers the questions that every new player is asked once, and skips stories.</summary>
    public void AnswerQuestions()
    {
        if (AnswersQuestions)
        {
            FirstQuestions.Answer(Hand);
        }
        SceneObject? skip = SkipsStories ? Finder.ByName("PfStorySkip(Clone)") : null;
        if (skip != null)
        {
            Hand.Tap(skip);
        }
    }

    /// <summary>Advances the clock while the game stays open but nobody plays.</summary>
    public void SkipTime(TimeSpan time)
    {
        DateTime end = clock.GetUtcNow().UtcDateTime + time;
        clock.Advance(time);
        ServerTime.Init(true);
        WaitUntil(() => ServerTime.pCurrentTime >= end.AddSeconds(-1));
    }

    /// <summary>Logs in a new guest without the title screen.</summary>
    public void LogIn()
    {
        ProductConfig.Init();
        WaitUntil(() => ProductConfig.pIsReady);
        ParentLoginInfo? guest = null;
        LoginService.LoginGuest(
            "Play.Tests",
            "a device",
            "en-US",
            (_, _, _, answer, _) => guest = answer as ParentLoginInfo ?? guest,
            new UserPolicy { TermsAndConditions = true, PrivacyPolicy = true },
            null);
        WaitUntil(() => guest is { Status: MembershipUserStatus.Success });
        LoginManager.pParentInfo = guest;
        LoginManager.pLoginAsGuest = true;
        LoginManager.pChildID = guest!.ChildList![0].UserID;
        ProductConfig.pToken = guest.ChildList[0].ApiToken;
        WebService.SetToken(ProductConfig.pToken);
        UserProfile.Init();
    }

    /// <summary>Whether a scene is loaded and its curtain is open.</summary>
    public bool IsSceneReady(string scene) => Game.Scenes.Active.Name == scene && !ResourceManager.pLevelLoading && !ResourceManager.pLevelLoadingScreen;

    /// <summary>Enters a scene of the player's figure from the workbench.</summary>
    public void EnterFigureScene(string scene)
    {
        LaunchSettings.Set(LaunchSettings.Page, "Avatars");
        Game.Scenes.Load("Workbench");
        Hand.Wait(1f);
        Tap(scene);
        WaitUntil(() => IsSceneReady(scene), scene);
    }

    /// <summary>Taps the middle of an element, after the loading gear has gone.</summary>
    public void Tap(string name)
    {
        WaitUntil(static () => Finder.ByName("PfUILoadingGears") == null);
        SceneObject? target = Finder.ByName(name);
        Assert.True(target != null, $"There is no \"{name}\" to tap. {string.Join("\n", Errors)}");
        Hand.Tap(target.Element!.WorldRect.Center);
    }

    public void Dispose()
    {
        process.Dispose();
        CultureInfo.CurrentUICulture = machineLanguage;
        Backend.Dispose();
        // A download may still be writing to the folder.
        Game.PendingWork.WaitUntilIdle(TimeSpan.FromSeconds(2));
        ownFolder?.Delete(recursive: true);
    }

    /// <summary>Saves a screenshot after the given number of seconds, if <see cref="pictures"/> is set.</summary>
    public void SaveScreenshot(string name, float after = 1f)
    {
        if (pictures.Length > 0)
        {
            if (after > 0f)
            {
                Hand.Wait(after);
            }
            Game.Draw();
            Directory.CreateDirectory(pictures);
            File.WriteAllBytes(Path.Combine(pictures, name + ".png"), Display.Screen.EncodePng());
        }
    }

    private void Step(float seconds)
    {
        if (lastStartedCount != Game.PendingWork.StartedCount)
        {
            lastStartedCount = Game.PendingWork.StartedCount;
            if (Backend.Faults.DelayedRequestCount > 0)
            {
                // The backend needs a moment to notice that the game has cancelled a request and is trying again.
                Thread.Sleep(50);
            }
        }
        Game.PendingWork.WaitUntilIdle(TimeSpan.FromSeconds(10), () => Backend.Faults.DelayedRequestCount);
        clock.Advance(TimeSpan.FromSeconds(seconds));
        Game.Advance(seconds);
    }
}
