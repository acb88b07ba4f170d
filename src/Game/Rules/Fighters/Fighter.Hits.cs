namespace Brindlemoor.Battles.Rules;

public sealed partial class Fighter
{
    private bool isStrikePrepared;

    /// <summary>
    /// Prepares a basic attack. The target's element and armor already reduce or raise its damage; when it lands, armor is applied
    /// again, and the target may dodge or take a critical hit.
    /// </summary>
    public void PrepareAttack(float totalAttack, Fighter? target)
    {
        isStrikePrepared = target is not null;
        Attack._Target = target;
        MinMax limits = Stats._Attack.pLimits;
        Attack._BaseAttack = target is null ? 0f : MathF.Max(limits.Min, MathF.Min(limits.Max, totalAttack));
        Attack._ActualAttack = target is null ? 0f : GetEffectiveAttack(target);
    }

    /// <summary>Lands the prepared attack; it can land only once.</summary>
    public void Strike()
    {
        if (isStrikePrepared)
        {
            isStrikePrepared = false;
            Attack._Target!.TakeHit(-Attack._ActualAttack, this, HitKind.BASIC);
            View.AttackFinished();
        }
    }

    /// <summary>Returns the damage of the prepared attack to an opponent, after armor and elements.</summary>
    public float GetEffectiveAttack(Fighter target)
    {
        float attack = Attack._BaseAttack * GetPiercingFactor(target);
        return Elements.Compare(Element, target.Element) switch
        {
            CounterResult.POSITIVE => attack * Battle.Settings.StrongElementFactor,
            CounterResult.NEGATIVE => attack * Battle.Settings.WeakElementFactor,
            _ => attack,
        };
    }

    /// <summary>Applies damage (a negative amount) or healing by a fighter, and returns the change in health.</summary>
    public float TakeHit(float amount, Fighter source, HitKind kind)
    {
        if (amount > 0f && (kind & (HitKind.DODGE | HitKind.ARMOR)) != 0)
        {
            Battle.UpdateMission(TaskSubType.ABILITY_BOOSTER);
        }
        else if (amount > 0f && (kind & HitKind.BASIC) == 0)
        {
            Battle.UpdateMission(TaskSubType.ABILITY_HEALER);
        }
        if (kind.HasFlag(HitKind.DODGE) && Battle.Random.Happens((int)MathF.Max(0f, Stats._Dodge.pCurrentValue - source.Stats._Accuracy.pCurrentValue)))
        {
            View.Dodged(source);
            return ChangeStat(StatType.HEALTH, 0f, isDisplayed: true);
        }
        if (kind.HasFlag(HitKind.ARMOR))
        {
            amount *= source.GetPiercingFactor(this);
        }
        bool isCritical = kind.HasFlag(HitKind.CRITICAL) && Battle.Random.Happens(source.Stats._CriticalChance.pCurrentValue);
        if (isCritical)
        {
            amount *= (source.Stats._CriticalDamage.pCurrentValue + 100f) / 100f;
            View.TookCriticalHit(source);
        }
        float leech = kind.HasFlag(HitKind.LEECH) ? MathF.Min(100f, source.Stats._Leech.pCurrentValue) / 100f : 0f;
        if (leech > 0f)
        {
            source.ChangeStat(StatType.HEALTH, -amount * leech, isDisplayed: true);
            View.Leeched(source);
        }
        if (source.Team != Team)
        {
            View.OnHit(source, kind.HasFlag(HitKind.SPECIAL), isCritical);
        }
        return ChangeStat(StatType.HEALTH, amount, isDisplayed: true);
    }

    /// <summary>Returns the fraction of this fighter's damage that a target's armor lets through.</summary>
    private float GetPiercingFactor(Fighter target) =>
        100f / (MathF.Max(0f, target.Stats._Armor.pCurrentValue - Stats._ArmorPierce.pCurrentValue) + 100f);
}

/// <summary>What applies to a hit, such as dodging and armor.</summary>
[Flags]
public enum HitKind
{
    HEALING_SPECIAL = SPECIAL,
    DODGE = 1,
    ARMOR = 2,
    CRITICAL = 4,
    LEECH = 8,
    SPECIAL = 16,
    BASIC = DODGE | ARMOR | CRITICAL | LEECH,
    DAMAGE_SPECIAL = ARMOR | SPECIAL,
}

/// <summary>A basic attack that was prepared and may not have landed yet.</summary>
public sealed class AttackData
{
    /// <summary>The strength of the attack before armor and elements.</summary>
    public float _BaseAttack;

    /// <summary>The damage after armor and elements, but before the hit's own rules in <see cref="Fighter.TakeHit"/>.</summary>
    public float _ActualAttack;

    public Fighter? _Target;
}
