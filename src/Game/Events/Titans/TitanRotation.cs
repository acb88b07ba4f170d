namespace Brindlemoor.Events;

/// <summary>
/// Calculates which titan is active. The titans follow one another and then start again from the first; each turn has the same length
/// and begins with a pause.
/// </summary>
public sealed class TitanRotation(DateTime begin, double hoursPerTurn, double pauseMinutes, int titans)
{
    /// <summary>Whether the design data has titans, a start and a duration.</summary>
    public bool pIsValid => titans > 0 && hoursPerTurn > 0 && begin != DateTime.MinValue;

    /// <summary>Returns the turn at this time; null during its pause and before the first one.</summary>
    public (int Titan, DateTime Start, DateTime End)? GetTurn(DateTime now)
    {
        if (!pIsValid || now < GetStart(now))
        {
            return null;
        }
        long turn = GetTurnIndex(now);
        return ((int)(turn % titans), GetStart(now), begin.AddHours((turn + 1) * hoursPerTurn));
    }

    /// <summary>Returns when the pause of the turn at this time ends.</summary>
    public DateTime GetStart(DateTime now) => begin.AddHours(GetTurnIndex(now) * hoursPerTurn).AddMinutes(pauseMinutes);

    private long GetTurnIndex(DateTime now) => now < begin ? 0 : (long)((now - begin).TotalHours / hoursPerTurn);
}
