using System.Xml.Serialization;

namespace Veltrix.Achievement;

/// <summary>The task levels that the user has completed, with their rewards.</summary>
[XmlRoot("UATRRS")]
public class UserAchievementTaskRedeemableRewards
{
    [XmlElement("UATRR")]
    public UserAchievementTaskRedeemableReward[] RedeemableRewards = [];
}

[XmlRoot("UATRR")]
public class UserAchievementTaskRedeemableReward
{
    [XmlElement("aii")]
    public int AchievementInfoID;

    [XmlElement("cd")]
    public DateTime? CompletedDate;

    [XmlElement("ir")]
    public bool? IsRedeemed;

    [XmlElement("ATR")]
    public AchievementTaskReward[] AchievementTaskRewards = [];
}

[XmlRoot("RUATR")]
public class RedeemUserAchievementTaskResponse
{
    [XmlElement("s")]
    public bool Success;

    /// <summary>Whether the server has a new message for the user about the reward.</summary>
    [XmlElement("u")]
    public bool UserMessage;

    [XmlElement("AR")]
    public AchievementReward[] AchievementRewards = [];
}

/// <summary>The response to a reset of achievement points.</summary>
[XmlRoot("UARR")]
public class UserAchievementResetResponse
{
    [XmlElement("ST")]
    public Status Success;

    [XmlElement("EM")]
    public string[] ErrorMessage = [];
}
