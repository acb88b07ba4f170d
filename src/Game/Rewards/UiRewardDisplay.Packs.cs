using Veltrix.Ui;

namespace Brindlemoor.Screens;

// The contents of a bought pack. The purchase has already delivered them; here they only get their cards.
public partial class UiRewardDisplay
{
    /// <summary>IDs of items that are not shown when they come from a pack.</summary>
    public List<int> _RewardsExclusionList = [];

    private ItemData? mPackItem;

    /// <summary>Loads the contents of a pack and shows them.</summary>
    public void AddPackRewards(int inParentItemID)
    {
        ShowGear(true);
        ItemData.Load(inParentItemID, ProcessPackItem);
    }

    /// <summary>Adds the contents of a pack to the queue.</summary>
    public void AddPackRewards(ItemData? inPackItem, List<ItemData>? inBundledItems)
    {
        if (inPackItem is not null)
        {
            inBundledItems?.ForEach(item => AddContent(inPackItem, item));
        }
    }

    private void ProcessPackItem(int inItemID, ItemData? inItemData, object? inUserData)
    {
        if (this == null)
        {
            return;
        }
        if (inItemData is null)
        {
            // The player already owns the contents; they just can't be shown.
            RedeemAllRewards();
            return;
        }
        mPackItem = inItemData;
        inItemData.LoadBundledItems(ItemDataList);
    }

    private void ItemDataList(List<ItemData>? inBundledItems, int inItemID)
    {
        foreach (ItemData item in inBundledItems ?? [])
        {
            bool isMoney = item.IsCoin() || item.IsVCash();
            if (!isMoney && _RewardsExclusionList.Contains(item.ItemID))
            {
                continue;
            }
            AddContent(mPackItem!, item);
            if (!isMoney)
            {
                SetStats(item, new Origin(NO_BOX, CommonInventoryData.NO_ID, mPackItem!.GetRelationshipItemQuantity(item.ItemID) ?? 0));
            }
        }
        RedeemAllRewards();
    }

    private void AddContent(ItemData pack, ItemData item)
    {
        if (item.IsCoin())
        {
            AddCashRewards(item.GetCoinValue(), 0);
        }
        else if (item.IsVCash())
        {
            AddCashRewards(0, item.GetVCashValue());
        }
        else if (CommonInventoryData.pInstance.FindItem(item.ItemID) is null)
        {
            // The item is used up, or not in the inventory yet. The card doesn't need an inventory entry.
            int quantity = pack.GetRelationshipItemQuantity(item.ItemID) ?? 0;
            AddCard(RewardCategory.ITEM, quantity, new UserItemData { Item = item, Quantity = quantity });
        }
        else
        {
            AddItemReward(item.ItemID, pack.GetRelationshipItemQuantity(item.ItemID) ?? 0);
        }
    }
}
