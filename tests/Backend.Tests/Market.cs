/*
 * Runs a backend on a tiny set of item, rule, store and sale tables and turns each shop action
 * into a short call for tests. Open is the way in: it builds the market, logs the player in, which
 * starts the backend, and then adds money. Most methods write their arguments as XML form fields,
 * send them with the inherited Call and parse the answer with Read, which fails the test on a
 * transport error. Open and Give write straight to the Ledger instead, so they set up a state
 * without going through a service.
 */
using System.Threading.Tasks;
using Backend.Services;
using Backend.State;
using Veltrix.Accounts;
using Veltrix.Items;
using Veltrix.Store;

namespace Backend.Tests;

/// <summary>A backend with a small catalogue, and a logged-in player who buys, opens and sells.</summary>
internal sealed class Market : PlayerSession
{
    /// <summary>
    /// These numbers repeat the ids in the Items table, and the rules, stores and sales refer to
    /// the same ids, so change them together.
    /// </summary>
    public const int Fox = 1, Berries = 2, Crown = 3, CoinPack = 4, Picnic = 5, Lunch = 6, Chest = 7, Seal = 8, Purse = 9, RareHero = 10, Fawn = 11, Egg = 12;

    /// <summary>
    /// Bundles nest here: Picnic holds two Lunches and a Chest, and each Lunch holds three Berries
    /// and a Purse, which makes six Berries, two Purses and a Chest once the Lunches are unpacked
    /// too. Chest has two prizes of equal weight, while Seal and RareHero have one prize each, so
    /// the chain from Seal to RareHero to Fox does not depend on chance.
    /// </summary>
    private const string Items = """
        <ItemList>
          <Items><id>1</id><c><cid>603</cid></c><ct>200</ct><sf>25</sf><u>1</u></Items>
          <Items><id>2</id><c><cid>590</cid></c><ct>25</ct></Items>
          <Items><id>3</id><ct>500</ct><im>1</im></Items>
          <Items><id>4</id><at><k>CoinRedemptionValue</k><v>1000</v></at><ct2>10</ct2></Items>
          <Items><id>5</id><ct>100</ct><r><t>Bundle</t><id>6</id><q>2</q></r><r><t>Bundle</t><id>7</id><q>1</q></r></Items>
          <Items><id>6</id><r><t>Bundle</t><id>2</id><q>3</q></r><r><t>Bundle</t><id>9</id><q>1</q></r></Items>
          <Items><id>7</id><r><t>Prize</t><id>9</id><wt>50</wt><q>1</q></r><r><t>Prize</t><id>2</id><wt>50</wt><q>3</q></r></Items>
          <Items><id>8</id><ct2>5</ct2><r><t>Prize</t><id>10</id><wt>1</wt><q>1</q></r></Items>
          <Items><id>9</id><at><k>CoinRedemptionValue</k><v>50</v></at></Items>
          <Items><id>10</id><r><t>Prize</t><id>1</id><wt>1</wt><q>1</q></r></Items>
          <Items><id>11</id><ct>200</ct><u>1</u></Items>
          <Items><id>12</id><r><t>UserSelection</t><id>1</id><q>1</q></r></Items>
        </ItemList>
        """;

    private const string Rules = """
        <ItemRules MostLevel="30">
          <Item ID="7" Draws="2" ClientGrant="true"/><Item ID="8" Draws="1"/><Item ID="10" DrawThrough="true"/><Item ID="11" ClientGrant="true"/>
        </ItemRules>
        """;

    /// <summary>
    /// Store 150 is the default of Buy, and the Sales table names stores 150 and 160 by number, so
    /// renumbering a store here would detach its sale.
    /// </summary>
    private const string Stores = """
        <GetStoreResponse>
          <Stores><i>150</i><s>Market</s><is><id>2</id></is><is><id>3</id></is><is><id>5</id></is><is><id>8</id></is></Stores>
          <Stores><i>153</i><s>Coins</s><is><id>4</id></is></Stores>
          <Stores><i>160</i><s>Bargains</s><is><id>11</id></is></Stores>
        </GetStoreResponse>
        """;

    /// <summary>All food is 10 % cheaper on Tuesdays, and the tests' clock starts on one. Fawns always cost half.</summary>
    private const string Sales = """
        <Sales>
          <Sale Store="150" Days="7"><SL><pcid>100</pcid><m>0.1</m><cids>590</cids><sd>2026-01-06T00:00:00Z</sd><ed>2026-01-07T00:00:00Z</ed></SL></Sale>
          <Sale Store="160" Days="7"><SL><pcid>1</pcid><m>0.5</m><iids>11</iids></SL></Sale>
        </Sales>
        """;

    private Market() : base(new TestContent().Add("server/Items.xml", Items)
        .Add("server/ItemRules.xml", Rules)
        .Add("server/Stores.xml", Stores)
        .Add("server/Sales.xml", Sales))
    {
    }

    /// <summary>Opens the market with a player who has some money, and with the small catalogue unless another content folder is given.</summary>
    public static async Task<Market> Open(int coins = 1000, int gems = 100, string? contentFolder = null)
    {
        var market = new Market();
        await market.LogIn(contentFolder);
        // Backend is null until LogIn has finished, so the money can only be granted now. The
        // player id is new, so the balance becomes exactly the given amounts.
        Ledger.Grant(market.Backend.State, market.Player, coins, gems, []);
        return market;
    }

    /// <summary>Returns the player's inventory entries as the game reads them.</summary>
    public UserItemData[] Held() => Read<CommonInventoryData>(Call(ServiceFamily.Content, "GetCommonInventory", [("ContainerId", "1")])).Item ?? [];

    /// <summary>
    /// Adds up the entries because a limited-use item has one entry for each piece: two foxes are
    /// two entries of 1. The result is 0 if the player holds none.
    /// </summary>
    public int Count(int item) => Held().Where(entry => entry.Item.ItemID == item).Sum(static entry => entry.Quantity);

    /// <summary>
    /// Returns the id of the first entry only; granting two limited-use items creates a second
    /// entry whose id is not returned.
    /// </summary>
    public int Give(int item, int quantity = 1) => Ledger.Grant(Backend.State, Player, 0, 0, [new ItemAmount(item, quantity)])[0].EntryId;

    /// <summary>
    /// Plain numbers after the currency are all items, as in Buy(1, 2, 3); the overload with a
    /// store is chosen only when the third argument is an array.
    /// </summary>
    public CommonInventoryResponse Buy(int currency, params int[] items) => Buy(currency, store: 150, items);

    /// <summary>
    /// The indexes point into the field list above them, so the signature covers storeId,
    /// itemIDArrayXml, ContainerId and currencyType in that order. Reordering the fields means
    /// changing the indexes too.
    /// </summary>
    public CommonInventoryResponse Buy(int currency, int store, int[] items) => Read<CommonInventoryResponse>(Call(
        ServiceFamily.Content,
        "PurchaseItems",
        [("itemIDArrayXml", XmlRecords.WriteText(items)), ("currencyType", $"{currency}"), ("storeId", $"{store}"), ("ContainerId", "1")],
        signedFields: [2, 0, 3, 1]));

    public ItemsInStoreData[] GetStores(params int[] ids) =>
        Read<GetStoreResponse>(
            Call(ServiceFamily.ItemStore, "GetStore", [("getStoreRequest", XmlRecords.WriteText(new GetStoreRequest { StoreIDs = ids }))])).Stores!;

    public CommonInventoryResponse OpenBoxes(params int[] items) =>
        Read<CommonInventoryResponse>(
            Call(ServiceFamily.ContentV2, "RedeemItems", [("request", XmlRecords.WriteText(new RedeemRequest { ItemID = items, RedeemItemFetchCount = 5 }))]));

    public CommonInventoryResponse Change(params CommonInventoryRequest[] changes) =>
        Read<CommonInventoryResponse>(
            Call(ServiceFamily.Content, "SetCommonInventory", [("commonInventoryRequestXml", XmlRecords.WriteText(changes)), ("ContainerId", "1")]));

    /// <summary>
    /// Takes inventory entry ids, such as Give returns, and not item ids.
    /// </summary>
    public CommonInventoryResponse Sell(params int[] entries)
    {
        var sale = new SellItemsRequest { ContainerID = 1, UserInventoryCommonIDs = entries, UserItemAttributeName = "Level" };
        return Read<CommonInventoryResponse>(Call(ServiceFamily.ContentV2, "SellItems", [("sellItemsRequest", XmlRecords.WriteText(sale))]));
    }

    /// <summary>
    /// The level is sent as the given text, so a value that is not a number can be tried as well.
    /// </summary>
    public bool SetLevel(int entry, string level) => Read<bool>(Call(
        ServiceFamily.Content,
        "SetCommonInventoryAttribute",
        [("commonInventoryID", $"{entry}"), ("pairxml", XmlRecords.WriteText(new PairData { Pairs = [new Pair { PairKey = "Level", PairValue = level }] }))]));
}
