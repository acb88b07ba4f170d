using System.Globalization;

namespace Veltrix.Items;

// What is offered once is also paid once. The device keeps the call: whoever buys the same again, be it after a lost connection
// or a closed game, sends it as it was, and gets its first answer.
public partial class CommonInventoryData
{
    private const string BOUGHT_ONCE = "boughtOnce";

    /// <summary>Whether the purchase has been sent before: it may be paid already.</summary>
    public static bool HasBegunPurchase(int itemID, string occasion) => FindPurchase(itemID, occasion) is not null;

    private static string NoteOf(int itemID) => BOUGHT_ONCE + UserInfo.pInstance?.UserID + "/" + itemID.ToString(CultureInfo.InvariantCulture);

    private static KeptPurchase? FindPurchase(int itemID, string occasion) =>
        KeptNote.Read<KeptPurchase>(NoteOf(itemID)) is { } kept && kept.Occasion == occasion ? kept : null;

    private void DoPurchaseOnce(string occasion, int currencyType, int storeID, PurchaseEventHandler? callback)
    {
        int[] items = TakeUnits();
        if (items.Length == 0)
        {
            return;
        }
        string note = NoteOf(items[0]);
        KeptPurchase? sent = FindPurchase(items[0], occasion);
        KeptPurchase purchase = sent ?? new KeptPurchase(occasion, KeptCall.Of(CommonInventoryService.NewPurchase(WebService.pUserToken, items, currencyType, mContainerId, storeID)));
        KeptNote.Write(note, purchase);
        mPurchaseCallback = callback;
        ServiceRequest request = purchase.Call.ToRequest(WebService.mContentURL);
        request._EventDelegate = WhenDone(CommonInventoryService.PURCHASE_ITEMS, result =>
        {
            if (request.pIsRefused || result is CommonInventoryResponse { Success: false })
            {
                KeptNote.Remove(note);
            }
            if (sent is not null && result is CommonInventoryResponse { Success: true } answer)
            {
                // Nobody knows whether this was counted when the player's things were read.
                Recount(Array.ConvertAll(answer.CommonInventoryIDs ?? [], static line => line.CommonInventoryID));
                Money.UpdateMoneyFromServer();
                mPurchaseCallback?.Invoke(answer);
            }
            else
            {
                OnGiven(result, isPurchase: true);
            }
        });
        ServiceCall<CommonInventoryResponse>.Create(request).DoSet();
    }

    private sealed record KeptPurchase(string Occasion, KeptCall Call);
}
