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
            // An empty screen helps nobody.
            store = _StoreDataConfig._StoreData.FirstOrDefault();
        }
        SelectStore(store);
    }

    protected virtual void OnStoreSelected(StoreInfo? storeInfo)
    {
        if (storeInfo != mStoreInfo)
        {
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
        _EnterCategoryName = entry._Name;
        LoadStoreData();
    }

    /// <summary>Asks for the store each time; what is young enough is there at once.</summary>
    private void LoadStoreData()
    {
        pState = WidgetState.NOT_INTERACTIVE;
        ShowLoading(true);
        new StoreBundledItemLoader().Load(mStoreInfo!._IDs, OnStoreListLoaded, mStoreInfo, _TimeToForceStoreLoad);
    }

    private void OnStoreListLoaded(List<StoreData>? storeData, object? userData)
    {
        // The player may have gone, or to another store, whose own load ends the waiting.
        if (this == null || !ReferenceEquals(userData, mStoreInfo))
        {
            return;
        }
        ShowLoading(false);
        if (storeData is null)
        {
            ShowDialog(StoreText.GetTextByID("Store Unavailable") ?? "", nameof(ExitStore));
            return;
        }
        mStoreData = storeData;
        foreach (StoreMenuItemData entry in mStoreInfo!._MenuData)
        {
            entry._IsEnabled = storeData.Exists(store => StoreFilter.Filter(store._Items, entry._Filter)?.Exists(_UIStoreCategoryItemsMenu.CanAddInMenu) == true);
        }
        pSelectedCategory = ChooseCategory() ?? pSelectedCategory;
        mStoreFilter = pSelectedCategory?._Filter;
        _EnterCategoryName = "";
        OnStoreLoadedEvent?.Invoke(mStoreInfo, mStoreFilter, pSelectedCategory?._Name);
        UpdateItemsMenu();
        pState = WidgetState.INTERACTIVE;
    }

    /// <summary>The entry that somebody has asked for, also an empty one; else the store's own, or the first that has something to show.</summary>
    private StoreMenuItemData? ChooseCategory()
    {
        StoreInfo store = mStoreInfo!;
        if (_EnterCategoryName.Length > 0)
        {
            return store.GetCategory(_EnterCategoryName) ?? store.GetDefaultCategory();
        }
        StoreMenuItemData? usual = store.GetCategory(store._MobileDefaultCatName.Length > 0 ? store._MobileDefaultCatName : store._DefaultCatName);
        StoreMenuItemData? chosen = usual is { _IsEnabled: true } ? usual : Array.Find(store._MenuData, static entry => entry._IsEnabled) ?? usual;
        if (chosen is null)
        {
            VlxDebug.Log("No Category button exists!!!!!");
        }
        else
        {
            chosen._IsEnabled = true;
        }
        return chosen;
    }

    private void ShowLoading(bool isLoading)
    {
        if (isLoading != mIsLoading)
        {
            mIsLoading = isLoading;
            UICursorManager.ShowExclusiveLoadingGear(isLoading);
        }
    }
}
