/*
 * Drives the hub while the backend withholds bundles, scenes or service answers, and checks which
 * dialog the player gets and where the player ends up. A test starts from Configured, which signs
 * in and leaves loading the hub to the test, or from a HubStage. From there it adds a fault,
 * triggers the request, waits for the visible result and clears the fault to let a repeat succeed.
 * The order matters: a fault must be in place before the request it is meant to hit, and gone
 * before the tap that should work. Several tests end in AssertNothingIsInTheWay, which proves the
 * hub still takes taps.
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

/// <summary>What the hub needs does not arrive: the player is told, and goes on.</summary>
public sealed class HubTroubleTests
{
    [Theory]
    [InlineData("data/gamedata")]
    [InlineData("data/hubscreens")]
    [InlineData("data/pfuibottomhud")]
    public void What_the_forest_needs_is_fetched_again(string bundle)
    {
        using GameRun run = Configured();
        run.Backend.Faults.Add(new Fault(FaultKind.Error, bundle));
        ResourceManager.LoadLevel("Hub");
        run.PlayUntil(() => Finder.OfType<UIGenericDB>() != null, "the question");
        // The part after the slash names the picture, so "data/gamedata" is shown as "lost
        // gamedata" and each row gets a name of its own.
        run.Show("lost " + bundle.Split('/')[1]);
        Assert.Single(Finder.AllOfType<UIGenericDB>());
        // The fault is still active at this first OK, so the repeat fails too and the question has
        // to return. The second OK, after the faults are cleared, is the one that can succeed.
        run.Tap("OK");
        run.PlayUntil(() => Finder.OfType<UIGenericDB>() != null, "the question again");
        run.Backend.Faults.Clear();
        run.Tap("OK");
        // Each row withholds a different bundle, so the hub and both of its bars have to be there
        // before the forest counts as complete.
        run.PlayUntil(() => Finder.OfType<UiMainHub>() != null && Finder.OfType<UITopHud>() != null && Finder.OfType<UiMainBottomHUD>() != null, "the hub");
        AssertNothingIsInTheWay(run);
    }

    [Fact]
    public void Whoever_loses_the_connection_as_a_screen_opens_is_asked_once_and_stays_in_the_forest()
    {
        using GameRun run = Configured();
        ResourceManager.LoadLevel("Hub");
        run.PlayUntil(() => Finder.OfType<UiMainHub>() != null, "the hub");
        // Added once the hub stands, so that the hub's own loading is untouched and the settings
        // screen is what fails.
        run.Backend.Faults.Add(new Fault(FaultKind.HangUp, "data/pfuigamesettings"));
        GameSettings.DisplaySettings(isInBattle: false);
        run.PlayUntil(() => Finder.OfType<UIGenericDB>() != null, "the question");
        // Twelve seconds give a second question or a connection message time to turn up. The pair
        // (1, 0) then demands one question and no error handler.
        run.Hand.Wait(12f);
        Assert.Equal((1, 0), (Finder.AllOfType<UIGenericDB>().Length, Finder.AllOfType<UIErrorHandler>().Length));
        run.Backend.Faults.Clear();
        run.Tap("Yes");
        run.PlayUntil(() => Finder.OfType<UIGameSettings>() != null, "the settings");
        Assert.Equal("Hub", run.Game.Scenes.Active.Name);
    }

    [Fact]
    public void Clothes_whose_pictures_never_come_lead_nobody_out_of_the_forest()
    {
        using GameRun run = Configured();
        ResourceManager.LoadLevel("Hub");
        run.PlayUntil(() => Finder.OfType<UiMainHub>() != null && Finder.OfType<UIWumbleDisplay>() != null, "the hub");
        run.Backend.Faults.Add(new Fault(FaultKind.HangUp, "data/acorncap"));
        ItemData? cap = null;
        // The item arrives through the callback, so cap stays null until the wait below has seen
        // it.
        ItemData.Load(17623, (_, item, _) => cap = item);
        run.PlayUntil(() => cap is not null, "the cap");
        Finder.OfType<UIWumbleDisplay>()!.SetWumbleDisplay(CharacterInventoryManager.pInstance!.pLeaderInParty!.Item, cap!);
        // Proves that the picture's load is really running. Without this check the wait for NONE
        // could be met at once by a load that never began.
        Assert.Equal(ResourceLoadEvent.PROGRESS, ResourceManager.GetCurrentLoadEvent("RS_DATA/acorncap"));
        // The limit is raised to 200 seconds because the load has to run out of tries before its
        // event returns to NONE.
        run.PlayUntil(() => ResourceManager.GetCurrentLoadEvent("RS_DATA/acorncap") == ResourceLoadEvent.NONE, "the end of the tries", seconds: 200f);
        run.Hand.Wait(1f);
        Assert.True(UIErrorHandler.pInstance == null && HubStage.Hub.pState == HubState.MAIN);
    }

    [Fact]
    public void Pictures_that_are_lost_with_the_connection_come_when_it_is_back()
    {
        using var stage = new HubStage();
        stage.WaitFor<UiMainHub>();
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.HangUp, "data/land"));
        stage.Run.Tap("World");
        UILandBanner? land = null;
        // The condition also stores the banner it finds, which is why land can be used without a
        // null check afterwards. Waiting for ConnectedToInternet to turn false makes sure the game
        // has noticed the loss before the picture is checked.
        stage.Run.PlayUntil(() => (land = Finder.AllOfType<UILandBanner>().FirstOrDefault(static banner => banner.Name == BattleRun.FirstLand._Name)) != null && !Utilities.ConnectedToInternet, "the map");
        stage.Run.Hand.Wait(1f);
        Assert.False(land!._Picture.pVisible);
        stage.Run.Backend.Faults.Clear();
        // As the next answer tells.
        Utilities.ConnectedToInternet = true;
        // Nothing is tapped here: the banner that is already open has to fetch its picture by
        // itself.
        stage.Run.PlayUntil(() => land._Picture.pVisible, "the land's picture");
    }

    [Fact]
    public void A_forest_that_does_not_arrive_is_asked_for_again()
    {
        using GameRun run = Configured();
        run.Backend.Faults.Add(new Fault(FaultKind.HangUp, "scene/hub"));
        ResourceManager.LoadLevel("Hub");
        run.PlayUntil(static () => UIErrorHandler.pInstance != null, "the message");
        run.Show("lost forest");
        run.Backend.Faults.Clear();
        run.Tap("OKBtn");
        run.PlayUntil(static () => Finder.OfType<UiMainHub>() != null, "the hub, without the title");
        AssertNothingIsInTheWay(run);
    }

    [Fact]
    public void A_forest_that_arrives_late_closes_the_message_about_it()
    {
        using var run = new GameRun();
        var player = new Newcomer(run);
        Assert.Null(player.Start());
        // With the bundles still cached, the forest could load without a request and the fault on
        // the scene would have no effect.
        run.Game.BundleCache.Clear();
        // The scene request is left hanging first, and the connection is lost two seconds later.
        // In the other order the load would fail at once instead of arriving late.
        run.Backend.Faults.Add(new Fault(FaultKind.NoAnswer, "scene/hub"));
        ResourceManager.LoadLevel("Hub");
        run.Hand.Wait(2f);
        run.Backend.Faults.Add(new Fault(FaultKind.HangUp));
        Utilities.ConnectedToInternet = false;
        run.PlayUntil(static () => UIErrorHandler.pInstance != null, "the message");
        run.Backend.Faults.Clear();
        // The message is not tapped away. The hub has to arrive and close it without the player's
        // help.
        run.PlayUntil(() => player.IsHome, "the hub", seconds: 60f);
        Assert.True(UIErrorHandler.pInstance == null);
    }

    [Fact]
    public void Who_does_not_want_to_wait_for_a_screen_goes_back()
    {
        using GameRun run = Configured();
        ResourceManager.LoadLevel("Hub");
        run.PlayUntil(() => Finder.OfType<UiMainHub>() != null, "the hub");
        run.Backend.Faults.Add(new Fault(FaultKind.Error, "data/pfuigamesettings"));
        run.Backend.Faults.Add(new Fault(FaultKind.Error, "data/pfuiprebattle"));

        GameSettings.DisplaySettings(isInBattle: false);
        run.PlayUntil(() => Finder.OfType<UIGenericDB>() != null, "the question");
        run.Show("lost settings");
        run.Tap("No");
        // This check leaves the store open, so the battle preparation below is entered from there
        // and not from the bare hub.
        AssertNothingIsInTheWay(run);

        LandData land = GameData.pInstance!._LandData[0];
        // Land, difficulty and level must belong together, so each is taken from the one before
        // it, starting with the first land.
        StateManager.pInstance!.SetState(HubState.PRE_BATTLE, new SelectedLevelInfo { _Land = land, _Difficulty = land._DifficultyLevels[0], _Level = land._DifficultyLevels[0]._Levels[0] });
        run.PlayUntil(() => Finder.OfType<UIGenericDB>() != null, "the question");
        run.Tap("No");
        run.PlayUntil(() => Finder.OfType<UiMainHub>() != null, "the hub");
        AssertNothingIsInTheWay(run);
    }

    [Fact]
    public void Who_turns_back_on_the_way_to_a_battle_arrives_at_home()
    {
        using var stage = new HubStage();
        DifficultyLevel easy = BattleRun.FirstLand._DifficultyLevels[0];
        HubStage.Hub.SetState(HubState.BATTLE, new SelectedLevelInfo { _Land = BattleRun.FirstLand, _Difficulty = easy, _Level = easy._Levels[0] }, BattleRun.MakeParty());
        // So short a wait leaves the change to the battle under way, which is the moment at which
        // turning back is tested.
        stage.Run.Hand.Wait(0.02f);
        HubStage.Hub.SetState(HubState.MAIN);
        // State, scene and screen are awaited together, because the state alone could say MAIN
        // while the scene is still being changed.
        stage.Run.PlayUntil(() => stage.Run.IsSceneReady("Hub") && HubStage.Hub.pState == HubState.MAIN && Finder.OfType<UiMainHub>() != null, "the hub");
        AssertNothingIsInTheWay(stage.Run);
    }

    [Fact]
    public void Whoever_loses_the_services_still_gets_to_a_battle()
    {
        using var stage = new HubStage();
        stage.WaitFor<UiMainHub>();
        stage.Run.Hand.Wait(2f);
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.CutOff, ".asmx"));
        LandData land = BattleRun.FirstLand;
        // The buttons are in the order of the way to a battle: map, land, level, then the two
        // confirmations. The names of the land and the level serve as widget names.
        foreach (string button in (string[])["World", land._Name, land._DifficultyLevels[0]._Levels[0]._Name, "Go", "Battle"])
        {
            stage.Run.PlayUntil(() => Finder.ByName(button) != null, button);
            stage.Run.Hand.Wait(2f);
            // Checked before each tap, so a connection message is caught at the step where it
            // appears.
            Assert.Null(UIErrorHandler.pInstance);
            stage.Run.Tap(button);
        }
        stage.Run.PlayUntil(() => stage.Run.IsSceneReady("Gameplay"), "the battle");
    }

    /// <summary>
    /// Expects the hub with its Store button on screen, and leaves the store open.
    /// </summary>
    private static void AssertNothingIsInTheWay(GameRun run)
    {
        run.Hand.Wait(0.5f);
        Assert.True(UI._GlobalExclusiveUI == null);
        // An empty _GlobalExclusiveUI rules out a modal dialog, while a tap that opens the store
        // shows that input really gets through.
        run.Tap("Store");
        run.PlayUntil(() => Finder.OfType<UIStore>() != null, "the store, by a tap");
    }

    /// <summary>
    /// The caller owns the run and must dispose of it. No level is loaded here, so faults can be
    /// added before the hub is asked for.
    /// </summary>
    private static GameRun Configured()
    {
        var run = new GameRun();
        run.SignIn();
        return run;
    }
}
