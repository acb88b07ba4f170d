/*
 * Turns the reminders into one string for the device store and back. Pack writes a four-digit
 * count, then for each reminder its ID and an entry that itself holds date, user name and message.
 * Unpack reads the same layout from the front, with the TryTake methods cutting each piece off the
 * text passed by reference. Order and digit widths must agree on both sides, or saved reminders
 * are misread.
 */
using System.Globalization;
using System.Text;

namespace Brindlemoor.Ads;

// Reminders are stored as one string of parts. Each part follows its length, written in two to four digits; text that is too long is
// cut.
public static partial class NotificationData
{
    private static string Pack(Dictionary<string, Reminder> reminders)
    {
        var text = new StringBuilder();
        int count = 0;
        foreach ((string id, Reminder reminder) in reminders)
        {
            // A cut ID would no longer match its reminder, and the count has only four digits, so
            // such reminders are left out whole.
            if (id.Length > 9999 || count == 9999)
            {
                continue;
            }
            count++;
            // Takes at most 101 + 101 + 1002 = 1204 characters, so the entry itself is never cut
            // by its four-digit length.
            string entry = PackPart(reminder.Time.ToString(Utilities.pEnglish), 2) + PackPart(reminder.UserName, 2) + PackPart(reminder.Message, 3);
            text.Append(PackPart(id, 4)).Append(PackPart(entry, 4));
        }
        return count.ToString("0000", CultureInfo.InvariantCulture) + text;
    }

    /// <summary>Returns the stored reminders, up to the first part whose length cannot be read.</summary>
    private static IEnumerable<(string Id, Reminder Reminder)> Unpack(string text)
    {
        if (!TryTakeNumber(ref text, 4, out int count))
        {
            yield break;
        }
        for (int i = 0; i < count; i++)
        {
            if (!TryTakePart(ref text, 4, out string id) || !TryTakePart(ref text, 4, out string entry))
            {
                yield break;
            }
            // The whole entry is already off the text, so a damaged one is skipped and reading
            // goes on with the next.
            if (TryTakePart(ref entry, 2, out string date) && TryTakePart(ref entry, 2, out string name) && TryTakePart(ref entry, 3, out string message)
                && DateTime.TryParse(date, Utilities.pEnglish, DateTimeStyles.None, out DateTime time))
            {
                yield return (id, new Reminder(time, name, message));
            }
        }
    }

    private static string PackPart(string text, int digits)
    {
        int maxLength = (int)Math.Pow(10, digits) - 1;
        // Two digits allow 99 characters. If the 99th is the first half of a surrogate pair, 98
        // are kept so that the pair is not split.
        string shortened = text.Length <= maxLength ? text : text[..(char.IsHighSurrogate(text[maxLength - 1]) ? maxLength - 1 : maxLength)];
        return shortened.Length.ToString(new string('0', digits), CultureInfo.InvariantCulture) + shortened;
    }

    private static bool TryTakePart(ref string text, int digits, out string part)
    {
        part = "";
        // A failure may already have taken the length off the text, so callers must not read on
        // from it.
        if (!TryTakeNumber(ref text, digits, out int length) || length > text.Length)
        {
            return false;
        }
        (part, text) = (text[..length], text[length..]);
        return true;
    }

    private static bool TryTakeNumber(ref string text, int digits, out int number)
    {
        number = 0;
        // NumberStyles.None refuses signs and spaces, so a length is never negative.
        if (text.Length < digits || !int.TryParse(text.AsSpan(0, digits), NumberStyles.None, CultureInfo.InvariantCulture, out number))
        {
            return false;
        }
        text = text[digits..];
        return true;
    }
}
