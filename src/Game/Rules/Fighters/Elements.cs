namespace Brindlemoor.Battles.Rules;

/// <summary>How an attacker's element compares with its target's.</summary>
public enum CounterResult
{
    NONE,
    NEUTRAL,
    NEGATIVE,
    POSITIVE,
}

/// <summary>Compares elements. Each deals more damage to one other element and takes less from it.</summary>
public static class Elements
{
    public static ElementType GetElementCounteredBy(ElementType element) => element switch
    {
        ElementType.EARTH => ElementType.LIGHTNING,
        ElementType.LIGHTNING => ElementType.WATER,
        ElementType.WATER => ElementType.FIRE,
        _ => ElementType.EARTH,
    };

    public static bool Counters(this ElementType attacker, ElementType defender) => GetElementCounteredBy(attacker) == defender;

    public static CounterResult Compare(ElementType attacker, ElementType defender) =>
        attacker.Counters(defender) ? CounterResult.POSITIVE
        : defender.Counters(attacker) ? CounterResult.NEGATIVE
        : CounterResult.NEUTRAL;
}
