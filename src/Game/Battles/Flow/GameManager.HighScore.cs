using Brindlemoor.Screens;

namespace Brindlemoor.Battles;

public partial class GameManager
{
    /// <summary>Names the high scores of the titans' battles.</summary>
    public string _GameModuleName = "";

    /// <summary>The health of all titans that the player has defeated in an event, and what the present one has lost.</summary>
    public static long GetTitanScore(int firstHealth, int growth, int kills, int damage)
    {
        long score = damage;
        for (int kill = 0; kill < kills; kill++)
        {
            score += firstHealth + ((long)kill * growth);
        }
        return score;
    }

    /// <summary>Counts the damage that the event's titan took, for missions and, where asked, for the high scores.</summary>
    public void SendHighScores(bool send)
    {
        BossBattleManager? hunt = BossBattleManager.pInstance;
        if (hunt == null || hunt.pActiveBossBattleEvent is not { } titanEvent || !hunt.IsBossBattleEventActive() || hunt.GetCurrentBoss() is not { } boss
            || StringUtil.Parse(GamePairData.pPairData?.GetStringValue(DataManager.BOSS_PLAYED_ID, ""), -1) != titanEvent._ID)
        {
            return;
        }
        CharacterData? first = CharacterData.GetDataForCharacterIndex(boss._Id, boss._Level, StarLevel.STAR_1, abilityLevel: 1);
        CharacterData? present = CharacterData.GetDataForCharacterIndex(boss._Id, boss._Level + hunt.pBossEventProgress.KillCount, StarLevel.STAR_1, abilityLevel: 1);
        if (first is null || present is null)
        {
            return;
        }
        int firstHealth = (int)first.pStats._Health.pTotalValue;
        int damage = mGameWon ? (int)present.pStats._Health.pTotalValue : DamageToTitan();
        BattleManager.pInstance!.pBattle.CountMission(TaskSubType.DEAL_DAMAGE_BOSS, damage, present.pRarityType.ToString());
        if (send)
        {
            int growth = (int)DataManager.pInstance.GetStatLevelUpBonus(StatType.HEALTH, first.pIndex);
            long score = mGameWon ? GetTitanScore(firstHealth, growth, hunt.pBossEventProgress.KillCount + 1, 0) : GetTitanScore(firstHealth, growth, hunt.pBossEventProgress.KillCount, damage);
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
