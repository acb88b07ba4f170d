using System.Globalization;
using Brindlemoor.Items;

namespace Brindlemoor.Characters;

// How many characters the player has room for.
public partial class CharacterInventoryManager
{
    /// <summary>Its quantity is the number of places.</summary>
    public int _InventorySlotItemID = 15100;

    /// <summary>Brings as many places as a purchase has.</summary>
    public int _PurchasebleInventorySlotItemID = 15645;
    public int _StoreID = ItemManager.SUNDRIES_STORE;
    public int _BuySlotQuantity = 5;

    /// <summary>May name the number of places as {places}.</summary>
    public LocaleString _BuySlotItemsText = new("[Review]Buy inventory slots");

    /// <summary>The same before a battle, which a full house keeps from beginning.</summary>
    public LocaleString _FullHouseText = new("Your house is full, and the battle can't begin until everyone has a place. Make room for {places} more?");

    public LocaleString _BuyButtonText = new("Get +5 slots");
    public LocaleString _ShowInventoryText = new("Show Inventory");
    public LocaleString _NoSlotOfferText = new("The shop hasn't answered. Please try again in a moment.");

    private UiBuyPopup.OnPurchaseDone? mOnPurchaseDoneCallback;
    private UiBuyPopup.OnCustomButtonClicked? mOnCustomButtonClicked;

    public int GetCharactersInInventory() => CommonInventoryData.pInstance.GetItems(ItemCategory.CHARACTER_CATEGORYID)?.Length ?? 0;

    public int GetTotalNumberOfInventorySlots() => CommonInventoryData.pInstance.GetQuantity(_InventorySlotItemID);

    /// <summary>There are more characters than places: the player has to make or buy room.</summary>
    public bool ForceUseInventoryItems() => GetCharactersInInventory() > GetTotalNumberOfInventorySlots();

    /// <summary>Offers room for those who have none.</summary>
    public void ShowSlotItemsBuyPopup(UiBuyPopup.OnPurchaseDone? onPurchaseDone, UiBuyPopup.OnCustomButtonClicked? onCustomButtonClicked) =>
        OfferSlots(_FullHouseText, GetCharactersInInventory() - GetTotalNumberOfInventorySlots(), onPurchaseDone, onCustomButtonClicked);

    /// <summary>The player wants more room.</summary>
    public void HandleOnBuySlots()
    {
        if (!pSelling && !pPartyEditStatus)
        {
            OfferSlots(_BuySlotItemsText, _BuySlotQuantity, HandleOnPurchaseDone, null);
        }
    }

    public void HandleOnPurchaseDone(bool inSuccess, List<CommonInventoryResponseItem>? inPurchasedItems)
    {
        if (inSuccess)
        {
            RefillCards();
        }
        else
        {
            VlxDebug.LogError("Purchase failed!!");
        }
    }

    private void OfferSlots(LocaleString text, int count, UiBuyPopup.OnPurchaseDone? onDone, UiBuyPopup.OnCustomButtonClicked? onCustomButton)
    {
        (mOnPurchaseDoneCallback, mOnCustomButtonClicked) = (onDone, onCustomButton);
        int units = _BuySlotQuantity > 0 && count > 0 ? (count + _BuySlotQuantity - 1) / _BuySlotQuantity : 0;
        if (CommonInventoryData.pInstance.FindItem(_PurchasebleInventorySlotItemID) is { } held)
        {
            OpenSlotOffer(held.Item, units, text);
        }
        else
        {
            ItemData.Load(_PurchasebleInventorySlotItemID, (_, item, _) => OpenSlotOffer(item, units, text));
        }
    }

    private void OpenSlotOffer(ItemData? item, int units, LocaleString text)
    {
        if (this == null)
        {
            return;
        }
        if (item is null)
        {
            // The player waits for an answer, perhaps before a battle.
            GameUtilities.ShowFailure(_NoSlotOfferText.GetLocalizedString());
            return;
        }
        string places = (units * _BuySlotQuantity).ToString(CultureInfo.InvariantCulture);
        var question = new LocaleString(text.GetLocalizedString().Replace("{places}", places, StringComparison.Ordinal));
        UiBuyPopup? popup = UiBuyPopup.Show(item, units, _StoreID, question, mOnPurchaseDoneCallback);
        if (popup != null && mOnCustomButtonClicked is not null)
        {
            popup.SetBuyButtonText(_BuyButtonText.GetLocalizedString() + ": +" + places);
            popup.ShowCustomButton(_ShowInventoryText.GetLocalizedString(), mOnCustomButtonClicked);
        }
    }
}
