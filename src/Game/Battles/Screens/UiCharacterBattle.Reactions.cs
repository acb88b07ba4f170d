namespace Brindlemoor.Battles;

public partial class UiCharacterBattle
{
    private GraphPlayer? mActs;

    /// <summary>An attack is under way whose blow hasn't fallen.</summary>
    private bool mIsBlowDue;

    protected override void OnVisibleInHierarchyChanged(bool newVisible)
    {
        base.OnVisibleInHierarchyChanged(newVisible);
        // A list is a screen of its own, which widgets don't hide by themselves.
        if (_ActiveStatusEffectsMenu != null)
        {
            _ActiveStatusEffectsMenu.pVisible = newVisible && _HealthBar != null && _HealthBar.Owner.IsActive;
        }
    }

    protected override void OnDestroyed()
    {
        StopFollowing();
        base.OnDestroyed();
    }

    private void Follow()
    {
        pCharacter!.StatChangedEvent += OnStatChanged;
        pCharacter.SpecialChangedEvent += UpdateCountdown;
        pCharacter.ReviveEvent += OnRevived;
        mActs = Get<GraphPlayer>();
        if (mActs != null)
        {
            mActs.StateEntered += OnActed;
        }
        if (_Doll != null)
        {
            _Doll.Struck += OnStruck;
        }
    }

    private void StopFollowing()
    {
        if (pCharacter == null)
        {
            return;
        }
        pCharacter.StatChangedEvent -= OnStatChanged;
        pCharacter.SpecialChangedEvent -= UpdateCountdown;
        pCharacter.ReviveEvent -= OnRevived;
        if (mActs != null)
        {
            mActs.StateEntered -= OnActed;
        }
        if (_Doll != null)
        {
            _Doll.Struck -= OnStruck;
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
        if (change < 0f && _Doll != null)
        {
            _Doll.Flash();
            _Doll.Act("tHit");
        }
        else if (change > 0f && _HealFx != null)
        {
            _HealFx.Play();
        }
    }

    private void OnRevived()
    {
        pVisible = true;
        ShowHealthBar(pCharacter!.pTeam == Team.ENEMY);
    }

    /// <summary>The fighter's own animator says what it does, the figure shows how.</summary>
    private void OnActed(string state)
    {
        if (_Doll == null)
        {
            return;
        }
        if (mIsBlowDue)
        {
            // The figure has no moment of its own for it.
            OnStruck();
        }
        mIsBlowDue = state == "Attack";
        _Doll.ShowDead(state == "Fall");
        _Doll.Act("t" + state);
    }

    private void OnStruck()
    {
        mIsBlowDue = false;
        pCharacter!.FireAttack();
    }
}
