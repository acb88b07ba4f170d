using System.Globalization;

namespace Brindlemoor.Events;

// The start of a fight against the titan.
public partial class BossBattleManager
{
    /// <summary>Records the event in which the player fights, and reports the tier of the ladder if the player has just begun it.</summary>
    public void RecordFight()
    {
        pParticipateBossBattleDates = new BossEventDates { _StartDate = pActiveBossBattleEvent!.pStartDate, _EndDate = pActiveBossBattleEvent.pEndDate };
        Write(SOLO_TITAN_EVENT_DATES, pParticipateBossBattleDates, save: false);
        GamePairData.pPairData?.SetValue(DataManager.BOSS_PLAYED_ID, pActiveBossBattleEvent._ID.ToString(CultureInfo.InvariantCulture));
        ReportNewTier();
        GamePairData.Save();
    }

    /// <summary>Reports a tier to the analytics once, before its first kill.</summary>
    private void ReportNewTier()
    {
        int tierIndex = GetEventNextTierReachedIndex();
        if (tierIndex >= pLadder.Count || GetKillsRequiredForNextTier(tierIndex) != pLadder[tierIndex]._KillRequired)
        {
            return;
        }
        string tier = pLadder[tierIndex].Tier.ToString();
        if (!pBossEventProgress._TiersAttempted.Contains(tier))
        {
            pBossEventProgress._TiersAttempted.Add(tier);
            SaveSoloBossEventProgress(false);
            AnalyticAgent.LogProgressionEvent(EngineProgressionEvent.LEVEL_UP, "BOSS_" + tier[..^1], new Dictionary<string, object> { ["TierStart"] = true });
        }
    }
}
