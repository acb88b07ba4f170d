using System.Text.Json.Serialization;

namespace Brindlemoor.Events;

/// <summary>One mission of the player, or one challenge of the cross-over week.</summary>
public partial class DailyMissionTask(DailyRewardsStatsImportData? row)
{
    /// <summary>Names the row in what is saved.</summary>
    public string? _TaskCode = row?._TaskCode;

    /// <summary>What the tables tell of the mission.</summary>
    [JsonIgnore]
    public DailyRewardsStatsImportData? _TaskData { get; set; } = row;

    /// <summary>How far the player is.</summary>
    [JsonIgnore]
    public AchievementTaskInfo? _AchievementInfo { get; set; } = row is null ? null : RedeemableAchievements.FindAchievementInfo(row._AchievementTaskGroupId);

    /// <summary>Until then a claimed mission rests; the end of a challenge.</summary>
    public DateTime mDailyTaskCooldownTimer { get; set; } = DateTime.UnixEpoch;

    /// <summary>The challenge of the day.</summary>
    [JsonIgnore]
    public bool pTaskActive { get; set; }

    /// <summary>The reward of a challenge was fetched.</summary>
    public bool pClaimed { get; set; }
}

/// <summary>The missions that the player has.</summary>
public class ActiveDailyMissionTasks
{
    public List<DailyMissionTask> _ActiveMissions { get; set; } = [];

    /// <summary>What was dealt since the families began anew.</summary>
    public List<string> TaskCodePool { get; set; } = [];
}
