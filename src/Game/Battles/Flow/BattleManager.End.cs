namespace Brindlemoor.Battles;

public partial class BattleManager
{
    private readonly List<int> mWordScoreList = [];

    private bool mWonGame;

    public void AddWordScore(int score) => mWordScoreList.Add(score);

    /// <summary>What the words were worth that the player saw to be valid.</summary>
    public List<int> GetWordScoreList() => mWordScoreList;

    /// <summary>Ends the battle, once until it is revived.</summary>
    public void GameOver(bool won)
    {
        if (!pBattle.Guard.TryEnd())
        {
            return;
        }
        mWonGame = won;
        ForgetTurnText();
        BreakTurnOff();
        if (_UiCharacterDetails != null)
        {
            _UiCharacterDetails.Close();
        }
        CountBattle(won);
        pNormalPlayActive = false;
        pAutoplayActive = false;
        pAutoplayLoop = false;
        BattleEnded?.Invoke(won);
    }

    /// <summary>Brings a defeated team back to full health; the player goes on with the next word.</summary>
    public void ReviveBattle()
    {
        if (!mWonGame && pBattle.Guard.Phase == BattlePhase.ENDED)
        {
            pBattle.Revive();
            BattleRevived?.Invoke();
        }
    }

    /// <summary>Lets one side fall, which ends the battle; for the developers' console. False when nobody fights.</summary>
    public bool Decide(bool won)
    {
        if (!pBattle.Guard.IsFighting)
        {
            return false;
        }
        Defeat(won ? _EnemyCharacters : _UserCharacters);
        GameOver(won);
        return true;
    }

    /// <summary>Lets the enemies of the wave fall; for the developers' console. False when nobody fights.</summary>
    public bool WinWave()
    {
        if (!pBattle.Guard.IsFighting)
        {
            return false;
        }
        Defeat(_EnemyCharacters);
        if (mTurn is not { IsDone: false })
        {
            // A turn that is being played finds out by itself.
            WaveCompleted();
        }
        return true;
    }

    private static void Defeat(List<Character> team) =>
        team.ForEach(static fighter => fighter.TakeStatChange(StatType.HEALTH, -MathF.Ceiling(fighter.pCurrentStats._Health.pCurrentValue), display: false));

    /// <summary>The battle may end while a turn is still being played.</summary>
    private void BreakTurnOff()
    {
        if (mTurn is { IsDone: false })
        {
            StopRoutine(mTurn);
            ClosePlayerAttack();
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
        pBattle.CountMission(TaskSubType.DEFEAT, 1, character.pCharacterData.pRarityType.ToString());
        pBattle.CountMission(TaskSubType.DEFEAT, 1, character.pCharacterData.pElementType.ToString());
        if (loot is not null && _UiBattle != null)
        {
            _UiBattle.ShowLootDropped(loot._Rarity, character);
        }
    }

    /// <summary>Draws what a fallen enemy leaves behind. A level that was won before gives the least number of boxes at most.</summary>
    private static LootRarity? DrawLoot()
    {
        GameManager? game = GameManager.pInstance;
        if (game == null || game.pCurrentLevelInfo is not { _Level: { } level } info)
        {
            return null;
        }
        bool isGivenOut = GameData.pIsFirstBattleDone
            && GameManager.pGameMode != GameMode.SOLO_TITAN
            && game._CollectedLootBoxList.Count >= (int)level._LootBoxRange.Min
            && PlayerProgress.GetPlayerProgress()?.IsLevelAlreadyPlayed(info) == true;
        return isGivenOut ? null : GameData.pInstance!.GetNextItemRarity(game._CollectedLootBoxList, info);
    }
}
