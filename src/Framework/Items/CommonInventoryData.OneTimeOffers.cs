using System.Globalization;

namespace Veltrix.Items;

// A one-time offer is paid only once: if the player buys it again after a lost connection or a restart, the server repeats its
// response to the first purchase.
public partial class CommonInventoryData
{
    /// <summary>Whether the purchase was sent before and so may be paid already.</summary>
    public static bool HasBegunPurchase(int itemID, string occasion) => OneTimeCall.Find(GetCallName(itemID))?.pOccasion == occasion;

    private static string GetCallName(int itemID) => "boughtOnce" + itemID.ToString(CultureInfo.InvariantCulture);

    private void DoPurchaseOnce(string occasion, int currencyType, int storeID, PurchaseEventHandler? callback, int? maxCost)
    {
        int[] items = TakeUnits();
        if (items.Length == 0)
        {
            return;
        }
        // The items from an earlier purchase may be counted here already.
        bool isRepeated = HasBegunPurchase(items[0], occasion);
        Send(tries: 1);

        void Send(int tries)
        {
            float startTime = Runtime.Current.Time.RealSecondsSinceStart;
            var purchase = OneTimeCall.GetOrCreate(
                GetCallName(items[0]),
                occasion,
                () => CommonInventoryService.NewPurchaseRequest(WebService.pUserToken, items, currencyType, mContainerId, storeID, maxCost: maxCost));
            purchase.Send<CommonInventoryResponse>(WebService.mContentURL, CreateHandler("PURCHASE_ITEMS", result =>
            {
                var response = result as CommonInventoryResponse;
                // A refused purchase is not kept.
                if (response is null && HasBegunPurchase(items[0], occasion) && TryRetry(tries, startTime, () => Send(tries + 1)))
                {
                    return;
                }
                if (isRepeated && response is { Success: true })
                {
                    AddMissingUnits(response);
                    Money.UpdateMoneyFromServer();
                    callback?.Invoke(response);
                }
                else
                {
                    OnItemsReceived(response, isPurchase: true, tries, callback);
                }
            }));
        }
    }
}
