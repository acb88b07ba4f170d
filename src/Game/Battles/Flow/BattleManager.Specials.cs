namespace Brindlemoor.Battles;

public partial class BattleManager
{
    /// <summary>Whether a power-up has been started and is neither used nor cancelled yet.</summary>
    private bool mPowerUpActive;

    private bool mSpecialDisplaying;

    /// <summary>Character whose special waits for its target, or null.</summary>
    public Character? pActiveAbilityCharacter { get; private set; }

    /// <summary>Index of the special that is being announced.</summary>
    public int pActiveAbilityIndex { get; private set; }

    /// <summary>
    /// Cancels the special that waits for its target. Has no effect once the special is announced, or while the tutorial teaches how
    /// to choose a target. Returns whether a special was cancelled.
    /// </summary>
    public bool CancelCharacterAbility()
    {
        if (mSpecialDisplaying || Tutorials.LevelFUEManager.pIsTargetStep || !CancelSpecial())
        {
            return false;
        }
        AnnounceTarget();
        return true;
    }

    /// <summary>
    /// Announces a special, applies it and raises <see cref="SpecialEnded"/>. If its display is missing or does not end, the battle
    /// continues anyway.
    /// </summary>
    private IEnumerator AnnounceSpecial(Character caster, int index, Action applySpecial)
    {
        pActiveAbilityIndex = index;
        mSpecialDisplaying = Finder.OfType<UiAbilityDisplay>(includeInactive: true) != null;
        try
        {
            SpecialStarted?.Invoke(caster);
            yield return WaitUntil(() => !mSpecialDisplaying);
            applySpecial();
        }
        finally
        {
            mSpecialDisplaying = false;
            pActiveAbilityIndex = 0;
            pActiveAbilityCharacter = null;
            SpecialEnded?.Invoke();
        }
    }

    private IEnumerator DoSpecial(SpecialStep step)
    {
        yield return AnnounceSpecial(Character.Of(step.Caster), step.Caster.Specials.IndexOf(step.Special), step.ApplyOnce);
        yield return Wait.Seconds(_TimeBetweenAttacks);
    }

    /// <summary>
    /// Plays a fighter's first special, the only one that the player can use. It does not end the player's turn, unless it ends the
    /// wave.
    /// </summary>
    private IEnumerator DoCharacterAbility(Character owner, Character target)
    {
        yield return AnnounceSpecial(owner, 0, () => owner.UseSpecial(target, 0));
        AnnounceTarget();
        if (!pBattle.HasLivingEnemies)
        {
            WaveCompleted();
        }
        else if (pBattle.Guard.TryGiveTurnToPlayer() && pAutoplayLoop)
        {
            // Autoplay was switched on while the special was shown.
            OfferAutoplay();
        }
    }

    private void OnAbilityAnimationFinished() => mSpecialDisplaying = false;

    private bool CancelSpecial()
    {
        if (pActiveAbilityCharacter == null)
        {
            return false;
        }
        pActiveAbilityCharacter = null;
        SpecialEnded?.Invoke();
        return true;
    }

    /// <summary>Handles a click on a fighter: it becomes the target of the special that waits for one, otherwise of the team's attacks.</summary>
    public void OnCharacterClicked(Character character)
    {
        if (mPowerUpActive || character.pIsDead)
        {
            return;
        }
        if (pActiveAbilityCharacter != null)
        {
            Character owner = pActiveAbilityCharacter;
            if (owner.GetSpecialAbility(0)!.GetValidTargets().Contains(character.pFighter) && pBattle.Guard.TryUsePlayerTurn())
            {
                BattleSound.Play(pSounds._AbilityTargetSelectSFX);
                mTurn = StartRoutine(DoCharacterAbility(owner, character));
            }
        }
        else if (_EnemyCharacters.Contains(character))
        {
            pBattle.ChosenTarget = character.pFighter;
            AnnounceTarget();
        }
    }

    /// <summary>Lets a fighter's special wait for its target. Has no effect unless the special is ready and it is the player's turn.</summary>
    public void InitiateSpecial(Character character)
    {
        if (pBattle.Guard.IsPlayerTurn && !mPowerUpActive && !character.pIsDead && character.IsSpecialAvailable(character.GetSpecialAbility(0)))
        {
            pActiveAbilityCharacter = character;
            OnCharactersToolTip(character);
            SpecialInitiated?.Invoke(character);
        }
    }

    private void OnCharacterCardClicked(UiCharacterCard card) => InitiateSpecial(card.pCharacter!);

    private void OnCharactersToolTip(Character? character)
    {
        if (_UiCharacterDetails != null && character != null)
        {
            _UiCharacterDetails.SetUpDetails(character);
        }
    }

    private void OnPowerUpInitiated(PowerUp powerUp) => mPowerUpActive = true;

    private void OnPowerUpCancelled(PowerUp powerUp)
    {
        mPowerUpActive = false;
        AnnounceTarget();
    }

    private void AnnounceTarget() => TargetCharacterSelected?.Invoke(pBattle.ChosenTarget is { } target ? Character.Of(target) : null);
}
