namespace Brindlemoor.Characters;

/// <summary>Units that are refilled one by one up to a maximum, also while the game is closed. Units above the maximum stay until they are used.</summary>
/// <param name="secondsPerUnit">Seconds until one unit is refilled. If this is 0 or less, nothing is refilled.</param>
public sealed class RefillClock(int units, int cap, int secondsPerUnit)
{
    /// <summary>Value of <see cref="pNextRefill"/> while no refill is pending.</summary>
    public static readonly DateTime NoRefill = DateTime.UnixEpoch;

    public int pUnits { get; private set; } = Math.Max(units, 0);

    public int pCap => cap;

    /// <summary>Time of the next refill.</summary>
    public DateTime pNextRefill { get; set; } = NoRefill;

    public bool pIsPending => pNextRefill != NoRefill;

    public bool pIsFull => pUnits >= cap;

    /// <summary>Adds the units that are due. Returns whether anything has changed, and so must be saved.</summary>
    public bool Refill(DateTime now)
    {
        if (!pIsPending || secondsPerUnit <= 0)
        {
            return false;
        }
        double secondsOverdue = (now - pNextRefill).TotalSeconds;
        if (secondsOverdue <= 0)
        {
            // If the next unit is further away than one refill takes, the clock has been set back.
            bool isTooLate = secondsOverdue < -secondsPerUnit;
            pNextRefill = isTooLate ? now.AddSeconds(secondsPerUnit) : pNextRefill;
            return isTooLate;
        }
        long dueUnits = ((long)Math.Ceiling(secondsOverdue) / secondsPerUnit) + 1;
        int addedUnits = (int)Math.Min(dueUnits, Math.Max(cap - pUnits, 0));
        pUnits += addedUnits;
        pNextRefill = pIsFull ? NoRefill : pNextRefill.AddSeconds((double)addedUnits * secondsPerUnit);
        return true;
    }

    /// <summary>Adds units. If <paramref name="clamp"/> is true, they do not exceed the maximum, but units that were above it before are kept.</summary>
    public void Add(int count, bool clamp)
    {
        int sum = (int)Math.Min((long)pUnits + count, int.MaxValue);
        pUnits = Math.Max(clamp ? Math.Min(sum, Math.Max(cap, pUnits)) : sum, 0);
        if (pIsFull)
        {
            pNextRefill = NoRefill;
        }
    }

    /// <summary>Uses up units, or returns false if there are not enough. A refill starts as soon as units are missing.</summary>
    public bool TrySpend(int count, DateTime now)
    {
        if (count < 0 || pUnits < count)
        {
            return false;
        }
        pUnits -= count;
        if (!pIsFull && !pIsPending)
        {
            pNextRefill = now.AddSeconds(secondsPerUnit);
        }
        return true;
    }

    /// <summary>Returns the seconds until all units are refilled.</summary>
    public double GetSecondsToFull(DateTime now) =>
        pIsFull ? 0 : (pIsPending ? (pNextRefill - now).TotalSeconds : secondsPerUnit) + ((double)secondsPerUnit * (cap - pUnits - 1));
}
