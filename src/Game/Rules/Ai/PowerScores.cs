using System.Linq;

namespace Brindlemoor.Battles.Rules;

public class PowerScoreMap
{
    /// <summary>Position among the fighters sorted by power; 1 is the weakest.</summary>
    public int _Rank;
    public int _Score;
}

public class PowerScoreMultiplier
{
    public float _WeakerThanBoth;
    public float _WeakerThanOwnTeam;
    public float _WeakerThanTargetTeam;
    public float _StrongerThanBoth;
}

/// <summary>A score for a threat index: the difference between the numbers of fighters whose element does and doesn't counter the target's.</summary>
public class ElementalThreatIndexScore
{
    public int _ThreatIndex;
    public int _Score;
}

/// <summary>Base for specials with a single target, which score a target by its power and its element.</summary>
public abstract class SingleTargetSettings : AIAbilityTargetSettings
{
    public List<PowerScoreMap> _PowerScoreMap = [];
    public PowerScoreMultiplier _PowerScoreMultipliers = new();
    public List<ElementalThreatIndexScore> _ElementalScores = [];

    /// <summary>Sorts fighters by power, weakest first.</summary>
    protected static List<Fighter> SortByPower(IEnumerable<Fighter> fighters) => [.. fighters.OrderBy(static fighter => fighter.Data.GetTotalPower())];

    protected int GetPowerScore(Fighter candidate, List<Fighter> ranked, Fighter caster)
    {
        int rank = ranked.IndexOf(candidate) + 1;
        int score = _PowerScoreMap.Find(map => map._Rank == rank)?._Score ?? 0;
        int power = candidate.Data.GetTotalPower();
        bool isWeakerThanOwn = power < caster.Battle.GetAveragePower(caster.Team);
        bool isWeakerThanTargets = power < caster.Battle.GetAveragePower(caster.Team == Team.PLAYER ? Team.ENEMY : Team.PLAYER);
        float factor = (isWeakerThanOwn, isWeakerThanTargets) switch
        {
            (true, true) => _PowerScoreMultipliers._WeakerThanBoth,
            (true, false) => _PowerScoreMultipliers._WeakerThanOwnTeam,
            (false, true) => _PowerScoreMultipliers._WeakerThanTargetTeam,
            _ => _PowerScoreMultipliers._StrongerThanBoth,
        };
        return (int)MathF.Round(factor * score, MidpointRounding.ToEven);
    }

    protected int GetElementScore(int threatIndex) => _ElementalScores.Find(entry => entry._ThreatIndex == threatIndex)?._Score ?? 0;
}
