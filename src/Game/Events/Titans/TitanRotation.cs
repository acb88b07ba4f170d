namespace Brindlemoor.Events;

/// <summary>
/// Whose turn it is: the titans come one after another and then from the first again. Each turn has the same length and begins
/// with a pause.
/// </summary>
public sealed class TitanRotation(DateTime begin, double hoursPerTurn, double pauseMinutes, int titans)
{
    /// <summary>Whether there is anything to rotate.</summary>
    public bool pIsValid => titans > 0 && hoursPerTurn > 0 && begin != DateTime.MinValue;

    /// <summary>The turn at a time; none in its pause, and before the first one.</summary>
    public (int Titan, DateTime Start, DateTime End)? GetTurn(DateTime now)
    {
        if (!pIsValid || now < GetStart(now))
        {
            return null;
        }
        long turn = CountTurns(now);
        return ((int)(turn % titans), GetStart(now), begin.AddHours((turn + 1) * hoursPerTurn));
    }

    /// <summary>When the turn at a time has begun, or will after its pause.</summary>
    public DateTime GetStart(DateTime now) => begin.AddHours(CountTurns(now) * hoursPerTurn).AddMinutes(pauseMinutes);

    private long CountTurns(DateTime now) => now < begin ? 0 : (long)((now - begin).TotalHours / hoursPerTurn);
}
