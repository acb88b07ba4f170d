using System.Globalization;
using System.Linq;

namespace Brindlemoor.Battles;

public partial class BattleManager
{
    /// <summary>The pieces that the board began with.</summary>
    private int mModifierCount;

    private static SelectedLevelInfo pLevelInfo => GameManager.pInstance == null ? new SelectedLevelInfo() : GameManager.pInstance.pCurrentLevelInfo;

    private static string pLandName => pLevelInfo._Land == null ? "" : pLevelInfo._Land._Name;

    private bool IsWholePartyAlive() => _UserCharacters.Count > 0 && !PlayerHasDeadCharacter();

    /// <summary>Counts what the battle means for the missions, and whether its bonus story is due.</summary>
    private void CountBattle(bool won)
    {
        bool isTitanBattle = GameManager.pGameMode == GameMode.SOLO_TITAN;
        if (!isTitanBattle && GetDamageDealt(won) is var damage and > 0)
        {
            pBattle.CountMission(TaskSubType.DEAL_DAMAGE_ENEMIES, damage);
        }
        if (won)
        {
            CountParty();
            if (isTitanBattle)
            {
                CountTitan();
            }
            else if (GameData.pIsFirstBattleDone)
            {
                CountLevel();
                if (!UserState.TutorialComplete(GameData.pInstance!._LevelSelectTutorialKey))
                {
                    LevelSelectTutorialManager.MarkTutorialComplete();
                }
            }
        }
        if (GameManager.pInstance != null)
        {
            GameManager.pInstance._BonusObjectiveCompleted = won && AreLeadersAlive(GameManager.pInstance);
        }
    }

    private bool AreLeadersAlive(GameManager game) => _UserCharacters.Count > 0 && !_UserCharacters.Exists(member =>
        member.pIsDead && (member.pCharacterData.pId == game._FriendLeaderId || member.pCharacterData.pId == game._UserLeaderId));

    /// <summary>The first member that brings a mission forward is enough.</summary>
    private void CountParty()
    {
        _ = _UserCharacters.Exists(member => pBattle.CountMission(TaskSubType.USE_WUMBLES, 1, member.pCharacterData.pRarityType.ToString()));
        if (_UserCharacters is [var only])
        {
            pBattle.CountMission(TaskSubType.USE_ONLY_LEADER, 1, only.pCharacterData.pRarityType.ToString());
        }
    }

    private void CountTitan()
    {
        if (_UserCharacters.Count > 0)
        {
            pBattle.CountMission(TaskSubType.DEFEAT_MONSTER);
        }
        if (IsWholePartyAlive())
        {
            pBattle.CountMission(TaskSubType.DEFEAT_MONSTER_WITH_FULL_PARTY);
        }
        if (pBattleConfig._AdditionalMember is not null)
        {
            pBattle.CountMission(TaskSubType.DEFEAT_MONSTER_WITH_FRIEND);
        }
    }

    private void CountLevel()
    {
        if (IsWholePartyAlive() && pLevel.IsBossLevel())
        {
            pBattle.CountMission(TaskSubType.DEFEAT_BOSSLEVEL_WITHOUT_FRIENDLY_LOSS, 1, pLandName);
        }
        string place = string.Create(CultureInfo.InvariantCulture, $"{pLevelInfo.pLandIndex}{pLevelInfo.pDifficultyIndex}");
        ScrabbleManager board = ScrabbleManager.pInstance!;
        if (board.pScoringModifiers.Count == mModifierCount)
        {
            pBattle.CountMission(TaskSubType.DEFEAT_WITHOUT_MODIFIER, 1, place);
        }
        if (!board.pPowerUpUsed)
        {
            pBattle.CountMission(TaskSubType.DEFEAT_WITHOUT_ANY_POWERUP, 1, place);
        }
    }

    /// <summary>The health that all enemies have lost so far; those of a cleared wave have lost all.</summary>
    private int GetDamageDealt(bool won)
    {
        int damage = pLevel._Waves.Take(won ? pCurrentWave + 1 : pCurrentWave).SelectMany(static wave => wave._Characters).Sum(static enemy =>
            (int)(CharacterData.GetDataForCharacterIndex(enemy._Id, enemy._Level, enemy._StarLevel, abilityLevel: 1)?.pStats._Health.pTotalValue ?? 0f));
        return won ? damage : damage + _EnemyCharacters.Sum(static enemy =>
        {
            Stat health = enemy.pCurrentStats._Health;
            return (int)health.pTotalValue - (enemy.pIsDead ? 0 : (int)health.pCurrentValue);
        });
    }
}
