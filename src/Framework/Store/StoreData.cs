using System.Linq;

namespace Veltrix.Store;

/// <summary>One store of the server, as it was loaded last.</summary>
public class StoreData
{
    private const int NO_CATEGORY = -1;
    private const string NO_CATEGORY_NAME = "No Category";

    /// <summary>The lists by filter, in the order in which they were made. Equal filters can be different objects.</summary>
    private readonly List<(StoreFilter Filter, StoreCategoryData Data)> mCategoryData = [];

    public delegate void OnStoreDataLoaded(StoreData? storeData);

    public int _ID { get; init; }

    public bool _IsLoading { get; internal set; }

    /// <summary>The last request for it came back without it.</summary>
    public bool pHasFailed { get; internal set; }

    public ItemsInStoreData? _Data { get; private set; }

    /// <summary>None while it is loaded for the first time.</summary>
    public ItemData[]? _Items { get; private set; }

    /// <summary>When the load began, in seconds since the game's start.</summary>
    public float _LastLoadedTime { get; init; }

    /// <summary>Called once when the load has ended.</summary>
    public OnStoreDataLoaded? _StoreDataLoadedCallback { get; set; }

    public void SetStoreData(ItemsInStoreData idata)
    {
        _Data = idata;
        _IsLoading = false;
        _Items = idata.Items ?? [];
        foreach (ItemData item in _Items)
        {
            File(item);
        }
        Mark(idata);
    }

    /// <summary>Adds to the list of an equal filter, or makes a new one.</summary>
    public void AddCategoryData(StoreFilter? filter, StoreCategoryData? inCategoryData)
    {
        if (filter is null || inCategoryData is null)
        {
            return;
        }
        if (FindCategoryData(filter) is { } known)
        {
            known.AddData(inCategoryData._Items);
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

    private void File(ItemData item)
    {
        ItemData.AddToCache(item);
        foreach ((int id, string name) in item.Category?.Select(static category => (category.CategoryId, category.CategoryName)) ?? [(NO_CATEGORY, NO_CATEGORY_NAME)])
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

    /// <summary>Tells the items what is special about them. Sales of other times are among them: a price asks the clock.</summary>
    private void Mark(ItemsInStoreData idata)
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

/// <summary>The items of a store that belong together.</summary>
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
