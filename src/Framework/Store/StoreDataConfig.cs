namespace Veltrix.Store;

/// <summary>The stores of a store screen, in the order in which they are shown.</summary>
public class StoreDataConfig : DesignAsset
{
    public StoreText _StoreLocaleTexts = new();
    public StoreInfo[] _StoreData = [];

    public StoreInfo? FindStore(string storeName) => Array.Find(_StoreData, store => store._Name == storeName);

    public StoreInfo? FindStore(int storeId) => Array.Find(_StoreData, store => Array.IndexOf(store._IDs, storeId) >= 0);
}

/// <summary>A store as the player sees it: it can sell what several stores of the server have.</summary>
public class StoreInfo
{
    /// <summary>By this name others open it.</summary>
    public string _Name = "";

    /// <summary>What its button says; without a text, its name.</summary>
    public LocaleString _DisplayText = new();

    /// <summary>The entry that is opened first.</summary>
    public string _DefaultCatName = "";

    /// <summary>Goes before <see cref="_DefaultCatName"/> where nobody has asked for an entry.</summary>
    public string _MobileDefaultCatName = "";

    /// <summary>The server's stores.</summary>
    public int[] _IDs = [];

    /// <summary>Said after a purchase.</summary>
    public AudioClip? _CompletedVO;

    public Sprite? _Icon;

    /// <summary>The points by which its items are locked, where an item doesn't say so itself.</summary>
    public int _RankTypeID;

    public LocaleString _RankLockedText = new();
    public StoreMenuItemData[] _MenuData = [];

    /// <summary>Whether it has a button; others are only opened by name.</summary>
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

    /// <summary>How many items it shows at most; -1 for all.</summary>
    public int _MaxItemsLimit = -1;

    public Sprite? _Background;
    public StoreType _StoreType = StoreType.GameStore;
    public StorePreviewCategory _PreviewMode;

    public enum StoreType
    {
        None,

        /// <summary>What it sells costs coins or gems.</summary>
        GameStore,
    }

    /// <summary>Whether there is something to show; the store's screen finds out after each load.</summary>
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
