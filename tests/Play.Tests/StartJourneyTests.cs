/*
 * Drives one GameRun through the game's screens by tapping widgets by name, and saves a screenshot
 * at most stops. After a tap, the test waits for the state in StateManager and for the matching
 * screen object before it goes on, because the next tap needs a widget of that screen. The two
 * helpers at the end hold these waits. Errors collected during the journey are compared once, at
 * its end.
 */
using Brindlemoor;
using Brindlemoor.Battles;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Sounds;

namespace Play.Tests;

/// <summary>Plays from the first screen into the hub, and opens every screen up to the first battle.</summary>
public sealed class StartJourneyTests
{
    [Fact]
    public void Every_screen_up_to_the_first_battle_opens()
    {
        using var run = new GameRun();
        run.Game.Scenes.Load("Startup");
        run.WaitUntil(() => run.IsSceneReady("Login"));
        run.SaveScreenshot("1 title");
        run.Tap("TapToStart");
        WaitForHub(run);
        run.SaveScreenshot("3 hub");
        Assert.Equal(8, SoundChannel.FindPool("SFX_Pool")!.pChannels.Count);
        Assert.Contains(SoundChannel.FindPool("Music_Pool")!.pChannels, channel => channel.pIsPlaying && channel.pClipName == "MusHub");
        run.Tap("RewardButton");
        WaitFor<Brindlemoor.Events.UIRewards>(run, HubState.REWARDS);
        run.SaveScreenshot("4 Rewards");
        run.Tap("Main");
        WaitForHub(run);
        run.Tap("Team");
        WaitFor<Brindlemoor.Characters.UICharacterInventory>(run, HubState.INVENTORY);
        run.SaveScreenshot("4 Team");
        run.Tap("Summons");
        WaitFor<UiCharacterSummon>(run, HubState.SUMMONS);
        run.SaveScreenshot("4 Summons");
        run.Tap("Store");
        // The shop counts as loaded when a category is selected, so this waits for the category
        // and not for a hub state.
        run.WaitUntil(() => Finder.OfType<UIStore>() is var store && store != null && store.pSelectedCategory is not null);
        run.SaveScreenshot("4 Store");
        run.Tap("Main");
        WaitForHub(run);
        run.Tap("Settings");
        run.WaitUntil(() => Finder.OfType<UIGameSettings>() != null);
        run.SaveScreenshot("5 settings");
        run.Tap("Close");

        run.Tap("World");
        WaitFor<UiWorldMap>(run, HubState.WORLD_MAP);
        run.SaveScreenshot("6 world");
        run.Tap("Back");
        WaitForHub(run);
        // The map is opened a second time to show that it still works after Back.
        run.Tap("World");
        WaitFor<UiWorldMap>(run, HubState.WORLD_MAP);
        run.Tap(GameData.pInstance!._LandData[0]._Name);
        WaitFor<UiLevelSelect>(run, HubState.LEVEL_SELECTION);
        // The level list is filled after the screen has appeared, and the level can only be tapped
        // once it has entries.
        run.WaitUntil(static () => Finder.OfType<UiLevelSelect>()!._Menu.pChildWidgets.Count > 0);
        run.Tap(GameData.pInstance._LandData[0]._DifficultyLevels[0]._Levels[0]._Name);
        run.SaveScreenshot("7 levels");
        run.Tap("Go");
        WaitFor<Brindlemoor.Characters.UICharacterInventory>(run, HubState.PRE_BATTLE);
        run.SaveScreenshot("8 party");
        run.Tap("Battle");
        run.WaitUntil(() => StateManager.pInstance!.pState == HubState.BATTLE && GameManager.pInstance != null);
        Assert.Equal("Gameplay", run.Game.Scenes.Active.Name);
        // The battle must receive exactly two parameters in this order: the chosen level and a
        // party with at least one member.
        Assert.True(StateManager.pInstance!.GetCurrentStateParams() is [SelectedLevelInfo { _Level: not null }, BattleConfig { _PartyMembers.Count: > 0 }]);
        run.SaveScreenshot("9 battle");
        StateManager.pInstance!.SetState(HubState.MAIN);
        WaitForHub(run);
        // Comparing the joined text puts the error messages themselves into the failure report.
        Assert.Equal("", string.Join("\n", run.Errors));
    }

    private static void WaitForHub(GameRun run)
    {
        run.WaitUntil(() => run.IsSceneReady("Hub"));
        WaitFor<UiMainHub>(run, HubState.MAIN);
        // The bottom bar is awaited separately, because callers tap its buttons next.
        run.WaitUntil(() => StateManager.pInstance!.pBottomHud != null);
    }

    private static void WaitFor<T>(GameRun run, HubState state) where T : Veltrix.Ui.UI =>
        run.WaitUntil(() => StateManager.pInstance!.pState == state && Finder.OfType<T>() != null, state.ToString());
}
