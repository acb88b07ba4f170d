using System.Xml.Serialization;

namespace Veltrix.Accounts;

/// <summary>One rank and the points needed for it.</summary>
public class UserRank
{
    /// <summary>Number of the rank within its point type, starting at 1.</summary>
    public int RankID;

    public string? Name;
    public string? Description;
    public string? Image;
    public string? Audio;

    /// <summary>Points needed to reach the rank.</summary>
    public int Value;

    public int PointTypeID;

    /// <summary>Number of the rank across all point types.</summary>
    public int GlobalRankID;
}

[XmlRoot(nameof(ArrayOfUserRank), Namespace = XmlNamespaces.SERVICE)]
public class ArrayOfUserRank
{
    [XmlElement("UserRank")]
    public UserRank[] UserRank = [];
}

/// <summary>The point types whose ranks the game uses.</summary>
public static class UserRankType
{
    /// <summary>The player level.</summary>
    public const int UserRank = 1;
    public const int SocialRank = 3;
    public const int PetRank = 8;
}

[XmlRoot(nameof(ArrayOfUserRankData), Namespace = XmlNamespaces.SERVICE)]
public class ArrayOfUserRankData
{
    [XmlElement("UserRankData")]
    public UserRankData[] UserRank = [];
}

/// <summary>Attributes of one rank, such as a pet's energy.</summary>
[XmlRoot("RAD")]
public class RankAttributeData
{
    /// <summary>The GlobalRankID of the rank, not its RankID.</summary>
    [XmlElement("r")]
    public int RankID;

    [XmlElement("a")]
    public RankAttribute[] Attributes = [];
}

[XmlRoot("RA")]
public class RankAttribute
{
    [XmlElement("k")]
    public string Key = "";

    [XmlElement("v")]
    public string Value = "";
}

[XmlRoot(nameof(ArrayOfRankAttributeData), Namespace = XmlNamespaces.PLACEHOLDER)]
public class ArrayOfRankAttributeData
{
    [XmlElement("RankAttributeData")]
    public RankAttributeData[] RankAttributeData = [];
}
