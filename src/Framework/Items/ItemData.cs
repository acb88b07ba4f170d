using System.Xml.Serialization;

namespace Veltrix.Items;

/// <summary>
/// What an item is: all entries of inventories and stores point to such a definition. It takes no namespace from the record
/// around it, as the kinds of <see cref="ItemStateCriteria"/> could not be read there.
/// </summary>
[XmlRoot("I")]
[XmlType(Namespace = "")]
public partial class ItemData
{
    /// <summary>Where its model or picture lies.</summary>
    [XmlElement("an")]
    public string AssetName = "";

    [XmlElement("at")]
    public ItemAttribute[]? Attribute;

    /// <summary>An item without categories is listed apart; one with none in its list is listed nowhere.</summary>
    [XmlElement("c")]
    public ItemDataCategory[]? Category;

    /// <summary>In coins.</summary>
    [XmlElement("ct")]
    public int Cost;

    /// <summary>In gems; what costs any is bought with gems only.</summary>
    [XmlElement("ct2")]
    public int CashCost;

    [XmlElement("cp")]
    public int CreativePoints;

    [XmlElement("d")]
    public string Description = "";

    [XmlElement("icn")]
    public string IconName = "";

    /// <summary>How many a player may hold; 0 for any number.</summary>
    [XmlElement("im")]
    public int InventoryMax;

    [XmlElement("id")]
    public int ItemID;

    [XmlElement("itn")]
    public string ItemName = "";

    [XmlElement("itnp")]
    public string ItemNamePlural = "";

    [XmlElement("l")]
    public bool Locked;

    /// <summary>Where its second model lies.</summary>
    [XmlElement("g")]
    public string? Geometry2;

    [XmlElement("ro")]
    public ItemDataRollover? Rollover;

    /// <summary>The rank that the player needs for it.</summary>
    [XmlElement("rid")]
    public int? RankId;

    [XmlElement("r")]
    public ItemDataRelationship[]? Relationship;

    [XmlElement("s")]
    public bool Stackable;

    [XmlElement("as")]
    public bool AllowStacking;

    /// <summary>Its place in the stores.</summary>
    [XmlElement("sf")]
    public int SaleFactor;

    [XmlElement("t")]
    public ItemDataTexture[]? Texture;

    /// <summary>How often one of it can be used; 0 for what is not used up.</summary>
    [XmlElement("u")]
    public int Uses;

    [XmlElement("is")]
    public List<ItemState> ItemStates = [];

    /// <summary>When it can be had; without any, always.</summary>
    [XmlElement("av")]
    public ItemAvailability[]? Availability;

    [XmlElement("rtid")]
    public int RewardTypeID;

    [XmlElement("p")]
    public int? Points;
}

/// <summary>A named text of an item.</summary>
[XmlRoot("AT")]
public class ItemAttribute
{
    [XmlElement("k")]
    public string Key = "";

    [XmlElement("v")]
    public string Value = "";
}

[XmlRoot("IC")]
public class ItemDataCategory
{
    [XmlElement("cid")]
    public int CategoryId;

    [XmlElement("cn")]
    public string CategoryName = "";

    [XmlElement("i")]
    public string? IconName;
}

/// <summary>What an item has to do with another one.</summary>
[XmlRoot("IRE")]
public class ItemDataRelationship
{
    /// <summary>One of the names in <see cref="ItemRelationshipType"/>.</summary>
    [XmlElement("t")]
    public string Type = "";

    [XmlElement("id")]
    public int ItemId;

    /// <summary>The smaller, the rarer a prize is.</summary>
    [XmlElement("wt")]
    public int Weight;

    [XmlElement("q")]
    public int Quantity;
}

[XmlRoot("IRO")]
public class ItemDataRollover
{
    [XmlElement("d")]
    public string? DialogName;

    [XmlElement("b")]
    public string? Bundle;
}

[XmlRoot("IT")]
public class ItemDataTexture
{
    [XmlElement("n")]
    public string TextureName = "";

    [XmlElement("t")]
    public string TextureTypeName = "";

    [XmlElement("x")]
    public float? OffsetX;

    [XmlElement("y")]
    public float? OffsetY;
}

[XmlRoot("Availability")]
public class ItemAvailability
{
    [XmlElement("sdate")]
    public DateTime? StartDate;

    [XmlElement("edate")]
    public DateTime? EndDate;

    /// <summary>It has begun and not ended; at its end it is over.</summary>
    public bool IsCurrent(DateTime now) => !(now < StartDate) && !(now >= EndDate);

    /// <summary>It has not begun, or it has ended; at its end it still counts.</summary>
    public bool IsOutdated(DateTime now) => now < StartDate || now > EndDate;
}
