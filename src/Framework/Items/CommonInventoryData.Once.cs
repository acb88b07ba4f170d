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
        // What an earlier purchase has brought may be counted here already.
        bool isRepeated = HasBegunPurchase(items[0], occasion);
        Send(tries: 1);

        void Send(int tries)
        {
            float begun = Runtime.Current.Time.SinceStart;
            var purchase = OccasionCall.For(NameOf(items[0]), occasion, () => CommonInventoryService.NewPurchase(WebService.pUserToken, items, currencyType, mContainerId, storeID));
            purchase.Send<CommonInventoryResponse>(WebService.mContentURL, WhenDone("PURCHASE_ITEMS", result =>
            {
                var answer = result as CommonInventoryResponse;
                // A refused one is not kept.
                if (answer is null && HasBegunPurchase(items[0], occasion) && TrySoon(tries, begun, () => Send(tries + 1)))
                {
                    return;
                }
                if (isRepeated && answer is { Success: true })
                {
                    Recount(answer);
                    Money.UpdateMoneyFromServer();
                    callback?.Invoke(answer);
                }
                else
                {
                    OnGiven(answer, isPurchase: true, tries, callback);
                }
            }));
        }
    }
}
