using Brindlemoor.Screens;

namespace Brindlemoor.Battles;

public partial class GameManager
{
    /// <summary>Name under which the high scores of titan battles are stored.</summary>
    public string _GameModuleName = "";

    /// <summary>
    /// Counts the damage to the event's titan for missions and, if <paramref name="send"/> is true, for the high scores. Has no effect
    /// once the event is over.
    /// </summary>
    public void SendHighScores(bool send)
    {
        BossBattleManager? bossManager = BossBattleManager.pInstance;
        if (bossManager == null
            || bossManager.pActiveBossBattleEvent is not { } titanEvent
            || !bossManager.IsBossBattleEventActive()
            || bossManager.GetCurrentBoss() is not { } boss
            || StringUtil.Parse(GamePairData.pPairData?.GetStringValue(DataManager.BOSS_PLAYED_ID, ""), -1) != titanEvent._ID)
        {
            return;
        }
        int kills = bossManager.pBossEventProgress.KillCount;
        if (TitanHealth.Of(boss) is not { } health
            || CharacterData.GetDataForCharacterIndex(boss._Id, boss._Level + kills, StarLevel.STAR_1, abilityLevel: 1) is not { } titanData)
        {
            return;
        }
        int damage = mGameWon ? (int)titanData.pStats._Health.pTotalValue : GetDamageToTitan();
        BattleManager.pInstance!.pBattle.UpdateMission(TaskSubType.DEAL_DAMAGE_BOSS, damage, titanData.pRarityType.ToString());
        if (send)
        {
            long score = mGameWon ? health.GetScore(kills + 1) : health.GetScore(kills, damage);
            mReport!.ReportScore(new LevelReport.TitanScore
            {
                Module = _GameModuleName,
                Game = bossManager._GameID,
                Value = score,
                IsWon = mGameWon,
                EndOfHunt = titanEvent.pEndDate,
            });
        }
    }

    private static int GetDamageToTitan()
    {
        if (BattleManager.pInstance!._EnemyCharacters is not [var titan, ..])
        {
            return 0;
        }
        Stat health = titan.pCurrentStats._Health;
        return Math.Max(0, (int)(health.pTotalValue - health.pCurrentValue));
    }
}
