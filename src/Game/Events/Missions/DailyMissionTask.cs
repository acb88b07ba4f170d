using System.Text.Json.Serialization;

namespace Brindlemoor.Events;

/// <summary>One of the player's daily missions, or a challenge of the week. Properties without <see cref="JsonIgnoreAttribute"/> are saved.</summary>
public partial class DailyMissionTask
{
    [JsonConstructor]
    public DailyMissionTask()
    {
    }

    public DailyMissionTask(DailyRewardsStatsImportData? row)
    {
        _TaskCode = row?._TaskCode;
        _TaskData = row;
        UpdateProgress();
    }

    /// <summary>Identifies the table row in saved data.</summary>
    public string? _TaskCode { get; set; }

    /// <summary>Food that the player has already used, for missions that require every kind.</summary>
    public List<string>? _Attributes { get; set; }

    public string? _DailyTaskRefreshTimer { get; set; }

    /// <summary>End of the pause after the mission's reward was claimed, or end of the challenge.</summary>
    public DateTime mDailyTaskCooldownTimer { get; set; } = DateTime.UnixEpoch;

    /// <summary>Whether the reward of a challenge was claimed.</summary>
    public bool pClaimed { get; set; }

    /// <summary>Whether the mission is paused because its reward was claimed.</summary>
    public bool pIsOnCooldown { get; set; }

    /// <summary>Row of the mission in the tables; null if they don't have it.</summary>
    [JsonIgnore]
    public DailyRewardsStatsImportData? _TaskData { get; set; }

    /// <summary>Progress when the achievements were last loaded.</summary>
    [JsonIgnore]
    public AchievementTaskInfo? _AchievementInfo { get; set; }

    /// <summary>Progress counted since the achievements were last loaded.</summary>
    [JsonIgnore]
    public int pCounter { get; set; }

    [JsonIgnore]
    public int pTotalCounter => (_AchievementInfo?.pCounter ?? 0) + pCounter;

    /// <summary>Whether this is the current day's challenge.</summary>
    [JsonIgnore]
    public bool pTaskActive { get; set; }

    /// <summary>Returns the description with the target number and the attribute filled in.</summary>
    public string GetDescription() => (_TaskData?._DescriptionLocaleText.GetLocalizedString() ?? "")
        .Replace("{0}", GameUtilities.FormatNumber(_AchievementInfo?.pTargetValue is > 0 and var target ? target : _TaskData?._Count ?? 0))
        .Replace("{1}", _TaskData?._Attribute ?? "");

    /// <summary>Updates the progress from the last loaded achievements.</summary>
    public void UpdateProgress()
    {
        pCounter = 0;
        _AchievementInfo = _TaskData is null ? null : RedeemableAchievements.FindAchievementInfo(_TaskData._AchievementTaskGroupId);
    }
}

/// <summary>A set of missions or challenges that the player has.</summary>
public class ActiveDailyMissionTasks
{
    public List<DailyMissionTask> _ActiveMissions { get; set; } = [];

    /// <summary>Codes of the missions chosen in the current round. A round uses each family of missions once.</summary>
    public List<string> TaskCodePool { get; set; } = [];
}
