using System.Globalization;
using System.Xml.Serialization;

namespace Brindlemoor.GameFlow;

/// <summary>An announced downtime, and how often each player is shown the announcement. Times are in Pacific time.</summary>
public class ServerDownScheduled
{
    public string StartTime = "";
    public string EndTime = "";

    /// <summary>Identifies the announcement. If the value changes, players are shown the announcement again.</summary>
    public string ModifiedTime = "";

    [XmlElement("Message")]
    public ServerDownMessage[]? Messages;

    public int NoticeBeforeInDays;

    /// <summary>How often each player is shown the announcement; negative for every time.</summary>
    public int DisplayCount;

    /// <summary>Returns whether to show the announcement to a user now. If true, it counts as shown.</summary>
    public static bool ShouldShowMessage(string userID)
    {
        if (ServerDown.pInstance?.Scheduled is not { StartTime.Length: > 0, EndTime.Length: > 0, ModifiedTime.Length: > 0 } scheduled
            || !ServerTime.pIsReady
            || ReadTime(scheduled.StartTime) is not { } start)
        {
            return false;
        }
        double days = (start - Utilities.GetPSTTimeFromUTC(ServerTime.pCurrentTime)).TotalDays;
        return days >= 0 && days <= scheduled.NoticeBeforeInDays && (scheduled.DisplayCount < 0 || SaveServerDownTime(scheduled, userID));
    }

    /// <summary>Counts that the announcement is shown to a user. Returns false if it was already shown often enough.</summary>
    public static bool SaveServerDownTime(ServerDownScheduled serverDownData, string userID)
    {
        DeviceStore store = Runtime.Current.Store;
        string key = ServerDown.SERVER_DOWN + "_" + userID;
        string[] stored = store.GetText(key).Split('#');
        int count = 1;
        if (stored.Length > 1 && ReadTime(stored[0]) is { } storedTime && storedTime == ReadTime(serverDownData.ModifiedTime))
        {
            int shownCount = int.TryParse(stored[1], CultureInfo.InvariantCulture, out int number) ? number : 1;
            if (shownCount >= serverDownData.DisplayCount)
            {
                return false;
            }
            count = shownCount + 1;
        }
        store.SetText(key, FormattableString.Invariant($"{serverDownData.ModifiedTime}#{count}"));
        return true;
    }

    public ServerDownMessage? GetMessage() => ServerDown.GetMessage(Messages);

    /// <summary>Returns the start and the end in the format of a message. A time that can't be formatted stays as it is.</summary>
    public (string Start, string End) GetTimes(ServerDownMessage message) => (FormatTime(StartTime, message), FormatTime(EndTime, message));

    private static DateTime? ReadTime(string text) =>
        DateTime.TryParseExact(text.Trim(), ServerDown.SERVER_DOWN_TIME_FORMAT, CultureInfo.InvariantCulture, DateTimeStyles.None, out DateTime time)
            ? time
            : null;

    private static string FormatTime(string text, ServerDownMessage message)
    {
        if (string.IsNullOrEmpty(message.TimeFormat) || ReadTime(text) is not { } time)
        {
            return text;
        }
        try
        {
            return time.ToString(message.TimeFormat, Utilities.GetCultureInfo(message.Locale));
        }
        catch (Exception failure) when (failure is FormatException or CultureNotFoundException)
        {
            return text;
        }
    }
}
