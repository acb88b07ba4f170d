using System.IO;
using Backend.Faults;
using Backend.State;
using Brindlemoor.Battles;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Veltrix.Ui;
using static Play.Tests.Battles.BattleRun;

namespace Play.Tests.Battles;

/// <summary>
/// Tests the return from the end of a level to the hub. Whatever request fails, the player gets there, and everything is granted
/// and paid exactly once. QUILLHAVEN_FAULTS works as for <see cref="FailureSweepTests"/>.
/// </summary>
public sealed class AfterBattleSweepTests : IDisposable
{
    private const int Revival = 17421, Ticket = 16626, CharacterSlot = 15100;

    /// <summary>Index of the level that is played. The level before it is the one that is skipped.</summary>
    private const int Level = 3;

    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-after-");
    private DirectoryInfo playedFolder;
    private HubStage stage;
    private int attemptCount;

    public AfterBattleSweepTests()
    {
        playedFolder = folder.CreateSubdirectory("first");
        stage = new HubStage(playedFolder.FullName);
        ReachLevel();
        NoticeRun.ReenterHub();
        Run.PassNotices();
        // The chests of hundreds of levels contain more characters than the player has slots for at first.
        Ledger.Grant(Run.Backend.State, Player, 0, 100_000, [new ItemAmount(Ticket, 1000), new ItemAmount(CharacterSlot, 1000)]);
        // Marks the rewards for new ranks as paid. Otherwise they would be added to those of the levels.
        Run.Backend.State.Execute($"INSERT OR REPLACE INTO paidRank VALUES ({Player.ToString()}, 99)");
        Restart();
    }

    private static int Levels => PlayerProgress.GetPlayerProgress()!.GetLandProgress(0)!._CurrentLevelIndex;

    private static bool IsAllReported => Runtime.Current.Store.GetText("levelReports" + UserInfo.pInstance!.UserID).Length == 0;

    private GameRun Run => stage.Run;

    private Guid Player => Guid.Parse(UserInfo.pInstance!.UserID!);

    private Account GameAccount => new(
        Money.pCashCurrency + (10 * CommonInventoryData.pInstance.GetQuantity(Revival)),
        UserRankData.pInstance?.AchievementPointTotal ?? 0,
        CommonInventoryData.pInstance.GetQuantity(Ticket),
        Levels);

    private Account ServerAccount => new(
        Ledger.GetBalance(Run.Backend.State, Player).Gems + (10 * CountStored(Revival)),
        Run.Backend.State.QueryValue<int>($"SELECT total FROM points WHERE user = {Player.ToString()} AND type = 1"),
        CountStored(Ticket),
        Levels);

    public void Dispose()
    {
        stage.Dispose();
        folder.Delete(recursive: true);
    }

    /// <summary>The letters are explained at <see cref="LevelEndPlayer"/>.</summary>
    [Theory]
    [InlineData("LRW")]
    [InlineData("L")]
    [InlineData("S")]
    public void Everything_is_granted_and_paid_once(string plan) => FailureSweepTests.Sweep((fault, onRequest) =>
    {
        Answer[] answers = fault is null ? [Answer.TryAgain] : FailureSweepTests.IsThorough ? Enum.GetValues<Answer>() : [(Answer)(attemptCount++ % 3)];
        string[] problems = [.. answers.Select(answer => (answer, Problem: PlayLevelEnd(plan, fault, onRequest, answer)))
            .Where(static attempt => attempt.Problem is not null)
            .Select(static attempt => $"{attempt.answer}: {attempt.Problem}")];
        return problems.Length == 0 ? null : string.Join("; ", problems);
    });

    private int CountStored(int item) => Run.Backend.State.QueryValue<int>($"SELECT coalesce(sum(quantity), 0) FROM inventory WHERE item = {item}");

    private string? PlayLevelEnd(string plan, Fault? fault, Action<string>? onRequest, Answer answer)
    {
        bool isSkipping = LevelEndPlayer.IsSkipping(plan);
        Run.Backend.State.Execute($"DELETE FROM wonLevel");
        ReachLevel();
        Account before = ServerAccount;
        GoToLevel(isSkipping);
        Run.Game.BundleCache.Clear();
        Run.Backend.Faults.RequestReceived += onRequest;
        if (fault is not null)
        {
            Run.Backend.Faults.Add(fault);
        }
        var player = new LevelEndPlayer(Run, plan, fault, answer);
        string? problem = player.Play();
        Run.Backend.Faults.RequestReceived -= onRequest;
        Run.Backend.Faults.Clear();
        if (problem is not null || player.HasLeft)
        {
            Restart();
        }
        // Used items whose report has failed are reported again in the next state of the hub.
        HubStage.Hub.SetState(HubState.SUMMONS);
        var expected = new Account(
            before.Worth - (player.Revivals * 10) + (player.Victories * 2),
            before.Experience + (player.Defeats * 5) + (player.Victories * (isSkipping ? 56 : 64)),
            before.Tickets - (isSkipping ? 1 : 0),
            Level + (isSkipping ? 0 : player.Victories));
        for (float elapsed = 0f; elapsed < 100f && !(IsAsExpected() && IsAllReported); elapsed += 0.5f)
        {
            Run.Hand.Wait(0.5f);
        }
        return problem
            ?? (!IsAllReported ? "not every level report has reached the server"
                : !IsAsExpected() ? $"{expected} expected, {ServerAccount} on the server, {GameAccount} in the game"
                : null);

        bool IsAsExpected() =>
            isSkipping ? IsSkipped() || (answer != Answer.TryAgain && IsIn(before)) : IsIn(expected);

        // A ticket is taken only if its loot can be shown. Chests contain gems, too.
        bool IsSkipped() =>
            ServerAccount with { Worth = 0 } == expected with { Worth = 0 }
                && ServerAccount.Worth >= expected.Worth
                && GameAccount with { Worth = 0 } == expected with { Worth = 0 };

        bool IsIn(Account account) => ServerAccount == account && GameAccount == account;
    }

    private void GoToLevel(bool isSkipping)
    {
        LandData land = FirstLand;
        DifficultyLevel easy = land._DifficultyLevels[0];
        if (!isSkipping)
        {
            HubStage.Hub.SetState(HubState.BATTLE, new SelectedLevelInfo { _Land = land, _Difficulty = easy, _Level = easy._Levels[Level] }, MakeParty());
            Run.WaitUntil(static () => BattleManager.pInstance != null && Manager.pBattle.Guard.IsFighting);
            return;
        }
        EnergyManager.pInstance!.AddEnergy(1, inClamp: true, inSave: true);
        HubStage.Hub.SetState(HubState.WORLD_MAP);
        HubStage.Hub.SetState(HubState.LEVEL_SELECTION, land);
        UiLevelSelect levels = Run.WaitFor<UiLevelSelect>();
        Run.WaitUntil(() => UIErrorHandler.pInstance != null || (levels._Menu.pChildWidgets.Count > 0 && UI._GlobalExclusiveUI == null));
        if (UIErrorHandler.pInstance != null)
        {
            // A background request of the previous attempt has only now failed.
            Restart();
            GoToLevel(isSkipping);
            return;
        }
        Run.Hand.Tap(levels._Menu.pChildWidgets[Level - 1]);
        Run.Hand.Wait(0.5f);
    }

    private void ReachLevel()
    {
        PlayerProgress progress = PlayerProgress.GetPlayerProgress()!;
        progress.UpdateLandProgress(levelIndex: Level, landIndex: 0);
        progress.SavePlayerProgress(syncToServer: true);
        Run.Hand.Wait(0.5f);
    }

    /// <summary>Restarts the game with the files that a kill at this moment would leave.</summary>
    private void Restart()
    {
        string oldFolder = playedFolder.FullName;
        playedFolder = folder.CreateSubdirectory(Guid.NewGuid().ToString());
        KillTests.CopyAsKilled(oldFolder, playedFolder.FullName);
        stage.Dispose();
        stage = new HubStage(playedFolder.FullName);
        Run.Hand.FrameSeconds = 0.1f;
    }

    /// <summary>Gems, including the price of revivals that are still in the inventory; experience, skip tickets, and won levels.</summary>
    private sealed record Account(int Worth, int Experience, int Tickets, int Levels);
}
