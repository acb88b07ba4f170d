using System.Globalization;

namespace Brindlemoor.Events;

// The days that the player came one after the other.
public partial class DailyBonusAndPromo
{
    public const string LAST_PLAYED_KEY = "LP";
    public const string LAST_PLAYED_DAY_COUNT_KEY = "LPC";

    private int mDayCount;
    private int mCurrentDayCount = 1;

    /// <summary>Midnight of the day that it is in the Pacific calendar, by which the bonus counts.</summary>
    public static DateTime pToday => Utilities.GetPSTTimeFromUTC(ServerTime.pCurrentTime).Date;

    /// <summary>The day of the calendar that has come, whether the file tells of it or not; 0 when it was fetched.</summary>
    public int pDayCount => mDayCount;

    /// <summary>The day that the player has reached.</summary>
    public int pCurrentDayCount => mCurrentDayCount;

    public static DailyBonus? GetBonusInfo(int inDay) => pInstance?.BonusData.Find(bonus => bonus.Day == inDay);

    /// <summary>What can be fetched now; also none when the file doesn't tell of that day.</summary>
    public DailyBonus? GetBonusInfoForToday() => CanAward() ? GetBonusInfo(mDayCount) : null;

    public bool CanAward() => pIsReady && mDayCount != 0;

    /// <summary>Counts again, by what is stored and the date.</summary>
    public void GetDayCount()
    {
        if (mPairData is null || !pIsReady || !mIsFileReadable)
        {
            return;
        }
        mDayCount = 1;
        if (mPairData.GetStringValue(LAST_PLAYED_KEY, "") is { Length: > 0 } last && last != PairData.VALUE_NOT_DEFINED)
        {
            mCurrentDayCount = mPairData.GetIntValue(LAST_PLAYED_DAY_COUNT_KEY, 0);
            int days = (int)(pToday - Utilities.ParseDateTime(last).Date).TotalDays;
            if (days < -1)
            {
                // The clock has been set back since. Nobody is to wait for that date again.
                Store(mPairData, pToday, mCurrentDayCount);
            }
            mDayCount = days < 1 ? 0 : days > 1 || mCurrentDayCount >= MaxDayCount ? 1 : Math.Max(0, mCurrentDayCount) + 1;
            mCurrentDayCount = mDayCount > 0 ? mDayCount : mCurrentDayCount;
        }
    }

    /// <summary>Notes that today's bonus was fetched.</summary>
    public void UpdateLastPlayedData() => UpdateLastPlayedData(pToday, mDayCount);

    /// <summary>Notes that the bonus of a day was fetched, and the date on which that was.</summary>
    public void UpdateLastPlayedData(DateTime date, int day)
    {
        if (day >= 1 && mPairData is not null)
        {
            Store(mPairData, date, day);
            GetDayCount();
        }
    }

    internal void Store(PairData pairs, DateTime day, int count)
    {
        pairs.SetValue(LAST_PLAYED_KEY, day.ToString(Utilities.pEnglish));
        pairs.SetValue(LAST_PLAYED_DAY_COUNT_KEY, count.ToString(CultureInfo.InvariantCulture));
        PairData.Save(pGameplayPairDataID);
    }
}
