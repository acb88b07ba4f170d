using Veltrix.Ui;

namespace Brindlemoor.Battles;

public partial class BattleManager
{
    /// <summary>Maximum seconds to wait for the end of an animation before the battle continues.</summary>
    private const float MAX_DISPLAY_SECONDS = 6f;

    private Routine? mTurn;

    /// <summary>Whether the player's turn is being announced. After that, it begins with the party's status effects.</summary>
    public bool pIsTurnAnnounced { get; private set; }

    /// <summary>Plays the turn for the player's words, or for a power-up in their place. Has no effect outside the player's turn.</summary>
    public void DoAttackTurn(List<WordData> words, PlayedTurn turn)
    {
        // The board has usually started to resolve the turn when the word was played.
        if (pBattle.Guard.TryUsePlayerTurn() || pBattle.Guard.Phase == BattlePhase.RESOLVING)
        {
            CancelSpecial();
            mTurn = StartRoutine(Play(pBattle.PlayTurn(turn), () => DoPlayerAttack(words, turn)));
        }
    }

    /// <summary>Waits until a condition is true, or until the time is up.</summary>
    private static IEnumerator WaitUntil(Func<bool> hasEnded, float seconds = MAX_DISPLAY_SECONDS)
    {
        float endTime = Runtime.Current.Time.Now + seconds;
        while (!hasEnded() && Runtime.Current.Time.Now < endTime)
        {
            yield return null;
        }
    }

    private void OnTurnSubmitted(List<WordData> words) => DoAttackTurn(words, ScrabbleManager.pInstance!.MakePlayedTurn(words));

    /// <summary>Shows and applies the steps of a turn one after another.</summary>
    private IEnumerator Play(IEnumerable<BattleStep> steps, Func<IEnumerator>? showPlayerAttack = null)
    {
        foreach (BattleStep step in steps)
        {
            yield return RunSafely(step switch
            {
                ModifierStep modifier => ApplyScoringModifier(modifier),
                SpecialStep special => DoSpecial(special),
                StrikeStep strike => DoStrike(strike),
                MomentStep { Moment: TurnMoment.PARTY_GATHERS } => showPlayerAttack?.Invoke(),
                MomentStep moment => ShowMoment(moment.Moment),
                _ => null,
            });
            step.ApplyOnce();
        }
    }

    /// <summary>Runs the animation of a step. An exception is logged and ends only this animation, not the battle.</summary>
    private static IEnumerator RunSafely(IEnumerator? animation)
    {
        while (animation is not null && TryMoveNext(animation))
        {
            yield return animation.Current is IEnumerator inner ? RunSafely(inner) : animation.Current;
        }

        static bool TryMoveNext(IEnumerator routine)
        {
            try
            {
                return routine.MoveNext();
            }
            catch (Exception failure)
            {
                EngineLog.Exception(failure);
                return false;
            }
        }
    }

    private IEnumerator ShowMoment(TurnMoment moment)
    {
        switch (moment)
        {
            case TurnMoment.TURN_BEGINS:
                AttackStarted?.Invoke();
                yield return Wait.EndOfFrame;
                break;
            case TurnMoment.MODIFIERS_SETTLE:
                yield return Wait.Seconds(_ScoringModifierStageTime);
                break;
            case TurnMoment.PARTY_IS_DONE:
                EndPlayerAttack();
                break;
            case TurnMoment.ENEMIES_BEGIN:
                EnemyAttackPhaseStarted?.Invoke();
                yield return Wait.Seconds(_TimeBetweenTeamAttacks);
                break;
            case TurnMoment.TURN_ENDS:
                PostEnemyAttack();
                break;
            case TurnMoment.WAVE_IS_CLEARED:
                WaveCompleted();
                break;
            case TurnMoment.PARTY_IS_DEFEATED:
                GameOver(false);
                break;
        }
    }

    private void PostEnemyAttack()
    {
        EndTurn();
        UiScrabble? controls = ScrabbleManager.pInstance!._UiScrabble;
        if (controls != null)
        {
            controls.SetPlayWordButtonInteractableState(false);
        }
        // Subscribe only now, so that handlers of AttackEnded cannot start the player's turn before it is announced.
        StopAwaitingTurnText();
        if (pBattle.Guard.IsFighting)
        {
            AwaitTurnText();
        }
        if (!pBattle.HasLivingEnemies)
        {
            VlxDebug.LogWarning("Enemies are dead so calling wave complete");
        }
    }

    private void EndTurn()
    {
        AttackEnded?.Invoke();
        pNormalPlayActive = false;
        pAutoplayActive = false;
        OfferAutoplay();
    }

    /// <summary>Enables the autoplay switch, and plays the next turn if autoplay is on. Waits while the game is paused.</summary>
    private void OfferAutoplay()
    {
        SetAutoplayToggle(WidgetState.INTERACTIVE);
        if (_UiBattle != null && _UiBattle.pIsPaused)
        {
            StartRoutine(AutoplayAfterPause(_UiBattle));
        }
        else
        {
            AutoplayIfEnabled();
        }
    }

    private IEnumerator AutoplayAfterPause(UiBattle screen)
    {
        yield return Wait.While(() => screen.pIsPaused);
        AutoplayIfEnabled();
    }

    private void AutoplayIfEnabled()
    {
        if (pAutoplayLoop && pBattle.Guard.IsPlayerTurn)
        {
            pAutoplayActive = true;
            ScrabbleManager.pInstance!.AutoPlay();
        }
    }

    private void AwaitTurnText()
    {
        pIsTurnAnnounced = true;
        if (_UiBattle != null)
        {
            _UiBattle.OnUserTurnTextShown += OnUserTurnTextShown;
        }
        CallLater(nameof(OnUserTurnTextShown), _UiBattle == null ? 0f : MAX_DISPLAY_SECONDS);
    }

    private void StopAwaitingTurnText()
    {
        pIsTurnAnnounced = false;
        if (_UiBattle != null)
        {
            _UiBattle.OnUserTurnTextShown -= OnUserTurnTextShown;
        }
        CancelCalls(nameof(OnUserTurnTextShown));
    }

    /// <summary>Starts the player's turn after its announcement. If status effects defeat the party at that moment, the battle is lost.</summary>
    private void OnUserTurnTextShown()
    {
        StopAwaitingTurnText();
        if (pBattle.StartPlayerTurn())
        {
            UserTurnStarted?.Invoke();
        }
        else
        {
            GameOver(false);
        }
    }

    private static void SetAutoplayToggle(WidgetState state)
    {
        UIGameplayControl? controls = ScrabbleManager.pInstance!._UIGameplayControls;
        if (controls != null)
        {
            controls._AutoplayToggle.pState = state;
        }
    }
}
