namespace Brindlemoor.Battles.Rules;

/// <summary>Who can be aimed at.</summary>
public static class Targeting
{
    public static List<Fighter> Living(List<Fighter> team) => team.FindAll(static fighter => !fighter.IsDead);

    /// <summary>While a living fighter draws the attention, all that draw it are the only targets, fallen ones included.</summary>
    public static bool IsForced(List<Fighter> team) => team.Exists(static fighter => fighter.IsForcingTarget && !fighter.IsDead);

    public static List<Fighter> Forcing(List<Fighter> team) => team.FindAll(static fighter => fighter.IsForcingTarget);

    /// <summary>The targets of basic attacks.</summary>
    public static List<Fighter> Attackable(List<Fighter> team) => IsForced(team) ? Forcing(team) : Living(team);

    /// <summary>The targets of opponents' specials and effects. Immunity protects only those who draw the attention.</summary>
    public static List<Fighter> Harmable(List<Fighter> team) =>
        IsForced(team) ? team.FindAll(static fighter => fighter.IsForcingTarget && !fighter.IsAbilityImmune) : Living(team);

    /// <summary>Whom a basic attack takes when nobody was chosen: the weakest element against the attacker's.</summary>
    public static Fighter? BasicTarget(Fighter attacker)
    {
        List<Fighter> candidates = Attackable(attacker.Opponents);
        return candidates.Find(candidate => attacker.Element.Counters(candidate.Element))
            ?? candidates.Find(candidate => !candidate.Element.Counters(attacker.Element))
            ?? (candidates.Count > 0 ? candidates[0] : null);
    }
}
