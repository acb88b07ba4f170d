namespace Brindlemoor.Battles.Rules;

/// <summary>Shows a fighter. It is told what happens in the order in which it happens, and decides nothing.</summary>
public interface IFighterView
{
    void Dodged(Fighter attacker);

    void TookCriticalHit(Fighter attacker);

    /// <summary>The attacker healed itself by a share of what it takes from this fighter.</summary>
    void Leeched(Fighter attacker);

    /// <summary>An opponent's hit landed; the loss of health follows.</summary>
    void WasHit(Fighter attacker, bool isSpecial, bool isCritical);

    void StatChanged(StatType stat, float change, bool isDisplayed);

    void SpecialsChanged();

    /// <summary>Its own basic attack has landed or was dodged.</summary>
    void Struck();

    void Died();

    void Revived();

    /// <summary>A board modifier begins to work on the fighter.</summary>
    void Carries(FighterModifier modifier);
}

/// <summary>For fighters that nobody watches.</summary>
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

    public void WasHit(Fighter attacker, bool isSpecial, bool isCritical)
    {
    }

    public void StatChanged(StatType stat, float change, bool isDisplayed)
    {
    }

    public void SpecialsChanged()
    {
    }

    public void Struck()
    {
    }

    public void Died()
    {
    }

    public void Revived()
    {
    }

    public void Carries(FighterModifier modifier)
    {
    }
}
