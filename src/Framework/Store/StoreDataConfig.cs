namespace Veltrix.Store;

/// <summary>The stores of a store screen, in the order in which they are shown.</summary>
public class StoreDataConfig : DesignAsset
{
    public StoreText _StoreLocaleTexts = new();
    public StoreInfo[] _StoreData = [];

    public StoreInfo? FindStore(string storeName) => Array.Find(_StoreData, store => store._Name == storeName);

    public StoreInfo? FindStore(int storeId) => Array.Find(_StoreData, store => Array.IndexOf(store._IDs, storeId) >= 0);
}

/// <summary>A store as the player sees it; it can combine several stores of the server.</summary>
public class StoreInfo
{
    /// <summary>Name by which other code opens the store.</summary>
    public string _Name = "";

    /// <summary>Text on the store's button; if it is empty, the name is shown.</summary>
    public LocaleString _DisplayText = new();

    /// <summary>Name of the menu entry that is opened first.</summary>
    public string _DefaultCatName = "";

    /// <summary>Used instead of <see cref="_DefaultCatName"/> unless it is empty.</summary>
    public string _MobileDefaultCatName = "";

    /// <summary>IDs of the server's stores that are combined here.</summary>
    public int[] _IDs = [];

    /// <summary>Voice-over that is played after a purchase.</summary>
    public AudioClip? _CompletedVO;

    public Sprite? _Icon;

    /// <summary>Type of the points that unlock an item, if the item names none itself.</summary>
    public int _RankTypeID;

    public LocaleString _RankLockedText = new();
    public StoreMenuItemData[] _MenuData = [];

    /// <summary>Whether the store has a button; without one it can only be opened by name.</summary>
    public bool _Show = true;

    public StoreMenuItemData? GetCategory(string? name) => string.IsNullOrEmpty(name) ? null : Array.Find(_MenuData, entry => entry._Name == name);

    public StoreMenuItemData? GetDefaultCategory() => GetCategory(_DefaultCatName);

    public StoreFilter? GetDefaultFilter() => GetDefaultCategory()?._Filter;
}

/// <summary>An entry of a store's menu.</summary>
public class StoreMenuItemData
{
    public string _Name = "";
    public LocaleString _DisplayText = new();
    public StoreFilter _Filter = new();

    /// <summary>Maximum number of items shown; -1 for all.</summary>
    public int _MaxItemsLimit = -1;

    public Sprite? _Background;
    public StoreType _StoreType = StoreType.GameStore;
    public StorePreviewCategory _PreviewMode;

    public enum StoreType
    {
        None,

        /// <summary>The items cost coins or gems.</summary>
        GameStore,
    }

    /// <summary>Whether there are items to show; updated by the store's screen after each load.</summary>
    [RunTime]
    public bool _IsEnabled;
}

/// <summary>How an item is shown before it is bought.</summary>
public enum StorePreviewCategory
{
    None,
    Normal3D,
    Avatar,
    RaisedPet,
}
