using System.Globalization;
using System.Linq;

namespace Veltrix.News;

/// <summary>The messages of the news inbox. What the user has read or deleted is kept in the user's own group.</summary>
public class News : DesignAsset
{
    public List<Message> _Messages = [];

    /// <summary>Reads the user's state now, and whenever somebody has signed in.</summary>
    public void FollowUser()
    {
        UserState.OnReady += Init;
        if (UserState.pIsReady)
        {
            Init();
        }
    }

    public void LeaveUser() => UserState.OnReady -= Init;

    /// <summary>Reads the state of all messages, and notes the new ones as unread.</summary>
    public void Init()
    {
        foreach (Message message in _Messages)
        {
            message.ClearMessageStatus();
            if (message.GetMessageStatus() is null)
            {
                message.SaveMessageStatus();
            }
        }
        UserState.Save();
    }

    public List<Message> GetActiveMessages() => _Messages.FindAll(static message => message.IsActive());

    /// <summary>The active messages: pinned ones first, then by priority.</summary>
    public List<Message> GetSortedMessageList() =>
        [.. GetActiveMessages().OrderByDescending(static message => message.IsPinned()).ThenBy(static message => message._Priority)];
}

/// <summary>One of a message's texts, under the name by which the screens ask for it.</summary>
public class MessageTag
{
    public string _TagName = "";
    public LocaleString _TagValue = new();
}

/// <summary>An authored date, such as "12/24/2026 06:00:00 PM". What can't be read is the earliest date.</summary>
public class UDateTime
{
    public string _dateTime = "";

    public UDateTime()
    {
    }

    public UDateTime(string text) => _dateTime = text;

    public DateTime dateTime => DateTime.TryParse(_dateTime, CultureInfo.InvariantCulture, out DateTime date) ? date : DateTime.MinValue;

    public static implicit operator DateTime(UDateTime date) => date.dateTime;

    public static implicit operator UDateTime(DateTime date) => new(date.ToString(CultureInfo.InvariantCulture));
}
