namespace Brindlemoor.Battles.Rules;

public sealed partial class Fighter
{
    public bool IsSpecialAvailable(SpecialAbility? special) =>
        special is { pIsAvailable: true } && !IsAbilityDisabled && Specials.Contains(special);

    /// <summary>Uses a special, even if it isn't ready, and applies its status effects.</summary>
    public void UseSpecial(Fighter? target, int index)
    {
        HasUsedSpecial = true;
        Specials[index].Use(target);
        Effects.ApplyEffectsToTargets(target, index);
        View.SpecialsChanged();
    }

    public void BeginTurn() => HasUsedSpecial = false;

    /// <summary>Shortens the cooldown of the specials by a turn, unless the fighter has used one this turn or its specials are disabled.</summary>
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
