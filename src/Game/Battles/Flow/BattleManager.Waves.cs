/*
 * Takes the battle from one wave to the next. StartWave shows the current wave's enemies, hands
 * both teams to the rules and opens the wave; WaveCompleted closes it, advances pCurrentWave and
 * either ends the battle or sets mIsWaveDue. While that flag is set, the wipe's events, or
 * AwaitWaveWipe if they fail to come, lead to OnWaveWipeEnd, which clears it and starts the next
 * wave.
 */
namespace Brindlemoor.Battles;

public partial class BattleManager
{
    private const float MAX_WIPE_SECONDS = 12f;

    /// <summary>Whether a wave is completed and the next one has not started yet.</summary>
    private bool mIsWaveDue;

    private bool pIsNextWaveDue => mIsWaveDue && pBattle.Guard.Phase == BattlePhase.BETWEEN_WAVES;

    /// <summary>
    /// After the last wave pCurrentWave equals the number of waves, so this must not be read then.
    /// </summary>
    private WaveInfo pWave => pLevel._Waves[pCurrentWave];

    /// <summary>Plays the entrance of the wave's enemies. Run by the battle screen.</summary>
    public IEnumerator SpawnEnemies()
    {
        yield return Wait.Seconds(_InitialWaitTimeBeforeEnemySpawm);
        _EnemyCharacters.ForEach(static enemy => enemy.Spawn());
    }

    /// <summary>Plays the opening attack of the enemies. Run by the battle screen.</summary>
    public IEnumerator InitialWaitBeforeEnemyAttack()
    {
        yield return Wait.Seconds(_InitialWaitTimeBeforeEnemyAttack);
        // The pattern holds if there is no turn or the last one is done, so two turns never
        // overlap here.
        if (pBattle.Guard.Phase == BattlePhase.ENEMY && mTurn is not { IsDone: false })
        {
            mTurn = StartRoutine(Play(pBattle.PlayEnemyTurn()));
        }
    }

    private void StartWave()
    {
        mIsWaveDue = false;
        WaveInfo wave = pWave;
        if (_UiBattle != null)
        {
            _UiBattle.SetEnemyCharacters(wave._Characters);
        }
        // Copies the character lists as they are now, so it has to follow the screen's change of
        // enemies and precede the start of the wave in the rules.
        UpdateTeams();
        pNormalPlayActive = false;
        pAutoplayActive = false;
        pBattle.Guard.StartWave(wave._FirstEnemyAttack);
        WaveStarted?.Invoke(wave._FirstEnemyAttack);
        // Without enemies no death could complete the wave, so it is completed at once and the
        // battle goes on.
        if (_UiBattle != null && !pBattle.HasLivingEnemies)
        {
            VlxDebug.LogError($"Wave {pCurrentWave + 1} of {pLevel._Name} has no enemies.");
            WaveCompleted();
        }
        else if (wave._FirstEnemyAttack)
        {
            SetAutoplayToggle(Veltrix.Ui.WidgetState.DISABLED);
        }
        else
        {
            OfferAutoplay();
        }
    }

    /// <summary>Passes the fighters on the screen to the rules.</summary>
    private void UpdateTeams()
    {
        pBattle.Party.Clear();
        pBattle.Party.AddRange(_UserCharacters.ConvertAll(static member => member.pFighter));
        pBattle.Enemies.Clear();
        pBattle.Enemies.AddRange(_EnemyCharacters.ConvertAll(static enemy => enemy.pFighter));
    }

    /// <summary>Completes the wave when all its enemies are defeated. Repeated calls have no effect.</summary>
    private void WaveCompleted()
    {
        if (!pBattle.Guard.TryCompleteWave())
        {
            return;
        }
        StopAwaitingTurnText();
        // Advanced before the comparison: in a level of three waves, completing the third gives 3
        // and wins the battle.
        pCurrentWave++;
        if (GameData.pIsFirstBattleDone && GameManager.pGameMode == GameMode.NORMAL && IsWholePartyAlive())
        {
            pBattle.UpdateMission(TaskSubType.DEFEAT_WAVE_WITHOUT_FRIENDLY_LOSS, 1, pLandName);
        }
        if (pCurrentWave >= pLevel._Waves.Length)
        {
            GameOver(true);
            return;
        }
        // Set before WaveEnded is raised, so that a wipe event raised in response is already
        // accepted.
        mIsWaveDue = true;
        pBattle.Regenerate();
        BattleSound.Play(pSounds._HealthRegenSFX);
        WaveEnded?.Invoke();
        _EnemyCharacters.Clear();
        pBattle.Enemies.Clear();
        StartRoutine(AwaitWaveWipe());
    }

    private void OnWaveWipeHalfway(int wave)
    {
        if (pIsNextWaveDue)
        {
            ShowBackground();
        }
    }

    private void OnWaveWipeEnd(int wave)
    {
        if (!pIsNextWaveDue)
        {
            return;
        }
        // Clearing the flag makes a second call return above, whether it comes from the wipe or
        // from the timeout.
        mIsWaveDue = false;
        if (pWave._ClearBoard)
        {
            ScrabbleManager.pInstance!.ClearBoardTiles();
        }
        if (GameManager.pInstance == null)
        {
            StartWave();
        }
        else
        {
            GameManager.pInstance.PlayStory(pWave._WaveStorySequencePath, StartWave);
        }
    }

    /// <summary>Starts the next wave even if the transition between the waves never ends.</summary>
    private IEnumerator AwaitWaveWipe()
    {
        int wave = pCurrentWave;
        yield return WaitUntil(() => !mIsWaveDue, MAX_WIPE_SECONDS);
        // Acts only if the time ran out; had the wipe ended normally, the flag would be cleared.
        if (wave == pCurrentWave && pIsNextWaveDue)
        {
            // Repeated here because the halfway event may not have come either.
            ShowBackground();
            OnWaveWipeEnd(wave);
        }
    }

    /// <summary>
    /// An empty path keeps the background of the previous wave.
    /// </summary>
    private void ShowBackground()
    {
        if (_UiBattle != null && pWave._BackgroundTexturePath.Length > 0)
        {
            _UiBattle.SetBattleTexture(pWave._BackgroundTexturePath);
        }
    }
}
