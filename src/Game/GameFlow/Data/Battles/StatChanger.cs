using Brindlemoor.Characters;

namespace Brindlemoor.Battles;

/// <summary>How an effect reckons its change: a base amount and a share of a stat of its creator.</summary>
public class StatChanger(StatType affectedStat, float baseAmount, StatType influencingStat, float influencingStatPercentage)
{
    public float _BaseAmount = baseAmount;
    public StatType _InfluencingStat = influencingStat;
    public float _InfluencingStatPercentage = influencingStatPercentage;

    public StatType pAffectedStat { get; set; } = affectedStat;
}
