using System.Xml.Serialization;

namespace Veltrix.Accounts;

/// <summary>One rank and the points it takes.</summary>
public class UserRank
{
    /// <summary>The place within the ranks of its point type; the first is 1.</summary>
    public int RankID;

    public string? Name;
    public string? Description;
    public string? Image;
    public string? Audio;

    /// <summary>The points it takes.</summary>
    public int Value;

    public int PointTypeID;

    /// <summary>The number across all point types.</summary>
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

/// <summary>What one rank brings with it, such as a pet's energy.</summary>
[XmlRoot("RAD")]
public class RankAttributeData
{
    /// <summary>A global number.</summary>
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
