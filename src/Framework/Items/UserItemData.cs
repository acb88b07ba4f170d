using System.Xml.Serialization;

namespace Veltrix.Items;

/// <summary>An entry of the player's inventory: one or more units of an item.</summary>
[XmlRoot("UserItem")]
public partial class UserItemData
{
    /// <summary>Name of the attribute with the box from which the entry was drawn. It exists until the game gives the entry its own attributes.</summary>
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

    /// <summary>Attributes of this entry, such as a character's level.</summary>
    [XmlElement("uia")]
    public PairData? UserItemAttributes;
}
