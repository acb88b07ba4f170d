using System.Linq;

namespace Brindlemoor.Battles.Rules;

/// <summary>Disables a fighter's specials, makes it immune to abilities, or forces opponents to target it.</summary>
public sealed class ControlEffect(
    int categoryId,
    int id,
    int priority,
    int duration,
    TickPhase tickPhase,
    Fighter? creator,
    TargetType targetType,
    float hitChance,
    bool disablesAbility,
    bool abilityImmunity,
    bool forceTargeting)
    : StatusEffect(categoryId, id, priority, hitChance, duration, tickPhase, creator, targetType)
{
    public bool pDisablesAbility { get; } = disablesAbility;

    public bool pAbilityImmunity { get; } = abilityImmunity;

    public bool pForceTargeting { get; } = forceTargeting;

    public override void Apply(Fighter owner)
    {
        base.Apply(owner);
        owner.ApplyControlEffects(owner.Effects.Controls.Append(this));
    }

    /// <summary>Ends the effect's control; that of other effects stays.</summary>
    public override void Remove() => pOwner!.ApplyControlEffects(pOwner.Effects.Controls.Where(effect => effect != this));
}

/// <summary>Removes effects of certain other conditions, at once and again every turn.</summary>
public sealed class CleanseEffect(
    int categoryId, int id, int priority, int duration, TickPhase tickPhase, Fighter? creator, TargetType targetType, float hitChance, int[] categoriesToRemove)
    : StatusEffect(categoryId, id, priority, hitChance, duration, tickPhase, creator, targetType)
{
    public int[] pCategoriesToRemove { get; } = categoriesToRemove;

    public override void Apply(Fighter owner)
    {
        base.Apply(owner);
        owner.Effects.Cleanse(this);
    }

    public override void Tick(TickPhase tickPhase)
    {
        base.Tick(tickPhase);
        pOwner!.Effects.Cleanse(this);
    }
}
