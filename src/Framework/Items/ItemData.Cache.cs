namespace Veltrix.Items;

public partial class ItemData
{
    private static readonly Dictionary<int, ItemData> Cache = [];

    public static bool IsCached(int itemId) => Cache.ContainsKey(itemId);

    /// <summary>Keeps a definition; the first one of an item stays.</summary>
    public static void AddToCache(ItemData? idata)
    {
        if (idata is not null)
        {
            Cache.TryAdd(idata.ItemID, idata);
        }
    }
}
