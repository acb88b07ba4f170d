using System.Linq;

namespace Brindlemoor.Battles.Rules;

/// <summary>Chooses the target of a special that heals a single fighter.</summary>
public class HealingAbilityTargetSettings : SingleTargetSettings
{
    /// <summary>A fighter is healed if at least 100 health points are missing. This number is subtracted from the 100; it is not a percentage.</summary>
    public float _HealAmountBufferPercentage;
    /// <summary>Assumed word bonus of the opponents, as a fraction of their attack.</summary>
    public float _AverageWordBonus;
    public List<HealthScoreConfig> _HealthScoreConfig = [];

    public override bool ShouldCastAbility(SpecialAbility special)
    {
        List<Fighter> threats = Targeting.GetLiving(special.pOwner.Opponents);
        return GetInjured(special).Exists(candidate =>
        {
            Stat health = candidate.Stats._Health;
            float threat = threats.Select(fighter => fighter.GetEffectiveAttack(candidate)).Append(0f).Max();
            return health.pCurrentValue <= threat * (_AverageWordBonus + 1f)
                || health.pTotalValue - health.pCurrentValue >= 100f - _HealAmountBufferPercentage;
        });
    }

    /// <summary>Returns the last injured candidate with a positive score, or a random one at the lowest difficulty.</summary>
    public override Fighter? GetBestTarget(SpecialAbility special, AIDifficulty difficulty)
    {
        Fighter caster = special.pOwner;
        List<Fighter> injured = GetInjured(special);
        if (difficulty == AIDifficulty.VERY_EASY)
        {
            return caster.Battle.Random.Pick(injured);
        }
        List<Fighter> threats = Targeting.GetLiving(caster.Opponents);
        List<Fighter> ranked = SortByPower(injured.Concat(threats));
        return injured.FindLast(candidate => GetScore(candidate) >= 1);

        int GetScore(Fighter candidate)
        {
            int score = GetHealthScore(candidate, threats);
            return difficulty == AIDifficulty.EASY ? score
                : score + GetPowerScore(candidate, ranked, caster)
                    + GetElementScore((2 * injured.Count(other => other.Element.Counters(candidate.Element))) - injured.Count);
        }
    }

    private static List<Fighter> GetInjured(SpecialAbility special) =>
        special.GetValidTargets().FindAll(static fighter => fighter.Stats._Health.pCurrentValue < fighter.Stats._Health.pTotalValue);

    private int GetHealthScore(Fighter candidate, List<Fighter> threats)
    {
        Stat health = candidate.Stats._Health;
        float percent = health.pCurrentValue / health.pTotalValue * 100f;
        if (_HealthScoreConfig.Find(config => config._RemainingHPPercentage.IsInRange(percent)) is not { } config)
        {
            return 0;
        }
        List<float> attacks = [.. threats.Select(threat => threat.GetEffectiveAttack(candidate))];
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
