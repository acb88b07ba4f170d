using System.Linq;

namespace Brindlemoor.Battles.Rules;

/// <summary>Chooses the target of a special that damages a single fighter.</summary>
public class DamageAbilityTargetSettings : SingleTargetSettings
{
    /// <summary>Damage before armor that is assumed when the health of a target is scored.</summary>
    private const float TYPICAL_DAMAGE = 100f;

    /// <summary>The optimal score applies if a typical hit brings the health close to 0: at most this fraction of the damage above or below it.</summary>
    public float _OptimalHPReductionTolerance;
    public int _OptimalHPReductionScore;
    /// <summary>Otherwise, the overkill score applies if less health than this fraction of the damage is left.</summary>
    public float _OverkillHPReductionThreshold;
    public int _OverkillHPReductionScore;
    public HealthScoreMap[] _AverageAttackDamageConditions = [];

    public override bool ShouldCastAbility(SpecialAbility special) => special.GetValidTargets().Count > 0;

    /// <summary>Returns the last candidate with a positive score, or a random one at the lowest difficulty.</summary>
    public override Fighter? GetBestTarget(SpecialAbility special, AIDifficulty difficulty)
    {
        Fighter caster = special.pOwner;
        List<Fighter> candidates = special.GetValidTargets();
        if (difficulty == AIDifficulty.VERY_EASY)
        {
            return caster.Battle.Random.Pick(candidates);
        }
        List<Fighter> allies = Targeting.GetLiving(caster.Allies);
        List<Fighter> ranked = SortByPower(allies.Concat(candidates));
        return candidates.FindLast(candidate => GetScore(candidate) >= 1);

        int GetScore(Fighter candidate)
        {
            int score = GetPowerScore(candidate, ranked, caster);
            return difficulty == AIDifficulty.EASY ? score
                : score + GetHealthScore(candidate) + GetElementScore(allies.Count - (2 * allies.Count(ally => ally.Element.Counters(candidate.Element))));
        }
    }

    private int GetHealthScore(Fighter candidate)
    {
        float damage = TYPICAL_DAMAGE * candidate.ArmorFactor;
        float remaining = candidate.Stats._Health.pCurrentValue - damage;
        return MathF.Abs(remaining) <= damage * _OptimalHPReductionTolerance ? _OptimalHPReductionScore
            : remaining < damage * _OverkillHPReductionThreshold ? _OverkillHPReductionScore
            : _AverageAttackDamageConditions.Where(condition => condition.IsMet(remaining)).Sum(static condition => condition._Score);
    }
}

/// <summary>A score for the health that a typical hit would leave a target.</summary>
public class HealthScoreMap
{
    public enum Comparison
    {
        GREATER_THAN,
        LESS_THAN,
        EQUAL,
    }

    /// <summary>Not used.</summary>
    public float _Multiplier;
    public Comparison _Comparison;
    public int _Score;

    /// <summary>Whether the condition is met. The remaining health is always compared with 0.</summary>
    public bool IsMet(float remaining) => _Comparison switch
    {
        Comparison.GREATER_THAN => remaining >= 0f,
        Comparison.LESS_THAN => remaining <= 0f,
        _ => remaining == 0f,
    };
}

/// <summary>Decides on specials that damage all opponents. The chosen target matters only for their status effects.</summary>
public class AOEDamageAbilityTargetSettings : AIAbilityTargetSettings
{
    public override bool ShouldCastAbility(SpecialAbility special) => special.GetValidTargets().Count > 0;

    public override Fighter? GetBestTarget(SpecialAbility special, AIDifficulty difficulty) => special.pOwner.Battle.Random.Pick(special.GetValidTargets());
}
