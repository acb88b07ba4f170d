namespace Brindlemoor.Battles;

public partial class BattleManager
{
    /// <summary>A power-up is being aimed.</summary>
    private bool mPowerUpActive;

    private bool mSpecialDisplaying;

    /// <summary>Whose special waits for its target.</summary>
    public Character? pActiveAbilityCharacter { get; private set; }

    /// <summary>Which of the announced fighter's specials is on its way.</summary>
    public int pActiveAbilityIndex { get; private set; }

    /// <summary>Drops the special that waits for its target; one that is announced already comes, and so does a newcomer's first.</summary>
    public void CancelCharacterAbility()
    {
        if (!mSpecialDisplaying && !Tutorials.LevelFUEManager.pIsTargetTaught && GiveUpSpecial())
        {
            AnnounceTarget();
        }
    }

    /// <summary>
    /// Announces a special, lets it work, and says that it is over. A display that is missing or doesn't end holds nobody up.
    /// </summary>
    private IEnumerator Announce(Character caster, int index, Action work)
    {
        pActiveAbilityIndex = index;
        mSpecialDisplaying = Finder.OfType<UiAbilityDisplay>(includeInactive: true) != null;
        try
        {
            SpecialStarted?.Invoke(caster);
            yield return Await(() => !mSpecialDisplaying);
            work();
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
        yield return Announce(Character.Of(step.Caster), step.Caster.Specials.IndexOf(step.Special), step.Land);
        yield return Wait.Seconds(_TimeBetweenAttacks);
    }

    /// <summary>The player's own special. The turn stays the player's, unless it ends the wave.</summary>
    private IEnumerator DoCharacterAbility(Character owner, Character target)
    {
        yield return Announce(owner, 0, () => owner.UseSpecial(target, 0));
        AnnounceTarget();
        if (!pBattle.HasLivingEnemies)
        {
            WaveCompleted();
        }
        else if (pBattle.Guard.TryGiveTurnToPlayer() && pAutoplayLoop)
        {
            // Switched on while the special was shown.
            OfferTurn();
        }
    }

    private void OnAbilityAnimationFinished() => mSpecialDisplaying = false;

    private bool GiveUpSpecial()
    {
        if (pActiveAbilityCharacter == null)
        {
            return false;
        }
        pActiveAbilityCharacter = null;
        SpecialEnded?.Invoke();
        return true;
    }

    /// <summary>The player clicked on a fighter: as the target of the special that waits for one, else as that of the team's attacks.</summary>
    public void OnCharacterClicked(Character character)
    {
        if (mPowerUpActive || character.pIsDead)
        {
            return;
        }
        if (pActiveAbilityCharacter != null)
        {
            Character owner = pActiveAbilityCharacter;
            if (owner.GetSpecialAbility(0)!.GetValidTargets().Contains(character.pFighter) && pBattle.Guard.TryResolve())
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

    /// <summary>Lets a fighter's special wait for its target, if it is ready and the player's turn.</summary>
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
