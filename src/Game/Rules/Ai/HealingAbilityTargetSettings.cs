using System.Linq;

namespace Brindlemoor.Battles.Rules;

/// <summary>Chooses the target of a special that heals a single fighter.</summary>
public class HealingAbilityTargetSettings : SingleTargetSettings
{
    public float _HealAmountBufferPercentage;
    public float _AverageWordBonus;
    public List<HealthScoreConfig> _HealthScoreConfig = [];

    public override bool ShouldCastAbility(SpecialAbility special)
    {
        List<Fighter> threats = Targeting.Living(special.pOwner.Opponents);
        return Injured(special).Exists(candidate =>
        {
            Stat health = candidate.Stats._Health;
            float threat = threats.Select(fighter => fighter.EffectiveAttack(candidate)).Append(0f).Max();
            return health.pCurrentValue <= threat * (_AverageWordBonus + 1f)
                || health.pTotalValue - health.pCurrentValue >= 100f - _HealAmountBufferPercentage;
        });
    }

    /// <summary>Returns the last injured candidate with a positive score, or a random one at the lowest difficulty.</summary>
    public override Fighter? GetBestTarget(SpecialAbility special, AIDifficulty difficulty)
    {
        Fighter caster = special.pOwner;
        List<Fighter> injured = Injured(special);
        if (difficulty == AIDifficulty.VERY_EASY)
        {
            return caster.Battle.Random.Pick(injured);
        }
        List<Fighter> threats = Targeting.Living(caster.Opponents);
        List<Fighter> ranked = Rank(injured.Concat(threats));
        return injured.FindLast(candidate => Score(candidate) >= 1);

        int Score(Fighter candidate)
        {
            int score = HealthScore(candidate, threats);
            return difficulty == AIDifficulty.EASY ? score
                : score + PowerScore(candidate, ranked, caster)
                    + ElementScore((2 * injured.Count(other => other.Element.Counters(candidate.Element))) - injured.Count);
        }
    }

    private static List<Fighter> Injured(SpecialAbility special) =>
        special.GetValidTargets().FindAll(static fighter => fighter.Stats._Health.pCurrentValue < fighter.Stats._Health.pTotalValue);

    private int HealthScore(Fighter candidate, List<Fighter> threats)
    {
        Stat health = candidate.Stats._Health;
        float percent = health.pCurrentValue / health.pTotalValue * 100f;
        if (_HealthScoreConfig.Find(config => config._RemainingHPPercentage.IsInRange(percent)) is not { } config)
        {
            return 0;
        }
        List<float> attacks = [.. threats.Select(threat => threat.EffectiveAttack(candidate))];
        return attacks.Count == 0 || health.pCurrentValue < attacks.Min() ? config._HPLesssThanMinDamageScore
            : health.pCurrentValue < attacks.Average() ? config._HPLessThanAvgDamageScore
            : config._BaseScore;
    }
}

/// <summary>Scores for a range of remaining health. Which one applies depends on whether the next attack could kill the fighter.</summary>
public class HealthScoreConfig
{
    public MinMax _RemainingHPPercentage = new();
    public int _BaseScore;
    public int _HPLessThanAvgDamageScore;
    public int _HPLesssThanMinDamageScore;
}
