using System.Xml.Serialization;

namespace Veltrix.Items;

/// <summary>
/// What a user owns, as the server sends it. Changes count here at once; the server learns of them by
/// <see cref="Save(InventorySaveEventHandler?, object?)"/>.
/// </summary>
[XmlRoot("CI")]
public partial class CommonInventoryData
{
    [XmlElement("uid")]
    public Guid UserID;

    /// <summary>The entries as they were loaded; what is owned now is told by the categories.</summary>
    [XmlElement("i")]
    public UserItemData[] Item = [];
}
