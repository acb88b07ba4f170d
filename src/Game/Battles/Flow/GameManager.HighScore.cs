using Brindlemoor.Screens;

namespace Brindlemoor.Battles;

public partial class GameManager
{
    /// <summary>Names the high scores of the titans' battles.</summary>
    public string _GameModuleName = "";

    /// <summary>Counts the damage that the event's titan took, for missions and, where asked, for the high scores.</summary>
    public void SendHighScores(bool send)
    {
        BossBattleManager? hunt = BossBattleManager.pInstance;
        if (hunt == null || hunt.pActiveBossBattleEvent is not { } titanEvent || !hunt.IsBossBattleEventActive() || hunt.GetCurrentBoss() is not { } boss
            || StringUtil.Parse(GamePairData.pPairData?.GetStringValue(DataManager.BOSS_PLAYED_ID, ""), -1) != titanEvent._ID)
        {
            return;
        }
        int kills = hunt.pBossEventProgress.KillCount;
        if (TitanHealth.Of(boss) is not { } health || CharacterData.GetDataForCharacterIndex(boss._Id, boss._Level + kills, StarLevel.STAR_1, abilityLevel: 1) is not { } present)
        {
            return;
        }
        int damage = mGameWon ? (int)present.pStats._Health.pTotalValue : DamageToTitan();
        BattleManager.pInstance!.pBattle.CountMission(TaskSubType.DEAL_DAMAGE_BOSS, damage, present.pRarityType.ToString());
        if (send)
        {
            long score = mGameWon ? health.GetScore(kills + 1) : health.GetScore(kills, damage);
            mReport!.ReportScore(new LevelReport.TitanScore { Module = _GameModuleName, Game = hunt._GameID, Value = score, IsWon = mGameWon, EndOfHunt = titanEvent.pEndDate });
        }
    }

    private static int DamageToTitan()
    {
        if (BattleManager.pInstance!._EnemyCharacters is not [var titan, ..])
        {
            return 0;
        }
        Stat health = titan.pCurrentStats._Health;
        return Math.Max(0, (int)(health.pTotalValue - health.pCurrentValue));
    }
}
