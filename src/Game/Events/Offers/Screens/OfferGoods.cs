using System.Linq;
using Veltrix.Store;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>Loads the items that the offer screens sell, and shows their prices.</summary>
internal static class OfferGoods
{
    /// <summary>Maximum age of the cached stores in seconds. They contain sales for a few days ahead, and a game may stay open longer.</summary>
    private const float MAX_STORE_AGE_SECONDS = 3600f;

    /// <summary>Loads a package's item from its store. The callback gets null if the store doesn't sell it.</summary>
    public static void Load(PromoPackage package, Component owner, Action<ItemData?> then, Action onFailed) =>
        Load(
            [package.StoreID],
            stores => stores.Select(store => store.FindItem(package.ItemID)).FirstOrDefault(static item => item?.IsOutdated() == false),
            owner,
            then,
            onFailed);

    /// <param name="onFailed">Called instead of <paramref name="then"/> if the stores can't be loaded.</param>
    public static void Load(int[] stores, Func<List<StoreData>, ItemData?> choose, Component owner, Action<ItemData?> then, Action onFailed) =>
        ItemStoreDataLoader.Load(
            stores,
            (loadedStores, _) =>
            {
                if (owner == null)
                {
                    return;
                }
                if (loadedStores is null)
                {
                    onFailed();
                }
                else
                {
                    then(choose(loadedStores));
                }
            },
            null,
            MAX_STORE_AGE_SECONDS);

    /// <summary>Asks the player whether to retry. The retry is skipped if its owner no longer exists.</summary>
    public static void OfferRetry(Component owner, Action retry, Action goBack) => Screens.RetryDialog.Ask(
        () =>
        {
            if (owner != null)
            {
                retry();
            }
        },
        goBack);

    /// <summary>Shows the price on the buy button, and the original price and the discount during a sale.</summary>
    public static void ShowPrice(ItemData item, UIWidget buy, UIWidget? original, UIWidget? discount, UIWidget? gem, UIWidget? coin)
    {
        bool isGems = item.GetPurchaseType() == ItemPurchaseType.CashCurrency;
        buy.pText = GameUtilities.FormatNumber(item.GetFinalCost());
        UIBase.SetVisible(gem, isGems);
        UIBase.SetVisible(coin, !isGems);
        ItemData.ItemSale? sale = item.GetCurrentSale();
        UIBase.SetText(original, GameUtilities.FormatNumber(isGems ? item.CashCost : item.Cost), sale is not null);
        UIBase.SetText(discount, GameUtilities.FormatNumber(GetDiscountPercent(sale)) + "%\nOff", sale is not null);
    }

    public static int GetDiscountPercent(ItemData.ItemSale? sale) => sale is null ? 0 : (int)MathF.Round((1f - sale.mModifier) * 100f);

    /// <summary>Shows the time left for an offer. Returns true if the text has changed.</summary>
    public static bool ShowTimeLeft(UIWidget? timer, DateTime end, ref string shown)
    {
        string left = ServerTime.FormatTimeLeft(end);
        if (left == shown)
        {
            return false;
        }
        shown = left;
        UIBase.SetText(timer, left);
        return true;
    }
}
