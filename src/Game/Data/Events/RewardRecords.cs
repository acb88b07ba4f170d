namespace Brindlemoor.Events;

/// <summary>Achievement info ids of a task group, one for each of its levels.</summary>
public class AchievementTaskInfoMap
{
    public int _AchievementTaskGroupID;
    public int[] _AchievementTaskInfoIDs = [];
}

/// <summary>One step of the daily reward chest.</summary>
public class DailyRewardLootBoxDetails
{
    public int _Id;
    public string _Name = "";
    public RarityType _RarityType;
    /// <summary>Seconds to wait after the previous step was claimed.</summary>
    public int _RewarUnlockTimer;
    public int _ParentLootBoxPoints;
}

/// <summary>A large loot box that the player fills with achievement points.</summary>
public class RewardLootBoxDetails
{
    public LocaleString _TitleText = new("Parent loot box");
    public RarityType _ParentLootBoxRarityType;
    public int _MaxAchievementPoints;
    /// <summary>Ids of the items in the box.</summary>
    public List<int> _Id = [];
}
