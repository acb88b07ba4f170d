namespace Brindlemoor.Events;

/// <summary>Chooses the challenges of a week: the easy ones first, the grand one last.</summary>
public sealed class ChallengeSelector(CrossOverCalendar calendar, int easy, int medium, int hard)
{
    /// <param name="shuffled">The rows that the player may get, in the order in which they are taken.</param>
    public List<DailyMissionTask> ChooseChallenges(IEnumerable<DailyRewardsStatsImportData> shuffled, DateTime now)
    {
        List<DailyRewardsStatsImportData> pool = [.. shuffled];
        List<DailyMissionTask> chosen = [];
        int count = easy + medium + hard;
        for (int i = 0; i < count; i++)
        {
            TaskDifficulty difficulty = GetDifficulty(i);
            if (pool.Find(row => row._TaskDifficulty == difficulty) is { } row)
            {
                pool.Remove(row);
                chosen.Add(new DailyMissionTask(row) { mDailyTaskCooldownTimer = calendar.GetChallengeEnd(now, i, count) });
            }
        }
        if (chosen.Count > 0)
        {
            // Even if some challenges are missing, the set lasts until the end of the week.
            chosen[^1].mDailyTaskCooldownTimer = calendar.GetChallengeEnd(now, count - 1, count);
        }
        return chosen;
    }

    /// <summary>Returns the difficulty of a day's challenge.</summary>
    public TaskDifficulty GetDifficulty(int day) => day < easy ? TaskDifficulty.EASY : day < easy + medium ? TaskDifficulty.MEDIUM : TaskDifficulty.HARD;
}
