using System.Xml.Serialization;

namespace Veltrix.Items;

/// <summary>One change of an inventory.</summary>
[XmlRoot("CIRT")]
public class CommonInventoryRequest
{
    [XmlElement("iid")]
    public int? ItemID;

    /// <summary>The entry that changes.</summary>
    [XmlElement("cid")]
    public int? CommonInventoryID;

    /// <summary>How many come; below 0, how many go.</summary>
    [XmlElement("q")]
    public int Quantity;

    [XmlElement("uipid")]
    public int? UserItemPositionID;

    [XmlElement("u")]
    public int? Uses;

    [XmlElement("uia")]
    public PairData? UserItemAttributes;
}

/// <summary>The answer to what changes an inventory.</summary>
[XmlRoot("CIRS")]
public class CommonInventoryResponse
{
    [XmlElement("s")]
    public bool Success;

    /// <summary>The entries that were made or changed.</summary>
    [XmlElement("cids")]
    public CommonInventoryResponseItem[] CommonInventoryIDs = [];

    /// <summary>The wallet afterwards, when it was touched.</summary>
    [XmlElement("ugc")]
    public UserGameCurrency? UserGameCurrency;

    [XmlElement("pir")]
    public List<PrizeItemResponse> PrizeItems = [];
}

[XmlRoot("CIRI")]
public class CommonInventoryResponseItem
{
    [XmlElement("iid")]
    public int ItemID;

    /// <summary>The entry's id.</summary>
    [XmlElement("cid")]
    public int CommonInventoryID;
}

/// <summary>What came out of an item that was opened.</summary>
[XmlRoot("pir")]
public class PrizeItemResponse
{
    /// <summary>The item that was opened.</summary>
    [XmlElement("i")]
    public int ItemID;

    [XmlElement("pi")]
    public int PrizeItemID;

    /// <summary>The prize's definition.</summary>
    [XmlElement("pis")]
    public List<ItemData> MysteryPrizeItems = [];
}

[XmlRoot("SIR")]
public class SellItemsRequest
{
    [XmlElement("CID")]
    public int ContainerID;

    [XmlElement("UICDS")]
    public int[] UserInventoryCommonIDs = [];

    /// <summary>The attribute by which an entry's worth is told.</summary>
    [XmlElement("UIAK")]
    public string? UserItemAttributeName;
}

/// <summary>Opens items.</summary>
[XmlRoot("rr")]
public class RedeemRequest
{
    [XmlElement("i")]
    public int[] ItemID = [];

    /// <summary>How many prizes to draw.</summary>
    [XmlElement("rc")]
    public int? RedeemItemFetchCount;
}

/// <summary>The currencies with which items are bought.</summary>
public static class ItemPurchaseType
{
    /// <summary>Coins.</summary>
    public const int GameCurrency = 1;

    /// <summary>Gems.</summary>
    public const int CashCurrency = 2;
}
