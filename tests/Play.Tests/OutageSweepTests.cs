using System.IO;
using System.Text.RegularExpressions;
using Backend.Faults;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;

namespace Play.Tests;

/// <summary>
/// The connection is lost as a button is pressed. When it is back, the player has what everybody has who did the same without
/// any trouble, was not led to the title, and was told at most once. A usual run plays a day of all deeds with the worst
/// outages. QUILLHAVEN_FAULTS=1/1 tries every outage at every press of each deed; 2/8 the second eighth.
/// </summary>
public sealed partial class OutageSweepTests(GrowthSweepTests.Start start) : IClassFixture<GrowthSweepTests.Start>, IDisposable
{
    private const string BONUS = "the day's bonus";

    /// <summary>How long everything may take to be made up for.</summary>
    private const float Patience = 90f;

    /// <summary>The buttons of each deed, from the forest on.</summary>
    private static readonly Dictionary<string, string[]> deeds = new()
    {
        [BONUS] = ["BonusButton", "Day1/ClaimBtn"],
        ["a setting"] = ["Settings", "Stories"],
        ["another team"] = ["Team", "Edit", "Collection/Gale Owl", "Ready"],
        ["berries"] = ["Store", "Items/Berries", "Preview/Buy"],
        ["the day's deal"] = ["Store", "InfoBtn", "BuyBtn", "Yes"],
        ["a summon"] = ["Summons", "Leaf/Seal"],
        ["a rune"] = ["Team", "Collection/Cinder Scribe", "BtnRunes", "Slots/InventorySlot_2", "BtnEquip"],
        ["a training"] = ["Team", "Collection/Cinder Scribe", "BtnTrain", "Candle Imp", "Training/Button"],
        ["a meal"] = ["Feed", "PfUIPetFeedPopup/Feed"],
        ["the day's chest"] = ["RewardButton", "Step1"],
        ["an achievement"] = ["RewardButton", "AchievementTab", "6301/ClaimBtn"],
        ["other clothes"] = ["Figure", "Items/Acorn Cap", "Back", "Yes"],
        ["a defeat"] = ["World", "Whisperleaf Wood", "The First Page", "Go", "Battle", EverydayPlayer.LOSE],
        ["a victory"] = ["World", "Whisperleaf Wood", "The First Page", "Go", "Battle", EverydayPlayer.WIN],
    };

    private static readonly Outage[] outages =
    [
        .. from kind in (FaultKind[])[FaultKind.HangUp, FaultKind.CutOff] from seconds in (float[])[0.5f, 8f, 40f] select new Outage(kind, seconds),
        new(FaultKind.NoAnswer, 4f), new(FaultKind.Error, 4f), new(FaultKind.Late, 4f),
    ];

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-outage-");
    private readonly List<string> losses = [];
    private int games;

    public void Dispose() => folder.Delete(recursive: true);

    [Fact]
    public void An_outage_costs_nothing()
    {
        if (!FailureSweepTests.IsThorough)
        {
            Try([.. deeds.Keys], _ => [(new(FaultKind.HangUp, 0.5f), static (_, _) => true), (new(FaultKind.HangUp, 8f), static (_, press) => press == 0), (new(FaultKind.HangUp, 8f), IsLast), (new(FaultKind.CutOff, 40f), IsLast)]);
        }
        foreach (string deed in FailureSweepTests.IsThorough ? deeds.Keys.AsEnumerable() : [])
        {
            // Who comes home from a battle would be greeted with the bonus.
            Try(deeds[deed].Contains("Battle") ? [BONUS, deed] : [deed], presses => FailureSweepTests.Share(
                from lostAt in Enumerable.Range(0, presses) from outage in outages select (outage, (Func<string, int, bool>)((done, press) => done == deed && press == lostAt))));
        }
        Assert.True(losses.Count == 0, string.Join("\n", losses));

        static bool IsLast(string deed, int press) => press == deeds[deed].Length - 1;
    }

    /// <param name="lost">The press at which the services fall silent.</param>
    /// <param name="back">The press at which they answer again.</param>
    [Theory]
    [InlineData("a victory", 0, 4)]
    [InlineData("an achievement", 2, 3)]
    public void Silent_services_keep_nobody_waiting_for_long(string deed, int lost, int back)
    {
        string place = Path.Combine(folder.FullName, "silent");
        KillTests.Copy(start.Folder.FullName, place);
        using HubStage stage = GrowthSweepTests.Enter(place);
        GearWatch gear = new SceneObject("Watch").Add<GearWatch>();
        var player = new EverydayPlayer(stage.Run, [], new Outage(FaultKind.NoAnswer, 0f));
        string? trouble = player.Do(deeds[deed], press =>
        {
            if (press == lost)
            {
                stage.Run.Backend.Faults.Add(new Fault(FaultKind.NoAnswer, ".asmx"));
            }
            else if (press == back)
            {
                stage.Run.Backend.Faults.Clear();
            }
            return false;
        }, See);
        Assert.True(trouble is null, trouble + string.Join(" | ", player.Told));
        Assert.InRange(gear.Longest, 5f, 40f);
    }

    /// <param name="choose">Gets the number of presses of the last deed, and tells which outages begin with which press of a deed.</param>
    private void Try(string[] row, Func<int, IEnumerable<(Outage Outage, Func<string, int, bool> IsLost)>> choose)
    {
        HashSet<string> usual = [];
        Day healthy = Play(row, new Day("", 0, null), usual);
        Assert.True(healthy.Loss is null, healthy.Loss);
        foreach ((Outage outage, Func<string, int, bool> isLost) in choose(healthy.Presses))
        {
            string last = "";
            Day day = Play(row, healthy, usual, outage, (deed, press) =>
            {
                bool isNow = isLost(deed, press);
                last = isNow ? $"{deed}, press {press + 1}" : last;
                return isNow;
            });
            if (day.Loss is not null)
            {
                losses.Add($"{outage.Kind} for {outage.Seconds} s, {last}: {day.Loss}");
            }
        }
    }

    private Day Play(string[] row, Day healthy, HashSet<string> usual, Outage? outage = null, Func<string, int, bool>? isLost = null)
    {
        string place = Path.Combine(folder.FullName, $"game{++games}");
        KillTests.Copy(start.Folder.FullName, place);
        using HubStage stage = GrowthSweepTests.Enter(place);
        var player = new EverydayPlayer(stage.Run, usual, outage);
        int presses = 0;
        foreach (string deed in row)
        {
            int told = player.Told.Count;
            presses = player.Presses;
            string? trouble = player.Do(deeds[deed], press => isLost?.Invoke(deed, press) ?? false, See) ?? (player.Told.Count - told > 1 ? "told more than once" : null);
            presses = player.Presses - presses;
            if (trouble is not null)
            {
                return new Day("", presses, $"{deed}: {trouble} ({string.Join(" / ", player.Told.Skip(told))})");
            }
        }
        if (outage is null)
        {
            // What is sent in the background arrives.
            stage.Run.Hand.Wait(5f);
        }
        string account = "", differences = "";
        for (float waited = 0f; waited == 0f || (waited < Patience && differences.Length > 0); waited += 0.5f)
        {
            stage.Run.Hand.Wait(0.5f);
            account = Describe(stage.Run);
            differences = Differ(Shared(account), See(), "in the game") + (outage is null ? "" : Differ(healthy.Account, account, "in the account"));
        }
        return new Day(account, presses, differences.Length == 0 ? null : $"{differences}({string.Join(" / ", player.Told)})");
    }

    private static string Differ(string expected, string found, string where)
    {
        string[] before = expected.Split('\n'), after = found.Split('\n');
        return string.Concat(before.Except(after).Select(line => $"{line} is missing {where}; ").Concat(after.Except(before).Select(line => $"{line} is new {where}; ")));
    }

    /// <summary>What the game knows, too.</summary>
    private static string Shared(string account) => string.Join('\n', account.Split('\n').Where(static line => line.Split(' ')[0] is "wallet" or "entry" or "attribute" or "pair" or "points"));

    /// <summary>What the services know of the player. Whoever has the deal without the shop's answer may press its button again, and pays nothing.</summary>
    private static string Describe(GameRun run) => GrowthSweepTests.Describe(run) + "\n" + TimePattern().Replace(string.Join('\n', run.Backend.State.Query(
        $"""
        SELECT 'pair ' || key || ' ' || value FROM pair WHERE pairGroup > 1 AND user = {UserInfo.pInstance!.UserID} AND key <> {DataManager.DAILYDEALS_PURCHASED_ITEM}
        UNION ALL SELECT 'points ' || total FROM points WHERE type = 1 AND user = {UserInfo.pInstance!.UserID}
        UNION ALL SELECT 'level ' || land || ' ' || difficulty || ' ' || level FROM wonLevel
        UNION ALL SELECT 'task ' || taskGroup || ' ' || steps FROM taskCount
        UNION ALL SELECT 'reward ' || info FROM taskReward
        UNION ALL SELECT 'achievement ' || id FROM achievement
        ORDER BY 1
        """,
        static row => row.GetString(0))), "(time)");

    /// <summary>The same as the game knows it.</summary>
    private static string See()
    {
        UserItemData[] entries = [.. CommonInventoryData.pInstance.GetItems([.. Enumerable.Range(1, 1000)])!.Distinct().Where(static entry => entry.Quantity > 0)];
        return TimePattern().Replace(string.Join('\n',
        [
            $"wallet {Money.pGameCurrency} {Money.pCashCurrency}",
            .. entries.Select(static entry => $"entry {entry.Item.ItemID} {entry.Quantity}"),
            .. from entry in entries
               from pair in entry.UserItemAttributes?.pPairList ?? []
               where pair.PairValue.Length > 0 && pair.PairKey is not (EnergyManager.NEXT_REFILL_TIME or DataManager.DROP_TIME)
               select $"attribute {entry.Item.ItemID} {pair.PairKey} {pair.PairValue}",
            .. from pair in GamePairData.pPairData!.pPairList!.Concat(PlayerPairData.pPairData!.pPairList!)
               where pair.PairKey != DataManager.DAILYDEALS_PURCHASED_ITEM
               select $"pair {pair.PairKey} {pair.PairValue}",
            .. UserRankData.pInstance?.AchievementPointTotal is > 0 and var points ? [$"points {points}"] : Array.Empty<string>(),
        ]), "(time)");
    }

    /// <summary>Measures how long the player sees the gear turn.</summary>
    private sealed class GearWatch : Component
    {
        private float seen;

        public float Longest { get; private set; }

        protected override void OnCreated() => Runtime.Current.Scenes.Keep(Owner);

        protected override void OnFrame()
        {
            seen = Finder.ByName("PfUILoadingGears") != null ? seen + Runtime.Current.Time.UnscaledDelta : 0f;
            Longest = Math.Max(Longest, seen);
        }
    }

    /// <param name="Presses">Those of the last deed.</param>
    /// <param name="Loss">What was lost, if anything.</param>
    private sealed record Day(string Account, int Presses, string? Loss);

    [GeneratedRegex(@"\d{4}-\d\d-\d\dT[\d:.]+Z?|\d+:\d\d:\d\d [AP]M|(?<=/)\d{18}")]
    private static partial Regex TimePattern();
}
