using System.Xml.Serialization;
using Veltrix.Achievement;

namespace Veltrix.Room;

/// <summary>The state of an item that stands in a room.</summary>
public class UserItemState
{
    [XmlElement("CIID")]
    public int CommonInventoryID;

    [XmlElement("UIPID")]
    public int UserItemPositionID;

    [XmlElement("IID")]
    public int ItemID;

    [XmlElement("ISID")]
    public int ItemStateID;

    [XmlElement("SCD")]
    public DateTime StateChangeDate;
}

/// <summary>Request to change an item to its next state.</summary>
public class SetNextItemStateRequest
{
    [XmlElement("PGID")]
    public int ProductGroupID;

    [XmlElement("UID")]
    public Guid UserID;

    [XmlElement("CIID")]
    public int UserInventoryCommonID;

    [XmlElement("UIPID")]
    public int UserItemPositionID;

    /// <summary>Whether to ignore the conditions of the state.</summary>
    [XmlElement("OSC")]
    public bool OverrideStateCriteria;

    /// <summary>The store where missing items are bought.</summary>
    [XmlElement("SID")]
    public int StoreID;

    [XmlElement("CICS")]
    public CommonInventoryConsumable[] CommonInventoryConsumables = [];
}

/// <summary>An inventory entry that is used up by a change of state.</summary>
public class CommonInventoryConsumable
{
    [XmlElement("CIID")]
    public int CommonInventoryID;

    [XmlElement("IID")]
    public int ItemID;
}

public class SetNextItemStateResult
{
    [XmlElement("UIS")]
    public UserItemState? UserItemState;

    [XmlElement("RS")]
    public AchievementReward[] Rewards = [];

    [XmlElement("S")]
    public bool Success;

    [XmlElement("EC")]
    public ItemStateChangeError ErrorCode;

    public bool ShouldSerializeErrorCode() => ErrorCode != 0;
}

public enum ItemStateChangeError
{
    [XmlEnum("1")]
    Success = 1,

    [XmlEnum("2")]
    CannotOverrideCriteria = 2,

    [XmlEnum("3")]
    TimeNotReached = 3,

    [XmlEnum("4")]
    CannotFindInventoryItem = 4,

    [XmlEnum("5")]
    UsesLessThanRequired = 5,

    [XmlEnum("6")]
    UnableToGetItem = 6,

    [XmlEnum("7")]
    QtyLessThanRequired = 7,

    [XmlEnum("8")]
    ItemNotInUserInventory = 8,

    [XmlEnum("9")]
    TransitionFailed = 9,

    [XmlEnum("10")]
    ItemStateNotInStateList = 10,

    [XmlEnum("11")]
    OverrideCriteriaNotFound = 11,

    [XmlEnum("12")]
    NoCriteriasFound = 12,

    [XmlEnum("13")]
    AutomaticPurchaseFailed = 13,

    [XmlEnum("14")]
    ItemStateExpired = 14,

    [XmlEnum("255")]
    Error = 255,
}
