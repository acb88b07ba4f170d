/*
 * Plays the titan hunt through the game's own screens, from the locked hub to the battle, its
 * results and the wait for the next titan. Tests tap widgets through Run and then compare what the
 * managers hold: kills, horns, game mode and party. The steps build on each other: Qualify unlocks
 * the hunt, Join opens it, StartBattle goes from the hunt's main screen into a fight, and Win ends
 * the fight and returns to that screen. The managers are reached through static instances, while
 * the running game belongs to the stage, which is disposed after the test.
 */
using Backend.Faults;
using Backend.State;
using Brindlemoor;
using Brindlemoor.Battles;
using Brindlemoor.Characters;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Play.Tests.Battles;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>The hunt for the titans as a player goes through it.</summary>
public sealed partial class TitanJourneyTests : IDisposable
{
    /// <summary>
    /// Item ID under which the character is given to the player, and also the ID by which it is
    /// recognised among the fighters.
    /// </summary>
    private const int Fawn = 17005;

    /// <summary>
    /// xUnit creates a new object for each test, so each one gets its own game. The clock offset
    /// lands half an hour after an even hour: a usual start at 09:30, for example, would give 2.5 -
    /// 1.5 = 1 hour, so play would begin at 10:30. Restarting is allowed because one test closes
    /// the game before the results.
    /// </summary>
    private readonly HubStage stage = new(later: TimeUntilTitanIsAwake(), canRestart: true);

    /// <summary>Returns the time from a run's usual start until the given number of hours after a titan has come. A new titan comes every two hours.</summary>
    internal static TimeSpan TimeUntilTitanIsAwake(double hours = 0.5) =>
        TimeSpan.FromHours(2 + hours) - TimeSpan.FromHours(GameRun.DefaultStart.TimeOfDay.TotalHours % 2);

    /// <summary>
    /// Looked up on each use instead of being kept, so that a test reads the current manager after
    /// a change of scene or a restart.
    /// </summary>
    private static BossBattleManager Events => BossBattleManager.pInstance!;

    private static SoloTitanTokenManager Horns => SoloTitanTokenManager.pInstance!;

    private static CharacterInventoryManager Parties => CharacterInventoryManager.pInstance!;

    private GameRun Run => stage.Run;

    public void Dispose() => stage.Dispose();

    /// <summary>
    /// Follows one complete hunt. The player begins with 3 horns, and a fight with a friend costs
    /// 2, which leaves 1.
    /// </summary>
    [Fact]
    public void A_titan_is_fought_with_its_own_party_and_the_victory_counts()
    {
        stage.WaitFor<UiMainHub>();
        Run.Hand.Wait(1f);
        Run.SaveScreenshot("titan-hub-locked");
        // Without the required levels, the tap only brings up a message. The hub has to stay in
        // its main state until the message is closed.
        Run.Tap("Titan");
        Assert.Equal(HubState.MAIN, HubStage.Hub.pState);
        Run.SaveScreenshot("titan-locked");
        Run.Tap("OK");
        Qualify();
        Run.Hand.Wait(1.5f);
        Run.SaveScreenshot("titan-hub");

        Run.Tap("Titan");
        UISoloTitanEventStory story = stage.WaitFor<UISoloTitanEventStory>();
        Run.SaveScreenshot("titan-story");
        // The story has the battle's music, and leaving it must bring back the hub's music within
        // a tenth of a second.
        Assert.Equal("MusBattle", GameRun.Music);
        Run.Hand.Tap(story._BackButton!);
        Run.Hand.Wait(0.1f);
        Assert.Equal("MusHub", GameRun.Music);
        UISoloTitanEventMain main = stage.WaitFor<UISoloTitanEventMain>();
        Run.SaveScreenshot("titan-main", 2f);
        Run.Hand.Tap(main._BtnTitanStats);
        UICharacterDetails details = stage.WaitFor<UICharacterDetails>();
        Run.SaveScreenshot("titan-details");
        Run.Hand.Tap(details._BtnClose!);

        // Removes a character from the party for titans; the usual party keeps it.
        int[] usualParty = PartyMemberIds();
        // The party shown under this tab is the one for titans, so the change made here must not
        // reach the usual party, which is compared at the end of the test.
        Open(UISoloTitanEventSummary.SummaryTab.INVENTORY);
        UICharacterInventory team = stage.WaitFor<UICharacterInventory>();
        Run.SaveScreenshot("titan-party");
        Run.Hand.Tap(team._EditPartyBtn!);
        Run.Hand.Wait(0.3f);
        // A tap on a card in edit mode takes it out. Index 3 is the fourth card, so the first
        // three members must remain in their old order.
        Run.Hand.Tap(team._EditPartyCards[3]);
        Run.Hand.Wait(0.3f);
        Run.Hand.Tap(team._ReadyPartyBtn!);
        Run.Hand.Wait(0.5f);
        Assert.Equal(usualParty[..3], PartyMemberIds());
        Open(UISoloTitanEventSummary.SummaryTab.MAIN);

        // Taking a friend along costs one more horn. Every player has a friend from the start.
        var battle = new PlayedBattle(stage, () => StartBattle(withFriend: true));
        // The three remaining members and the friend make 4 fighters, and 3 horns less 2 leave 1.
        Assert.Equal((4, 1), (BattleManager.pInstance!._UserCharacters.Count, Horns.pSoloTitanTokens));
        Run.SaveScreenshot("titan-battle", 3f);
        Win(battle);
        Assert.Equal(1, Events.pBossEventProgress.KillCount);
        // The level follows the kills: after the first victory, the next titan has level 2.
        Assert.Equal(2, Events.GetBossBattleCharacterData()!.pLevel);
        UISoloTitanEventRewardsPopUp news = stage.WaitFor<UISoloTitanEventRewardsPopUp>();
        Run.SaveScreenshot("titan-ladder-news");
        Run.Hand.Tap(news._BtnTierRewardOk);
        Run.SaveScreenshot("titan-ladder");

        // Leaving the hunt must undo both things it changed: the game mode becomes normal again,
        // and the party has its fourth member back.
        Run.Hand.Tap(Screen._BackButton!);
        stage.WaitFor<UiMainHub>();
        Assert.Equal(GameMode.NORMAL, GameManager.pGameMode);
        Assert.Equal(usualParty, PartyMemberIds());
        // The results of the hunt, which have no back button, must not appear before its end.
        Run.PassNotices();
        Assert.Empty(Run.Errors);
    }

    [Fact]
    public void Horns_are_refilled_over_time_or_bought_with_gems()
    {
        Qualify();
        Join();
        // Takes away all 3 horns of a new hunter, so that the battle button offers horns instead
        // of starting a fight.
        Horns.RemoveToken(3);
        Run.Hand.Tap(Finder.OfType<UISoloTitanEventMain>()!._BtnGoToBattle);
        UiPreBattle preBattle = stage.WaitFor<UiPreBattle>();
        Run.Hand.Tap(preBattle.pProgression!._BattleButton);
        UISoloTitanEventTokenPurchase offer = stage.WaitFor<UISoloTitanEventTokenPurchase>();
        Run.SaveScreenshot("titan-tokens");
        // Frames of one second turn ten minutes of game time into 600 frames instead of 36,000.
        // The usual frame length is restored afterwards, because the taps that follow rely on
        // normal animation.
        Run.Hand.FrameSeconds = 1f;
        Run.Hand.Wait(600f);
        Run.Hand.FrameSeconds = 1f / 60f;
        // Ten minutes bring back exactly one horn, and the open offer has to show it without being
        // reopened.
        Assert.Equal((1, "1/5"), (Horns.pSoloTitanTokens, offer._TokenProgressBar!.pText));

        Run.Hand.Tap(offer._BtnOk);
        // The offer leads to the shop, which has to open with the horns' category already
        // selected.
        Run.WaitUntil(static () => UIStoreBrm.Find() != null && UIStoreBrm.Find()!.pSelectedCategory?._Name == "Boss Tokens");
        Run.Hand.Wait(0.5f);
        Run.SaveScreenshot("titan-shop");
        Assert.Equal(GameMode.NORMAL, GameManager.pGameMode);
        StoreTests.Buy(Run, UIStoreBrm.Find()!, UIStoreBrm.Find()!._UIStoreCategoryItemsMenu, "Titan Horn");
        Run.Hand.Wait(1f);
        // One horn came back over time and one was bought, which makes 2.
        Assert.Equal((2, 95), (Horns.pSoloTitanTokens, Money.pCashCurrency));
    }

    /// <summary>The player ignores the warning, and the titan's time ends during the battle.</summary>
    [Fact]
    public void A_titan_that_leaves_during_the_fight_still_counts()
    {
        Qualify();
        Join();
        // Five minutes before the end is late enough for the game to warn the player when the
        // battle is started.
        WaitUntilLeft(TimeSpan.FromMinutes(5));
        // The warning appears after the tap on the battle button and holds up the start, so it is
        // answered inside this delegate, before PlayedBattle continues with the level.
        var battle = new PlayedBattle(stage, () =>
        {
            SelectedLevelInfo level = StartBattle(withFriend: false);
            Run.WaitUntil(static () => Finder.OfType<UIGenericDB>() != null);
            Run.SaveScreenshot("titan-warning");
            Run.Tap("OK");
            return level;
        });
        // Moves the clock to one minute after the titan's end while the battle is still open.
        WaitUntilLeft(TimeSpan.FromMinutes(-1));
        Win(battle);
        Assert.Equal(1, Events.pBossEventProgress.KillCount);

        // No fight can be started any more, and the hub counts down to the next titan.
        UISoloTitanEventRewardsPopUp news = stage.WaitFor<UISoloTitanEventRewardsPopUp>();
        Run.SaveScreenshot("titan-left-news");
        Assert.False(news._BtnGoToEvent.Owner.IsActive);
        Run.Hand.Tap(news._BtnTierRewardOk);
        Open(UISoloTitanEventSummary.SummaryTab.MAIN);
        // Remembered to show that the attempt to fight a titan that has left costs no horn.
        int horns = Horns.pSoloTitanTokens;
        Run.SaveScreenshot("titan-left");
        Run.Tap("ToBattle");
        Run.Hand.Wait(0.5f);
        Run.SaveScreenshot("titan-gone");
        Assert.Equal((HubState.SOLO_TITAN, horns), (HubStage.Hub.pState, Horns.pSoloTitanTokens));
        Run.Tap("OK");
        Run.Hand.Tap(Screen._BackButton!);
        stage.WaitFor<UiMainHub>();
        // Stops at the list of the best hunters, which comes up among the hub's notices once the
        // hunt is over.
        Run.PassNoticesTo<UISoloTitleEventLeaderboard>();
        Run.SaveScreenshot("titan-best-hunters", 3f);
        Run.Tap("OkBtn");
        Run.PassNotices();
        Run.Hand.Wait(1.5f);
        Run.SaveScreenshot("titan-hub-asleep");
        Run.Tap("Titan");
        Run.Hand.Wait(0.5f);
        Run.SaveScreenshot("titan-asleep");
        Assert.Equal(HubState.MAIN, HubStage.Hub.pState);
        // The message and the hub behind it show the same time left in every frame. The week also ends on a full minute, so its
        // countdown shows the same seconds.
        UIGenericDB message = stage.WaitFor<UIGenericDB>();
        TitanHubWidget hubWidget = Finder.OfType<TitanHubWidget>()!;
        QuellaraCrossOverWidget week = Finder.OfType<QuellaraCrossOverWidget>()!;
        // 80 frames last about 1.3 seconds, so the displayed second changes at least once within
        // the loop. A countdown that changed a frame later than the others would be caught there.
        // The last three characters of the text are enough to compare the seconds.
        for (int frame = 0; frame < 80; frame++)
        {
            Run.Hand.Wait(1f / 60f);
            Assert.Contains(hubWidget._Timer.pText, message._TxtDialog!.pText, StringComparison.Ordinal);
            Assert.EndsWith(hubWidget._Timer.pText[^3..], week.pText, StringComparison.Ordinal);
        }
        Run.Tap("OK");
        // Sixteen minutes after the old titan's end the next one is awake. Its hunt starts with no
        // kills, although the last one ended with 1.
        WaitUntilLeft(TimeSpan.FromMinutes(-16));
        Run.Tap("Titan");
        stage.WaitFor<UISoloTitanEventMain>();
        Assert.Equal(0, Events.pBossEventProgress.KillCount);
    }

    [Fact]
    public void A_fight_costs_a_horn_only_when_it_begins_and_a_defeat_leads_to_the_hub()
    {
        Qualify();
        // Comes before Join, so that the character is already in the inventory when the leader is
        // chosen. No coins are given.
        Run.GiveGifts(0, new ItemAmount(Fawn, 1));
        Join();
        int[] usualParty = PartyMemberIds();
        // Makes loading the battle's scene fail. The player declines to try again and must be back
        // before the battle with all 3 horns.
        Run.Backend.Faults.Add(new Fault(FaultKind.Error, "scene/gameplay"));
        StartBattle(withFriend: false);
        Run.WaitUntil(static () => Finder.OfType<UIGenericDB>() != null);
        Run.Tap("No");
        Run.Hand.Wait(0.5f);
        Assert.Equal((HubState.SOLO_TITAN_PRE_BATTLE, 3), (HubStage.Hub.pState, Horns.pSoloTitanTokens));

        // The fault stays until it is cleared, so the second attempt would fail as well without
        // this step.
        Run.Backend.Faults.Clear();
        Run.Tap("Leaders");
        Run.Hand.Wait(0.2f);
        Run.Hand.Tap(Finder.OfType<UICharacterInventory>()!._LeadersMenu.FindWidget("Moss Fawn")!);
        Run.Tap("LeadersReady");
        Run.Hand.Wait(0.2f);
        Run.SaveScreenshot("titan-leader");
        Run.Hand.Tap(Finder.OfType<UiPreBattle>()!.pProgression!._BattleButton);
        // The horn is taken when the fighting begins, not at the tap, so the count is only read
        // once the battle reports that it is fighting.
        Run.WaitUntil(() => Run.IsSceneReady("Gameplay") && BattleManager.pInstance != null && BattleManager.pInstance.pBattle.Guard.IsFighting);
        Assert.Equal(2, Horns.pSoloTitanTokens);
        Assert.Contains(BattleManager.pInstance!._UserCharacters, static fighter => fighter.pCharacterData.pId == Fawn);
        Run.End(isWon: false);
        Run.WaitUntil(() => HubStage.Hub.pState == HubState.MAIN && Run.IsSceneReady("Hub"));
        Run.Hand.Wait(1f);
        Assert.Equal((GameMode.NORMAL, 0, 2), (GameManager.pGameMode, Events.pBossEventProgress.KillCount, Horns.pSoloTitanTokens));
        // The leader was chosen for the titan alone, so the usual party must not contain the
        // change.
        Assert.Equal(usualParty, PartyMemberIds());
    }

    [Fact]
    public void A_victory_counts_although_the_game_is_closed_before_its_results()
    {
        Qualify();
        Join();
        // Creating the object already brings the game into the battle. The object itself isn't
        // needed, as no word is played.
        _ = new PlayedBattle(stage, () => StartBattle(withFriend: false));
        // Ends the battle as won without tapping through the results. The restart follows 0.2
        // seconds later, so the kill must have been recorded by then. One of the 3 horns is spent.
        BattleManager.pInstance!.GameOver(true);
        Run.Hand.Wait(0.2f);
        stage.Restart();
        stage.WaitFor<UiMainHub>();
        Run.Hand.Wait(1f);
        Assert.Equal((1, 2), (Events.pBossEventProgress.KillCount, Horns.pSoloTitanTokens));
    }

    private static UISoloTitanEventSummary Screen => Finder.OfType<UISoloTitanEventSummary>()!;

    /// <summary>
    /// Keeps the order of the party, so comparisons also notice members that changed places.
    /// </summary>
    private static int[] PartyMemberIds() => [.. Parties.pCurrentParty.Select(static member => member.UserInventoryID)];

    /// <summary>Wins as many levels as the hunt for titans requires.</summary>
    internal static void Qualify()
    {
        LandData land = GameData.pInstance!._LandData[0];
        // Four updates of the first land stand for four won levels. They also go to the server, so
        // that its record of the player agrees with the game's.
        for (int level = 0; level < 4; level++)
        {
            PlayerProgress.GetPlayerProgress()!.UpdateLandProgress(land, syncToServer: true);
        }
    }

    /// <summary>Opens the titan's screen for the first time.</summary>
    private void Join()
    {
        // Needs Qualify first, or the tap would only show the message of the locked hunt. Notices
        // are closed beforehand because they would cover the button. The story only comes up on
        // the first visit, and its back button leads to the main screen.
        stage.WaitFor<UiMainHub>();
        Run.PassNotices();
        Run.Hand.Wait(1.5f);
        Run.Tap("Titan");
        Run.Hand.Tap(stage.WaitFor<UISoloTitanEventStory>()._BackButton!);
        stage.WaitFor<UISoloTitanEventMain>();
    }

    /// <summary>Lets time pass until the titan leaves in the given time; a negative value is the time since it left.</summary>
    private void WaitUntilLeft(TimeSpan timeLeft)
    {
        // If the titan leaves at 12:00 and it is 10:30, five minutes left mean a wait of 85
        // minutes, and -1 minute means 91. The event must have been joined, as its end date is
        // read here.
        TimeSpan wait = Events.pParticipatedBossBattleEvent!.pEndDate - timeLeft - ServerTime.pCurrentTime;
        // Long frames keep the wait short: 85 minutes take 1,020 frames of five seconds.
        Run.Hand.FrameSeconds = 5f;
        Run.Hand.Wait((float)wait.TotalSeconds);
        Run.Hand.FrameSeconds = 1f / 60f;
    }

    private void Open(UISoloTitanEventSummary.SummaryTab tab)
    {
        Run.Hand.Tap(Screen._EventTabList.Find(entry => entry._Tab == tab)!._TabWidget);
        Run.Hand.Wait(0.5f);
    }

    /// <summary>Starts a battle from the event's screen.</summary>
    private SelectedLevelInfo StartBattle(bool withFriend)
    {
        // Works only while the hunt's main tab is showing. It returns right after the tap and
        // doesn't wait for the battle, so callers can still handle a warning or a failed load.
        Run.Hand.Tap(Finder.OfType<UISoloTitanEventMain>()!._BtnGoToBattle);
        UiPreBattle preBattle = stage.WaitFor<UiPreBattle>();
        Run.WaitUntil(() => preBattle.pProgression != null);
        if (withFriend)
        {
            // The friend's entry can be there before its character has been loaded. The pattern
            // waits for exactly one entry with a character, so the tap and the cast below find
            // what they expect.
            Run.WaitUntil(() => preBattle._AlliesMenu.pChildWidgets is [UiPreBattleAllyDetails { pCharacter: not null }]);
            Run.Hand.Tap(((UiPreBattleAllyDetails)preBattle._AlliesMenu.pChildWidgets[0])._Toggle);
            Assert.Equal("1+1", preBattle.pProgression!._EnergyCost!.pText);
        }
        Run.SaveScreenshot(withFriend ? "titan-prebattle-friend" : "titan-prebattle");
        Run.Hand.Tap(preBattle.pProgression!._BattleButton);
        // The level comes from the joined event, since titans aren't chosen on the map of levels.
        return new SelectedLevelInfo { _Level = Events.pParticipatedBossBattleEvent!.pLevelData };
    }

    /// <summary>Wins the battle and goes through the results.</summary>
    private void Win(PlayedBattle battle)
    {
        // With a health of 1 the titan falls to very little damage, whatever its level is.
        BattleRun.SetHealth(BattleManager.pInstance!._EnemyCharacters[0], 1f);
        battle.Fight(wordLength: 4);
        Run.WaitUntil(static () => BattleManager.pInstance!._UiBattle!._EndTapWidget!.pVisible);
        Run.Hand.Tap(BattleManager.pInstance!._UiBattle!._EndTapWidget!);
        UiResultScreenWin results = Run.WaitForVictory();
        Run.SaveScreenshot("titan-results");
        // Titans bring no gems.
        Assert.False(results._UiXpReward._GemReward.Owner.IsActive);
        Run.Hand.Tap(results._OkBtn);
        // After a titan the results lead back to the hunt, not to the main hub. State, scene and
        // screen become ready at different times, so all three are awaited.
        Run.WaitUntil(() => HubStage.Hub.pState == HubState.SOLO_TITAN && Run.IsSceneReady("Hub") && Screen != null);
        Run.Hand.Wait(0.5f);
    }
}
