using System.Globalization;
using System.Linq;

namespace Veltrix.Items;

/// <summary>
/// Receives the response to a purchase or to the opening of items. Null means that it is unknown whether it was carried out; the
/// inventory and the wallet show that when the server responds again.
/// </summary>
public delegate void PurchaseEventHandler(CommonInventoryResponse? ret);

public delegate void SellEventHandler(bool success);

// Changes that the server makes: buying, opening, selling and using items.
//
// If a purchase gets no response, the server may have carried it out all the same. So this happens:
// 1. TryRetry sends the same call again after a few seconds, up to MAX_TRIES times in all, or fewer if a try took very long. In each try,
//    WWWProcess may also repeat the request. The server carries the call out only once.
// 2. If there is still no response, the callback receives null. Reload then tries until the inventory and the wallet are up to date, so
//    that the player sees whether the items are there.
// 3. If the player buys the same again after the callback, SendOrRepeat sends the first call again instead of a new one, so the purchase
//    is paid only once. This ends some seconds or minutes after the reload (RemoveWhenExpired), at log-out and when the game closes.
//
// Differences:
// - Opening items: step 3 ends with the reload, because the player then sees whether they were opened.
// - One-time offers (DoPurchaseOnce): the device stores the call, so step 3 has no end.
// - Selling and using items: there is only the reload.
// - PaidChange: the device stores the calls, and sends them again until the server responds.
public partial class CommonInventoryData
{
    /// <summary>Number of units to buy by item id, or to sell by entry id.</summary>
    private readonly OrderedDictionary<int, int> mItemPurchase = [];

    /// <summary>Maximum number of tries for a purchase or an opening that gets no response.</summary>
    private const int MAX_TRIES = 5;

    /// <summary>
    /// Purchases and openings whose callback has received null, but that may have been carried out. If the player repeats one, the
    /// server returns its first response, and it is paid only once.
    /// </summary>
    private readonly List<UnansweredPurchase> mUnansweredPurchases = [];

    private SellEventHandler? mSellCallback;

    /// <summary>Adds units to the next purchase.</summary>
    public void AddPurchaseItem(int itemID, int amount) => mItemPurchase[itemID] = mItemPurchase.GetValueOrDefault(itemID) + amount;

    /// <summary>
    /// Buys the added units, with one of <see cref="ItemPurchaseType"/>. Does nothing if none were added. The caller has to block the
    /// screen until the callback: buying the same again before that is a second purchase.
    /// </summary>
    /// <param name="occasion">Identifies a one-time offer: an item is paid only once on the same occasion.</param>
    /// <param name="hasLongRetryWindow">
    /// Whether buying the same again counts as a retry for some minutes instead of seconds, because the caller repeats an unanswered
    /// purchase itself, as the shop does.
    /// </param>
    /// <param name="maxCost">
    /// The price that the player has accepted; null for any. The server refuses to charge more, even if a retry arrives after the end of a sale.
    /// </param>
    public void DoPurchase(
        int currencyType, int storeID, PurchaseEventHandler? callback, string occasion = "", bool hasLongRetryWindow = false, int? maxCost = null)
    {
        if (occasion.Length > 0)
        {
            DoPurchaseOnce(occasion, currencyType, storeID, callback, maxCost);
        }
        else
        {
            DoPurchase(WebService.pUserToken, currencyType, storeID, callback, hasLongRetryWindow, maxCost);
        }
    }

    /// <summary>Whether the same purchase is unanswered. It may be paid already, and is not paid again if the player repeats it.</summary>
    public bool IsPurchaseUnanswered(int itemID, int amount, int storeID) =>
        mUnansweredPurchases.Exists(purchase => purchase.Key == GetPurchaseKey(storeID, Enumerable.Repeat(itemID, amount)));

    internal void DoPurchase(
        string token, int currencyType, int storeID, PurchaseEventHandler? callback, bool hasLongRetryWindow = false, int? maxCost = null)
    {
        int[] items = TakeUnits();
        if (items.Length == 0)
        {
            return;
        }
        SendOrRepeat(
            GetPurchaseKey(storeID, items),
            () => CommonInventoryService.NewPurchaseRequest(token, items, currencyType, mContainerId, storeID, maxCost: maxCost),
            opened: [],
            callback,
            hasLongRetryWindow,
            maxCost);
    }

    /// <summary>Opens one unit of an entry, and adds its prizes to the inventory before the callback is called.</summary>
    public void RedeemItem(UserItemData item, int itemCount, PurchaseEventHandler? callback) => RedeemItems([item], itemCount, callback);

    /// <summary>Opens one unit of each entry, or several if the entry is listed several times.</summary>
    /// <param name="itemCount">Number of prizes to draw.</param>
    public void RedeemItems(List<UserItemData> items, int itemCount, PurchaseEventHandler? callback)
    {
        UserItemData[] opened = [.. items];
        var request = new RedeemRequest { ItemID = Array.ConvertAll(opened, static entry => entry.Item.ItemID), RedeemItemFetchCount = itemCount };
        SendOrRepeat(
            string.Join(' ', ["open", itemCount, .. opened.Select(static entry => entry.UserInventoryID)]),
            () => CommonInventoryService.NewRedeemRequest(request),
            opened,
            callback);
    }

    /// <summary>Adds units of an entry to the next sale.</summary>
    public void AddSellItem(int userInventoryID, int amount) => AddPurchaseItem(userInventoryID, amount);

    /// <summary>
    /// Sells the added units. A second sale replaces the callback of an unfinished one. The game's screens sell whole entries instead,
    /// with <see cref="CommonInventoryService.SellItemsV2"/> and <see cref="RemoveSold"/>.
    /// </summary>
    public void DoSell(SellEventHandler? callback)
    {
        int[] entries = TakeUnits();
        if (entries.Length > 0)
        {
            mSellCallback = callback;
            CommonInventoryService.SellItems(entries, mContainerId, CreateHandler("SELL_ITEMS", result => OnSold(result is true, entries)), null);
        }
    }

    /// <summary>Removes sold entries from the inventory and updates the wallet. Returns false if they were not sold or if that is unknown.</summary>
    public static bool RemoveSold(IEnumerable<UserItemData> entries, CommonInventoryResponse? response)
    {
        if (response is not { Success: true })
        {
            // If the server refuses the sale, the entries may have been sold before.
            mInstance?.Reload();
            return false;
        }
        // If another player has logged in meanwhile, the inventory has none of these entries.
        UserItemData[] sold = [.. entries.Select(static entry => mInstance?.FindItemByUserInventoryID(entry.UserInventoryID)).OfType<UserItemData>()];
        Array.ForEach(sold, static entry => mInstance!.RemoveItem(entry, entry.Quantity));
        if (sold.Length > 0 && response.UserGameCurrency is { } wallet)
        {
            Money.SetMoney(wallet);
            // The player may have left the screen and bought something before this response arrived.
            Money.UpdateMoneyFromServer();
        }
        return true;
    }

    /// <summary>Uses an entry the given number of times; the last use removes a unit.</summary>
    public void UseItem(UserItemData item, int use, InventorySaveEventHandler? callback, object? userData) =>
        CommonInventoryService.UseCommonInventoryData(item.UserInventoryID, use, CreateHandler("UseCommonInventoryData", result =>
        {
            if (result is true)
            {
                item.Uses -= use;
                if (item.Uses < 1)
                {
                    RemoveItem(item, 1);
                }
            }
            else
            {
                Reload();
            }
            callback?.Invoke(result is true, userData, null);
        }), null);

    private static string GetPurchaseKey(int storeID, IEnumerable<int> items) => string.Join(' ', [storeID, .. items]);

    /// <summary>Returns the ids of the units to buy or sell, one for each unit, and clears the list.</summary>
    private int[] TakeUnits()
    {
        int[] units = [.. mItemPurchase.SelectMany(static entry => Enumerable.Repeat(entry.Key, Math.Max(entry.Value, 0)))];
        mItemPurchase.Clear();
        return units;
    }

    /// <summary>Sends a purchase or an opening. If the same one is still unanswered, sends its call again instead of a new one.</summary>
    private void SendOrRepeat(
        string purchaseKey,
        Func<ServiceRequest> createRequest,
        UserItemData[] opened,
        PurchaseEventHandler? callback,
        bool hasLongRetryWindow = false,
        int? maxCost = null)
    {
        if (mUnansweredPurchases.Find(purchase => purchase.Key == purchaseKey) is { } unanswered)
        {
            mUnansweredPurchases.Remove(unanswered);
            if (maxCost is { } limit)
            {
                // The player may have accepted a higher price since. This field isn't signed, so it is still the same call for the server.
                unanswered.Call.Fields[CommonInventoryService.PARAM_MAX_COST] = limit.ToString(CultureInfo.InvariantCulture);
            }
            // Counts as the last try: the player repeats the purchase already, so it is not repeated automatically.
            SendPurchase(unanswered with { HasLongRetryWindow = unanswered.HasLongRetryWindow || hasLongRetryWindow }, MAX_TRIES, callback);
        }
        else
        {
            SendPurchase(new UnansweredPurchase(purchaseKey, StoredCall.From(createRequest()), opened, hasLongRetryWindow), tries: 1, callback);
        }
    }

    private void SendPurchase(UnansweredPurchase purchase, int tries, PurchaseEventHandler? callback)
    {
        bool isPurchase = purchase.Call.Method == CommonInventoryService.PURCHASE_ITEMS;
        bool isRefused = false;
        float startTime = Runtime.Current.Time.RealSecondsSinceStart;
        ServiceEventHandler onResponse = CreateHandler(isPurchase ? "PURCHASE_ITEMS" : CommonInventoryService.REDEEM_ITEMS, result =>
        {
            var response = result as CommonInventoryResponse;
            if (response is null && !isRefused)
            {
                if (TryRetry(tries, startTime, () => SendPurchase(purchase, tries + 1, callback)))
                {
                    return;
                }
                mUnansweredPurchases.Add(purchase);
            }
            if (response is { Success: true })
            {
                Array.ForEach(purchase.Opened, entry => RemoveItem(entry, 1));
            }
            if (purchase.IsInventoryReloaded && response is { Success: true })
            {
                // The items may be counted here already, or even be used up.
                AddMissingUnits(response, isLoaded =>
                {
                    if (!isLoaded)
                    {
                        // The purchase counts as unanswered again, so that the player can repeat it when the server responds.
                        mUnansweredPurchases.Add(purchase);
                        callback?.Invoke(null);
                        return;
                    }
                    response.CommonInventoryIDs = Array.FindAll(
                        response.CommonInventoryIDs ?? [], line => FindItemByUserInventoryID(line.CommonInventoryID) is not null);
                    callback?.Invoke(response);
                    Money.UpdateMoneyFromServer();
                });
                return;
            }
            OnItemsReceived(response, isPurchase, tries, callback);
        });
        // Marked as repeated even the first time, so that a server error does not count as a refusal.
        purchase.Call.Send<CommonInventoryResponse>(
            isPurchase ? WebService.mContentURL : WebService.mContentV2URL, isRepeated: true, () => isRefused = true, onResponse);
    }

    /// <summary>Sends an unanswered call again after a few seconds; returns false if the player has waited long enough.</summary>
    private bool TryRetry(int tries, float startTime, Action send)
    {
        if (tries >= MAX_TRIES || Runtime.Current.Time.RealSecondsSinceStart - startTime >= ServiceRequest.NO_RETRY_AFTER_SECONDS || Money.pInstance == null)
        {
            return false;
        }
        // Prevents a reload meanwhile, which would count the purchase twice.
        mCallsBegun++;
        // Logging out stops the routine. The next login loads the result.
        Money.pInstance.StartRoutine(SendLater());
        return true;

        IEnumerator SendLater()
        {
            yield return Wait.UnscaledSeconds(SECONDS_BETWEEN_RELOADS);
            mCallsEnded++;
            send();
        }
    }

    private void OnItemsReceived(CommonInventoryResponse? response, bool isPurchase, int tries, PurchaseEventHandler? callback)
    {
        if (response is { Success: true })
        {
            foreach (ItemData item in response.PrizeItems.SelectMany(static prize => prize.MysteryPrizeItems))
            {
                ItemData.AddToCache(item);
            }
            Apply(response, unitsPerLine: 1);
            if (response.UserGameCurrency is { } wallet)
            {
                if (isPurchase && !string.Equals(wallet.UserID?.ToString(), UserInfo.pInstance?.UserID, StringComparison.OrdinalIgnoreCase))
                {
                    // The parent account has paid. The player shares its gems, but not its coins.
                    wallet.GameCurrency = Money.pGameCurrency;
                }
                Money.SetMoney(wallet);
            }
        }
        else
        {
            // If the server refuses, it may have fewer units or less money than is shown here.
            Reload();
        }
        callback?.Invoke(response);
        if (response is not null && tries > 1)
        {
            // The response has the amounts from the first try. More may have been paid since.
            Money.UpdateMoneyFromServer();
        }
    }

    private void OnSold(bool isSold, int[] entries)
    {
        if (!isSold)
        {
            Reload();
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
        CurrencyService.GetUserGameCurrency(UserInfo.pInstance?.UserID ?? "", CreateHandler("GetUserGameCurrency", result =>
        {
            // The sale has succeeded even if the wallet could not be loaded.
            mSellCallback?.Invoke(success: true);
            if (result is UserGameCurrency wallet)
            {
                Money.SetMoney(wallet);
            }
        }), null);
    }

    /// <summary>A purchase or an opening that has no response yet.</summary>
    /// <param name="Key">Identifies what is bought or opened; an unanswered purchase with the same text is repeated.</param>
    /// <param name="Call">The call, which is always sent with the same signature, so that the server carries it out only once.</param>
    /// <param name="Opened">The entries of which a unit is opened; empty for a purchase.</param>
    /// <param name="HasLongRetryWindow">Whether <see cref="LONG_RETRY_WINDOW_SECONDS"/> applies instead of <see cref="RETRY_WINDOW_SECONDS"/>.</param>
    private sealed record UnansweredPurchase(string Key, StoredCall Call, UserItemData[] Opened, bool HasLongRetryWindow)
    {
        /// <summary>Whether the inventory was reloaded since, so that it already has the items if the purchase was carried out.</summary>
        public bool IsInventoryReloaded { get; set; }
    }
}
