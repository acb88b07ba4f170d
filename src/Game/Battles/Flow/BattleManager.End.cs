namespace Brindlemoor.Battles;

public partial class BattleManager
{
    private readonly List<int> mWordScoreList = [];

    private bool mWonGame;

    public void AddWordScore(int score) => mWordScoreList.Add(score);

    /// <summary>Returns the values of all words that were shown to the player as valid.</summary>
    public List<int> GetWordScoreList() => mWordScoreList;

    /// <summary>Ends the battle. Further calls have no effect until the battle is revived.</summary>
    public void GameOver(bool won)
    {
        if (!pBattle.Guard.TryEnd())
        {
            return;
        }
        mWonGame = won;
        StopAwaitingTurnText();
        StopTurn();
        if (_UiCharacterDetails != null)
        {
            _UiCharacterDetails.Close();
        }
        UpdateBattleMissions(won);
        pNormalPlayActive = false;
        pAutoplayActive = false;
        pAutoplayLoop = false;
        BattleEnded?.Invoke(won);
    }

    /// <summary>Restores a defeated team to full health. The player continues with the next word.</summary>
    public void ReviveBattle()
    {
        if (!mWonGame && pBattle.Guard.Phase == BattlePhase.ENDED)
        {
            pBattle.Revive();
            BattleRevived?.Invoke();
        }
    }

    /// <summary>For the developer console: defeats one side, which ends the battle. Returns false if there is no fight.</summary>
    public bool ForceEnd(bool won)
    {
        if (!pBattle.Guard.IsFighting)
        {
            return false;
        }
        Defeat(won ? _EnemyCharacters : _UserCharacters);
        GameOver(won);
        return true;
    }

    /// <summary>For the developer console: defeats the enemies of the current wave. Returns false if there is no fight.</summary>
    public bool WinWave()
    {
        if (!pBattle.Guard.IsFighting)
        {
            return false;
        }
        Defeat(_EnemyCharacters);
        if (mTurn is not { IsDone: false })
        {
            // A turn that is being played completes the wave itself.
            WaveCompleted();
        }
        return true;
    }

    private static void Defeat(List<Character> team) =>
        team.ForEach(static fighter => fighter.TakeStatChange(StatType.HEALTH, -MathF.Ceiling(fighter.pCurrentStats._Health.pCurrentValue), display: false));

    /// <summary>Stops the turn that is still being played when the battle ends.</summary>
    private void StopTurn()
    {
        if (mTurn is { IsDone: false })
        {
            StopRoutine(mTurn);
            EndPlayerAttack();
        }
    }

    private void OnCharacterDeath(Character character)
    {
        if (character.pTeam == Team.PLAYER)
        {
            return;
        }
        if (pBattle.ChosenTarget == character.pFighter)
        {
            pBattle.ChosenTarget = null;
            AnnounceTarget();
        }
        if (AchievementManager.pInstance != null)
        {
            AchievementManager.pInstance.SetAchievement(AchievementType.DEFEAT_ENEMIES);
        }
        LootRarity? loot = DrawLoot();
        pBattle.UpdateMission(TaskSubType.DEFEAT, 1, character.pCharacterData.pRarityType.ToString());
        pBattle.UpdateMission(TaskSubType.DEFEAT, 1, character.pCharacterData.pElementType.ToString());
        if (loot is not null && _UiBattle != null)
        {
            _UiBattle.ShowLootDropped(loot._Rarity, character);
        }
    }

    /// <summary>Chooses the loot box of a defeated enemy, or null. A level that was won before yields no more than its minimum number of boxes.</summary>
    private static LootRarity? DrawLoot()
    {
        GameManager? game = GameManager.pInstance;
        if (game == null || game.pCurrentLevelInfo is not { _Level: { } level } info)
        {
            return null;
        }
        bool hasMinimumLoot = GameData.pIsFirstBattleDone
            && GameManager.pGameMode != GameMode.SOLO_TITAN
            && game._CollectedLootBoxList.Count >= (int)level._LootBoxRange.Min
            && PlayerProgress.GetPlayerProgress()?.IsLevelAlreadyPlayed(info) == true;
        return hasMinimumLoot ? null : GameData.pInstance!.GetNextItemRarity(game._CollectedLootBoxList, info);
    }
}
