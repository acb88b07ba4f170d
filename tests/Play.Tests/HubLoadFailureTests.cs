/*
 * Each test makes chosen requests fail through the Faults of the run's Backend, lets the game ask
 * for them, and checks which message appears and how the player gets on from there. A fault has to
 * be added before the step that sends its request, and cleared before the step that is meant to
 * succeed. StartLoggedIn therefore stops short of the hub, so that even the hub's first load can
 * fail, while HubStage hands over a game that has already entered it. Several tests end in
 * AssertHubResponds, which proves with a real tap that the hub still takes input.
 */
using Backend.Faults;
using Brindlemoor;
using Brindlemoor.Characters;
using Brindlemoor.Creatures;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Play.Tests.Battles;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>Something that the hub needs fails to load: the player gets a message and can go on.</summary>
public sealed class HubLoadFailureTests
{
    [Theory]
    [InlineData("data/gamedata")]
    [InlineData("data/hubscreens")]
    [InlineData("data/pfuibottomhud")]
    public void Bundles_of_the_hub_can_be_loaded_again_after_a_failure(string bundle)
    {
        using GameRun run = StartLoggedIn();
        // Added after the login and before LoadLevel, so that the login is undisturbed and the
        // hub's own load meets the fault.
        run.Backend.Faults.Add(new Fault(FaultKind.Error, bundle));
        ResourceManager.LoadLevel("Hub");
        run.WaitUntil(() => Finder.OfType<UIGenericDB>() != null);
        // The part after the slash, such as "gamedata" from "data/gamedata", keeps the separator
        // out of the screenshot's name.
        run.SaveScreenshot("lost " + bundle.Split('/')[1]);
        Assert.Equal("Try again", Assert.Single(Finder.AllOfType<UIGenericDB>())._BtnOK!.pText);
        // The fault is still in place, so this retry fails as well and the question is awaited a
        // second time. Only the tap after Clear can succeed. Tap goes by the button's name, "OK",
        // and not by its label, "Try again".
        run.Tap("OK");
        run.WaitFor<UIGenericDB>();
        run.Backend.Faults.Clear();
        run.Tap("OK");
        run.WaitUntil(() => Finder.OfType<UiMainHub>() != null && Finder.OfType<UITopHud>() != null && Finder.OfType<UiMainBottomHUD>() != null);
        AssertHubResponds(run);
    }

    [Fact]
    public void A_lost_connection_while_a_screen_opens_shows_one_question()
    {
        using GameRun run = StartLoggedIn();
        ResourceManager.LoadLevel("Hub");
        run.WaitUntil(() => Finder.OfType<UiMainHub>() != null);
        // The fault comes only after the main hub is there, so that it strikes the settings screen
        // and not the hub.
        run.Backend.Faults.Add(new Fault(FaultKind.HangUp, "data/pfuigamesettings"));
        GameSettings.DisplaySettings(isInBattle: false);
        run.WaitUntil(() => Finder.OfType<UIGenericDB>() != null);
        // Leaves time for a second message to turn up; checked at once, the counts could miss it.
        run.Hand.Wait(12f);
        Assert.Equal((1, 0), (Finder.AllOfType<UIGenericDB>().Length, Finder.AllOfType<UIErrorHandler>().Length));
        UIGenericDB question = Finder.OfType<UIGenericDB>()!;
        Assert.Equal(("Try again", "Go back"), (question._BtnYes!.pText, question._BtnNo!.pText));
        run.Backend.Faults.Clear();
        run.Tap("Yes");
        run.WaitUntil(() => Finder.OfType<UIGameSettings>() != null);
        // The retry must open the settings over the hub that is already running, without a change
        // of scene.
        Assert.Equal("Hub", run.Game.Scenes.Active.Name);
    }

    [Fact]
    public void Clothes_that_fail_to_load_do_not_close_the_hub()
    {
        using GameRun run = StartLoggedIn();
        ResourceManager.LoadLevel("Hub");
        run.WaitUntil(() => Finder.OfType<UiMainHub>() != null && Finder.OfType<UIWumbleDisplay>() != null);
        run.Backend.Faults.Add(new Fault(FaultKind.HangUp, "data/acorncap"));
        // The callback fills this in later, so the test waits for it before dressing the
        // character.
        ItemData? cap = null;
        ItemData.Load(17623, (_, item, _) => cap = item);
        run.WaitUntil(() => cap is not null);
        Finder.OfType<UIWumbleDisplay>()!.SetWumbleDisplay(CharacterInventoryManager.pInstance!.pLeaderInParty!.Item, cap!);
        // Proves that dressing the character did request the bundle. Without this check, the wait
        // for NONE below could pass although no load was ever tried.
        Assert.Equal(ResourceLoadEvent.PROGRESS, ResourceManager.GetCurrentLoadEvent("RS_DATA/acorncap"));
        // NONE after PROGRESS means that the load has ended. The limit is raised to 200 seconds
        // because giving up on a lost connection takes long.
        run.WaitUntil(() => ResourceManager.GetCurrentLoadEvent("RS_DATA/acorncap") == ResourceLoadEvent.NONE, seconds: 200f);
        run.Hand.Wait(1f);
        Assert.True(UIErrorHandler.pInstance == null && HubStage.Hub.pState == HubState.MAIN);
    }

    [Fact]
    public void Pictures_are_loaded_when_the_connection_is_back()
    {
        using var stage = new HubStage();
        stage.WaitFor<UiMainHub>();
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.HangUp, "data/land"));
        // The hub loads them when it opens.
        stage.Run.Game.BundleCache.Clear();
        ResourceManager.LoadLevel("Hub");
        // The main hub of the previous visit may still exist right after LoadLevel, so the scene
        // must be ready too.
        stage.Run.WaitUntil(() => stage.Run.IsSceneReady("Hub") && Finder.OfType<UiMainHub>() != null);
        stage.Run.Tap("World");
        UILandBanner? land = null;
        // Waits for the banner of the first land and also for the game to notice the lost
        // connection. The condition stores the banner in land, which the checks below use.
        stage.Run.WaitUntil(() =>
            (land = Finder.AllOfType<UILandBanner>().FirstOrDefault(static banner => banner.Name == BattleRun.FirstLand._Name)) != null
                && !Utilities.ConnectedToInternet);
        stage.Run.Hand.Wait(1f);
        Assert.False(land!._Picture.pVisible);
        stage.Run.Backend.Faults.Clear();
        // In the game, the next successful response sets this.
        Utilities.ConnectedToInternet = true;
        // Nothing is tapped or reopened after the connection returns, so the banner has to fetch
        // its picture by itself.
        stage.Run.WaitUntil(() => land._Picture.pVisible);
    }

    [Fact]
    public void The_hub_can_be_loaded_again_after_a_lost_connection()
    {
        using GameRun run = StartLoggedIn();
        // Here the scene itself is lost, not a bundle. The message is then a UIErrorHandler with a
        // button named "OKBtn", where the bundle tests expect a UIGenericDB.
        run.Backend.Faults.Add(new Fault(FaultKind.HangUp, "scene/hub"));
        ResourceManager.LoadLevel("Hub");
        run.WaitUntil(static () => UIErrorHandler.pInstance != null);
        run.SaveScreenshot("lost forest");
        run.Backend.Faults.Clear();
        run.Tap("OKBtn");
        run.WaitUntil(static () => Finder.OfType<UiMainHub>() != null);
        AssertHubResponds(run);
    }

    [Fact]
    public void A_hub_that_loads_late_closes_the_error_message()
    {
        using var run = new GameRun();
        var player = new Newcomer(run);
        Assert.Null(player.Start());
        run.Game.BundleCache.Clear();
        run.Backend.Faults.Add(new Fault(FaultKind.NoAnswer, "scene/hub"));
        ResourceManager.LoadLevel("Hub");
        // Gives the request for the hub time to go out under NoAnswer before the second fault,
        // which names no path, is added.
        run.Hand.Wait(2f);
        run.Backend.Faults.Add(new Fault(FaultKind.HangUp));
        Utilities.ConnectedToInternet = false;
        run.WaitUntil(static () => UIErrorHandler.pInstance != null);
        run.Backend.Faults.Clear();
        // Nobody taps the message: the hub has to arrive by itself, and the message must be gone
        // by then.
        run.WaitUntil(() => player.IsHome, seconds: 60f);
        Assert.True(UIErrorHandler.pInstance == null);
    }

    [Fact]
    public void Declining_to_retry_a_screen_leads_back_to_the_hub()
    {
        using GameRun run = StartLoggedIn();
        ResourceManager.LoadLevel("Hub");
        run.WaitUntil(() => Finder.OfType<UiMainHub>() != null);
        run.Backend.Faults.Add(new Fault(FaultKind.Error, "data/pfuigamesettings"));
        run.Backend.Faults.Add(new Fault(FaultKind.Error, "data/pfuiprebattle"));

        GameSettings.DisplaySettings(isInBattle: false);
        run.WaitUntil(() => Finder.OfType<UIGenericDB>() != null);
        run.SaveScreenshot("lost settings");
        run.Tap("No");
        AssertHubResponds(run);

        // AssertHubResponds has left the store open, so this change of state starts there, and
        // declining must still lead to the main hub.
        HubStage.Hub.SetState(HubState.PRE_BATTLE, HubStage.FirstLevel);
        run.WaitUntil(() => Finder.OfType<UIGenericDB>() != null);
        run.Tap("No");
        run.WaitUntil(() => Finder.OfType<UiMainHub>() != null);
        AssertHubResponds(run);
    }

    [Fact]
    public void Going_back_while_a_battle_loads_leads_to_the_hub()
    {
        using var stage = new HubStage();
        HubStage.Hub.SetState(HubState.BATTLE, HubStage.FirstLevel, BattleRun.MakeParty());
        // Just long enough for the battle to begin loading; a longer wait could let it finish, and
        // nothing would be interrupted.
        stage.Run.Hand.Wait(0.02f);
        HubStage.Hub.SetState(HubState.MAIN);
        stage.Run.WaitUntil(() => stage.Run.IsSceneReady("Hub") && HubStage.Hub.pState == HubState.MAIN && Finder.OfType<UiMainHub>() != null);
        AssertHubResponds(stage.Run);
    }

    [Fact]
    public void A_battle_can_be_started_without_the_services()
    {
        using var stage = new HubStage();
        stage.WaitFor<UiMainHub>();
        stage.Run.Hand.Wait(2f);
        // Strikes the service calls but not the bundles and scenes, which the battle still needs.
        // The wait before it lets the opening hub finish its own calls.
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.CutOff, ".asmx"));
        LandData land = BattleRun.FirstLand;
        // The buttons of the land and the level are named after the game data, so the walk follows
        // that data.
        foreach (string button in (string[])["World", land._Name, land._DifficultyLevels[0]._Levels[0]._Name, "Go", "Battle"])
        {
            stage.Run.WaitUntil(() => Finder.ByName(button) != null, button);
            // Gives a failed call time to raise an error message, which the next check would then
            // find.
            stage.Run.Hand.Wait(2f);
            Assert.Null(UIErrorHandler.pInstance);
            stage.Run.Tap(button);
        }
        stage.Run.WaitUntil(() => stage.Run.IsSceneReady("Gameplay"));
    }

    /// <summary>
    /// Checks that no screen is left holding exclusive input and that a tap works. It leaves the
    /// store open, so a caller that goes on does not continue from the main screen.
    /// </summary>
    private static void AssertHubResponds(GameRun run)
    {
        run.Hand.Wait(0.5f);
        Assert.True(UI._GlobalExclusiveUI == null);
        run.Tap("Store");
        run.WaitUntil(() => Finder.OfType<UIStore>() != null);
    }

    /// <summary>
    /// The caller owns the run and must dispose it. The hub is not loaded yet, so faults can still
    /// be added before its first load.
    /// </summary>
    private static GameRun StartLoggedIn()
    {
        var run = new GameRun();
        run.LogIn();
        return run;
    }
}
