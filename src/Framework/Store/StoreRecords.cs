using System.Xml.Serialization;

namespace Veltrix.Store;

public class GetStoreRequest
{
    [XmlElement("StoreIDs")]
    public int[] StoreIDs = [];

    /// <summary>Whether the response includes the most popular items.</summary>
    [XmlElement("PIF")]
    public bool GetPopularItems;
}

public class GetStoreResponse
{
    [XmlElement("Stores")]
    public ItemsInStoreData[]? Stores;
}

/// <summary>A store with its items, sales and most popular items.</summary>
[XmlRoot("S")]
public class ItemsInStoreData
{
    [XmlElement("i")]
    public int? ID;

    [XmlElement("s")]
    public string? StoreName;

    [XmlElement("d")]
    public string? Description;

    [XmlElement("is")]
    public ItemData[]? Items;

    [XmlElement("ss")]
    public ItemsInStoreDataSale[]? SalesAtStore;

    [XmlElement("pitem")]
    public PopularStoreItem[]? PopularItems;
}

/// <summary>An item's rank among the most popular ones.</summary>
public class PopularStoreItem
{
    [XmlElement("id")]
    public int ItemID;

    [XmlElement("c")]
    public int Rank;
}
