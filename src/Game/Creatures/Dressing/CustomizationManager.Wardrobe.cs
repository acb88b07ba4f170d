using System.Linq;
using Brindlemoor.Items;
using Veltrix.Store;

namespace Brindlemoor.Creatures;

// The wardrobe: a creature that the player has is dressed anew.
public partial class CustomizationManager
{
    public string _UIWumbleCustomizationObject = "";
    public string _UICustomizationActionBarObject = "";
    public LocaleString _SavePropmtMessage = new("Save changes?");

    /// <summary>The stores whose items are shown, too.</summary>
    public int[] _CustomizationStoreIds = [];

    /// <summary>After so many seconds the stores are fetched anew.</summary>
    public float _TimeToForceStoreLoad;

    private const float SECONDS_BETWEEN_TRIES = 10f;

    /// <summary>The creature that the player wants to dress next.</summary>
    private UserItemData? mSwitchTarget;

    private bool mIsChanged;

    /// <summary>What the stores have; fetched once.</summary>
    private List<CustomizationItem>? mStoreItems;

    /// <summary>Told when the player leaves the wardrobe.</summary>
    public event Action? OnCustomizationCompleted;

    /// <summary>The creature that leads the usual party; none before there is one.</summary>
    public static UserItemData? pActiveWumble =>
        CommonInventoryData.pIsReady ? CommonInventoryData.pInstance.FindItemByUserInventoryID(PlayerPairData.pPairData?.GetIntValue(DataManager.ACTIVE_WUMBLE, -1) ?? -1) : null;

    /// <summary>Opens the wardrobe for a creature; one without a record has none.</summary>
    public void InitCustomization(UserItemData selectedWumble)
    {
        ResetData();
        if (TakeWumble(selectedWumble))
        {
            OpenScreens(_UIWumbleCustomizationObject, _UICustomizationActionBarObject);
        }
    }

    // The question whether to save calls these by their names.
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

    /// <summary>The player stays with the present creature.</summary>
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
        TakeWumble(wumble);
        mDisplay!.SetWumbleDisplay(wumble);
        mCategoryMenu!.LoadItems(_CustomizationCategories);
        mSwitchTarget = null;
    }

    /// <summary>Puts a purchase on the creature that leads the party, without a screen.</summary>
    public void EquipItemOnActiveWumble(ItemData customizationItem, int customizationCategoryID)
    {
        UserItemData? wumble = CommonInventoryData.pInstance.FindItemByUserInventoryID(PlayerPairData.pPairData?.GetIntValue(DataManager.ACTIVE_WUMBLE, -1) ?? -1);
        if (wumble is null || PlayerWumbles.GetPlayerWumbles().FindByInventoryID(wumble.UserInventoryID) is not { } record)
        {
            return;
        }
        List<ItemData> worn = GetEquippedItems(wumble)!.FindAll(item => !item.HasCategory(customizationCategoryID));
        Dress(wumble, record, [.. worn.Select(static item => item.ItemID), customizationItem.ItemID]);
    }

    /// <summary>Other players see the clothes, too: they are noted in both places, and first in the list, by which the entry is mended.</summary>
    private static void Dress(UserItemData wumble, WumbleData record, int[] items)
    {
        PlayerWumbles wumbles = PlayerWumbles.GetPlayerWumbles();
        wumbles.UpdateWumbleEquippedItems(wumble.UserInventoryID, items);
        wumbles.SavePlayerWumbles(syncServer: true);
        record._EquippedItems = items;
        ItemManager.UpdateItemPairData(wumble, DataManager.WUMBLE_DATA, record.ToJson(), syncWithServer: true);
    }

    private bool TakeWumble(UserItemData wumble)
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

    /// <summary>Without the stores the player still has the own things. What the stores have joins them as soon as they answer.</summary>
    private void FetchStoreItems(UIWumbleCustomization screen, Action show) => ItemStoreDataLoader.Load(
        _CustomizationStoreIds,
        (stores, _) =>
        {
            if (this == null)
            {
                return;
            }
            mStoreItems = stores is null ? null : [.. stores.SelectMany(ListItems)];
            // Who has left has no screen, and the one that is gone equals it.
            if (screen != null && mScreen == screen)
            {
                show();
                if (stores is null)
                {
                    screen.StartRoutine(FetchAgain(screen));
                }
            }
        },
        null,
        _TimeToForceStoreLoad);

    private IEnumerator FetchAgain(UIWumbleCustomization screen)
    {
        yield return Wait.UnscaledSeconds(SECONDS_BETWEEN_TRIES);
        FetchStoreItems(screen, () =>
        {
            if (mStoreItems is not null && mCurrentCategory is { } category)
            {
                ResetMenuChoice();
                OnCustomizationCategorySelected(category);
            }
        });
    }

    private IEnumerable<CustomizationItem> ListItems(StoreData store) => _CustomizationCategories.Where(static category => category._Id > 0).SelectMany(category =>
        (StoreFilter.Filter(store._Items, new StoreFilter(category._Id)) ?? []).Select(item => new CustomizationItem { pItem = item, pCategoryId = category._Id }));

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

    private void AskToSave(string save, string goOn) =>
        GameUtilities.DisplayGenericDB(DIALOG, _SavePropmtMessage.GetLocalizedString(), "", Owner, null, save, goOn, nameof(OnClose));

    private void SaveCustomization()
    {
        CountForMissions();
        Dress(mSelectedWumble!, mWumbleData!, [.. mEquippedItems.Select(static item => item.ItemID)]);
    }

    /// <summary>There is a mission for those who dress their creature.</summary>
    partial void CountForMissions();

    private void ResetCustomization()
    {
        if (mScreen != null)
        {
            mScreen.OnWumbleSwitched -= OnWumbleSwitched;
        }
        mSwitchTarget = null;
        mIsChanged = false;
        mFavoriteItemIds = [];
    }
}
