using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Battles;

public partial class GameManager
{
    /// <summary>When the battle began, in real seconds since the start of the program.</summary>
    private float mPlayedTime;
    private int mReviveCount;
    private bool mGameWon;
    private bool mGameEndTriggered;
    private Routine? mEnding;

    private static UiBattle? pBattleScreen => BattleManager.pInstance == null ? null : BattleManager.pInstance._UiBattle;

    /// <summary>Returns the ID of the item that pays for the next revival, or 0 if there is none left. Each call counts as a revival.</summary>
    public int GetReviveItemID()
    {
        List<int> items = GameData.pInstance!._ReviveCostItemIDs;
        return mReviveCount < items.Count ? items[mReviveCount++] : 0;
    }

    /// <summary>Returns the real seconds since the battle began.</summary>
    public float GetPlayedTime() => Runtime.Current.Time.RealSecondsSinceStart - mPlayedTime;

    private void StartGame()
    {
        if (GameData.pIsFirstBattleDone)
        {
            Report(EngineProgressionEvent.LEVEL_START, won: false, havePlayedTime: false, havePartySize: true);
        }
        if (IsPowerUpTutorialCompleted())
        {
            StartBoard();
            return;
        }
        CreateFromBundle<PowerUpGamePlayTutorialManager>(_PowerUpGameplayTutorialPrefabPath, tutorial =>
        {
            if (tutorial != null)
            {
                AnalyticAgent.LogOnBoardingEvent(EngineOnBoardingEvent.TUTORIAL_START, tutorial._TutIndexKeyName, 0);
            }
            // The battle starts even if the tutorial could not be loaded.
            StartBoard();
            if (tutorial != null)
            {
                tutorial.PlayTutorial();
            }
        });
    }

    private void StartBoard()
    {
        mPlayedTime = Runtime.Current.Time.RealSecondsSinceStart;
        ScrabbleManager.pInstance!.Initialize();
        BattleSound.Play(pLevel._OpeningSFX, Owner);
    }

    /// <summary>
    /// Whether the battle starts without the power-up tutorial. The tutorial is shown in the first level until the second is won;
    /// players who missed it see it from the fifth level on.
    /// </summary>
    private bool IsPowerUpTutorialCompleted()
    {
        GameData data = GameData.pInstance!;
        if (!GameData.pIsFirstBattleDone || UserState.TutorialComplete(data._PowerUpGameTutorialKey) || pGameMode != GameMode.NORMAL)
        {
            return true;
        }
        bool isFirstLevel = pCurrentLevelInfo is { pLandIndex: 0, pLevelIndex: 0 };
        if (isFirstLevel && data._LandData[0]._DifficultyLevels[0] is { _Levels: [_, { } second, ..] } easiest
            && PlayerProgress.GetPlayerProgress()?.IsLevelCompleted(data._LandData[0], easiest, second) != true)
        {
            return false;
        }
        return pCurrentLevelInfo is { pLandIndex: 0, pLevelIndex: < 4 };
    }

    private void OnBattleEnded(bool won) => mEnding = StartRoutine(GameOver(won));

    private IEnumerator GameOver(bool won)
    {
        mGameWon = won;
        // Save the result before the rewards are shown, in case the game is closed.
        mReport = LevelReport.Create(won, pCurrentLevelInfo, pIsFirstAttempt, _CollectedLootBoxList);
        PreloadResults();
        if (_UiPowerUp != null)
        {
            _UiPowerUp.pState = WidgetState.DISABLED;
        }
        if (ScrabbleManager.pInstance != null && ScrabbleManager.pInstance._UIGameplayControls != null)
        {
            ScrabbleManager.pInstance._UIGameplayControls.SetGameplayControls(false);
        }
        if (GameData.pIsFirstBattleDone)
        {
            if (pGameMode == GameMode.SOLO_TITAN)
            {
                SendHighScores(send: true);
            }
            Report(won ? EngineProgressionEvent.LEVEL_COMPLETE : EngineProgressionEvent.LEVEL_FAIL, won, havePlayedTime: true, havePartySize: false);
        }
        yield return FadeoutLevelMusic(_LevelEndMusicFadeDuration);
        BattleSound.Play(won ? _LevelSounds._VictorySFX : _LevelSounds._DefeatSFX);
        while (!mGameEndTriggered && pBattleScreen != null)
        {
            yield return null;
        }
        SetState(GameState.OUTRO);
    }

    /// <summary>Called when the player has dismissed the victory or defeat message.</summary>
    private void OnGameEndTriggered() => mGameEndTriggered = true;

    private void OnBattleRevived()
    {
        StopRoutine(mEnding);
        CloseResults();
        mGameEndTriggered = false;
        mCurrentGameState = GameState.GAMEPLAY;
        SetMusicVolume(_MusicVolume);
        if (pBattleScreen != null)
        {
            pBattleScreen.pState = WidgetState.INTERACTIVE;
        }
        if (ScrabbleManager.pInstance != null && ScrabbleManager.pInstance._UiScrabble != null)
        {
            ScrabbleManager.pInstance._UiScrabble.pState = WidgetState.INTERACTIVE;
        }
    }
}
