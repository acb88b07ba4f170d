/*
 * Extends the two answers of the sync popup with what a purchase means for the rest of the game.
 * OnPurchaseDone gives drawn characters their stats or logs battle tokens. After the popup has
 * closed, OnPopUpSyncUIClosed leads on to the summons or the creation state, or puts the item on
 * the creature.
 */
using System.Globalization;
using Veltrix.Store;

namespace Brindlemoor.Items;

// What happens outside the store after a purchase.
public partial class UIStoreBrm
{
    protected override void OnPurchaseDone(List<CommonInventoryResponseItem> items)
    {
        // Has to run before the base method, which sets pCurrentPurchaseItem to null.
        if (pCurrentPurchaseItem is { _ItemData: var token } && ItemCategory.IsSummonToken(token))
        {
            foreach (CommonInventoryResponseItem drawn in items)
            {
                // If the first response was lost, the character may already have stats and even have been trained.
                if (CommonInventoryData.pInstance.FindItemByUserInventoryID(drawn.CommonInventoryID) is { } character
                    && character.UserItemAttributes?.KeyExists(DataManager.DROP_TIME) != true)
                {
                    ItemManager.SetDroppedCharacterStats(character, token.ItemID.ToString(CultureInfo.InvariantCulture), syncWithServer: true);
                }
            }
        }
        else if (pCurrentPurchaseItem is { _ItemData: var horn } && ItemCategory.CountBattleTokens(horn, Math.Max(items.Count, 1)) is > 0 and var tokens)
        {
            // An empty response counts as one item. If an item is worth 5 tokens, three received
            // items log 15 and an empty response logs 5.
            AnalyticAgent.LogEvent("Event Token", new Dictionary<string, object> { ["SOURCE"] = tokens });
        }
        base.OnPurchaseDone(items);
    }

    protected override void OnPopUpSyncUIClosed(bool success, List<CommonInventoryResponseItem> responseItems)
    {
        // The states opened below lead back to this store and category.
        (string? store, string? category) = (mStoreInfo?._Name, pSelectedCategory?._Name);
        base.OnPopUpSyncUIClosed(success, responseItems);
        // Goes by the selected item, since pCurrentPurchaseItem is already cleared after a
        // successful purchase.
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
            // Without a received item there is nothing to show, so the player stays in the store.
            // Of several, the first is passed on.
            if (responseItems is [var first, ..])
            {
                StateManager.pInstance!.SetState(
                    HubState.SUMMONS, new SummonData(item, first.CommonInventoryID, first.ItemID), HubState.STORE, store, category);
            }
        }
        else if (ItemCategory.IsCreationToken(item))
        {
            StateManager.pInstance!.SetState(HubState.CREATION, false, HubState.STORE, store, category);
        }
        else if (ItemCategory.IsCustomizationItem(item, out int part))
        {
            // Here part is the matching category id, such as 19, not an index.
            PutOn(item, part);
        }
    }

    /// <summary>Puts a bought item on the player's creature.</summary>
    partial void PutOn(ItemData item, int part);
}
