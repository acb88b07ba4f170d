/*
 * Checks rewards, ranks, missions and turn rankings by calling the backend's services through a
 * ProgressSession and comparing the replies with the wallet. The session's clock is set by hand,
 * so a test can cross days and two-hour periods without waiting. A typical test reports steps or
 * scores, lists what can be redeemed, redeems it and reads the wallet, a pair of game currency and
 * cash currency. Steps within a test build on each other, so their order and the running totals
 * matter. The last test works on the stored tables directly instead.
 */
using System.Threading.Tasks;
using Backend.Progress;
using Backend.Services;
using Backend.State;
using Veltrix.Accounts;
using Veltrix.Achievement;

namespace Backend.Tests;

public sealed class AchievementServiceTests
{
    [Fact]
    public async Task Achievements_are_rewarded_as_often_as_allowed()
    {
        await using ProgressSession session = await ProgressSession.Start();
        AchievementReward[] gifts = session.Achieve(1);
        // The 5 is cash currency, as the wallet of (0, 5) below shows. The 2 counts berries, which
        // go to an inventory entry instead of the wallet.
        Assert.Equal([5, 2], gifts.Select(static gift => gift.Amount));
        Assert.True(gifts[1] is { ItemID: ProgressSession.Berries, CommonInventoryID: > 0 });
        // Achievement 1 is used up by the first call. The repeat returns an empty list, and the
        // wallet stays at 5 instead of growing to 10.
        Assert.Empty(session.Achieve(1));
        Assert.Equal((0, 5), session.Wallet);

        // Without a list in the response the game can't complete its login.
        Assert.Contains(
            "ArrayOfAchievementReward", session.Call(ServiceFamily.Achievement, "SetUserAchievementAndGetReward", ("achievementID", "205368")).Text);
        Assert.Empty(session.Achieve(999));

        // It is afternoon in Pacific time: seven hours later it is still the same day there, but another period of two hours.
        session.Clock.Now = new DateTimeOffset(2026, 2, 3, 23, 0, 0, TimeSpan.Zero);
        Assert.Single(session.Achieve(2));
        Assert.Single(session.Achieve(3));
        // 15:00 in Pacific time becomes 22:00. Achievement 2 is limited by the day and gives
        // nothing, while achievement 3 is limited by the period and pays again.
        session.Clock.Now += TimeSpan.FromHours(7);
        Assert.Empty(session.Achieve(2));
        Assert.Single(session.Achieve(3));
        // 22:00 plus 2.5 hours is 00:30 on the next Pacific day, which opens achievement 2 again.
        session.Clock.Now += TimeSpan.FromHours(2.5);
        Assert.Single(session.Achieve(2));
    }

    [Fact]
    public async Task A_score_earns_the_highest_payout_that_it_reaches()
    {
        await using ProgressSession session = await ProgressSession.Start();
        Assert.Contains("ArrayOfAchievementReward", session.Call(ServiceFamily.Achievement, "ApplyPayout", ("ModuleName", "Words"), ("points", "9")).Text);
        session.Call(ServiceFamily.Achievement, "ApplyPayout", ("ModuleName", "Words"), ("points", "99"));
        // The largest int is a valid score: it must reach the top payout and not overflow.
        session.Call(ServiceFamily.Achievement, "ApplyPayout", ("ModuleName", "Words"), ("points", "2147483647"));
        Assert.Equal((55, 1), session.Wallet);
        // GetPayout only quotes the amount for 100 points; the unchanged wallet below proves that
        // nothing is paid.
        Assert.Equal(50, ProgressSession.Read<int>(session.Call(ServiceFamily.Mission, "GetPayout", ("ModuleName", "Words"), ("points", "100"))));
        Assert.Equal((55, 1), session.Wallet);
    }

    [Fact]
    public async Task A_level_gives_its_first_time_reward_only_once()
    {
        await using ProgressSession session = await ProgressSession.Start();
        // A failed level still earns 5 points, which enter the total of 145 below but not the
        // wallet.
        Assert.Equal([5], session.Play(LevelRewardType.LevelFailure).AchievementRewards.Select(static reward => reward.Amount));
        ApplyRewardsResponse first = session.Play(LevelRewardType.LevelCompletion);
        // The second rank brings three berries.
        Assert.Equal([120, 90, 2, 3], first.AchievementRewards.Select(static reward => reward.Amount));
        Assert.Equal((90, 2), (first.CommonInventoryResponse!.UserGameCurrency!.GameCurrency, first.CommonInventoryResponse.UserGameCurrency.CashCurrency));
        // The level was completed above, so asking for the first time reward now yields the
        // smaller 20 points and 30 coins instead of 120 and 90.
        Assert.Equal([20, 30], session.Play(LevelRewardType.FirstTime).AchievementRewards.Select(static reward => reward.Amount));
        // Land 9 is unknown, so the call is refused and adds nothing: the wallet holds 90 + 30 =
        // 120.
        Assert.Equal(Status.InvalidGameMetaData, session.Play(LevelRewardType.FirstTime, land: 9).Status);
        Assert.Equal((120, 2), session.Wallet);

        UserAchievementInfo[] totals =
            ProgressSession.Read<ArrayOfUserAchievementInfo>(session.Call(ServiceFamily.Achievement, "GetUserAchievements")).UserAchievementInfo;
        // The points add up to 5 + 120 + 20 = 145, enough for rank 2. Point types without any
        // points are still listed, with total 0 and rank 1.
        Assert.Equal(
            [(1, 145, 2), (3, 0, 1), (8, 0, 1)],
            totals.Select(static total => (total.PointTypeID!.Value, total.AchievementPointTotal!.Value, total.RankID)));
        UserRankData rank = ProgressSession.Read<UserRankData>(session.Call(ServiceFamily.Achievement, "GetRankByUserID", ("userID", $"{session.Player}")));
        Assert.Equal((2, 3), (rank.CurrentRank!.RankID, rank.NextRank!.RankID));
    }

    [Fact]
    public async Task A_finished_mission_is_paid_once_and_restarts()
    {
        await using ProgressSession session = await ProgressSession.Start();
        Assert.Equal([(21, 0, 3), (22, 0, 1), (23, 0, 1)], Progress(session));
        // Four reports in one call are judged one by one: a valid step, an unknown task, a task
        // that carries a random GUID, and a step with far more points than needed. A refused one
        // doesn't stop those after it.
        AchievementTaskSetResponse[] responses = session.Report(
            session.Step(11), session.Step(404), new AchievementTask($"{Guid.NewGuid()}", 11, "", 0, 1, 1), session.Step(11, points: 500));
        Assert.Equal([true, false, false, true], responses.Select(static response => response.Success));
        Assert.Equal([null, null, null, 31], responses.Select(static response => response.AchievementInfoID));
        // The 500 points are capped at the 3 that the mission needs, and a finished mission has
        // null as its missing quantity.
        Assert.Equal((21, 3, null), Progress(session)[0]);

        for (int round = 1; round <= 2; round++)
        {
            Assert.Equal([31], RedeemableRewards(session));
            Assert.True(Redeem(session, 31).Success);
            // A game that missed the response gets it again, but the reward is not paid twice.
            Assert.Equal(100, Assert.Single(Redeem(session, 31).AchievementRewards).Amount);
            Assert.Equal((100 * round, 0), session.Wallet);
            Assert.Empty(RedeemableRewards(session));
            // Redeeming starts the mission again from zero, so the three points reported next
            // finish it for another round.
            Assert.Equal((21, 0, 3), Progress(session)[0]);
            session.Report(session.Step(11, points: 3));
        }
        // Reward 322 belongs to a task that has no progress here, so it can't be redeemed.
        Assert.False(Redeem(session, 322).Success);
    }

    [Fact]
    public async Task A_permanent_achievement_counts_each_item_once_and_is_paid_once()
    {
        await using ProgressSession session = await ProgressSession.Start();
        session.Report(session.Step(12, "fox", 1), session.Step(12, "fox", 1), session.Step(12, "owl", 1));
        // The second fox doesn't count: two different items give 2, and one more is missing for
        // the next reward at 3.
        Assert.Equal((22, 2, 1), Progress(session)[1]);
        RedeemUserAchievementTaskResponse foxes = Redeem(session, 321);
        // The reward is two separate items, each with its own inventory entry, not one entry with
        // amount 2.
        Assert.Equal([1, 1], foxes.AchievementRewards.Select(static fox => fox.Amount));
        Assert.Equal(2, foxes.AchievementRewards.DistinctBy(static fox => fox.CommonInventoryID).Count());

        session.Report(session.Step(12, "elk"));
        Assert.Equal([322], RedeemableRewards(session));
        Assert.Equal(Status.Success, ProgressSession.Read<UserAchievementResetResponse>(session.Call(
            ServiceFamily.Achievement, "ResetUserAchievementPointTotal", ("achievementInfoIDs", session.Secret(new List<int> { 322, 404 })))).Success);
        // The reset takes back the unclaimed reward, and the unknown 404 in the list doesn't make
        // it fail.
        Assert.Empty(RedeemableRewards(session));
        // The reset also forgot which items were counted, so the same three count again. Reward
        // 321 was already paid and doesn't come back with them.
        session.Report(session.Step(12, "fox"), session.Step(12, "owl"), session.Step(12, "elk"));
        Assert.Equal([322], RedeemableRewards(session));
    }

    [Fact]
    public async Task The_best_player_of_a_turn_is_paid_once_after_its_end()
    {
        await using ProgressSession session = await ProgressSession.Start();
        session.Clock.Now = new DateTimeOffset(2026, 2, 3, 5, 0, 0, TimeSpan.Zero);
        // The game can't report a place in the ranking; the server works it out from the scores.
        Assert.False(session.Report(session.Step(13))[0].Success);
        Score(5000);
        Assert.Empty(RedeemableRewards(session));

        // The player wins two turns before the game asks for rewards: the second reward is offered after the first is claimed.
        session.Clock.Now += TimeSpan.FromHours(2);
        Score(6000);
        session.Clock.Now += TimeSpan.FromHours(2);
        Score(10);
        for (int turn = 1; turn <= 2; turn++)
        {
            Assert.Equal([331], RedeemableRewards(session));
            // Asking twice gives the same answer, because listing a reward doesn't use it up.
            Assert.Equal([331], RedeemableRewards(session));
            Redeem(session, 331);
            // The repeat pays nothing, even in the first round while the second win is still
            // waiting: the wallet then holds 9, not 18.
            Redeem(session, 331);
            Assert.Equal((0, 9 * turn), session.Wallet);
        }

        // The player got no place in the third turn, and that doesn't change later.
        session.Clock.Now += TimeSpan.FromHours(20);
        Assert.Empty(RedeemableRewards(session));
        Assert.Equal((0, 18), session.Wallet);

        // The clock is set back, and later forward again.
        session.Clock.Now -= TimeSpan.FromDays(3);
        Score(7000);
        session.Clock.Now += TimeSpan.FromHours(2);
        Assert.Equal([331], RedeemableRewards(session));
        Redeem(session, 331);
        // This jumps from 1 February over the turns of 3 February that were already paid. They
        // must not be offered again, so the total stays at 3 * 9 = 27.
        session.Clock.Now += TimeSpan.FromDays(4);
        Assert.Empty(RedeemableRewards(session));
        Assert.Equal((0, 27), session.Wallet);

        // Sends a score the way the game does, as a highscore element inside an XML text. The
        // server ranks it in the turn that the session's clock is in at that moment.
        void Score(int score) => Assert.True(ProgressSession.Read<bool>(session.Call(
            ServiceFamily.Content,
            "SendRawGameData",
            ("userID", $"{session.Player}"), ("gameId", "125"), ("isMultiplayer", "False"), ("difficulty", "0"), ("gameLevel", "1"),
            ("xmlDocumentData", $"<data><highscore>{score}</highscore></data>"), ("win", "True"), ("loss", "False"))));
    }

    /// <summary>Progress on words with an X, a Q and many consonants, saved before these challenges became shorter.</summary>
    [Fact]
    public void A_shortened_challenge_never_needs_more_steps_than_before()
    {
        using var state = new StateStore("", TimeProvider.System);
        _ = new TaskBook(state, []);
        state.Execute(
            $"INSERT INTO taskCount VALUES ('one', 6108, 2), ('one', 6124, 3), ('one', 6126, 5), ('two', 6108, 3), ('two', 6109, 5), ('two', 6126, 8)");
        state.Execute($"INSERT INTO taskReward (user, info, reached) VALUES ('two', 7108, 0)");
        // Setting the version back makes the next TaskBook treat these rows as older data and
        // convert them.
        state.Execute($"UPDATE schema SET version = 3 WHERE part = 'tasks'");
        _ = new TaskBook(state, []);
        // Sorting by user and group fixes the order: the counts of 'one' drop from 2, 3, 5 to 0,
        // 1, 3, while those of 'two' stay at 3, 5, 8.
        Assert.Equal([0, 1, 3, 3, 5, 8], state.Query($"SELECT steps FROM taskCount ORDER BY user, taskGroup", static row => row.GetInt32(0)));
    }

    /// <summary>
    /// Reads the tasks in the order of the response, on which the tests rely when they pick one by
    /// index. A missing count becomes 0, but a missing required quantity stays null, since that
    /// marks a finished task.
    /// </summary>
    private static List<(int Group, int Count, int? Missing)> Progress(ProgressSession session) =>
        [.. ProgressSession.Read<ArrayOfUserAchievementTask>(session.Call(ServiceFamily.Achievement, "GetUserAchievementTask", ("userId", $"{session.Player}")))
            .UserAchievementTask.Select(static task => (task.AchievementTaskGroupID, task.AchievedQuantity ?? 0, task.QuantityRequired))];

    /// <summary>
    /// Asks the server anew on each call. A response without a list counts as no rewards, so
    /// callers can compare with an empty sequence.
    /// </summary>
    private static IEnumerable<int> RedeemableRewards(ProgressSession session) =>
        ProgressSession.Read<UserAchievementTaskRedeemableRewards>(session.Call(ServiceFamily.AchievementV2, "GetUserAchievementTaskRedeemableRewards"))
            .RedeemableRewards?.Select(static reward => reward.AchievementInfoID) ?? [];

    private static RedeemUserAchievementTaskResponse Redeem(ProgressSession session, int info) =>
        ProgressSession.Read<RedeemUserAchievementTaskResponse>(
            session.Call(ServiceFamily.AchievementV2, "RedeemUserAchievementTaskReward", ("achievementInfoID", $"{info}")));
}
