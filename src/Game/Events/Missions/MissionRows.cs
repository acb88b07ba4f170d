using System.Linq;
using System.Text.Json;

namespace Brindlemoor.Events;

/// <summary>The rows of the mission tables, and sets of missions that refer to them.</summary>
public static class MissionRows
{
    /// <summary>The rows that the player may get now.</summary>
    public static DailyRewardsStatsImportData[] GetUnlocked(DailyRewardsStatsImportData[] rows)
    {
        PlayerProgress? progress = PlayerProgress.GetPlayerProgress();
        return Array.FindAll(rows, row => row._Status
            && (row._UnlockRequirements is not [var land, var level] || progress?.HasCompletedLevel(land - 1, level - 1) == true));
    }

    /// <summary>Reads a saved set. Nothing, or what can't be read, gives none.</summary>
    public static ActiveDailyMissionTasks? Read(string key)
    {
        ActiveDailyMissionTasks? set = SavedRecord.Read<ActiveDailyMissionTasks>(GamePairData.pPairData, key);
        if (set is not null)
        {
            // What is written there may lack anything.
            set._ActiveMissions = [.. (set._ActiveMissions ?? []).Where(static mission => mission is not null)];
            set.TaskCodePool ??= [];
        }
        return set;
    }

    /// <summary>Keeps a set; an empty one is not worth it. Whoever calls sends it.</summary>
    public static void Write(string key, ActiveDailyMissionTasks? set)
    {
        if (set?._ActiveMissions.Count > 0)
        {
            GamePairData.pPairData?.SetValue(key, JsonSerializer.Serialize(set));
        }
    }

    /// <summary>Gives the missions of a saved set their rows and what is known of their progress.</summary>
    public static void Resolve(ActiveDailyMissionTasks set, DailyRewardsStatsImportData[] rows)
    {
        DailyRewardsStatsImportData[]? unlocked = null;
        foreach (DailyMissionTask mission in set._ActiveMissions)
        {
            if (mission._TaskData is null)
            {
                unlocked ??= GetUnlocked(rows);
                mission._TaskData = unlocked.FirstOrDefault(row => row._TaskCode == mission._TaskCode);
            }
            if (mission._AchievementInfo is null)
            {
                mission.Attach();
            }
        }
    }

    /// <summary>Whether a step would still bring a mission further. As long as the services could not be asked, it may.</summary>
    public static bool IsOpen(DailyMissionTask mission) =>
        RedeemableAchievements.pUserAchievementTasks.Count == 0
        || (mission is { _TaskData: { } row, _AchievementInfo: { } info }
            && RedeemableAchievements.FindAchievementTask(row._AchievementTaskGroupId) is not null
            && mission.pTotalCounter < info.pTargetValue
            && RedeemableAchievements.GetRedeemStatus(info) != RedeemStatus.Available);

    /// <summary>Whether the reward of a mission waits.</summary>
    public static bool IsClaimable(DailyMissionTask mission) =>
        mission._TaskData is { } row
        && RedeemableAchievements.FindAchievementTask(row._AchievementTaskGroupId) is { } task
        && RedeemableAchievements.GetRedeemStatus(task) == RedeemStatus.Available;
}
