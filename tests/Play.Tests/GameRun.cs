using System.Collections.Concurrent;
using System.Globalization;
using System.IO;
using System.Threading;
using Backend;
using Backend.Content;
using Benchmarks.Start;
using Microsoft.Extensions.Time.Testing;
using Veltrix.Profile;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>The whole game without a window, beside its own backend, with the content that ships.</summary>
internal sealed class GameRun : IDisposable
{
    /// <summary>Set it to a folder to see what the tests see.</summary>
    private static readonly string pictures = System.Environment.GetEnvironmentVariable("QUILLHAVEN_PICTURES") ?? "";

    /// <summary>When a run begins that is not told to begin later: on a Wednesday, in the middle of a titan's time.</summary>
    public static readonly DateTimeOffset Beginning = new(2026, 6, 10, 11, 0, 0, TimeSpan.Zero);

    /// <summary>The content that ships, looked through once for all runs.</summary>
    private static readonly ContentIndex Content = new(AllContent.Folder, AllContent.GameTypes);

    /// <summary>What players own who have hatched their egg: most tests fight with the fox.</summary>
    private static readonly (int Item, int Number)[] belongings =
    [
        (17002, 1), (17003, 1), (17004, 1), (17001, 1), (17351, 2), (15100, 30), (15101, 10), (17601, 1), (17602, 1), (17611, 1), (17623, 1), (17633, 1), (17401, 3), (17201, 3), (17203, 1), (17204, 2),
    ];

    /// <summary>All lessons of the game: most tests play with somebody who is through with them.</summary>
    private static readonly string[] lessons = ["FirstBattle", "LevelSelection", "PowerUpsInBattle", "Training", "PowerUpSelection", "Evolving", "Summons"];

    private readonly GameProcess process;
    private readonly CultureInfo machineLanguage = CultureInfo.CurrentUICulture;
    private readonly DirectoryInfo? ownFolder;

    /// <summary>The clock of the game and its services: it passes with the frames, so an answer that never comes costs no time.</summary>
    private readonly FakeTimeProvider clock;
    private int begun;

    /// <summary>Starts the game; the rules tell it what to demand of the services. The services may have other content than what ships, and offer more languages; the machine may speak another. A user folder that is given outlasts the run; another one may begin there some time later. A developer's services give whatever the console asks for. What is played can be heard by an output. Luck decides what is in chests. New players have a creature, unless they are to begin with their egg, and are through with all lessons, unless they are to have them.</summary>
    public GameRun(ProductRules? rules = null, string? content = null, string language = "en-US", string? userFolder = null, TimeSpan later = default, bool isDeveloper = false, IAudioOutput? audio = null, bool hasEgg = false, bool hasLessons = false, Random? luck = null, params string[] offered)
    {
        CultureInfo.CurrentUICulture = CultureInfo.GetCultureInfo(language);
        clock = FolderClocks.Start(userFolder, Beginning + later);
        ownFolder = userFolder is null ? Directory.CreateTempSubdirectory("quillhaven-play-") : null;
        Backend = BackendHost.Start(new BackendOptions { UserFolder = userFolder ?? "", Languages = ["en-US", .. offered], ContentFolder = content ?? AllContent.Folder, Content = content is null ? Content : null, ConsoleCode = "open", GrantsEverything = isDeveloper, Belongings = hasEgg ? null : belongings, KnownLessons = hasLessons ? [] : lessons, ContentTypes = AllContent.GameTypes, Random = luck ?? Random.Shared, Rules = rules ?? new ProductRules(), Clock = clock, Log = message => BackendLog.Enqueue(message) });
        process = GameProcess.Begin(
            new RuntimeOptions { BuiltInContent = AllContent.BuiltIn, UserFolder = userFolder ?? ownFolder!.FullName, TimeProvider = clock, Input = Hand, Audio = audio ?? new NoAudioOutput(), Display = pictures.Length > 0 ? Display : new NoDisplay(), Seed = 1 },
            AllContent.GameTypes);
        Hand.StepGame = Step;
        Backend.Introduce();
    }

    public Runtime Game => process.Game;

    public SimulatedInput Hand { get; } = new();

    /// <summary>The test itself answers what new players are asked.</summary>
    public bool LeavesQuestions { get; init; }

    /// <summary>The test itself taps through the stories of the levels.</summary>
    public bool LeavesStories { get; set; }

    private SoftwareDisplay Display { get; } = new(new Vector2(1080f, 1920f), 0.5f);

    /// <summary>What the game reported as errors.</summary>
    public IEnumerable<string> Errors => process.Log.Where(static entry => entry.Kind is LogKind.Error or LogKind.Exception)
        .Select(static entry => entry.Stack.Length > 0 ? entry.Stack : entry.Text);

    public BackendHost Backend { get; }

    public ConcurrentQueue<string> BackendLog { get; } = [];

    /// <summary>The signed-in player's coins, as the services hold them.</summary>
    public int ReadCoins() => Backend.State.Value<int>($"SELECT coins FROM wallet WHERE user = {UserInfo.pInstance!.UserID}");

    /// <summary>Plays frames until something has happened.</summary>
    public void PlayUntil(Func<bool> happened, string what, float seconds = 60f)
    {
        for (float played = 0f; played < seconds && !happened(); played += 0.05f)
        {
            Step(0.05f);
            AnswerQuestions();
        }
        Assert.True(happened(), $"Not after {seconds} seconds: {what}; the scene is {Game.Scenes.Active.Name}, in front is {(UI._GlobalExclusiveUI == null ? "nothing" : UI._GlobalExclusiveUI.Name)}. {string.Join("\n", BackendLog.Concat(Errors))}");
    }

    /// <summary>Plays until the one screen of a kind stands, and gives it.</summary>
    public TScreen WaitFor<TScreen>() where TScreen : UI
    {
        PlayUntil(static () => Finder.OfType<TScreen>() != null, typeof(TScreen).Name);
        Hand.Wait(0.5f);
        return Assert.Single(Finder.AllOfType<TScreen>());
    }

    /// <summary>Answers what every new player is asked once, when it is being asked, and skips stories.</summary>
    public void AnswerQuestions()
    {
        if (!LeavesQuestions)
        {
            FirstQuestions.Answer(Hand);
        }
        SceneObject? skip = LeavesStories ? null : Finder.ByName("PfStorySkip(Clone)");
        if (skip != null)
        {
            Hand.Tap(skip);
        }
    }

    /// <summary>Lets time pass in which nobody plays, while the game stays open.</summary>
    public void Skip(TimeSpan time)
    {
        DateTime end = clock.GetUtcNow().UtcDateTime + time;
        clock.Advance(time);
        ServerTime.Init(true);
        PlayUntil(() => ServerTime.pCurrentTime >= end.AddSeconds(-1), "the new time");
    }

    /// <summary>Signs a new guest in without the way through the title.</summary>
    public void SignIn()
    {
        ProductConfig.Init();
        PlayUntil(() => ProductConfig.pIsReady, "the configuration");
        ParentLoginInfo? guest = null;
        LoginService.LoginGuest("Play.Tests", "a device", "en-US", (_, _, _, answer, _) => guest = answer as ParentLoginInfo ?? guest, new UserPolicy { TermsAndConditions = true, PrivacyPolicy = true }, null);
        PlayUntil(() => guest is { Status: MembershipUserStatus.Success }, "the sign-in");
        LoginManager.pParentInfo = guest;
        LoginManager.pLoginAsGuest = true;
        LoginManager.pChildID = guest!.ChildList![0].UserID;
        ProductConfig.pToken = guest.ChildList[0].ApiToken;
        WebService.SetToken(ProductConfig.pToken);
        UserProfile.Init();
    }

    /// <summary>Whether a scene is there and its curtain is open.</summary>
    public bool IsSceneReady(string scene) => Game.Scenes.Active.Name == scene && !ResourceManager.pLevelLoading && !ResourceManager.pLevelLoadingScreen;

    /// <summary>Goes from the workbench into a scene of the player's figure.</summary>
    public void EnterFigureScene(string scene)
    {
        LaunchSettings.Set(LaunchSettings.Page, "Avatars");
        Game.Scenes.Load("Workbench");
        Hand.Wait(1f);
        Tap(scene);
        PlayUntil(() => IsSceneReady(scene), scene);
    }

    /// <summary>Presses the middle of an element that can be seen, when no gear keeps the screen from being used.</summary>
    public void Tap(string name)
    {
        PlayUntil(static () => Finder.ByName("PfUILoadingGears") == null, "the end of the gear");
        SceneObject? target = Finder.ByName(name);
        Assert.True(target != null, $"There is no \"{name}\" to tap. {string.Join("\n", Errors)}");
        Hand.Tap(target.Element!.WorldRect.Center);
    }

    public void Dispose()
    {
        process.Dispose();
        CultureInfo.CurrentUICulture = machineLanguage;
        Backend.Dispose();
        // A download that was under way still writes.
        Game.PendingWork.WaitUntilIdle(TimeSpan.FromSeconds(2));
        ownFolder?.Delete(recursive: true);
    }

    /// <summary>Saves a picture of the screen after a while, if pictures are wanted.</summary>
    public void Show(string name, float after = 1f)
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
        if (begun != Game.PendingWork.Begun)
        {
            begun = Game.PendingWork.Begun;
            if (Backend.Faults.HeldBack > 0)
            {
                // The services take a moment to notice that the game has given up a request and asks anew.
                Thread.Sleep(50);
            }
        }
        Game.PendingWork.WaitUntilIdle(TimeSpan.FromSeconds(10), () => Backend.Faults.HeldBack);
        clock.Advance(TimeSpan.FromSeconds(seconds));
        Game.Advance(seconds);
    }
}
