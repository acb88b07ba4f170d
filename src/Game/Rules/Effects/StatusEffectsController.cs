using System.Linq;

namespace Brindlemoor.Battles.Rules;

/// <summary>Manages the status effects on a fighter, and applies those of its specials to other fighters.</summary>
public sealed class StatusEffectsController(Fighter fighter)
{
    private readonly List<StatusEffect> active = [];

    /// <summary>Raised with a new effect, unless it replaces one of the same condition.</summary>
    public event Action<StatusEffect>? StatusEffectApplied;

    /// <summary>Raised with a new effect that replaces one of the same condition.</summary>
    public event Action<StatusEffect>? StatusEffectReplaced;

    public event Action<StatusEffect>? StatusEffectTicked;

    /// <summary>Raised for effects that ended or were replaced, not for cleansed ones.</summary>
    public event Action<StatusEffect>? StatusEffectRemoved;

    /// <summary>The effects on the fighter, oldest first.</summary>
    public IReadOnlyList<StatusEffect> pActiveEffects => active;

    internal IEnumerable<ControlEffect> Controls => active.OfType<ControlEffect>();

    /// <summary>Applies the effects of a special: each effect to all its targets, then the next one.</summary>
    public void ApplyEffectsToTargets(Fighter? target, int specialAbilityIndex)
    {
        AbilityData ability = fighter.Specials[specialAbilityIndex].pData;
        foreach (StatusEffect effect in CreateEffects(ability))
        {
            foreach (Fighter affected in GetAffectedFighters(effect, ability, target))
            {
                affected.Effects.ApplyStatusEffect(effect.Clone(), fighter.Battle.Random.Range(0, 100));
            }
        }
    }

    /// <summary>Applies an effect, which replaces one of the same condition. Nothing happens if the roll isn't below the hit chance.</summary>
    public void ApplyStatusEffect(StatusEffect effect, int hitChanceRoll)
    {
        if (effect.pHitChance <= hitChanceRoll)
        {
            return;
        }
        StatusEffect? old = active.Find(other => other.pCategoryId == effect.pCategoryId);
        if (old is not null)
        {
            old.pReplaced = true;
            End(old);
        }
        effect.Apply(fighter);
        active.Add(effect);
        (old is null ? StatusEffectApplied : StatusEffectReplaced)?.Invoke(effect);
    }

    public void TickStatusEffects(TickPhase tickPhase)
    {
        foreach (StatusEffect effect in active.ToArray())
        {
            // An earlier effect may have removed this one, or killed the fighter.
            if (active.Contains(effect) && !fighter.IsDead)
            {
                effect.Tick(tickPhase);
                if (tickPhase == effect.pTickPhase)
                {
                    StatusEffectTicked?.Invoke(effect);
                }
            }
        }
        foreach (StatusEffect effect in active.Where(static effect => effect.pDuration < 1).Reverse().ToArray())
        {
            End(effect);
        }
    }

    public void Cleanse(CleanseEffect cleanse)
    {
        foreach (int category in cleanse.pCategoriesToRemove)
        {
            foreach (StatusEffect effect in active.Where(effect => effect.pCategoryId == category).Reverse().ToArray())
            {
                TryRemove(effect);
            }
        }
    }

    public void RemoveAllStatusEffects()
    {
        while (active.Count > 0)
        {
            TryRemove(active[^1]);
        }
    }

    private void End(StatusEffect effect)
    {
        if (TryRemove(effect))
        {
            StatusEffectRemoved?.Invoke(effect);
        }
    }

    /// <summary>
    /// Removes an effect without raising an event; returns false if it was removed before. It leaves the list first, because
    /// reverting it may end other effects or kill the fighter.
    /// </summary>
    private bool TryRemove(StatusEffect effect)
    {
        bool wasActive = active.Remove(effect);
        if (wasActive)
        {
            effect.Remove();
        }
        return wasActive;
    }

    private List<StatusEffect> CreateEffects(AbilityData ability)
    {
        List<StatusEffect> effects = [];
        foreach (StatusEffect effect in fighter.Battle.Settings.CreateEffects(fighter, ability))
        {
            if (effects.Exists(other => other.pCategoryId == effect.pCategoryId))
            {
                VlxDebug.LogError($"Ability with the ID {ability.pID} has more than one status effect related to category {effect.pCategoryId}");
            }
            else
            {
                effects.Add(effect);
            }
        }
        return [.. effects.OrderBy(static effect => effect.pPriority)];
    }

    /// <summary>
    /// Returns the targets of an effect. An effect on a single fighter affects the special's target if both have the same target type,
    /// otherwise a random fighter.
    /// </summary>
    private List<Fighter> GetAffectedFighters(StatusEffect effect, AbilityData ability, Fighter? target)
    {
        if (effect.pTargetType is not (TargetType.FRIENDLY or TargetType.ENEMY))
        {
            return effect.GetValidTargets();
        }
        if (effect.pTargetType != ability.pTargetType)
        {
            return fighter.Battle.Random.Pick(effect.GetValidTargets()) is { } drawn ? [drawn] : [];
        }
        bool canBeAffected = target is { IsDead: false } && (target.Team == fighter.Team || !target.IsAbilityImmune);
        return canBeAffected ? [target!] : [];
    }
}
