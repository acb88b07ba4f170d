using System.Linq;

namespace Brindlemoor.Battles.Rules;

/// <summary>Base for healing that waits until health is critically low.</summary>
public abstract class CriticalHealthSettings : AIAbilityTargetSettings
{
    /// <summary>Fraction of the total health, from 0 to 1.</summary>
    public float _CriticalHealthPercentage;
    /// <summary>Percentage of the healing that may be wasted because the health is nearly full.</summary>
    public int _HealAmountBufferPercentage;

    /// <summary>Whether a fighter's health is at or below the critical fraction, or an average hit of its opponents would use it up.</summary>
    public bool IsInCriticalHealth(Fighter fighter)
    {
        Stat health = fighter.Stats._Health;
        List<Fighter> opponents = Targeting.GetLiving(fighter.Opponents);
        return health.pCurrentValue <= _CriticalHealthPercentage * health.pTotalValue
            || (opponents.Count > 0
                && health.pCurrentValue <= opponents.Average(static opponent => opponent.Stats._Attack.pCurrentValue) * fighter.ArmorFactor);
    }

    protected static float GetMissingHealth(Fighter fighter) => fighter.Stats._Health.pTotalValue - fighter.Stats._Health.pCurrentValue;

    protected static float GetPower(SpecialAbility special) => special.pOwner.Data.GetSpecialAbilityPower(special.pData.pID);

    /// <summary>Whether the caster itself lacks enough health to use most of the healing.</summary>
    protected bool IsWorthwhileForCaster(SpecialAbility special) =>
        GetMissingHealth(special.pOwner) >= GetPower(special) * (1f - (_HealAmountBufferPercentage / 100f));
}

public class SelfHealAbilityTargetSettings : CriticalHealthSettings
{
    public override bool ShouldCastAbility(SpecialAbility special) => IsInCriticalHealth(special.pOwner) || IsWorthwhileForCaster(special);

    public override Fighter? GetBestTarget(SpecialAbility special, AIDifficulty difficulty) => special.pOwner;
}

public class AOEHealingAbilityTargetSettings : CriticalHealthSettings
{
    /// <summary>The special is used if at least this many fighters are in critical health.</summary>
    public int _MaxCriticalHealthCharacterCount;
    /// <summary>The special is also used if at least this many fighters need all of its healing.</summary>
    public int _MaxPartialHealthCharacterCount;

    public override bool ShouldCastAbility(SpecialAbility special)
    {
        Fighter caster = special.pOwner;
        if (IsInCriticalHealth(caster))
        {
            return true;
        }
        List<Fighter> injured = special.GetValidTargets().FindAll(static fighter => GetMissingHealth(fighter) != 0f);
        float power = GetPower(special);
        float averagePower = caster.Battle.GetAveragePower(caster.Team);
        int criticalHealthCount = 0;
        int partialHealthCount = 0;
        foreach (Fighter fighter in injured)
        {
            // One fighter in critical health is enough if it is stronger than the average.
            if (IsInCriticalHealth(fighter) && (averagePower < fighter.Data.GetTotalPower() || ++criticalHealthCount >= _MaxCriticalHealthCharacterCount))
            {
                return true;
            }
            if (GetMissingHealth(fighter) >= power && ++partialHealthCount >= _MaxPartialHealthCharacterCount)
            {
                return true;
            }
        }
        return injured.Count == 1 && IsWorthwhileForCaster(special);
    }

    public override Fighter? GetBestTarget(SpecialAbility special, AIDifficulty difficulty) => special.pOwner.Battle.Random.Pick(special.GetValidTargets());
}
