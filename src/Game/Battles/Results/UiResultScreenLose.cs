/*
 * Runs the defeat screen from the moment it becomes visible until the player gives up or the
 * battle goes on. SetRewardsAndReviveID must come before the screen is shown, because
 * OnVisibleChanged does nothing while the revival's item ID is zero. Showing the screen loads that
 * item, and ItemLoaded then reveals the revive button with its price. A click leads through Buy to
 * the server and back to OnPurchaseComplete, which starts Revive on success. A revival already in
 * the inventory skips the purchase and counts as paid.
 */
using System.Globalization;
using Brindlemoor.Battles;
using Brindlemoor.Creatures;
using Brindlemoor.Items;
using Veltrix.Sounds;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>The result screen after a defeat. It offers to revive the party for gems.</summary>
public class UiResultScreenLose : UI
{
    /// <summary>Seconds to wait until the bought revival appears in the inventory.</summary>
    private const float REVIVAL_TIMEOUT_SECONDS = 5f;

    /// <summary>
    /// Pause between two attempts to load the revival's item; the number of attempts has no limit.
    /// </summary>
    private const float SECONDS_BETWEEN_RETRIES = 5f;

    /// <summary>How long the buttons are disabled at first. They appear where the player has tapped to go on, and a second tap must not press one.</summary>
    private const float READING_SECONDS = 1f;

    public UIWidget _GemsCollected;
    public UIWidget _CoinsCollected;
    public UIButton _GiveUpBtn;
    public UIButton _ReviveBtn;

    /// <summary>Label with the text of the revive button, in which the price replaces "{0}".</summary>
    public UIWidget _ReviveGemsText;
    public UIWidget _CurrentGems;

    /// <summary>Widget that shows the defeated leader.</summary>
    public UIWidget? _Hero;
    public LocaleString _PurchaseFailedText = new("That didn't work. Nothing was paid.");
    public LocaleString _UnansweredText = new("No answer came. Shall we ask again? You won't pay twice.");
    public AudioClip? _LoseFX;

    /// <summary>
    /// Zero until SetRewardsAndReviveID has run.
    /// </summary>
    private int mReviveItemID;

    /// <summary>Identifies this defeat, so that its revival is paid only once even if the purchase is repeated.</summary>
    private string mDefeatID = "";
    private ItemData? mReviveItemData;
    private string? mPriceFormat;
    private UIBuyClosestItem? mUiBuyClosestItem;

    /// <summary>Whether a revival is in the inventory already, for example because its purchase was paid but got no response.</summary>
    private bool pIsPaid => CommonInventoryData.pInstance.GetQuantity(mReviveItemID) > 0;

    /// <summary>
    /// The defeat ID is taken here and not in Buy, so that each repeated purchase for this defeat
    /// carries the same ID. The gem counter is hidden when there are no gems, while coins are shown
    /// even at zero.
    /// </summary>
    public void SetRewardsAndReviveID(int coins, int gems, int reviveID)
    {
        _GemsCollected.pText = GameUtilities.FormatNumber(gems);
        _GemsCollected.Owner.IsActive = gems > 0;
        _CoinsCollected.pText = GameUtilities.FormatNumber(coins);
        mReviveItemID = reviveID;
        mDefeatID = ServerTime.pCurrentTime.Ticks.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>
    /// Without an item there is no price, so the revive button stays hidden and the load is
    /// repeated through RetryItemLoad until an item arrives. Giving up remains possible meanwhile.
    /// </summary>
    public void ItemLoaded(int itemID, ItemData? item, object? userData)
    {
        // The load can end after the screen has been destroyed, and then no widget may be touched.
        if (this == null)
        {
            return;
        }
        if (item is null)
        {
            StartRoutine(RetryItemLoad());
            return;
        }
        mReviveItemData = item;
        ShowPrice(item);
        _ReviveBtn.pVisible = true;
        _ReviveGemsText.pVisible = true;
        StartRoutine(EnableLater(_ReviveBtn));
    }

    /// <summary>
    /// Tells three outcomes apart: success revives, a missing response leaves open whether the gems
    /// were taken, and any other response is a refusal.
    /// </summary>
    public void OnPurchaseComplete(CommonInventoryResponse? response)
    {
        // Comes before the check for a destroyed screen, because the loading gear would otherwise
        // stay on after the screen is gone.
        UICursorManager.ShowExclusiveLoadingGear(false);
        if (this == null)
        {
            return;
        }
        if (response is { Success: true })
        {
            StartRoutine(Revive());
        }
        else if (response is null)
        {
            // Agreeing calls Buy again with the same defeat ID; declining makes the revive button
            // usable again, which Buy had disabled.
            RetryDialog.Ask(() => Buy(mReviveItemData!), () => _ReviveBtn.pState = WidgetState.INTERACTIVE, _UnansweredText);
        }
        else
        {
            Money.UpdateMoneyFromServer();
            GameUtilities.DisplayGenericDB("PfUIGenericDB", _PurchaseFailedText.GetLocalizedString(), "", Owner, okMessage: null, closeMessage: "OnClose");
        }
    }

    public void OnUIBuyClosestItemClosed()
    {
        if (mUiBuyClosestItem != null)
        {
            mUiBuyClosestItem.OnPopupClosed -= OnUIBuyClosestItemClosed;
            mUiBuyClosestItem = null;
        }
        // The player may have bought gems in the popup, so the balance and the price are shown
        // anew.
        if (this != null)
        {
            OnMoneyUpdated();
        }
    }

    /// <summary>Called by name when the player's money changes.</summary>
    public void OnMoneyUpdated()
    {
        _CurrentGems.pText = GameUtilities.FormatNumber(Money.pCashCurrency);
        // Until the item is loaded, just the balance can be refreshed.
        if (mReviveItemData is { } item)
        {
            ShowPrice(item);
        }
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        Money.AddNotificationObject(Owner);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Money.RemoveNotificationObject(Owner);
    }

    protected override void OnVisibleChanged(bool newVisible)
    {
        base.OnVisibleChanged(newVisible);
        if (!newVisible || mReviveItemID == 0)
        {
            return;
        }
        if (_Hero != null)
        {
            UIWumbleDisplay.Load(static (display, _) => display.ShowDead(true), _Hero, UiResultScreen.pHero, showNonParts: false);
        }
        SoundChannel.Play(_LoseFX, "Music_Pool", inForce: true);
        // Give-up becomes usable after the reading time, but revive waits for ItemLoaded, which
        // starts its own delay once the button is visible.
        _GiveUpBtn.pState = _ReviveBtn.pState = WidgetState.DISABLED;
        StartRoutine(EnableLater(_GiveUpBtn));
        _ReviveBtn.pVisible = false;
        _ReviveGemsText.pVisible = false;
        OnMoneyUpdated();
        ItemData.Load(mReviveItemID, ItemLoaded);
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _GiveUpBtn)
        {
            // Keeps a second tap from changing the hub's state again.
            _GiveUpBtn.pState = WidgetState.DISABLED;
            StateManager.pInstance!.SetState(((UiResultScreen)pParentUI!).ForceLoadHub() ? HubState.MAIN : HubState.LEVEL_SELECTION);
        }
        else if (widget == _ReviveBtn && mReviveItemData is { } item)
        {
            Buy(item);
        }
    }

    private void ShowPrice(ItemData item)
    {
        // The format is read on the first call and then kept. With "Revive: {0}" and a cost of 30,
        // the label reads "Revive: 30", or "Revive: 0" if a revival is in the inventory already.
        mPriceFormat ??= _ReviveBtn.pText;
        int price = pIsPaid ? 0 : item.GetFinalCost();
        _ReviveGemsText.pText = mPriceFormat.Replace("{0}", price.ToString(CultureInfo.InvariantCulture), StringComparison.Ordinal);
    }

    private static IEnumerator EnableLater(UIButton button)
    {
        // Unscaled time keeps this delay the same when the game's time is slowed or paused.
        yield return Wait.UnscaledSeconds(READING_SECONDS);
        button.pState = WidgetState.INTERACTIVE;
    }

    private IEnumerator RetryItemLoad()
    {
        yield return Wait.Seconds(SECONDS_BETWEEN_RETRIES);
        ItemData.Load(mReviveItemID, ItemLoaded);
    }

    private void Buy(ItemData item)
    {
        if (pIsPaid)
        {
            StartRoutine(Revive());
        }
        else if (Money.pCashCurrency >= item.GetFinalCost() || CommonInventoryData.HasBegunPurchase(mReviveItemID, mDefeatID))
        {
            UICursorManager.ShowExclusiveLoadingGear(true);
            _ReviveBtn.pState = WidgetState.DISABLED;
            // DoPurchase isn't told the item, so it has to be added beforehand.
            CommonInventoryData.pInstance.AddPurchaseItem(mReviveItemID, 1);
            CommonInventoryData.pInstance.DoPurchase(item.GetPurchaseType(), ItemManager.GENERAL_STORE_ID, OnPurchaseComplete, mDefeatID);
        }
        else
        {
            // Too few gems: the popup takes over, and its closing leads to
            // OnUIBuyClosestItemClosed, which unsubscribes again.
            mUiBuyClosestItem = UIBuyClosestItem.ShowByItemData(item, 1, ItemManager.GENERAL_STORE_ID);
            if (mUiBuyClosestItem != null)
            {
                mUiBuyClosestItem.OnPopupClosed += OnUIBuyClosestItemClosed;
            }
        }
    }

    /// <summary>Uses up the bought revival and continues the battle.</summary>
    private IEnumerator Revive()
    {
        // Both buttons are off during the wait, so the player can neither leave nor start a second
        // purchase.
        _ReviveBtn.pState = _GiveUpBtn.pState = WidgetState.DISABLED;
        // The purchase can succeed before the inventory shows the item, so this checks once per
        // frame until it appears or the timeout is reached.
        for (float waited = 0f; !pIsPaid && waited < REVIVAL_TIMEOUT_SECONDS; waited += Runtime.Current.Time.UnscaledDelta)
        {
            yield return null;
        }
        // Checked again because the loop also ends on timeout. In that case nothing is removed,
        // and the battle still continues.
        if (pIsPaid)
        {
            CommonInventoryData.pInstance.RemoveItem(mReviveItemID, updateServer: true);
        }
        BattleManager.pInstance!.ReviveBattle();
    }
}
