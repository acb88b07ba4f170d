using System.Xml.Serialization;

namespace Veltrix.Room;

/// <summary>Request to shorten the state of an item by using another item.</summary>
public class SetSpeedUpItemRequest
{
    [XmlElement("PGID")]
    public int? ProductGroupID;

    [XmlElement("PID")]
    public int? ProductID;

    [XmlElement("UID")]
    public Guid UserID;

    /// <summary>Inventory entry of the item whose state is shortened.</summary>
    [XmlElement("CIID")]
    public int CommonInventoryID;

    [XmlElement("UIPID")]
    public int UserItemPositionID;

    /// <summary>The item that is used for this.</summary>
    [XmlElement("IID")]
    public int ItemID;

    /// <summary>The store where missing items are bought.</summary>
    [XmlElement("STID")]
    public int StoreID;
}

public class SetSpeedUpItemResult
{
    [XmlElement("CIID")]
    public int CommonInventoryID;

    [XmlElement("AMT")]
    public int Amount;

    [XmlElement("USES")]
    public bool Uses;

    [XmlElement("S")]
    public bool Success;

    [XmlElement("STA")]
    public SetSpeedUpItemStatus Status;

    public bool ShouldSerializeStatus() => Status != 0;
}

public enum SetSpeedUpItemStatus
{
    [XmlEnum("1")]
    Success = 1,

    [XmlEnum("2")]
    UserItemStateNotFound = 2,

    [XmlEnum("3")]
    SpeedUpCriteriaNotFound = 3,

    [XmlEnum("4")]
    AutomaticPurchaseFailed = 4,

    [XmlEnum("255")]
    Error = 255,
}
