using System.Linq;

namespace Brindlemoor.Battles.Rules;

/// <summary>Chooses the target of a special that damages a single fighter.</summary>
public class DamageAbilityTargetSettings : SingleTargetSettings
{
    /// <summary>The damage that is assumed when a target's health is judged.</summary>
    private const float TYPICAL_HIT = 100f;

    public float _OptimalHPReductionTolerance;
    public int _OptimalHPReductionScore;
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
        List<Fighter> allies = Targeting.Living(caster.Allies);
        List<Fighter> ranked = Rank(allies.Concat(candidates));
        return candidates.FindLast(candidate => Score(candidate) >= 1);

        int Score(Fighter candidate)
        {
            int score = PowerScore(candidate, ranked, caster);
            return difficulty == AIDifficulty.EASY ? score
                : score + HealthScore(candidate) + ElementScore(allies.Count - (2 * allies.Count(ally => ally.Element.Counters(candidate.Element))));
        }
    }

    private int HealthScore(Fighter candidate)
    {
        float hit = TYPICAL_HIT * candidate.ArmorFactor;
        float remaining = candidate.Stats._Health.pCurrentValue - hit;
        return MathF.Abs(remaining) <= hit * _OptimalHPReductionTolerance ? _OptimalHPReductionScore
            : remaining < hit * _OverkillHPReductionThreshold ? _OverkillHPReductionScore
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
