using System.Globalization;

namespace Brindlemoor.Events;

// Counts the consecutive days on which the player has claimed the login bonus.
public partial class DailyBonusAndPromo
{
    /// <summary>Key of the day on which the player last claimed the bonus, which may be earlier than the last visit.</summary>
    public const string LAST_PLAYED_KEY = "LP";
    public const string LAST_PLAYED_DAY_COUNT_KEY = "LPC";

    private int mDayCount;
    private int mCurrentDayCount = 1;

    /// <summary>Midnight of the current day in Pacific time, which the bonus uses.</summary>
    public static DateTime pToday => Utilities.GetPSTTimeFromUTC(ServerTime.pCurrentTime).Date;

    /// <summary>Date on which the player last claimed the bonus, or null.</summary>
    private DateTime? pLastClaim =>
        mPairData?.GetStringValue(LAST_PLAYED_KEY, "") is { Length: > 0 } last && last != PairData.VALUE_NOT_DEFINED
            ? Utilities.ParseDateTime(last).Date
            : null;

    /// <summary>Day of the bonus calendar that can be claimed now, even if the file has no bonus for it; 0 if today's was claimed.</summary>
    public int pDayCount => mDayCount;

    /// <summary>Day of the bonus calendar that the player has reached.</summary>
    public int pCurrentDayCount => mCurrentDayCount;

    public static DailyBonus? GetBonusInfo(int inDay) => pInstance?.BonusData.Find(bonus => bonus.Day == inDay);

    /// <summary>Returns the bonus that can be claimed now; null if there is none or the file doesn't describe it.</summary>
    public DailyBonus? GetBonusInfoForToday() => CanAward() ? GetBonusInfo(mDayCount) : null;

    public bool CanAward() => pIsReady && mDayCount != 0;

    /// <summary>Recalculates the day from the stored data and the current date.</summary>
    public void GetDayCount()
    {
        if (mPairData is null || !pIsReady || !mIsFileReadable)
        {
            return;
        }
        if (pLastClaim is { } last)
        {
            mCurrentDayCount = mPairData.GetIntValue(LAST_PLAYED_DAY_COUNT_KEY, 0);
            if ((pToday - last).TotalDays < -1)
            {
                // The clock has been set back since. Today's date is stored, because otherwise the player would have to wait until
                // the old date is reached again.
                StoreStreak(mPairData, pToday, mCurrentDayCount);
            }
        }
        mDayCount = GetCalendarDay(pToday);
        mCurrentDayCount = mDayCount > 0 ? mDayCount : mCurrentDayCount;
    }

    /// <summary>Returns the day of the bonus calendar that belongs to a date; 0 if the bonus was already claimed on this date or later.</summary>
    public int GetCalendarDay(DateTime date)
    {
        if (pLastClaim is not { } last)
        {
            return 1;
        }
        int days = (int)(date - last).TotalDays;
        int claimedDay = mPairData!.GetIntValue(LAST_PLAYED_DAY_COUNT_KEY, 0);
        return days < 1 ? 0 : days > 1 || claimedDay >= MaxDayCount ? 1 : Math.Max(0, claimedDay) + 1;
    }

    /// <summary>Records that today's bonus was claimed.</summary>
    public void UpdateLastPlayedData() => UpdateLastPlayedData(pToday, mDayCount);

    /// <summary>Records that the bonus of a day was claimed, and the date of the claim.</summary>
    public void UpdateLastPlayedData(DateTime date, int day)
    {
        if (day >= 1 && mPairData is not null)
        {
            StoreStreak(mPairData, date, day);
            GetDayCount();
        }
    }

    internal void StoreStreak(PairData pairs, DateTime day, int count)
    {
        pairs.SetValue(LAST_PLAYED_KEY, day.ToString(Utilities.pEnglish));
        pairs.SetValue(LAST_PLAYED_DAY_COUNT_KEY, count.ToString(CultureInfo.InvariantCulture));
        PairData.Save(pGameplayPairDataID);
    }
}
