/*
 * Drives the hub by taps and by StateManager.SetState, and checks the resulting screens, states
 * and stored values. xUnit creates the class anew for each test, so each one starts its own game
 * through the stage field and closes it in Dispose. The stage is ready once the state is MAIN or
 * CREATION, which can be before the screens have loaded. Tests that need the main screen therefore
 * wait for UiMainHub first. Time passes only as the test lets it, through waits and frames, so
 * long cooldowns and timeouts can be played through.
 */
using Backend.Faults;
using Brindlemoor;
using Brindlemoor.Battles;
using Brindlemoor.Characters;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Play.Tests.Battles;
using Veltrix.Sounds;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>The hub with its screens, notices and settings, also when a screen or a response arrives late.</summary>
public sealed class HubTests : IDisposable
{
    private readonly HubStage stage = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public void A_screen_that_loads_late_does_not_appear_in_the_next_state()
    {
        // Nothing is loaded yet, so each screen arrives only after the player has gone elsewhere.
        HubStage.Hub.SetState(HubState.STORE);
        // Follows without a wait, so the main screen and the store are both overtaken while they
        // load. Only the inventory's bar and top display may appear.
        HubStage.Hub.SetState(HubState.INVENTORY);
        UiMainBottomHUD bar = stage.WaitFor<UiMainBottomHUD>();
        stage.WaitFor<UITopHud>();
        Assert.True(bar._Team.pChecked);
        Assert.Null(Finder.OfType<UiMainHub>());
        Assert.Null(Finder.OfType<UIStore>());
        // The overtaken loads must not block later ones: the next tab still has to open.
        stage.Run.Tap("Summons");
        stage.WaitFor<UiCharacterSummon>();
    }

    [Fact]
    public void A_tap_beside_the_small_plus_also_opens_the_shop()
    {
        stage.WaitFor<UiMainHub>();
        ElementRect plus = stage.WaitFor<UITopHud>()._BtnCoinsTotal!.Owner.Element!;
        // Taps 44 units away from the centre of the plus, to prove that the area that reacts is
        // larger than the picture.
        stage.Run.Hand.Tap(plus.WorldRect.Center - new Vector2(0f, 44f));
        stage.WaitFor<UIStore>();
    }

    [Fact]
    public void Escape_leads_from_every_tab_to_the_forest()
    {
        stage.WaitFor<UiMainHub>();
        // A notice that is still open could take the taps meant for the tabs.
        stage.Run.PassNotices();
        foreach (string tab in (string[])["Store", "Team", "Summons", "Friends"])
        {
            stage.Run.Tap(tab);
            // Escape must come only after the tab has replaced the main state and its loading sign
            // is gone; otherwise the key would test an unfinished screen.
            stage.Run.WaitUntil(static () => HubStage.Hub.pState != HubState.MAIN && Finder.ByName("PfUILoadingGears") == null);
            stage.Run.Hand.Wait(0.5f);
            // The empty text means that only the key is sent. The tab's name in the next wait
            // tells which tab failed.
            stage.Run.Hand.Type("", KeyCode.Escape);
            stage.Run.WaitUntil(static () => EveryButtonTests.IsHome, tab);
        }
    }

    [Fact]
    public void The_hub_shows_the_titan_tokens()
    {
        UIWumbleMainHud hud = stage.WaitFor<UIWumbleMainHud>();
        Assert.False(hud._TokenProgressBar!.pVisible);
        BossBattleManager events = BossBattleManager.pInstance!;
        NoticeRun.WinLevels();
        SoloTitanTokenManager tokens = SoloTitanTokenManager.pInstance!;
        // The bar is hidden until levels are won and the event's tokens are updated. Only then is
        // there a token that RemoveToken can take.
        tokens.UpdateSoloTitanEventTokens();
        Assert.True(tokens.RemoveToken(1));
        stage.Run.Hand.Wait(1.2f);
        // With a start of 5 tokens and a cap of 10, for example, the bar would read "4/10". Below
        // the cap, the timer for the next token shows as well.
        Assert.Equal(
            (true, true, $"{events.pEventMinimumTokensAtStart - 1}/{events.pEventTokensCap}"),
            (hud._TokenProgressBar.pVisible, hud._TokenReplenishTimer!.pVisible, hud._TokenProgressBar.pText));
        stage.Run.SaveScreenshot("hub tokens");
        // Adding a whole cap's worth fills up the tokens whatever their number was, and inClamp is
        // set because the sum may exceed the cap. The timer has to vanish at once, as no time
        // passes before the check.
        tokens.AddToken(events.pEventTokensCap, inClamp: true, inSave: false);
        Assert.False(hud._TokenReplenishTimer.pVisible);
    }

    [Fact]
    public void A_battle_opens_although_another_scene_is_ready_first()
    {
        stage.WaitFor<UiMainHub>();
        var readyLevels = new List<string>();
        CommonLevelBrm.OnLevelReady += readyLevels.Add;
        SelectedLevelInfo selected = HubStage.FirstLevel;
        var config = new BattleConfig();
        ResourceManager.LoadLevel("Hub");
        // The hub is still reloading when the battle is requested, so the hub's scene becomes
        // ready first. The state manager must not take that for the battle's scene.
        HubStage.Hub.SetState(HubState.BATTLE, selected, config);
        Assert.Equal(HubState.SCENE_TRANSITION, HubStage.Hub.pState);
        // The battle's parameters are already in place during the transition and must be the same
        // objects after it.
        Assert.Equal([selected, config], HubStage.Hub.GetCurrentStateParams());
        stage.Run.WaitUntil(() => HubStage.Hub.pState == HubState.BATTLE);
        Assert.Equal(["Hub", "Gameplay"], readyLevels);
        Assert.Equal([selected, config], HubStage.Hub.GetCurrentStateParams());
        // The transition does not count as a previous state: the battle remembers MAIN, from which
        // a way back can be found.
        Assert.Equal(HubState.MAIN, HubStage.Hub.pPrevState);
    }

    [Fact]
    public void A_ticket_skips_a_level_and_new_tickets_are_sold_after_a_cooldown()
    {
        // Shortened before the purchase, so that the end of the cooldown can be reached within the
        // test.
        DataManager.pInstance._SkipTicketCooldownTimer = 20;
        NoticeRun.WinLevels(2);
        LandData land = GameData.pInstance!._LandData[0];
        HubStage.Hub.SetState(HubState.WORLD_MAP);
        HubStage.Hub.SetState(HubState.LEVEL_SELECTION, land, null, land._DifficultyLevels[0]._Levels[0]);
        UiLevelSelect levels = stage.WaitFor<UiLevelSelect>();
        Assert.Equal("0", levels._SkipCounter!.pText);

        UIWidget gems = stage.WaitFor<UITopHud>()._TxtGemsTotal!;
        // The amount is changed only to see the number grow. The check comes after 0.1 seconds,
        // while the emphasis still lasts.
        Money.SetMoney(new UserGameCurrency(0, 90));
        stage.Run.Hand.Wait(0.1f);
        Assert.True(gems.Transform.LocalScale.X > 1f, "A number that changes is not emphasized.");
        Money.SetMoney(new UserGameCurrency(0, 100));
        stage.Run.Tap("Skip");
        UiBuyPopup offer = stage.WaitFor<UiBuyPopup>();
        stage.Run.SaveScreenshot("Tickets");
        Assert.Equal(("10", "x5"), (offer._CostWidget!.pText, offer._CustomWidget!.pText));
        stage.Run.Hand.Tap(offer._BuyWidget);
        stage.Run.Tap("Yes");
        stage.Run.WaitUntil(() => levels._SkipCounter.pText == "5");
        // Leaves one of the five tickets, so that the next skip uses the last one and the counter
        // returns to 0.
        CommonInventoryData.pInstance.RemoveItem(Finder.OfType<LevelSelectionState>()!._SkipTicketItemID, updateServer: true, 4);
        stage.Run.Tap("Skip");
        stage.WaitFor<UiResultScreen>();
        Assert.True(UiResultScreen.IsSkipTicketUsed);
        Assert.Equal("0", levels._SkipCounter.pText);
        UiResultScreenWin results = stage.Run.WaitForVictory();
        stage.Run.SaveScreenshot("Skipped level");
        // A skipped level offers neither a replay nor the next level; only OK leads on.
        Assert.False(results._ReplayButton.pInteractable || results._NextButton.pInteractable);
        stage.Run.Hand.Tap(results._OkBtn);
        stage.Run.WaitUntil(static () => UI._GlobalExclusiveUI == null);
        // The flag is static and would mark the results of a later battle as skipped if closing
        // the screen did not reset it.
        Assert.False(UiResultScreen.IsSkipTicketUsed);
        stage.WaitFor<UiLevelSelect>();

        // No ticket is left, so the tap opens the offer again, now with the purchase locked and
        // the remaining time shown.
        stage.Run.Tap("Skip");
        offer = stage.WaitFor<UiBuyPopup>();
        stage.Run.SaveScreenshot("Tickets later");
        Assert.Equal(WidgetState.DISABLED, offer._BuyWidget.pState);
        Assert.NotEqual("", offer._CooldownWidget!.pText);
        // Simulates a computer that sleeps until the cooldown is over.
        ServerTime.AddOffsetTime(18);
        // The 18 added and the 4 waited make 22, which is past the cooldown of 20 set above. The
        // wait also lets the open offer notice it, without being opened anew.
        stage.Run.Hand.Wait(4f);
        Assert.Equal(WidgetState.INTERACTIVE, offer._BuyWidget.pState);
    }

    [Fact]
    public void Missions_that_fail_to_load_lead_back_to_the_hub()
    {
        stage.WaitFor<UiMainHub>();
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "GetUserAchievementTaskRedeemableRewards"));
        stage.Run.Tap("RewardButton");
        // Both must hold before anything is confirmed: the message is open and the game has
        // already gone back to MAIN by itself.
        stage.Run.WaitUntil(static () => Finder.OfType<UIGenericDB>() != null && HubStage.Hub.pState == HubState.MAIN);
        stage.Run.SaveScreenshot("no rewards");
        Assert.Equal("The missions can't be reached just now. Please try again.", Finder.OfType<UIGenericDB>()!._TxtDialog!.pText);
        stage.Run.Backend.Faults.Clear();
        stage.Run.Tap("OK");
        stage.WaitFor<UiMainHub>();
        stage.Run.Tap("RewardButton");
        stage.WaitFor<UIRewards>();
    }

    [Fact]
    public void Notices_appear_one_after_another_each_time_the_player_returns_to_the_hub()
    {
        CommonLevelBrm level = Finder.OfType<CommonLevelBrm>()!;
        Notice firstNotice = new SceneObject("First").Add<Notice>();
        Notice secondNotice = new SceneObject("Second").Add<Notice>();
        // The empty entry and the object without a notice must be passed over with a logged error,
        // without stopping the notices behind them.
        level._WaitList = [null, firstNotice.Owner, new SceneObject("No notice"), secondNotice.Owner];
        Listener listener = new SceneObject("Listener").Add<Listener>();
        level._WaitListCompletedNotifyList = [listener.Owner];
        for (int visit = 1; visit <= 2; visit++)
        {
            // Leaving the main state and coming back starts the list anew. On visit 2, for
            // example, the first notice has begun twice while the second notice and the listener
            // still stand at 1.
            HubStage.Hub.SetState(HubState.REWARDS);
            HubStage.Hub.SetState(HubState.MAIN);
            stage.Run.WaitUntil(() => firstNotice.BeginCount == visit);
            Assert.Equal((visit - 1, visit - 1), (secondNotice.BeginCount, listener.CompletedCount));
            firstNotice.OnWaitEnd();
            // Ending the first notice starts the second within the same call, and the listener
            // hears nothing until the second has ended too.
            Assert.Equal((visit, visit, visit - 1), (firstNotice.BeginCount, secondNotice.BeginCount, listener.CompletedCount));
            secondNotice.OnWaitEnd();
            Assert.Equal(visit, listener.CompletedCount);
        }
        Assert.Contains("Null object in _WaitList!!! Level", stage.Run.Errors);
        Assert.Contains("Null Component in _WaitList!!! No notice", stage.Run.Errors);
    }

    [Fact]
    public void A_reloaded_hub_returns_to_the_same_state()
    {
        stage.WaitFor<UiMainHub>();
        foreach ((HubState state, Type screen) in new[] { (HubState.MAIN, typeof(UiMainHub)), (HubState.WORLD_MAP, typeof(UiWorldMap)) })
        {
            HubStage.Hub.SetState(state);
            stage.Run.Hand.Wait(0.5f);
            ResourceManager.LoadLevel("Hub");
            Assert.Equal(HubState.SCENE_TRANSITION, HubStage.Hub.pState);
            // The state alone is not enough, as the top display belongs to the reloaded scene and
            // arrives separately.
            stage.Run.WaitUntil(() => HubStage.Hub.pState == state && HubStage.Hub.pTopHud != null, state.ToString());
            // Compares the exact type at run time, because the screen comes from the table above
            // and cannot be a type argument.
            stage.Run.WaitUntil(() => Finder.AllOfType<UI>().Any(ui => ui.GetType() == screen), screen.Name);
        }
        // The login scene lies outside the hub, so the state is dropped at once instead of being
        // kept for a return.
        ResourceManager.LoadLevel("Login");
        Assert.Equal(HubState.NONE, HubStage.Hub.pState);
    }

    [Fact]
    public void Settings_are_saved_and_a_battle_can_be_left_from_them()
    {
        stage.WaitFor<UiMainHub>();
        // Another player of this device has turned sounds off.
        stage.Run.Game.Store.SetInt("TOPS", 0);
        GameSettings.DisplaySettings(isInBattle: true);
        UIGameSettings settings = stage.WaitFor<UIGameSettings>();
        // The stored 0 has no effect on this player: the toggle is unchecked and sounds are on.
        Assert.Equal((false, false), (settings._ToggleSFX.pChecked, SoundChannel.pTurnOffSoundGroup));
        stage.Run.Hand.Tap(settings._ToggleSFX);
        // The stored number is the opposite of pTurnOffSoundGroup: the first tap turns sounds off
        // and stores 0, the second turns them on and stores 1. The default of 1 makes a missing
        // entry fail here.
        Assert.Equal((0, true), (stage.Run.Game.Store.GetInt("TOPS", 1), SoundChannel.pTurnOffSoundGroup));
        stage.Run.Hand.Tap(settings._ToggleSFX);
        Assert.Equal((1, false), (stage.Run.Game.Store.GetInt("TOPS", 1), SoundChannel.pTurnOffSoundGroup));
        stage.Run.Hand.Tap(settings._ToggleRepeated);
        Assert.Equal("True", GamePairData.pPairData!.GetStringValue("repeatstorysequence", ""));

        stage.Run.Hand.Tap(settings._BtnPrivacyPolicy);
        stage.Run.SaveScreenshot("privacy");
        // The policy covers the settings, so this tap must not reach the map button and raise its
        // question.
        stage.Run.Hand.Tap(settings._BtnMap);
        Assert.Empty(Finder.AllOfType<UIGenericDB>());
        stage.Run.Tap("Done");
        Assert.Equal(settings, UI._GlobalExclusiveUI);

        // With the policy closed, the same button asks first. "No" changes nothing, while "Yes"
        // leads to the level selection and closes the settings.
        stage.Run.Hand.Tap(settings._BtnMap);
        stage.Run.Tap("No");
        Assert.Equal(HubState.MAIN, HubStage.Hub.pState);
        stage.Run.Hand.Tap(settings._BtnMap);
        stage.Run.Tap("Yes");
        stage.WaitFor<UiLevelSelect>();
        Assert.Null(Finder.OfType<UIGameSettings>());
    }

    [Fact]
    public void Credits_are_as_slow_on_a_faster_display()
    {
        stage.WaitFor<UiMainHub>();
        GameSettings.DisplaySettings(isInBattle: false);
        stage.Run.Hand.Tap(stage.WaitFor<UIGameSettings>()._BtnCredits);
        Transform lines = stage.WaitFor<UICreditsScroll>()._AnchorObject!.Transform;
        float start = lines.LocalPosition.Y;
        // Measuring starts only once the lines move, so that a delay at the beginning does not
        // shorten the first measurement.
        stage.Run.WaitUntil(() => lines.LocalPosition.Y != start);
        // Lines that moved by a fixed step per frame would get 144 / 60 = 2.4 times as far in the
        // second measurement.
        Assert.Equal(Scroll(60), Scroll(144), 0.1f);

        // Returns how far the lines move in one second of game time, such as 60 frames of 1/60
        // second each.
        float Scroll(int framesPerSecond)
        {
            float before = lines.LocalPosition.Y;
            for (int i = 0; i < framesPerSecond; i++)
            {
                stage.Run.Game.Advance(1f / framesPerSecond);
            }
            return lines.LocalPosition.Y - before;
        }
    }

    [Fact]
    public void The_battle_scene_has_its_managers()
    {
        stage.WaitFor<UiMainHub>();
        HubStage.Hub.SetState(HubState.BATTLE, HubStage.FirstLevel, new BattleConfig());
        // The managers are looked up only when the battle's scene is ready, as they need not exist
        // before.
        stage.Run.WaitUntil(() => stage.Run.IsSceneReady("Gameplay"));
        GameSettings.DisplaySettings(isInBattle: true);
        UIGameSettings settings = stage.WaitFor<UIGameSettings>();
        GameSettings.EnableGameSettings(false);
        Assert.False(settings.pVisible);
        Assert.True(Brindlemoor.GameFlow.TimerManager.pInstance != null && CharacterInventoryManager.pInstance != null && RewardManager.pInstance != null);
    }

    /// <summary>
    /// During an outage the game sends the request repeatedly; the last of these times out while newer ones are being answered, or long
    /// after that.
    /// </summary>
    [Fact]
    public void Loaded_rewards_stay_when_an_older_request_times_out()
    {
        stage.WaitFor<UiMainHub>();
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.NoAnswer, "GetUserAchievementTask"));
        RedeemableAchievements.GetAchievements();
        // Long enough for the game to repeat the unanswered request, so that older ones are still
        // open when the faults are cleared.
        stage.Run.Hand.Wait(70f);
        stage.Run.Backend.Faults.Clear();
        // Delays just one request, by 15 seconds, so its end falls into the time that the loop
        // below watches.
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Late, "GetUserAchievementTask", Times: 1, Seconds: 15));
        HubStage.Hub.SetState(HubState.REWARDS);
        stage.WaitFor<UIRewards>();
        // Checks at 0, 1 and so on up to 19 seconds, which spans the late answer at 15. Rewards
        // that are lost and loaded again in between would be noticed too.
        for (int i = 0; i < 20; i++)
        {
            Assert.NotNull(RedeemableAchievements.pRedeemableRewards);
            stage.Run.Hand.Wait(1f);
        }
    }

    [Fact]
    public void The_message_about_unsaved_data_is_not_repeated_at_once()
    {
        stage.WaitFor<UiMainHub>();
        // Asks for the message 14 times over 140 seconds while it stays open. The single tap on OK
        // must close it, so repeated calls must not pile up messages.
        for (int i = 0; i < 14; i++)
        {
            UnsavedNotice.Show();
            stage.Run.Hand.Wait(10f);
        }
        stage.Run.Tap("OK");
        stage.Run.Hand.Wait(100f);
        // 100 seconds after the confirmation is still too soon for the message; at 120 seconds it
        // must appear again.
        UnsavedNotice.Show();
        Assert.Null(Finder.OfType<UIGenericDB>());
        stage.Run.Hand.Wait(20f);
        UnsavedNotice.Show();
        Assert.NotNull(Finder.OfType<UIGenericDB>());
    }

    private sealed class Listener : Component
    {
        public int CompletedCount { get; private set; }

        /// <summary>
        /// The game cannot know this private class, and the method overrides nothing, so it is
        /// found by its name. Renaming it would leave the count at 0.
        /// </summary>
        public void OnWaitListCompleted() => CompletedCount++;
    }

    /// <summary>
    /// Only counts its beginnings and never ends by itself. The test calls OnWaitEnd, and so
    /// decides when the next notice may start.
    /// </summary>
    private sealed class Notice : UserNotifyBrm
    {
        public int BeginCount { get; private set; }

        protected override void OnWaitBeginImpl() => BeginCount++;
    }
}
