using System.Globalization;
using Veltrix.Store;

namespace Brindlemoor.Items;

// What a purchase leads to beyond the store.
public partial class UIStoreBrm
{
    protected override void OnPurchaseDone(List<CommonInventoryResponseItem> items)
    {
        if (pCurrentPurchaseItem is { _ItemData: var token } && ItemCategory.IsSummonToken(token))
        {
            foreach (CommonInventoryResponseItem drawn in items)
            {
                // Who came without an answer may have stats already, and even been trained.
                if (CommonInventoryData.pInstance.FindItemByUserInventoryID(drawn.CommonInventoryID) is { } friend && friend.UserItemAttributes?.KeyExists(DataManager.DROP_TIME) != true)
                {
                    ItemManager.SetDroppedCharacterStats(friend, token.ItemID.ToString(CultureInfo.InvariantCulture), syncWithServer: true);
                }
            }
        }
        else if (pCurrentPurchaseItem is { _ItemData: var horn } && ItemCategory.CountBattleTokens(horn, Math.Max(items.Count, 1)) is > 0 and var tokens)
        {
            AnalyticAgent.LogEvent("Event Token", new Dictionary<string, object> { ["SOURCE"] = tokens });
        }
        base.OnPurchaseDone(items);
    }

    protected override void OnPopUpSyncUIClosed(bool success, List<CommonInventoryResponseItem> responseItems)
    {
        // Both places lead back to this store and entry.
        (string? store, string? category) = (mStoreInfo?._Name, pSelectedCategory?._Name);
        base.OnPopUpSyncUIClosed(success, responseItems);
        if (!success || pSelectedItem is not StoreItemData { _ItemData: var item })
        {
            return;
        }
        if (ItemCategory.IsSummonToken(item))
        {
            if (AchievementManager.pInstance != null)
            {
                AchievementManager.pInstance.SetAchievement(AchievementType.BUY_SUMMON);
            }
            if (responseItems is [var first, ..])
            {
                StateManager.pInstance!.SetState(HubState.SUMMONS, new SummonData(item, first.CommonInventoryID, first.ItemID), HubState.STORE, store, category);
            }
        }
        else if (ItemCategory.IsCreationToken(item))
        {
            StateManager.pInstance!.SetState(HubState.CREATION, false, HubState.STORE, store, category);
        }
        else if (ItemCategory.IsCustomizationItem(item, out int part))
        {
            PutOn(item, part);
        }
    }

    /// <summary>The player's creature wears what was bought for it.</summary>
    partial void PutOn(ItemData item, int part);
}
