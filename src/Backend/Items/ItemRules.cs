using System.Xml.Serialization;

namespace Backend.Items;

/// <summary>The rules for items that only the backend knows, not the game.</summary>
public class ItemRules
{
    [XmlAttribute]
    public int MostLevel { get; set; } = 1;

    [XmlElement("Item")]
    public ItemRule[] Items { get; set; } = [];
}

public class ItemRule
{
    [XmlAttribute("ID")]
    public int ItemID { get; set; }

    /// <summary>The number of prizes that are drawn from the item.</summary>
    [XmlAttribute]
    public int Draws { get; set; }

    /// <summary>Whether the item, when drawn as a prize, is replaced by one of its own prizes.</summary>
    [XmlAttribute]
    public bool DrawThrough { get; set; }

    /// <summary>Whether the game may report that the player has found the item.</summary>
    [XmlAttribute]
    public bool ClientGrant { get; set; }
}
