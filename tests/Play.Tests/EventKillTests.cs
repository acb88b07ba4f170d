/*
 * Checks that a reward or purchase is given exactly once when a backend request fails. A scenario
 * is first played without faults, which yields the expected result and the methods that were
 * called; it is then replayed for these methods with a failure in each. Replays start from copies
 * of one prepared folder, and Play either lets the game go on or continues from a copy taken in
 * the middle. Finish repeats DoNextStep until the scenario has ended, and Describe turns the
 * outcome into a text for comparison. The step methods decide from the current screen and data
 * alone, so they can resume after an error or a restart.
 */
using System.Collections.Concurrent;
using System.IO;
using Backend.Faults;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>
/// Rewards and purchases of events while each request in turn fails or gets no response, and the game may be killed during it. In the
/// end the player must have the same as without a failure. Normally each request is tested with one kind of failure; with
/// QUILLHAVEN_FAULTS set, with all.
/// </summary>
public sealed class EventKillTests : IDisposable
{
    /// <summary>
    /// Holds the prepared start folder and the copies for the replays. xUnit creates a new instance
    /// for each scenario, so scenarios do not share it.
    /// </summary>
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-events-");

    /// <summary>File to which the result of each case is written, from QUILLHAVEN_TRACE; empty for none.</summary>
    private static readonly string traceFile = System.Environment.GetEnvironmentVariable("QUILLHAVEN_TRACE") ?? "";

    /// <summary>
    /// In a normal run the order matters, because the position of a method selects its entry here.
    /// </summary>
    private static readonly (FaultKind Kind, bool IsKilled)[] failures =
    [
        (FaultKind.CutOff, true),
        (FaultKind.Error, false),
        (FaultKind.NoAnswer, true),
        (FaultKind.CutOff, false),
    ];

    /// <summary>
    /// Looked up on each use, since one test starts many games in turn. Enter waits until the event
    /// has started.
    /// </summary>
    private static CrossOverEventManager Week => CrossOverEventManager.pInstance!;

    public void Dispose() => folder.Delete(recursive: true);

    [Theory]
    [InlineData("bonus")]
    [InlineData("offer")]
    [InlineData("challenge")]
    [InlineData("mission")]
    public void Rewards_and_purchases_happen_once_despite_failures(string scenario)
    {
        TimeSpan later = CrossOverWeekTests.FindDay(8.5);
        string startFolder = Path.Combine(folder.FullName, "start");
        // The game is disposed at the end of this block, before Play copies the folder, so the
        // replays begin with what Prepare has left.
        using (GameRun run = Enter(Directory.CreateDirectory(startFolder).FullName, later))
        {
            Prepare(run, scenario);
            run.Hand.Wait(2f);
        }
        // Serves as a set; the values are not read. The concurrent type allows names to be added
        // from other threads.
        var calledMethods = new ConcurrentDictionary<string, bool>();
        // Without a method no fault is added, so the kind passed here has no effect. The callback
        // keeps what follows the last slash of a path.
        string expected = Play(
            startFolder, "healthy", later, scenario, null, FaultKind.Error, path => calledMethods[path[(path.LastIndexOf('/') + 1)..]] = true);
        List<string> wrongResults = [];
        // Names with a dot are left out. Sorting gives a method the same index in each run as long
        // as the set of methods is the same, and with it the same kind of failure.
        IEnumerable<string> methods = calledMethods.Keys.Where(static path => !path.Contains('.', StringComparison.Ordinal)).Order(StringComparer.Ordinal);
        foreach ((int i, string method) in methods.Index())
        {
            // With four failures, the method at index 5 gets entry 5 % 4 = 1, an error without a
            // kill. A thorough run tries the whole list for each method.
            foreach ((FaultKind kind, bool isKilled) in FailureSweepTests.IsThorough ? failures : [failures[i % failures.Length]])
            {
                // Also names the folder of the replay, so it has to be unique within a scenario.
                string name = $"{method}-{kind}-{isKilled}";
                string result;
                try
                {
                    result = Play(startFolder, name, later, scenario, method, kind, null, isKilled);
                }
                catch (Exception failure) when (failure is not OutOfMemoryException)
                {
                    // A failed wait or assertion becomes the result of this case, so the remaining
                    // cases still run. Only the first line is kept, which keeps the trace to one
                    // row per case.
                    result = failure.Message.Split('\n')[0];
                }
                if (traceFile.Length > 0)
                {
                    string ending = isKilled ? "killed" : "went on";
                    string verdict = result == expected ? "ok" : $"{result} instead of {expected}";
                    File.AppendAllText(traceFile, $"| {scenario} | {method} | {kind} | {ending} | {verdict} |\n");
                }
                if (result != expected)
                {
                    wrongResults.Add($"{name}: {result}");
                }
            }
        }
        Assert.True(wrongResults.Count == 0, $"{expected}\n{string.Join("\n", wrongResults)}");
    }

    /// <summary>Plays a scenario in a copy of the folder while a method fails, and returns what the player has afterwards.</summary>
    private string Play(
        string startFolder, string name, TimeSpan later, string scenario, string? method, FaultKind kind, Action<string>? onRequest, bool isKilled = false)
    {
        string played = Path.Combine(folder.FullName, name);
        KillTests.CopyAsKilled(startFolder, played);
        using (GameRun run = Enter(played, later))
        {
            bool isRequested = false;
            // Attached after Enter has returned, so requests made while the game starts are
            // neither recorded nor taken for the awaited one.
            run.Backend.Faults.RequestReceived += onRequest;
            if (method is not null)
            {
                // The slash makes the whole name count: a method Claim would otherwise match a
                // path ending in DailyClaim as well.
                run.Backend.Faults.RequestReceived += path => isRequested |= path.EndsWith("/" + method, StringComparison.Ordinal);
                run.Backend.Faults.Add(new Fault(kind, "/" + method));
            }
            if (!isKilled)
            {
                return Finish(run, scenario);
            }
            // Stops as soon as the method is requested. If that does not happen, the scenario
            // plays to its end and the game is still replaced by a new one.
            run.WaitAndOpenChestsUntil(() => isRequested || DoNextStep(run, scenario));
            run.Hand.Wait(1f);
            // Copied while the game is still running. After the block it would have been disposed,
            // and the copy could contain what it writes on closing.
            KillTests.CopyAsKilled(played, played + "-left");
        }
        // Continues from the copy, one minute later and without adding a fault, so whatever is
        // missing has to be made up for by the new game.
        using (GameRun run = Enter(played + "-left", later + TimeSpan.FromMinutes(1)))
        {
            run.Hand.Wait(2f);
            return Finish(run, scenario);
        }
    }

    /// <summary>Plays a scenario to its end. The first message that the player closes also ends the failures.</summary>
    private static string Finish(GameRun run, string scenario)
    {
        float startTime = run.Game.Time.UnscaledNow;
        run.WaitAndOpenChestsUntil(
            () =>
            {
                // An error screen is answered at once, other messages only after one second. If
                // Finish starts at 100, a message at 100.5 is left alone and one at 101.1 is
                // closed.
                SceneObject? button = UI._GlobalExclusiveUI is UIErrorHandler || run.Game.Time.UnscaledNow > startTime + 1f
                    ? Newcomer.FindMessageButton()
                    : null;
                if (button != null)
                {
                    // Cleared before the tap, because closing the message may send the request
                    // again immediately.
                    run.Backend.Faults.Clear();
                    run.Hand.Tap(button);
                    run.Hand.Wait(0.3f);
                }
                else if (run.IsSceneReady("Login"))
                {
                    // An error may have led back to the login screen; the scenario can only go on
                    // from the hub.
                    run.Tap("TapToStart");
                }
                return DoNextStep(run, scenario);
            });
        // Needed when the scenario ended without a message. The following wait then gives
        // outstanding requests time to succeed before the result is read.
        run.Backend.Faults.Clear();
        run.Hand.Wait(8f);
        return Describe(run);
    }

    /// <summary>
    /// Runs once, for the start folder only. The bonus and the challenge need nothing beyond the
    /// chosen day, while the offer has to be started and the mission brought to its target value.
    /// </summary>
    private static void Prepare(GameRun run, string scenario)
    {
        if (scenario == "offer")
        {
            DailyBonusAndPromo.pInstance!.StartOffers((PromoPackageTriggerType.Level, 10));
        }
        else if (scenario == "mission")
        {
            DailyMissionTask mission = RewardManager.pInstance!.pActiveMissions!._ActiveMissions[0];
            MissionSteps.Add(mission, points: mission._AchievementInfo!.pTargetValue);
            run.WaitUntil(() => MissionRows.IsClaimable(mission));
        }
    }

    /// <summary>Does the next step of a scenario. Returns true when the scenario has ended.</summary>
    private static bool DoNextStep(GameRun run, string scenario)
    {
        // Nothing is tapped while the hub is loading or covered by a reward or an error. The error
        // screen is left to Finish, which also clears the faults.
        if (!run.IsSceneReady("Hub")
            || StateManager.pInstance == null
            || Finder.OfType<UiRewardDisplay>() != null
            || Finder.ByName("PfUILoadingGears") != null
            || UI._GlobalExclusiveUI is UIErrorHandler)
        {
            return false;
        }
        return scenario switch
        {
            "bonus" => ClaimBonus(run),
            "offer" => BuyOffer(run),
            "challenge" => ClaimChallenge(run),
            _ => ClaimMission(run),
        };
    }

    /// <summary>
    /// Claims the first day whose button can be pressed, and goes back when there is none.
    /// </summary>
    private static bool ClaimBonus(GameRun run)
    {
        UIDailyBonus? calendar = Finder.OfType<UIDailyBonus>();
        if (calendar != null && calendar.pVisible)
        {
            UIDailyBonusItem? day = calendar._UIMenu.pChildWidgets
                .OfType<UIDailyBonusItem>()
                .FirstOrDefault(static day => day._ClaimButton.pInteractableInHierarchy);
            run.Hand.Tap(day == null ? calendar._BackButton! : day._ClaimButton);
        }
        else if (calendar == null && DailyBonusAndPromo.pInstance!.CanAward() && UI._GlobalExclusiveUI == null)
        {
            UIDailyBonus.Show(inCloseBtnStatus: true);
        }
        // Uses the calendar found at the start of the call, so the call that taps the back button
        // still returns false and a later one reports the end.
        return calendar == null && !DailyBonusAndPromo.pInstance!.CanAward();
    }

    private static bool BuyOffer(GameRun run)
    {
        UILimitedTimeSales? offerScreen = Finder.OfType<UILimitedTimeSales>();
        // Checked before anything is tapped, so a purchase that was completed before a restart is
        // not made a second time.
        if (DailyBonusAndPromo.pInstance!.PromoPackages[0].GetOfferDetails()!.mOfferPurchased)
        {
            return true;
        }
        if (offerScreen == null && UI._GlobalExclusiveUI == null)
        {
            UILimitedTimeSales.Show();
        }
        else if (UI._GlobalExclusiveUI is UIGenericDB)
        {
            run.Hand.Tap(Newcomer.FindMessageButton()!);
            run.Hand.Wait(0.3f);
        }
        else if (offerScreen != null && offerScreen._SyncPopup!.pVisibleInHierarchy)
        {
            // While the popup is visible but its button cannot be pressed yet, nothing is tapped
            // and the next call looks again.
            if (offerScreen._SyncPopup!._BtnContinue!.pInteractableInHierarchy)
            {
                run.Backend.Faults.Clear();
                run.Hand.Tap(offerScreen._SyncPopup!._BtnContinue);
            }
        }
        else if (offerScreen != null
            && offerScreen.pVisible
            && UI._GlobalExclusiveUI == offerScreen
            && offerScreen._LimitedTimeSalesmenu.pChildWidgets is [UILimitedTimeSale { pCurrentItem: not null } first, ..])
        {
            // Reached only when the offer screen is on top and its first row has an item, so an
            // empty list simply leads to another attempt.
            run.Hand.Tap(first._BuyBtn);
            run.Hand.Wait(0.3f);
        }
        return false;
    }

    private static bool ClaimChallenge(GameRun run)
    {
        UIQuellaraCrossOver? eventScreen = Finder.OfType<UIQuellaraCrossOver>();
        // Comparing with false covers three cases: without missions the value is null and the
        // method returns false to wait, a claimed mission returns true, and an unclaimed one goes
        // on below.
        if (Week.pActiveMissions?._ActiveMissions[0].pClaimed != false)
        {
            return Week.pActiveMissions is not null;
        }
        if (eventScreen == null && UI._GlobalExclusiveUI == null)
        {
            Week.OnClickCrossOverEvent();
            run.Hand.Wait(1f);
        }
        else if (eventScreen != null && UI._GlobalExclusiveUI == eventScreen._IntroPopUp)
        {
            run.Hand.Tap(eventScreen._IntroPopUp._BackButton!);
        }
        else if (eventScreen != null && Finder.OfType<UICrossOverRewards>() == null && UI._GlobalExclusiveUI is not UIGenericDB)
        {
            UICrossOverChallenge challenge = eventScreen.pCrossOverChallengeList[0];
            // A challenge with any status other than COMPLETED is opened through _ExpiredButton.
            run.Hand.Tap(challenge.pCurrentStatus == QUEST_STATUS.COMPLETED ? challenge._CompletedWidget : challenge._ExpiredButton);
            run.Hand.Wait(0.5f);
        }
        else if (UI._GlobalExclusiveUI is UIGenericDB)
        {
            run.Hand.Tap(Newcomer.FindMessageButton()!);
        }
        else if (Finder.OfType<UICrossOverRewards>() != null && Finder.OfType<UICrossOverRewards>()!._BtnClaim.pInteractableInHierarchy)
        {
            run.Hand.Tap(Finder.OfType<UICrossOverRewards>()!._BtnClaim);
        }
        return false;
    }

    private static bool ClaimMission(GameRun run)
    {
        UIRewards? rewards = Finder.OfType<UIRewards>();
        UITaskPreview? claimableTask = rewards == null
            ? null
            : rewards._DailyRewardsUI._UIMenu.pChildWidgets.OfType<UITaskPreview>().FirstOrDefault(static row => row._ClaimBtn!.pInteractableInHierarchy);
        // A mission on cooldown marks the end. Missing missions give null, which is not true, so
        // the scenario continues.
        if (RewardManager.pInstance!.pActiveMissions?._ActiveMissions.Exists(static mission => mission.pIsOnCooldown) == true)
        {
            return true;
        }
        if (HubStage.Hub.pState != HubState.REWARDS && UI._GlobalExclusiveUI == null)
        {
            HubStage.Hub.SetState(HubState.REWARDS);
        }
        else if (claimableTask != null && UI._GlobalExclusiveUI == null)
        {
            run.Hand.Tap(claimableTask._ClaimBtn!);
        }
        return false;
    }

    /// <summary>Returns what the server has stored for the player, and the money that the game shows if it differs.</summary>
    private static string Describe(GameRun run)
    {
        // The texts are compared as a whole, so items are summed and sorted. A reward given twice
        // shows up as a larger sum, a lost one as a smaller sum or a missing entry.
        string user = UserInfo.pInstance!.UserID;
        string wallet = run.Backend.State.Query(
            $"SELECT coins || ' coins, ' || gems || ' gems' FROM wallet WHERE user = {user}", static row => row.GetString(0))[0];
        List<string> items = run.Backend.State.Query(
            $"SELECT sum(quantity) || ' of ' || item FROM inventory WHERE item > 17200 GROUP BY item ORDER BY item", static row => row.GetString(0));
        string shownMoney = $"{Money.pGameCurrency} coins, {Money.pCashCurrency} gems";
        // If the wallet holds "500 coins, 20 gems" but the game shows 400 coins, " (shown: 400
        // coins, 20 gems)" is added, which makes the result differ from one where both agree.
        string difference = shownMoney == wallet ? "" : $" (shown: {shownMoney})";
        return $"{wallet}{difference}, {RewardManager.GetParentLootBoxDetails().Progress} points, {string.Join(", ", items)}";
    }

    /// <summary>
    /// The caller disposes the returned run. The wait ensures that reward manager, missions and
    /// event exist, which Prepare and the step methods rely on.
    /// </summary>
    private static GameRun Enter(string folder, TimeSpan later)
    {
        var run = new GameRun(userFolder: folder, later: later);
        Assert.Null(new Newcomer(run).Start());
        run.WaitUntil(static () => RewardManager.pInstance != null && RewardManager.pInstance.pActiveMissions is not null && Week.IsEventStarted());
        return run;
    }
}
