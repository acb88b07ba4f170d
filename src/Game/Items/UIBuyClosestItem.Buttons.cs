/*
 * Handles the pop-up's clicks and decides whether it closes, changes its offer or steps aside.
 * Buying goes through _SyncPopup, whose closing event ends this pop-up. If no open store can show
 * the packs, the pop-up hides, loads a small store and waits; OnStoreClosed then either finishes
 * or brings it back.
 */
using Veltrix.Store;
using Veltrix.Ui;

namespace Brindlemoor.Items;

// The buttons: buying the offered pack, opening a store, and playing for gems.
public partial class UIBuyClosestItem
{
    private const string SMALL_STORE = "litestore";

    /// <summary>Called when a store closes: closes the pop-up if the player can now afford the item, otherwise shows it again.</summary>
    public void OnStoreClosed()
    {
        // A visible pop-up was not hidden by ShowPacks, so the closing store does not concern it.
        if (pVisible || mWantedPurchase is null)
        {
            return;
        }
        if (mWantedPurchase.HasEnoughCurrency(out _))
        {
            Destroy();
            return;
        }
        SetExclusive();
        // Recalculates the gap from the new balance. With a cost of 500 and 300 coins now owned,
        // it asks for 200.
        SetUpPurchaseItem(mWantedPurchase._ItemData, mWantedPurchase._Quantity, mWantedPurchase._StoreID);
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        // pData is null while no pack is offered, so a click then buys nothing.
        if (widget == _BuyButton && _BuyButton.pData is StoreItemData offer)
        {
            BuyPack(new PurchaseItemData(offer._ItemData, offer._StoreID, 1));
        }
        else if (widget == _ViewShopBtn)
        {
            ShowPacks();
        }
        else if (widget == _CloseButton)
        {
            Destroy();
        }
        else if (widget == _PlayButton)
        {
            Destroy();
            StateManager.pInstance!.SetState(HubState.WORLD_MAP);
        }
    }

    protected virtual void OnPurchaseDone(List<CommonInventoryResponseItem> commonInventoryResponseItems) => _SyncPopup.OnPurchaseDone -= OnPurchaseDone;

    protected virtual void OnPopUpSyncUIClosed(bool success, List<CommonInventoryResponseItem> responseItems)
    {
        // Removed here as well, in case the sync pop-up closes without having reported a purchase;
        // removing an absent handler does nothing.
        _SyncPopup.OnPurchaseDone -= OnPurchaseDone;
        _SyncPopup.OnPopUpSyncUIClosed -= OnPopUpSyncUIClosed;
        Destroy();
    }

    private void BuyPack(PurchaseItemData purchase)
    {
        if (!purchase.HasEnoughCurrency(out _))
        {
            ShowByItemData(purchase._ItemData, 1, purchase._StoreID);
            return;
        }
        _SyncPopup.OnPurchaseDone += OnPurchaseDone;
        _SyncPopup.OnPopUpSyncUIClosed += OnPopUpSyncUIClosed;
        _SyncPopup.PurchaseItem(purchase);
    }

    /// <summary>Shows the coin packs in the open store, or opens a small store above the current screens if none is open.</summary>
    private void ShowPacks()
    {
        if (UIStoreBrm.ShowCoinPacks())
        {
            Destroy();
            return;
        }
        RemoveExclusive();
        pVisible = false;
        // Subscribed before Load, so that a result raised during the call is not missed.
        StoreLoader.OnStoreLoaded += OnSmallStoreLoaded;
        StoreLoader.Load(SMALL_STORE, UIStoreBrm.COIN_STORE, UIStoreBrm.COIN_CATEGORY, UILoadOptions.CURRENT_SCENE);
    }

    private void OnSmallStoreLoaded(ResourceLoadEvent loadEvent, UIStore? store)
    {
        StoreLoader.OnStoreLoaded -= OnSmallStoreLoaded;
        if (this == null)
        {
            return;
        }
        if (store == null)
        {
            OnStoreClosed();
        }
        else
        {
            store.SetExclusive();
        }
    }
}
