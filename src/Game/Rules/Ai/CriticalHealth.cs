using System.Linq;

namespace Brindlemoor.Battles.Rules;

/// <summary>Base for healing that waits until health is critically low.</summary>
public abstract class CriticalHealthSettings : AIAbilityTargetSettings
{
    /// <summary>Fraction of the total health, from 0 to 1.</summary>
    public float _CriticalHealthPercentage;
    public int _HealAmountBufferPercentage;

    /// <summary>Whether a fighter's health is at or below the critical fraction, or an average hit of its opponents would use it up.</summary>
    public bool IsInCriticalHealth(Fighter fighter)
    {
        Stat health = fighter.Stats._Health;
        List<Fighter> opponents = Targeting.Living(fighter.Opponents);
        return health.pCurrentValue <= _CriticalHealthPercentage * health.pTotalValue
            || (opponents.Count > 0 && health.pCurrentValue <= opponents.Average(static opponent => opponent.Stats._Attack.pCurrentValue) * fighter.ArmorFactor);
    }

    protected static float Missing(Fighter fighter) => fighter.Stats._Health.pTotalValue - fighter.Stats._Health.pCurrentValue;

    protected static float PowerOf(SpecialAbility special) => special.pOwner.Data.GetSpecialAbilityPower(special.pData.pID);

    /// <summary>Whether the caster itself lacks enough health to use most of the healing.</summary>
    protected bool IsWorthwhileForCaster(SpecialAbility special) =>
        Missing(special.pOwner) >= PowerOf(special) * (1f - (_HealAmountBufferPercentage / 100f));
}

public class SelfHealAbilityTargetSettings : CriticalHealthSettings
{
    public override bool ShouldCastAbility(SpecialAbility special) => IsInCriticalHealth(special.pOwner) || IsWorthwhileForCaster(special);

    public override Fighter? GetBestTarget(SpecialAbility special, AIDifficulty difficulty) => special.pOwner;
}

public class AOEHealingAbilityTargetSettings : CriticalHealthSettings
{
    public int _MaxCriticalHealthCharacterCount;
    public int _MaxPartialHealthCharacterCount;

    public override bool ShouldCastAbility(SpecialAbility special)
    {
        Fighter caster = special.pOwner;
        if (IsInCriticalHealth(caster))
        {
            return true;
        }
        List<Fighter> injured = special.GetValidTargets().FindAll(static fighter => Missing(fighter) != 0f);
        float power = PowerOf(special);
        float averagePower = caster.Battle.GetAveragePower(caster.Team);
        int critical = 0;
        int partial = 0;
        foreach (Fighter fighter in injured)
        {
            // One fighter in critical health is enough if it is stronger than the average.
            if (IsInCriticalHealth(fighter) && (averagePower < fighter.Data.GetTotalPower() || ++critical >= _MaxCriticalHealthCharacterCount))
            {
                return true;
            }
            if (Missing(fighter) >= power && ++partial >= _MaxPartialHealthCharacterCount)
            {
                return true;
            }
        }
        return injured.Count == 1 && IsWorthwhileForCaster(special);
    }

    public override Fighter? GetBestTarget(SpecialAbility special, AIDifficulty difficulty) => special.pOwner.Battle.Random.Pick(special.GetValidTargets());
}
