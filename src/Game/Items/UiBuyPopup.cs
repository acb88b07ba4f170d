using Veltrix.Ui;

namespace Brindlemoor.Items;

/// <summary>Offers one item for the game's own coins.</summary>
public class UiBuyPopup : UIPopup
{
    private const string TEMPLATE = "PfUiBuyPopup";

    public UIButton _BuyWidget;
    public UIWidget _TxtOffer;
    public UIWidget _TxtTime;

    private int mItemId;
    private int mQuantity;
    private Action<bool, List<CommonInventoryResponseItem>>? mOnPurchased;

    public static UiBuyPopup? Show(int itemId, int quantity, int storeId, string text, Action<bool, List<CommonInventoryResponseItem>> onPurchased)
    {
        if (ResourceManager.LoadAssetFromResources(TEMPLATE, typeof(SceneObject)) is not SceneObject template)
        {
            return null;
        }
        UiBuyPopup popup = Instantiate(template).Get<UiBuyPopup>()!;
        popup.mItemId = itemId;
        popup.mQuantity = quantity;
        popup.mOnPurchased = onPurchased;
        popup._TxtOffer.pText = text;
        popup._TxtTime.pText = "";
        popup.SetExclusive();
        return popup;
    }

    /// <summary>Shows the time until the offer can be taken again; at 0 it can.</summary>
    public void UpdateCooldown(double secondsLeft)
    {
        _TxtTime.pText = secondsLeft > 0 ? GameUtilities.FormatTimeMMSS((float)secondsLeft) : "";
        _BuyWidget.pState = secondsLeft > 0 ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget == _BuyWidget)
        {
            CommonInventoryData.pInstance!.AddItem(mItemId, mQuantity);
            int entry = CommonInventoryData.pInstance!.FindItem(mItemId)!.UserInventoryID;
            mOnPurchased?.Invoke(true, [new CommonInventoryResponseItem { ItemID = mItemId, CommonInventoryID = entry }]);
        }
        if (widget == _BuyWidget || widget == _BackButton)
        {
            RemoveExclusive();
            Destroy(Owner);
        }
    }
}
