using System.Linq;

namespace Veltrix.Store;

/// <summary>A store of the server with its items, as of the last load.</summary>
public class StoreData
{
    private const int NO_CATEGORY = -1;
    private const string NO_CATEGORY_NAME = "No Category";

    /// <summary>Item lists by filter, in the order in which they were added. Not a dictionary, because equal filters can be different objects.</summary>
    private readonly List<(StoreFilter Filter, StoreCategoryData Data)> mCategoryData = [];

    public delegate void OnStoreDataLoaded(StoreData? storeData);

    public int _ID { get; init; }

    public bool _IsLoading { get; internal set; }

    /// <summary>Whether the last request failed to load the store.</summary>
    public bool pHasFailed { get; internal set; }

    public ItemsInStoreData? _Data { get; private set; }

    /// <summary>Null until the store is loaded.</summary>
    public ItemData[]? _Items { get; private set; }

    /// <summary>Time when the load began, in seconds since the game's start.</summary>
    public float _LastLoadedTime { get; init; }

    /// <summary>Called once when the load has ended, also if it failed.</summary>
    public OnStoreDataLoaded? _StoreDataLoadedCallback { get; set; }

    public void SetStoreData(ItemsInStoreData idata)
    {
        _Data = idata;
        _IsLoading = false;
        _Items = idata.Items ?? [];
        foreach (ItemData item in _Items)
        {
            AddToCategories(item);
        }
        SetItemLabels(idata);
    }

    /// <summary>Adds the items to the list of an equal filter, or adds a new list.</summary>
    public void AddCategoryData(StoreFilter? filter, StoreCategoryData? inCategoryData)
    {
        if (filter is null || inCategoryData is null)
        {
            return;
        }
        if (FindCategoryData(filter) is { } existingData)
        {
            existingData.AddData(inCategoryData._Items);
        }
        else
        {
            mCategoryData.Add((filter, inCategoryData));
        }
    }

    public StoreCategoryData? FindCategoryData(StoreFilter? filter) =>
        filter is null ? null : mCategoryData.Find(entry => entry.Filter.IsSame(filter)).Data;

    public StoreCategoryData? FindCategoryData(int cat) => FindCategoryData(new StoreFilter(cat));

    public StoreCategoryData? FindCategoryData(string cat) => mCategoryData.Find(entry => entry.Data._CategoryName == cat).Data;

    public ItemData? FindItem(int itemID) => _Items?.FirstOrDefault(item => item.ItemID == itemID);

    private void AddToCategories(ItemData item)
    {
        ItemData.AddToCache(item);
        IEnumerable<(int, string)> categories = item.Category?.Select(static category => (category.CategoryId, category.CategoryName))
            ?? [(NO_CATEGORY, NO_CATEGORY_NAME)];
        foreach ((int id, string name) in categories)
        {
            StoreCategoryData? list = FindCategoryData(id);
            if (list is null)
            {
                list = new StoreCategoryData { _CategoryName = name };
                mCategoryData.Add((new StoreFilter(id), list));
            }
            list.AddData(item);
        }
    }

    /// <summary>
    /// Sets the new, sale and popularity data of the items. Sales that are not running now are included, because a price checks the
    /// time when it is calculated.
    /// </summary>
    private void SetItemLabels(ItemsInStoreData idata)
    {
        foreach (ItemData item in _Items!)
        {
            item.CheckNewState();
            foreach (ItemsInStoreDataSale sale in idata.SalesAtStore ?? [])
            {
                if (Array.Exists(sale.CategoryIDs ?? [], item.HasCategory) || Array.IndexOf(sale.ItemIDs ?? [], item.ItemID) >= 0)
                {
                    item.AddSale(sale);
                }
            }
            foreach (PopularStoreItem popular in idata.PopularItems ?? [])
            {
                if (popular.ItemID == item.ItemID)
                {
                    item.PopularRank = popular.Rank;
                }
            }
        }
    }
}

/// <summary>A named list of items of a store, such as those of one category.</summary>
public class StoreCategoryData
{
    public string _CategoryName { get; init; } = "";

    public List<ItemData> _Items { get; } = [];

    public void AddData(List<ItemData>? items) => _Items.AddRange(items ?? []);

    public void AddData(ItemData? item)
    {
        if (item is not null)
        {
            _Items.Add(item);
        }
    }
}
