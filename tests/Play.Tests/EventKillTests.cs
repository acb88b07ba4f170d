using System.Collections.Concurrent;
using System.IO;
using Backend.Faults;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>
/// What events give and sell, while each call in turn fails or is left without an answer, and the game is killed over it
/// perhaps. Whoever goes on has in the end what a healthy way brings. A usual run tries each call in one way; with
/// QUILLHAVEN_FAULTS set it tries all.
/// </summary>
public sealed class EventKillTests : IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-events-");

    /// <summary>Set it to a file to see how each call went.</summary>
    private static readonly string trace = System.Environment.GetEnvironmentVariable("QUILLHAVEN_TRACE") ?? "";

    private static readonly bool triesAll = System.Environment.GetEnvironmentVariable("QUILLHAVEN_FAULTS") is { Length: > 0 };

    private static readonly (FaultKind Kind, bool IsKilled)[] ends = [(FaultKind.CutOff, true), (FaultKind.Error, false), (FaultKind.NoAnswer, true), (FaultKind.CutOff, false)];

    private static CrossOverEventManager Week => CrossOverEventManager.pInstance!;

    public void Dispose() => folder.Delete(recursive: true);

    [Theory]
    [InlineData("bonus")]
    [InlineData("offer")]
    [InlineData("challenge")]
    [InlineData("mission")]
    public void Everything_is_given_and_paid_once(string way)
    {
        TimeSpan later = CrossOverWeekTests.FindDay(8.5);
        string start = Path.Combine(folder.FullName, "start");
        using (GameRun run = Enter(Directory.CreateDirectory(start).FullName, later))
        {
            Prepare(run, way);
            run.Hand.Wait(2f);
        }
        var asked = new ConcurrentDictionary<string, bool>();
        string expected = Go(start, "healthy", later, way, null, FaultKind.Error, path => asked[path[(path.LastIndexOf('/') + 1)..]] = true);
        List<string> wrong = [];
        foreach ((int i, string method) in asked.Keys.Where(static path => !path.Contains('.', StringComparison.Ordinal)).Order(StringComparer.Ordinal).Index())
        {
            foreach ((FaultKind kind, bool isKilled) in triesAll ? ends : [ends[i % ends.Length]])
            {
                string name = $"{method}-{kind}-{isKilled}";
                string result;
                try
                {
                    result = Go(start, name, later, way, method, kind, null, isKilled);
                }
                catch (Exception failure) when (failure is not OutOfMemoryException)
                {
                    result = failure.Message.Split('\n')[0];
                }
                if (trace.Length > 0)
                {
                    File.AppendAllText(trace, $"| {way} | {method} | {kind} | {(isKilled ? "killed" : "went on")} | {(result == expected ? "ok" : result + " instead of " + expected)} |\n");
                }
                if (result != expected)
                {
                    wrong.Add($"{name}: {result}");
                }
            }
        }
        Assert.True(wrong.Count == 0, $"{expected}\n{string.Join("\n", wrong)}");
    }

    private string Go(string start, string name, TimeSpan later, string way, string? method, FaultKind kind, Action<string>? hear, bool isKilled = false)
    {
        string played = Path.Combine(folder.FullName, name);
        KillTests.Copy(start, played);
        using (GameRun run = Enter(played, later))
        {
            bool isAsked = false;
            run.Backend.Faults.Asked += hear;
            if (method is not null)
            {
                run.Backend.Faults.Asked += path => isAsked |= path.EndsWith("/" + method, StringComparison.Ordinal);
                run.Backend.Faults.Add(new Fault(kind, "/" + method));
            }
            if (!isKilled)
            {
                return Finish(run, way);
            }
            run.PlayPastChests(() => isAsked || DoNext(run, way), "the call");
            run.Hand.Wait(1f);
            KillTests.Copy(played, played + "-left");
        }
        using (GameRun run = Enter(played + "-left", later + TimeSpan.FromMinutes(1)))
        {
            run.Hand.Wait(2f);
            return Finish(run, way);
        }
    }

    private static string Finish(GameRun run, string way)
    {
        float begun = run.Game.Time.UnscaledNow;
        run.PlayPastChests(
            () =>
            {
                SceneObject? button = UI._GlobalExclusiveUI is UIErrorHandler || run.Game.Time.UnscaledNow > begun + 1f ? Newcomer.FindButton() : null;
                if (button != null)
                {
                    run.Backend.Faults.Clear();
                    run.Hand.Tap(button);
                }
                else if (run.IsSceneReady("Login"))
                {
                    run.Tap("TapToStart");
                }
                return DoNext(run, way);
            },
            "the end");
        run.Backend.Faults.Clear();
        run.Hand.Wait(8f);
        return Describe(run);
    }

    private static void Prepare(GameRun run, string way)
    {
        if (way == "offer")
        {
            DailyBonusAndPromo.pInstance!.StartOffers((PromoPackageTriggerType.Level, 5));
        }
        else if (way == "mission")
        {
            DailyMissionTask mission = RewardManager.pInstance!.pActiveMissions!._ActiveMissions[0];
            MissionSteps.Add(mission, points: mission._AchievementInfo!.pTargetValue);
            run.PlayUntil(() => MissionRows.IsClaimable(mission), "the mission");
        }
    }

    /// <summary>Does what comes next on a way; true at its end.</summary>
    private static bool DoNext(GameRun run, string way)
    {
        if (!run.IsSceneReady("Hub") || StateManager.pInstance == null || Finder.OfType<UiRewardDisplay>() != null || Finder.ByName("PfUILoadingGears") != null || UI._GlobalExclusiveUI is UIErrorHandler)
        {
            return false;
        }
        switch (way)
        {
            case "bonus":
                UIDailyBonus? calendar = Finder.OfType<UIDailyBonus>();
                if (calendar != null && calendar.pVisible)
                {
                    UIDailyBonusItem? day = calendar._UIMenu.pChildWidgets.OfType<UIDailyBonusItem>().FirstOrDefault(static day => day._ClaimButton.pInteractableInHierarchy);
                    run.Hand.Tap(day == null ? calendar._BackButton! : day._ClaimButton);
                }
                else if (calendar == null && DailyBonusAndPromo.pInstance!.CanAward() && UI._GlobalExclusiveUI == null)
                {
                    UIDailyBonus.Show(inCloseBtnStatus: true);
                }
                return calendar == null && !DailyBonusAndPromo.pInstance!.CanAward();
            case "offer":
                UILimitedTimeSales? list = Finder.OfType<UILimitedTimeSales>();
                if (DailyBonusAndPromo.pInstance!.PromoPackages[0].GetOfferDetails()!.mOfferPurchased)
                {
                    return true;
                }
                if (list == null && UI._GlobalExclusiveUI == null)
                {
                    UILimitedTimeSales.Show();
                }
                else if (UI._GlobalExclusiveUI is UIGenericDB)
                {
                    run.Hand.Tap(Newcomer.FindButton()!);
                }
                else if (list != null && list._SyncPopup!.pVisibleInHierarchy)
                {
                    if (list._SyncPopup!._BtnContinue!.pInteractableInHierarchy)
                    {
                        run.Backend.Faults.Clear();
                        run.Hand.Tap(list._SyncPopup!._BtnContinue);
                    }
                }
                else if (list != null && list.pVisible && UI._GlobalExclusiveUI == list && list._LimitedTimeSalesmenu.pChildWidgets is [UILimitedTimeSale { pCurrentItem: not null } first, ..])
                {
                    run.Hand.Tap(first._BuyBtn);
                    run.Hand.Wait(0.3f);
                }
                return false;
            case "challenge":
                UIQuellaraCrossOver? week = Finder.OfType<UIQuellaraCrossOver>();
                if (Week.pActiveMissions?._ActiveMissions[0].pClaimed != false)
                {
                    return Week.pActiveMissions is not null;
                }
                if (week == null && UI._GlobalExclusiveUI == null)
                {
                    Week.OnClickCrossOverEvent();
                    run.Hand.Wait(1f);
                }
                else if (week != null && UI._GlobalExclusiveUI == week._IntroPopUp)
                {
                    run.Hand.Tap(week._IntroPopUp._BackButton!);
                }
                else if (week != null && Finder.OfType<UICrossOverRewards>() == null && UI._GlobalExclusiveUI is not UIGenericDB)
                {
                    UICrossOverChallenge challenge = week.pCrossOverChallengeList[0];
                    run.Hand.Tap(challenge.pCurrentStatus == QUEST_STATUS.COMPLETED ? challenge._CompletedWidget : challenge._ExpiredButton);
                    run.Hand.Wait(0.5f);
                }
                else if (UI._GlobalExclusiveUI is UIGenericDB)
                {
                    run.Hand.Tap(Newcomer.FindButton()!);
                }
                else if (Finder.OfType<UICrossOverRewards>() != null && Finder.OfType<UICrossOverRewards>()!._BtnClaim.pInteractableInHierarchy)
                {
                    run.Hand.Tap(Finder.OfType<UICrossOverRewards>()!._BtnClaim);
                }
                return false;
            default:
                UIRewards? rewards = Finder.OfType<UIRewards>();
                UITaskPreview? done = rewards == null ? null : rewards._DailyRewardsUI._UIMenu.pChildWidgets.OfType<UITaskPreview>().FirstOrDefault(static row => row._ClaimBtn!.pInteractableInHierarchy);
                if (RewardManager.pInstance!.pActiveMissions?._ActiveMissions.Exists(static mission => mission.pIsOnCooldown) == true)
                {
                    return true;
                }
                if (StateManager.pInstance.pState != HubState.REWARDS && UI._GlobalExclusiveUI == null)
                {
                    StateManager.pInstance.SetState(HubState.REWARDS);
                }
                else if (done != null && UI._GlobalExclusiveUI == null)
                {
                    run.Hand.Tap(done._ClaimBtn!);
                }
                return false;
        }
    }

    /// <summary>What the services hold for the player, and the game shows.</summary>
    private static string Describe(GameRun run)
    {
        string user = UserInfo.pInstance!.UserID;
        string wallet = run.Backend.State.Query($"SELECT coins || ' coins, ' || gems || ' gems' FROM wallet WHERE user = {user}", static row => row.GetString(0))[0];
        string items = string.Join(", ", run.Backend.State.Query($"SELECT sum(quantity) || ' of ' || item FROM inventory WHERE item > 17200 GROUP BY item ORDER BY item", static row => row.GetString(0)));
        string seen = $"{Money.pGameCurrency} coins, {Money.pCashCurrency} gems";
        return $"{wallet}{(seen == wallet ? "" : $" (seen: {seen})")}, {RewardManager.GetParentLootBoxDetails().Progress} points, {items}";
    }

    private static GameRun Enter(string folder, TimeSpan later)
    {
        var run = new GameRun(userFolder: folder, later: later);
        Assert.Null(new Newcomer(run).Start());
        run.PlayUntil(static () => RewardManager.pInstance != null && RewardManager.pInstance.pActiveMissions is not null && Week.IsEventStarted(), "the missions");
        return run;
    }
}
