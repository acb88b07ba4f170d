/*
 * Loads a store and fills the screen with it. Choosing a store or a category ends in
 * LoadStoreData, which blocks input until OnStoreListLoaded has the data. That method enables the
 * categories that have items, lets ChooseCategory pick one, and updates the menus. The wanted
 * category travels by name in the static _EnterCategoryName, which is cleared once it has been
 * used.
 */
using System.Linq;
using Veltrix.Store;
using Veltrix.Ui;

namespace Brindlemoor.Items;

public partial class UIStore
{
    private bool mIsLoading;

    protected virtual void LoadSelectedStore()
    {
        if (!pVisible)
        {
            return;
        }
        if (_StoreDataConfig.FindStore(_EnterStoreName) is not { } store)
        {
            EngineLog.Error(_EnterStoreName.Length == 0 ? "There are no stores present" : "There is no store " + _EnterStoreName);
            // Opens the first store, so that the screen isn't empty.
            store = _StoreDataConfig._StoreData.FirstOrDefault();
        }
        SelectStore(store);
    }

    protected virtual void OnStoreSelected(StoreInfo? storeInfo)
    {
        if (storeInfo != mStoreInfo)
        {
            // Clears the name first, so that the new store opens its own default category.
            _EnterCategoryName = "";
            SelectStore(storeInfo);
        }
    }

    protected virtual void UpdateItemsMenu()
    {
        _UIStoreCategoryItemsMenu.OnStoreLoaded(mStoreInfo, mStoreData, mStoreFilter, pSelectedCategory);
        _UIStorePreview.OnCategorySelected(pSelectedCategory);
    }

    private void SelectStore(StoreInfo? storeInfo)
    {
        // Reached with null if the configuration has no stores at all; the screen then stays as it
        // is.
        if (storeInfo is null)
        {
            return;
        }
        mStoreInfo = storeInfo;
        pBoughtItemID = NONE;
        pCurrentPurchaseItem = null;
        LoadStoreData();
    }

    private void SelectCategory(StoreMenuItemData? entry)
    {
        if (entry is null || entry == pSelectedCategory)
        {
            return;
        }
        pBoughtItemID = NONE;
        // Only the name is set here; pSelectedCategory changes when the data has arrived.
        _EnterCategoryName = entry._Name;
        LoadStoreData();
    }

    /// <summary>Loads the store's data. Data that is recent enough comes from the cache at once.</summary>
    private void LoadStoreData()
    {
        // Must come before Load: cached data can call back at once and make the screen
        // interactive, and a later assignment would block it again.
        pState = WidgetState.NOT_INTERACTIVE;
        ShowLoading(true);
        // The store goes along as user data, by which the callback recognises an outdated answer.
        new StoreBundledItemLoader().Load(mStoreInfo!._IDs, OnStoreListLoaded, mStoreInfo, _TimeToForceStoreLoad);
    }

    private void OnStoreListLoaded(List<StoreData>? storeData, object? userData)
    {
        // The player may have left or opened another store, which hides the loading gear when it is loaded.
        if (this == null || !ReferenceEquals(userData, mStoreInfo))
        {
            return;
        }
        ShowLoading(false);
        if (storeData is null)
        {
            // Closing the dialog calls ExitStore by its name.
            ShowDialog(StoreText.GetTextByID("Store Unavailable") ?? "", nameof(ExitStore));
            return;
        }
        mStoreData = storeData;
        // Must precede ChooseCategory, which relies on these flags. One item that passes the
        // filter and that the menu accepts is enough to enable a category.
        foreach (StoreMenuItemData entry in mStoreInfo!._MenuData)
        {
            entry._IsEnabled =
                storeData.Exists(store => StoreFilter.Filter(store._Items, entry._Filter)?.Exists(_UIStoreCategoryItemsMenu.CanAddInMenu) == true);
        }
        pSelectedCategory = ChooseCategory() ?? pSelectedCategory;
        mStoreFilter = pSelectedCategory?._Filter;
        _EnterCategoryName = "";
        OnStoreLoadedEvent?.Invoke(mStoreInfo, mStoreFilter, pSelectedCategory?._Name);
        UpdateItemsMenu();
        pState = WidgetState.INTERACTIVE;
    }

    /// <summary>Returns the requested category, even if it is empty; otherwise the store's default one, or the first one with items.</summary>
    private StoreMenuItemData? ChooseCategory()
    {
        StoreInfo store = mStoreInfo!;
        if (_EnterCategoryName.Length > 0)
        {
            // A requested name that the store doesn't know leads to its default category.
            return store.GetCategory(_EnterCategoryName) ?? store.GetDefaultCategory();
        }
        StoreMenuItemData? defaultCategory = store.GetCategory(store._MobileDefaultCatName.Length > 0 ? store._MobileDefaultCatName : store._DefaultCatName);
        // If the default category is empty and the second of three has items, the second is
        // chosen. If all are empty, it is the default after all.
        StoreMenuItemData? chosen = defaultCategory is { _IsEnabled: true }
            ? defaultCategory
            : Array.Find(store._MenuData, static entry => entry._IsEnabled) ?? defaultCategory;
        if (chosen is null)
        {
            VlxDebug.Log("No Category button exists!!!!!");
        }
        else
        {
            // Also enables an empty default category, so that IsCategoryExists agrees with what is
            // shown.
            chosen._IsEnabled = true;
        }
        return chosen;
    }

    private void ShowLoading(bool isLoading)
    {
        // Passes on changes only, so the call from OnDestroyed has no effect unless this screen is
        // showing the gear.
        if (isLoading != mIsLoading)
        {
            mIsLoading = isLoading;
            UICursorManager.ShowExclusiveLoadingGear(isLoading);
        }
    }
}
