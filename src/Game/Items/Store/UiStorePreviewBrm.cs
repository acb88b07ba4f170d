/*
 * Fills the store's preview panel for the selected item and keeps its buy button current.
 * PreviewSelectedItem does the main work: it tries the item on the creature or falls back to a
 * picture, fills in the texts, and for game store items shows the price and, for skip tickets,
 * starts watching the cooldown. From then on OnFrame redraws a changed price and OnCooldown
 * switches the button, until OnVisibleChanged drops the timer. OnFrame and PurchaseSuccessful read
 * the item from mSelectedItemData and skip their own work while it is null.
 */
using System.Linq;
using Veltrix.Store;
using Veltrix.Ui;
using TimerManager = Brindlemoor.GameFlow.TimerManager;

namespace Brindlemoor.Items;

/// <summary>Shows the item that the player has selected in the store, and sells it.</summary>
public partial class UiStorePreviewBrm : UIStorePreview
{
    public UIWidget? _ItemNameWidget;
    public UIWidget? _CashCurrencyIcon;
    public UIWidget? _GameCurrencyIcon;
    public UIWidget? _DescriptionWidget;

    /// <summary>Lists the contents of a pack.</summary>
    public UIWidget? _ContentsWidget;

    public UI? _LoadingGear;

    /// <summary>Shows the time until skip tickets can be bought again.</summary>
    public UIWidget? _CooldownWidget;

    public int _SkipTicketCategoryID = 670;
    public int _PaintBrushCategoryID = 622;
    public int _BackgroundCategoryID = 587;

    /// <summary>
    /// Kept so that OnVisibleChanged can remove the timer; null after that.
    /// </summary>
    private TimerManager.TimerUtility? mTimerUtility;
    /// <summary>
    /// The price last written on the button. OnFrame compares against it, so the text is formatted
    /// again only after a change.
    /// </summary>
    private int mPrice;

    /// <summary>
    /// A paint brush counts as Avatar even if its part type is empty, so it is tried on the
    /// creature too.
    /// </summary>
    public override StorePreviewCategory GetPreviewCategory(ItemData item) =>
        AvatarData.GetItemPartType(item).Length > 0 || item.HasCategory(_PaintBrushCategoryID) ? StorePreviewCategory.Avatar : StorePreviewCategory.Normal3D;

    public override void PreviewSelectedItem(StoreWidgetUserData? selectedItem, StoreMenuItemData? selectedCategory)
    {
        // A selection of another type also becomes null here. The panel then keeps its old
        // contents.
        mSelectedItemData = selectedItem as StoreItemData;
        if (mSelectedItemData is null)
        {
            return;
        }
        ItemData item = mSelectedItemData._ItemData;
        // Must come before the cooldown is watched below, because OnVisibleChanged removes the
        // timer and hides its widget.
        pVisible = true;
        ShowGear(false);
        SetVisible(_2DViewer, visible: false);
        mCurPreviewCategory = GetPreviewCategory(item);
        ResetPreviewUI(visible: true, mCurPreviewCategory);
        // Passing null hides the creature and returns false, so other items get a picture. An
        // Avatar item gets one too if no creature is shown.
        if (!TryOn(mCurPreviewCategory == StorePreviewCategory.Avatar ? item : null))
        {
            ShowPicture(item);
        }
        SetText(_ItemNameWidget, item.ItemName);
        SetText(_DescriptionWidget, item.Description);
        SetText(_ContentsWidget, DescribeContents(item));
        SetVisible(_BtnBuy, visible: true);
        // Undoes the DISABLED state that OnCooldown may have left behind for a skip ticket
        // selected earlier.
        _BtnBuy!.pState = WidgetState.INTERACTIVE;
        // A locked item's button stays clickable: a click tells the player which level is needed.
        _BtnBuy.Get<Selectable>()!.LooksDisabled = mSelectedItemData.pIsLocked;
        bool isGameStore = mSelectedItemData.PurchaseStoreType == StoreMenuItemData.StoreType.GameStore;
        bool isGems = item.GetPurchaseType() == ItemPurchaseType.CashCurrency;
        SetVisible(_CashCurrencyIcon, isGameStore && isGems);
        SetVisible(_GameCurrencyIcon, isGameStore && !isGems);
        if (isGameStore)
        {
            ShowPrice(item.GetFinalCost());
            if (item.HasCategory(_SkipTicketCategoryID))
            {
                mTimerUtility = SkipTicketCooldown.Watch(OnCooldown);
            }
        }
    }

    public override void PurchaseSuccessful(List<CommonInventoryResponseItem> responseItems)
    {
        base.PurchaseSuccessful(responseItems);
        if (mSelectedItemData?._ItemData.HasCategory(_SkipTicketCategoryID) == true)
        {
            SkipTicketCooldown.Begin();
        }
    }

    /// <summary>Updates the price on the button, because a sale may end while the player decides.</summary>
    protected override void OnFrame()
    {
        base.OnFrame();
        if (pVisible
            && mSelectedItemData is { PurchaseStoreType: StoreMenuItemData.StoreType.GameStore, _ItemData: var item }
            && item.GetFinalCost() is var price
            && price != mPrice)
        {
            // The price pattern above matches any value and only names it; the comparison decides.
            // If mPrice is 80 and the cost becomes 100, the button is rewritten once, and then
            // both are equal again.
            ShowPrice(price);
        }
    }

    protected override void OnVisibleChanged(bool newVisible)
    {
        base.OnVisibleChanged(newVisible);
        if (mTimerUtility is not null && TimerManager.pInstance != null)
        {
            TimerManager.pInstance.RemoveTimer(mTimerUtility);
        }
        // Cleared even if the timer manager is already gone, so the old timer is not removed again
        // later.
        mTimerUtility = null;
        SetVisible(_CooldownWidget, visible: false);
        if (newVisible)
        {
            SetExclusive();
        }
        else
        {
            RemoveExclusive();
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BackButton)
        {
            pVisible = false;
        }
    }

    /// <summary>Shows the player's creature wearing the item, or hides the creature if the item is null. Returns false if no creature is shown.</summary>
    private partial bool TryOn(ItemData? item);

    private static string DescribeContents(ItemData item)
    {
        // A quantity of 3 gives "3 x Name", while 1 or less gives just the name. An item without
        // bundled items gives an empty text.
        IEnumerable<string> contents = (item.pBundledItems ?? [])
            .Select(part => item.GetRelationshipItemQuantity(part.ItemID) is > 1 and var count ? $"{count} x {part.ItemName}" : part.ItemName);
        return string.Join(", ", contents);
    }

    private void ShowPrice(int price)
    {
        mPrice = price;
        _BtnBuy!.pText = GameUtilities.FormatNumber(price);
    }

    private void ShowPicture(ItemData item)
    {
        // Only a background whose asset name contains a slash is loaded from that name, behind the
        // loading gear. Any other item uses the picture of the selected store entry, so
        // mSelectedItemData must be set before this is called.
        bool isBackground = item.HasCategory(_BackgroundCategoryID) && item.AssetName.Contains('/', StringComparison.Ordinal);
        SetVisible(_ChosenIcon, !isBackground);
        if (isBackground)
        {
            ShowGear(true);
            ItemManager.CreateBundleItemData(item.AssetName, _ChosenIcon, showLoadingItem: true);
        }
        else
        {
            StoreItemData.ShowPicture(_ChosenIcon, mSelectedItemData!.pPicture);
        }
    }

    private void ShowGear(bool show)
    {
        if (_LoadingGear != null)
        {
            _LoadingGear.pVisible = show;
        }
    }

    /// <summary>
    /// Drives the widget and the button from the same test: at 90 seconds the time shows and buying
    /// is disabled, at 0 the time disappears and buying is possible again.
    /// </summary>
    private void OnCooldown(double secondsLeft)
    {
        SetVisible(_CooldownWidget, secondsLeft > 0);
        SetText(_CooldownWidget, GameUtilities.GetTimerString(secondsLeft, true, true, true));
        _BtnBuy!.pState = secondsLeft > 0 ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
    }
}
