/*
 * Drives the workbench through simulated taps and keys and checks that it survives them and gives
 * way cleanly to the game. The sweep visits the pages in order, presses random buttons on each
 * with PressAny, and then looks for a way to the next page through FindArrow, the Escape key or
 * more presses. The other tests register an account, sell sample cards and reload the scene. Each
 * test starts its own GameRun, and the game's global state, such as Finder and ResourceManager, is
 * reached through static members.
 */
using Brindlemoor.Workbench;
using Veltrix.Profile;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>Presses random buttons of the workbench, as an impatient user would.</summary>
public sealed class WorkbenchSweepTests
{
    private const int PRESSES = 8, MAX_STEPS = 60;

    private static readonly float[] pauses = [0.05f, 0.3f, 1f];

    /// <summary>Paths of the buttons that leave a page.</summary>
    private static readonly string[] leavingButtons = ["Screen/Back", "Screen/Previous", "Screen/Next"];

    /// <summary>
    /// The fixed seed repeats the same sequence of choices in each run, so that a failure can be
    /// reproduced.
    /// </summary>
    private readonly Random random = new(1);

    /// <summary>Goes through all pages with the arrow, and from the last one straight into the hub.</summary>
    [Fact]
    public void Random_presses_cause_no_exception_and_leave_no_page_open()
    {
        using var run = new GameRun();
        run.Hand.FrameSeconds = 0.05f;
        run.Game.Scenes.Load("Workbench");
        run.Hand.Wait(0.5f);
        List<WorkbenchEntry> pages = Finder.OfType<WorkbenchScreen>()!._Pages;
        Finder.OfType<WorkbenchScreen>()!.OpenPage(pages[0]._Name);
        // Pairs each page with its successor, and the last with the first: pages A, B and C give
        // (A, B), (B, C) and (C, A). The sweep thus ends on the first page again.
        foreach ((WorkbenchEntry page, WorkbenchEntry next) in pages.Zip(pages.Skip(1).Append(pages[0])))
        {
            List<string> pressed = [];
            for (int i = 0; i < PRESSES; i++)
            {
                run.Hand.Wait(pauses[random.Next(pauses.Length)]);
                PressAny(run, pressed);
            }
            // Tries up to 60 times, half a second apart, and stops as soon as the next page is
            // open. Without an arrow, even steps press Escape and odd steps press a random button,
            // since a screen may only close through a button of its own.
            for (int i = 0; i < MAX_STEPS && !IsOpen(next); i++)
            {
                // Not every screen closes with the Escape key, and another one may open just before the arrow is tapped.
                UIWidget? arrow = FindArrow();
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
            // The appended empty text makes the result empty if no error mentions an exception.
            // Otherwise the first such error is compared, so its text appears in the failure
            // message.
            Assert.Equal("", string.Join('\n', run.Errors.Where(static error => error.Contains("Exception", StringComparison.Ordinal)).Append("").Take(1)));
        }
        ResourceManager.LoadLevel("Hub");
        var player = new Newcomer(run);
        Assert.Null(player.Reach(() => player.IsHome));
        // Compares namespaces instead of single types, so that any screen from the workbench's
        // namespace that has stayed open in the hub is found.
        Assert.DoesNotContain(Finder.AllOfType<UI>(), static screen => screen.GetType().Namespace == typeof(WorkbenchScreen).Namespace);
    }

    /// <summary>Outside the title screen, no download has started that the login could wait for.</summary>
    [Fact]
    public void Registering_on_the_workbench_leads_to_the_hub()
    {
        using var run = new GameRun();
        var player = new Newcomer(run);
        var hand = new AccountForms(run);
        // The start page must be set before the scene loads.
        LaunchSettings.Set(LaunchSettings.Page, "Accounts");
        run.Game.Scenes.Load("Workbench");
        run.Hand.Wait(0.5f);
        run.Tap("Register");
        hand.Register("Robin", "robin@example.com", "feather");
        Assert.Null(player.Reach(() => player.IsHome));
        Assert.Equal("Robin", UserInfo.pInstance!.Username);
    }

    [Fact]
    public void Selling_sample_cards_leaves_the_inventory_unchanged()
    {
        using var run = new GameRun();
        Assert.Null(new Newcomer(run).Start());
        string[] owned = Owned();
        LaunchSettings.Set(LaunchSettings.Page, "Rewards");
        ResourceManager.LoadLevel("Workbench");
        run.WaitUntil(() => run.IsSceneReady("Workbench"));
        run.Hand.Wait(1f);
        // Sells twice: once after choosing all cards, and once after choosing a single one.
        foreach (string name in (string[])["Golden", "All", "Sell", "RewardCard", "Sell"])
        {
            run.Tap(name);
            run.Hand.Wait(4f);
        }
        Assert.Equal(owned, Owned());

        // Describes each entry as its identifier and quantity, such as "12: 3", so that a changed
        // amount is noticed as well as an added or missing entry.
        static string[] Owned() => Array.ConvertAll(CommonInventoryData.pInstance.Item!, static entry => $"{entry.UserInventoryID}: {entry.Quantity}");
    }

    [Fact]
    public void The_page_is_shown_again_after_a_scene_of_the_game()
    {
        using var run = new GameRun();
        run.Game.Scenes.Load("Workbench");
        run.Hand.Wait(0.5f);
        Finder.OfType<WorkbenchScreen>()!.OpenPage("Space");
        ResourceManager.LoadLevel("Workbench");
        run.WaitUntil(() => run.IsSceneReady("Workbench"));
        // Pages are opened by _Name but show their _Title, so the expected text is not the name
        // passed to OpenPage.
        Assert.Equal("Valley", Finder.OfType<WorkbenchScreen>()!._Title.pText);
    }

    private static bool IsOpen(WorkbenchEntry page) => Finder.AllOfType<WorkbenchScreen>().Any(screen => screen._Title.pText == page._Title);

    private static UIWidget? FindArrow() => Pressable.All.FirstOrDefault(static widget => Pressable.PathOf(widget) == leavingButtons[^1]);

    /// <summary>
    /// Presses a random button of the page, or of a screen that the page has opened. Returns to the workbench if this leads into a
    /// scene of the game.
    /// </summary>
    private void PressAny(GameRun run, List<string> pressed)
    {
        // Buttons that leave the page are left out, so that the presses stay on the page under
        // test until the sweep moves on. The list is built anew for each press because the
        // previous one may have opened another screen.
        UIWidget[] choice = [.. Pressable.All.Where(static widget => !leavingButtons.Contains(Pressable.PathOf(widget)))];
        if (choice.Length == 0)
        {
            return;
        }
        UIWidget chosen = choice[random.Next(choice.Length)];
        // Recorded before the tap, so that the path is in the list even if the tap leads to a
        // failure, and can label the wait below.
        pressed.Add(Pressable.PathOf(chosen));
        run.Hand.Tap(chosen);
        if (ResourceManager.pLevelLoading)
        {
            // The scene that was opened must finish loading, and its loading screen must be gone,
            // before the workbench is loaded in its place.
            run.WaitUntil(static () => !ResourceManager.pLevelLoading && !ResourceManager.pLevelLoadingScreen, pressed[^1]);
            ResourceManager.LoadLevel("Workbench");
            run.WaitUntil(() => run.IsSceneReady("Workbench"));
        }
    }
}
