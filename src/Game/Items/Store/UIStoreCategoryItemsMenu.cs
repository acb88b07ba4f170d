using System.Globalization;
using System.Linq;
using Veltrix.Store;
using Veltrix.Ui;

namespace Brindlemoor.Items;

/// <summary>Menu with the items of a store's category, as one list or in pages.</summary>
public partial class UIStoreCategoryItemsMenu : UIMenu
{
    private const string ANY_GENDER = "U";

    /// <summary>Name of the widget in an item's card that shows the required rank.</summary>
    public string _LockIconWidgetName = "";

    public string _GenderFilter = ANY_GENDER;

    /// <summary>
    /// Order of the groups of special items. All other items come at the position of <see cref="StoreFilter.SortType.None"/>, or last
    /// if the list doesn't contain it.
    /// </summary>
    public StoreFilter.SortType[] _StoreFilterOrder = [];

    /// <summary>Shown if there are no items.</summary>
    public SceneObject? _ItemComingSoonText;

    public event Action<StoreWidgetUserData>? OnItemSelected;

    public StoreMenuItemData? pSelectedCategory { get; private set; }

    protected StoreInfo? mStoreInfo { get; private set; }

    public void OnStoreLoaded(StoreInfo? storeInfo, List<StoreData> storeData, StoreFilter? storeFilter, StoreMenuItemData? selectedCategory)
    {
        mStoreInfo = storeInfo;
        PopulateMenuItems(storeData, storeFilter, selectedCategory);
    }

    public void Refresh(List<StoreData> storeData, StoreFilter? storeFilter) => PopulateMenuItems(storeData, storeFilter, pSelectedCategory);

    public void PopulateMenuItems(List<StoreData> storeData, StoreFilter? storeFilter, StoreMenuItemData? selectedCategory)
    {
        pSelectedCategory = selectedCategory;
        ClearChildren();
        List<ItemDataStoreIDPair> items = GetSortedItems(storeData, storeFilter);
        if (selectedCategory is { _MaxItemsLimit: >= 0 } limited)
        {
            items = [.. items.Take(limited._MaxItemsLimit)];
        }
        if (_ItemComingSoonText != null)
        {
            _ItemComingSoonText.IsActive = items.Count == 0;
        }
        if (_SinglePageStore)
        {
            SetPages(items);
        }
        else
        {
            items.ForEach(item => AddItemToStoreMenu(item._ItemData, item._StoreID));
        }
    }

    /// <summary>Whether the player can have the item and everything in it.</summary>
    public bool CanAddInMenu(ItemData? item) => item is not null && ValidateItemData(item, isBundleItem: false)
        && (item.pBundledItems is null || item.pBundledItems.TrueForAll(bundledItem => ValidateItemData(bundledItem, isBundleItem: true)));

    /// <summary>Removes the widgets. Images that are still loading for them are no longer shown.</summary>
    public override void ClearChildren()
    {
        foreach (UIWidget widget in pChildWidgets)
        {
            if (widget.pData is StoreWidgetUserData data)
            {
                data.pWidget = null;
            }
        }
        base.ClearChildren();
    }

    protected virtual bool ValidateItemData(ItemData item, bool isBundleItem)
    {
        string gender = item.GetAttribute("Gender", ANY_GENDER);
        return !item.IsOutdated()
            && (item.InventoryMax <= 0 || CountOwned(item) < item.InventoryMax)
            && (gender == _GenderFilter || gender == ANY_GENDER || _GenderFilter == ANY_GENDER);
    }

    protected virtual void AddItemToStoreMenu(ItemData item, int storeDataID)
    {
        var data = new StoreItemData(item, storeDataID) { PurchaseStoreType = pSelectedCategory?._StoreType ?? StoreMenuItemData.StoreType.GameStore };
        UIWidget? widget = CreateWidget(data);
        UIWidget? lockIcon = widget == null ? null : widget.FindWidget(_LockIconWidgetName);
        if (lockIcon != null)
        {
            int requirement = 0;
            data.pIsLocked = pSelectedCategory?._Filter._DisableRankCheck != true && data.IsRankLocked(out requirement, mStoreInfo?._RankTypeID ?? 0);
            lockIcon.pVisible = data.pIsLocked;
            SetVisible(widget!.FindWidget("GreyPlate"), data.pIsLocked);
            lockIcon.pText = requirement < 1 ? "" : requirement.ToString(CultureInfo.InvariantCulture);
        }
        data.LoadResource();
    }

    protected virtual UIWidget? CreateWidget(StoreItemData storeItemData)
    {
        UIWidget? widget = AddWidget(storeItemData._ItemData.ItemName);
        if (widget != null)
        {
            if (widget._Text != null)
            {
                widget.pText = storeItemData._ItemData.ItemName;
            }
            if (_Template is UIButton plain && plain != null)
            {
                // The card may have been used for another item, whose image must not remain if the new item has none.
                StoreItemData.ShowPicture(widget, plain.pIconSprite);
            }
            widget.pData = storeItemData;
            storeItemData.pWidget = widget;
        }
        return widget;
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _NextButton || widget == _PrevButton)
        {
            UpdateSinglePageStoreIndex(widget == _NextButton ? 1 : -1);
        }
        else if (widget.pData is StoreWidgetUserData data)
        {
            OnItemSelected?.Invoke(data);
        }
    }

    /// <summary>
    /// Returns how many the player owns. Items for the parent account are counted only there, others in both inventories if these are
    /// separate.
    /// </summary>
    private static int CountOwned(ItemData item)
    {
        ParentData? parent = ParentData.pInstance;
        int owned = CommonInventoryData.pInstance.GetQuantity(item.ItemID);
        int ownedByParent = parent?.pInventory?.GetQuantity(item.ItemID) ?? 0;
        return item.HasAttribute("Parent") ? ownedByParent : parent is { pHasSeparateInventory: true } ? owned + ownedByParent : owned;
    }

    /// <summary>Returns the items group by group, in the order of <see cref="_StoreFilterOrder"/>. Each item is in the first group that fits.</summary>
    private List<ItemDataStoreIDPair> GetSortedItems(List<StoreData> storeData, StoreFilter? filter)
    {
        StoreFilter.SortType[] order = Array.IndexOf(_StoreFilterOrder, StoreFilter.SortType.None) < 0
            ? [.. _StoreFilterOrder, StoreFilter.SortType.None]
            : _StoreFilterOrder;
        var buckets = Array.ConvertAll(order, static _ => new OrderedDictionary<int, ItemDataStoreIDPair>());
        foreach (StoreData store in storeData)
        {
            foreach (ItemData item in filter is null ? [] : StoreFilter.Filter(store._Items, filter) ?? [])
            {
                int bucket = CanAddInMenu(item)
                    ? Array.FindIndex(order, kind => IsOfKind(item, kind) && !buckets[Array.IndexOf(order, kind)].ContainsKey(item.ItemID))
                    : -1;
                if (bucket >= 0)
                {
                    buckets[bucket].Add(item.ItemID, new ItemDataStoreIDPair(item, store._ID));
                }
            }
        }
        StoreFilter.SortType sorting = filter?._SortType ?? StoreFilter.SortType.None;
        int sortedIndex = Array.IndexOf(order, Array.IndexOf(order, sorting) < 0 ? StoreFilter.SortType.None : sorting);
        return [.. buckets.SelectMany((bucket, index) => index == sortedIndex ? Sort(bucket.Values, sorting) : bucket.Values)];
    }

    private static IEnumerable<ItemDataStoreIDPair> Sort(IEnumerable<ItemDataStoreIDPair> items, StoreFilter.SortType sorting) => sorting switch
    {
        StoreFilter.SortType.Popular => items.OrderByDescending(static item => item._ItemData.PopularRank),
        StoreFilter.SortType.Sale => items.OrderByDescending(static item => item._ItemData.SaleFactor),
        _ => items,
    };

    private static bool IsOfKind(ItemData item, StoreFilter.SortType kind) => kind switch
    {
        StoreFilter.SortType.Popular => item.pIsPopular,
        StoreFilter.SortType.Sale => item.IsOnSale(),
        StoreFilter.SortType.Limited => item.GetAvailability()?.EndDate is not null,
        StoreFilter.SortType.New => item.IsNew,
        _ => true,
    };

    private sealed record ItemDataStoreIDPair(ItemData _ItemData, int _StoreID);
}
