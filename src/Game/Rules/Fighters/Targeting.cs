namespace Brindlemoor.Battles.Rules;

/// <summary>Determines which fighters can be targeted.</summary>
public static class Targeting
{
    public static List<Fighter> GetLiving(List<Fighter> team) => team.FindAll(static fighter => !fighter.IsDead);

    /// <summary>Whether a living fighter forces opponents to target it. Then only the fighters that do so are targets, even dead ones.</summary>
    public static bool IsTargetForced(List<Fighter> team) => team.Exists(static fighter => fighter.IsForcingTarget && !fighter.IsDead);

    public static List<Fighter> GetForcing(List<Fighter> team) => team.FindAll(static fighter => fighter.IsForcingTarget);

    /// <summary>Returns the possible targets of basic attacks.</summary>
    public static List<Fighter> GetAttackable(List<Fighter> team) => IsTargetForced(team) ? GetForcing(team) : GetLiving(team);

    /// <summary>Returns the possible targets of opponents' specials and effects. Immunity protects only fighters that force opponents to target them.</summary>
    public static List<Fighter> GetHarmable(List<Fighter> team) =>
        IsTargetForced(team) ? team.FindAll(static fighter => fighter.IsForcingTarget && !fighter.IsAbilityImmune) : GetLiving(team);

    /// <summary>Returns the default target of a basic attack: the opponent whose element is weakest against the attacker's.</summary>
    public static Fighter? GetBasicTarget(Fighter attacker)
    {
        List<Fighter> candidates = GetAttackable(attacker.Opponents);
        return candidates.Find(candidate => attacker.Element.Counters(candidate.Element))
            ?? candidates.Find(candidate => !candidate.Element.Counters(attacker.Element))
            ?? (candidates.Count > 0 ? candidates[0] : null);
    }
}
