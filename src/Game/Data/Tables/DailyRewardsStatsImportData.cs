namespace Brindlemoor.GameFlow;

/// <summary>A mission, daily or of the cross-over event.</summary>
public class DailyRewardsStatsImportData
{
    public TaskType _TaskType;
    public TaskSubType _TaskSubType;
    public MissionCategory _MissionCategory;
    /// <summary>False takes the mission out of use.</summary>
    public bool _Status;
    /// <summary>Nothing, or the land and the level, both from 1, that unlock the mission.</summary>
    public int[] _UnlockRequirements = [];
    public TaskDifficulty _TaskDifficulty;
    public string _TaskCode = "";
    /// <summary>What alone counts: an element, a rarity, a letter.</summary>
    public string _Attribute = "";
    public LocaleString _TitleLocaleText = new();
    public LocaleString _DescriptionLocaleText = new();
    public int _Count;
    public string[] _TaskRewardType = [];
    public int[] _RewardAmount = [];
    public int _AchievementPoints;
    public int _AchievementTaskId;
    public int _AchievementTaskGroupId;
    public int _AchievementInfoID;
}
