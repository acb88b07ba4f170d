using System.Xml.Serialization;

namespace Veltrix.Achievement;

/// <summary>The levels of tasks that the user has done, with what they bring.</summary>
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

    /// <summary>A message about it waits for the user.</summary>
    [XmlElement("u")]
    public bool UserMessage;

    [XmlElement("AR")]
    public AchievementReward[] AchievementRewards = [];
}

/// <summary>How the points of achievements were set back to nothing.</summary>
[XmlRoot("UARR")]
public class UserAchievementResetResponse
{
    [XmlElement("ST")]
    public Status Success;

    [XmlElement("EM")]
    public string[] ErrorMessage = [];
}
