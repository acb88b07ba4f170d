/*
 * Carries point totals as XML, one record per user and point type; UserRankData looks records up
 * by PointTypeID and changes them in place.
 */
using System.Xml.Serialization;

namespace Veltrix.Achievement;

/// <summary>A user's points of one type, and the rank they reach.</summary>
[XmlRoot("UAI")]
public class UserAchievementInfo
{
    [XmlElement("u")]
    public Guid? UserID;

    [XmlElement("n")]
    public string? UserName;

    /// <summary>
    /// Starts at 0 because adding points to null would leave the total null.
    /// </summary>
    [XmlElement("a")]
    public int? AchievementPointTotal = 0;

    [XmlElement("r")]
    public int RankID;

    [XmlElement("p")]
    public int? PointTypeID;

    [XmlElement("FBUID")]
    public long? FacebookUserID;
}

[XmlRoot(nameof(ArrayOfUserAchievementInfo), Namespace = XmlNamespaces.SERVICE)]
public class ArrayOfUserAchievementInfo
{
    [XmlElement("UserAchievementInfo")]
    public UserAchievementInfo[] UserAchievementInfo = [];
}
