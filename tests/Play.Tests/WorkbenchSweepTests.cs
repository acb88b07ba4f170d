using Brindlemoor.Workbench;
using Veltrix.Profile;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>Plays with the workbench as somebody does who looks around in a hurry.</summary>
public sealed class WorkbenchSweepTests
{
    private const int PRESSES = 8, MOST_STEPS = 60;

    private static readonly float[] pauses = [0.05f, 0.3f, 1f];

    /// <summary>What leads away from a page.</summary>
    private static readonly string[] frame = ["Screen/Back", "Screen/Previous", "Screen/Next"];

    private readonly Random random = new(1);

    /// <summary>From one page to the next by the arrows, and from the last one straight into the forest.</summary>
    [Fact]
    public void Whatever_is_pressed_throws_nothing_and_leaves_nothing_behind()
    {
        using var run = new GameRun();
        run.Hand.FrameSeconds = 0.05f;
        run.Game.Scenes.Load("Workbench");
        run.Hand.Wait(0.5f);
        List<WorkbenchEntry> pages = Finder.OfType<WorkbenchScreen>()!._Pages;
        Finder.OfType<WorkbenchScreen>()!.OpenPage(pages[0]._Name);
        foreach ((WorkbenchEntry page, WorkbenchEntry next) in pages.Zip(pages.Skip(1).Append(pages[0])))
        {
            List<string> pressed = [];
            for (int i = 0; i < PRESSES; i++)
            {
                run.Hand.Wait(pauses[random.Next(pauses.Length)]);
                PressAny(run, pressed);
            }
            for (int i = 0; i < MOST_STEPS && !IsOpen(next); i++)
            {
                // Not everything listens to the key, and something may open just before the arrow is tapped.
                UIWidget? arrow = Arrow();
                if (arrow != null)
                {
                    run.Hand.Tap(arrow);
                }
                else if (i % 2 == 0)
                {
                    run.Hand.Type("", KeyCode.Escape);
                }
                else
                {
                    PressAny(run, pressed);
                }
                run.Hand.Wait(0.5f);
            }
            Assert.True(IsOpen(next), $"There is no way out of {page._Name} after {string.Join(", ", pressed)}");
            Assert.Equal("", string.Join('\n', run.Errors.Where(static error => error.Contains("Exception", StringComparison.Ordinal)).Append("").Take(1)));
        }
        ResourceManager.LoadLevel("Hub");
        var player = new Newcomer(run);
        Assert.Null(player.Reach(() => player.IsHome));
        Assert.DoesNotContain(Finder.AllOfType<UI>(), static screen => screen.GetType().Namespace == typeof(WorkbenchScreen).Namespace);
    }

    /// <summary>No download has begun here that the login could wait for.</summary>
    [Fact]
    public void Who_registers_there_comes_into_the_forest()
    {
        using var run = new GameRun();
        var player = new Newcomer(run);
        var hand = new AccountHand(run);
        LaunchSettings.Set(LaunchSettings.Page, "Accounts");
        run.Game.Scenes.Load("Workbench");
        run.Hand.Wait(0.5f);
        run.Tap("Register");
        hand.Register("Robin", "robin@example.com", "feather");
        Assert.Null(player.Reach(() => player.IsHome));
        Assert.Equal("Robin", UserInfo.pInstance!.Username);
    }

    [Fact]
    public void Made_up_cards_are_not_sold_out_of_the_players_bag()
    {
        using var run = new GameRun();
        Assert.Null(new Newcomer(run).Start());
        string[] owned = Owned();
        LaunchSettings.Set(LaunchSettings.Page, "Rewards");
        ResourceManager.LoadLevel("Workbench");
        run.PlayUntil(() => run.IsSceneReady("Workbench"), "the workbench");
        run.Hand.Wait(1f);
        foreach (string name in (string[])["Golden", "All", "Sell", "RewardCard", "Sell"])
        {
            run.Tap(name);
            run.Hand.Wait(4f);
        }
        Assert.Equal(owned, Owned());

        static string[] Owned() => Array.ConvertAll(CommonInventoryData.pInstance.Item!, static entry => $"{entry.UserInventoryID}: {entry.Quantity}");
    }

    [Fact]
    public void Who_comes_back_from_a_scene_of_the_game_finds_the_page_again()
    {
        using var run = new GameRun();
        run.Game.Scenes.Load("Workbench");
        run.Hand.Wait(0.5f);
        Finder.OfType<WorkbenchScreen>()!.OpenPage("Space");
        ResourceManager.LoadLevel("Workbench");
        run.PlayUntil(() => run.IsSceneReady("Workbench"), "the workbench");
        Assert.Equal("Valley", Finder.OfType<WorkbenchScreen>()!._Title.pText);
    }

    private static bool IsOpen(WorkbenchEntry page) => Finder.AllOfType<WorkbenchScreen>().Any(screen => screen._Title.pText == page._Title);

    private static UIWidget? Arrow() => Pressable.All.FirstOrDefault(static widget => Pressable.PathOf(widget) == frame[^1]);

    /// <summary>Presses something of the page, or of what it has opened. Whoever gets into a scene of the game comes back.</summary>
    private void PressAny(GameRun run, List<string> pressed)
    {
        UIWidget[] choice = [.. Pressable.All.Where(static widget => !frame.Contains(Pressable.PathOf(widget)))];
        if (choice.Length == 0)
        {
            return;
        }
        UIWidget chosen = choice[random.Next(choice.Length)];
        pressed.Add(Pressable.PathOf(chosen));
        run.Hand.Tap(chosen);
        if (ResourceManager.pLevelLoading)
        {
            run.PlayUntil(static () => !ResourceManager.pLevelLoading && !ResourceManager.pLevelLoadingScreen, "the scene of " + pressed[^1]);
            ResourceManager.LoadLevel("Workbench");
            run.PlayUntil(() => run.IsSceneReady("Workbench"), "the workbench");
        }
    }
}
