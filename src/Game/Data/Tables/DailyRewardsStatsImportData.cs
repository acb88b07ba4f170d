namespace Brindlemoor.GameFlow;

/// <summary>Table row of a daily mission or of a challenge of the week.</summary>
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
    /// <summary>Kinds and amounts of the reward. The game doesn't read them: the server's table of tasks is made from them.</summary>
    public string[] _TaskRewardType = [];
    public int[] _RewardAmount = [];
    /// <summary>Points for the large box that a daily mission gives.</summary>
    public int _AchievementPoints;
    /// <summary>ID with which steps are reported to the server.</summary>
    public int _AchievementTaskId;
    /// <summary>ID under which the server returns the progress.</summary>
    public int _AchievementTaskGroupId;
    /// <summary>ID with which the reward is claimed.</summary>
    public int _AchievementInfoID;
}
