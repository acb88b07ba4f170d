/*
 * Takes a purchase from the buy button to the received items. OnBuyButtonClicked checks the rank,
 * BuyCurrentItem the currency, and Pay hands the purchase to the sync popup. The popup answers
 * with OnPurchaseDone on success, and with OnPopUpSyncUIClosed when it closes.
 * pCurrentPurchaseItem holds the purchase until OnPurchaseDone clears it.
 */
using System.Globalization;
using Veltrix.Sounds;
using Veltrix.Store;

namespace Brindlemoor.Items;

public partial class UIStore
{
    private const string CLOSE = "OnClose";

    public virtual void BuyCurrentItem(StoreItemData storeItemData, int count)
    {
        pCurrentPurchaseItem = new PurchaseItemData(storeItemData._ItemData, storeItemData._StoreID, count);
        // An unanswered purchase goes on to Pay even if the currency no longer suffices.
        if (pCurrentPurchaseItem.HasEnoughCurrency(out string? message) || pCurrentPurchaseItem.pIsUnanswered)
        {
            Pay(pCurrentPurchaseItem);
        }
        else
        {
            OnTooExpensive(pCurrentPurchaseItem, message);
        }
    }

    protected virtual void OnTooExpensive(PurchaseItemData purchase, string? message)
    {
        bool isGems = purchase._ItemData.GetPurchaseType() == ItemPurchaseType.CashCurrency;
        ShowDialog(isGems ? "Insufficient Gems" : message ?? "", CLOSE);
    }

    protected virtual void OnPurchaseDone(List<CommonInventoryResponseItem> items)
    {
        // Pay subscribes anew for each purchase, so a handler left here would run twice next time.
        _SyncPopup.OnPurchaseDone -= OnPurchaseDone;
        if (mStoreInfo?._CompletedVO != null)
        {
            SoundChannel.Play(mStoreInfo._CompletedVO, "VO_Pool", 0, inForce: true, Owner);
        }
        _UIStorePreview.PurchaseSuccessful(items);
        // Reads the id before the next line clears the purchase.
        pBoughtItemID = pCurrentPurchaseItem?._ItemData.ItemID ?? NONE;
        pCurrentPurchaseItem = null;
    }

    protected virtual void OnPopUpSyncUIClosed(bool success, List<CommonInventoryResponseItem> responseItems)
    {
        // After a failed purchase OnPurchaseDone was not called, so it is still subscribed.
        _SyncPopup.OnPurchaseDone -= OnPurchaseDone;
        _SyncPopup.OnPopUpSyncUIClosed -= OnPopUpSyncUIClosed;
        if (success)
        {
            OpenBoxes(responseItems);
        }
        else
        {
            // The player may select something else before the retry. The callback restores this
            // selection, because OpenBoxes judges the result by the selected item and not by the
            // purchase.
            StoreWidgetUserData? selected = pSelectedItem;
            _SyncPopup.RetryLater(purchase =>
            {
                pSelectedItem = selected;
                _UIStorePreview.SelectWithoutPreview(selected);
                Pay(purchase);
            });
        }
        if (mRefresh)
        {
            _UIStoreCategoryItemsMenu.Refresh(mStoreData, mStoreFilter);
        }
        _UIStorePreview.OnPopUpSyncUIClosed(success, responseItems);
    }

    /// <summary>Opens the received item at once if it is a box that came out of a bought box.</summary>
    protected virtual void OpenBoxes(List<CommonInventoryResponseItem> received)
    {
        // Looks at the first received item only; an empty response opens nothing.
        if (pSelectedItem is StoreItemData selected && selected._ItemData.IsPrizeItem() && received is [var first, ..])
        {
            ItemData.Load(first.ItemID, OpenPrize);
        }
    }

    private void Pay(PurchaseItemData purchase)
    {
        pCurrentPurchaseItem = purchase;
        // Both handlers must be in place before PurchaseItem, which may lead to their calls.
        _SyncPopup.OnPurchaseDone += OnPurchaseDone;
        _SyncPopup.OnPopUpSyncUIClosed += OnPopUpSyncUIClosed;
        _SyncPopup.PurchaseItem(purchase);
    }

    private static void OpenPrize(int itemID, ItemData? prize, object? userData)
    {
        // Does nothing if the item failed to load, is no box, or isn't in the inventory.
        if (prize?.IsPrizeItem() == true && CommonInventoryData.pInstance.FindItem(itemID) is { } ownedItem)
        {
            CommonInventoryData.pInstance.RedeemItem(ownedItem, 1, null);
        }
    }

    private void OnBuyButtonClicked()
    {
        if (pSelectedItem is not StoreItemData item)
        {
            return;
        }
        // Without a filter the rank is checked; only a filter that disables the check skips it.
        if (mStoreFilter?._DisableRankCheck != true && item.IsRankLocked(out int requirement, mStoreInfo?._RankTypeID ?? 0))
        {
            ShowDialog(ExplainLock(item._ItemData, requirement), CLOSE);
            return;
        }
        BuyCurrentItem(item, 1);
    }

    private string ExplainLock(ItemData item, int requirement)
    {
        string requirementText = requirement.ToString(CultureInfo.InvariantCulture);
        int rankType = mStoreInfo?._RankTypeID ?? 0;
        // Items with points use the text for their own reward type, or for the store's rank type
        // if they have none. Others use the store's text, where a requirement of 12 turns {{RANK}}
        // into 12.
        return item.Points > 0
            ? StoreText.GetTextFromPointType(item.RewardTypeID > 0 ? item.RewardTypeID : rankType)
                .Replace("{{Points}}", requirementText, StringComparison.Ordinal)
                .Replace("{{Item}}", item.ItemName, StringComparison.Ordinal)
            : mStoreInfo?._RankLockedText.GetLocalizedString().Replace("{{RANK}}", requirementText, StringComparison.Ordinal) ?? "";
    }
}
