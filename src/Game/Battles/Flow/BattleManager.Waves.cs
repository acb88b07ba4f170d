namespace Brindlemoor.Battles;

public partial class BattleManager
{
    private const float LONGEST_WIPE = 12f;

    /// <summary>A cleared wave waits for the next one.</summary>
    private bool mIsWaveDue;

    private bool pIsNextWaveDue => mIsWaveDue && pBattle.Guard.Phase == BattlePhase.BETWEEN_WAVES;

    private WaveInfo pWave => pLevel._Waves[pCurrentWave];

    /// <summary>Plays the entrance of the wave's enemies. The battle screen runs it.</summary>
    public IEnumerator SpawnEnemies()
    {
        yield return Wait.Seconds(_InitialWaitTimeBeforeEnemySpawm);
        _EnemyCharacters.ForEach(static enemy => enemy.Spawn());
    }

    /// <summary>The enemies' opening attack. The battle screen runs it.</summary>
    public IEnumerator InitialWaitBeforeEnemyAttack()
    {
        yield return Wait.Seconds(_InitialWaitTimeBeforeEnemyAttack);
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
        TakeTeams();
        pNormalPlayActive = false;
        pAutoplayActive = false;
        pBattle.Guard.OpenWave(wave._FirstEnemyAttack);
        WaveStarted?.Invoke(wave._FirstEnemyAttack);
        if (_UiBattle != null && !pBattle.HasLivingEnemies)
        {
            VlxDebug.LogError($"Wave {pCurrentWave + 1} of {pLevel._Name} has nobody to fight.");
            WaveCompleted();
        }
        else if (wave._FirstEnemyAttack)
        {
            SetAutoplayToggle(Veltrix.Ui.WidgetState.DISABLED);
        }
        else
        {
            OfferTurn();
        }
    }

    /// <summary>The rules fight with whom the screen has placed.</summary>
    private void TakeTeams()
    {
        pBattle.Party.Clear();
        pBattle.Party.AddRange(_UserCharacters.ConvertAll(static member => member.pFighter));
        pBattle.Enemies.Clear();
        pBattle.Enemies.AddRange(_EnemyCharacters.ConvertAll(static enemy => enemy.pFighter));
    }

    /// <summary>The enemies of the wave have fallen; whoever notices it first, it counts once.</summary>
    private void WaveCompleted()
    {
        if (!pBattle.Guard.TryCompleteWave())
        {
            return;
        }
        ForgetTurnText();
        pCurrentWave++;
        if (GameData.pIsFirstBattleDone && GameManager.pGameMode == GameMode.NORMAL && IsWholePartyAlive())
        {
            pBattle.CountMission(TaskSubType.DEFEAT_WAVE_WITHOUT_FRIENDLY_LOSS, 1, pLandName);
        }
        if (pCurrentWave >= pLevel._Waves.Length)
        {
            GameOver(true);
            return;
        }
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

    /// <summary>The battle goes on also when the picture between the waves never ends.</summary>
    private IEnumerator AwaitWaveWipe()
    {
        int wave = pCurrentWave;
        yield return Await(() => !mIsWaveDue, LONGEST_WIPE);
        if (wave == pCurrentWave && pIsNextWaveDue)
        {
            ShowBackground();
            OnWaveWipeEnd(wave);
        }
    }

    private void ShowBackground()
    {
        if (_UiBattle != null && pWave._BackgroundTexturePath.Length > 0)
        {
            _UiBattle.SetBattleTexture(pWave._BackgroundTexturePath);
        }
    }
}
