using System.Xml.Serialization;

namespace Veltrix.Store;

/// <summary>Lowers the price of some items for a time.</summary>
[XmlRoot("SL")]
public class ItemsInStoreDataSale
{
    /// <summary>Tells the sale from others.</summary>
    [XmlElement("pcid")]
    public int PriceChangeId;

    /// <summary>The part of the price that is taken off.</summary>
    [XmlElement("m")]
    public float Modifier;

    [XmlElement("ic")]
    public string Icon = "";

    [XmlElement("rid")]
    public int? RankId;

    [XmlElement("iids")]
    public int[]? ItemIDs;

    [XmlElement("cids")]
    public int[]? CategoryIDs;

    [XmlElement("sd")]
    public DateTime? StartDate;

    [XmlElement("ed")]
    public DateTime? EndDate;

    public bool IsOutdated() => IsOutdated(ServerTime.pCurrentTime);

    /// <summary>Whether the sale has not begun or is over; at its start and at its end it counts.</summary>
    public bool IsOutdated(DateTime now) => now < StartDate || now > EndDate;

    public bool HasCategory(int inCategoryID) => Array.IndexOf(CategoryIDs ?? [], inCategoryID) >= 0;
}
