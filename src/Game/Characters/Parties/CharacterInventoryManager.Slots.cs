using System.Globalization;
using Brindlemoor.Items;

namespace Brindlemoor.Characters;

// The number of characters that the player has room for.
public partial class CharacterInventoryManager
{
    /// <summary>Item whose quantity is the number of slots.</summary>
    public int _InventorySlotItemID = 15100;

    /// <summary>Item that the player buys. Each unit adds <see cref="_BuySlotQuantity"/> slots.</summary>
    public int _PurchasebleInventorySlotItemID = 15645;
    public int _StoreID = ItemManager.GENERAL_STORE_ID;
    public int _BuySlotQuantity = 5;

    /// <summary>Question in the offer. It can contain {places} for the number of slots.</summary>
    public LocaleString _BuySlotItemsText = new("[Review]Buy inventory slots");
    public LocaleString _BuyButtonText = new("Get +5 slots");
    public LocaleString _ShowInventoryText = new("Show Inventory");
    public LocaleString _NoSlotOfferText = new("The shop hasn't answered. Please try again in a moment.");

    private UiBuyPopup.OnPurchaseDone? mOnPurchaseDoneCallback;
    private UiBuyPopup.OnCustomButtonClicked? mOnCustomButtonClicked;

    public int GetCharactersInInventory() => CommonInventoryData.pInstance.GetItems(ItemCategory.CHARACTER_CATEGORYID)?.Length ?? 0;

    public int GetTotalNumberOfInventorySlots() => CommonInventoryData.pInstance.GetQuantity(_InventorySlotItemID);

    /// <summary>Whether there are more characters than slots, so that the player must remove some or buy slots.</summary>
    public bool ForceUseInventoryItems() => GetCharactersInInventory() > GetTotalNumberOfInventorySlots();

    /// <summary>Offers the slots that are missing.</summary>
    public void ShowSlotItemsBuyPopup(UiBuyPopup.OnPurchaseDone? onPurchaseDone, UiBuyPopup.OnCustomButtonClicked? onCustomButtonClicked) =>
        OfferSlots(GetCharactersInInventory() - GetTotalNumberOfInventorySlots(), onPurchaseDone, onCustomButtonClicked);

    /// <summary>Offers more slots. Has no effect while the player selects cards for sale or edits a party.</summary>
    public void HandleOnBuySlots()
    {
        if (!pSelling && !pPartyEditStatus)
        {
            OfferSlots(_BuySlotQuantity, HandleOnPurchaseDone, null);
        }
    }

    public void HandleOnPurchaseDone(bool inSuccess, List<CommonInventoryResponseItem>? inPurchasedItems)
    {
        if (inSuccess)
        {
            RefreshCards();
        }
        else
        {
            VlxDebug.LogError("Purchase failed!!");
        }
    }

    private void OfferSlots(int count, UiBuyPopup.OnPurchaseDone? onDone, UiBuyPopup.OnCustomButtonClicked? onCustomButton)
    {
        (mOnPurchaseDoneCallback, mOnCustomButtonClicked) = (onDone, onCustomButton);
        int units = _BuySlotQuantity > 0 && count > 0 ? (count + _BuySlotQuantity - 1) / _BuySlotQuantity : 0;
        if (CommonInventoryData.pInstance.FindItem(_PurchasebleInventorySlotItemID) is { } slotItem)
        {
            OpenSlotOffer(slotItem.Item, units);
        }
        else
        {
            ItemData.Load(_PurchasebleInventorySlotItemID, (_, item, _) => OpenSlotOffer(item, units));
        }
    }

    private void OpenSlotOffer(ItemData? item, int units)
    {
        if (this == null)
        {
            return;
        }
        if (item is null)
        {
            // The player is waiting, perhaps for a battle to begin.
            GameUtilities.ShowFailure(_NoSlotOfferText.GetLocalizedString());
            return;
        }
        string slotCount = (units * _BuySlotQuantity).ToString(CultureInfo.InvariantCulture);
        var question = new LocaleString(_BuySlotItemsText.GetLocalizedString().Replace("{places}", slotCount, StringComparison.Ordinal));
        UiBuyPopup? popup = UiBuyPopup.Show(item, units, _StoreID, question, mOnPurchaseDoneCallback);
        if (popup != null && mOnCustomButtonClicked is not null)
        {
            popup.SetBuyButtonText(_BuyButtonText.GetLocalizedString() + ": +" + slotCount);
            popup.ShowCustomButton(_ShowInventoryText.GetLocalizedString(), mOnCustomButtonClicked);
        }
    }
}
