namespace Brindlemoor.Battles.Rules;

/// <summary>Displays a fighter. Its methods are called in the order in which things happen, and don't influence the battle.</summary>
public interface IFighterView
{
    void Dodged(Fighter attacker);

    void TookCriticalHit(Fighter attacker);

    /// <summary>Called when the attacker heals itself by a fraction of the damage to this fighter.</summary>
    void Leeched(Fighter attacker);

    /// <summary>Called when an opponent's hit lands, before the health changes.</summary>
    void OnHit(Fighter attacker, bool isSpecial, bool isCritical);

    /// <summary>Called for every change of a stat; damage and healing change the health.</summary>
    /// <param name="isDisplayed">Whether the change appears as a number at the fighter.</param>
    void StatChanged(StatType stat, float change, bool isDisplayed);

    void SpecialsChanged();

    /// <summary>Called when the fighter's own basic attack has landed or was dodged.</summary>
    void AttackFinished();

    void Died();

    void Revived();

    /// <summary>Called when a board modifier starts to affect the fighter.</summary>
    void ModifierAttached(FighterModifier modifier);
}

/// <summary>Displays nothing, for fighters that aren't shown.</summary>
internal sealed class NoFighterView : IFighterView
{
    public static readonly NoFighterView Instance = new();

    public void Dodged(Fighter attacker)
    {
    }

    public void TookCriticalHit(Fighter attacker)
    {
    }

    public void Leeched(Fighter attacker)
    {
    }

    public void OnHit(Fighter attacker, bool isSpecial, bool isCritical)
    {
    }

    public void StatChanged(StatType stat, float change, bool isDisplayed)
    {
    }

    public void SpecialsChanged()
    {
    }

    public void AttackFinished()
    {
    }

    public void Died()
    {
    }

    public void Revived()
    {
    }

    public void ModifierAttached(FighterModifier modifier)
    {
    }
}
