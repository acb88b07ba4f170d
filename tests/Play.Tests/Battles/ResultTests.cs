/*
 * Plays from the end of a battle into the result screens and compares what is shown and stored
 * with fixed numbers. A test enters a level through BattleRun, lets End from ResultRun force the
 * outcome and tap the end away, and then waits on conditions until the wanted screen is there.
 * Where earlier levels must count as won, Reach writes the progress before Enter. Results,
 * Manager, Money and HubStage.Hub read the state of the running game, so a check on them belongs
 * after the wait that makes it true.
 */
using Backend.Faults;
using Brindlemoor.Battles;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Ui;
using static Play.Tests.Battles.BattleRun;
using static Play.Tests.Battles.ResultRun;

namespace Play.Tests.Battles;

/// <summary>What follows a battle: the rewards, the buttons to the next screens, and the revival of a defeated party.</summary>
public sealed class ResultTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so a test starts with its own
    /// game and Dispose ends it.
    /// </summary>
    private readonly BattleRun run = new();

    private static DifficultyLevel Easy => FirstLand._DifficultyLevels[0];

    public void Dispose() => run.Dispose();

    /// <summary><paramref name="level"/> and <paramref name="next"/> are level indexes, from 0.</summary>
    [Theory]
    [InlineData(1, false, false, "Ok", HubState.MAIN, 1)]
    [InlineData(3, true, true, "Ok", HubState.LEVEL_SELECTION, 3)]
    [InlineData(3, true, true, "Next", HubState.PRE_BATTLE, 4)]
    [InlineData(4, true, false, "Replay", HubState.PRE_BATTLE, 4)]
    public void Each_button_after_a_victory_opens_its_screen(int level, bool canReplay, bool hasNext, string button, HubState expectedState, int next)
    {
        // Stores the level as the next one to win. With 3, the victory below has to move the
        // stored index to 4.
        Reach(level);
        SelectedLevelInfo info = run.Enter(FirstLand, Easy, Easy._Levels[level]);
        run.Game.End(isWon: true);
        UiResultScreenWin results = run.Game.WaitForVictory();
        // The two buttons are checked for whether they take a tap, then for whether they are
        // active at all. Level 1 has neither, level 3 has both, and level 4 has a replay but no
        // next level.
        Assert.Equal((canReplay, hasNext), (results._ReplayButton.pInteractable, results._NextButton.pInteractable));
        Assert.Equal((canReplay, hasNext), (results._ReplayButton.Owner.IsActive, results._NextButton.Owner.IsActive));
        Assert.Equal(canReplay ? "To the levels" : "Continue", results._OkBtn.pText);
        run.Game.Tap(button);
        run.WaitUntil(() => HubStage.Hub.pState == expectedState && run.IsSceneReady("Hub"));
        // The info that Enter returned follows the choice: Next on level 3 makes it 4, while Ok
        // and Replay leave it at the level just played.
        Assert.Equal(next, info.pLevelIndex);
        Assert.True(PlayerProgress.GetPlayerProgress()!.IsLevelCompleted(FirstLand, Easy, Easy._Levels[level]));
        // Progress is one past the won level whichever button was tapped, so level 4 gives 5
        // although Replay stays at 4.
        Assert.Equal(level + 1, PlayerProgress.GetPlayerProgress()!.GetLandProgress(FirstLand)!._CurrentLevelIndex);
        // The Next and Replay rows end before a battle, so they go on to prove that the chosen
        // level really starts.
        if (expectedState == HubState.PRE_BATTLE)
        {
            run.WaitFor<UiPreBattle>();
            run.Game.Tap("Battle");
            run.WaitUntil(static () => BattleManager.pInstance != null && Manager.pBattle.Guard.IsFighting);
            Assert.Equal(Easy._Levels[next], GameManager.pInstance!.pCurrentLevelInfo._Level);
            // Each enemy drops a chest, but in a level that was won before only the minimum.
            (Easy._Levels[next]._LootBoxRange, Easy._Levels[next]._LootBoxDropChance) = (new MinMax(0f, 9f), 100f);
            // With the range 0 to 9 and a chance of 100, a new level gives one chest per enemy. A
            // replay, where next equals level, gives the minimum of 0. There is no wait before the
            // count, so the chests have to be collected at the moment of death.
            Manager._EnemyCharacters.ForEach(static enemy => SetHealth(enemy, 0f));
            Assert.Equal(next == level ? 0 : Manager._EnemyCharacters.Count, GameManager.pInstance._CollectedLootBoxList.Count);
        }
    }

    /// <summary>Covers the chest, the experience with a new level, and the wallet. Set QUILLHAVEN_PICTURES to save screenshots.</summary>
    [Fact]
    public void A_victory_shows_its_rewards()
    {
        (int coins, int gems) = (Money.pGameCurrency, Money.pCashCurrency);
        run.Enter(FirstLand, Easy, Easy._Levels[0]);
        // Replaces whatever the battle has collected with one known chest, so that the screens
        // that follow are predictable.
        GameManager.pInstance!._CollectedLootBoxList = [new LootRarity { _Rarity = RarityType.RARE, _ItemID = 17302 }];
        run.Game.End(isWon: true);
        // Results exists before the victory is visible. The loading gear belongs in that gap, so
        // waiting for UiResultScreenWin here would be too late.
        run.WaitUntil(static () => Results != null);
        // The server has not responded yet.
        Assert.NotNull(Finder.ByName("PfUILoadingGears"));
        run.WaitUntil(static () => IsSeen<UiResultScreenWin>());
        // The wallet is credited by the time the victory opens, before the chest is opened. The
        // same 120 coins and 2 gems have to appear on the sheet below.
        Assert.Equal((coins + 120, gems + 2), (Money.pGameCurrency, Money.pCashCurrency));
        run.Game.SaveScreenshot("Result banner", 0.9f);
        run.WaitUntil(static () => IsSeen<UiRewardDisplay>());
        run.Game.SaveScreenshot("Result chest", 1.5f);
        run.Game.WaitAndOpenChestsUntil(static () => IsSeen<UiResultScreenXpReward>());
        UiResultScreenXpReward experience = Results._WinUi._UiXpReward;
        // The sheet opens with the old level 1. The 40 experience then raise it, and the text has
        // to be 2 by the end of the test.
        Assert.Equal(("40", "120", "2", "1"), (experience._XpReward.pText, experience._CoinReward.pText, experience._GemReward.pText, experience._Level.pText));
        run.Game.SaveScreenshot("Result experience", 1.3f);
        run.WaitUntil(static () => IsSeen<UiPlayerLeveledup>());
        run.Game.SaveScreenshot("Result level");
        // The sheet must not count as finished while the level message is open. Closing the
        // message leads to a second reward display, the gift.
        Assert.False(experience.pIsComplete);
        run.Game.Tap("CloseBtn");
        run.WaitUntil(static () => IsSeen<UiRewardDisplay>());
        run.Game.SaveScreenshot("Result gift", 3f);
        run.Game.WaitForVictory();
        run.Game.SaveScreenshot("Result buttons");
        Assert.Equal(("2", "64"), (experience._Level.pText, experience._ToNext.pText));
        Assert.Equal(0, CommonInventoryData.pInstance.GetQuantity(17302));
    }

    /// <summary>The chest appears in the place where the player has tapped.</summary>
    [Fact]
    public void Taps_on_the_banner_neither_shorten_it_nor_open_the_chest()
    {
        var position = new Vector2(540f, 600f);
        run.Enter(FirstLand, Easy, Easy._Levels[0]);
        GameManager.pInstance!._CollectedLootBoxList = [new LootRarity { _Rarity = RarityType.RARE, _ItemID = 17302 }];
        run.Game.End(isWon: true);
        run.WaitUntil(static () => IsSeen<UiResultScreenWin>());
        // Puts the taps in the middle of the banner's time. The next check makes sure that it is
        // still showing, as the taps would prove nothing otherwise.
        run.Hand.Wait(0.8f);
        Assert.True(Results._WinUi._ResultBanner.pVisible);
        run.Hand.Tap(position);
        run.Hand.Tap(position);
        // The title banner follows the result banner, so it would be visible already if the taps
        // had shortened the first.
        Assert.True(Results._WinUi._ResultBanner.pVisible && !Results._WinUi._TitleBanner.pVisible);
        run.WaitUntil(static () => Results._WinUi._TitleBanner.pVisible);
        Assert.False(Results._WinUi._ResultBanner.pVisible);
        run.WaitUntil(static () => IsSeen<UiRewardDisplay>() && Finder.OfType<UiRewardDisplay>()!._LootBoxCount.pVisible);
        // Gives a tap that was kept back the time to open the chest, which would show a card.
        run.Hand.Wait(1f);
        Assert.False(Finder.OfType<UiRewardDisplay>()!._CardInfo.pVisible);
    }

    /// <summary>From level 1 to 7. The party slots that the levels in between bring must be added up.</summary>
    [Fact]
    public void Several_new_levels_are_shown_in_one_message()
    {
        run.Enter();
        run.Game.End(isWon: true);
        run.WaitUntil(static () => IsSeen<UiResultScreenWin>());
        // The value of a rank is the experience at which it begins, so the difference lifts the
        // player exactly onto level 7.
        int missingPoints = UserRankData.GetUserRank(7).Value - UserRankData.pInstance!.AchievementPointTotal!.Value;
        UserRankData.AddPoints(missingPoints);
        // Overwrites the reward that the screen got from the battle. The third argument is the
        // full value of level 7, the same total that AddPoints has just produced.
        Results._WinUi.SetXPReward(0, 0, UserRankData.GetUserRank(7).Value);
        run.WaitAndOpenChestsUntil(static () => IsSeen<UiResultScreenXpReward>());
        run.WaitUntil(static () => IsSeen<UiPlayerLeveledup>());
        UiPlayerLeveledup levelUpPopup = Results._WinUi._UiXpReward._LevelUpPopUp;
        Assert.Equal(("7", "+3"), (levelUpPopup._LevelUpLevel.pText, levelUpPopup._PlayerPartySize.pText));
    }

    /// <summary>A press on the button that is still disabled must not count as a click when the button is enabled.</summary>
    [Fact]
    public void Taps_neither_shorten_the_growth_of_the_level_bar_nor_skip_the_sheet()
    {
        // Far enough from the next level.
        UserRankData.AddPoints(UserRankData.GetUserRank(2).Value);
        run.Enter(FirstLand, Easy, Easy._Levels[0]);
        run.Game.End(isWon: true);
        run.WaitUntil(static () => IsSeen<UiResultScreenXpReward>());
        // Without a gift, the button is enabled while the pointer is still down.
        Results._WinUi.mRewards = [];
        Vector2 button = ScreenCoordinates.GetCenter(Results._WinUi._OkBtn.pRectTransform);
        run.Hand.Wait(0.3f);
        run.Hand.Tap(button);
        run.Hand.Tap(button);
        Assert.False(Results._WinUi._UiXpReward.pIsComplete);
        // The press starts while the button is disabled and outlasts the growth of the bar, so the
        // release comes when the button is enabled.
        run.Hand.Hold(button, 1.5f);
        run.Hand.Wait(0.2f);
        Assert.True(Results._WinUi._UiXpReward.pIsComplete);
        Assert.True(Results._WinUi._OkBtn.pInteractableInHierarchy);
        // An accepted click would have left the battle, so the state shows that the release was
        // ignored.
        Assert.Equal(HubState.BATTLE, HubStage.Hub.pState);
    }

    /// <summary>What follows is loaded while the player still sees the end of the battle.</summary>
    [Fact]
    public void No_loading_gear_turns_between_two_battles()
    {
        Reach(3);
        run.Enter(FirstLand, Easy, Easy._Levels[3]);
        GameManager.pInstance!._CollectedLootBoxList = [new LootRarity { _Rarity = RarityType.RARE, _ItemID = 17302 }];
        // Long enough for the gear to appear, if the player had to wait for it.
        run.Game.Backend.Faults.Add(new Fault(FaultKind.Late, "pfuiresultscreen", Seconds: 1));
        run.Game.End(isWon: true);
        // HasNoGear comes first, so it runs on each poll before another part of the condition can
        // end the evaluation.
        run.WaitAndOpenChestsUntil(static () => HasNoGear() && IsSeen<UiResultScreenWin>() && Results._WinUi._NextButton.pInteractableInHierarchy
            && UI._GlobalExclusiveUI == Results);
        run.Tap(Results._WinUi._NextButton);
        run.WaitUntil(static () => HasNoGear() && Finder.OfType<UiPreBattle>() is var screen && screen != null && screen.pProgression != null);
        run.Hand.Wait(0.5f);
        run.Game.Tap("Battle");
        run.WaitUntil(static () => HasNoGear() && BattleManager.pInstance != null && Manager.pBattle.Guard.IsFighting);

        // Fails the test at the first poll that sees an active gear. Returning false instead would
        // just make the wait go on until the gear had gone. The true lets it stand in a condition.
        static bool HasNoGear()
        {
            LoadingGear? gear = Finder.OfType<LoadingGear>();
            Assert.True(gear == null || !gear._Sign.IsActive);
            return true;
        }
    }

    [Fact]
    public void A_defeated_party_is_revived_for_gems_and_wins()
    {
        run.Enter(FirstLand, Easy, Easy._Levels[1]);
        int gems = Money.pCashCurrency;
        // The price rises with the second defeat in the same battle, so both revivals together
        // cost 30 gems.
        foreach ((int price, int defeat) in new[] { (10, 1), (20, 2) })
        {
            // Read anew in each round, because a defeat pays coins too and the screen shows those
            // of the latest defeat alone.
            int coins = Money.pGameCurrency;
            run.Game.End(isWon: false);
            run.WaitUntil(static () => IsSeen<UiResultScreenLose>() && Results._LoseUi._ReviveBtn.pInteractable);
            run.Game.SaveScreenshot($"Result defeat {defeat}");
            Assert.Contains($"{price}", Results._LoseUi._ReviveBtn.pText, StringComparison.Ordinal);
            Assert.Equal($"{Money.pGameCurrency - coins}", Results._LoseUi._CoinsCollected.pText);
            run.Tap(Results._LoseUi._ReviveBtn);
            run.WaitUntil(static () => Manager.pBattle.Guard.IsPlayerTurn);
            Assert.True(Finder.OfType<UiResultScreen>() == null && UI._GlobalExclusiveUI == null);
            gems -= price;
            Assert.Equal(gems, Money.pCashCurrency);
        }
        Assert.Equal(0, CommonInventoryData.pInstance.GetQuantity(17421));
        run.Game.End(isWon: true);
        run.Game.LeaveResults();
        Assert.True(PlayerProgress.GetPlayerProgress()!.HasCompletedLevel(0, 1));
    }

    /// <summary>The buttons appear where the player has tapped to go on.</summary>
    [Fact]
    public void A_double_tap_after_a_defeat_neither_buys_a_revival_nor_gives_up()
    {
        run.Enter(FirstLand, Easy, Easy._Levels[1]);
        int gems = Money.pCashCurrency;
        run.Game.End(isWon: false);
        // Waits for the button to be visible, not interactable, so that the taps come while it is
        // still locked.
        run.WaitUntil(static () => IsSeen<UiResultScreenLose>() && Results._LoseUi._ReviveBtn.pVisible);
        run.Hand.Wait(0.4f);
        run.Hand.Tap(ScreenCoordinates.GetCenter(Results._LoseUi._ReviveBtn.pRectTransform));
        run.Hand.Tap(ScreenCoordinates.GetCenter(Results._LoseUi._GiveUpBtn.pRectTransform));
        run.Hand.Wait(1f);
        // Unchanged gems rule out a revival, and the state BATTLE rules out giving up. The check
        // after it shows that the lock is temporary.
        Assert.Equal((gems, HubState.BATTLE), (Money.pCashCurrency, HubStage.Hub.pState));
        Assert.True(Results._LoseUi._ReviveBtn.pInteractable && Results._LoseUi._GiveUpBtn.pInteractable);
    }

    [Fact]
    public void Without_gems_the_player_can_give_up()
    {
        run.Enter(FirstLand, Easy, Easy._Levels[3]);
        run.Game.End(isWon: false);
        run.WaitUntil(static () => IsSeen<UiResultScreenLose>() && Results._LoseUi._ReviveBtn.pInteractable);
        // Set after the button has become usable, so the revival is still on offer when the player
        // owns just 3 gems. The tap then has to open the gem offer instead.
        Money.SetMoney(new UserGameCurrency(0, 3));
        run.Tap(Results._LoseUi._ReviveBtn);
        UIBuyClosestItem gemOffer = run.WaitFor<UIBuyClosestItem>();
        run.Game.SaveScreenshot("Result without gems");
        run.Tap(gemOffer._CloseButton);
        Assert.Equal("3", Results._LoseUi._CurrentGems.pText);
        run.Tap(Results._LoseUi._GiveUpBtn);
        run.WaitUntil(() => HubStage.Hub.pState == HubState.LEVEL_SELECTION && run.IsSceneReady("Hub"));
        Assert.False(PlayerProgress.GetPlayerProgress()!.HasCompletedLevel(0, 1));
    }

    /// <summary>The player has spent the gems on another device, so the server refuses the purchase.</summary>
    [Fact]
    public void A_refused_revival_updates_the_shown_gems()
    {
        run.Enter(FirstLand, Easy, Easy._Levels[3]);
        run.Game.End(isWon: false);
        run.WaitUntil(static () => IsSeen<UiResultScreenLose>() && Results._LoseUi._ReviveBtn.pInteractable);
        // Changes the wallet at the server while the game still holds the old amount, so the game
        // sends a purchase that it would otherwise not try.
        run.Game.Backend.State.Execute($"UPDATE wallet SET gems = 3 WHERE user = {UserInfo.pInstance!.UserID}");
        run.Tap(Results._LoseUi._ReviveBtn);
        run.WaitUntil(static () => IsSeen<UIGenericDB>() && Results._LoseUi._CurrentGems.pText == "3");
        run.Tap(Finder.OfType<UIGenericDB>()!._BackButton!);
        run.Tap(Results._LoseUi._GiveUpBtn);
        run.WaitUntil(() => HubStage.Hub.pState == HubState.LEVEL_SELECTION && run.IsSceneReady("Hub"));
    }

    /// <summary>
    /// Stores the index of the level that the player has come to in land 0 and sends it to the
    /// server. Call it before Enter, so that the battle starts from this progress.
    /// </summary>
    private static void Reach(int level)
    {
        var progress = new PlayerProgress();
        progress.UpdateLandProgress(levelIndex: level, landIndex: 0);
        progress.SavePlayerProgress(syncToServer: true);
    }
}
