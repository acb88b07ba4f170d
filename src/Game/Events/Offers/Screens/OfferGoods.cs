using System.Linq;
using Veltrix.Store;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>What the screens of offers sell: where it comes from, and how its price is shown.</summary>
internal static class OfferGoods
{
    /// <summary>Stores tell their sales some days ahead, and a game may stay open for longer.</summary>
    private const float MOST_STORE_AGE = 3600f;

    /// <summary>Fetches a package's item from its store; none when the store doesn't sell it.</summary>
    public static void Load(PromoPackage package, Component owner, Action<ItemData?> then, Action onFailed) =>
        Load([package.StoreID], stores => stores.Select(store => store.FindItem(package.ItemID)).FirstOrDefault(static item => item?.IsOutdated() == false), owner, then, onFailed);

    /// <param name="onFailed">Called in place of the other when there is no answer from the store.</param>
    public static void Load(int[] stores, Func<List<StoreData>, ItemData?> choose, Component owner, Action<ItemData?> then, Action onFailed) =>
        ItemStoreDataLoader.Load(
            stores,
            (found, _) =>
            {
                if (owner == null)
                {
                    return;
                }
                if (found is null)
                {
                    onFailed();
                }
                else
                {
                    then(choose(found));
                }
            },
            null,
            MOST_STORE_AGE);

    /// <summary>Offers another try, for as long as the player still looks at what waits for it.</summary>
    public static void AskAgain(Component owner, Action retry, Action goBack) => Screens.RetryDialog.Ask(
        () =>
        {
            if (owner != null)
            {
                retry();
            }
        },
        goBack);

    /// <summary>Shows the price on the button that buys, and beside it what a sale takes off.</summary>
    public static void ShowPrice(ItemData item, UIWidget buy, UIWidget? original, UIWidget? discount, UIWidget? gem, UIWidget? coin)
    {
        bool isGems = item.GetPurchaseType() == ItemPurchaseType.CashCurrency;
        buy.pText = GameUtilities.FormatNumber(item.GetFinalCost());
        UIBase.SetVisible(gem, isGems);
        UIBase.SetVisible(coin, !isGems);
        ItemData.ItemSale? sale = item.GetCurrentSale();
        UIBase.SetText(original, GameUtilities.FormatNumber(isGems ? item.CashCost : item.Cost), sale is not null);
        UIBase.SetText(discount, GameUtilities.FormatNumber(PercentOff(sale)) + "%\nOff", sale is not null);
    }

    public static int PercentOff(ItemData.ItemSale? sale) => sale is null ? 0 : (int)MathF.Round((1f - sale.mModifier) * 100f);

    /// <summary>Shows how long an offer still runs; true when it has become less.</summary>
    public static bool ShowTimeLeft(UIWidget? timer, DateTime end, ref string shown)
    {
        string left = ServerTime.GetTimeLeft(end);
        if (left == shown)
        {
            return false;
        }
        shown = left;
        UIBase.SetText(timer, left);
        return true;
    }
}
