namespace Brindlemoor.Events;

/// <summary>One mission of the player.</summary>
public partial class DailyMissionTask(DailyRewardsStatsImportData? row)
{
    public string? _TaskCode = row?._TaskCode;

    /// <summary>What the tables tell of the mission.</summary>
    public DailyRewardsStatsImportData? _TaskData { get; set; } = row;

    /// <summary>How far the player is.</summary>
    public AchievementTaskInfo? _AchievementInfo { get; set; } = row is null ? null : RedeemableAchievements.FindAchievementInfo(row._AchievementTaskGroupId);
}
