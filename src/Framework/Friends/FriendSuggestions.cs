using System.Xml.Serialization;

namespace Veltrix.Accounts;

/// <summary>A request for players who could become friends.</summary>
[XmlRoot("SFR")]
public class SuggestFriendListRequest
{
    /// <summary>Maximum number of players.</summary>
    [XmlElement("C")]
    public int count;

    /// <summary>Only players who have played since then.</summary>
    [XmlElement("FD")]
    public DateTime fromDate;

    /// <summary>The group whose pairs the response includes for each player.</summary>
    [XmlElement("PID")]
    public int pairID;

    [XmlElement("PR")]
    public PointsRange pointsRange = new();

    [XmlElement("PTID")]
    public int pointtype;
}

/// <summary>A range of points.</summary>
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
    /// <summary>The pairs of the requested group.</summary>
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

/// <summary>Reports that the user has played together with others.</summary>
[XmlRoot("IMR")]
public class InitiateMatchRequest
{
    [XmlElement("UID")]
    public string userId = "";

    /// <summary>Minutes for which the match counts.</summary>
    [XmlElement("EM")]
    public int ExpiryMin;

    [XmlElement("PL")]
    public string[] PartnerList = [];
}
