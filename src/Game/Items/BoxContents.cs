using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Items;

/// <summary>
/// Finds the contents of boxes, and of boxes inside them, one layer at a time. Each item is checked only once, so boxes that contain
/// each other do no harm. The origin tells the caller from which of its boxes an item came.
/// </summary>
/// <param name="onItem">Called with each item found. Coins and gems are never opened.</param>
/// <param name="onEnd">Called once with whether all items could be loaded.</param>
/// <param name="triesSingly">Whether the items are requested one by one if the request for all of them fails.</param>
/// <param name="opens">Decides which boxes are opened; null opens all.</param>
internal sealed class BoxContents<TOrigin>(Action<ItemData, TOrigin> onItem, Action<bool> onEnd, bool triesSingly = false, Func<ItemData, bool>? opens = null)
{
    private readonly HashSet<int> mSeen = [];

    public void Search(IEnumerable<(int ItemID, TOrigin Origin)> items)
    {
        List<(int ItemID, TOrigin Origin)> layer = [.. items.Where(item => mSeen.Add(item.ItemID))];
        if (layer.Count == 0)
        {
            onEnd(true);
            return;
        }
        List<int> uncachedIDs = [.. layer.Select(static item => item.ItemID).Where(static id => ItemData.FindCached(id) is null)];
        if (uncachedIDs.Count == 0)
        {
            Open(layer);
            return;
        }
        ItemService.GetItems(
            ProductConfig.pProductGroupID,
            uncachedIDs,
            (_, serviceEvent, _, response, _) =>
            {
                if (serviceEvent.IsFinal())
                {
                    OnItemsReceived(layer, uncachedIDs, serviceEvent, response as ArrayOfItemData);
                }
            },
            null);
    }

    private void OnItemsReceived(List<(int ItemID, TOrigin Origin)> layer, List<int> requestedIDs, ServiceEvent serviceEvent, ArrayOfItemData? response)
    {
        if (response?.Items is { } items)
        {
            Array.ForEach(items, ItemData.AddToCache);
            Open(layer);
            return;
        }
        if (serviceEvent == ServiceEvent.ERROR)
        {
            VlxDebug.LogWarning("GetItems call failed!");
        }
        else
        {
            VlxDebug.LogError("GetItems call failed!");
        }
        if (!triesSingly)
        {
            onEnd(false);
            return;
        }
        int pendingLoads = requestedIDs.Count;
        foreach (int itemID in requestedIDs)
        {
            ItemData.Load(itemID, (_, _, _) =>
            {
                pendingLoads--;
                if (pendingLoads == 0)
                {
                    Open(layer);
                }
            });
        }
    }

    private void Open(List<(int ItemID, TOrigin Origin)> layer)
    {
        List<(int ItemID, TOrigin Origin)> contents = [];
        foreach ((int itemID, TOrigin origin) in layer)
        {
            if (ItemData.FindCached(itemID) is not { } item)
            {
                continue;
            }
            if (item.Relationship is { Length: > 0 } related && !item.IsCoin() && !item.IsVCash() && opens?.Invoke(item) != false)
            {
                contents.AddRange(related.Select(content => (content.ItemId, origin)));
            }
            else
            {
                onItem(item, origin);
            }
        }
        Search(contents);
    }
}
