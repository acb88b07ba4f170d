/*
 * Lets the figure react to its fighter. Setup calls Unsubscribe while the old fighter is still
 * set, and Subscribe after assigning the new one. From then on health changes move the bar and
 * start effects, and the states of the fighter's animator are passed on to the doll. The doll in
 * turn reports the moment of its hit, which makes the fighter carry out its attack.
 */
namespace Brindlemoor.Battles;

public partial class UiCharacterBattle
{
    /// <summary>
    /// Kept from Subscribe so that Unsubscribe detaches from the same animator.
    /// </summary>
    private GraphPlayer? mAnimator;

    /// <summary>Whether an attack has started but not hit yet.</summary>
    private bool mIsHitPending;

    protected override void OnVisibleInHierarchyChanged(bool newVisible)
    {
        base.OnVisibleInHierarchyChanged(newVisible);
        // The status effect menu is a screen of its own, so it is not hidden together with this widget.
        if (_ActiveStatusEffectsMenu != null)
        {
            _ActiveStatusEffectsMenu.pVisible = newVisible && _HealthBar != null && _HealthBar.Owner.IsActive;
        }
    }

    protected override void OnDestroyed()
    {
        Unsubscribe();
        base.OnDestroyed();
    }

    private void Subscribe()
    {
        pCharacter!.StatChangedEvent += OnStatChanged;
        pCharacter.SpecialChangedEvent += UpdateCountdown;
        pCharacter.ReviveEvent += OnRevived;
        mAnimator = Get<GraphPlayer>();
        if (mAnimator != null)
        {
            mAnimator.StateEntered += OnAnimationStateEntered;
        }
        if (_Doll != null)
        {
            _Doll.AttackHit += OnAttackHit;
        }
    }

    private void Unsubscribe()
    {
        // Without a fighter Subscribe has not run, so there is nothing to detach.
        if (pCharacter == null)
        {
            return;
        }
        pCharacter.StatChangedEvent -= OnStatChanged;
        pCharacter.SpecialChangedEvent -= UpdateCountdown;
        pCharacter.ReviveEvent -= OnRevived;
        if (mAnimator != null)
        {
            mAnimator.StateEntered -= OnAnimationStateEntered;
        }
        if (_Doll != null)
        {
            _Doll.AttackHit -= OnAttackHit;
        }
    }

    private void OnStatChanged(StatType stat, float change)
    {
        if (stat != StatType.HEALTH)
        {
            return;
        }
        Stat health = pCharacter!.pCurrentStats._Health;
        SetHealthBarAmount(health.pCurrentValue / health.pTotalValue);
        // A loss makes the doll flash and flinch, and a gain plays the healing effect. A change of
        // 0 only updates the bar.
        if (change < 0f && _Doll != null)
        {
            _Doll.Flash();
            _Doll.SetAnimationTrigger("tHit");
        }
        else if (change > 0f && _HealFx != null)
        {
            _HealFx.Play();
        }
    }

    private void OnRevived()
    {
        pVisible = true;
        // Only enemies get the bar back, as in Setup.
        ShowHealthBar(pCharacter!.pTeam == Team.ENEMY);
    }

    /// <summary>Repeats on the figure what the fighter's own animator does.</summary>
    private void OnAnimationStateEntered(string state)
    {
        if (_Doll == null)
        {
            return;
        }
        if (mIsHitPending)
        {
            // The figure's attack animation did not report its hit.
            OnAttackHit();
        }
        // Set after the check above, which concerns the previous attack. Entering "Attack" marks a
        // new hit as pending and sends the trigger "tAttack"; any other state leaves none pending.
        mIsHitPending = state == "Attack";
        _Doll.ShowDead(state == "Fall");
        _Doll.SetAnimationTrigger("t" + state);
    }

    private void OnAttackHit()
    {
        // Cleared before the attack is fired, so that the next animator state does not fire it a
        // second time.
        mIsHitPending = false;
        pCharacter!.FireAttack();
    }
}
