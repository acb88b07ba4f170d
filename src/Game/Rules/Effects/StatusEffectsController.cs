using System.Linq;

namespace Brindlemoor.Battles.Rules;

/// <summary>The status effects on one fighter, and those that its specials give to others.</summary>
public sealed class StatusEffectsController(Fighter fighter)
{
    private readonly List<StatusEffect> active = [];

    /// <summary>Raised with an effect of a condition that the fighter wasn't in.</summary>
    public event Action<StatusEffect>? StatusEffectApplied;

    /// <summary>Raised with the new effect.</summary>
    public event Action<StatusEffect>? StatusEffectReplaced;

    public event Action<StatusEffect>? StatusEffectTicked;

    /// <summary>Raised for effects that ended or were replaced, not for cleansed ones.</summary>
    public event Action<StatusEffect>? StatusEffectRemoved;

    /// <summary>In the order in which they came.</summary>
    public IReadOnlyList<StatusEffect> pActiveEffects => active;

    internal IEnumerable<ControlEffect> Controls => active.OfType<ControlEffect>();

    /// <summary>Gives out what the fighter's special leaves behind: each effect to all whom it reaches, then the next.</summary>
    public void ApplyEffectsToTargets(Fighter? target, int specialAbilityIndex)
    {
        AbilityData ability = fighter.Specials[specialAbilityIndex].pData;
        foreach (StatusEffect effect in EffectsOf(ability))
        {
            foreach (Fighter reached in Reached(effect, ability, target))
            {
                reached.Effects.ApplyStatusEffect(effect.Clone(), fighter.Battle.Random.Range(0, 100));
            }
        }
    }

    /// <summary>Puts an effect on the fighter, in place of the one of the same condition, unless the roll is too high.</summary>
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
            // An effect may have cleansed those behind it, or struck the fighter down.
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
                TakeOff(effect);
            }
        }
    }

    public void RemoveAllStatusEffects()
    {
        while (active.Count > 0)
        {
            TakeOff(active[^1]);
        }
    }

    private void End(StatusEffect effect)
    {
        if (TakeOff(effect))
        {
            StatusEffectRemoved?.Invoke(effect);
        }
    }

    /// <summary>What an effect gives back may end others, or strike the fighter down: it leaves the list first, so that it ends once.</summary>
    private bool TakeOff(StatusEffect effect)
    {
        bool wasActive = active.Remove(effect);
        if (wasActive)
        {
            effect.Remove();
        }
        return wasActive;
    }

    private List<StatusEffect> EffectsOf(AbilityData ability)
    {
        List<StatusEffect> effects = [];
        foreach (StatusEffect effect in fighter.Battle.Settings.EffectsOf(fighter, ability))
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

    private List<Fighter> Reached(StatusEffect effect, AbilityData ability, Fighter? target)
    {
        if (effect.pTargetType is not (TargetType.FRIENDLY or TargetType.ENEMY))
        {
            return effect.GetValidTargets();
        }
        if (effect.pTargetType != ability.pTargetType)
        {
            return fighter.Battle.Random.Pick(effect.GetValidTargets()) is { } drawn ? [drawn] : [];
        }
        bool isReached = target is { IsDead: false } && (target.Team == fighter.Team || !target.IsAbilityImmune);
        return isReached ? [target!] : [];
    }
}
