/*
 * Reports the outcome of a battle to the missions and sets the bonus objective. GameOver calls
 * UpdateBattleMissions, which counts damage after a win or a loss, but party, titan and level
 * missions only after a win. Damage is not summed up during the fight; it is worked out at the end
 * from the wave data and the enemies' health, so pCurrentWave and _EnemyCharacters must still
 * describe the last wave fought.
 */
using System.Globalization;
using System.Linq;

namespace Brindlemoor.Battles;

public partial class BattleManager
{
    /// <summary>Number of scoring modifiers on the board at the beginning.</summary>
    private int mModifierCount;

    /// <summary>
    /// Without a GameManager this is a new, empty object, so callers need no null check on it.
    /// </summary>
    private static SelectedLevelInfo pLevelInfo => GameManager.pInstance == null ? new SelectedLevelInfo() : GameManager.pInstance.pCurrentLevelInfo;

    private static string pLandName => pLevelInfo._Land == null ? "" : pLevelInfo._Land._Name;

    private bool IsWholePartyAlive() => _UserCharacters.Count > 0 && !PlayerHasDeadCharacter();

    /// <summary>Counts the result of the battle for missions, and determines whether the bonus story is shown.</summary>
    private void UpdateBattleMissions(bool won)
    {
        bool isTitanBattle = GameManager.pGameMode == GameMode.SOLO_TITAN;
        // The mode is tested first, so titan battles never work out the damage.
        if (!isTitanBattle && GetDamageDealt(won) is var damage and > 0)
        {
            pBattle.UpdateMission(TaskSubType.DEAL_DAMAGE_ENEMIES, damage);
        }
        if (won)
        {
            UpdatePartyMissions();
            if (isTitanBattle)
            {
                UpdateTitanMissions();
            }
            else if (GameData.pIsFirstBattleDone)
            {
                UpdateLevelMissions();
                if (!UserState.TutorialComplete(GameData.pInstance!._LevelSelectTutorialKey))
                {
                    LevelSelectTutorialManager.MarkTutorialComplete();
                }
            }
        }
        if (GameManager.pInstance != null)
        {
            // Also written after a loss, which resets the value of an earlier battle.
            GameManager.pInstance._BonusObjectiveCompleted = won && AreLeadersAlive(GameManager.pInstance);
        }
    }

    /// <summary>
    /// Only a dead leader spoils the objective. Other losses do not matter, nor does a leader who
    /// is not in the party.
    /// </summary>
    private bool AreLeadersAlive(GameManager game) => _UserCharacters.Count > 0 && !_UserCharacters.Exists(member =>
        member.pIsDead && (member.pCharacterData.pId == game._FriendLeaderId || member.pCharacterData.pId == game._UserLeaderId));

    /// <summary>Counts the party for missions; only the first member that advances a mission counts.</summary>
    private void UpdatePartyMissions()
    {
        // Exists serves as a loop that stops at the first true: if the second of three members
        // advances a mission, the third is not reported.
        _ = _UserCharacters.Exists(member => pBattle.UpdateMission(TaskSubType.USE_WUMBLES, 1, member.pCharacterData.pRarityType.ToString()));
        if (_UserCharacters is [var onlyMember])
        {
            pBattle.UpdateMission(TaskSubType.USE_ONLY_LEADER, 1, onlyMember.pCharacterData.pRarityType.ToString());
        }
    }

    private void UpdateTitanMissions()
    {
        if (_UserCharacters.Count > 0)
        {
            pBattle.UpdateMission(TaskSubType.DEFEAT_MONSTER);
        }
        if (IsWholePartyAlive())
        {
            pBattle.UpdateMission(TaskSubType.DEFEAT_MONSTER_WITH_FULL_PARTY);
        }
        if (pBattleConfig._AdditionalMember is not null)
        {
            pBattle.UpdateMission(TaskSubType.DEFEAT_MONSTER_WITH_FRIEND);
        }
    }

    private void UpdateLevelMissions()
    {
        if (IsWholePartyAlive() && pLevel.IsBossLevel())
        {
            pBattle.UpdateMission(TaskSubType.DEFEAT_BOSSLEVEL_WITHOUT_FRIENDLY_LOSS, 1, pLandName);
        }
        // Joins the two indexes without a separator: land 1 with difficulty 2 gives "12".
        string levelKey = string.Create(CultureInfo.InvariantCulture, $"{pLevelInfo.pLandIndex}{pLevelInfo.pDifficultyIndex}");
        ScrabbleManager board = ScrabbleManager.pInstance!;
        // ApplyScoringModifier removes each modifier it plays, so an unchanged count means that
        // none was used.
        if (board.pScoringModifiers.Count == mModifierCount)
        {
            pBattle.UpdateMission(TaskSubType.DEFEAT_WITHOUT_MODIFIER, 1, levelKey);
        }
        if (!board.pPowerUpUsed)
        {
            pBattle.UpdateMission(TaskSubType.DEFEAT_WITHOUT_ANY_POWERUP, 1, levelKey);
        }
    }

    /// <summary>Returns the damage dealt to all enemies so far, including those of completed waves.</summary>
    private int GetDamageDealt(bool won)
    {
        // Waves count with their enemies' full health. With pCurrentWave at 2, a win takes waves 0
        // to 2, a loss only 0 and 1. An enemy without data adds 0.
        int damage = pLevel._Waves.Take(won ? pCurrentWave + 1 : pCurrentWave).SelectMany(static wave => wave._Characters).Sum(static enemy =>
            (int)(CharacterData.GetDataForCharacterIndex(enemy._Id, enemy._Level, enemy._StarLevel, abilityLevel: 1)?.pStats._Health.pTotalValue ?? 0f));
        return won ? damage : damage + _EnemyCharacters.Sum(static enemy =>
        {
            // After a loss, the current wave adds the health its enemies are missing: 50 in total
            // with 20 left adds 30, and a dead enemy adds all 50.
            Stat health = enemy.pCurrentStats._Health;
            return (int)health.pTotalValue - (enemy.pIsDead ? 0 : (int)health.pCurrentValue);
        });
    }
}
