using System.Linq;
using System.Text.Json.Serialization;
using Brindlemoor.Battles;
using Veltrix.Achievement;

namespace Brindlemoor.Screens;

/// <summary>
/// What the services have to hear of a played level: how it ended, for which they pay, the boxes that were found, and the
/// progress. The device notes it until all of this is answered. A call is sent again as it was, so it counts once.
/// </summary>
public sealed partial class LevelReport
{
    private const string NOTE = "levelReports";

    /// <summary>The reports of the signed-in user with something still open.</summary>
    private static List<LevelReport>? mOpen;

    // The level's place in the world; -1 for a battle outside of it.
    public int Land { get; set; } = -1;

    public int Difficulty { get; set; } = -1;

    public int Level { get; set; } = -1;

    public LevelRewardType End { get; set; }

    /// <summary>Reported in place of the level's end, for a titan; 0 for none.</summary>
    public int Achievement { get; set; }

    /// <summary>The event in which a titan was defeated, and how many it makes there.</summary>
    public int TitanEvent { get; set; } = -1;

    public int TitanKills { get; set; }

    public List<int> Boxes { get; set; } = [];

    /// <summary>The calls that are still to be answered, as they went out; an empty one has not been sent, or was refused.</summary>
    public Call? Payment { get; set; }

    public Call? Finding { get; set; }

    /// <summary>The victory is still to be recorded.</summary>
    public bool IsWon { get; set; }

    private bool mIsSaving;

    private static string pNote => NOTE + UserInfo.pInstance?.UserID;

    /// <summary>Empty while nobody is signed in, and not kept then.</summary>
    private static List<LevelReport> pOpen => UserInfo.pInstance is null ? [] : mOpen ??= KeptNote.Read<List<LevelReport>>(pNote) ?? [];

    /// <summary>Notes a level that has just been played.</summary>
    public static LevelReport Begin(bool won, SelectedLevelInfo info, bool isFirstAttempt, IEnumerable<LootRarity> loot)
    {
        var report = new LevelReport { mScene = Runtime.Current.Scenes.Active };
        if (won)
        {
            // The lowest numbers stand for no box.
            report.Boxes = [.. loot.Where(static box => box._ItemID > 1).Select(static box => box._ItemID)];
            report.Finding = report.Boxes.Count > 0 ? new Call() : null;
        }
        if (!GameData.pIsFirstBattleDone)
        {
            // The first battle brings what its lesson tells.
        }
        else if (GameManager.pGameMode == GameMode.SOLO_TITAN)
        {
            report.Achievement = won && BossBattleManager.pInstance != null
                ? Math.Max(BossBattleManager.pInstance.GetEventAchievementID(BossBattleManager.pInstance.pBossEventProgress.KillCount + 1), 0)
                : 0;
            report.Payment = report.Achievement > 0 ? new Call() : null;
            if (won && BossBattleManager.pInstance != null)
            {
                (report.TitanEvent, report.TitanKills) = (BossBattleManager.pInstance.pBossEventProgress.EventID, BossBattleManager.pInstance.pBossEventProgress.KillCount + 1);
                report.IsWon = true;
            }
        }
        else if (info._Land != null)
        {
            (report.Land, report.Difficulty, report.Level) = (info.pLandIndex, info.pDifficultyIndex, info.pLevelIndex);
            report.End = !won ? LevelRewardType.LevelFailure : isFirstAttempt ? LevelRewardType.FirstTime : LevelRewardType.LevelCompletion;
            report.Payment = new Call();
            report.IsWon = won;
        }
        pOpen.Add(report);
        report.Write();
        return report;
    }

    /// <summary>Forgets the user; the note stays on the device.</summary>
    public static void Reset() => mOpen = null;

    /// <summary>What an answer grants.</summary>
    public static AchievementReward[] RewardsIn(object? answer) => answer as AchievementReward[] ?? (answer as ApplyRewardsResponse)?.AchievementRewards ?? [];

    /// <summary>Counts the victory in the player's progress, once. Whoever asks may go on when it was sent, be it in vain.</summary>
    public void RecordVictory(Action then)
    {
        if (IsWon && TitanKills > 0 && BossBattleManager.pInstance != null && BossBattleManager.pInstance.pHasTitans)
        {
            BossBattleManager.pInstance.CountKill(TitanEvent, TitanKills);
            CloseWhenSaved();
            then();
            return;
        }
        SelectedLevelInfo info = Find();
        LandData? land = info._Land;
        if (!IsWon || land == null || info is not { _Difficulty: { } difficulty, _Level: { } level } || PlayerProgress.GetPlayerProgress() is not { } progress)
        {
            then();
            return;
        }
        if (!progress.IsLandUnlocked(land) || progress.IsLevelCompleted(land, difficulty, level))
        {
            CloseWhenSaved();
            then();
            return;
        }
        PlayerProgress.OnPlayerProgressUpdated += GoOn;
        progress.UpdateLandProgress(land, syncToServer: true);

        void GoOn()
        {
            PlayerProgress.OnPlayerProgressUpdated -= GoOn;
            CloseWhenSaved();
            then();
        }
    }

    private void CloseWhenSaved()
    {
        mIsSaving = true;
        PairData.SaveAll(isSaved =>
        {
            mIsSaving = false;
            IsWon &= !isSaved;
            Write();
        });
    }

    private SelectedLevelInfo Find()
    {
        LandData? land = GameData.pInstance!._LandData.ElementAtOrDefault(Land);
        DifficultyLevel? difficulty = land == null ? null : land._DifficultyLevels.ElementAtOrDefault(Difficulty);
        return new SelectedLevelInfo { _Land = land, _Difficulty = difficulty, _Level = difficulty?._Levels.ElementAtOrDefault(Level) };
    }

    private void Write()
    {
        if (!pOpen.Contains(this))
        {
            // Nobody is signed in, or somebody else: the note of this user stays as it was.
            return;
        }
        pOpen.RemoveAll(static report => report is { Payment: null, Finding: null, Score: null, IsWon: false });
        KeptNote.WriteList(pNote, pOpen);
    }

    /// <summary>A call that is still to be answered.</summary>
    public sealed class Call
    {
        public KeptCall? Sent { get; set; }

        [JsonIgnore]
        public bool IsOnItsWay { get; set; }
    }
}
