/*
 * Lists clothes by category and lets the player put them on, take them off or hold them for a
 * popup. Choosing a category builds two lists, the player's own items and the store items that the
 * player lacks, and hands both to the item menu. A click or a popup button then changes the worn
 * items, the creature on display and the marks in the menu together. The menu fields are filled
 * when the screen loads, so InitCustomization must run after that, and ResetMenus ends the visit.
 */
using System.Linq;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Creatures;

// The menus of clothes by category, for a new creature and in the wardrobe.
public partial class CustomizationManager
{
    public string _UICustomizationItemDB = "";

    /// <summary>Whether store items that the player doesn't own are left out.</summary>
    public bool _ShowOnlyOwnedItems;

    private UICustomizationCategoryMenu? mCategoryMenu;
    private UICustomizationMenu? mItemMenu;
    /// <summary>
    /// Null until a category is chosen, and after ClearCurrentCategory, so that the next selection
    /// builds the lists even for the same category.
    /// </summary>
    private CustomizationCategory? mCurrentCategory;
    private List<CustomizationItem> mOwnedItems = [];
    private List<CustomizationItem> mUnavailableItems = [];

    private CustomizationCategory[] pCategories => mIsFirstCreation ? _CreationCategories : _CustomizationCategories;

    /// <summary>Shows the menus of clothes on the open screen, in the wardrobe and for a new creature.</summary>
    public void InitCustomization()
    {
        AnalyticAgent.LogApplicationEvent(EngineApplicationEvent.SCREEN_VISIT, "Customization");
        ShowMenus(areSpecies: false);
        // Handlers are removed before they are added, so a repeated call doesn't attach them
        // twice. They are attached before LoadItems so that a selection raised during loading is
        // handled.
        StopListening();
        mCategoryMenu!.OnItemSelected += OnCustomizationCategorySelected;
        mItemMenu!.OnItemSelected += OnCustomizationItemSelected;
        mItemMenu.OnItemHeld += OnCustomizationItemHeld;
        mCategoryMenu.LoadItems(pCategories);
        UIBase.SetVisible(mScreen, visible: true);
    }

    /// <summary>Shows either the species with their stats, or the clothes.</summary>
    private void ShowMenus(bool areSpecies)
    {
        UIBase.SetVisible(mSpeciesMenu, areSpecies);
        UIBase.SetVisible(mCategoryMenu, !areSpecies);
        UIBase.SetVisible(mItemMenu, !areSpecies);
        if (mScreen != null)
        {
            UIBase.SetVisible(mScreen._UICustomization, !areSpecies);
            UIBase.SetVisible(mScreen._LeaderWumbleDetails, areSpecies);
            mScreen.SetHatched(!areSpecies);
        }
        UpdateNavigation();
    }

    /// <summary>
    /// Removing a handler that isn't attached does nothing, so this can run before the first
    /// subscription.
    /// </summary>
    private void StopListening()
    {
        if (mCategoryMenu != null)
        {
            mCategoryMenu.OnItemSelected -= OnCustomizationCategorySelected;
        }
        if (mItemMenu != null)
        {
            mItemMenu.OnItemSelected -= OnCustomizationItemSelected;
            mItemMenu.OnItemHeld -= OnCustomizationItemHeld;
        }
    }

    private void OnCustomizationCategorySelected(CustomizationCategory category)
    {
        // Choosing the open category again changes nothing, except during a switch of creature:
        // SwitchWumble clears mSwitchTarget only after reloading the categories, so the same
        // category is rebuilt with the marks of the new creature.
        if (category == mCurrentCategory && mSwitchTarget is null)
        {
            return;
        }
        mCurrentCategory = category;
        bool areFavorites = category._Id <= 0 && category._Name == CustomizationCategory.FAVORITES;
        bool isAll = category._Id <= 0 && category._Name == CustomizationCategory.ALL;
        // All and Favorites have no item category of their own and gather the ids of the other
        // entries. With entries of ids 0, 0, 5 and 7, All gives 5 and 7, while the entry with id 5
        // gives only 5.
        int[] ids = category._Id > 0 ? [category._Id]
            : isAll || areFavorites ? [.. pCategories.Select(static entry => entry._Id).Where(static id => id > 0)]
            : [];
        mOwnedItems = [.. ids.SelectMany(GetOwned).Where(item => !areFavorites || mFavoriteItemIds.Contains(item.pItem.ItemID))];
        // Runs after mOwnedItems is set, because GetUnavailable subtracts that list from the store
        // items.
        mUnavailableItems = mIsCreation || _ShowOnlyOwnedItems || areFavorites ? [] : GetUnavailable(category._Id, isAll);
        ShowItems();
    }

    private IEnumerable<CustomizationItem> GetOwned(int category) =>
        (CommonInventoryData.pInstance.GetItems(category) ?? []).Select(entry => new CustomizationItem
        {
            pItem = entry.Item,
            pIsAvailable = true,
            pIsEquipped = IsEquipped(entry.Item),
            pCategoryId = category,
        });

    /// <summary>
    /// Returns the store items of a category without those that the player owns. If several stores sell an owned item, only one of
    /// its entries is removed.
    /// </summary>
    private List<CustomizationItem> GetUnavailable(int category, bool isAll)
    {
        // Until the stores are loaded, mStoreItems is null and the result is empty.
        List<CustomizationItem> found = [.. (mStoreItems ?? []).Where(item => isAll || item.pCategoryId == category)];
        foreach (CustomizationItem owned in mOwnedItems)
        {
            if (found.Find(item => item.pItem.ItemID == owned.pItem.ItemID) is { } same)
            {
                found.Remove(same);
            }
        }
        return found;
    }

    /// <summary>Shows the items, those that the creature wears first.</summary>
    private void ShowItems()
    {
        // The sort is stable, so items keep their order within the worn and the unworn group.
        // Putting an item on or taking it off only changes marks; the order changes when the list
        // is next shown.
        mOwnedItems = [.. mOwnedItems.OrderBy(static item => item.pIsEquipped ? 0 : 1)];
        mItemMenu!.LoadMenu([.. mOwnedItems, .. mUnavailableItems], mScreen!._UICustomization);
    }

    /// <summary>
    /// Compares ids, so every entry with the id of a worn item counts as worn.
    /// </summary>
    private bool IsEquipped(ItemData item) => mEquippedItems.Exists(worn => worn.ItemID == item.ItemID);

    private bool CanTakeOff(CustomizationItem item) => !_DefaultCategories.Contains(item.pCategoryId);

    /// <summary>
    /// A click toggles an owned item, but a worn item of a default category stays on and can only
    /// be replaced by another.
    /// </summary>
    private void OnCustomizationItemSelected(CustomizationItem item)
    {
        if (!item.pIsAvailable)
        {
            return;
        }
        if (!item.pIsEquipped)
        {
            PutOn(item);
        }
        else if (CanTakeOff(item))
        {
            TakeOff(item);
        }
    }

    private void OnSetEquip(CustomizationItem item, bool equip)
    {
        if (equip)
        {
            PutOn(item);
        }
        else
        {
            TakeOff(item);
        }
    }

    private void PutOn(CustomizationItem item)
    {
        // Makes leaving the wardrobe or switching creature ask whether to save.
        mIsChanged = true;
        EquipItem(item.pItem, item.pCategoryId);
        // EquipItem has taken off what was worn in this category, so the marks of the whole
        // category are set again. If 12 was worn and 15 is put on, 12 loses its mark and 15 gets
        // one.
        foreach (CustomizationItem other in mOwnedItems.Where(other => other.pCategoryId == item.pCategoryId))
        {
            MarkEquipped(other, other.pItem.ItemID == item.pItem.ItemID);
        }
    }

    private void TakeOff(CustomizationItem item)
    {
        mIsChanged = true;
        // The item leaves the list first, because RemoveFromDisplay passes the remaining clothes
        // to the display.
        mEquippedItems.RemoveAll(worn => worn.ItemID == item.pItem.ItemID);
        RemoveFromDisplay(item.pItem);
        mOwnedItems.FindAll(owned => owned.pItem.ItemID == item.pItem.ItemID).ForEach(owned => MarkEquipped(owned, isEquipped: false));
    }

    private void MarkEquipped(CustomizationItem item, bool isEquipped)
    {
        item.pIsEquipped = isEquipped;
        mItemMenu!.MarkItemEquipped(item, isEquipped);
    }

    private void OnCustomizationItemHeld(CustomizationItem item) => ScreenRequest.For<UICustomizationItemDB>(
        _UICustomizationItemDB,
        popup =>
        {
            // Read when the popup has loaded, so the buttons match the favourites at that moment.
            // An owned item offers either the favourite or the unfavourite button; a worn item of
            // a default category offers neither equip nor unequip.
            bool isFavorite = mFavoriteItemIds.Contains(item.pItem.ItemID);
            popup.pCustomizationItem = item;
            popup.SetButtonVisibility(
                showEquip: item is { pIsAvailable: true, pIsEquipped: false },
                showUnEquip: item.pIsEquipped && CanTakeOff(item),
                showFavorite: item.pIsAvailable && !isFavorite,
                showUnFavorite: item.pIsAvailable && isFavorite);
            popup.OnSetEquip += OnSetEquip;
            popup.OnSetFavorite += OnSetFavorite;
        },
        onGivenUp: RetryDialog.JustClose).Send();

    private void ClearCurrentCategory() => mCurrentCategory = null;

    private void ResetMenus()
    {
        // Must come before the menu fields are cleared, since the handlers are removed through
        // them.
        StopListening();
        ClearCurrentCategory();
        mCategoryMenu = null;
        mItemMenu = null;
        mOwnedItems = [];
        mUnavailableItems = [];
    }
}

/// <summary>An item in the wardrobe.</summary>
public class CustomizationItem
{
    public required ItemData pItem { get; init; }

    /// <summary>Whether the player owns the item.</summary>
    public bool pIsAvailable { get; set; }

    /// <summary>
    /// Set from mEquippedItems when the list is built and then updated by MarkEquipped. Saving
    /// reads mEquippedItems, so changing only this flag saves nothing.
    /// </summary>
    public bool pIsEquipped { get; set; }

    /// <summary>The category under which it is listed.</summary>
    public int pCategoryId { get; init; }
}
