using System.Globalization;

namespace Brindlemoor.Events;

/// <summary>The hunt for one boss, with its start and end.</summary>
public class BossEvent
{
    public const string DATE_FORMAT = "dd-MM-yyyy HH:mm";

    public int _ID;
    public LocaleString _Title = new();
    public LocaleString _Description = new();
    /// <summary>For example "24-12-2026 18:00".</summary>
    public string StartDate = "";
    public string EndDate = "";

    public DateTime pStartDate
    {
        get => ReadDate(StartDate);
        set => StartDate = value.ToString(DATE_FORMAT, CultureInfo.InvariantCulture);
    }

    public DateTime pEndDate
    {
        get => ReadDate(EndDate);
        set => EndDate = value.ToString(DATE_FORMAT, CultureInfo.InvariantCulture);
    }

    /// <summary>Parses a date from the tables. Returns <see cref="DateTime.MinValue"/> if it can't be read.</summary>
    public static DateTime ReadDate(string text) =>
        DateTime.TryParseExact(text, DATE_FORMAT, CultureInfo.InvariantCulture, DateTimeStyles.None, out DateTime date) ? date : DateTime.MinValue;

    /// <summary>One step of the reward ladder.</summary>
    public class EventReward
    {
        public BossBattleTiers Tier;
        public int _RewardXP;
        public int _Coins;
        /// <summary>Kills needed after the previous step.</summary>
        public int _KillRequired;
        public int _RewardBundleID;
    }

    public class EventAchievement
    {
        public int AchievementID;
        public int KillCount;
    }
}

public enum BossBattleTiers
{
    BRONZE1,
    BRONZE2,
    BRONZE3,
    SILVER1,
    SILVER2,
    SILVER3,
    GOLD1,
    GOLD2,
    GOLD3,
    PLATINUM1,
    PLATINUM2,
    PLATINUM3,
}
