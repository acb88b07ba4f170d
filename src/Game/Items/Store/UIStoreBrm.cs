using Veltrix.Store;

namespace Brindlemoor.Items;

/// <summary>The hub's store.</summary>
public partial class UIStoreBrm : UIStore
{
    /// <summary>Menu for summons, whose cards are larger than others.</summary>
    public UIStoreCategoryItemsMenuBrm? _UIStoreSummonsItemsMenu;

    public const string COIN_STORE = "IAP";
    public const string COIN_CATEGORY = "Coins";

    private const string SUMMONS = "Summons";

    private UIStoreCategoryItemsMenu pMenu => pIsSummons ? _UIStoreSummonsItemsMenu! : _UIStoreCategoryItemsMenu;

    private bool pIsSummons => mStoreInfo?._Name == SUMMONS && _UIStoreSummonsItemsMenu != null;

    /// <summary>Returns the open store, or null if none is open.</summary>
    public static UIStoreBrm? Find() => Finder.OfType<UIStoreBrm>();

    /// <summary>Shows the coin packs in the open store. Returns false if no store is open.</summary>
    public static bool ShowCoinPacks()
    {
        UIStoreBrm? store = Find();
        if (store == null)
        {
            return false;
        }
        store.LoadStore(COIN_STORE, COIN_CATEGORY);
        return true;
    }

    public override void ExitStore()
    {
        base.ExitStore();
        StateManager.pInstance!.SetState(HubState.MAIN);
    }

    /// <summary>Closes the store when the player goes to another state of the hub.</summary>
    public void LeaveStore() => base.ExitStore();

    protected override void OnInitialize()
    {
        base.OnInitialize();
        OnStoreLoadedEvent += OnLoaded;
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        if (_UIStoreSummonsItemsMenu != null)
        {
            _UIStoreSummonsItemsMenu.OnItemSelected += OnItemSelected;
        }
    }

    protected override void UpdateItemsMenu()
    {
        mRefresh = !pIsSummons;
        _UIStoreCategoryItemsMenu.Owner.IsActive = !pIsSummons;
        if (_UIStoreSummonsItemsMenu != null)
        {
            _UIStoreSummonsItemsMenu.Owner.IsActive = pIsSummons;
            _UIStoreSummonsItemsMenu.UpdateTemplateItem(pIsSummons ? pSelectedCategory : null);
        }
        pMenu.OnStoreLoaded(mStoreInfo, mStoreData, mStoreFilter, pSelectedCategory);
        _UIStorePreview.OnStoreSelected(mStoreInfo, pSelectedCategory);
        GuideToPotion();
    }

    /// <summary>Opens the preview even if the item is already selected, because the preview closes itself.</summary>
    protected override void OnItemSelected(StoreWidgetUserData storeWidgetUserData)
    {
        pSelectedItem = storeWidgetUserData;
        _UIStorePreview.PreviewSelectedItem(storeWidgetUserData, pSelectedCategory);
        GuideToBuyButton(storeWidgetUserData);
    }

    protected override void OnTooExpensive(PurchaseItemData purchase, string? message)
    {
        pCurrentPurchaseItem = null;
        UIBuyClosestItem.ShowByItemData(purchase._ItemData, purchase._Quantity, purchase._StoreID);
    }

    private void OnLoaded(StoreInfo storeInfo, StoreFilter? filter, string? category)
    {
        if (_UIStoreMainMenu != null)
        {
            _UIStoreMainMenu.MarkStore(storeInfo);
            _UIStoreMainMenu.pVisible = true;
        }
        if (_UIStoreCategoryMenu != null)
        {
            _UIStoreCategoryMenu.CreateMenuItems(storeInfo, category);
            _UIStoreCategoryMenu.pVisible = true;
        }
        if (pMenu.pScrollRect != null)
        {
            pMenu.pScrollRect.VerticalPosition = 1f;
        }
        pMenu.pVisible = true;
    }
}
