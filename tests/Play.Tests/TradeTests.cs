/*
 * Sends the game's inventory and shop requests to the test's own backend, without any screens. The
 * constructor signs a new player in, grants the same money on both sides and loads the inventory.
 * Each trade changes the game's copy, and AssertMatchesServer then reloads it from the server and
 * compares the two, so a trade that was lost or counted twice shows up as a difference.
 */
using Backend.Faults;
using Backend.State;

namespace Play.Tests;

/// <summary>Buys, opens, uses and sells items with the game's own requests. After each one, the game must have the same inventory as the server.</summary>
public sealed class TradeTests : IDisposable
{
    private const int STORE = 150;
    private const int CHEST = 17313;
    private const int BERRIES = 17401;
    private const int PICNIC = 17751;
    private const int TRUNK = 17753;

    private readonly GameRun run = new();
    /// <summary>
    /// A random ID gives each test a player without earlier trades.
    /// </summary>
    private readonly Guid player = Guid.NewGuid();

    public TradeTests()
    {
        ProductConfig.Init();
        run.WaitUntil(() => ProductConfig.pIsReady);
        // This configuration says which failures are retried.
        GameDataConfig.Init();
        run.WaitUntil(() => GameDataConfig.pIsReady);
        // The session has to be open before the inventory is loaded, as the token tells the server
        // whose items are requested.
        WebService.SetToken(run.Backend.Services.Sessions.Open(player));
        UserInfo.Init(new UserInfo { UserID = player.ToString() });
        // The grant must come before Load, or the chests would be missing from the game's copy.
        // Money is set by hand to the same 5000 and 1000, so both sides start out equal.
        Ledger.Grant(run.Backend.State, player, 5000, 1000, [new ItemAmount(CHEST, 2)]);
        Money.Init();
        Money.InitDefault();
        Money.SetMoney(new UserGameCurrency(5000, 1000) { UserID = player });
        Load();
    }

    private static CommonInventoryData Inventory => CommonInventoryData.pInstance!;

    /// <summary>All inventory entries. Money is left out, as it belongs to the wallet.</summary>
    private static string InventoryInGame => string.Join(" ", Enumerable.Range(1, 1000).SelectMany(static category => Inventory.GetItems(category) ?? [])
        .Select(static entry => $"{entry.Item.ItemID}:{entry.Quantity}#{entry.UserInventoryID}").Distinct().Order());

    /// <summary>
    /// The empty case runs the whole sequence without a fault. Each other case cuts off one
    /// response to the named method, after which the request is repeated. The server must recognise
    /// the repetition.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("/PurchaseItems")]
    [InlineData("/RedeemItems")]
    [InlineData("/SellItems")]
    [InlineData("/UseInventory")]
    [InlineData("/SetCommonInventory")]
    public void Every_trade_counts_once_even_if_a_response_is_lost(string lostMethod)
    {
        if (lostMethod.Length > 0)
        {
            run.Backend.Faults.Add(new Fault(FaultKind.CutOff, lostMethod, Times: 1));
        }
        Assert.True(Buy(PICNIC, 2));
        // Two picnics bring 6 berries in total. A repeated purchase that counted again would bring
        // more.
        Assert.Equal(6, Inventory.GetQuantity(BERRIES));
        Assert.True(Buy(TRUNK, 1));
        AssertMatchesServer();

        bool? isUsed = null;
        Inventory.UseItem(Inventory.FindItem(BERRIES)!, 1, (success, _, _) => isUsed = success, null);
        // Waits for success and not just for an answer, so a refused request doesn't get past this
        // point.
        run.WaitUntil(() => isUsed == true);
        AssertMatchesServer();

        UserItemData chest = Inventory.FindItem(CHEST)!;
        CommonInventoryResponse? prizes = null;
        // The same entry is listed twice to open both chests in one request, which takes the
        // quantity from 2 to 0.
        Inventory.RedeemItems([chest, chest], 1, answer => prizes = answer);
        run.WaitUntil(() => prizes is { Success: true });
        Assert.Equal(0, Inventory.GetQuantity(CHEST));
        AssertMatchesServer();

        bool? isSaved = null;
        // These two changes are made in the game first, and Save then reports them together.
        Inventory.AddItem(CHEST, 3);
        Inventory.RemoveItem(BERRIES, updateServer: false, 2);
        Inventory.Save((success, _, _) => isSaved = success);
        run.WaitUntil(() => isSaved == true);
        AssertMatchesServer();

        bool? isSold = null;
        Inventory.AddSellItem(Inventory.FindItem(BERRIES)!.UserInventoryID, 1);
        Inventory.DoSell(success => isSold = success);
        run.WaitUntil(() => isSold == true);
        run.Hand.Wait(1f);
        AssertMatchesServer();
    }

    [Fact]
    public void A_refused_purchase_costs_nothing()
    {
        (int, int) before = Ledger.GetBalance(run.Backend.State, player);
        string owned = InventoryInGame;
        // The first purchase is refused for its 900 units, the second because no item has the ID
        // 117401.
        Assert.False(Buy(PICNIC, 900));
        Assert.False(Buy(BERRIES + 100_000, 1));
        Assert.Equal((before, owned), (Ledger.GetBalance(run.Backend.State, player), InventoryInGame));
        AssertMatchesServer();
    }

    /// <summary>The second start can load the inventory, but can't report what was used up before.</summary>
    [Fact]
    public void Used_items_do_not_return_if_a_restart_cannot_report_them()
    {
        // Has no limit on how often it applies, so the report fails both when the chest is used
        // and after the restart.
        run.Backend.Faults.Add(new Fault(FaultKind.Error, "/SetCommonInventory"));
        Inventory.RemoveItem(CHEST, updateServer: true);
        run.Hand.Wait(1f);
        CommonInventoryData.Reset();
        Load();
        run.Backend.Faults.Clear();
        // The server still lists 2 chests at this point. The game has to remember the one that was
        // used and show 1, and the comparison below then proves that the server has learned of it.
        run.WaitUntil(() => Inventory.GetQuantity(CHEST) == 1);
        AssertMatchesServer();
    }

    public void Dispose() => run.Dispose();

    private void Load()
    {
        CommonInventoryData.ReInit();
        run.WaitUntil(() => CommonInventoryData.pIsReady);
    }

    private bool Buy(int item, int units)
    {
        ItemData? definition = null;
        // An unknown item gives no definition. The empty one put in its place ends the wait, so
        // the purchase is still sent and the server can refuse it.
        ItemData.Load(item, (_, found, _) => definition = found ?? new ItemData());
        run.WaitUntil(() => definition is not null);
        // Null means that no answer has come yet, and false that the purchase was refused. Only
        // null keeps the wait going.
        bool? isBought = null;
        Inventory.AddPurchaseItem(item, units);
        Inventory.DoPurchase(definition!.GetPurchaseType(), STORE, answer => isBought = answer is { Success: true });
        run.WaitUntil(() => isBought is not null);
        // New items may still need their definitions, so the inventory isn't read before these
        // have been loaded.
        run.WaitUntil(() => ItemData.pLoadingList.Count == 0);
        return isBought!.Value;
    }

    private void AssertMatchesServer()
    {
        // Must be taken before Load, which replaces the game's copy with the server's. Entries are
        // sorted and free of duplicates, so neither their order nor an item in several categories
        // matters.
        string owned = InventoryInGame;
        Load();
        Assert.Equal(InventoryInGame, owned);
        Assert.Equal(Ledger.GetBalance(run.Backend.State, player), (Money.pGameCurrency, Money.pCashCurrency));
    }
}
