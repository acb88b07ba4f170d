using System.Xml.Serialization;
using Veltrix.Store;

namespace Backend.Items;

[XmlRoot("Sales")]
public class RecurringDiscounts
{
    [XmlElement("Sale")]
    public RecurringDiscount[]? Sales { get; set; }
}

/// <summary>A store's sale that repeats every few days, each time with the next ID. Without Days or a start date it takes place only once.</summary>
public class RecurringDiscount
{
    [XmlAttribute("Store")]
    public int StoreID { get; set; }

    [XmlAttribute]
    public int Days { get; set; }

    [XmlElement("SL")]
    public ItemsInStoreDataSale First { get; set; } = new();

    /// <summary>Returns the last sale that has begun, even if it is over, and the next one, because the game caches stores for a while.</summary>
    public IEnumerable<ItemsInStoreDataSale> GetSales(DateTime now)
    {
        if (Days < 1 || First.StartDate is not { } begin)
        {
            return [First];
        }
        int saleIndex = Math.Max(0, (int)Math.Floor((now - begin).TotalDays / Days));
        return [CreateSale(saleIndex), CreateSale(saleIndex + 1)];
    }

    private ItemsInStoreDataSale CreateSale(int number) => new()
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
