using System.Xml.Serialization;

namespace Veltrix.Items;

/// <summary>
/// The definition of an item, to which the entries of inventories and stores refer. Its XML never has the namespace of the record
/// around it, because the subclasses of <see cref="ItemStateCriteria"/> could not be read there.
/// </summary>
[XmlRoot("I")]
[XmlType(Namespace = "")]
public partial class ItemData
{
    /// <summary>Path of its model or image.</summary>
    [XmlElement("an")]
    public string AssetName = "";

    [XmlElement("at")]
    public ItemAttribute[]? Attribute;

    /// <summary>An item without categories (null) is listed separately; with an empty array it is not listed at all.</summary>
    [XmlElement("c")]
    public ItemDataCategory[]? Category;

    /// <summary>Price in coins.</summary>
    [XmlElement("ct")]
    public int Cost;

    /// <summary>Price in gems. If there is one, the item can only be bought with gems.</summary>
    [XmlElement("ct2")]
    public int CashCost;

    [XmlElement("cp")]
    public int CreativePoints;

    [XmlElement("d")]
    public string Description = "";

    [XmlElement("icn")]
    public string IconName = "";

    /// <summary>How many a player may own; 0 for any number.</summary>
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

    /// <summary>Path of its second model.</summary>
    [XmlElement("g")]
    public string? Geometry2;

    [XmlElement("ro")]
    public ItemDataRollover? Rollover;

    /// <summary>The rank that a player needs for it.</summary>
    [XmlElement("rid")]
    public int? RankId;

    [XmlElement("r")]
    public ItemDataRelationship[]? Relationship;

    [XmlElement("s")]
    public bool Stackable;

    [XmlElement("as")]
    public bool AllowStacking;

    /// <summary>Percentage of the coin price that a player gets for selling it, for each of its levels. The stores can also sort by it.</summary>
    [XmlElement("sf")]
    public int SaleFactor;

    [XmlElement("t")]
    public ItemDataTexture[]? Texture;

    /// <summary>How often one unit can be used; 0 if it is not used up.</summary>
    [XmlElement("u")]
    public int Uses;

    [XmlElement("is")]
    public List<ItemState> ItemStates = [];

    /// <summary>The periods in which it is available; if null, always.</summary>
    [XmlElement("av")]
    public ItemAvailability[]? Availability;

    [XmlElement("rtid")]
    public int RewardTypeID;

    [XmlElement("p")]
    public int? Points;
}

/// <summary>A named text value of an item.</summary>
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

/// <summary>A relationship between an item and another one.</summary>
[XmlRoot("IRE")]
public class ItemDataRelationship
{
    /// <summary>One of the names in <see cref="ItemRelationshipType"/>.</summary>
    [XmlElement("t")]
    public string Type = "";

    [XmlElement("id")]
    public int ItemId;

    /// <summary>Weight of a prize in the draw; the smaller, the rarer.</summary>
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

    /// <summary>Whether the period includes this time; it doesn't include its end.</summary>
    public bool IsCurrent(DateTime now) => !(now < StartDate) && !(now >= EndDate);

    /// <summary>Whether this time is before or after the period; the end itself still counts as part of it.</summary>
    public bool IsOutdated(DateTime now) => now < StartDate || now > EndDate;
}
