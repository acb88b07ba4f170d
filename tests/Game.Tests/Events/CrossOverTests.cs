/*
 * Checks the weekly challenge event through three types: CrossOverCalendar counts weeks and days
 * from a start date, ChallengeSelector uses that calendar to give the challenges of a week their
 * end times, and UICrossOverChallenge turns times and flags into a status. Each test passes its
 * times in, so none depends on the clock or on a running game.
 */
using Brindlemoor.Events;
using Brindlemoor.GameFlow;

namespace Game.Tests.Events;

public class CrossOverTests
{
    private static readonly DateTime Start = new(2025, 1, 6);

    [Theory]
    [InlineData(0.5, 4, 0, 0, true)]
    [InlineData(10.2, 4, 1, 3, false)]
    [InlineData(34.9, 4, 4, 6, true)]
    [InlineData(8, 1, 1, 1, true)]
    [InlineData(3, 0, 0, 3, true)]
    [InlineData(8, 0, 1, 1, false)]
    public void Weeks_and_days_are_counted_from_the_start(double days, int period, int week, int day, bool isRewardWeek)
    {
        var calendar = new CrossOverCalendar(Start, period);
        DateTime now = Start.AddDays(days);
        // Weeks and days both count from zero: 34.9 days are four full weeks and six days, so week
        // 4, day 6. With a period of 4, weeks 0 and 4 bring the reward.
        Assert.Equal((week, day, isRewardWeek), (calendar.GetWeek(now), calendar.GetDay(now), calendar.IsRewardWeek(now)));
        Assert.False(calendar.IsActive(Start));
    }

    [Fact]
    public void Each_day_has_a_challenge_and_the_last_one_runs_until_the_week_ends()
    {
        DailyRewardsStatsImportData[] rows = [Row(TaskDifficulty.HARD), Row(TaskDifficulty.EASY), Row(TaskDifficulty.EASY), Row(TaskDifficulty.EASY)];
        List<DailyMissionTask> missions = new ChallengeSelector(new CrossOverCalendar(Start, 4), 3, 2, 1).ChooseChallenges(rows, Start.AddDays(10.2));
        // Day 10.2 lies in week 1, which runs from day 7 to day 14. The ends follow the week and
        // not the moment of the call, as the later call at day 13.5 shows.
        Assert.Equal([8, 9, 10, 14], missions.Select(static mission => (mission.mDailyTaskCooldownTimer - Start).Days));
        missions = new ChallengeSelector(new CrossOverCalendar(Start, 4), 3, 2, 1).ChooseChallenges(rows[1..], Start.AddDays(13.5));
        Assert.Equal([8, 9, 14], missions.Select(static mission => (mission.mDailyTaskCooldownTimer - Start).Days));
    }

    /// <summary>
    /// The rows fix the precedence: a claimed challenge stays CLAIMED even when it is waiting or
    /// its time is over, and waiting or expiry hides a reward that is ready.
    /// </summary>
    [Theory]
    [InlineData(5, 5, true, false, false, false, QUEST_STATUS.IN_PROGRESS)]
    [InlineData(5, -1, true, false, true, false, QUEST_STATUS.COMPLETED)]
    [InlineData(5, -1, true, true, false, false, QUEST_STATUS.CLAIMED)]
    [InlineData(5, -1, true, false, true, true, QUEST_STATUS.LOCKED)]
    [InlineData(5, -1, true, true, false, true, QUEST_STATUS.CLAIMED)]
    [InlineData(9, 5, false, false, false, false, QUEST_STATUS.LOCKED)]
    [InlineData(-1, -1, false, false, true, false, QUEST_STATUS.EXPIRED)]
    [InlineData(-1, -1, false, true, false, false, QUEST_STATUS.CLAIMED)]
    public void A_challenge_shows_its_status(
        double timeLeft, double untilUnlock, bool isActive, bool isClaimed, bool isRedeemable, bool isWaiting, QUEST_STATUS status) =>
        Assert.Equal(
            status,
            UICrossOverChallenge.GetStatus(
                timeLeft, untilUnlock, new DailyMissionTask { pTaskActive = isActive, pClaimed = isClaimed }, isRedeemable, isWaiting));

    private static DailyRewardsStatsImportData Row(TaskDifficulty difficulty) => new() { _TaskDifficulty = difficulty };
}
