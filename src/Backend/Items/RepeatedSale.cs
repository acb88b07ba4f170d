using System.Xml.Serialization;
using Veltrix.Store;

namespace Backend.Items;

[XmlRoot("Sales")]
public class RepeatedSales
{
    [XmlElement("Sale")]
    public RepeatedSale[]? Sales { get; set; }
}

/// <summary>A sale of a store that comes back every so many days, each time under the next number; without days or a beginning there is only the first.</summary>
public class RepeatedSale
{
    [XmlAttribute("Store")]
    public int StoreID { get; set; }

    [XmlAttribute]
    public int Days { get; set; }

    [XmlElement("SL")]
    public ItemsInStoreDataSale First { get; set; } = new();

    /// <summary>The sale that began last, over or not, and the next one: the game keeps a store for a while.</summary>
    public IEnumerable<ItemsInStoreDataSale> At(DateTime now)
    {
        if (Days < 1 || First.StartDate is not { } begin)
        {
            return [First];
        }
        int past = Math.Max(0, (int)Math.Floor((now - begin).TotalDays / Days));
        return [Number(past), Number(past + 1)];
    }

    private ItemsInStoreDataSale Number(int number) => new()
    {
        PriceChangeId = First.PriceChangeId + number,
        Modifier = First.Modifier,
        Icon = First.Icon,
        RankId = First.RankId,
        ItemIDs = First.ItemIDs,
        CategoryIDs = First.CategoryIDs,
        StartDate = First.StartDate?.AddDays(number * Days),
        EndDate = First.EndDate?.AddDays(number * Days),
    };
}
