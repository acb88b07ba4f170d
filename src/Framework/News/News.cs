using System.Globalization;
using System.Linq;

namespace Veltrix.News;

/// <summary>The messages in the news inbox. Which of them the user has read or deleted is stored in the user's pair data.</summary>
public class News : DesignAsset
{
    public List<Message> _Messages = [];

    /// <summary>Loads the user's message status now and at each later login.</summary>
    public void SubscribeToUserState()
    {
        UserState.OnReady += Init;
        if (UserState.pIsReady)
        {
            Init();
        }
    }

    public void UnsubscribeFromUserState() => UserState.OnReady -= Init;

    /// <summary>Loads the status of all messages, and stores new ones as unread.</summary>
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

    /// <summary>Returns the active messages: pinned ones first, then by priority.</summary>
    public List<Message> GetSortedMessageList() =>
        [.. GetActiveMessages().OrderByDescending(static message => message.IsPinned()).ThenBy(static message => message._Priority)];
}

/// <summary>One of a message's texts, with the name by which the screens request it.</summary>
public class MessageTag
{
    public string _TagName = "";
    public LocaleString _TagValue = new();
}

/// <summary>A date in the content, such as "12/24/2026 06:00:00 PM". An unreadable one gives the earliest date.</summary>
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
