using System.Linq;
using Veltrix.Ui;

namespace Veltrix.Items;

// New units, and the entries that the server has given them. Either may be known first, and the item's definition last.
public partial class CommonInventoryData
{
    /// <summary>Entries that wait for their item's definition.</summary>
    private readonly List<UserItemData> mExpected = [];

    /// <summary>Finds out how many units there are of entries to which the server has added some, which may be counted here already.</summary>
    /// <param name="then">Told whether it was found out; otherwise the inventory is read until it is.</param>
    public void Recount(IReadOnlyCollection<int> entries, Action<bool>? then = null) => CommonInventoryService.GetCommonInventoryData(
        mContainerId,
        WhenDone(CommonInventoryService.GET_COMMON_INVENTORY, result =>
        {
            var held = result as CommonInventoryData;
            if (held is null)
            {
                ReadAgain();
            }
            foreach (UserItemData entry in Array.FindAll(held?.Item ?? [], entry => entries.Contains(entry.UserInventoryID)))
            {
                int missing = entry.Quantity - (FindItemByUserInventoryID(entry.UserInventoryID)?.Quantity ?? 0);
                if (missing > 0)
                {
                    ItemData.AddToCache(entry.Item);
                    AddGrantedItem(entry.Item.ItemID, entry.UserInventoryID, missing);
                }
            }
            then?.Invoke(held is not null);
        }),
        null);

    /// <summary>The same for what an answer has given.</summary>
    public void Recount(CommonInventoryResponse? answer, Action<bool>? then = null) =>
        Recount(Array.ConvertAll(answer?.CommonInventoryIDs ?? [], static line => line.CommonInventoryID), then);

    /// <summary>Takes over the entries that an answer names. Afterwards it says so, when all their definitions are there.</summary>
    private void Apply(CommonInventoryResponse answer, int unitsPerLine, Action? then = null)
    {
        CommonInventoryResponseItem[] lines = answer.CommonInventoryIDs ?? [];
        int waiting = lines.Length + 1;
        foreach (CommonInventoryResponseItem line in lines)
        {
            Confirm(line.ItemID, line.CommonInventoryID, unitsPerLine, _ => CountDown());
        }
        CountDown();

        void CountDown()
        {
            if (--waiting == 0)
            {
                then?.Invoke();
            }
        }
    }

    /// <summary>Adds units to the entry of an id. Without any units the id belongs to what was added here.</summary>
    private void Confirm(int itemID, int id, int quantity, Action<UserItemData> then)
    {
        UserItemData? entry = id == NO_ID ? null : FindItemByUserInventoryID(id);
        entry ??= quantity == 0 ? FindNew(itemID) ?? mExpected.Find(expected => expected.Item.ItemID == itemID && expected.UserInventoryID == NO_ID) : null;
        if (entry is null)
        {
            Expect(itemID, id, quantity, then);
            return;
        }
        entry.UserInventoryID = id;
        entry.Quantity += quantity;
        mArrivals += quantity > 0 ? 1 : 0;
        entry.Uses = entry.Item.Uses;
        then(entry);
    }

    /// <summary>An entry that the server has not confirmed.</summary>
    private UserItemData? FindNew(int itemID) => Find(entry => entry.Item.ItemID == itemID && entry.UserInventoryID == NO_ID);

    /// <summary>Enters units when their item's definition is there. Without one the entry is listed nowhere until the inventory, which brings definitions, is read again.</summary>
    private void Expect(int itemID, int id, int quantity, Action<UserItemData> then)
    {
        var entry = new UserItemData { Item = new ItemData { ItemID = itemID }, UserInventoryID = id, Quantity = quantity };
        mExpected.Add(entry);
        ItemData.Load(itemID, (_, item, _) =>
        {
            mExpected.Remove(entry);
            if (item is null)
            {
                ReadAgain();
            }
            then(item is null ? entry : Enter(entry, item));
        });
    }

    private UserItemData Enter(UserItemData entry, ItemData item)
    {
        entry.Item = item;
        entry.Uses = item.Uses;
        if (item.IsCoin() || item.IsVCash())
        {
            // The wallet has got it.
            return entry;
        }
        if (item.Uses >= 1)
        {
            for (int more = entry.Quantity; more > 1; more--)
            {
                File(new UserItemData { Item = item, Quantity = 1, Uses = item.Uses });
            }
            // What the server has an entry for is one unit, also when only its id was told.
            entry.Quantity = entry.UserInventoryID == NO_ID ? Math.Min(entry.Quantity, 1) : 1;
        }
        else if (FindItem(item.ItemID) is { } held)
        {
            held.Quantity += entry.Quantity;
            held.UserInventoryID = entry.UserInventoryID == NO_ID ? held.UserInventoryID : entry.UserInventoryID;
            return held;
        }
        if (entry.Quantity > 0)
        {
            File(entry);
        }
        return entry;
    }
}
