using System.Xml.Serialization;

namespace Veltrix.Achievement;

/// <summary>Requests a page of the users with the most points.</summary>
[XmlRoot("AREQ")]
public class UserAchievementInfoRequest
{
    [XmlElement("PID")]
    public int ProductGroupID;

    [XmlElement("UID")]
    public Guid UserID;

    [XmlElement("PTID")]
    public int PointTypeID;

    [XmlElement("T")]
    public RequestType Type;

    [XmlElement("M")]
    public ModeType Mode;

    [XmlElement("P")]
    public int Page;

    [XmlElement("Q")]
    public int Quantity;

    [XmlElement("FBIDS")]
    public List<long> FacebookUserIDs = [];
}

[XmlRoot("UAIR")]
public class UserAchievementInfoResponse
{
    [XmlElement("UAI")]
    public UserAchievementInfo[] AchievementInfo = [];

    [XmlElement("DR")]
    public Range? DateRange;
}

/// <summary>The period in which the points were earned.</summary>
[XmlRoot("R")]
public class Range
{
    [XmlElement("SD")]
    public DateTime? StartDate;

    [XmlElement("ED")]
    public DateTime? EndDate;
}

/// <summary>The group of users that is ranked.</summary>
public enum RequestType
{
    [XmlEnum("1")]
    All = 1,

    [XmlEnum("2")]
    Buddy = 2,

    [XmlEnum("3")]
    Group = 3,

    [XmlEnum("4")]
    Facebook = 4,

    [XmlEnum("5")]
    HallOfFame = 5,
}

/// <summary>The period for which points are counted.</summary>
public enum ModeType
{
    [XmlEnum("1")]
    AllTime = 1,

    [XmlEnum("2")]
    Daily = 2,

    [XmlEnum("3")]
    Weekly = 3,

    [XmlEnum("4")]
    Monthly = 4,
}

/// <summary>The rewards of a group of tasks.</summary>
public class RewardData
{
    [XmlElement("Reward")]
    public Reward[] Rewards = [];

    [XmlElement("AchGrpID")]
    public int? TaskGroupID;
}

public class Reward
{
    public string? Type;
    public int Amount;
    public int? ItemID;
}
