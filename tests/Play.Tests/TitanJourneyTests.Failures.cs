/*
 * Disturbs the hunt for a titan at different points and checks that horns, kills, scores and the
 * party still come out right. Tests qualify and join first, then leave a screen open, quit a
 * battle or add a fault just before the request it should hit. Afterwards they play on in the same
 * run or call RestartGame, and compare the totals. CountScores asks the backend's database, so it
 * shows what the server has stored and not what the game believes.
 */
using Backend.Faults;
using Brindlemoor.Battles;
using Brindlemoor.Characters;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Play.Tests.Battles;
using Veltrix.Ui;

namespace Play.Tests;

// Interruptions and failures during the hunt for a titan.
public partial class TitanJourneyTests
{
    /// <summary>The titan leaves, and later the next one comes, while the player has a screen open.</summary>
    [Theory]
    [InlineData("")]
    [InlineData("PartyTab")]
    [InlineData("PartyTab, Edit")]
    [InlineData("LadderTab")]
    [InlineData("BestTab")]
    [InlineData("ToBattle")]
    [InlineData("Stats")]
    public void The_next_titan_can_be_fought_if_a_screen_stays_open_meanwhile(string steps)
    {
        Qualify();
        Join();
        // The hunt has a party of its own, so the usual one is noted here and must be back once
        // the player has left the hunt's screens.
        int[] usualParty = PartyMemberIds();
        int titan = Events.pBossEventProgress.EventID;
        // Steps are names of widgets, tapped in turn: "PartyTab, Edit" opens the tab and then
        // starts editing.
        foreach (string step in steps.Split(", ", StringSplitOptions.RemoveEmptyEntries))
        {
            Run.Tap(step);
            Run.Hand.Wait(1.5f);
        }
        string name = "titan-late-" + steps.Replace(", ", "-", StringComparison.Ordinal);
        WaitUntilLeft(TimeSpan.FromMinutes(-1));
        Run.SaveScreenshot(name);
        WaitUntilLeft(TimeSpan.FromMinutes(-20));
        Run.SaveScreenshot(name + "-next");
        // Two of the screens need a way out of their own before the common back button can be
        // used. The other cases go straight on.
        switch (steps)
        {
            case "ToBattle":
                Run.Hand.Tap(Finder.OfType<UiPreBattle>()!.pProgression!._BattleButton);
                Run.Hand.Wait(0.5f);
                Run.SaveScreenshot(name + "-message");
                Run.Tap("OK");
                // The tap on the battle button has only brought up a message: the hub is still in
                // front of the battle, and the horns are all there.
                Assert.Equal((HubState.SOLO_TITAN_PRE_BATTLE, 5), (HubStage.Hub.pState, Horns.pSoloTitanTokens));
                Run.Hand.Tap(Finder.OfType<UiPreBattle>()!.pProgression!._BackButton!);
                stage.WaitFor<UISoloTitanEventSummary>();
                break;
            case "Stats":
                Run.Hand.Tap(Finder.OfType<UICharacterDetails>()!._BtnClose!);
                Run.Hand.Wait(0.5f);
                break;
        }
        Run.Hand.Tap(Screen._BackButton!);
        stage.WaitFor<UiMainHub>();
        // The edit status matters for the case in which the party was being edited when the titan
        // left.
        Assert.Equal((GameMode.NORMAL, false), (GameManager.pGameMode, Parties.pPartyEditStatus));
        Assert.Equal(usualParty, PartyMemberIds());

        Run.PassNotices();
        Run.Tap("Titan");
        stage.WaitFor<UISoloTitanEventMain>();
        Assert.NotEqual(titan, Events.pBossEventProgress.EventID);
        StartBattle(withFriend: false);
        Run.WaitUntil(() => Run.IsSceneReady("Gameplay"));
        Assert.Empty(Run.Errors);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Leaving_a_titan_battle_costs_only_its_horn(bool isRestarted)
    {
        Qualify();
        Join();
        int[] usualParty = PartyMemberIds();
        // Created only for its effect, which is to bring the game into a running battle.
        _ = new PlayedBattle(stage, () => StartBattle(withFriend: false));
        if (isRestarted)
        {
            stage.Restart();
        }
        else
        {
            Run.Hand.Tap(BattleManager.pInstance!._UiBattle!._SettingWidget!);
            UIGameSettings settings = stage.WaitFor<UIGameSettings>();
            Run.SaveScreenshot("titan-settings");
            Run.Hand.Tap(settings._BtnHome);
            Run.Hand.Wait(0.5f);
            Run.SaveScreenshot("titan-flight");
            Run.Tap("Yes");
        }
        Run.WaitUntil(() => HubStage.Hub.pState == HubState.MAIN && Run.IsSceneReady("Hub"));
        stage.WaitFor<UiMainHub>();
        Run.Hand.Wait(1f);
        // The player starts with three horns. The fight costs one, which leaves 3 - 1 = 2, and
        // counts no kill.
        Assert.Equal((GameMode.NORMAL, 0, 2), (GameManager.pGameMode, Events.pBossEventProgress.KillCount, Horns.pSoloTitanTokens));
        Assert.Equal(usualParty, PartyMemberIds());
        Run.PassNotices();
        Run.Tap("Titan");
        stage.WaitFor<UISoloTitanEventMain>();
        Assert.Empty(Run.Errors);
    }

    /// <summary>The server has sold the horn, but its response is lost.</summary>
    [Fact]
    public void A_bought_horn_counts_once_if_the_response_is_lost()
    {
        Qualify();
        Join();
        HubStage.Hub.SetState(HubState.STORE, "PowerUps", "Boss Tokens");
        Run.WaitUntil(static () => UIStoreBrm.Find() != null && UIStoreBrm.Find()!.pSelectedCategory?._Name == "Boss Tokens");
        Run.Hand.Wait(0.5f);
        // With this fault the server carries out the purchase but its answer never arrives, so the
        // game has to find out about the horn in another way.
        Run.Backend.Faults.Add(new Fault(FaultKind.CutOff, "PurchaseItems"));
        Run.Hand.Tap(UIStoreBrm.Find()!._UIStoreCategoryItemsMenu.FindWidget("Titan Horn")!);
        Run.Hand.Wait(0.2f);
        Run.Hand.Tap(UIStoreBrm.Find()!._UIStorePreview._BtnBuy!);
        Run.WaitUntil(static () => Horns.pSoloTitanTokens > 3);
        Run.SaveScreenshot("titan-horn-lost");
        // Leaves time for a repeated purchase, which would show up as a fifth horn or as fewer
        // gems.
        Run.Hand.Wait(5f);
        Assert.Equal((4, 95), (Horns.pSoloTitanTokens, Money.pCashCurrency));
        RestartGame();
        // The same numbers after a restart show that the game and the server agree.
        Assert.Equal((4, 95), (Horns.pSoloTitanTokens, Money.pCashCurrency));
    }

    /// <summary>The fifth victory brings a horn, but the response is lost.</summary>
    [Fact]
    public void A_horn_won_in_a_battle_counts_once_if_the_response_is_lost()
    {
        Qualify();
        Join();
        // Four kills are set so that the next victory is the fifth, the one with a horn as its
        // reward.
        Events.SetBossBattleKillCount(4);
        var battle = new PlayedBattle(stage, () => StartBattle(withFriend: false));
        Run.Backend.Faults.Add(new Fault(FaultKind.CutOff, "SetUserAchievementAndGetReward"));
        BattleManager.pInstance!.GameOver(true);
        Run.Hand.Wait(20f);
        // One of three horns was spent on the battle, and the one that was won is still missing
        // because its answer was lost.
        Assert.Equal(2, Horns.pSoloTitanTokens);
        RestartGame();
        Run.WaitUntil(static () => Horns.pSoloTitanTokens > 2);
        Run.Hand.Wait(5f);
        // The restart brings the missing horn, 2 + 1 = 3, without counting the victory again. The
        // second restart must change nothing.
        Assert.Equal((5, 3), (Events.pBossEventProgress.KillCount, Horns.pSoloTitanTokens));
        RestartGame();
        Assert.Equal((5, 3), (Events.pBossEventProgress.KillCount, Horns.pSoloTitanTokens));
    }

    /// <summary>The server doesn't accept the battle's score. The game may be closed then, and opened again only after the titan has left.</summary>
    [Theory]
    [InlineData(false, 0, 1)]
    [InlineData(true, 0, 1)]
    [InlineData(true, 3, 0)]
    public void A_rejected_score_is_sent_again_while_the_titan_is_there(bool isRestarted, int hoursLater, int scores)
    {
        Qualify();
        Join();
        _ = new PlayedBattle(stage, () => StartBattle(withFriend: false));
        Run.Backend.Faults.Add(new Fault(FaultKind.Error, "SendRawGameData"));
        Run.End(isWon: true);
        Run.WaitForVictory();
        // Makes sure that the score was really refused, since otherwise the count at the end would
        // prove nothing about sending it again.
        Assert.Equal(0, CountScores());
        if (isRestarted)
        {
            // With zero hours the titan is still there and the score arrives. Three hours exceed
            // its turn of two, so the score is dropped and the count stays at 0.
            RestartGame(TimeSpan.FromHours(hoursLater));
        }
        else
        {
            Run.Backend.Faults.Clear();
            Run.Hand.Tap(ResultRun.Results._WinUi._OkBtn);
            Run.WaitUntil(() => Run.IsSceneReady("Hub"));
            Run.Hand.Wait(2f);
        }
        Assert.Equal(scores, CountScores());
    }

    /// <summary>The server also counts the damage done to a titan that has won the fight.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_score_of_a_lost_fight_is_sent_again_after_an_error(bool isRestarted)
    {
        Qualify();
        Join();
        _ = new PlayedBattle(stage, () => StartBattle(withFriend: false));
        Run.Backend.Faults.Add(new Fault(FaultKind.Error, "SendRawGameData"));
        Run.End(isWon: false);
        Run.WaitUntil(() => Run.IsSceneReady("Hub"));
        Assert.Equal(0, CountScores());
        if (isRestarted)
        {
            RestartGame();
        }
        else
        {
            Run.Backend.Faults.Clear();
            // Nothing is tapped here: the game has to send the score again by itself within ten
            // seconds.
            Run.Hand.Wait(10f);
        }
        Assert.Equal(1, CountScores());
    }

    [Fact]
    public void A_tab_that_failed_to_load_is_loaded_again_when_it_is_opened()
    {
        Qualify();
        // Both faults are in place before the hunt is joined, so neither tab can get its data
        // early. The items are needed by the ladder, the game data by the leaderboard.
        Run.Backend.Faults.Add(new Fault(FaultKind.Error, "GetItems"));
        Run.Backend.Faults.Add(new Fault(FaultKind.Error, "GetUserGameDataForDateRange"));
        Join();
        Open(UISoloTitanEventSummary.SummaryTab.LADDER);
        Run.WaitUntil(static () => Finder.OfType<UIGenericDB>() != null);
        Run.Tap("No");
        Run.Hand.Wait(0.5f);
        // Declining to try again leads back to the main tab instead of leaving an empty ladder
        // open.
        Assert.True(Finder.OfType<UISoloTitanEventMain>()!.Owner.IsActive);
        Open(UISoloTitanEventSummary.SummaryTab.LEADER_BOARDS);
        UISoloTitleEventLeaderboard best = stage.WaitFor<UISoloTitleEventLeaderboard>();
        Assert.True(best._LostWidget!.pVisible);

        Run.Backend.Faults.Clear();
        Open(UISoloTitanEventSummary.SummaryTab.LADDER);
        Run.WaitUntil(static () => Finder.OfType<UISoloTitanEventRewards>()!._UIMenu.pChildWidgets.Count > 0);
        Open(UISoloTitanEventSummary.SummaryTab.LEADER_BOARDS);
        // The leaderboard found earlier is checked again, so the same screen must recover and fill
        // its list, not be replaced by a new one.
        Run.WaitUntil(() => !best._LostWidget.pVisible && best._Menu.pChildWidgets.Count > 0);
    }

    /// <summary>
    /// Limited to the current player, because the table holds scores by user.
    /// </summary>
    private int CountScores() => Run.Backend.State.QueryValue<int>($"SELECT count(*) FROM score WHERE user = {UserInfo.pInstance!.UserID}");

    /// <summary>Closes the game and starts it again, after the given time.</summary>
    private void RestartGame(TimeSpan wait = default)
    {
        stage.Restart(wait);
        stage.WaitFor<UiMainHub>();
        // The hub is up before the game has caught up with the server. These seconds let
        // unfinished requests be sent again before a caller counts anything.
        Run.Hand.Wait(5f);
    }
}
