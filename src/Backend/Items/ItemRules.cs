using System.Xml.Serialization;

namespace Backend.Items;

/// <summary>What only the services know of items.</summary>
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

    /// <summary>How many prizes come out of it.</summary>
    [XmlAttribute]
    public int Draws { get; set; }

    /// <summary>As a prize it only stands for one of its own prizes.</summary>
    [XmlAttribute]
    public bool DrawThrough { get; set; }

    /// <summary>The game may say that the player has found one.</summary>
    [XmlAttribute]
    public bool ClientGrant { get; set; }
}
