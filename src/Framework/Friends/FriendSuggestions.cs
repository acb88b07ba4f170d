using System.Xml.Serialization;

namespace Veltrix.Accounts;

/// <summary>Asks for players who could become friends.</summary>
[XmlRoot("SFR")]
public class SuggestFriendListRequest
{
    /// <summary>How many at most.</summary>
    [XmlElement("C")]
    public int count;

    /// <summary>Who has played since.</summary>
    [XmlElement("FD")]
    public DateTime fromDate;

    /// <summary>The group whose pairs the answer brings with each player.</summary>
    [XmlElement("PID")]
    public int pairID;

    [XmlElement("PR")]
    public PointsRange pointsRange = new();

    [XmlElement("PTID")]
    public int pointtype;
}

/// <summary>From how many points to how many.</summary>
[XmlRoot("PR")]
public class PointsRange
{
    [XmlElement("PE")]
    public int pointsend;

    [XmlElement("PS")]
    public int pointstart;
}

public class SuggestFriendListResponse
{
    [XmlElement("Result")]
    public List<SuggestFriendListResult> result = [];
}

/// <summary>A player whom the server suggests as a friend.</summary>
public class SuggestFriendListResult
{
    /// <summary>The pairs of the group that was asked for.</summary>
    [XmlElement("PD")]
    public Pair[] pairs = [];

    [XmlElement("TP")]
    public int totalPoints;

    [XmlElement("UID")]
    public Guid userId;

    [XmlElement("DP")]
    public DateTime? datePlayed;

    [XmlElement("UDN")]
    public string userDisplayName = "";
}

/// <summary>Tells that the user has played together with others.</summary>
[XmlRoot("IMR")]
public class InitiateMatchRequest
{
    [XmlElement("UID")]
    public string userId = "";

    /// <summary>How many minutes it counts.</summary>
    [XmlElement("EM")]
    public int ExpiryMin;

    [XmlElement("PL")]
    public string[] PartnerList = [];
}
