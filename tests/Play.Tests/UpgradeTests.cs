/*
 * Runs character upgrades against a test backend whose requests can be made to fail, and compares
 * level, cards, stardust, coins and gems before and after. The constructor begins a game in a
 * temporary folder and buys the stardust that upgrades use up. Upgrade waits for the reported
 * result, while the static Begin only starts an upgrade and leaves the waiting to its caller.
 * Restart ends the run, begins another on the same folder, resumes a pending upgrade and waits
 * until none is left, so the state read after it is final.
 */
using System.IO;
using Backend.Faults;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;

namespace Play.Tests;

/// <summary>An upgrade takes several requests. Whatever happens to one of them, the player gets the whole upgrade or pays nothing.</summary>
public sealed class UpgradeTests : IDisposable
{
    private const int Stardust = 17431, Market = 154;
    /// <summary>
    /// One failure with this status ends an upgrade with ERROR. A single failure with the default
    /// status 500 is expected to be overcome within the same call.
    /// </summary>
    private const int REFUSED = 403;
    /// <summary>
    /// These are compared with the last part of a request's path. UsedUp is also the beginning of
    /// Attributes, so a plain prefix test would confuse the two.
    /// </summary>
    private const string Attributes = "SetCommonInventoryAttribute", Payment = "SetGameCurrency", Purchase = "PurchaseItems", UsedUp = "SetCommonInventory";

    /// <summary>
    /// Shared by successive runs of one test, so it must outlive each of them and is deleted only
    /// in Dispose.
    /// </summary>
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-upgrade-");
    private GameRun run;

    public UpgradeTests()
    {
        run = Begin();
        BuyStardust();
    }

    /// <summary>
    /// Looked up on each use, because Restart initialises the inventory again and a kept reference
    /// could belong to the earlier run.
    /// </summary>
    private static CommonInventoryData Inventory => CommonInventoryData.pInstance!;

    /// <summary>
    /// The first character is the one upgraded and the last is the card used up for it.
    /// </summary>
    private static UserItemData[] Characters => Inventory.GetItems(ItemCategory.CHARACTER_CATEGORYID)!;

    /// <summary>What an upgrade changes: the character's level, and what the player pays with.</summary>
    private static (int Level, int Cards, int Stardust, int Coins, int Gems) PlayerState =>
        (DataManager.GetLevel(Characters[0]), Characters.Length, Inventory.GetQuantity(Stardust), Money.pGameCurrency, Money.pCashCurrency);

    public void Dispose()
    {
        // The run uses the folder, so it has to end before the folder is deleted.
        run.Dispose();
        folder.Delete(recursive: true);
    }

    /// <summary>
    /// SUCCESS means that the failure is overcome within the call, and ERROR that nothing is paid,
    /// even after a restart. Null means that the call reports ERROR because the failures go on, but
    /// the upgrade is still completed after the restart.
    /// </summary>
    [Theory]
    [InlineData(null, FaultKind.Error, 0, UpgradeResult.SUCCESS)]
    [InlineData(Attributes, FaultKind.Error, 1, UpgradeResult.ERROR, REFUSED)]
    [InlineData(Payment, FaultKind.Error, 1, UpgradeResult.ERROR, REFUSED)]
    [InlineData(UsedUp, FaultKind.Error, 1, UpgradeResult.ERROR, REFUSED)]
    [InlineData(Payment, FaultKind.Error, 1, UpgradeResult.SUCCESS)]
    [InlineData(Attributes, FaultKind.CutOff, 1, UpgradeResult.SUCCESS)]
    [InlineData(Payment, FaultKind.CutOff, 1, UpgradeResult.SUCCESS)]
    [InlineData(Attributes, FaultKind.Garbage, 1, UpgradeResult.SUCCESS)]
    [InlineData(Payment, FaultKind.Garbage, 1, UpgradeResult.SUCCESS)]
    [InlineData(Payment, FaultKind.HangUp, 1, UpgradeResult.SUCCESS)]
    [InlineData(UsedUp, FaultKind.CutOff, 1, UpgradeResult.SUCCESS)]
    [InlineData(Attributes, FaultKind.HangUp, 1000, null)]
    [InlineData(Attributes, FaultKind.CutOff, 1000, null)]
    [InlineData(Payment, FaultKind.HangUp, 1000, null)]
    [InlineData(Payment, FaultKind.CutOff, 1000, null)]
    [InlineData(UsedUp, FaultKind.CutOff, 1000, null)]
    public void An_upgrade_is_made_and_paid_once_or_not_at_all(string? call, FaultKind kind, int times, UpgradeResult? expected, int status = 500)
    {
        // The time limit for retries counts from the call, not from the start of the game.
        run.Hand.Wait(20f);
        var before = PlayerState;
        AddFault(call, kind, times, status);
        UpgradeResult result = Upgrade(300, Currency.SOFT_CURRENCY, 100f);
        Assert.Equal(expected ?? UpgradeResult.ERROR, result);
        // A completed upgrade takes one card, 5 stardust and 300 coins, so the 10 stardust bought
        // at the start become 5. Gems stay the same, because this upgrade is paid with coins.
        var after = expected == UpgradeResult.ERROR ? before : (before.Level + 1, before.Cards - 1, before.Stardust - 5, before.Coins - 300, before.Gems);
        // With null the upgrade is still pending here and may be partly carried out, so the state
        // is compared only after the restart.
        if (expected is not null)
        {
            Assert.Equal(after, PlayerState);
        }
        // Settled upgrades are restarted too, which shows that resuming neither pays a second time
        // nor brings back a refused upgrade.
        Restart();
        Assert.Equal(after, PlayerState);
        Assert.False(ItemManager.pIsUpgrading);
    }

    [Theory]
    [InlineData(Attributes, Currency.SOFT_CURRENCY)]
    [InlineData(Payment, Currency.SOFT_CURRENCY)]
    [InlineData(Purchase, Currency.HARD_CURRENCY)]
    [InlineData(UsedUp, Currency.HARD_CURRENCY)]
    public void An_upgrade_is_completed_after_a_restart_if_the_game_ends_in_the_middle(string call, Currency currency)
    {
        var before = PlayerState;
        bool isRequested = false;
        // Once set, the flag stays set when requests with other paths follow.
        run.Backend.Faults.RequestReceived += path => isRequested |= path.EndsWith("/" + call, StringComparison.Ordinal);
        AddFault(call, FaultKind.CutOff, 1000);
        // The result is ignored, because the test ends the game as soon as the chosen request has
        // arrived.
        Begin(100, currency, 100f, static _ => { });
        run.WaitUntil(() => isRequested, call);
        // The faults were added to the backend of the run that ends here. The test relies on the
        // next run being free of them, although far fewer than 1000 have been used.
        Restart();
        (int coins, int gems) = currency == Currency.SOFT_CURRENCY ? (100, 0) : (0, 100);
        Assert.Equal((before.Level + 1, before.Cards - 1, before.Stardust - 5, before.Coins - coins, before.Gems - gems), PlayerState);
    }

    /// <summary>The first request may have been carried out although its response is lost.</summary>
    [Theory]
    [InlineData(Attributes, FaultKind.Error)]
    [InlineData(Attributes, FaultKind.CutOff)]
    [InlineData(Payment, FaultKind.Error)]
    [InlineData(Payment, FaultKind.CutOff)]
    [InlineData(UsedUp, FaultKind.Error)]
    [InlineData(UsedUp, FaultKind.CutOff)]
    public void An_upgrade_is_completed_after_a_restart_if_the_server_kept_failing(string call, FaultKind first)
    {
        var before = PlayerState;
        // Three failures are enough for the call to report ERROR, whereas the tests above expect a
        // single one to be overcome.
        AddFault(call, first, 3);
        Assert.Equal(UpgradeResult.ERROR, Upgrade(300, Currency.SOFT_CURRENCY, 100f));
        AddFault(call, FaultKind.Error, 1000);
        // Tries again within the same game. The second of waiting lets this attempt meet the new
        // errors before the restart.
        PaidChange.Resume();
        run.Hand.Wait(1f);
        Restart();
        Assert.Equal((before.Level + 1, before.Cards - 1, before.Stardust - 5, before.Coins - 300, before.Gems), PlayerState);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Gems_paid_for_a_failed_upgrade_count_for_the_next_try(bool isRestarted)
    {
        var before = PlayerState;
        // This is the price that the upgrades below pass as their cost. After the failed try it
        // has to be 0.
        Assert.Equal(100, ItemManager.GetStarPrice(DataManager.pInstance.GetStarLevelUpData(StarLevel.STAR_5)!));
        // The cards are refused only after the gems have been paid, so the gems are gone while
        // level, cards and stardust stay as they were.
        AddFault(UsedUp, FaultKind.Error, 1, REFUSED);
        Assert.Equal(UpgradeResult.ERROR, Upgrade(100, Currency.HARD_CURRENCY, 100f));
        if (isRestarted)
        {
            Restart();
        }
        Assert.Equal(before with { Gems = before.Gems - 100 }, PlayerState);
        Assert.Equal(0, ItemManager.GetStarPrice(DataManager.pInstance.GetStarLevelUpData(StarLevel.STAR_5)!));
        // The cost passed is still 100, but the gems already paid cover it: both tries together
        // take 100 gems, not 200.
        Assert.Equal(UpgradeResult.SUCCESS, Upgrade(100, Currency.HARD_CURRENCY, 100f));
        Assert.Equal((before.Level + 1, before.Cards - 1, before.Stardust - 5, before.Coins, before.Gems - 100), PlayerState);
    }

    [Fact]
    public void An_upgrade_continues_when_the_connection_is_back()
    {
        var before = PlayerState;
        AddFault(Payment, FaultKind.HangUp, 3);
        Assert.Equal(UpgradeResult.ERROR, Upgrade(300, Currency.SOFT_CURRENCY, 100f));
        // Asking again while the first upgrade is pending must not add another one. In the end
        // there is one more level and 300 coins less, not 600.
        Assert.Equal(UpgradeResult.ERROR, Upgrade(300, Currency.SOFT_CURRENCY, 100f));
        // Nothing calls PaidChange.Resume here, so the pending upgrade has to go on by itself.
        run.WaitUntil(static () => !ItemManager.pIsUpgrading);
        Assert.Equal((before.Level + 1, before.Cards - 1, before.Stardust - 5, before.Coins - 300, before.Gems), PlayerState);
    }

    [Fact]
    public void A_delayed_upgrade_keeps_changes_made_in_the_meantime()
    {
        int level = DataManager.GetLevel(Characters[0]);
        AddFault(Attributes, FaultKind.HangUp, 3);
        Assert.Equal(UpgradeResult.ERROR, Upgrade(300, Currency.SOFT_CURRENCY, 100f));
        bool isSaved = false;
        // Changes another attribute of the same character while its new level is pending. The
        // delayed upgrade must add the level without putting back the old energy.
        ItemManager.UpdateItemPairData(Characters[0], DataManager.CURRENT_ENERGY, "7", syncWithServer: true, success => isSaved = success);
        run.WaitUntil(() => isSaved);
        BuyStardust();
        PaidChange.Resume();
        run.WaitUntil(static () => !ItemManager.pIsUpgrading);
        // 10 from the constructor, 10 bought in the meantime, less 5 for the upgrade. Writing back
        // a quantity worked out before the purchase would lose the second 10.
        Assert.Equal(15, Inventory.GetQuantity(Stardust));
        Restart();
        Assert.Equal(15, Inventory.GetQuantity(Stardust));
        Assert.Equal(
            (level + 1, 7),
            (DataManager.GetLevel(Characters[0]), DataManager.GetPairDataIntAttribute(Characters[0].UserItemAttributes, DataManager.CURRENT_ENERGY, 0)));
    }

    [Fact]
    public void An_upgrade_costs_its_full_price_even_if_it_fails()
    {
        var before = PlayerState;
        // A chance of 0 gives FAILED, which is an upgrade carried out without luck: the card, the
        // stardust and the coins are gone and only the level stays. ERROR, in contrast, takes
        // nothing here.
        Assert.Equal(UpgradeResult.FAILED, Upgrade(300, Currency.SOFT_CURRENCY, 0f));
        Assert.Equal((before.Level, before.Cards - 1, before.Stardust - 5, before.Coins - 300, before.Gems), PlayerState);
        before = PlayerState;
        Assert.Equal(UpgradeResult.SUCCESS, Upgrade(100, Currency.HARD_CURRENCY, 100f));
        Assert.Equal((before.Level + 1, before.Cards - 1, before.Stardust - 5, before.Coins, before.Gems - 100), PlayerState);
        before = PlayerState;
        // The two upgrades before used up all 10 stardust, so this one can't be paid for and must
        // leave everything unchanged.
        Assert.Equal(UpgradeResult.ERROR, Upgrade(100, Currency.HARD_CURRENCY, 100f));
        Restart();
        Assert.Equal(before, PlayerState);
    }

    private void BuyStardust()
    {
        // Worked out before the purchase, so that a second purchase in the same test waits for its
        // own 10 and isn't satisfied by the earlier ones.
        int expected = Inventory.GetQuantity(Stardust) + 10;
        Inventory.AddPurchaseItem(Stardust, 10);
        bool isBought = false;
        Inventory.DoPurchase(ItemPurchaseType.GameCurrency, Market, answer => isBought = answer is { Success: true });
        run.WaitUntil(() => isBought && Inventory.GetQuantity(Stardust) == expected);
    }

    private GameRun Begin()
    {
        var game = new GameRun(userFolder: folder.FullName);
        game.LogIn();
        UserInfo.Init();
        Money.Init();
        CommonInventoryData.Init();
        EngineObject.Instantiate(game.Game.Assets.LoadBuiltIn<SceneObject>("PfDataManager")!);
        // The tests read these through static properties without checking for null, so the run is
        // handed out only when all of them are ready.
        game.WaitUntil(static () => UserInfo.pIsReady && Money.pIsReady && CommonInventoryData.pIsReady && Finder.OfType<DataManager>() != null);
        return game;
    }

    private void Restart()
    {
        // Both runs use the same folder, so the old one ends before the new one begins.
        run.Dispose();
        run = Begin();
        PaidChange.Resume();
        run.WaitUntil(static () => !ItemManager.pIsUpgrading);
    }

    /// <summary>Applies the fault to this request only, not to others whose names begin with the same text.</summary>
    private void AddFault(string? call, FaultKind kind, int times, int status = 500)
    {
        run.Backend.Faults.RequestReceived += path =>
        {
            // The count goes down only for matching paths, because it is tested last. With times 1
            // the first match finds 1 and gets a fault, and the second finds 0 and passes. A null
            // call never matches, so no fault is added.
            if (call is not null && path.EndsWith("/" + call, StringComparison.Ordinal) && times-- > 0)
            {
                run.Backend.Faults.Add(new Fault(kind, call, Times: 1, status));
            }
        };
    }

    private UpgradeResult Upgrade(int cost, Currency currency, float chance)
    {
        UpgradeResult? result = null;
        Begin(cost, currency, chance, answer =>
        {
            // A second answer to the same upgrade fails the test here instead of replacing the
            // first.
            Assert.Null(result);
            result = answer;
        });
        run.WaitUntil(() => result is not null);
        return result!.Value;
    }

    private static void Begin(int cost, Currency currency, float chance, OnItemUpgradeResult onResult)
    {
        // The player needs at least two characters, or the first and the last would be the same
        // one. The new level is the present one plus 1, passed as text.
        UserItemData character = Characters[0];
        ItemManager.UpgradeItem(
            character, new() { [DataManager.LEVEL] = $"{DataManager.GetLevel(character) + 1}" }, 5, cost, chance, currency, onResult, [Characters[^1]]);
    }
}
