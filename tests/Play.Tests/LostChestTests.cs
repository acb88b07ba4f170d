/*
 * Runs the hub against the test backend while the answers to redemptions get lost, and compares
 * three records: the answers stored by the server, its inventory table and the inventory in the
 * game. Both tests follow one cycle: count what the server has, make the responses fail, open a
 * chest, let the game recover, then call AssertComplete. The first test recovers in the running
 * game once the faults are cleared, the second in a new game started from a copy of the folder.
 * The count must be taken before the first chest, because the expected items are that count plus
 * the prizes of the stored answers.
 */
using System.IO;
using System.Text;
using Backend.Faults;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>
/// The server opens a chest but the response is lost, three times in a row. The player must still get the contents of each chest,
/// exactly once.
/// </summary>
public sealed class LostChestTests : IDisposable
{
    private const int CHEST = 17313;

    /// <summary>
    /// xUnit creates the class anew for each test, so each one begins with an empty folder. The
    /// copies of killed games lie inside it and are deleted with it.
    /// </summary>
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-chest-");

    private static CommonInventoryData Inventory => CommonInventoryData.pInstance!;

    /// <summary>The player's inventory as the game shows it.</summary>
    private static string InventoryInGame => string.Join('\n', Enumerable.Range(1, 1000)
        .SelectMany(static category => Inventory.GetItems(category) ?? [])
        .Distinct()
        .OrderBy(static entry => entry.UserInventoryID)
        .Select(static entry => $"{entry.UserInventoryID}: {entry.Quantity} of {entry.Item.ItemID}"));

    public void Dispose() => folder.Delete(recursive: true);

    [Fact]
    public void The_contents_of_a_chest_appear_when_the_services_work_again()
    {
        using var stage = new HubStage(folder.FullName);
        Dictionary<int, int> expected = CountItemsOnServer(stage.Run);
        for (int chest = 1; chest <= 3; chest++)
        {
            LoseResponses(stage.Run);
            bool isOver = false;
            OpenChest(() => isOver = true);
            stage.Run.WaitUntil(() => isOver);
            // The display has closed, but without an answer the chest must still be in the
            // inventory, or the game would have nothing left to redeem.
            Assert.Equal(1, Inventory.GetQuantity(CHEST));
            stage.Run.Backend.Faults.Clear();
            // Nothing here asks for another try: the game has to repeat the redemption by itself,
            // which uses up the chest.
            stage.Run.WaitUntil(static () => Inventory.GetQuantity(CHEST) == 0);
            stage.Run.Hand.Wait(1f);
            AssertComplete(stage.Run, expected, chest);
        }
    }

    [Fact]
    public void The_contents_of_a_chest_appear_after_the_game_was_killed()
    {
        string playedFolder = folder.FullName;
        Dictionary<int, int>? expected = null;
        for (int chest = 1; chest <= 3; chest++)
        {
            // The folders form a chain: chest 1 is opened in the outer folder and copied to "1",
            // chest 2 is opened in "1" and copied to "2".
            string killedFolder = Path.Combine(folder.FullName, $"{chest}");
            using (var stage = new HubStage(playedFolder))
            {
                // Counted in the first round only, since later inventories already contain prizes.
                expected ??= CountItemsOnServer(stage.Run);
                LoseResponses(stage.Run);
                OpenChest(static () => { });
                // A stored answer proves that the server has opened the chest. The copy is made
                // before the stage is disposed, so nothing that an orderly end writes gets into
                // it.
                stage.Run.WaitUntil(() => ReadPrizes(stage.Run).Count == chest);
                KillTests.CopyAsKilled(playedFolder, killedFolder);
            }
            playedFolder = killedFolder;
            using (var stage = new HubStage(playedFolder))
            {
                stage.Run.Hand.Wait(1f);
                AssertComplete(stage.Run, expected, chest);
            }
        }
    }

    /// <summary>The server opens the next chest, but the response is lost and all retries fail.</summary>
    private static void LoseResponses(GameRun run)
    {
        run.Backend.Faults.Add(new Fault(FaultKind.CutOff, "RedeemItems", Times: 1));
        // Without Times, this fault stays until the faults are cleared, while the one above is
        // used up by a single request.
        run.Backend.Faults.Add(new Fault(FaultKind.Error, "RedeemItems"));
    }

    private static void OpenChest(Action onClosed)
    {
        Inventory.AddItem(CHEST);
        UiRewardDisplay.DisplayRewardDrop(
            opening =>
            {
                opening.OnOkButtonClicked += onClosed;
                opening.AddLootBoxRewards(CHEST);
                opening.RedeemAllRewards();
            },
            container: null,
            allowSell: true);
    }

    /// <summary>Checks that the player has the earlier items and the contents of each chest, both in the game and on the server.</summary>
    private static void AssertComplete(GameRun run, Dictionary<int, int> itemsBefore, int chests)
    {
        List<CommonInventoryResponse> responses = ReadPrizes(run);
        Assert.Equal(chests, responses.Count);
        // A copy, because the caller passes the same base for each chest. With a base of two of
        // item 7, prizes 7 and 9 give three of 7 and one of 9. Coins and cash are left out here
        // and compared as currency below.
        var expected = new Dictionary<int, int>(itemsBefore);
        foreach (ItemData prize in responses.SelectMany(static answer => answer.PrizeItems)
            .Select(static prize => prize.MysteryPrizeItems[0])
            .Where(static item => !item.IsCoin() && !item.IsVCash()))
        {
            expected[prize.ItemID] = expected.GetValueOrDefault(prize.ItemID) + 1;
        }
        Assert.Equal(expected.OrderBy(static item => item.Key), CountItemsOnServer(run).OrderBy(static item => item.Key));
        List<string> inventoryOnServer = run.Backend.State.Query(
            $"SELECT id || ': ' || quantity || ' of ' || item FROM inventory ORDER BY id", static row => row.GetString(0));
        // Both texts have one line per entry, ordered by its ID, so this also finds entries that
        // are split or numbered differently.
        Assert.Equal(string.Join('\n', inventoryOnServer), InventoryInGame);
        Assert.Equal((responses[^1].UserGameCurrency!.GameCurrency, responses[^1].UserGameCurrency!.CashCurrency), (Money.pGameCurrency, Money.pCashCurrency));
        Assert.All(Inventory.GetItems(ItemCategory.CHARACTER_CATEGORYID)!.Skip(4), static hero =>
            Assert.NotEqual("", DataManager.GetPairDataAttribute(hero.UserItemAttributes, DataManager.STAR_LEVEL, "")));
    }

    /// <summary>
    /// An item can lie in several rows: quantities of 2 and 3 count as 5.
    /// </summary>
    private static Dictionary<int, int> CountItemsOnServer(GameRun run) =>
        run.Backend.State.Query($"SELECT item, sum(quantity) FROM inventory GROUP BY item", static row => (row.GetInt32(0), row.GetInt32(1))).ToDictionary();

    /// <summary>Returns the contents of the chests that the server has opened.</summary>
    internal static List<CommonInventoryResponse> ReadPrizes(GameRun run) => run.Backend.State.Query(
        $"SELECT body FROM answer WHERE method LIKE '%RedeemItems' ORDER BY ticks",
        static row => Utilities.DeserializeFromXml<CommonInventoryResponse>(Encoding.UTF8.GetString(row.GetFieldValue<byte[]>(0)))!);
}
