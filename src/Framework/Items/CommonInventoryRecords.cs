using System.Xml.Serialization;

namespace Veltrix.Items;

/// <summary>A change of an inventory.</summary>
[XmlRoot("CIRT")]
public class CommonInventoryRequest
{
    [XmlElement("iid")]
    public int? ItemID;

    /// <summary>Id of the entry to change.</summary>
    [XmlElement("cid")]
    public int? CommonInventoryID;

    /// <summary>Number of units to add; negative to remove units.</summary>
    [XmlElement("q")]
    public int Quantity;

    [XmlElement("uipid")]
    public int? UserItemPositionID;

    [XmlElement("u")]
    public int? Uses;

    [XmlElement("uia")]
    public PairData? UserItemAttributes;
}

/// <summary>The response to a call that changes an inventory.</summary>
[XmlRoot("CIRS")]
public class CommonInventoryResponse
{
    [XmlElement("s")]
    public bool Success;

    /// <summary>The entries that were created or changed.</summary>
    [XmlElement("cids")]
    public CommonInventoryResponseItem[] CommonInventoryIDs = [];

    /// <summary>The wallet after the call, if it has changed.</summary>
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

    /// <summary>Id of the entry.</summary>
    [XmlElement("cid")]
    public int CommonInventoryID;
}

/// <summary>The prizes from an item that was opened.</summary>
[XmlRoot("pir")]
public class PrizeItemResponse
{
    /// <summary>The item that was opened.</summary>
    [XmlElement("i")]
    public int ItemID;

    [XmlElement("pi")]
    public int PrizeItemID;

    /// <summary>Definitions of the prizes.</summary>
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

    /// <summary>The attribute that determines an entry's price.</summary>
    [XmlElement("UIAK")]
    public string? UserItemAttributeName;
}

/// <summary>A request to open items.</summary>
[XmlRoot("rr")]
public class RedeemRequest
{
    [XmlElement("i")]
    public int[] ItemID = [];

    /// <summary>Number of prizes to draw.</summary>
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
