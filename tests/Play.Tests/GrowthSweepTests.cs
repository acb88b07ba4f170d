/*
 * Replays a growth step from identical copies of one prepared player's folder, with a chosen
 * request failing in each replay, and judges the result by the text that Describe reads from the
 * server. A first run without failures gives the state before, the state after and the order of
 * the Set and Purchase requests. PlayWithFailure then makes one of those requests fail, acts as
 * the player would, and compares the final state with both. The fixture builds the player once,
 * and CopyStart gives every game a copy of its own. Enter has to start every game, because it
 * switches off chance and energy refills, which would make two runs differ.
 */
using System.IO;
using Backend.Faults;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>
/// Each request with which a character grows fails in turn. Whatever the player does then, the growth must be both paid and complete,
/// or neither. Normally a few cases are tested. QUILLHAVEN_FAULTS=1/1 tests every request that a run without failures makes; 2/8
/// tests the second eighth. QUILLHAVEN_OUTCOMES names a file for the result of each case.
/// </summary>
public sealed class GrowthSweepTests : IClassFixture<GrowthSweepTests.PreparedPlayer>, IDisposable
{
    /// <summary>
    /// Star is the one item here that the prepared player is not given. IsPaidAhead looks for it to
    /// recognise a star that was bought while the growth itself did not happen.
    /// </summary>
    private const int Scribe = 17014, Imp = 17012, Beetle = 17013, Stardust = 17431, FreeRune = 17501, WornRune = 17502, Star = 17441;

    private static readonly string outcomeFile = System.Environment.GetEnvironmentVariable("QUILLHAVEN_OUTCOMES") ?? "";

    /// <summary>
    /// A scenario can run twice in one game when the player tries again, so each one looks up its
    /// cards and runes anew instead of keeping them.
    /// </summary>
    private static readonly Dictionary<string, Action<GameRun>> scenarios = new()
    {
        ["Training"] = static run =>
        {
            // The level picks one of the three scribes of the prepared player: 1 for training and
            // runes, 10 for the ascension and 30 for the one paid with gems.
            UICharacterDetails details = Open(run, 1);
            run.TapAndWait(details._BtnTrain!);
            run.GiveUpCard("Candle Imp");
            run.TapAndWait(details._TrainingUI!._TrainBtn!);
        },
        ["Ascension"] = static run =>
        {
            UICharacterDetails details = Open(run, 10);
            run.TapAndWait(details._BtnAscend!);
            run.TapAndWait(details._AscendUI!._EvolveRequiredCards[0]);
            run.GiveUpCard("Candle Imp");
            run.TapAndWait(details._AscendUI._EvolveRequiredCards[1]);
            run.GiveUpCard("Sealwax Beetle");
            run.TapAndWait(details._AscendUI._EvolveBtn!);
        },
        ["Ascension for gems"] = static _ =>
        {
            // EvolveCharacter takes no arguments and works on what the manager holds, so
            // character, type and cards are set first. The list is cleared because a failed first
            // try may have left cards in it.
            Manager.pCurrentCharacterItem = FindScribe(30);
            Manager.pType = TrainingType.EVOLVE;
            Manager.pSelectedItems.Clear();
            Manager.pSelectedItems.AddRange([Find(Imp), Find(Beetle)]);
            Manager.EvolveCharacter();
        },
        ["Putting on a rune"] = static run =>
        {
            Open(run, 1);
            Manager.EquipRune(Find(FreeRune));
        },
        ["Taking off a rune"] = static run =>
        {
            Open(run, 1);
            // The level 1 scribe is the one on which the fixture put this rune.
            Manager.UnequipRune(Find(WornRune));
        },
        ["Upgrading a rune"] = static run =>
        {
            Open(run, 1);
            Manager.UpgradeRune(Find(WornRune));
        },
        ["Feeding"] = static run =>
        {
            // Works only because the fixture has taken 5 units of energy away, which leaves room
            // for the food.
            UIPetFeedPopup.ShowFeedPopup();
            run.TapAndWait(run.WaitFor<UIPetFeedPopup>()._FeedBtn);
        },
    };

    /// <summary>The worst case of each scenario; requests are counted from 0.</summary>
    private static readonly Dictionary<string, (int Call, Trouble Trouble, Next Next)> worstCases = new()
    {
        ["Training"] = (1, Trouble.ResponseLostThenErrors, Next.Quit),
        ["Ascension for gems"] = (2, Trouble.Refused, Next.TryAgain),
        ["Upgrading a rune"] = (0, Trouble.Timeout, Next.Killed),
        ["Feeding"] = (1, Trouble.ServerError, Next.GoBack),
    };

    /// <summary>
    /// Holds the copies for one test. xUnit creates a new instance for each scenario, so the folder
    /// and the counter below start afresh each time.
    /// </summary>
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-growth-");
    /// <summary>
    /// Path of the fixture's folder. It is only copied from, so that every game begins with the
    /// same state.
    /// </summary>
    private readonly string start;
    private int gameCount;

    public GrowthSweepTests(PreparedPlayer start) => this.start = start.Folder.FullName;

    /// <summary>
    /// How the chosen request fails. PlayWithFailure turns each value into a fault of the backend.
    /// </summary>
    private enum Trouble
    {
        /// <summary>
        /// The only trouble that spreads: from the chosen request on, requests of other methods are
        /// hung up too.
        /// </summary>
        Offline,
        ResponseLost,
        /// <summary>
        /// The first failing request is cut off, and later requests of the same method get an
        /// error, so sending it again does not help until the faults are over.
        /// </summary>
        ResponseLostThenErrors,
        Refused,
        ServerError,
        Timeout,
    }

    /// <summary>
    /// What the player does once the request has failed.
    /// </summary>
    private enum Next
    {
        TryAgain,
        /// <summary>
        /// Differs from TryAgain only in that the scenario is not played again before the next hub
        /// screen opens.
        /// </summary>
        GoBack,
        /// <summary>
        /// Waits for a message and sends unsaved data before the restart, whereas Killed does
        /// neither.
        /// </summary>
        Quit,
        Killed,
    }

    /// <summary>
    /// Must use the same condition as the loop in the test: a short run looks the scenario up in
    /// worstCases, which has entries for only four of the seven.
    /// </summary>
    public static TheoryData<string> Scenarios => [.. FailureSweepTests.IsThorough ? scenarios.Keys.AsEnumerable() : worstCases.Keys];

    private static CharacterTrainingManager Manager => CharacterTrainingManager.pInstance!;

    /// <summary>
    /// A dialog lets the game go on, but the error handler ends in a restart, so PlayWithFailure
    /// asks for the latter separately.
    /// </summary>
    private static bool IsMessageShown => Finder.OfType<UIGenericDB>() != null || UIErrorHandler.pInstance != null;

    public void Dispose() => folder.Delete(recursive: true);

    [Theory]
    [MemberData(nameof(Scenarios))]
    public void A_growth_is_both_paid_and_complete_or_neither(string scenario)
    {
        List<string> calls = [];
        (string before, string after) = PlayWithoutFailures(scenario, calls);
        // If the scenario changed nothing, both states would be equal and every case would count
        // as done.
        Assert.NotEqual(before, after);
        List<string> losses = [];
        foreach ((int call, Trouble trouble, Next next) in FailureSweepTests.IsThorough ? ListAllCases(calls.Count) : [worstCases[scenario]])
        {
            string outcome;
            try
            {
                outcome = PlayWithFailure(scenario, (before, after), calls, call, trouble, next);
            }
            catch (Exception failure)
            {
                // A failed wait or a missing widget counts as a loss of this case only, so that
                // the remaining cases still run. Only the first line of the message is kept,
                // because each result has to fit in one table row.
                outcome = "LOST: " + failure.Message.Split('\n')[0];
            }
            // The report counts requests from 1, while the cases count them from 0.
            string line = $"| {scenario} | {call + 1} {calls[call]} | {trouble} | {next} | {outcome} |";
            if (outcome.StartsWith("LOST", StringComparison.Ordinal))
            {
                losses.Add(line);
            }
            // Written after each case and not at the end, so a run that is broken off keeps its
            // results so far.
            if (outcomeFile.Length > 0)
            {
                File.AppendAllText(outcomeFile, line + "\n");
            }
        }
        Assert.True(losses.Count == 0, string.Join("\n", losses));
    }

    /// <summary>
    /// Every request meets every trouble and every reaction: 3 requests give 3 × 6 × 4 = 72 cases,
    /// of which Share returns the part that was asked for.
    /// </summary>
    private static IEnumerable<(int Call, Trouble Trouble, Next Next)> ListAllCases(int calls) => FailureSweepTests.Share(
        from call in Enumerable.Range(0, calls) from trouble in Enum.GetValues<Trouble>() from next in Enum.GetValues<Next>() select (call, trouble, next));

    /// <summary>Plays the scenario without failures and collects its requests.</summary>
    private (string Before, string After) PlayWithoutFailures(string scenario, List<string> calls)
    {
        using HubStage stage = Enter(CopyStart());
        string before = Describe(stage.Run);
        // Added after Enter, so the requests of the start are not listed. Only methods that begin
        // with Set or Purchase count; requests that merely read are left out.
        stage.Run.Backend.Faults.RequestReceived += path =>
        {
            string method = path[(path.LastIndexOf('/') + 1)..];
            if (method.StartsWith("Set", StringComparison.Ordinal) || method.StartsWith("Purchase", StringComparison.Ordinal))
            {
                // A List can't take additions from two threads at once, so requests that arrive
                // together are added one by one.
                lock (calls)
                {
                    calls.Add(method);
                }
            }
        };
        scenarios[scenario](stage.Run);
        // Without this wait the state after could lack late requests, and complete growths would
        // then be reported as lost.
        WaitForChanges(stage.Run);
        return (before, Describe(stage.Run));
    }

    /// <summary>
    /// Returns an outcome, or a text that begins with LOST, which the caller collects. Exceptions
    /// pass through and become losses there.
    /// </summary>
    private string PlayWithFailure(string scenario, (string Before, string After) states, List<string> calls, int call, Trouble trouble, Next next)
    {
        // Kept in a variable because a restarted game must go on with the same folder, not with a
        // new copy.
        string gameFolder = CopyStart();
        HubStage stage = Enter(gameFolder);
        // A using variable can't be assigned again, but a restart replaces the stage. The finally
        // block therefore disposes whichever stage is current.
        try
        {
            bool hasFailed = false, areFaultsOver = false;
            // The same method can occur several times, so its occurrences up to the chosen one are
            // counted. With the requests SetA, SetB, SetA and call 2 this gives 2: the first SetA
            // passes and the second fails.
            int callsLeft = calls.Take(call + 1).Count(method => method == calls[call]);
            stage.Run.Backend.Faults.RequestReceived += path =>
            {
                // The slash prevents a match with a longer method name that has the same ending.
                bool isFailingMethod = path.EndsWith("/" + calls[call], StringComparison.Ordinal);
                // The countdown happens inside the condition: a matching request lowers callsLeft
                // and passes while some are left. At 0 the chosen request has been reached, and
                // from then on each request of that method fails, or any request at all when
                // offline. The handler is not added again after a restart.
                if (areFaultsOver || (isFailingMethod && callsLeft > 0 && --callsLeft > 0) || callsLeft > 0 || (!isFailingMethod && trouble != Trouble.Offline))
                {
                    return;
                }
                // Each fault is good for one request, so a new one is added for each request that
                // has to fail.
                stage.Run.Backend.Faults.Add(trouble switch
                {
                    Trouble.Offline => new Fault(FaultKind.HangUp, path, Times: 1),
                    Trouble.ResponseLost => new Fault(FaultKind.CutOff, path, Times: 1),
                    Trouble.ResponseLostThenErrors => new Fault(hasFailed ? FaultKind.Error : FaultKind.CutOff, path, Times: 1),
                    Trouble.Refused => new Fault(FaultKind.Error, path, Times: 1, Status: 403),
                    Trouble.ServerError => new Fault(FaultKind.Error, path, Times: 1),
                    _ => new Fault(FaultKind.NoAnswer, path, Times: 1),
                });
                // Set only after the fault is chosen; otherwise the first request of
                // ResponseLostThenErrors would get an error instead of being cut off.
                hasFailed = true;
            };
            scenarios[scenario](stage.Run);
            stage.Run.WaitUntil(() => hasFailed, calls[call]);
            bool wasMessageShown = false;
            if (next == Next.Killed)
            {
                // Just one frame, since Enter sets frames of 0.1 seconds: the game ends before it
                // can react much.
                stage.Run.Hand.Wait(0.1f);
            }
            else
            {
                // Waits up to 240 × 0.5 = 120 seconds while the change is running. The first 10
                // rounds, 5 seconds, are waited even when nothing runs, so that a message which
                // comes a little late is still seen.
                for (int i = 0; i < 240 && !IsMessageShown && (PaidChange.pIsRunning || i < 10); i++)
                {
                    stage.Run.Hand.Wait(0.5f);
                }
                wasMessageShown = IsMessageShown;
                if (!wasMessageShown && PaidChange.pIsRunning)
                {
                    return "LOST: the player waits and gets no message";
                }
                if (Finder.ByName("PfUILoadingGears") != null)
                {
                    return "LOST: the loading gear stays";
                }
            }
            // The error handler forces a restart even for TryAgain and GoBack. The scenario is not
            // repeated then, yet TryAgain must still end with the growth done.
            if (next is Next.Killed or Next.Quit || UIErrorHandler.pInstance != null)
            {
                if (next != Next.Killed)
                {
                    // The message about a lost connection leads to the title, and unsaved data is sent first.
                    bool isSaved = false;
                    GameUtilities.SendUnsaved(() => isSaved = true);
                    stage.Run.WaitUntil(() => isSaved);
                }
                // The old game has to let go of the folder before the next one opens it.
                stage.Dispose();
                stage = Enter(gameFolder);
            }
            else
            {
                // Comes before the dialog is closed, so requests that closing it sets off already
                // succeed.
                areFaultsOver = true;
                if (Finder.OfType<UIGenericDB>() != null)
                {
                    stage.Run.TapAndWait(Finder.OfType<UIGenericDB>()!._BtnOK!);
                }
                // Tries again only if nothing is running and the server shows no growth yet. If
                // the first try went through in spite of the message, a second one would make the
                // character grow twice.
                if (next == Next.TryAgain && !PaidChange.pIsRunning && (Describe(stage.Run) == states.Before || IsPaidAhead(Describe(stage.Run))))
                {
                    // Panels left over from the failed try are closed first, because the scenario
                    // opens its own.
                    if (Finder.OfType<UICharacterDetails>() != null)
                    {
                        Manager.OnHandleClose();
                    }
                    if (Finder.OfType<UIPetFeedPopup>() != null)
                    {
                        stage.Run.TapAndWait(Finder.OfType<UIPetFeedPopup>()!._CloseBtn);
                    }
                    scenarios[scenario](stage.Run);
                    stage.Run.Hand.Wait(1f);
                    stage.Run.WaitUntil(static () => !PaidChange.pIsRunning);
                }
                // Requests that failed are sent again at the next place.
                HubStage.Hub.SetState(HubState.SUMMONS);
            }
            WaitForChanges(stage.Run);
            string endState = Describe(stage.Run), outcome = OutcomeOf(endState);
            // An empty outcome means that the state is neither before nor after. Up to six more
            // rounds of 30 seconds let it settle, and the hub changes its screen in each, starting
            // with the inventory, because a change of screen sends failed requests again.
            for (int i = 0; i < 6 && outcome.Length == 0; i++)
            {
                // A request may still be waiting for its response.
                stage.Run.Hand.Wait(30f);
                HubStage.Hub.SetState(i % 2 == 0 ? HubState.INVENTORY : HubState.SUMMONS);
                WaitForChanges(stage.Run);
                endState = Describe(stage.Run);
                outcome = OutcomeOf(endState);
            }
            // A loss lists the lines of the final state that the complete growth does not have.
            // Lines that are missing from the final state do not appear.
            return outcome.Length == 0 ? "LOST: " + string.Join("; ", endState.Split('\n').Except(states.After.Split('\n')))
                : next == Next.TryAgain && outcome != "done" ? "LOST: not done at the second try"
                : outcome + (wasMessageShown ? ", with a message" : "");
        }
        finally
        {
            stage.Dispose();
        }

        string OutcomeOf(string endState) =>
            endState == states.After ? "done" : endState == states.Before ? "as before" : IsPaidAhead(endState) ? "as before, the paid star is kept" : "";

        // True if the state differs from the start only by a single star entry and by the wallet.
        // For example, an added line "entry 17441 1" with a smaller number of gems qualifies, but
        // a missing card entry does not. The comparison in sequence relies on the sorted lines of
        // Describe.
        bool IsPaidAhead(string endState)
        {
            string[] lines = endState.Split('\n');
            string[] otherLines = Array.FindAll(lines, static line => !line.StartsWith($"entry {Star} ", StringComparison.Ordinal));
            return lines.Length - otherLines.Length == 1 && WithoutWallet(otherLines).SequenceEqual(WithoutWallet(states.Before.Split('\n')));
        }

        static string[] WithoutWallet(string[] lines) => Array.FindAll(lines, static line => !line.StartsWith("wallet", StringComparison.Ordinal));
    }

    private static void WaitForChanges(GameRun run)
    {
        // A change may be over while rune links are still noted in the local store, so both must
        // be finished. The 3 seconds after that are for requests still on their way.
        run.WaitUntil(() => !PaidChange.pIsRunning && run.Game.Store.GetText("runeLinks/" + UserInfo.pInstance?.UserID).Length == 0, seconds: 200f);
        run.Hand.Wait(3f);
    }

    private static UserItemData Find(int item) => CommonInventoryData.pInstance.FindItem(item)!;

    /// <summary>
    /// All scribes share one item number, so only the level tells them apart. First throws when no
    /// scribe has that level, for example when the level 1 scribe has already been trained.
    /// </summary>
    private static UserItemData FindScribe(int level) =>
        CommonInventoryData.pInstance.GetItems(ItemCategory.CHARACTER_CATEGORYID)!.First(card =>
            card.Item.ItemID == Scribe && DataManager.GetLevel(card) == level);

    private static UICharacterDetails Open(GameRun run, int level)
    {
        Manager.LoadUI(CharacterTab.GENERAL, FindScribe(level), null);
        return run.WaitFor<UICharacterDetails>();
    }

    private string CopyStart()
    {
        string copy = Path.Combine(folder.FullName, $"game{++gameCount}");
        KillTests.CopyAsKilled(start, copy);
        return copy;
    }

    /// <summary>Starts a game in which luck and passing time change nothing.</summary>
    internal static HubStage Enter(string userFolder)
    {
        var stage = new HubStage(userFolder, luck: new Random(1));
        // Long frames, because the test waits a lot.
        stage.Run.Hand.FrameSeconds = 0.1f;
        // These values belong to the running game, so they are set again at each start, also after
        // a restart in the middle of a case.
        DataManager tuning = DataManager.pInstance!;
        // Long enough that no energy is refilled during the waits, which would change the stored
        // state.
        tuning._ReplenishTime = 1_000_000;
        tuning._RuneUpgradeProbability = [];
        tuning._AbilityLevelUpBaseChance = tuning._AbilityLevelUpSameItemChance = tuning._AbiltyLevelUpElementTypeChance = 0;
        tuning._AbilityEvolveBaseChance = tuning._AbilityEvolveSameItemChance = tuning._AbilityEvolveElementTypeChance = 0;
        // The reports that every start sends are not part of the scenario.
        stage.Run.Hand.Wait(2f);
        return stage;
    }

    /// <summary>Returns what the server has stored for the player.</summary>
    internal static string Describe(GameRun run) => string.Join('\n', run.Backend.State.Query(
        $"""
        SELECT 'wallet ' || coins || ' ' || gems FROM wallet
        UNION ALL SELECT 'entry ' || item || ' ' || quantity FROM inventory
        UNION ALL SELECT 'attribute ' || item || ' ' || key || ' ' || value FROM inventoryAttribute JOIN inventory ON id = entry
            WHERE value <> '' AND key NOT IN ({EnergyManager.NEXT_REFILL_TIME}, {DataManager.DROP_TIME})
        ORDER BY 1
        """,
        static row => row.GetString(0)));

    /// <summary>Creates a player who has everything that the scenarios need.</summary>
    public sealed class PreparedPlayer : IDisposable
    {
        /// <summary>
        /// The folder already exists here, because property initializers run before the
        /// constructor's body. The stage is disposed at the end, so the tests copy the folder of a
        /// game that is no longer running.
        /// </summary>
        public PreparedPlayer()
        {
            using HubStage stage = Enter(Folder.FullName);
            stage.Run.GiveGifts(5000, new(Scribe, 3), new(Imp, 1), new(Beetle, 1), new(Stardust, 200), new(FreeRune, 1), new(WornRune, 1));
            UserItemData[] scribes =
                [.. CommonInventoryData.pInstance.GetItems(ItemCategory.CHARACTER_CATEGORYID)!.Where(static card => card.Item.ItemID == Scribe)];
            // scribes[0] stays at level 1. The second scribe gets star 1 with level 10 and the
            // third star 5 with level 30, the levels by which the scenarios find them.
            SetGrowth(scribes[1], "1", "10");
            SetGrowth(scribes[2], "5", "30");
            // EquipRune puts the rune on the manager's current character, so that is set first.
            Manager.pCurrentCharacterItem = scribes[0];
            Manager.EquipRune(Find(WornRune));
            EnergyManager.pInstance!.RemoveEnergy(5);
            // Gives the last requests time to reach the server before the game ends.
            stage.Run.Hand.Wait(2f);
        }

        public DirectoryInfo Folder { get; } = Directory.CreateTempSubdirectory("quillhaven-grown-");

        public void Dispose() => Folder.Delete(recursive: true);

        /// <summary>
        /// Synchronised with the server because the scenarios start from its data and Describe
        /// reads only from there.
        /// </summary>
        private static void SetGrowth(UserItemData character, string star, string level) =>
            ItemManager.UpdateItemPairData(
                character, new Dictionary<string, string> { [DataManager.STAR_LEVEL] = star, [DataManager.LEVEL] = level }, syncWithServer: true);
    }
}
