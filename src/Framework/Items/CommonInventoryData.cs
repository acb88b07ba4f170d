using System.Xml.Serialization;

namespace Veltrix.Items;

/// <summary>What a user owns, as the server sends it.</summary>
[XmlRoot("CI")]
public partial class CommonInventoryData
{
    [XmlElement("uid")]
    public Guid UserID;

    [XmlElement("i")]
    public UserItemData[] Item = [];
}
