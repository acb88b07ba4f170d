using System.Xml.Serialization;

namespace Veltrix.Items;

/// <summary>
/// The items that a user owns, as the server sends them. Changes count here at once; <see cref="Save(InventorySaveEventHandler?,
/// object?)"/> sends them to the server.
/// </summary>
[XmlRoot("CI")]
public partial class CommonInventoryData
{
    [XmlElement("uid")]
    public Guid UserID;

    /// <summary>The entries as they were loaded; the lists by category have the current ones.</summary>
    [XmlElement("i")]
    public UserItemData[] Item = [];
}
