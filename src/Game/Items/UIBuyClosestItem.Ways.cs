/*
 * Leads from a shortage to a pack purchase, a store or the world map, and resumes afterwards.
 * SetExclusive and RemoveExclusive are paired around the time spent in a small store, and pVisible
 * tells OnStoreClosed whether the pop-up was waiting for it. Handlers on _SyncPopup and
 * StoreLoader are added per attempt and removed when the result arrives.
 */
using Veltrix.Store;
using Veltrix.Ui;

namespace Brindlemoor.Items;

// The ways to more money.
public partial class UIBuyClosestItem
{
    private const string SMALL_STORE = "litestore";

    /// <summary>The store that was opened from here has closed. Who has found enough there can go on.</summary>
    public void OnStoreClosed()
    {
        if (pVisible || mWanted is null)
        {
            return;
        }
        if (mWanted.HasEnoughCurrency(out _))
        {
            // Destroy also invokes OnPopupClosed, which lets the opener continue.
            Destroy();
            return;
        }
        SetExclusive();
        SetUpPurchaseItem(mWanted._ItemData, mWanted._Quantity, mWanted._StoreID);
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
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
        _SyncPopup.OnPurchaseDone -= OnPurchaseDone;
        _SyncPopup.OnPopUpSyncUIClosed -= OnPopUpSyncUIClosed;
        Destroy();
    }

    private void BuyPack(PurchaseItemData purchase)
    {
        if (!purchase.HasEnoughCurrency(out _))
        {
            // Reuses the open pop-up for the pack itself: a pack for 50 gems with 20 owned turns
            // it into a request for 30 gems.
            ShowByItemData(purchase._ItemData, 1, purchase._StoreID);
            return;
        }
        _SyncPopup.OnPurchaseDone += OnPurchaseDone;
        _SyncPopup.OnPopUpSyncUIClosed += OnPopUpSyncUIClosed;
        _SyncPopup.PurchaseItem(purchase);
    }

    /// <summary>In the hub's store the packs are one entry away; elsewhere a small store opens above everything.</summary>
    private void ShowPacks()
    {
        if (UIStoreBrm.ShowCoinPacks())
        {
            Destroy();
            return;
        }
        RemoveExclusive();
        // OnStoreClosed ignores a visible pop-up, so it must be hidden for the return to work.
        pVisible = false;
        StoreLoader.OnStoreLoaded += OnSmallStoreLoaded;
        StoreLoader.Load(SMALL_STORE, UIStoreBrm.COIN_STORE, UIStoreBrm.COIN_CATEGORY, UILoadOptions.CURRENT_SCENE);
    }

    private void OnSmallStoreLoaded(ResourceLoadEvent loadEvent, UIStore? store)
    {
        // The event is static and serves every store load, so the handler goes first, even if the
        // pop-up was destroyed meanwhile.
        StoreLoader.OnStoreLoaded -= OnSmallStoreLoaded;
        if (this == null)
        {
            return;
        }
        if (store == null)
        {
            // A failed load counts as a closed store, which brings the hidden pop-up back.
            OnStoreClosed();
        }
        else
        {
            store.SetExclusive();
        }
    }
}
