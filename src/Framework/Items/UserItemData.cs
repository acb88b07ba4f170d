using System.Xml.Serialization;

namespace Veltrix.Items;

/// <summary>One entry of the player's inventory.</summary>
[XmlRoot("UserItem")]
public partial class UserItemData
{
    /// <summary>The attribute with the box from which the entry was drawn. It is there until the game gives the entry attributes of its own.</summary>
    public const string DRAWN_FROM = "DrawnFrom";

    /// <summary>The entry's id; -1 until the server has confirmed it.</summary>
    [XmlElement("uiid")]
    public int UserInventoryID = -1;

    [XmlElement("q")]
    public int Quantity;

    /// <summary>How often it can still be used.</summary>
    [XmlElement("u")]
    public int Uses;

    [XmlElement("i")]
    public ItemData Item = new();

    /// <summary>What sets this entry apart from others of its item, such as a character's level.</summary>
    [XmlElement("uia")]
    public PairData? UserItemAttributes;
}
