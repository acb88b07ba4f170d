using System.Linq;

namespace Brindlemoor.Events;

/// <summary>Chooses new missions. Every family of missions (<see cref="TaskType"/>) is used once before one is repeated.</summary>
/// <param name="unlocked">The rows that the player may get, in the order of the table.</param>
/// <param name="pick">Returns a random number from 0 up to, but not including, the given one.</param>
public sealed class MissionSelector(DailyRewardsStatsImportData[] unlocked, ActiveDailyMissionTasks set, Func<int, int> pick)
{
    /// <summary>Chooses up to <paramref name="count"/> new missions. The player never has two missions of the same family.</summary>
    public List<DailyMissionTask> ChooseMissions(int count)
    {
        List<DailyMissionTask> chosen = [];
        TaskType[] families = [.. unlocked.Select(static row => row._TaskType).Distinct()];
        for (int i = 0; i < count && families.Length > 0; i++)
        {
            TaskType family = ChooseFamily(families);
            if (set._ActiveMissions.Concat(chosen).Any(mission => mission._TaskData?._TaskType == family))
            {
                continue;
            }
            DailyRewardsStatsImportData[] rows = Array.FindAll(unlocked, row => row._TaskType == family);
            var mission = new DailyMissionTask(rows[pick(rows.Length)]);
            chosen.Add(mission);
            set.TaskCodePool.Add(mission._TaskCode!);
        }
        return chosen;
    }

    /// <summary>
    /// Returns the family of the next mission. Families of current missions are left out; otherwise a mission that the player never
    /// does could prevent new ones.
    /// </summary>
    private TaskType ChooseFamily(TaskType[] families)
    {
        TaskType[] others = Array.FindAll(families, family => !set._ActiveMissions.Exists(mission => mission._TaskData?._TaskType == family));
        HashSet<TaskType> used = [.. unlocked.Where(row => set.TaskCodePool.Contains(row._TaskCode)).Select(static row => row._TaskType)];
        TaskType[] unused = Array.FindAll(others, family => !used.Contains(family));
        if (unused.Length == 0)
        {
            set.TaskCodePool.Clear();
            unused = others.Length > 0 ? others : families;
        }
        return unused[pick(unused.Length)];
    }
}
