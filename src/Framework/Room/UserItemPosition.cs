using System.Xml.Serialization;

namespace Veltrix.Room;

/// <summary>An item that stands in a user's room.</summary>
[XmlRoot("UIP")]
public class UserItemPosition
{
    [XmlElement("id")]
    public int? UserItemPositionID;

    /// <summary>ID of the item's entry in the inventory.</summary>
    [XmlElement("uicid")]
    public int? UserInventoryCommonID;

    [XmlElement("iid")]
    public int? ItemID;

    [XmlElement("i")]
    public ItemData? Item;

    [XmlElement("px")]
    public double? PositionX;

    [XmlElement("py")]
    public double? PositionY;

    [XmlElement("pz")]
    public double? PositionZ;

    /// <summary>In degrees, like the other rotations.</summary>
    [XmlElement("rx")]
    public double? RotationX;

    [XmlElement("ry")]
    public double? RotationY;

    [XmlElement("rz")]
    public double? RotationZ;

    [XmlElement("uses")]
    public int? Uses;

    /// <summary>ID of the placed item on which it stands.</summary>
    [XmlElement("pid")]
    public int? ParentID;

    [XmlElement("invmdate")]
    public DateTime InvLastModifiedDate;

    [XmlElement("uis")]
    public UserItemState? UserItemState;

    public UserItemPosition()
    {
    }

    public UserItemPosition(ItemData? item, Vector3 position, Vector3 rotation)
    {
        Item = item;
        (PositionX, PositionY, PositionZ) = (position.X, position.Y, position.Z);
        (RotationX, RotationY, RotationZ) = (rotation.X, rotation.Y, rotation.Z);
    }

    /// <summary>Its object in the scene.</summary>
    [XmlIgnore]
    public SceneObject? pObject { get; set; }
}

/// <summary>A new or changed item position that is sent to the server.</summary>
[XmlRoot("UIPSR")]
public class UserItemPositionSetRequest : UserItemPosition
{
    /// <summary>Index of the item on which it stands, if that is new in the same request and has no ID yet.</summary>
    [XmlElement("pix")]
    public int? ParentIndex;

    /// <summary>The new item to which ParentIndex refers.</summary>
    internal UserItemPositionSetRequest? pParent { get; set; }
}

[XmlRoot("UIPSRS")]
public class UserItemPositionSetResponse
{
    [XmlElement("s")]
    public bool Success;

    /// <summary>IDs of the new positions, in the order in which they were sent.</summary>
    [XmlElement("ids")]
    public int[] CreatedUserItemPositionIDs = [];

    [XmlElement("r")]
    public ItemPositionValidationResult Result;

    [XmlElement("uciis")]
    public UserItemState[] UserItemStates = [];
}

public enum ItemPositionValidationResult
{
    [XmlEnum("1")]
    Valid = 1,

    [XmlEnum("2")]
    PositionIDInNewItem = 2,

    [XmlEnum("3")]
    PositionIDInvalid = 3,

    [XmlEnum("4")]
    ParentIndexOutofRange = 4,

    [XmlEnum("5")]
    ParentIndexInvalid = 5,

    [XmlEnum("6")]
    CommonInventoryIDInvalid = 6,

    [XmlEnum("7")]
    ParentIDInvalid = 7,
}

/// <summary>All items that stand in one room.</summary>
[XmlRoot("ArrayOfUserItemPosition", Namespace = XmlNamespaces.SERVICE)]
public partial class UserItemPositionList
{
    [XmlElement("UserItemPosition")]
    public UserItemPosition[] UserItemPosition = [];
}
