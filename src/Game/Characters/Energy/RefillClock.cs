namespace Brindlemoor.Characters;

/// <summary>
/// Units that come back one by one up to a cap, also while the game is closed. There may be more than the cap: these stay until
/// they are spent.
/// </summary>
/// <param name="secondsPerUnit">Without a time above 0 nothing comes back.</param>
public sealed class RefillClock(int units, int cap, int secondsPerUnit)
{
    /// <summary>Stands for "no refill pending".</summary>
    public static readonly DateTime TimeZero = DateTime.UnixEpoch;

    public int pUnits { get; private set; } = Math.Max(units, 0);

    public int pCap => cap;

    /// <summary>When the next unit comes.</summary>
    public DateTime pNextRefill { get; set; } = TimeZero;

    public bool pIsPending => pNextRefill != TimeZero;

    public bool pIsFull => pUnits >= cap;

    /// <summary>Brings the units that are due, and gives their number.</summary>
    public int Refill(DateTime now)
    {
        if (!pIsPending || secondsPerUnit <= 0)
        {
            return 0;
        }
        double late = (now - pNextRefill).TotalSeconds;
        if (late <= 0)
        {
            // A unit that is further away was reckoned with a clock that has been set back since.
            pNextRefill = late < -secondsPerUnit ? now.AddSeconds(secondsPerUnit) : pNextRefill;
            return 0;
        }
        long due = ((long)Math.Ceiling(late) / secondsPerUnit) + 1;
        int gained = (int)Math.Min(due, Math.Max(cap - pUnits, 0));
        pUnits += gained;
        pNextRefill = pIsFull ? TimeZero : pNextRefill.AddSeconds((double)gained * secondsPerUnit);
        return gained;
    }

    /// <summary>Adds units. What lies above the cap is cut off only where it is asked for, and never what was there before.</summary>
    public void Add(int count, bool clamp)
    {
        int sum = (int)Math.Min((long)pUnits + count, int.MaxValue);
        pUnits = Math.Max(clamp ? Math.Min(sum, Math.Max(cap, pUnits)) : sum, 0);
        if (pIsFull)
        {
            pNextRefill = TimeZero;
        }
    }

    /// <summary>Spends units where there are enough. The next one is on its way as soon as some are missing.</summary>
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

    /// <summary>The seconds until all units are back.</summary>
    public double GetSecondsToFull(DateTime now) =>
        pIsFull ? 0 : (pIsPending ? (pNextRefill - now).TotalSeconds : secondsPerUnit) + ((double)secondsPerUnit * (cap - pUnits - 1));
}
