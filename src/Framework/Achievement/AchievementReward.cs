using System.Xml.Serialization;

namespace Veltrix.Achievement;

/// <summary>One reward that the server has granted.</summary>
[XmlRoot("AR")]
public class AchievementReward
{
    [XmlElement("a")]
    public int? Amount = 0;

    /// <summary>What is granted: one of <see cref="RewardType"/>, or points of another product.</summary>
    [XmlElement("p")]
    public int? PointTypeID;

    [XmlElement("ii")]
    public int ItemID;

    /// <summary>The entry of the inventory that took the item.</summary>
    [XmlElement("cid")]
    public int CommonInventoryID;

    [XmlElement("i")]
    public Guid? EntityID;

    [XmlElement("t")]
    public int EntityTypeID;

    [XmlElement("r")]
    public int RewardID;
}
