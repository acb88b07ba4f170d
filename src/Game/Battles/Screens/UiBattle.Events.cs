/*
 * Translates battle events into the state of the battle screen. The handlers switch the screen's
 * input on and off, mask character cards, show or hide target reticles and keep
 * mUiCharactersBattle in step with the fighters. They work in pairs: what a power-up, a special or
 * a finished battle changes is undone by the handler for its end or for the revival.
 * SubscribeToEvents and UnsubscribeFromEvents must list the same events.
 */
using Veltrix.Inputs;
using Veltrix.Ui;

namespace Brindlemoor.Battles;

public partial class UiBattle
{
    /// <summary>
    /// The events are static, so they hold on to this screen until UnsubscribeFromEvents runs.
    /// Calling this twice would make each handler run twice per event.
    /// </summary>
    private void SubscribeToEvents()
    {
        Character.CharacterCreated += OnCharacterCreated;
        PowerUp.Initiated += OnPowerUpInitiated;
        PowerUp.Used += OnPowerUpEnded;
        PowerUp.Cancelled += OnPowerUpEnded;
        TargetedPowerUp.TargetSelected += ShowSelectedTarget;
        TargetedPowerUp.TargetsSet += OnTargetsSet;
        BattleManager.TargetCharacterSelected += OnTargetCharacterSelected;
        BattleManager.AttackStarted += OnAttackStarted;
        BattleManager.AttackEnded += OnAttackEnded;
        BattleManager.EnemyAttackPhaseStarted += OnEnemyAttackPhaseStarted;
        BattleManager.WaveStarted += OnWaveStarted;
        BattleManager.WaveEnded += OnWaveEnded;
        BattleManager.SpecialInitiated += OnSpecialInitiated;
        BattleManager.SpecialStarted += OnSpecialStarted;
        BattleManager.SpecialEnded += OnSpecialEnded;
        BattleManager.BattleEnded += OnBattleEnded;
        BattleManager.BattleRevived += OnBattleRevived;
        TouchManager.OnFingerUpEvent += OnFingerUp;
    }

    private void UnsubscribeFromEvents()
    {
        Character.CharacterCreated -= OnCharacterCreated;
        PowerUp.Initiated -= OnPowerUpInitiated;
        PowerUp.Used -= OnPowerUpEnded;
        PowerUp.Cancelled -= OnPowerUpEnded;
        TargetedPowerUp.TargetSelected -= ShowSelectedTarget;
        TargetedPowerUp.TargetsSet -= OnTargetsSet;
        BattleManager.TargetCharacterSelected -= OnTargetCharacterSelected;
        BattleManager.AttackStarted -= OnAttackStarted;
        BattleManager.AttackEnded -= OnAttackEnded;
        BattleManager.EnemyAttackPhaseStarted -= OnEnemyAttackPhaseStarted;
        BattleManager.WaveStarted -= OnWaveStarted;
        BattleManager.WaveEnded -= OnWaveEnded;
        BattleManager.SpecialInitiated -= OnSpecialInitiated;
        BattleManager.SpecialStarted -= OnSpecialStarted;
        BattleManager.SpecialEnded -= OnSpecialEnded;
        BattleManager.BattleEnded -= OnBattleEnded;
        BattleManager.BattleRevived -= OnBattleRevived;
        TouchManager.OnFingerUpEvent -= OnFingerUp;
    }

    private void OnCharacterCreated(Character character)
    {
        // The check keeps entries unique, so that a repeated event doesn't make loops such as the
        // one in Cheer treat a figure twice.
        if (character._UiCharacterBattle != null && !mUiCharactersBattle.Contains(character._UiCharacterBattle))
        {
            mUiCharactersBattle.Add(character._UiCharacterBattle);
        }
    }

    private void OnPowerUpInitiated(PowerUp powerUp)
    {
        HideAllTargetReticles();
        // A targeted power-up still needs a tap on its target, so only the other kinds block the
        // screen.
        if (powerUp is not TargetedPowerUp)
        {
            pState = WidgetState.NOT_INTERACTIVE;
        }
        foreach (UiCharacterCard card in _CharacterCards)
        {
            SetVisible(card._Special, false);
        }
    }

    /// <summary>
    /// Serves both use and cancellation, and undoes the changes of OnPowerUpInitiated and
    /// OnTargetsSet.
    /// </summary>
    private void OnPowerUpEnded(PowerUp powerUp)
    {
        HideAllTargetReticles();
        ResetCharacterCardMasks();
        // Outside the player's turn the screen keeps its current state, while the cards below are
        // reset in either case.
        if (ScrabbleManager.pIsPlayerTurn)
        {
            pState = WidgetState.INTERACTIVE;
        }
        foreach (UiCharacterCard card in _CharacterCards)
        {
            card.pState = WidgetState.INTERACTIVE;
            card.ShowSpecialMarker();
        }
    }

    private void OnTargetsSet(List<Character> targets)
    {
        foreach (UiCharacterCard card in _CharacterCards)
        {
            // A card without a character counts as no target. With three cards and one target, one
            // card stays interactive and two are disabled and masked until OnPowerUpEnded.
            bool isTarget = card.pCharacter != null && targets.Contains(card.pCharacter);
            card.pState = isTarget ? WidgetState.INTERACTIVE : WidgetState.DISABLED;
            card.SetMask(!isTarget);
        }
    }

    private void OnTargetCharacterSelected(Character? character)
    {
        // Clears the previous choice first. TargetSelected of a targeted power-up goes straight to
        // ShowSelectedTarget, without this step.
        HideAllTargetReticles();
        ShowSelectedTarget(character);
    }

    /// <summary>
    /// OnAttackEnded doesn't set the state back itself; it starts ShowUserTurnText.
    /// </summary>
    private void OnAttackStarted() => pState = WidgetState.NOT_INTERACTIVE;

    private void OnAttackEnded()
    {
        foreach (Character enemy in BattleManager.pInstance!._EnemyCharacters)
        {
            if (enemy.pIsDead && enemy._UiCharacterBattle != null)
            {
                // Dead enemies leave the list at once but their widgets are only hidden;
                // OnWaveEnded removes those. Removing a figure from the list a second time there
                // has no effect.
                mUiCharactersBattle.Remove(enemy._UiCharacterBattle);
                enemy._UiCharacterBattle.pVisible = false;
                DestroyModifiers(enemy);
            }
        }
        StartRoutine(ShowUserTurnText());
    }

    /// <summary>Destroys the effects of board modifiers on a fighter.</summary>
    private static void DestroyModifiers(Character character)
    {
        foreach (ModifierBase modifier in character.Owner.GetAll<ModifierBase>())
        {
            // Only the effect object goes; the modifier component stays on the fighter.
            Destroy(modifier.pHitFx);
        }
    }

    private void OnEnemyAttackPhaseStarted() =>
        StartRoutine(ShowTurnText(_EnemyTurnText.GetLocalizedString(), BattleManager.pInstance!._TimeBetweenTeamAttacks));

    private void OnWaveStarted(bool enemiesBegin)
    {
        pState = WidgetState.INTERACTIVE;
        BattleManager battle = BattleManager.pInstance!;
        StartRoutine(battle.SpawnEnemies());
        // Both routines are started without waiting for each other. If the enemies begin, the
        // battle's own waiting routine takes the place of the player's turn text.
        StartRoutine(enemiesBegin ? battle.InitialWaitBeforeEnemyAttack() : ShowTurnText(_UserTurnText.GetLocalizedString(), 0f));
    }

    private void OnWaveEnded()
    {
        foreach (Character enemy in BattleManager.pInstance!._EnemyCharacters)
        {
            if (enemy._UiCharacterBattle != null)
            {
                // Taken off the list before the widget is removed, so that later loops over the
                // list don't meet a removed figure.
                mUiCharactersBattle.Remove(enemy._UiCharacterBattle);
                RemoveWidget(enemy._UiCharacterBattle);
            }
        }
    }

    private void OnSpecialInitiated(Character caster)
    {
        HideAllTargetReticles();
        ShowAbilityTargets(caster);
        foreach (Character member in BattleManager.pInstance!._UserCharacters)
        {
            // Masks each team member except the caster, so in a team of three two cards are
            // masked. OnSpecialEnded resets them.
            MaskCharacterCard(member != caster, member);
        }
    }

    private void OnSpecialStarted(Character caster) => pState = WidgetState.NOT_INTERACTIVE;

    private void OnSpecialEnded()
    {
        HideAllTargetReticles();
        ResetCharacterCardMasks();
        // If the special killed the last enemy, input stays blocked here; OnWaveStarted or
        // TriggerEndTapUI enables it again.
        if (BattleManager.pInstance!._EnemyCharacters.Exists(static enemy => !enemy.pIsDead))
        {
            pState = WidgetState.INTERACTIVE;
        }
    }

    private void OnBattleEnded(bool won)
    {
        CancelPause();
        HideAllTargetReticles();
        if (!won)
        {
            ShowDefeatDisplay(true);
            // After a defeat the cards and countdowns are left as they are, so OnBattleRevived has
            // none of them to restore.
            return;
        }
        ShowVictoryDisplay(true);
        Cheer();
        foreach (UiCharacterCard card in _CharacterCards)
        {
            card.SetMask(true);
            if (card._Countdown != null)
            {
                card._Countdown.pState = WidgetState.DISABLED;
            }
        }
    }

    private void OnBattleRevived()
    {
        // The end animation schedules this call up to MAX_END_SECONDS ahead. Left pending, it
        // would run during the revived battle and, without an _EndTapWidget, raise
        // OnGameEndTriggered there.
        CancelCalls(nameof(TriggerEndTapUI));
        ShowVictoryDisplay(false);
        ShowDefeatDisplay(false);
        SetVisible(_EndTapWidget, false);
    }
}
