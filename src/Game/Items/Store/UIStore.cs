using Veltrix.Store;
using Veltrix.Ui;

namespace Brindlemoor.Items;

/// <summary>A place to browse: stores, their menu entries, the items of one entry, and one item that the player looks at.</summary>
public partial class UIStore : UI
{
    /// <summary>The store that the next screen opens.</summary>
    public static string _EnterStoreName = "";

    /// <summary>The entry that the next load selects; without one, the store's own.</summary>
    public static string _EnterCategoryName = "";

    /// <summary>In seconds: stores that are older are loaded anew.</summary>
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

    /// <summary>Called with the store, the filter and the name of the selected entry.</summary>
    public event Action<StoreInfo, StoreFilter?, string?>? OnStoreLoadedEvent;

    /// <summary>What was bought last; -1 after another store or entry was opened.</summary>
    public int pBoughtItemID { get; private set; } = NONE;

    public StoreMenuItemData? pSelectedCategory { get; private set; }

    public StoreWidgetUserData? pSelectedItem { get; protected set; }

    public PurchaseItemData? pCurrentPurchaseItem { get; protected set; }

    /// <summary>Whether the items are listed anew after a purchase.</summary>
    protected bool mRefresh { get; set; } = true;

    protected List<StoreData> mStoreData { get; private set; } = [];

    protected StoreInfo? mStoreInfo { get; private set; }

    protected StoreFilter? mStoreFilter { get; private set; }

    /// <summary>Nobody is told of stores any more, and the next one opens as usual.</summary>
    public static void Forget()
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

    /// <summary>The wallet's message.</summary>
    public void OnMoneyUpdated()
    {
        ShowTotal(_TxtCoinsTotal, Money.pGameCurrency);
        ShowTotal(_TxtGemsTotal, Money.pCashCurrency);
    }

    /// <summary>Ends the visit; dialogs call it, too.</summary>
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
