namespace Brindlemoor.Events;

/// <summary>Calculates the weeks of the challenges, which follow one another without end.</summary>
/// <param name="Start">Start of the first week.</param>
/// <param name="RewardPeriod">Number of weeks from one reward week to the next; 0 makes only the first week a reward week.</param>
public readonly record struct CrossOverCalendar(DateTime Start, int RewardPeriod)
{
    private const int DAYS_PER_WEEK = 7;

    public bool IsActive(DateTime now) => now > Start;

    public int GetWeek(DateTime now) => (int)((now - Start).TotalDays / DAYS_PER_WEEK);

    /// <summary>Returns the day of the week, from 0 to 6.</summary>
    public int GetDay(DateTime now) => (int)((now - Start).TotalDays % DAYS_PER_WEEK);

    /// <summary>Returns the start of the next week.</summary>
    public DateTime GetWeekEnd(DateTime now) => Start.AddDays((GetWeek(now) + 1) * DAYS_PER_WEEK);

    public bool IsRewardWeek(DateTime now) => RewardPeriod == 0 ? GetWeek(now) == 0 : GetWeek(now) % RewardPeriod == 0;

    /// <summary>Returns when one of the week's challenges ends: at the end of its day, the last one a day later.</summary>
    public DateTime GetChallengeEnd(DateTime now, int index, int count)
    {
        DateTime day = now.AddDays(index + 1 - GetDay(now) + (index == count - 1 ? 1 : 0));
        // Without a time zone, so that saving and loading keeps the same time.
        return new DateTime(day.Year, day.Month, day.Day);
    }
}
