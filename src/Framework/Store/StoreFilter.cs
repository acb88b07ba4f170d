using System.Linq;

namespace Veltrix.Store;

/// <summary>Selects the items of a store that a menu entry shows.</summary>
public class StoreFilter
{
    /// <summary>Categories, of which an item needs at least one. All items pass if the list is empty or contains 0.</summary>
    public int[] _CategoryIDs = [];

    public int[] _ExcludeCategoryIDs = [];
    public StoreUserOptions _New;
    public StoreUserOptions _Sale;
    public StoreUserOptions _LimitedAvailablity;
    public StoreUserOptions _Popular;

    /// <summary>Whether players of any rank can buy the items.</summary>
    public bool _DisableRankCheck;

    public SortType _SortType;

    public StoreFilter()
    {
    }

    public StoreFilter(int categoryID) => _CategoryIDs = [categoryID];

    /// <summary>Whether items with a property are selected: SHOW selects only those, HIDE only the others, and NONE ignores the property.</summary>
    public enum StoreUserOptions
    {
        NONE,
        SHOW,
        HIDE,
    }

    public enum SortType
    {
        None,
        Popular,
        Sale,
        Limited,
        New,
    }

    /// <summary>Returns the items that pass the filter, in their order, or null if there are none.</summary>
    public static List<ItemData>? Filter(ItemData[]? inItemData, StoreFilter? filter) =>
        inItemData?.Where(item => filter is null || filter.CanFilter(item)).ToList() is { Count: > 0 } passed ? passed : null;

    public bool HasCategory(int inCategoryID) => Array.IndexOf(_CategoryIDs, inCategoryID) >= 0;

    /// <summary>Whether both filters have the same categories and options. Excluded categories and the sort order are not compared.</summary>
    public bool IsSame(StoreFilter? filter) => filter is not null && Utilities.IsSameList(_CategoryIDs, filter._CategoryIDs)
        && (_New, _Sale, _LimitedAvailablity, _Popular) == (filter._New, filter._Sale, filter._LimitedAvailablity, filter._Popular);

    /// <summary>Whether an item passes the filter.</summary>
    public bool CanFilter(ItemData? data) => data is not null
        && (_CategoryIDs.Length == 0 || Array.Exists(_CategoryIDs, id => id == 0 || data.HasCategory(id)))
        && !Array.Exists(_ExcludeCategoryIDs, data.HasCategory)
        && Allows(_New, data.IsNew)
        && (_Sale == StoreUserOptions.NONE || Allows(_Sale, data.IsOnSale()))
        && (_LimitedAvailablity == StoreUserOptions.NONE || Allows(_LimitedAvailablity, data.GetAvailability()?.EndDate is not null))
        && Allows(_Popular, data.pIsPopular);

    private static bool Allows(StoreUserOptions option, bool hasProperty) => option == StoreUserOptions.NONE || option == StoreUserOptions.SHOW == hasProperty;
}
