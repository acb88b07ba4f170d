using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Battles;

public partial class GameManager
{
    private float mPlayedTime;
    private int mReviveCount;
    private bool mGameWon;
    private bool mGameEndTriggered;
    private Routine? mEnding;

    private static UiBattle? pBattleScreen => BattleManager.pInstance == null ? null : BattleManager.pInstance._UiBattle;

    /// <summary>The item that pays for the next revival, which counts as bought; 0 when there is none left.</summary>
    public int GetReviveItemID()
    {
        List<int> items = GameData.pInstance!._ReviveCostItemIDs;
        return mReviveCount < items.Count ? items[mReviveCount++] : 0;
    }

    /// <summary>Real seconds since the battle began.</summary>
    public float GetPlayedTime() => Runtime.Current.Time.SinceStart - mPlayedTime;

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
        Open<PowerUpGamePlayTutorialManager>(_PowerUpGameplayTutorialPrefabPath, tutorial =>
        {
            if (tutorial != null)
            {
                AnalyticAgent.LogOnBoardingEvent(EngineOnBoardingEvent.TUTORIAL_START, tutorial._TutIndexKeyName, 0);
            }
            // Without its tutorial the battle is played all the same.
            StartBoard();
            if (tutorial != null)
            {
                tutorial.PlayTutorial();
            }
        });
    }

    private void StartBoard()
    {
        mPlayedTime = Runtime.Current.Time.SinceStart;
        ScrabbleManager.pInstance!.Initialize();
        BattleSound.Play(pLevel._OpeningSFX, Owner);
    }

    /// <summary>Whether the battle begins without the power-ups being explained.</summary>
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
        // The result counts from now on, whatever happens to the game before its rewards are seen.
        mReport = LevelReport.Begin(won, pCurrentLevelInfo, pIsFirstAttempt, _CollectedLootBoxList);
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
                SendHighScores(true);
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

    /// <summary>The player has tapped the victory or the defeat away.</summary>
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
