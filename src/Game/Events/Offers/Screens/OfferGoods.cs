using System.Globalization;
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
        buy.pText = Number(item.GetFinalCost());
        Set(gem, isGems, null);
        Set(coin, !isGems, null);
        ItemData.ItemSale? sale = item.GetCurrentSale();
        Set(original, sale is not null, Number(isGems ? item.CashCost : item.Cost));
        Set(discount, sale is not null, Number(PercentOff(sale)) + "%\nOff");
    }

    public static int PercentOff(ItemData.ItemSale? sale) => sale is null ? 0 : (int)MathF.Round((1f - sale.mModifier) * 100f);

    public static string TimeLeft(DateTime end) => GameUtilities.GetTimerString(Math.Max(0, (end - ServerTime.pCurrentTime).TotalSeconds), useFullFormat: false, showDays: true);

    public static void Set(UIWidget? widget, bool isVisible, string? text)
    {
        if (widget != null)
        {
            widget.pVisible = isVisible;
            if (text is not null)
            {
                widget.pText = text;
            }
        }
    }

    private static string Number(int number) => number.ToString(CultureInfo.InvariantCulture);
}
