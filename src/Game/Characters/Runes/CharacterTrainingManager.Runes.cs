using Brindlemoor.Items;

namespace Brindlemoor.Characters;

/// <summary>Gets the number of rune slots that were bought; 0 when none were.</summary>
public delegate void OnRuneInventorySlotPurchased(int count);

// The runes of the character that is shown.
public partial class CharacterTrainingManager
{
    /// <summary>Its quantity is the number of runes that the player has room for.</summary>
    public int _RuneInventorySlotItemID = 15101;
    public int _RuneInventorySlotPurchaseQuantity = 5;
    public int _RuneInventorySlotStoreId = ItemManager.SUNDRIES_STORE;
    public LocaleString _BuyRuneItemsText = new("[Review] Buy Rune Items");
    public LocaleString _BuyRuneItemsFailedTitleText = new("Purchase Failed");
    public LocaleString _BuyRuneItemsFailedText = new("Rune inventory slot purchase failed. Please try again.");

    private OnRuneInventorySlotPurchased? mOnRuneInventorySlotPurchased;

    public event Action<UserItemData, int>? _OnRuneEquipped;

    public event Action<UserItemData, int>? _OnRuneUnequipped;

    public event Action<UserItemData, UpgradeResult>? _OnRuneUpgradeResult;

    /// <summary>The price of a rune's next level, in the currency for evolving.</summary>
    public static int GetRuneUpgradeCost(UserItemData runeItemData) => (DataManager.GetLevel(runeItemData) + 1) * DataManager.pInstance._RuneUpgradeCostMultiplier;

    /// <summary>Puts a free rune into the first free slot.</summary>
    public void EquipRune(UserItemData runeItemData)
    {
        int slot = GetAvailableRuneSlotIndex();
        if (slot >= 0 && RuneLinks.GetCharacter(runeItemData) is null)
        {
            RuneLinks.Link(pCurrentCharacterItem!, slot, runeItemData);
            _OnRuneEquipped?.Invoke(runeItemData, slot);
        }
    }

    /// <summary>Takes a rune from whoever carries it.</summary>
    public void UnequipRune(UserItemData runeItemData)
    {
        if (RuneLinks.GetCharacter(runeItemData) is { } character)
        {
            int slot = RuneLinks.GetSlot(character, runeItemData);
            RuneLinks.Unlink(character, slot, runeItemData);
            _OnRuneUnequipped?.Invoke(runeItemData, slot);
        }
    }

    /// <summary>Tries to raise a rune by a level. Without enough of the currency for evolving the player is told so.</summary>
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
                    UpgradeFailure.Tell();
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

    /// <summary>The runes that a character carries, in the order of their slots.</summary>
    public List<UserItemData> GetEquippedRunes(UserItemData characterItemData) => RuneLinks.GetRunes(characterItemData);

    public UserItemData? GetEquippedRune(UserItemData characterItemData, int slotIndex) => RuneLinks.GetRune(characterItemData, slotIndex);

    /// <summary>The first free slot of the character that is shown, or -1.</summary>
    public int GetAvailableRuneSlotIndex() => pCurrentCharacterItem is { } character ? RuneLinks.GetFreeSlot(character) : -1;

    public int GetRuneSlotIndex(UserItemData runeItemData) => pCurrentCharacterItem is { } character ? RuneLinks.GetSlot(character, runeItemData) : -1;

    /// <summary>Offers more room for runes. Whoever closes the offer hears nothing.</summary>
    public void PurchaseRuneInventorySlot(OnRuneInventorySlotPurchased callback)
    {
        if (CommonInventoryData.pInstance.FindItem(_RuneInventorySlotItemID) is { } slots)
        {
            mOnRuneInventorySlotPurchased = callback;
            UiBuyPopup? offer = UiBuyPopup.Show(slots.Item, _RuneInventorySlotPurchaseQuantity, _RuneInventorySlotStoreId, _BuyRuneItemsText, OnSlotPurchaseResult);
            if (offer != null)
            {
                (offer._FailedTitleText, offer._FailedText) = (_BuyRuneItemsFailedTitleText, _BuyRuneItemsFailedText);
            }
        }
    }

    public void OnSlotPurchaseResult(bool success, List<CommonInventoryResponseItem>? responseList) =>
        mOnRuneInventorySlotPurchased?.Invoke(success ? _RuneInventorySlotPurchaseQuantity : 0);
}
