namespace Brindlemoor.GameFlow;

/// <summary>Table row of a mission, either daily or for the cross-over event.</summary>
public class DailyRewardsStatsImportData
{
    public TaskType _TaskType;
    public TaskSubType _TaskSubType;
    public MissionCategory _MissionCategory;
    /// <summary>Whether the mission is in use.</summary>
    public bool _Status;
    /// <summary>Empty, or the land and the level that the player must have reached, both counted from 1.</summary>
    public int[] _UnlockRequirements = [];
    /// <summary>Only used for challenges.</summary>
    public TaskDifficulty _TaskDifficulty;
    public string _TaskCode = "";
    /// <summary>Limits what counts for the mission, for example to an element, a rarity or a letter.</summary>
    public string _Attribute = "";
    public LocaleString _TitleLocaleText = new();
    public LocaleString _DescriptionLocaleText = new();
    public int _Count;
    public string[] _TaskRewardType = [];
    public int[] _RewardAmount = [];
    /// <summary>Points for the large box that a daily mission gives.</summary>
    public int _AchievementPoints;
    public int _AchievementTaskId;
    public int _AchievementTaskGroupId;
    public int _AchievementInfoID;
}
