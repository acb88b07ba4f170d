using Veltrix.Store;
using Veltrix.Ui;

namespace Brindlemoor.Items;

/// <summary>Screen for browsing stores, their categories and their items, with a preview of the selected item.</summary>
public partial class UIStore : UI
{
    /// <summary>Name of the store that the next store screen opens.</summary>
    public static string _EnterStoreName = "";

    /// <summary>Name of the category that the next load selects; if it is empty, the store's default one is used.</summary>
    public static string _EnterCategoryName = "";

    /// <summary>Age in seconds at which stores are loaded again instead of being taken from the cache.</summary>
    public float _TimeToForceStoreLoad = 300f;

    public UIWidget? _TxtCoinsTotal;
    public UIWidget? _TxtGemsTotal;
    public StoreDataConfig _StoreDataConfig;
    public UIStoreMainMenu? _UIStoreMainMenu;
    public UIStoreCategoryMenu? _UIStoreCategoryMenu;
    public UIStoreCategoryItemsMenu _UIStoreCategoryItemsMenu;
    public UIStorePreview _UIStorePreview;
    public UIStoreBuyPopUp? _BuyPopup;
    public UIStoreSyncPopUp _SyncPopup;

    private const string DIALOG = "PfUIGenericDB";
    private const int NONE = -1;

    public static event Action<UIStore>? OnStoreOpen;

    public static event Action? OnStoreClosed;

    /// <summary>Raised with the store, the filter and the name of the selected category.</summary>
    public event Action<StoreInfo, StoreFilter?, string?>? OnStoreLoadedEvent;

    /// <summary>Id of the item that was bought last; -1 after another store or category was opened.</summary>
    public int pBoughtItemID { get; private set; } = NONE;

    public StoreMenuItemData? pSelectedCategory { get; private set; }

    public StoreWidgetUserData? pSelectedItem { get; protected set; }

    public PurchaseItemData? pCurrentPurchaseItem { get; protected set; }

    /// <summary>Whether the list of items is refreshed after a purchase.</summary>
    protected bool mRefresh { get; set; } = true;

    protected List<StoreData> mStoreData { get; private set; } = [];

    protected StoreInfo? mStoreInfo { get; private set; }

    protected StoreFilter? mStoreFilter { get; private set; }

    /// <summary>Removes all event subscribers, and clears the store and category for the next screen.</summary>
    public static void Reset()
    {
        _EnterStoreName = _EnterCategoryName = "";
        OnStoreOpen = null;
        OnStoreClosed = null;
    }

    public void LoadStore(string storeName, string categoryName)
    {
        (_EnterStoreName, _EnterCategoryName) = (storeName, categoryName);
        LoadSelectedStore();
    }

    public bool IsCategoryExists(string categoryName) => mStoreInfo?.GetCategory(categoryName) is { _IsEnabled: true };

    public void ShowBuyPopup(bool show, StoreItemData item)
    {
        if (_BuyPopup != null)
        {
            _BuyPopup.pVisible = show;
            if (show)
            {
                _BuyPopup.SetItemData(item, 1);
            }
        }
    }

    /// <summary>Shows the player's coins and gems. <see cref="Money"/> calls it when an amount has changed.</summary>
    public void OnMoneyUpdated()
    {
        ShowTotal(_TxtCoinsTotal, Money.pGameCurrency);
        ShowTotal(_TxtGemsTotal, Money.pCashCurrency);
    }

    /// <summary>Closes the store. Dialogs call this by name.</summary>
    public virtual void ExitStore()
    {
        OnStoreClosed?.Invoke();
        _UIStorePreview.ExitStore();
        ResetStoreData();
        Money.RemoveNotificationObject(Owner);
        Destroy(Owner);
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        if (_UIStoreMainMenu != null)
        {
            _UIStoreMainMenu.OnStoreSelected += OnStoreSelected;
            _UIStoreMainMenu.CreateMenuItems(_StoreDataConfig);
        }
        if (_UIStoreCategoryMenu != null)
        {
            _UIStoreCategoryMenu.OnCategoryChanged += SelectCategory;
        }
        _UIStoreCategoryItemsMenu.OnItemSelected += OnItemSelected;
        _UIStorePreview.OnBuyButtonClicked += OnBuyButtonClicked;
        if (_BuyPopup != null)
        {
            _BuyPopup.Init(this);
        }
        if (!Money.pIsReady)
        {
            EngineLog.Error("MONEY SERVICE NOT INITIALIZED!!!");
        }
        OnMoneyUpdated();
        Money.AddNotificationObject(Owner);
        if (_EnterStoreName.Length > 0)
        {
            LoadSelectedStore();
        }
        _EnterStoreName = "";
        OnStoreOpen?.Invoke(this);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Money.RemoveNotificationObject(Owner);
        ShowLoading(false);
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BackButton)
        {
            RemoveExclusive();
            ExitStore();
        }
    }

    protected virtual void OnItemSelected(StoreWidgetUserData storeWidgetUserData)
    {
        if (storeWidgetUserData != pSelectedItem)
        {
            pSelectedItem = storeWidgetUserData;
            _UIStorePreview.PreviewSelectedItem(storeWidgetUserData, pSelectedCategory);
        }
    }

    protected virtual void ShowDialog(string text, string closeMessage) =>
        GameUtilities.DisplayGenericDB(DIALOG, text, "", Owner, closeMessage);

    protected virtual void ResetStoreData()
    {
        _EnterStoreName = _EnterCategoryName = "";
        pBoughtItemID = NONE;
        mStoreData = [];
        mStoreInfo = null;
        mStoreFilter = null;
        pSelectedItem = null;
        pCurrentPurchaseItem = null;
        pSelectedCategory = null;
    }

    private static void ShowTotal(UIWidget? widget, int number)
    {
        if (widget != null)
        {
            widget.pText = GameUtilities.FormatNumber(number);
        }
    }
}
