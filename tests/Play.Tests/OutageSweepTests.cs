using System.IO;
using System.Text.RegularExpressions;
using Backend.Faults;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;

namespace Play.Tests;

/// <summary>
/// The connection is lost as a button is pressed. After the outage, the player must have the same as without it, must not have been
/// led to the title, and may have got one message at most. Normally one day with all tasks is played with the worst outages.
/// QUILLHAVEN_FAULTS=1/1 tests every outage at every press of each task; 2/8 tests the second eighth.
/// </summary>
public sealed partial class OutageSweepTests(GrowthSweepTests.PreparedPlayer start) : IClassFixture<GrowthSweepTests.PreparedPlayer>, IDisposable
{
    private const string BONUS = "the day's bonus";

    /// <summary>Seconds within which everything must have been made up for after the outage.</summary>
    private const float MaxRecoverySeconds = 90f;

    /// <summary>The buttons of each task, starting in the hub.</summary>
    private static readonly Dictionary<string, string[]> tasks = new()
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
    private int gameCount;

    public void Dispose() => folder.Delete(recursive: true);

    [Fact]
    public void Nothing_is_lost_in_an_outage()
    {
        if (!FailureSweepTests.IsThorough)
        {
            PlayWithOutages([.. tasks.Keys], _ =>
            [
                (new(FaultKind.HangUp, 0.5f), static (_, _) => true),
                (new(FaultKind.HangUp, 8f), static (_, press) => press == 0),
                (new(FaultKind.HangUp, 8f), IsLast),
                (new(FaultKind.CutOff, 40f), IsLast),
            ]);
        }
        foreach (string task in FailureSweepTests.IsThorough ? tasks.Keys.AsEnumerable() : [])
        {
            // The bonus is claimed first; otherwise its notice would appear when the player returns from a battle.
            PlayWithOutages(tasks[task].Contains("Battle") ? [BONUS, task] : [task], presses => FailureSweepTests.Share(
                from lostAt in Enumerable.Range(0, presses)
                from outage in outages
                select (outage, (Func<string, int, bool>)((currentTask, press) => currentTask == task && press == lostAt))));
        }
        Assert.True(losses.Count == 0, string.Join("\n", losses));

        static bool IsLast(string task, int press) => press == tasks[task].Length - 1;
    }

    /// <param name="lostPress">Index of the press at which the server stops responding.</param>
    /// <param name="recoveryPress">Index of the press at which the server responds again.</param>
    [Theory]
    [InlineData("a victory", 0, 4)]
    [InlineData("an achievement", 2, 3)]
    public void The_player_waits_40_seconds_at_most_without_a_response(string task, int lostPress, int recoveryPress)
    {
        string gameFolder = Path.Combine(folder.FullName, "silent");
        KillTests.CopyAsKilled(start.Folder.FullName, gameFolder);
        using HubStage stage = GrowthSweepTests.Enter(gameFolder);
        GearWatch gear = new SceneObject("Watch").Add<GearWatch>();
        var player = new EverydayPlayer(stage.Run, [], new Outage(FaultKind.NoAnswer, 0f));
        string? problem = player.Do(tasks[task], press =>
        {
            if (press == lostPress)
            {
                stage.Run.Backend.Faults.Add(new Fault(FaultKind.NoAnswer, ".asmx"));
            }
            else if (press == recoveryPress)
            {
                stage.Run.Backend.Faults.Clear();
            }
            return false;
        }, DescribeGameData);
        Assert.True(problem is null, problem + string.Join(" | ", player.FailureMessages));
        Assert.InRange(gear.LongestSeconds, 5f, 40f);
    }

    /// <param name="selectOutages">
    /// Receives the number of presses of the last task. Returns the outages to test, each with a function that says at which press of
    /// a task it begins.
    /// </param>
    private void PlayWithOutages(string[] dayTasks, Func<int, IEnumerable<(Outage Outage, Func<string, int, bool> IsLost)>> selectOutages)
    {
        HashSet<string> expectedMessages = [];
        Day dayWithoutOutage = Play(dayTasks, new Day("", 0, null), expectedMessages);
        Assert.True(dayWithoutOutage.Loss is null, dayWithoutOutage.Loss);
        foreach ((Outage outage, Func<string, int, bool> isLost) in selectOutages(dayWithoutOutage.Presses))
        {
            string lastPress = "";
            Day day = Play(dayTasks, dayWithoutOutage, expectedMessages, outage, (task, press) =>
            {
                bool isLostNow = isLost(task, press);
                lastPress = isLostNow ? $"{task}, press {press + 1}" : lastPress;
                return isLostNow;
            });
            if (day.Loss is not null)
            {
                losses.Add($"{outage.Kind} for {outage.Seconds} s, {lastPress}: {day.Loss}");
            }
        }
    }

    private Day Play(string[] dayTasks, Day dayWithoutOutage, HashSet<string> expectedMessages, Outage? outage = null, Func<string, int, bool>? isLost = null)
    {
        string gameFolder = Path.Combine(folder.FullName, $"game{++gameCount}");
        KillTests.CopyAsKilled(start.Folder.FullName, gameFolder);
        using HubStage stage = GrowthSweepTests.Enter(gameFolder);
        // Otherwise, more energy would come back on a day with outages, because it takes longer.
        DataManager.pInstance._ReplenishTime = 0;
        var player = new EverydayPlayer(stage.Run, expectedMessages, outage);
        int presses = 0;
        foreach (string task in dayTasks)
        {
            int messagesBefore = player.FailureMessages.Count;
            presses = player.Presses;
            string? problem = player.Do(tasks[task], press => isLost?.Invoke(task, press) ?? false, DescribeGameData)
                ?? (player.FailureMessages.Count - messagesBefore > 1 ? "more than one message" : null);
            presses = player.Presses - presses;
            if (problem is not null)
            {
                return new Day("", presses, $"{task}: {problem} ({string.Join(" / ", player.FailureMessages.Skip(messagesBefore))})");
            }
        }
        if (outage is null)
        {
            // Requests sent in the background need time to arrive.
            stage.Run.Hand.Wait(5f);
        }
        string account = "", differences = "";
        for (float waited = 0f; waited == 0f || (waited < MaxRecoverySeconds && differences.Length > 0); waited += 0.5f)
        {
            stage.Run.Hand.Wait(0.5f);
            account = DescribeServerData(stage.Run);
            differences = DescribeDifferences(SelectSharedLines(account), DescribeGameData(), "in the game")
                + (outage is null ? "" : DescribeDifferences(dayWithoutOutage.Account, account, "in the account"));
        }
        return new Day(account, presses, differences.Length == 0 ? null : $"{differences}({string.Join(" / ", player.FailureMessages)})");
    }

    private static string DescribeDifferences(string expected, string actual, string where)
    {
        string[] before = expected.Split('\n'), after = actual.Split('\n');
        IEnumerable<string> missing = before.Except(after).Select(line => $"{line} is missing {where}; ");
        return string.Concat(missing.Concat(after.Except(before).Select(line => $"{line} is new {where}; ")));
    }

    /// <summary>Returns the lines of the account that the game knows, too.</summary>
    private static string SelectSharedLines(string account) =>
        string.Join('\n', account.Split('\n').Where(static line => line.Split(' ')[0] is "wallet" or "entry" or "attribute" or "pair" or "points"));

    /// <summary>
    /// Returns what the server has stored for the player. The record of the daily deal's purchase is left out: without the shop's
    /// response, the player may press the button again and pays nothing.
    /// </summary>
    private static string DescribeServerData(GameRun run)
    {
        string player = UserInfo.pInstance!.UserID;
        List<string> lines = run.Backend.State.Query(
            $"""
            SELECT 'pair ' || key || ' ' || value FROM pair
                WHERE pairGroup > 1 AND user = {player} AND key <> {DataManager.DAILYDEALS_PURCHASED_ITEM}
            UNION ALL SELECT 'points ' || total FROM points WHERE type = 1 AND user = {player}
            UNION ALL SELECT 'level ' || land || ' ' || difficulty || ' ' || level FROM wonLevel
            UNION ALL SELECT 'task ' || taskGroup || ' ' || steps FROM taskCount
            UNION ALL SELECT 'reward ' || info FROM taskReward
            UNION ALL SELECT 'achievement ' || id FROM achievement
            ORDER BY 1
            """,
            static row => row.GetString(0));
        return GrowthSweepTests.Describe(run) + "\n" + TimePattern().Replace(string.Join('\n', lines), "(time)");
    }

    /// <summary>Returns the same data as the game has it.</summary>
    private static string DescribeGameData()
    {
        UserItemData[] entries = [.. CommonInventoryData.pInstance.GetItems([.. Enumerable.Range(1, 1000)])!
            .Distinct()
            .Where(static entry => entry.Quantity > 0)];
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

    /// <summary>Measures the longest time in seconds for which the player sees the loading gear.</summary>
    private sealed class GearWatch : Component
    {
        private float gearSeconds;

        public float LongestSeconds { get; private set; }

        protected override void OnCreated() => Runtime.Current.Scenes.KeepOnSceneChange(Owner);

        protected override void OnFrame()
        {
            gearSeconds = Finder.ByName("PfUILoadingGears") != null ? gearSeconds + Runtime.Current.Time.UnscaledDelta : 0f;
            LongestSeconds = Math.Max(LongestSeconds, gearSeconds);
        }
    }

    /// <param name="Presses">Number of presses of the last task.</param>
    /// <param name="Loss">What was lost, or null.</param>
    private sealed record Day(string Account, int Presses, string? Loss);

    [GeneratedRegex(@"\d{4}-\d\d-\d\dT[\d:.]+Z?|\d+:\d\d:\d\d [AP]M|(?<=/)\d{18}")]
    private static partial Regex TimePattern();
}
