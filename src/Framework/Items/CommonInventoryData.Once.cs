using System.Globalization;

namespace Veltrix.Items;

// What is offered once is also paid once: whoever buys the same again, be it after a lost connection or a closed game, gets the
// answer to the first purchase.
public partial class CommonInventoryData
{
    /// <summary>Whether the purchase has been sent before: it may be paid already.</summary>
    public static bool HasBegunPurchase(int itemID, string occasion) => OccasionCall.Find(NameOf(itemID))?.pOccasion == occasion;

    private static string NameOf(int itemID) => "boughtOnce" + itemID.ToString(CultureInfo.InvariantCulture);

    private void DoPurchaseOnce(string occasion, int currencyType, int storeID, PurchaseEventHandler? callback)
    {
        int[] items = TakeUnits();
        if (items.Length == 0)
        {
            return;
        }
        var purchase = OccasionCall.For(NameOf(items[0]), occasion, () => CommonInventoryService.NewPurchase(WebService.pUserToken, items, currencyType, mContainerId, storeID));
        purchase.Send<CommonInventoryResponse>(WebService.mContentURL, WhenDone("PURCHASE_ITEMS", result =>
        {
            if (purchase.pIsRepeated && result is CommonInventoryResponse { Success: true } answer)
            {
                Recount(answer);
                Money.UpdateMoneyFromServer();
                callback?.Invoke(answer);
            }
            else
            {
                OnGiven(result, isPurchase: true, callback);
            }
        }), isQuiet: true);
    }
}
