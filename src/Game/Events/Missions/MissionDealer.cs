using System.Linq;

namespace Brindlemoor.Events;

/// <summary>Deals missions: each family once, before one comes again.</summary>
/// <param name="unlocked">The rows that the player may get, in the order of the table.</param>
/// <param name="pick">A random number from 0 up to, but without, the given one.</param>
public sealed class MissionDealer(DailyRewardsStatsImportData[] unlocked, ActiveDailyMissionTasks set, Func<int, int> pick)
{
    /// <summary>Deals up to so many missions beside those of the set. A family gives no second one.</summary>
    public List<DailyMissionTask> Deal(int count)
    {
        List<DailyMissionTask> dealt = [];
        TaskType[] families = [.. unlocked.Select(static row => row._TaskType).Distinct()];
        for (int i = 0; i < count && families.Length > 0; i++)
        {
            TaskType family = NextFamily(families);
            if (set._ActiveMissions.Concat(dealt).Any(mission => mission._TaskData?._TaskType == family))
            {
                continue;
            }
            DailyRewardsStatsImportData[] rows = Array.FindAll(unlocked, row => row._TaskType == family);
            var mission = new DailyMissionTask(rows[pick(rows.Length)]);
            dealt.Add(mission);
            set.TaskCodePool.Add(mission._TaskCode!);
        }
        return dealt;
    }

    /// <summary>What lies on the list is not drawn, however long it stays there: one that nobody does would end the dealing.</summary>
    private TaskType NextFamily(TaskType[] families)
    {
        TaskType[] others = Array.FindAll(families, family => !set._ActiveMissions.Exists(mission => mission._TaskData?._TaskType == family));
        HashSet<TaskType> used = [.. unlocked.Where(row => set.TaskCodePool.Contains(row._TaskCode)).Select(static row => row._TaskType)];
        TaskType[] free = Array.FindAll(others, family => !used.Contains(family));
        if (free.Length == 0)
        {
            set.TaskCodePool.Clear();
            free = others.Length > 0 ? others : families;
        }
        return free[pick(free.Length)];
    }
}
