/*
 * Plays the hunt for a titan in the hub and checks what is announced, shown and paid. Each test
 * builds a HubStage with a shifted clock, and most then call Join to start the hunt. SendScore and
 * SaveFight leave behind what the results screen needs: a score on the server and a saved record
 * of the fight. Reward tests then move time past the end of the hunt, open the results, claim, and
 * compare the gems with the number noted before. Tests that restart the game pass the same folder
 * to several stages, so the player's data carries over.
 */
using System.IO;
using System.Text.Json;
using Backend.Faults;
using Brindlemoor.Ads;
using Brindlemoor.Characters;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Veltrix.Achievement;
using Veltrix.HighScore;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>The hunt for a titan from the first fight to the day after, with the rewards that the server pays.</summary>
public sealed class TitanHuntTests
{
    private const string RESULTS = "RS_DATA/pfuisoloeventlbrewards/PfUISoloEventLBRewards";

    /// <summary>
    /// Read anew on each use, so a test that runs several stages in a row doesn't hold on to the
    /// manager of an earlier one.
    /// </summary>
    private static BossBattleManager Events => BossBattleManager.pInstance!;

    [Fact]
    public void A_titan_whose_announcement_could_not_be_loaded_is_announced_later()
    {
        using var stage = new HubStage(later: TitanJourneyTests.TimeUntilTitanIsAwake());
        NoticeRun.WinLevels(4);
        // Only the announcement's own screen fails to load. The notices are gone through on
        // entering the hub, so it takes a second visit, with the fault cleared, to show it.
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "pfuisolotitaneventnotification"));
        NoticeRun.ReenterHub();
        Assert.DoesNotContain(typeof(UISoloTitanEventNotification), stage.Run.PassNotices());
        stage.Run.Backend.Faults.Clear();
        NoticeRun.ReenterHub();
        stage.Run.PassNoticesTo<UISoloTitanEventNotification>();
        Assert.True(Events.CanFightTitan());
    }

    [Fact]
    public void A_titan_that_leaves_while_its_announcement_is_loading_is_not_announced()
    {
        using var stage = new HubStage(later: TitanJourneyTests.TimeUntilTitanIsAwake());
        NoticeRun.WinLevels(4);
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Late, "pfuisolotitaneventnotification"));
        NoticeRun.ReenterHub();
        // The condition acts each time it is polled: it closes whatever notice is in front until
        // the delayed request shows that the announcement has begun to load. Only then may the
        // clock be moved, or the titan would be gone before the loading starts.
        stage.Run.WaitUntil(() =>
        {
            stage.Run.CloseNotice();
            return stage.Run.Backend.Faults.DelayedRequestCount > 0;
        });
        // The next titan comes some minutes after this one has left.
        ServerTime.AddOffsetTime(TimeSpan.FromHours(1.55).TotalSeconds);
        Assert.False(Events.IsBossBattleEventActive());
        Assert.DoesNotContain(typeof(UISoloTitanEventNotification), stage.Run.PassNotices());
        // The offset belongs to a static class and not to the stage, so the test takes it back
        // itself.
        ServerTime.ResetOffsetTime();
    }

    [Fact]
    public void Each_reward_of_a_hunt_is_paid_once_and_the_next_titan_follows()
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-hunt-");
        // The three stages count from this one value, so the later offsets of 1.5 hours and one
        // day are measured from the same start.
        TimeSpan timeOffset = TitanJourneyTests.TimeUntilTitanIsAwake(1);
        int titan;
        using (var stage = new HubStage(folder.FullName, timeOffset))
        {
            Join(stage);
            titan = Events.pActiveBossBattleEvent!._ID;
            List<int> paid = [];
            // The loop goes one kill past the event's total, so a count beyond the ladder is
            // claimed as well.
            for (int kills = 1; kills <= Events.GetEventTotalKills() + 1; kills++)
            {
                int achievement = Events.GetEventAchievementID(kills);
                // An empty answer means that this number of kills has no reward. After six kills,
                // for example, the first claim is already empty, so 6 is missing from the list
                // below.
                if (Claim(stage.Run, achievement).Length > 0)
                {
                    paid.Add(kills);
                }
                // The second claim for the same kill count must bring nothing, whether or not the
                // first one paid.
                Assert.Empty(Claim(stage.Run, achievement));
                Events.UpdateBossBattleKillCounts();
            }
            Assert.Equal([1, 2, 3, 4, 5, 7, 8, 10, 12, 14, 16, 18], paid);

            SendScore(stage.Run, 1_000_000);
            // The score alone doesn't bring up the results at the next start. The saved record
            // tells the game which titan was fought and when.
            SaveFight();
            stage.Run.Hand.Wait(1f);
        }
        using (var stage = new HubStage(folder.FullName, timeOffset + TimeSpan.FromHours(1.5)))
        {
            stage.Run.PassNoticesTo<UISoloTitleEventLeaderboard>();
            UISoloTitleEventLeaderboard results = stage.WaitFor<UISoloTitleEventLeaderboard>();
            int closedCount = 0;
            // Closings are counted rather than flagged, so that a screen that closes twice fails
            // the check for exactly one.
            results.onCloseRewardsUI += () => closedCount++;
            stage.Run.SaveScreenshot("hunt-results", 2f);
            int gems = Money.pCashCurrency;
            stage.Run.Tap("OkBtn");
            stage.Run.SaveScreenshot("hunt-claim");
            // Looked up by the ID noted in the first stage, because the active event may already
            // be that of the next titan.
            string name = Events.GetBossData(titan)!._LevelData!._Name;
            Assert.Equal((name, name), (results._BannerWidget!.pText, results._RewardsDB!._NameWidget.pText));
            stage.Run.Hand.Tap(results._RewardsDB._ClaimBtn.Owner);
            stage.Run.WaitUntil(() => Finder.OfType<UiRewardDisplay>() != null);
            stage.Run.WaitAndOpenChestsUntil(() => closedCount > 0);
            // First place is worth ten gems, paid once, and the screen has closed once.
            Assert.Equal((1, gems + 10), (closedCount, Money.pCashCurrency));
            // The key marks a fight whose results are still to be settled. It must be gone after
            // payment, or the results would be offered again.
            Assert.False(GamePairData.pPairData!.KeyExists(DataManager.BOSS_PLAYED_ID));

            // The next notice announces the next titan, and the player joins its hunt.
            stage.Run.PassNotices();
            // Seven titans take turns, so ID 6 is followed by (6 + 1) % 7 = 0. The new hunt starts
            // without kills.
            Assert.Equal(((titan + 1) % 7, 0), (Events.pActiveBossBattleEvent!._ID, Events.pBossEventProgress.KillCount));
        }
        using (var stage = new HubStage(folder.FullName, timeOffset + TimeSpan.FromDays(1)))
        {
            // The results can be opened again, but all rewards have been paid.
            ShowResults(stage, out Func<int> getClosedCount);
            int gems = Money.pCashCurrency;
            stage.Run.Tap("OkBtn");
            // With nothing left to claim, the OK button alone closes the screen, so no claim
            // button is tapped here.
            stage.Run.WaitUntil(() => getClosedCount() == 1);
            Assert.Equal(gems, Money.pCashCurrency);
        }
        folder.Delete(recursive: true);
    }

    [Fact]
    public void The_hunt_starts_over_when_the_same_titan_returns()
    {
        using var stage = new HubStage(later: TitanJourneyTests.TimeUntilTitanIsAwake(1));
        Join(stage);
        Events.UpdateBossBattleKillCounts();
        int titan = Events.pActiveBossBattleEvent!._ID;
        Assert.False(Events.ShouldTriggerNewEvent());
        // Titans change every two hours and there are seven of them, so 7 × 2 = 14 hours bring the
        // same ID back.
        stage.Run.SkipTime(TimeSpan.FromHours(14));
        // The ID is the same as before, so a new hunt can't be recognised by it alone. Until the
        // setup below, the kill from the first hunt still counts.
        Assert.True(Events.ShouldTriggerNewEvent());
        Events.SetupNewSoloTitanEvent();
        Assert.Equal((titan, 0, false), (Events.pActiveBossBattleEvent!._ID, Events.pBossEventProgress.KillCount, Events.ShouldTriggerNewEvent()));

        // A clock that is set back doesn't make the titan stay longer.
        ServerTime.AddOffsetTime(-TimeSpan.FromDays(1).TotalSeconds);
        // With the clock a day back, a plain difference to the titan's end would exceed 24 hours.
        // The result must stay within one turn of two hours.
        Assert.InRange(Events.GetSecondsToNextChange(), 0.0, TimeSpan.FromHours(2).TotalSeconds);
        ServerTime.ResetOffsetTime();
    }

    /// <summary>The player didn't return to the hub when the first hunt ended, and went on with the next titan.</summary>
    [Fact]
    public void Rewards_of_two_hunts_are_claimed_one_after_the_other()
    {
        using HubStage stage = HuntTwice();
        int gems = Money.pCashCurrency;
        UISoloTitleEventLeaderboard results = ShowResults(stage, out Func<int> getClosedCount);
        Assert.EndsWith("place: 1", results._PlaceWidget!.pText, StringComparison.Ordinal);
        stage.Run.Tap("OkBtn");
        for (int hunt = 1; hunt <= 2; hunt++)
        {
            stage.Run.WaitAndOpenChestsUntil(() => results._RewardsDB!.pVisible);
            stage.Run.SaveScreenshot($"hunt-claim-{hunt}");
            // The latest hunt comes first, under the name that the banner shows. The one before it
            // is only called "an earlier titan". The player was first in both, so the rank is 1
            // each time.
            Assert.Equal(
                ("1", hunt == 1 ? results._BannerWidget!.pText : "an earlier titan"),
                (results._RewardsDB!._RankWidget.pText, results._RewardsDB._NameWidget.pText));
            stage.Run.Hand.Tap(results._RewardsDB._ClaimBtn.Owner);
            // The box needs a moment to go away. Without this pause the next round could find it
            // still visible and take it for the second reward.
            stage.Run.Hand.Wait(0.5f);
        }
        stage.Run.WaitAndOpenChestsUntil(() => getClosedCount() > 0);
        // Two first places bring 2 × 10 gems, but the screen reports its closing only once, after
        // the second.
        Assert.Equal((1, gems + 20), (getClosedCount(), Money.pCashCurrency));
        Assert.Null(UI._GlobalExclusiveUI);

        // A player who leaves now gets a reminder of the titan after this one.
        new SceneObject("AppNotifier").Add<AppNotifier>();
        // The notifier needs a few frames to start before it is told of the pause, which is when
        // the reminder is set.
        stage.Run.Hand.Wait(0.1f);
        stage.Run.Game.NotifyPaused(true);
        DateTime reminder = NotificationData.GetNotificationTime(UserInfo.pInstance!.UserID + "BossEvent");
        // The present is read from the time provider that the game was given, because the
        // machine's clock knows nothing of the skipped hours.
        Assert.InRange(reminder - stage.Run.Game.Options.TimeProvider.GetLocalNow().DateTime, TimeSpan.FromMinutes(70), TimeSpan.FromMinutes(75));
    }

    [Fact]
    public void The_second_of_two_rewards_is_offered_again_if_its_claim_fails()
    {
        using HubStage stage = HuntTwice();
        int gems = Money.pCashCurrency;
        UISoloTitleEventLeaderboard results = ShowResults(stage, out Func<int> getClosedCount);
        stage.Run.Tap("OkBtn");
        stage.Run.WaitUntil(() => results._RewardsDB!.pVisible);
        stage.Run.Hand.Tap(results._RewardsDB!._ClaimBtn.Owner);
        stage.Run.Hand.Wait(0.5f);
        stage.Run.WaitAndOpenChestsUntil(() => results._RewardsDB.pVisible);
        // Added only after the first reward has been claimed and the box is back, so the failure
        // hits the second claim alone. That is why the gems grow by 10 and not by 20.
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "RedeemUserAchievementTaskReward"));
        stage.Run.Hand.Tap(results._RewardsDB._ClaimBtn.Owner);
        stage.Run.WaitUntil(static () => Finder.OfType<UIGenericDB>() != null);
        // Declining the question gives up the claim for now. The results must then close by
        // themselves instead of waiting for the reward.
        stage.Run.Tap("No");
        stage.Run.WaitUntil(() => getClosedCount() > 0);
        Assert.Equal(gems + 10, Money.pCashCurrency);
        stage.Run.Backend.Faults.Clear();

        NoticeRun.ReenterHub();
        // Passes only if the results come up as a notice again, which needs the unpaid reward to
        // be still on record.
        stage.Run.PassNoticesTo<UISoloTitleEventLeaderboard>();
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void After_the_hunt_its_news_have_one_button_in_the_middle(bool isTierNew)
    {
        using var stage = new HubStage(later: TitanJourneyTests.TimeUntilTitanIsAwake(1));
        Join(stage);
        stage.Run.SkipTime(TimeSpan.FromHours(1.5));
        UISoloTitanEventRewardsPopUp.ShowSoloTitanEventRewardPopUp(isTierNew, Events.pParticipatedBossBattleEvent!.pRewardLadder[0], 1f, 1);
        UISoloTitanEventRewardsPopUp news = stage.WaitFor<UISoloTitanEventRewardsPopUp>();
        stage.Run.SaveScreenshot($"hunt-over-{isTierNew}");
        // Single does two things: it fails unless exactly one of the three buttons is active, and
        // it returns that one for the checks below.
        UIWidget button = Assert.Single([news._BtnOk, news._BtnTierRewardOk, news._BtnGoToEvent], static button => button.Owner.IsActive);
        Assert.Equal(news.pRectTransform.WorldRect.Center.X, button.pRectTransform.WorldRect.Center.X, 1f);
        stage.Run.Hand.Tap(button);
        // The variable is never reassigned, so the comparison turns true only because the engine
        // treats a destroyed object as equal to null.
        stage.Run.WaitUntil(() => news == null);
    }

    [Fact]
    public void The_ladder_and_the_leaderboard_show_the_progress_of_the_hunt()
    {
        using var stage = new HubStage(later: TitanJourneyTests.TimeUntilTitanIsAwake(1));
        Join(stage);
        // Six kills are in place when the summary is shown, and one more follows before the ladder
        // is opened by itself. The seventh kill has a reward and the sixth has none, so the ladder
        // opens with news of a reward.
        Events.SetBossBattleKillCount(6);
        SendScore(stage.Run, 20000);
        HubStage.Hub.SetState(HubState.REWARDS, UISoloTitanEventSummary.SummaryTab.LADDER, true);
        stage.Run.Hand.Wait(2f);
        EngineObject.Destroy(Finder.OfType<UIRewards>()!.Owner);
        Events.UpdateBossBattleKillCounts();
        UISoloTitanEventRewards ladder = Open<UISoloTitanEventRewards>(stage, UISoloTitanEventRewards._SoloTitanEventRewardPath);
        stage.Run.SaveScreenshot("hunt-ladder", 0.5f);
        UISoloTitanEventRewardsPopUp news = stage.WaitFor<UISoloTitanEventRewardsPopUp>();
        stage.Run.SaveScreenshot("hunt-news");
        Assert.Contains(news._ClaimReward, static reward => reward.Owner.IsActive && reward.pSprite != null);
        stage.Run.Hand.Tap(news._BtnTierRewardOk.Owner);
        // Twelve rungs match the twelve kill counts that are paid in the test of single rewards.
        Assert.Equal(12, ladder._UIMenu.pChildWidgets.Count);
        EngineObject.Destroy(ladder.Owner);

        // The second opening brings news again, but now it is closed with the plain OK button and
        // not with the one for a reached tier.
        ladder = Open<UISoloTitanEventRewards>(stage, UISoloTitanEventRewards._SoloTitanEventRewardPath);
        news = stage.WaitFor<UISoloTitanEventRewardsPopUp>();
        stage.Run.SaveScreenshot("hunt-next");
        stage.Run.Hand.Tap(news._BtnOk.Owner);
        stage.Run.SaveScreenshot("hunt-ladder-later");
        // This widget serves twice: as the handle by which the list is dragged, and as the button
        // that opens the hero's details.
        UIWidget guest = ((UISoloTitanRewardTier)ladder._UIMenu.pChildWidgets.Find(static rung => rung.Name == "SILVER3")!)._TierReward[0];
        foreach (float distance in (float[])[-150f, 150f])
        {
            // The list can be dragged by any of its widgets.
            float before = guest.pRectTransform.WorldRect.Center.Y;
            stage.Run.Hand.Drag(guest.pRectTransform.WorldRect.Center, guest.pRectTransform.WorldRect.Center + new Vector2(0f, distance));
            stage.Run.Hand.Wait(1.5f);
            // Dividing by the signed distance checks direction and amount at once. A drag of -150
            // that moves the widget by -180 gives 1.2, while a move the wrong way gives a negative
            // number. The wide range leaves room for the list to coast.
            Assert.InRange((guest.pRectTransform.WorldRect.Center.Y - before) / distance, 0.5f, 3f);
        }
        stage.Run.Hand.Tap(guest.Owner);
        UICharacterDetails details = stage.WaitFor<UICharacterDetails>();
        stage.Run.SaveScreenshot("hunt-hero");
        stage.Run.Hand.Tap(details._BtnClose!.Owner);
        stage.Run.Hand.Wait(0.5f);
        // Closing the hero's details must bring back the ladder from which they were opened.
        Assert.True(ladder.pVisible);
        EngineObject.Destroy(ladder.Owner);

        UISoloTitleEventLeaderboard list = Open<UISoloTitleEventLeaderboard>(stage, "RS_DATA/pfuisoloeventlbrewards/PfUISoloEventLeaderboard");
        stage.Run.SaveScreenshot("hunt-best", 2f);
        stage.Run.Tap("BtnRewards");
        stage.Run.SaveScreenshot("hunt-prizes");
        stage.Run.Hand.Type("", KeyCode.Escape);
        stage.Run.WaitUntil(static () => UI._GlobalExclusiveUI == null);
        EngineObject.Destroy(list.Owner);

        // A horn among the rewards allows one more fight.
        int horns = SoloTitanTokenManager.pInstance!.pSoloTitanTokens;
        // Claim only fetches the server's answer. The horn reaches the player through AddRewards,
        // and ShowGranted then displays it.
        AchievementReward[] rewards = Claim(stage.Run, Events.GetEventAchievementID(5));
        GameUtilities.AddRewards(rewards, inUseRewardManager: false);
        UiRewardDisplay.ShowGranted(rewards, RewardLootBoxType.ACHIEVEMENT, onClosed: null);
        stage.Run.WaitUntil(() => SoloTitanTokenManager.pInstance.pSoloTitanTokens > horns);
        stage.Run.SaveScreenshot("hunt-horn", 4f);
        Assert.Equal(horns + 1, SoloTitanTokenManager.pInstance.pSoloTitanTokens);
    }

    /// <summary>Whichever request fails, the results screen closes once, and a reward that was not paid is offered again with the next results.</summary>
    [Theory]
    [InlineData("GetUserGameDataForDateRange", true)]
    [InlineData("GetUserAchievementTask", false)]
    [InlineData("RedeemUserAchievementTaskReward", false)]
    public void A_reward_is_not_lost_if_a_service_fails(string call, bool isPaidAtOnce)
    {
        using var stage = new HubStage(later: TitanJourneyTests.TimeUntilTitanIsAwake(2) - TimeSpan.FromMinutes(2));
        Join(stage);
        SendScore(stage.Run, 1_000_000);
        SaveFight();
        // The titan leaves while the game is running, so the time is played and not skipped.
        // Frames of one second make 150 steps of it instead of 3000, and the usual length is
        // restored before any screen is used.
        stage.Run.Hand.FrameSeconds = 1f;
        stage.Run.Hand.Wait(150f);
        stage.Run.Hand.FrameSeconds = 0.05f;
        Assert.False(Events.IsBossBattleEventActive());

        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, call));
        (int gems, int unpaidCount) = (Money.pCashCurrency, isPaidAtOnce ? 0 : 1);
        // A call that doesn't stop the payment needs one round. Otherwise there are two: the first
        // fails, and the second pays after the faults have been cleared.
        for (int attempt = 0; attempt <= unpaidCount; attempt++)
        {
            ShowResults(stage, out Func<int> getClosedCount);
            stage.Run.SaveScreenshot($"hunt-failed-{call}-{attempt}");
            stage.Run.Tap("OkBtn");
            stage.Run.Hand.Wait(0.5f);
            UISoloTitanLBRewardsDB? gift = Finder.OfType<UISoloTitanLBRewardsDB>();
            // How far the screen gets depends on the call that fails, so both the gift and the
            // question are handled only if they appear.
            if (gift != null && gift.pVisible)
            {
                stage.Run.Hand.Tap(gift._ClaimBtn.Owner);
                stage.Run.Hand.Wait(2f);
            }
            UIGenericDB? question = Finder.OfType<UIGenericDB>();
            if (question != null)
            {
                stage.Run.Hand.Tap(question._BtnNo!.Owner);
            }
            stage.Run.WaitAndOpenChestsUntil(() => getClosedCount() > 0);
            stage.Run.Hand.Wait(1f);
            // The record of the fight must outlast a failed round and vanish with the payment.
            // With one unpaid round, the key exists after attempt 0 and is gone after attempt 1.
            Assert.Equal((1, attempt < unpaidCount), (getClosedCount(), GamePairData.pPairData!.KeyExists(DataManager.BOSS_PLAYED_ID)));
            stage.Run.Backend.Faults.Clear();
        }
        // Counted over all rounds, so a reward paid in both would show up as 20.
        Assert.Equal(gems + 10, Money.pCashCurrency);
        Assert.Null(UI._GlobalExclusiveUI);
    }

    /// <summary>The game is killed while the reward for the player's rank is being claimed.</summary>
    [Theory]
    [InlineData("RedeemUserAchievementTaskReward", FaultKind.NoAnswer)]
    [InlineData("RedeemUserAchievementTaskReward", FaultKind.CutOff)]
    [InlineData("DelKeyValuePairByKey", FaultKind.NoAnswer)]
    public void The_reward_for_a_rank_is_paid_once_even_if_the_game_is_killed(string call, FaultKind kind)
    {
        DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-place-");
        (string playedFolder, string killedFolder) = (folder.CreateSubdirectory("played").FullName, Path.Combine(folder.FullName, "left"));
        TimeSpan timeOffset = TitanJourneyTests.TimeUntilTitanIsAwake(1);
        int gems;
        using (var stage = new HubStage(playedFolder, timeOffset))
        {
            Join(stage);
            SendScore(stage.Run, 1_000_000);
            SaveFight();
            stage.Run.Hand.Wait(1f);
            // Noted before anything is claimed and kept across the stages, so the final check
            // covers the killed game and both later starts together.
            gems = Money.pCashCurrency;
        }
        using (var stage = new HubStage(playedFolder, timeOffset + TimeSpan.FromHours(1.5)))
        {
            UISoloTitleEventLeaderboard results = ShowResults(stage, out _);
            stage.Run.Tap("OkBtn");
            stage.Run.Hand.Wait(1f);
            bool isRequested = false;
            // The handler is attached before the tap so that the request can't be missed, and |=
            // keeps the flag set when other requests follow.
            stage.Run.Backend.Faults.RequestReceived += path => isRequested |= path.Contains(call, StringComparison.Ordinal);
            stage.Run.Backend.Faults.Add(new Fault(kind, call));
            stage.Run.Hand.Tap(results._RewardsDB!._ClaimBtn.Owner);
            stage.Run.WaitAndOpenChestsUntil(() => isRequested);
            stage.Run.Hand.Wait(0.3f);
            // Copied while the stage is still open, so that nothing written by an orderly end gets
            // into the copy.
            KillTests.CopyAsKilled(playedFolder, killedFolder);
        }
        // The first start settles whatever the killed game left open. The second shows that the
        // reward isn't paid once more.
        for (int start = 0; start < 2; start++)
        {
            using var stage = new HubStage(killedFolder, timeOffset + TimeSpan.FromHours(1.6));
            UISoloTitleEventLeaderboard results = ShowResults(stage, out Func<int> getClosedCount);
            stage.Run.Tap("OkBtn");
            stage.Run.Hand.Wait(1f);
            // The screen may already have closed itself if the payment had gone through before the
            // kill. The null check catches that, since a destroyed object compares equal to null.
            if (results != null && results._RewardsDB!.pVisible)
            {
                stage.Run.Hand.Tap(results._RewardsDB._ClaimBtn.Owner);
            }
            stage.Run.WaitAndOpenChestsUntil(() => getClosedCount() > 0);
            stage.Run.Hand.Wait(1f);
            Assert.Equal((gems + 10, false), (Money.pCashCurrency, GamePairData.pPairData!.KeyExists(DataManager.BOSS_PLAYED_ID)));
        }
        folder.Delete(recursive: true);
    }

    /// <summary>Wins the first place in two hunts in a row, without returning to the hub in between.</summary>
    private static HubStage HuntTwice()
    {
        // Not disposed of here: the caller takes over the stage and has to end it.
        var stage = new HubStage(later: TitanJourneyTests.TimeUntilTitanIsAwake(1));
        Join(stage);
        for (int hunt = 0; hunt < 2; hunt++)
        {
            SendScore(stage.Run, 1_000_000);
            SaveFight();
            // Two hours lead to the next titan's turn. The setup after the second hunt already
            // starts a third one, so both finished hunts are waiting for their rewards when the
            // stage is returned.
            stage.Run.SkipTime(TimeSpan.FromHours(2));
            Assert.True(Events.ShouldTriggerNewEvent());
            Events.SetupNewSoloTitanEvent();
        }
        return stage;
    }

    /// <summary>
    /// Records the active titan as fought without playing a battle: its ID, and the dates of its
    /// stay both in the manager and in the saved pairs. It needs an active event, so it has to be
    /// called after Join and before time moves on to another titan.
    /// </summary>
    internal static void SaveFight()
    {
        BossBattleEvent titan = Events.pActiveBossBattleEvent!;
        GamePairData.pPairData!.SetValue(DataManager.BOSS_PLAYED_ID, $"{titan._ID}");
        Events.pParticipateBossBattleDates = new BossEventDates { _StartDate = titan.pStartDate, _EndDate = titan.pEndDate };
        GamePairData.pPairData.SetValue(BossBattleManager.SOLO_TITAN_EVENT_DATES, JsonSerializer.Serialize(Events.pParticipateBossBattleDates));
        GamePairData.Save();
    }

    /// <summary>
    /// Starts the hunt for the titan that is there now. Open notices are cleared first, and the
    /// player must qualify before the check, which fails if no new titan is waiting.
    /// </summary>
    private static void Join(HubStage stage)
    {
        stage.Run.PassNotices();
        TitanJourneyTests.Qualify();
        Assert.True(Events.ShouldTriggerNewEvent());
        Events.SetupNewSoloTitanEvent();
    }

    /// <summary>
    /// Asks the server for an achievement's reward and waits for the final answer. Null stands for
    /// "no answer yet", so events on the way leave it alone. A final answer without rewards becomes
    /// an empty array, which ends the wait and tells the caller that nothing was paid.
    /// </summary>
    private static AchievementReward[] Claim(GameRun run, int achievement)
    {
        AchievementReward[]? rewards = null;
        AchievementService.SetUserAchievementAndGetReward(
            achievement, (_, serviceEvent, _, answer, _) => rewards = serviceEvent.IsFinal() ? answer as AchievementReward[] ?? [] : rewards, null);
        run.WaitUntil(() => rewards is not null);
        return rewards!;
    }

    /// <summary>
    /// Sends a won game under the current event's game ID, so the score counts for the titan that
    /// is active at the time of the call. Settings, state and value are put together first, because
    /// SendGameData takes no arguments of its own.
    /// </summary>
    private static void SendScore(GameRun run, int score)
    {
        HighScores.SetCurrentGameSettings("Titans", Events._GameID, isMultiPlayer: false, difficulty: 0, level: 1);
        HighScores.SetGameState(eGameState.EWIN);
        HighScores.AddGameData("highscore", $"{score}");
        HighScores.SendGameData();
        run.Hand.Wait(1f);
    }

    /// <summary>
    /// Requests a screen and plays on until the callback has delivered it. The path is also handed
    /// to the wait, to name the screen that is awaited.
    /// </summary>
    private static TScreen Open<TScreen>(HubStage stage, string path) where TScreen : UI
    {
        TScreen? screen = null;
        ScreenRequest.For<TScreen>(path, opened => screen = opened).Send();
        stage.Run.WaitUntil(() => screen != null, path);
        return screen!;
    }

    /// <summary>
    /// Opens the results directly, without waiting for a notice. The function handed out reads the
    /// live counter, so callers can poll it. A local variable holds the count because a lambda
    /// can't capture an out parameter. The two seconds at the end give the screen time to fetch its
    /// data before a button is tapped.
    /// </summary>
    private static UISoloTitleEventLeaderboard ShowResults(HubStage stage, out Func<int> getClosedCount)
    {
        int closedCount = 0;
        getClosedCount = () => closedCount;
        UISoloTitleEventLeaderboard results = Open<UISoloTitleEventLeaderboard>(stage, RESULTS);
        results.onCloseRewardsUI += () => closedCount++;
        stage.Run.Hand.Wait(2f);
        return results;
    }
}
