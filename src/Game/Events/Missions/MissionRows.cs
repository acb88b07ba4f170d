using System.Linq;
using System.Text.Json;

namespace Brindlemoor.Events;

/// <summary>Functions for the rows of the mission tables and for saved sets of missions.</summary>
public static class MissionRows
{
    /// <summary>Returns the rows that are in use and unlocked for the player.</summary>
    public static DailyRewardsStatsImportData[] GetUnlocked(DailyRewardsStatsImportData[] rows)
    {
        PlayerProgress? progress = PlayerProgress.GetPlayerProgress();
        return Array.FindAll(rows, row => row._Status
            && (row._UnlockRequirements is not [var land, var level] || progress?.HasCompletedLevel(land - 1, level - 1) == true));
    }

    /// <summary>Reads a saved set; null if there is none or it can't be read.</summary>
    public static ActiveDailyMissionTasks? Read(string key)
    {
        ActiveDailyMissionTasks? set = SavedRecord.Read<ActiveDailyMissionTasks>(GamePairData.pPairData, key);
        if (set is not null)
        {
            // Any part of the saved data can be null.
            set._ActiveMissions = [.. (set._ActiveMissions ?? []).Where(static mission => mission is not null)];
            set.TaskCodePool ??= [];
        }
        return set;
    }

    /// <summary>Stores a set unless it is empty. The caller has to send it to the server.</summary>
    public static void Write(string key, ActiveDailyMissionTasks? set)
    {
        if (set?._ActiveMissions.Count > 0)
        {
            GamePairData.pPairData?.SetValue(key, JsonSerializer.Serialize(set));
        }
    }

    /// <summary>Adds the table rows and the known progress to the missions of a saved set.</summary>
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
                mission.UpdateProgress();
            }
        }
    }

    /// <summary>Whether the mission can still progress. Also true while no achievements are loaded.</summary>
    public static bool CanProgress(DailyMissionTask mission) =>
        RedeemableAchievements.pUserAchievementTasks.Count == 0
        || (mission is { _TaskData: { } row, _AchievementInfo: { } info }
            && RedeemableAchievements.FindAchievementTask(row._AchievementTaskGroupId) is not null
            && mission.pTotalCounter < info.pTargetValue
            && RedeemableAchievements.GetRedeemStatus(info) != RedeemStatus.Available);

    /// <summary>Whether the mission has an unclaimed reward.</summary>
    public static bool IsClaimable(DailyMissionTask mission) =>
        mission._TaskData is { } row
        && RedeemableAchievements.FindAchievementTask(row._AchievementTaskGroupId) is { } task
        && RedeemableAchievements.GetRedeemStatus(task) == RedeemStatus.Available;
}
