using System.Text.Json.Serialization;

namespace Brindlemoor.Events;

/// <summary>One mission of the player, or one challenge of the cross-over week. What has no mark below is saved.</summary>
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
        Attach();
    }

    /// <summary>Names the row in what is saved.</summary>
    public string? _TaskCode { get; set; }

    /// <summary>The food that was tried, where all kinds are asked for.</summary>
    public List<string>? _Attributes { get; set; }

    public string? _DailyTaskRefreshTimer { get; set; }

    /// <summary>Until then a claimed mission rests; the end of a challenge.</summary>
    public DateTime mDailyTaskCooldownTimer { get; set; } = DateTime.UnixEpoch;

    /// <summary>The reward of a challenge was fetched.</summary>
    public bool pClaimed { get; set; }

    /// <summary>The mission rests, since its reward was fetched.</summary>
    public bool pIsOnCooldown { get; set; }

    /// <summary>What the tables tell of the mission.</summary>
    [JsonIgnore]
    public DailyRewardsStatsImportData? _TaskData { get; set; }

    /// <summary>How far the player was at the last fetch.</summary>
    [JsonIgnore]
    public AchievementTaskInfo? _AchievementInfo { get; set; }

    /// <summary>What was counted since then.</summary>
    [JsonIgnore]
    public int pCounter { get; set; }

    [JsonIgnore]
    public int pTotalCounter => (_AchievementInfo?.pCounter ?? 0) + pCounter;

    /// <summary>The challenge of the day.</summary>
    [JsonIgnore]
    public bool pTaskActive { get; set; }

    /// <summary>What is to be done, with its number and what it asks for.</summary>
    public string GetDescription() => (_TaskData?._DescriptionLocaleText.GetLocalizedString() ?? "")
        .Replace("{0}", GameUtilities.FormatNumber(_AchievementInfo?.pTargetValue is > 0 and var target ? target : _TaskData?._Count ?? 0))
        .Replace("{1}", _TaskData?._Attribute ?? "");

    /// <summary>Takes what the last fetch tells of the mission.</summary>
    public void Attach()
    {
        pCounter = 0;
        _AchievementInfo = _TaskData is null ? null : RedeemableAchievements.FindAchievementInfo(_TaskData._AchievementTaskGroupId);
    }
}

/// <summary>The missions that the player has.</summary>
public class ActiveDailyMissionTasks
{
    public List<DailyMissionTask> _ActiveMissions { get; set; } = [];

    /// <summary>The codes of all that was dealt since the families began anew.</summary>
    public List<string> TaskCodePool { get; set; } = [];
}
