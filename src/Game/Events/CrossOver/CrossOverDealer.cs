namespace Brindlemoor.Events;

/// <summary>Chooses the challenges of a week: the easy ones first, the grand one last.</summary>
public sealed class CrossOverDealer(CrossOverCalendar calendar, int easy, int medium, int hard)
{
    /// <param name="shuffled">The rows that the player may get, in the order in which they are taken.</param>
    public List<DailyMissionTask> Deal(IEnumerable<DailyRewardsStatsImportData> shuffled, DateTime now)
    {
        List<DailyRewardsStatsImportData> pool = [.. shuffled];
        List<DailyMissionTask> dealt = [];
        int count = easy + medium + hard;
        for (int i = 0; i < count; i++)
        {
            TaskDifficulty difficulty = GetDifficulty(i);
            if (pool.Find(row => row._TaskDifficulty == difficulty) is { } row)
            {
                pool.Remove(row);
                dealt.Add(new DailyMissionTask(row) { mDailyTaskCooldownTimer = calendar.GetEnd(now, i, count) });
            }
        }
        if (dealt.Count > 0)
        {
            // Even if some challenges are missing, the set lasts until the end of the week.
            dealt[^1].mDailyTaskCooldownTimer = calendar.GetEnd(now, count - 1, count);
        }
        return dealt;
    }

    /// <summary>Returns the difficulty of a day's challenge.</summary>
    public TaskDifficulty GetDifficulty(int day) => day < easy ? TaskDifficulty.EASY : day < easy + medium ? TaskDifficulty.MEDIUM : TaskDifficulty.HARD;
}
