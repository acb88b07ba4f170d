/*
 * Walks the shop through a year, one day per pass, with a market whose clock the test moves. Each
 * day it loads the store, attaches the sales to their items as the client must before it can ask
 * for a current sale, and expects a single deal that differs from the day before and ends at the
 * next midnight. Purchases then compare the shown price with what leaves the wallet.
 */
using System.Threading.Tasks;
using Support;
using Veltrix.Items;
using Veltrix.Store;

namespace Backend.Tests;

/// <summary>Tests the shop's deals that ship with the game.</summary>
public sealed class DealTests
{
    private const int Deals = 156;

    [Fact]
    public async Task Each_day_of_a_year_has_one_deal_of_its_own_at_the_price_that_is_shown()
    {
        await using Market market = await Market.Open(1_000_000, 100_000, AllContent.Folder);
        int previousDealId = 0;
        for (int day = 0; day < 365; day++)
        {
            // Starts one second after midnight and moves three minutes further each day. On the
            // last pass that is 364 * 3 = 1092 minutes, or 18:12:01, so the date still advances by
            // exactly one per pass.
            market.Clock.Now = new DateTimeOffset(2026, 12, 24, 0, 0, 1, TimeSpan.Zero).AddDays(day).AddMinutes(day * 3);
            DateTime now = market.Clock.Now.UtcDateTime;
            ItemsInStoreData store = market.GetStores(Deals)[0];
            foreach (ItemsInStoreDataSale sale in store.SalesAtStore!)
            {
                Array.FindAll(store.Items!, item => sale.ItemIDs!.Contains(item.ItemID)).ToList().ForEach(item => item.AddSale(sale));
            }
            ItemData deal = Assert.Single(store.Items!, item => item.GetCurrentSale(now) is not null);
            Assert.NotEqual(previousDealId, deal.ItemID);
            Assert.Equal(now.Date.AddDays(1), deal.GetCurrentSale(now)!.mEndDate);
            if (day < 14)
            {
                (int coins, int gems) = market.Wallet;
                Assert.True(market.Buy(deal.GetPurchaseType(), Deals, [deal.ItemID]).Success);
                // Adds the differences of both currencies, so the check holds whichever of them
                // the deal costs.
                Assert.Equal(deal.GetFinalCost(now), coins - market.Wallet.Coins + gems - market.Wallet.Gems);
            }
            else if (day == 14)
            {
                // Yesterday's deal has its full price again, even if the game still buys it as a deal.
                int coins = market.Wallet.Coins;
                Assert.True(market.Buy(ItemPurchaseType.GameCurrency, Deals, [previousDealId]).Success);
                Assert.Equal(Array.Find(store.Items!, item => item.ItemID == previousDealId)!.Cost, coins - market.Wallet.Coins);
            }
            previousDealId = deal.ItemID;
        }
    }
}
