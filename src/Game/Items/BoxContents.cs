using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Items;

/// <summary>
/// Looks into boxes, and into the boxes in them, a layer at a time, until only things are left that are no boxes. Each item is
/// looked at once, so boxes that hold each other do no harm. Whoever looks can tell by an origin from where an item came.
/// </summary>
/// <param name="onItem">Gets what was found. Coins and gems are never opened.</param>
/// <param name="onEnd">Told once whether everything could be looked at.</param>
/// <param name="triesSingly">What the services don't tell in one call is asked for one by one.</param>
/// <param name="opens">Tells which boxes are opened; all, if nothing tells.</param>
internal sealed class BoxContents<TOrigin>(Action<ItemData, TOrigin> onItem, Action<bool> onEnd, bool triesSingly = false, Func<ItemData, bool>? opens = null)
{
    private readonly HashSet<int> mSeen = [];

    public void Look(IEnumerable<(int ItemID, TOrigin Origin)> items)
    {
        List<(int ItemID, TOrigin Origin)> layer = [.. items.Where(item => mSeen.Add(item.ItemID))];
        if (layer.Count == 0)
        {
            onEnd(true);
            return;
        }
        List<int> unknown = [.. layer.Select(static item => item.ItemID).Where(static id => ItemData.FindCached(id) is null)];
        if (unknown.Count == 0)
        {
            Open(layer);
            return;
        }
        ItemService.GetItems(
            ProductConfig.pProductGroupID,
            unknown,
            (_, serviceEvent, _, answer, _) =>
            {
                if (serviceEvent.IsFinal())
                {
                    Take(layer, unknown, serviceEvent, answer as ArrayOfItemData);
                }
            },
            null);
    }

    private void Take(List<(int ItemID, TOrigin Origin)> layer, List<int> asked, ServiceEvent serviceEvent, ArrayOfItemData? answer)
    {
        if (answer?.Items is { } items)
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
        int waiting = asked.Count;
        foreach (int itemID in asked)
        {
            ItemData.Load(itemID, (_, _, _) =>
            {
                waiting--;
                if (waiting == 0)
                {
                    Open(layer);
                }
            });
        }
    }

    private void Open(List<(int ItemID, TOrigin Origin)> layer)
    {
        List<(int ItemID, TOrigin Origin)> inside = [];
        foreach ((int itemID, TOrigin origin) in layer)
        {
            if (ItemData.FindCached(itemID) is not { } item)
            {
                continue;
            }
            if (item.Relationship is { Length: > 0 } related && !item.IsCoin() && !item.IsVCash() && opens?.Invoke(item) != false)
            {
                inside.AddRange(related.Select(content => (content.ItemId, origin)));
            }
            else
            {
                onItem(item, origin);
            }
        }
        Look(inside);
    }
}
