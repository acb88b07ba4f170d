using System.Linq;
using System.Text.Json.Serialization;
using Brindlemoor.Battles;
using Veltrix.Achievement;

namespace Brindlemoor.Screens;

/// <summary>
/// Everything that the server must be told about a played level: the result that earns the rewards, the boxes found and the progress.
/// It is stored on the device until all of it is confirmed. A repeated call is sent unchanged, so that it counts only once.
/// </summary>
public sealed partial class LevelReport
{
    private const string STORAGE_KEY = "levelReports";

    /// <summary>The logged-in user's reports that are not fully confirmed yet; null until they are loaded.</summary>
    private static List<LevelReport>? mPendingReports;

    // Indexes of the level in the world; -1 for a battle outside of it.
    public int Land { get; set; } = -1;

    public int Difficulty { get; set; } = -1;

    public int Level { get; set; } = -1;

    /// <summary>How the level ended, which determines the rewards.</summary>
    public LevelRewardType End { get; set; }

    /// <summary>Achievement that is reported instead of the level's result after a titan battle; 0 if there is none.</summary>
    public int Achievement { get; set; }

    /// <summary>ID of the event in which a titan was defeated. Each event with the same titan has the same ID.</summary>
    public int TitanEvent { get; set; } = -1;

    /// <summary>Number of titans defeated in that event, including this one; 0 after any other battle.</summary>
    public int TitanKills { get; set; }

    public List<int> Boxes { get; set; } = [];

    /// <summary>
    /// Calls that request the level's rewards (<see cref="Payment"/>) and add the found boxes (<see cref="BoxCall"/>); null if there
    /// is nothing left to confirm. If <see cref="Call.Sent"/> is null, the call was not sent yet, or was rejected.
    /// </summary>
    public Call? Payment { get; set; }

    // These names are stored: reports of earlier versions must stay readable.
    [JsonPropertyName("Finding")]
    public Call? BoxCall { get; set; }

    /// <summary>Whether the victory still has to be recorded in the player's progress.</summary>
    [JsonPropertyName("IsWon")]
    public bool HasVictoryToRecord { get; set; }

    private bool mIsSaving;

    private static string pStorageKey => STORAGE_KEY + UserInfo.pInstance?.UserID;

    /// <summary>If nobody is logged in, this is an empty list that is not stored.</summary>
    private static List<LevelReport> pPendingReports =>
        UserInfo.pInstance is null ? [] : mPendingReports ??= EncryptedStorage.Read<List<LevelReport>>(pStorageKey) ?? [];

    /// <summary>Creates and stores the report of a level that has just been played.</summary>
    public static LevelReport Create(bool won, SelectedLevelInfo info, bool isFirstAttempt, IEnumerable<LootRarity> loot)
    {
        var report = new LevelReport { mScene = Runtime.Current.Scenes.Active };
        if (won)
        {
            // IDs of 1 and below mean that there is no box.
            report.Boxes = [.. loot.Where(static box => box._ItemID > 1).Select(static box => box._ItemID)];
            report.BoxCall = report.Boxes.Count > 0 ? new Call() : null;
        }
        if (!GameData.pIsFirstBattleDone)
        {
            // The tutorial of the first battle gives its rewards itself.
        }
        else if (GameManager.pGameMode == GameMode.SOLO_TITAN)
        {
            report.Achievement = won && BossBattleManager.pInstance != null
                ? Math.Max(BossBattleManager.pInstance.GetEventAchievementID(BossBattleManager.pInstance.pBossEventProgress.KillCount + 1), 0)
                : 0;
            report.Payment = report.Achievement > 0 ? new Call() : null;
            if (won && BossBattleManager.pInstance != null)
            {
                (report.TitanEvent, report.TitanKills) =
                    (BossBattleManager.pInstance.pBossEventProgress.EventID, BossBattleManager.pInstance.pBossEventProgress.KillCount + 1);
                report.HasVictoryToRecord = true;
            }
        }
        else if (info._Land != null)
        {
            (report.Land, report.Difficulty, report.Level) = (info.pLandIndex, info.pDifficultyIndex, info.pLevelIndex);
            report.End = !won ? LevelRewardType.LevelFailure : isFirstAttempt ? LevelRewardType.FirstTime : LevelRewardType.LevelCompletion;
            report.Payment = new Call();
            report.HasVictoryToRecord = won;
        }
        pPendingReports.Add(report);
        report.Save();
        return report;
    }

    /// <summary>Clears the reports in memory; the stored ones stay on the device.</summary>
    public static void Reset() => mPendingReports = null;

    /// <summary>Returns the rewards in a response.</summary>
    public static AchievementReward[] GetRewards(object? response) =>
        response as AchievementReward[] ?? (response as ApplyRewardsResponse)?.AchievementRewards ?? [];

    /// <summary>Records the victory in the player's progress, but only once. The callback is called when that has been tried, even if it failed.</summary>
    public void RecordVictory(Action onCompleted)
    {
        if (HasVictoryToRecord && TitanKills > 0 && BossBattleManager.pInstance != null && BossBattleManager.pInstance.pHasTitans)
        {
            BossBattleManager.pInstance.CountKill(TitanEvent, TitanKills);
            ClearVictoryWhenSaved();
            onCompleted();
            return;
        }
        SelectedLevelInfo info = FindLevel();
        LandData? land = info._Land;
        if (!HasVictoryToRecord
            || land == null
            || info is not { _Difficulty: { } difficulty, _Level: { } level }
            || PlayerProgress.GetPlayerProgress() is not { } progress)
        {
            onCompleted();
            return;
        }
        if (!progress.IsLandUnlocked(land) || progress.IsLevelCompleted(land, difficulty, level))
        {
            ClearVictoryWhenSaved();
            onCompleted();
            return;
        }
        PlayerProgress.OnPlayerProgressUpdated += OnProgressUpdated;
        progress.UpdateLandProgress(land, syncToServer: true);

        void OnProgressUpdated()
        {
            PlayerProgress.OnPlayerProgressUpdated -= OnProgressUpdated;
            ClearVictoryWhenSaved();
            onCompleted();
        }
    }

    private void ClearVictoryWhenSaved()
    {
        mIsSaving = true;
        PairData.SaveAll(isSaved =>
        {
            mIsSaving = false;
            HasVictoryToRecord &= !isSaved;
            Save();
        });
    }

    private SelectedLevelInfo FindLevel()
    {
        LandData? land = GameData.pInstance!._LandData.ElementAtOrDefault(Land);
        DifficultyLevel? difficulty = land == null ? null : land._DifficultyLevels.ElementAtOrDefault(Difficulty);
        return new SelectedLevelInfo { _Land = land, _Difficulty = difficulty, _Level = difficulty?._Levels.ElementAtOrDefault(Level) };
    }

    private void Save()
    {
        if (!pPendingReports.Contains(this))
        {
            // Nobody or another user is logged in: the stored reports stay unchanged.
            return;
        }
        pPendingReports.RemoveAll(static report => report is { Payment: null, BoxCall: null, Score: null, HasVictoryToRecord: false });
        EncryptedStorage.WriteList(pStorageKey, pPendingReports);
    }

    /// <summary>A call that the server has not confirmed yet.</summary>
    public sealed class Call
    {
        public StoredCall? Sent { get; set; }

        [JsonIgnore]
        public bool IsPending { get; set; }
    }
}
