/*
 * Tests buying, opening, selling, adding and using items by sending requests through Market and
 * comparing the response with the wallet and the held entries. Each test opens its own Market,
 * where the player has 1000 coins and 100 gems unless Open is told otherwise. Many tests pair an
 * accepted request with refused ones and then read the balance or the counts again, because a
 * refused request must leave no partial change.
 */
using System.Threading.Tasks;
using Backend.Faults;
using Backend.Services;
using Support;
using Veltrix.Items;
using Veltrix.Store;

namespace Backend.Tests;

public sealed class TradeServiceTests
{
    /// <summary>
    /// Constants, because attribute arguments such as those of InlineData accept nothing else.
    /// </summary>
    private const int Coins = ItemPurchaseType.GameCurrency, Gems = ItemPurchaseType.CashCurrency;

    [Fact]
    public async Task Purchases_are_charged_and_listed_unit_by_unit()
    {
        await using Market market = await Market.Open();
        CommonInventoryResponse response = market.Buy(Coins, Market.Berries, Market.Berries, Market.Crown);
        Assert.True(response.Success);
        Assert.Equal([Market.Berries, Market.Berries, Market.Crown], response.CommonInventoryIDs.Select(static line => line.ItemID));
        // Equal berries are stacked: the response has a line per unit, but both lines name the
        // same entry.
        Assert.Equal(response.CommonInventoryIDs[0].CommonInventoryID, response.CommonInventoryIDs[1].CommonInventoryID);
        // Two berries and a crown cost 546 together, which leaves 454 of the 1000 coins; the gems
        // stay untouched.
        Assert.Equal(
            (market.Player, 454, 100), (response.UserGameCurrency!.UserID, response.UserGameCurrency.GameCurrency, response.UserGameCurrency.CashCurrency));
        Assert.Equal(2, market.Count(Market.Berries));

        // Coin packs can be bought from any store that the player is in.
        response = market.Buy(Gems, Market.CoinPack);
        // The pack costs 10 gems and adds 1000 coins to the 454. It goes into the wallet and not
        // into the inventory, so the response lists no entry.
        Assert.Equal(
            (true, 0, 1454, 90),
            (response.Success, response.CommonInventoryIDs?.Length ?? 0, response.UserGameCurrency!.GameCurrency, response.UserGameCurrency.CashCurrency));
    }

    /// <summary>
    /// The basket with item 99 also holds berries that could be bought alone, so it shows that one
    /// bad line refuses the whole purchase. Currency 3 is neither coins nor gems.
    /// </summary>
    [Theory]
    [InlineData("more than the player has", Coins, Market.Crown, Market.Crown)]
    [InlineData("more than one can hold", Coins, Market.Crown, Market.Berries, Market.Crown)]
    [InlineData("paid in the wrong currency", Coins, Market.CoinPack)]
    [InlineData("paid in the wrong currency", Gems, Market.Berries)]
    [InlineData("not for sale", Coins, Market.Fox)]
    [InlineData("not in the catalogue", Coins, Market.Berries, 99)]
    [InlineData("paid in an unknown currency", 3, Market.Berries)]
    [InlineData("nothing", Coins)]
    public async Task A_refused_purchase_changes_nothing(string reason, int currency, params int[] items)
    {
        // Only the first case is short of money. The others get 5000 coins, so that they are
        // refused for the named reason and not for the price.
        await using Market market = await Market.Open(coins: reason.StartsWith("more than the player", StringComparison.Ordinal) ? 499 : 5000);
        (int, int) balanceBefore = market.Wallet;
        Assert.False(market.Buy(currency, items).Success, reason);
        Assert.Equal(balanceBefore, market.Wallet);
        Assert.Empty(market.Held());
    }

    [Fact]
    public async Task A_sale_price_is_valid_for_a_minute_after_its_end_and_returns_weekly()
    {
        await using Market market = await Market.Open();
        var end = new DateTimeOffset(2026, 2, 4, 0, 0, 0, TimeSpan.Zero);
        // Berries cost 23 in the sale and 25 otherwise. The sale ends at midnight, still counts 59
        // seconds later but not after 61, and is back six days after its end.
        foreach ((DateTimeOffset time, int price) in new[] { (end, 23), (end.AddSeconds(59), 23), (end.AddSeconds(61), 25), (end.AddDays(6), 23) })
        {
            market.Clock.Now = time;
            int balanceBefore = market.Wallet.Coins;
            Assert.True(market.Buy(Coins, Market.Berries).Success);
            Assert.Equal(price, balanceBefore - market.Wallet.Coins);
        }

        ItemsInStoreData[] stores = market.GetStores(7, 150);
        Assert.Equal([7, 150], stores.Select(static store => store.ID!.Value));
        // A store without content is still answered, in the requested place, but with null instead
        // of a list of items.
        Assert.Null(stores[0].Items);
        // The list shows the regular price even while the sale runs; the reduction is told
        // separately in SalesAtStore.
        Assert.Equal(25, stores[1].Items![0].Cost);
        Assert.Equal([105, 106], stores[1].SalesAtStore!.Select(static sale => sale.PriceChangeId));
        // The dates move on with the weekly repetition: the start given is that of the current
        // round, not of the one that ended on 4 February.
        Assert.Equal(end.AddDays(6).UtcDateTime, stores[1].SalesAtStore![0].StartDate);
    }

    [Fact]
    public async Task A_sale_without_dates_always_counts()
    {
        await using Market market = await Market.Open();
        Assert.Equal([1], market.GetStores(160)[0].SalesAtStore!.Select(static sale => sale.PriceChangeId));
        // The fawn costs 100 of the 1000 coins here, with no date in the sale that could rule it
        // out.
        Assert.Equal(900, market.Buy(Coins, store: 160, [Market.Fawn]).UserGameCurrency!.GameCurrency);
    }

    [Fact]
    public async Task Nested_packs_are_unpacked_but_chests_in_them_stay_closed()
    {
        await using Market market = await Market.Open();
        CommonInventoryResponse response = market.Buy(Coins, Market.Picnic);
        // The inner packs are resolved down to six single berries, while the chest is handed over
        // as an item, since opening it is a separate request.
        Assert.Equal([.. Enumerable.Repeat(Market.Berries, 6), Market.Chest], response.CommonInventoryIDs.Select(static line => line.ItemID));
        Assert.Equal(1000, response.UserGameCurrency!.GameCurrency);
        Assert.Equal((6, 1), (market.Count(Market.Berries), market.Count(Market.Chest)));
    }

    [Fact]
    public async Task A_bought_seal_is_opened_at_once_and_lists_its_character_first()
    {
        await using Market market = await Market.Open();
        CommonInventoryResponse response = market.Buy(Gems, Market.Seal, Market.Seal);
        Assert.Equal([Market.Fox, Market.Fox], response.CommonInventoryIDs.Select(static line => line.ItemID));
        // Unlike berries, characters are not stacked: each fox has an entry of its own, with one
        // use.
        Assert.NotEqual(response.CommonInventoryIDs[0].CommonInventoryID, response.CommonInventoryIDs[1].CommonInventoryID);
        // PrizeItems links what was bought to what came out of it: the seal is the item, the fox
        // its prize and also the first of the mystery prizes.
        Assert.Equal(
            (Market.Seal, Market.Fox, Market.Fox),
            (response.PrizeItems[0].ItemID, response.PrizeItems[0].PrizeItemID, response.PrizeItems[0].MysteryPrizeItems[0].ItemID));
        Assert.Equal([1, 1], market.Held().Select(static entry => entry.Uses));
    }

    [Fact]
    public async Task A_chest_is_opened_only_once_if_the_response_is_lost()
    {
        await using Market market = await Market.Open(coins: 0);
        market.Give(Market.Chest, 2);
        // Cuts off one answer to the redeem request, after which the call must still yield a
        // result. Of the two chests exactly one may be gone.
        market.Backend.Faults.Add(new Fault(FaultKind.CutOff, "/RedeemItems", Times: 1));
        CommonInventoryResponse response = market.OpenBoxes(Market.Chest);
        Assert.Equal(1, market.Count(Market.Chest));

        // Two draws: each gives either a purse, which is listed in the response but paid into the wallet, or three berries.
        int purses = response.CommonInventoryIDs.Count(static line => line.ItemID == Market.Purse);
        int berries = response.CommonInventoryIDs.Count(static line => line.ItemID == Market.Berries);
        // Berries come in threes, so dividing by three turns them back into draws.
        Assert.Equal(2, purses + (berries / 3));
        // A purse is worth 50 coins. One purse and three berries, for example, must give 50 coins,
        // three held berries and no held purse.
        Assert.Equal((purses * 50, berries, 0), (market.Wallet.Coins, market.Count(Market.Berries), market.Count(Market.Purse)));
        Assert.Equal(response.CommonInventoryIDs.Select(static line => line.ItemID), response.PrizeItems.Select(static prize => prize.PrizeItemID));

        market.Give(Market.Fox);
        // One chest is left, so asking for two fails, as do a mix of chest and fox and an empty
        // request. The counts afterwards show that none of these used anything up.
        Assert.False(market.OpenBoxes(Market.Chest, Market.Chest).Success);
        Assert.False(market.OpenBoxes(Market.Chest, Market.Fox).Success);
        Assert.False(market.OpenBoxes().Success);
        Assert.Equal((1, 1), (market.Count(Market.Chest), market.Count(Market.Fox)));
    }

    [Fact]
    public async Task Everything_that_the_game_sells_can_be_bought_and_its_chests_opened()
    {
        // Uses the full content with a large balance, so that no purchase fails for lack of money.
        await using Market market = await Market.Open(1_000_000, 10_000, AllContent.Folder);
        ItemsInStoreData[] stores = market.GetStores(150, 151, 152, 153, 154);
        foreach ((ItemsInStoreData store, ItemData item) in stores.SelectMany(static store => store.Items!.Select(item => (store, item))))
        {
            CommonInventoryResponse response = market.Buy(item.GetPurchaseType(), store.ID!.Value, [item.ItemID]);
            Assert.True(response.Success, item.ItemName);
            // Items that are redeemed for coins go to the wallet and may therefore list no entry;
            // anything else must list at least one.
            Assert.True(response.CommonInventoryIDs?.Length > 0 || item.HasAttribute("CoinRedemptionValue"), item.ItemName);
        }
        foreach (int chest in new[] { 17301, 17302, 17303, 17311, 17312, 17313, 17321, 17322, 17323, 17351, 17352, 17353, 17354, 17355 })
        {
            market.Give(chest, 10);
            // Opens ten at once; each chest must give at least one line, so fewer than ten would
            // mean an empty draw.
            Assert.True(market.OpenBoxes([.. Enumerable.Repeat(chest, 10)]).CommonInventoryIDs.Length >= 10);
        }
    }

    [Fact]
    public async Task Sold_entries_are_paid_by_level_and_only_their_owner_can_sell_them()
    {
        await using Market market = await Market.Open(coins: 0);
        int[] foxes = [market.Give(Market.Fox), market.Give(Market.Fox), market.Give(Market.Fox)];
        Assert.True(market.SetLevel(foxes[0], "3"));
        Assert.True(market.SetLevel(foxes[2], "1000000"));
        // A fox brings 50 coins per level, and one without a level counts as level 1: 3 * 50 + 50
        // = 200.
        Assert.Equal(200, market.Sell(foxes[0], foxes[1]).UserGameCurrency!.GameCurrency);

        // Grants a fox to a random other player, to get an entry that exists but is not this
        // player's.
        int foreign = State.Ledger.Grant(market.Backend.State, Guid.NewGuid(), 0, 0, [new(Market.Fox, 1)])[0].EntryId;
        Assert.False(market.SetLevel(foreign, "1"));
        Assert.False(market.Sell(foxes[2], foreign).Success);
        // Naming an entry twice must not pay twice, so the whole sale is refused.
        Assert.False(market.Sell(foxes[2], foxes[2]).Success);
        Assert.Equal((200, 1), (market.Wallet.Coins, market.Count(Market.Fox)));
        // The level of 1,000,000 is accepted when set but paid only up to level 30, which gives 30
        // * 50 = 1500 coins.
        Assert.Equal(200 + (30 * 50), market.Sell(foxes[2]).UserGameCurrency!.GameCurrency);
        Assert.Empty(market.Held());
    }

    [Fact]
    public async Task The_game_can_add_only_allowed_items_and_remove_only_owned_ones()
    {
        await using Market market = await Market.Open();
        int berries = market.Give(Market.Berries, 5);
        // Mixes an addition, a change of zero and a removal. Only the two added fawns are listed
        // in the response; the zero changes nothing, and the removal takes the berries from 5 to
        // 3.
        CommonInventoryResponse response = market.Change(
            new() { ItemID = Market.Fawn, Quantity = 2 },
            new() { ItemID = Market.Berries, Quantity = 0 },
            new() { ItemID = Market.Berries, CommonInventoryID = berries, Quantity = -2 });
        Assert.Equal([Market.Fawn, Market.Fawn], response.CommonInventoryIDs.Select(static line => line.ItemID));
        Assert.Equal((2, 3), (market.Count(Market.Fawn), market.Count(Market.Berries)));
        Assert.NotEqual(response.CommonInventoryIDs[0].CommonInventoryID, response.CommonInventoryIDs[1].CommonInventoryID);

        int foreign = State.Ledger.Grant(market.Backend.State, Guid.NewGuid(), 0, 0, [new(Market.Berries, 9)])[0].EntryId;
        // In order: an item that may not be added, too large an amount, more than is held, a
        // number whose negation overflows int, another player's entry, and an entry that holds a
        // different item.
        CommonInventoryRequest[] refused =
        [
            new() { ItemID = Market.Berries, Quantity = 1 },
            new() { ItemID = Market.Fawn, Quantity = 1_000_000 },
            new() { ItemID = Market.Berries, Quantity = -4 },
            new() { ItemID = Market.Berries, Quantity = int.MinValue },
            new() { ItemID = Market.Berries, CommonInventoryID = foreign, Quantity = -1 },
            new() { ItemID = Market.Fawn, CommonInventoryID = berries, Quantity = -1 },
        ];
        // Each bad change follows the removal of one berry. That the count stays at 3 shows that a
        // request is carried out as a whole or not at all.
        Assert.All(refused, change => Assert.False(market.Change(new() { ItemID = Market.Berries, Quantity = -1 }, change).Success));
        Assert.Equal(3, market.Count(Market.Berries));
    }

    [Fact]
    public async Task A_creature_can_be_added_only_in_exchange_for_its_egg()
    {
        await using Market market = await Market.Open();
        int egg = market.Give(Market.Egg, 2);
        CommonInventoryRequest creature = new() { ItemID = Market.Fox, Quantity = 1 };
        // In order: no egg given, a zero change in place of an egg, one egg for two creatures, an
        // egg for something that is no creature, and three eggs when only two are held.
        CommonInventoryRequest[][] refused =
        [
            [creature],
            [new() { ItemID = Market.Berries, Quantity = 0 }, creature],
            [new() { ItemID = Market.Egg, CommonInventoryID = egg, Quantity = -1 }, creature, creature],
            [new() { ItemID = Market.Egg, CommonInventoryID = egg, Quantity = -1 }, new() { ItemID = Market.Crown, Quantity = 1 }],
            [new() { ItemID = Market.Egg, CommonInventoryID = egg, Quantity = -3 }, creature],
        ];
        Assert.All(refused, changes => Assert.False(market.Change(changes).Success));
        Assert.Equal((2, 0), (market.Count(Market.Egg), market.Count(Market.Fox)));
        // The same egg and creature pass when they match one to one; the response lists only the
        // creature, not the egg that was spent.
        CommonInventoryResponseItem hatched =
            Assert.Single(market.Change(new() { ItemID = Market.Egg, CommonInventoryID = egg, Quantity = -1 }, creature).CommonInventoryIDs);
        Assert.Equal((Market.Fox, 1, 1), (hatched.ItemID, market.Count(Market.Egg), market.Count(Market.Fox)));
    }

    /// <summary>
    /// The player starts with 1000 coins. Spending exactly 1000 is allowed and leaves 0, while 1001
    /// is refused with status 402 and leaves the balance as it was. The same status answers a gain
    /// of a million and int.MinValue.
    /// </summary>
    [Theory]
    [InlineData(-1000, 200, 0)]
    [InlineData(500, 200, 1500)]
    [InlineData(-1001, 402, 1000)]
    [InlineData(1_000_000, 402, 1000)]
    [InlineData(int.MinValue, 402, 1000)]
    public async Task Payments_beyond_the_balance_and_implausible_gains_are_refused(int amount, int status, int expectedCoins)
    {
        await using Market market = await Market.Open();
        Assert.Equal(status, market.Call(ServiceFamily.Content, "SetGameCurrency", [("amount", $"{amount}")]).StatusCode);
        Assert.Equal(expectedCoins, Market.Read<int>(market.Call(ServiceFamily.Content, "GetGameCurrency", [])));
    }

    [Fact]
    public async Task An_item_is_removed_with_its_last_use()
    {
        await using Market market = await Market.Open();
        int berries = market.Give(Market.Berries, 2);
        Assert.True(Use(berries, 1));
        // One use is left, so asking for two is refused as a whole instead of using up the
        // remainder; zero and negative numbers are refused too.
        Assert.False(Use(berries, 2));
        Assert.False(Use(berries, 0));
        Assert.False(Use(berries, -1));
        Assert.Equal(1, market.Count(Market.Berries));
        Assert.True(Use(berries, 1));
        Assert.Empty(market.Held());

        bool Use(int entry, int times) =>
            Market.Read<bool>(market.Call(ServiceFamily.Content, "UseInventory", [("userInventoryId", $"{entry}"), ("numberOfUses", $"{times}")]));
    }
}
