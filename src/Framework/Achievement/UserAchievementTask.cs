using System.Xml.Serialization;

namespace Veltrix.Achievement;

/// <summary>A user's progress in one group of tasks.</summary>
[XmlRoot("UAT")]
public partial class UserAchievementTask
{
    [XmlElement("gid")]
    public int AchievementTaskGroupID;

    [XmlElement("aq")]
    public int? AchievedQuantity;

    /// <summary>Number of the next level to reach; the first level is 1.</summary>
    [XmlElement("nl")]
    public int? NextLevel;

    /// <summary>Amount still missing for the next level.</summary>
    [XmlElement("qr")]
    public int? QuantityRequired;

    [XmlElement("ntr")]
    public AchievementTaskReward[] NextLevelAchievementRewards = [];
}

[XmlRoot(nameof(ArrayOfUserAchievementTask), Namespace = XmlNamespaces.SERVICE)]
public class ArrayOfUserAchievementTask
{
    [XmlElement("UserAchievementTask")]
    public UserAchievementTask[] UserAchievementTask = [];
}

/// <summary>One reward for a level of a group of tasks.</summary>
[XmlRoot("ATR")]
public class AchievementTaskReward
{
    [XmlElement("q")]
    public int RewardQuantity;

    /// <summary>One of <see cref="RewardType"/>.</summary>
    [XmlElement("p")]
    public int PointTypeID;

    [XmlElement("r")]
    public int RewardID;

    [XmlElement("pg")]
    public int ProductGroupID;

    [XmlElement("a")]
    public int AchievementInfoID;

    [XmlElement("ii")]
    public int? ItemID;
}
