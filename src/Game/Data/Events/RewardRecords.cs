namespace Brindlemoor.Events;

/// <summary>The achievement infos of a task group, one for each of its levels.</summary>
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
    /// <summary>Seconds after the step before was claimed.</summary>
    public int _RewarUnlockTimer;
    public int _ParentLootBoxPoints;
}

/// <summary>A large loot box that fills with achievement points.</summary>
public class RewardLootBoxDetails
{
    public LocaleString _TitleText = new("Parent loot box");
    public RarityType _ParentLootBoxRarityType;
    public int _MaxAchievementPoints;
    /// <summary>The items it holds.</summary>
    public List<int> _Id = [];
}
