using System.Xml.Linq;
using Backend.Content;
using Veltrix.Items;
using Veltrix.Store;

namespace Backend.Items;

/// <summary>The tables of items, their rules, stores and sales.</summary>
internal sealed class CatalogueTables(BackendOptions options)
{
    private readonly ItemRules rules = ServerTable.Read<ItemRules>(options, "ItemRules");

    public IReadOnlyDictionary<int, ItemData> Items { get; } =
        (ServerTable.Read<ArrayOfItemData>(options, "Items").Items ?? []).ToDictionary(static item => item.ItemID);

    public IReadOnlyDictionary<int, ItemRule> Rules => field ??= rules.Items.ToDictionary(static rule => rule.ItemID);

    /// <summary>The highest level that a character can reach.</summary>
    public int MaxLevel => rules.MostLevel;

    public ItemsInStoreData[] Stores { get; } = ServerTable.Read<GetStoreResponse>(options, "Stores").Stores ?? [];

    public RecurringDiscount[] Sales { get; } = ServerTable.Read<RecurringDiscounts>(options, "Sales").Sales ?? [];

    /// <summary>
    /// Returns the number of uses of one unit, for all items with limited uses. It reads the file on its own, because the start needs
    /// these numbers but doesn't wait for the whole catalogue.
    /// </summary>
    public static IEnumerable<(int ItemId, int Uses)> ReadUses(BackendOptions options)
    {
        string path = Path.Combine(options.ContentFolder, "server", "Items.xml");
        return from item in File.Exists(path) ? XElement.Load(path).Elements() : []
               let uses = (int?)item.Element("u") ?? 0
               where uses > 0
               select ((int)item.Element("id")!, uses);
    }
}
