using System.Linq;

namespace Veltrix.Items;

/// <summary>
/// Gets the answer to a purchase or to the opening of items. Without one it isn't known whether it was carried out; what came
/// of it shows in the inventory and the wallet when the services answer again.
/// </summary>
public delegate void PurchaseEventHandler(CommonInventoryResponse? ret);

public delegate void SellEventHandler(bool success);

// What changes the inventory by way of the server: buying, opening, selling and using. There is one callback for sales: who begins
// a second one before the first has ended takes the first one's place.
public partial class CommonInventoryData
{
    /// <summary>Units to buy by item, or to sell by entry.</summary>
    private readonly OrderedDictionary<int, int> mItemPurchase = [];

    /// <summary>So often a purchase or an opening is sent, as it was, until it is answered.</summary>
    private const int MOST_TRIES = 5;

    /// <summary>It isn't known whether they were carried out: whoever buys or opens the same again gets the first answer, and pays once.</summary>
    private readonly List<UnansweredPurchase> mUnansweredPurchases = [];

    private SellEventHandler? mSellCallback;

    /// <summary>Adds units to the next purchase.</summary>
    public void AddPurchaseItem(int itemID, int amount) => mItemPurchase[itemID] = mItemPurchase.GetValueOrDefault(itemID) + amount;

    /// <summary>Buys what was added, with one of <see cref="ItemPurchaseType"/>. Without anything to buy nothing happens.</summary>
    /// <param name="occasion">Names an offer that can be had only once: on the same occasion an item is paid for once.</param>
    /// <param name="isToldLater">Whoever buys the same without an answer learns what came of the first one; there is more time for it.</param>
    public void DoPurchase(int currencyType, int storeID, PurchaseEventHandler? callback, string occasion = "", bool isToldLater = false)
    {
        if (occasion.Length > 0)
        {
            DoPurchaseOnce(occasion, currencyType, storeID, callback);
        }
        else
        {
            DoPurchase(WebService.pUserToken, currencyType, storeID, callback, isToldLater);
        }
    }

    /// <summary>Whether a purchase has got no answer: it may be paid already, and the same again is not paid twice.</summary>
    public bool IsUnanswered(int itemID, int amount, int storeID) =>
        mUnansweredPurchases.Exists(purchase => purchase.Wanted == Describe(storeID, Enumerable.Repeat(itemID, amount)));

    internal void DoPurchase(string token, int currencyType, int storeID, PurchaseEventHandler? callback, bool isToldLater = false)
    {
        int[] items = TakeUnits();
        if (items.Length == 0)
        {
            return;
        }
        SendOnce(Describe(storeID, items), () => CommonInventoryService.NewPurchase(token, items, currencyType, mContainerId, storeID), opened: [], callback, isToldLater);
    }

    /// <summary>Opens one unit of an entry.</summary>
    public void RedeemItem(UserItemData item, int itemCount, PurchaseEventHandler? callback) => RedeemItems([item], itemCount, callback);

    /// <summary>Opens one unit of each entry; one that is listed several times loses as many.</summary>
    /// <param name="itemCount">How many prizes to draw.</param>
    public void RedeemItems(List<UserItemData> items, int itemCount, PurchaseEventHandler? callback)
    {
        UserItemData[] opened = [.. items];
        var request = new RedeemRequest { ItemID = Array.ConvertAll(opened, static entry => entry.Item.ItemID), RedeemItemFetchCount = itemCount };
        SendOnce(string.Join(' ', ["open", itemCount, .. opened.Select(static entry => entry.UserInventoryID)]), () => CommonInventoryService.NewOpening(request), opened, callback);
    }

    /// <summary>Adds units of an entry to the next sale.</summary>
    public void AddSellItem(int userInventoryID, int amount) => AddPurchaseItem(userInventoryID, amount);

    public void DoSell(SellEventHandler? callback)
    {
        int[] entries = TakeUnits();
        if (entries.Length > 0)
        {
            mSellCallback = callback;
            CommonInventoryService.SellItems(entries, mContainerId, WhenDone("SELL_ITEMS", result => OnSold(result is true, entries)), null);
        }
    }

    /// <summary>Counts here what came of a sale of whole entries; false when they weren't sold, as far as is known.</summary>
    public static bool TakeSold(IEnumerable<UserItemData> entries, CommonInventoryResponse? answer)
    {
        if (answer is not { Success: true })
        {
            if (answer is null)
            {
                mInstance?.ReadAgain();
            }
            return false;
        }
        // Nothing of it is held when somebody else has signed in meanwhile.
        UserItemData[] sold = [.. entries.Select(static entry => mInstance?.FindItemByUserInventoryID(entry.UserInventoryID)).OfType<UserItemData>()];
        Array.ForEach(sold, static entry => mInstance!.RemoveItem(entry, entry.Quantity));
        if (sold.Length > 0 && answer.UserGameCurrency is { } wallet)
        {
            Money.SetMoney(wallet);
        }
        return true;
    }

    /// <summary>Uses an entry up by so many uses; with its last one a unit goes.</summary>
    public void UseItem(UserItemData item, int use, InventorySaveEventHandler? callback, object? userData) =>
        CommonInventoryService.UseCommonInventoryData(item.UserInventoryID, use, WhenDone("UseCommonInventoryData", result =>
        {
            if (result is true)
            {
                item.Uses -= use;
                if (item.Uses < 1)
                {
                    RemoveItem(item, 1);
                }
            }
            callback?.Invoke(result is true, userData, null);
        }), null);

    private static string Describe(int storeID, IEnumerable<int> items) => string.Join(' ', [storeID, .. items]);

    /// <summary>Empties the list of what is to be bought or sold; a number stands in the result once for each unit.</summary>
    private int[] TakeUnits()
    {
        int[] units = [.. mItemPurchase.SelectMany(static entry => Enumerable.Repeat(entry.Key, Math.Max(entry.Value, 0)))];
        mItemPurchase.Clear();
        return units;
    }

    private void SendOnce(string wanted, Func<ServiceRequest> make, UserItemData[] opened, PurchaseEventHandler? callback, bool isToldLater = false)
    {
        if (mUnansweredPurchases.Find(purchase => purchase.Wanted == wanted) is { } unanswered)
        {
            mUnansweredPurchases.Remove(unanswered);
            SendPurchase(unanswered with { IsToldLater = unanswered.IsToldLater || isToldLater }, MOST_TRIES, callback);
        }
        else
        {
            SendPurchase(new UnansweredPurchase(wanted, KeptCall.Of(make()), opened, isToldLater), tries: 1, callback);
        }
    }

    private void SendPurchase(UnansweredPurchase purchase, int tries, PurchaseEventHandler? callback)
    {
        bool isPurchase = purchase.Call.Method == CommonInventoryService.PURCHASE_ITEMS;
        bool isRefused = false;
        float begun = Runtime.Current.Time.SinceStart;
        ServiceEventHandler onAnswer = WhenDone(isPurchase ? "PURCHASE_ITEMS" : CommonInventoryService.REDEEM_ITEMS, result =>
        {
            var answer = result as CommonInventoryResponse;
            if (answer is null && !isRefused)
            {
                if (TrySoon(tries, begun, () => SendPurchase(purchase, tries + 1, callback)))
                {
                    return;
                }
                mUnansweredPurchases.Add(purchase);
            }
            if (answer is { Success: true })
            {
                Array.ForEach(purchase.Opened, entry => RemoveItem(entry, 1));
            }
            if (purchase.IsRead && answer is { Success: true })
            {
                // What it has brought may be counted here already, or even used up.
                Recount(answer, isKnown =>
                {
                    if (!isKnown)
                    {
                        // It is asked for again when the inventory was read.
                        mUnansweredPurchases.Add(purchase);
                        callback?.Invoke(null);
                        return;
                    }
                    answer.CommonInventoryIDs = Array.FindAll(answer.CommonInventoryIDs ?? [], line => FindItemByUserInventoryID(line.CommonInventoryID) is not null);
                    callback?.Invoke(answer);
                    Money.UpdateMoneyFromServer();
                });
                return;
            }
            OnGiven(answer, isPurchase, tries, callback);
        });
        purchase.Call.Send<CommonInventoryResponse>(isPurchase ? WebService.mContentURL : WebService.mContentV2URL, isRepeated: true, () => isRefused = true, onAnswer);
    }

    /// <summary>Sends again in a moment what got no answer; false when the player has waited long enough for it.</summary>
    private bool TrySoon(int tries, float begun, Action send)
    {
        if (tries >= MOST_TRIES || Runtime.Current.Time.SinceStart - begun >= ServiceRequest.LONGEST_TRY || Money.pInstance == null)
        {
            return false;
        }
        // Nothing is read meanwhile: what was bought would count twice.
        mCallsBegun++;
        // A log-out ends it. Who signs in anew sees what came of it.
        Money.pInstance.StartRoutine(SendLater());
        return true;

        IEnumerator SendLater()
        {
            yield return Wait.UnscaledSeconds(SECONDS_BETWEEN_READINGS);
            mCallsEnded++;
            send();
        }
    }

    private void OnGiven(CommonInventoryResponse? answer, bool isPurchase, int tries, PurchaseEventHandler? callback)
    {
        if (answer is { Success: true })
        {
            foreach (ItemData item in answer.PrizeItems.SelectMany(static prize => prize.MysteryPrizeItems))
            {
                ItemData.AddToCache(item);
            }
            Apply(answer, unitsPerLine: 1);
            if (answer.UserGameCurrency is { } wallet)
            {
                if (isPurchase && !string.Equals(wallet.UserID?.ToString(), UserInfo.pInstance?.UserID, StringComparison.OrdinalIgnoreCase))
                {
                    // The parent account has paid: its gems are the player's too, its coins are not.
                    wallet.GameCurrency = Money.pGameCurrency;
                }
                Money.SetMoney(wallet);
            }
        }
        else if (answer is null)
        {
            ReadAgain();
        }
        callback?.Invoke(answer);
        if (answer is not null && tries > 1)
        {
            // It has the wallet of the first try. More may have been paid since.
            Money.UpdateMoneyFromServer();
        }
    }

    private void OnSold(bool success, int[] entries)
    {
        if (!success)
        {
            mSellCallback?.Invoke(success: false);
            return;
        }
        foreach (int id in entries)
        {
            if (FindItemByUserInventoryID(id) is { } sold)
            {
                RemoveItem(sold, 1);
            }
        }
        CurrencyService.GetUserGameCurrency(UserInfo.pInstance?.UserID ?? "", WhenDone("GetUserGameCurrency", result =>
        {
            // Sold is sold, also when the wallet could not be read.
            mSellCallback?.Invoke(success: true);
            if (result is UserGameCurrency wallet)
            {
                Money.SetMoney(wallet);
            }
        }), null);
    }

    /// <param name="Opened">The entries that go for it, when it is an opening.</param>
    private sealed record UnansweredPurchase(string Wanted, KeptCall Call, UserItemData[] Opened, bool IsToldLater)
    {
        /// <summary>The inventory was read since.</summary>
        public bool IsRead { get; set; }
    }
}
