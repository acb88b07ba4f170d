namespace Brindlemoor.Events;

/// <summary>The weeks of the challenges, which follow one another without end.</summary>
/// <param name="Start">When the first week began.</param>
/// <param name="RewardPeriod">Each so many weeks has the challenges of its own kind; 0 leaves that to the first week.</param>
public readonly record struct CrossOverCalendar(DateTime Start, int RewardPeriod)
{
    private const int DAYS = 7;

    public bool IsActive(DateTime now) => now > Start;

    public int GetWeek(DateTime now) => (int)((now - Start).TotalDays / DAYS);

    /// <summary>The day of the week, from 0 to 6.</summary>
    public int GetDay(DateTime now) => (int)((now - Start).TotalDays % DAYS);

    /// <summary>When the next week begins.</summary>
    public DateTime GetWeekEnd(DateTime now) => Start.AddDays((GetWeek(now) + 1) * DAYS);

    public bool IsRewardWeek(DateTime now) => RewardPeriod == 0 ? GetWeek(now) == 0 : GetWeek(now) % RewardPeriod == 0;

    /// <summary>When a challenge ends: each has its day, and the last one a day more.</summary>
    public DateTime GetEnd(DateTime now, int index, int count)
    {
        DateTime day = now.AddDays(index + 1 - GetDay(now) + (index == count - 1 ? 1 : 0));
        // Without a zone, so that it is saved and read as the same time.
        return new DateTime(day.Year, day.Month, day.Day);
    }
}
