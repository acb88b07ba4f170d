using System.Linq;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Store;

namespace Brindlemoor.Creatures;

// The wardrobe, in which the player changes the clothes of an existing creature.
public partial class CustomizationManager
{
    public string _UIWumbleCustomizationObject = "";
    public string _UICustomizationActionBarObject = "";
    public LocaleString _SavePropmtMessage = new("Save changes?");

    /// <summary>Stores whose items the wardrobe lists besides the player's own.</summary>
    public int[] _CustomizationStoreIds = [];

    /// <summary>Seconds after which the stores are loaded again instead of being taken from the cache.</summary>
    public float _TimeToForceStoreLoad;

    private const float SECONDS_BETWEEN_RETRIES = 10f;

    /// <summary>Creature that the player wants to switch to; null if there is none.</summary>
    private UserItemData? mSwitchTarget;

    private bool mIsChanged;

    /// <summary>Items that the stores sell; null until they are loaded.</summary>
    private List<CustomizationItem>? mStoreItems;

    /// <summary>Whether the player has chosen to do without the store items. They are still loaded when that becomes possible.</summary>
    private bool mHasDeclinedRetry;

    /// <summary>Raised when the player leaves the wardrobe.</summary>
    public event Action? OnCustomizationCompleted;

    /// <summary>The creature that leads the player's party; null if there is none.</summary>
    public static UserItemData? pActiveWumble =>
        CommonInventoryData.pIsReady
            ? CommonInventoryData.pInstance.FindItemByUserInventoryID(PlayerPairData.pPairData?.GetIntValue(DataManager.ACTIVE_WUMBLE, -1) ?? -1)
            : null;

    /// <summary>Opens the wardrobe for a creature. Does nothing if the creature has no record.</summary>
    public void InitCustomization(UserItemData selectedWumble)
    {
        ResetData();
        if (SelectWumble(selectedWumble))
        {
            OpenScreens(_UIWumbleCustomizationObject, _UICustomizationActionBarObject);
        }
    }

    // The buttons of the save dialog call these methods by name.
    public void SaveExit()
    {
        SaveCustomization();
        Exit();
    }

    public void Exit()
    {
        GamePairData.Save();
        if (mScreen != null)
        {
            mScreen.pVisible = false;
        }
        ResetData();
        OnCustomizationCompleted?.Invoke();
    }

    public void SaveSwitch()
    {
        SaveCustomization();
        SwitchWumble();
    }

    /// <summary>Keeps the current creature when the player closes the save dialog.</summary>
    public void OnClose()
    {
        mSwitchTarget = null;
        if (mScreen != null && mSelectedWumble is not null)
        {
            mScreen.ShowSelectedWumble(mSelectedWumble);
        }
    }

    public void SwitchWumble()
    {
        if (mSwitchTarget is not { } wumble)
        {
            return;
        }
        mIsChanged = false;
        SelectWumble(wumble);
        mDisplay!.SetWumbleDisplay(wumble);
        mCategoryMenu!.LoadItems(_CustomizationCategories);
        mSwitchTarget = null;
    }

    /// <summary>Puts a purchased item on the creature that leads the party, without opening the wardrobe.</summary>
    public void EquipItemOnActiveWumble(ItemData customizationItem, int customizationCategoryID)
    {
        int activeID = PlayerPairData.pPairData?.GetIntValue(DataManager.ACTIVE_WUMBLE, -1) ?? -1;
        UserItemData? wumble = CommonInventoryData.pInstance.FindItemByUserInventoryID(activeID);
        if (wumble is null || PlayerWumbles.GetPlayerWumbles().FindByInventoryID(wumble.UserInventoryID) is not { } record)
        {
            return;
        }
        List<ItemData> worn = GetEquippedItems(wumble)!.FindAll(item => !item.HasCategory(customizationCategoryID));
        SaveClothes(wumble, record, [.. worn.Select(static item => item.ItemID), customizationItem.ItemID]);
    }

    /// <summary>
    /// Saves the clothes in the list of creatures, which other players see, and in the inventory entry. The list comes first, because
    /// the entry is repaired from it.
    /// </summary>
    private static void SaveClothes(UserItemData wumble, WumbleData record, int[] items)
    {
        PlayerWumbles wumbles = PlayerWumbles.GetPlayerWumbles();
        wumbles.UpdateWumbleEquippedItems(wumble.UserInventoryID, items);
        wumbles.SavePlayerWumbles(syncServer: true);
        record._EquippedItems = items;
        ItemManager.UpdateItemPairData(wumble, DataManager.WUMBLE_DATA, record.ToJson(), syncWithServer: true);
    }

    private bool SelectWumble(UserItemData wumble)
    {
        mSelectedWumble = wumble;
        mSelectedWumbleItem = wumble.Item;
        mWumbleData = WumbleData.Of(wumble);
        mEquippedItems = GetEquippedItems(wumble)!;
        return mWumbleData is not null;
    }

    private void ShowWardrobe()
    {
        UIWumbleCustomization screen = mScreen!;
        mDisplay!.SetWumbleDisplay(mSelectedWumble);
        LoadStoreItems();
        screen.OnWumbleSwitched += OnWumbleSwitched;
        screen.PopulateUserWumblesDropDown(CommonInventoryData.pInstance.GetItems(ItemCategory.WUMBLE_LEADER) ?? [], mSelectedWumble!);
    }

    private void LoadStoreItems()
    {
        if (mStoreItems is not null || _CustomizationStoreIds.Length == 0)
        {
            InitCustomization();
            return;
        }
        ShowGear(true);
        FetchStoreItems(mScreen!, () =>
        {
            ShowGear(false);
            InitCustomization();
        });
    }

    /// <summary>
    /// Loads the store items. If that fails, the player's own items are shown at once, and the player can retry. The store items are
    /// added when a later try succeeds.
    /// </summary>
    private void FetchStoreItems(UIWumbleCustomization screen, Action onLoaded) => ItemStoreDataLoader.Load(
        _CustomizationStoreIds,
        (stores, _) =>
        {
            if (this == null)
            {
                return;
            }
            mStoreItems = stores is null ? null : [.. stores.SelectMany(ListItems)];
            // After the player has left, mScreen is null, and a destroyed screen also equals null, so comparing the two is not
            // enough.
            if (screen != null && mScreen == screen)
            {
                onLoaded();
                if (stores is null)
                {
                    OfferRetry(screen);
                }
            }
        },
        null,
        _TimeToForceStoreLoad);

    private void OfferRetry(UIWumbleCustomization screen)
    {
        if (mHasDeclinedRetry)
        {
            screen.StartRoutine(RetryLater());
            return;
        }
        RetryDialog.Ask(
            Retry,
            () =>
            {
                if (screen != null)
                {
                    mHasDeclinedRetry = true;
                    screen.StartRoutine(RetryLater());
                }
            },
            RetryDialog.ShopText);

        IEnumerator RetryLater()
        {
            yield return Wait.UnscaledSeconds(SECONDS_BETWEEN_RETRIES);
            Retry();
        }

        void Retry() => FetchStoreItems(screen, () =>
        {
            if (mStoreItems is not null && mCurrentCategory is { } category)
            {
                ClearCurrentCategory();
                OnCustomizationCategorySelected(category);
            }
        });
    }

    private IEnumerable<CustomizationItem> ListItems(StoreData store) =>
        from category in _CustomizationCategories
        where category._Id > 0
        from item in StoreFilter.Filter(store._Items, new StoreFilter(category._Id)) ?? []
        select new CustomizationItem { pItem = item, pCategoryId = category._Id };

    private void LeaveWardrobe()
    {
        if (mIsChanged)
        {
            AskToSave(nameof(SaveExit), nameof(Exit));
        }
        else
        {
            Exit();
        }
    }

    private void OnWumbleSwitched(UserItemData wumble)
    {
        if (wumble == mSelectedWumble && mDisplay != null && mDisplay.pCurrentWumbleDisplayed is not null)
        {
            return;
        }
        mSwitchTarget = wumble;
        if (mIsChanged)
        {
            AskToSave(nameof(SaveSwitch), nameof(SwitchWumble));
        }
        else
        {
            SwitchWumble();
        }
    }

    private void AskToSave(string saveMethod, string discardMethod) =>
        GameUtilities.DisplayGenericDB(DIALOG, _SavePropmtMessage.GetLocalizedString(), "", Owner, null, saveMethod, discardMethod, nameof(OnClose));

    private void SaveCustomization()
    {
        CountForMissions();
        SaveClothes(mSelectedWumble!, mWumbleData!, [.. mEquippedItems.Select(static item => item.ItemID)]);
    }

    /// <summary>Counts the saved change of clothes for the player's missions.</summary>
    partial void CountForMissions();

    private void ResetCustomization()
    {
        if (mScreen != null)
        {
            mScreen.OnWumbleSwitched -= OnWumbleSwitched;
        }
        mSwitchTarget = null;
        mIsChanged = false;
        mHasDeclinedRetry = false;
        mFavoriteItemIds = [];
    }
}
