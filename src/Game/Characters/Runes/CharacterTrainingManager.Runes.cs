using Brindlemoor.Items;

namespace Brindlemoor.Characters;

/// <summary>Receives the number of rune slots that were bought; 0 if the purchase failed.</summary>
public delegate void OnRuneInventorySlotPurchased(int count);

// Runes of the character that is shown.
public partial class CharacterTrainingManager
{
    /// <summary>Item whose quantity is the number of rune slots.</summary>
    public int _RuneInventorySlotItemID = 15101;
    public int _RuneInventorySlotPurchaseQuantity = 5;
    public int _RuneInventorySlotStoreId = ItemManager.GENERAL_STORE_ID;
    public LocaleString _BuyRuneItemsText = new("[Review] Buy Rune Items");
    public LocaleString _BuyRuneItemsFailedTitleText = new("Purchase Failed");
    public LocaleString _BuyRuneItemsFailedText = new("Rune inventory slot purchase failed. Please try again.");

    private OnRuneInventorySlotPurchased? mOnRuneInventorySlotPurchased;

    public event Action<UserItemData, int>? _OnRuneEquipped;

    public event Action<UserItemData, int>? _OnRuneUnequipped;

    public event Action<UserItemData, UpgradeResult>? _OnRuneUpgradeResult;

    /// <summary>Returns the price of a rune's next level in stardust, the currency for ascending.</summary>
    public static int GetRuneUpgradeCost(UserItemData runeItemData) =>
        (DataManager.GetLevel(runeItemData) + 1) * DataManager.pInstance._RuneUpgradeCostMultiplier;

    /// <summary>Puts a rune into the first free slot. Has no effect if no slot is free or a character already has the rune.</summary>
    public void EquipRune(UserItemData runeItemData)
    {
        int slot = GetAvailableRuneSlotIndex();
        if (slot >= 0 && RuneLinks.GetCharacter(runeItemData) is null)
        {
            RuneLinks.Link(pCurrentCharacterItem!, slot, runeItemData);
            _OnRuneEquipped?.Invoke(runeItemData, slot);
        }
    }

    /// <summary>Removes a rune from its character.</summary>
    public void UnequipRune(UserItemData runeItemData)
    {
        if (RuneLinks.GetCharacter(runeItemData) is { } character)
        {
            int slot = RuneLinks.GetSlot(character, runeItemData);
            RuneLinks.Unlink(character, slot, runeItemData);
            _OnRuneUnequipped?.Invoke(runeItemData, slot);
        }
    }

    /// <summary>Tries to upgrade a rune by one level. If the player has too little stardust, a dialog leads to the store.</summary>
    public void UpgradeRune(UserItemData runeItemData)
    {
        int price = GetRuneUpgradeCost(runeItemData);
        if (ItemManager.GetAscendCurrency() < price)
        {
            ShowNotEnoughResources();
            OnRuneUpgradeResult(runeItemData, UpgradeResult.ERROR);
            return;
        }
        int level = DataManager.GetLevel(runeItemData) + 1;
        ItemManager.UpgradeItem(
            runeItemData,
            new Dictionary<string, string> { [DataManager.LEVEL] = $"{level}" },
            price,
            upgradeCost: 0,
            DataManager.pInstance.GetRuneUpgradeProbability(level),
            Currency.SOFT_CURRENCY,
            result =>
            {
                if (result == UpgradeResult.ERROR && this != null)
                {
                    UpgradeFailure.Show();
                }
                OnRuneUpgradeResult(runeItemData, result);
            });
    }

    public void OnRuneUpgradeResult(UserItemData runeItemData, UpgradeResult result)
    {
        if (this != null)
        {
            _OnRuneUpgradeResult?.Invoke(runeItemData, result);
        }
    }

    /// <summary>Returns the runes of a character in the order of their slots.</summary>
    public List<UserItemData> GetEquippedRunes(UserItemData characterItemData) => RuneLinks.GetRunes(characterItemData);

    public UserItemData? GetEquippedRune(UserItemData characterItemData, int slotIndex) => RuneLinks.GetRune(characterItemData, slotIndex);

    /// <summary>Returns the first free slot of the character that is shown, or -1.</summary>
    public int GetAvailableRuneSlotIndex() => pCurrentCharacterItem is { } character ? RuneLinks.GetFreeSlot(character) : -1;

    public int GetRuneSlotIndex(UserItemData runeItemData) => pCurrentCharacterItem is { } character ? RuneLinks.GetSlot(character, runeItemData) : -1;

    /// <summary>Offers more rune slots. The callback is not called if the player closes the offer.</summary>
    public void PurchaseRuneInventorySlot(OnRuneInventorySlotPurchased callback)
    {
        if (CommonInventoryData.pInstance.FindItem(_RuneInventorySlotItemID) is { } slots)
        {
            mOnRuneInventorySlotPurchased = callback;
            UiBuyPopup? offer = UiBuyPopup.Show(
                slots.Item, _RuneInventorySlotPurchaseQuantity, _RuneInventorySlotStoreId, _BuyRuneItemsText, OnSlotPurchaseResult);
            if (offer != null)
            {
                (offer._FailedTitleText, offer._FailedText) = (_BuyRuneItemsFailedTitleText, _BuyRuneItemsFailedText);
            }
        }
    }

    public void OnSlotPurchaseResult(bool success, List<CommonInventoryResponseItem>? responseList) =>
        mOnRuneInventorySlotPurchased?.Invoke(success ? _RuneInventorySlotPurchaseQuantity : 0);
}
