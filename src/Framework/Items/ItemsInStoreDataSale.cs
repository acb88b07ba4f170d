using System.Xml.Serialization;

namespace Veltrix.Store;

/// <summary>A price reduction for some items during a certain time.</summary>
[XmlRoot("SL")]
public class ItemsInStoreDataSale
{
    /// <summary>Id of the sale.</summary>
    [XmlElement("pcid")]
    public int PriceChangeId;

    /// <summary>The discount as a fraction of the price, from 0 to 1.</summary>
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

    /// <summary>Whether the sale has not begun or is over; its start and its end are still part of it.</summary>
    public bool IsOutdated(DateTime now) => now < StartDate || now > EndDate;

    public bool HasCategory(int inCategoryID) => Array.IndexOf(CategoryIDs ?? [], inCategoryID) >= 0;
}
