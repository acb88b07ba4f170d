using Veltrix.Ui;

namespace Brindlemoor.Screens;

// What a bought pack holds. The purchase has delivered it already; here it only gets its cards.
public partial class UiRewardDisplay
{
    /// <summary>Items of packs that are not shown.</summary>
    public List<int> _RewardsExclusionList = [];

    private ItemData? mPackItem;

    /// <summary>Finds out what a pack holds, and shows it.</summary>
    public void AddPackRewards(int inParentItemID)
    {
        ShowGear(true);
        ItemData.Load(inParentItemID, ProcessPackItem);
    }

    /// <summary>Queues what a pack holds.</summary>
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
            // The contents are the player's; there is only nothing to show.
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
            // Used up already, or still on its way: the card needs no entry.
            int quantity = pack.GetRelationshipItemQuantity(item.ItemID) ?? 0;
            AddCard(RewardCategory.ITEM, quantity, new UserItemData { Item = item, Quantity = quantity });
        }
        else
        {
            AddItemReward(item.ItemID, pack.GetRelationshipItemQuantity(item.ItemID) ?? 0);
        }
    }
}
