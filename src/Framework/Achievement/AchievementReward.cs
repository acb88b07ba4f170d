using System.Xml.Serialization;

namespace Veltrix.Achievement;

/// <summary>One reward that the server has granted.</summary>
[XmlRoot("AR")]
public class AchievementReward
{
    [XmlElement("a")]
    public int? Amount = 0;

    /// <summary>Type of the reward: one of <see cref="RewardType"/>, or a point type of another product.</summary>
    [XmlElement("p")]
    public int? PointTypeID;

    [XmlElement("ii")]
    public int ItemID;

    /// <summary>ID of the inventory entry that holds the item.</summary>
    [XmlElement("cid")]
    public int CommonInventoryID;

    [XmlElement("i")]
    public Guid? EntityID;

    [XmlElement("t")]
    public int EntityTypeID;

    [XmlElement("r")]
    public int RewardID;
}
