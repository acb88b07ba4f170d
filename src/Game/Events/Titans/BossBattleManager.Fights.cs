using System.Globalization;

namespace Brindlemoor.Events;

// A fight against the titan begins.
public partial class BossBattleManager
{
    /// <summary>Notes in which event the player fights, and which tier of the ladder it has begun.</summary>
    public void BeginFight()
    {
        pParticipateBossBattleDates = new BossEventDates { _StartDate = pActiveBossBattleEvent!.pStartDate, _EndDate = pActiveBossBattleEvent.pEndDate };
        Write(SOLO_TITAN_EVENT_DATES, pParticipateBossBattleDates, save: false);
        GamePairData.pPairData?.SetValue(DataManager.BOSS_PLAYED_ID, pActiveBossBattleEvent._ID.ToString(CultureInfo.InvariantCulture));
        BeginTier();
        GamePairData.Save();
    }

    /// <summary>Reports a tier once, before its first kill.</summary>
    private void BeginTier()
    {
        int rung = GetEventNextTierReachedIndex();
        if (rung >= pLadder.Count || GetKillsRequiredForNextTier(rung) != pLadder[rung]._KillRequired)
        {
            return;
        }
        string tier = pLadder[rung].Tier.ToString();
        if (!pBossEventProgress._TiersAttempted.Contains(tier))
        {
            pBossEventProgress._TiersAttempted.Add(tier);
            SaveSoloBossEventProgress(false);
            AnalyticAgent.LogProgressionEvent(EngineProgressionEvent.LEVEL_UP, "BOSS_" + tier[..^1], new Dictionary<string, object> { ["TierStart"] = true });
        }
    }
}
