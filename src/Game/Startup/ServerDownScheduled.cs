using System.Globalization;
using System.Xml.Serialization;

namespace Brindlemoor.GameFlow;

/// <summary>An announced downtime, and how often each player is told of it. Times are Pacific.</summary>
public class ServerDownScheduled
{
    public string StartTime = "";
    public string EndTime = "";

    /// <summary>Names the announcement: with a new value it is shown again as often as at first.</summary>
    public string ModifiedTime = "";

    [XmlElement("Message")]
    public ServerDownMessage[]? Messages;

    public int NoticeBeforeInDays;

    /// <summary>How often a player is told; negative for every time.</summary>
    public int DisplayCount;

    /// <summary>Whether the announcement is due for a user now; a true answer counts as shown.</summary>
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

    /// <summary>Counts a showing to a user; false when there were enough.</summary>
    public static bool SaveServerDownTime(ServerDownScheduled serverDownData, string userID)
    {
        DeviceStore store = Runtime.Current.Store;
        string key = ServerDown.SERVER_DOWN + "_" + userID;
        string[] stored = store.GetText(key).Split('#');
        int count = 1;
        if (stored.Length > 1 && ReadTime(stored[0]) is { } shown && shown == ReadTime(serverDownData.ModifiedTime))
        {
            int before = int.TryParse(stored[1], CultureInfo.InvariantCulture, out int number) ? number : 1;
            if (before >= serverDownData.DisplayCount)
            {
                return false;
            }
            count = before + 1;
        }
        store.SetText(key, FormattableString.Invariant($"{serverDownData.ModifiedTime}#{count}"));
        return true;
    }

    public ServerDownMessage? GetMessage() => ServerDown.GetMessage(Messages);

    /// <summary>The start and the end as a message's readers write them; a time that can't be written so stays as it is.</summary>
    public (string Start, string End) GetTimes(ServerDownMessage message) => (Write(StartTime, message), Write(EndTime, message));

    private static DateTime? ReadTime(string text) =>
        DateTime.TryParseExact(text.Trim(), ServerDown.SERVER_DOWN_TIME_FORMAT, CultureInfo.InvariantCulture, DateTimeStyles.None, out DateTime time) ? time : null;

    private static string Write(string text, ServerDownMessage message)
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
