namespace Brindlemoor.Battles.Rules;

public sealed partial class Fighter
{
    public bool IsSpecialAvailable(SpecialAbility? special) =>
        special is { pIsAvailable: true } && !IsAbilityDisabled && Specials.Contains(special);

    /// <summary>Uses a special, ready or not, with all that it leaves on its targets.</summary>
    public void UseSpecial(Fighter? target, int index)
    {
        HasUsedSpecial = true;
        Specials[index].Use(target);
        Effects.ApplyEffectsToTargets(target, index);
        View.SpecialsChanged();
    }

    public void BeginTurn() => HasUsedSpecial = false;

    /// <summary>Brings the specials a turn nearer; not in the turn of their use, and not while they are disabled.</summary>
    public void TickSpecials()
    {
        if (HasUsedSpecial || IsDead || IsAbilityDisabled)
        {
            return;
        }
        foreach (SpecialAbility special in Specials)
        {
            special.Tick();
        }
        View.SpecialsChanged();
    }
}
