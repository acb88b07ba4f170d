using Veltrix.Ui;

namespace Brindlemoor.Battles;

public partial class BattleManager
{
    /// <summary>So many seconds a display may take before the battle goes on without its end.</summary>
    private const float LONGEST_DISPLAY = 6f;

    private Routine? mTurn;

    /// <summary>Plays what the player's words, or a power-up in their place, set going; in the player's turn only.</summary>
    public void DoAttackTurn(List<WordData> words, PlayedTurn turn)
    {
        // The board has usually taken the turn when the word was played.
        if (pBattle.Guard.TryResolve() || pBattle.Guard.Phase == BattlePhase.RESOLVING)
        {
            GiveUpSpecial();
            mTurn = StartRoutine(Play(pBattle.PlayTurn(turn), () => DoPlayerAttack(words, turn)));
        }
    }

    /// <summary>Waits for the end of something that is shown, but not for ever.</summary>
    private static IEnumerator Await(Func<bool> hasEnded, float seconds = LONGEST_DISPLAY)
    {
        float latest = Runtime.Current.Time.Now + seconds;
        while (!hasEnded() && Runtime.Current.Time.Now < latest)
        {
            yield return null;
        }
    }

    private void OnTurnSubmitted(List<WordData> words) => DoAttackTurn(words, ScrabbleManager.pInstance!.MakePlayedTurn(words));

    /// <summary>Shows the steps of a turn, each until it has landed.</summary>
    private IEnumerator Play(IEnumerable<BattleStep> steps, Func<IEnumerator>? gather = null)
    {
        foreach (BattleStep step in steps)
        {
            yield return Unstoppable(step switch
            {
                ModifierStep modifier => ApplyScoringModifier(modifier),
                SpecialStep special => DoSpecial(special),
                StrikeStep strike => DoStrike(strike),
                MomentStep { Moment: TurnMoment.PARTY_GATHERS } => gather?.Invoke(),
                MomentStep moment => Pass(moment.Moment),
                _ => null,
            });
            step.Land();
        }
    }

    /// <summary>Runs what shows a step. A fault in it is reported and ends it, not the battle.</summary>
    private static IEnumerator Unstoppable(IEnumerator? shown)
    {
        while (shown is not null && Moves(shown))
        {
            yield return shown.Current is IEnumerator inner ? Unstoppable(inner) : shown.Current;
        }

        static bool Moves(IEnumerator routine)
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

    private IEnumerator Pass(TurnMoment moment)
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
                ClosePlayerAttack();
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
        // Bound only now: what AttackEnded starts must not open the turn before it is announced.
        ForgetTurnText();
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
        OfferTurn();
    }

    /// <summary>Lets the player switch the automatic play on, or plays on where it is on; a pause comes first.</summary>
    private void OfferTurn()
    {
        SetAutoplayToggle(WidgetState.INTERACTIVE);
        if (_UiBattle != null && _UiBattle.pIsPaused)
        {
            StartRoutine(PlayOnAfterPause(_UiBattle));
        }
        else
        {
            PlayOn();
        }
    }

    private IEnumerator PlayOnAfterPause(UiBattle screen)
    {
        yield return Wait.While(() => screen.pIsPaused);
        PlayOn();
    }

    private void PlayOn()
    {
        if (pAutoplayLoop && pBattle.Guard.IsPlayerTurn)
        {
            pAutoplayActive = true;
            ScrabbleManager.pInstance!.AutoPlay();
        }
    }

    private void AwaitTurnText()
    {
        if (_UiBattle != null)
        {
            _UiBattle.OnUserTurnTextShown += OnUserTurnTextShown;
        }
        CallLater(nameof(OnUserTurnTextShown), _UiBattle == null ? 0f : LONGEST_DISPLAY);
    }

    private void ForgetTurnText()
    {
        if (_UiBattle != null)
        {
            _UiBattle.OnUserTurnTextShown -= OnUserTurnTextShown;
        }
        CancelCalls(nameof(OnUserTurnTextShown));
    }

    /// <summary>The player's turn was announced. A wave or battle that ended meanwhile has no next turn.</summary>
    private void OnUserTurnTextShown()
    {
        ForgetTurnText();
        if (pBattle.OpenPlayerTurn())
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
