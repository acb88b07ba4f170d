using System.Globalization;

namespace Veltrix.News;

/// <summary>The messages of the news inbox.</summary>
public partial class News : DesignAsset
{
    public List<Message> _Messages = [];
}

public partial class Message
{
    public int _ID;
    public List<MessageTag> _MessageTags = [];
    /// <summary>Lower ones come first.</summary>
    public int _Priority;
    public bool _IsPinned;
    public UDateTime _PinStartDate = new();
    public UDateTime _PinEndDate = new();
    public UDateTime _StartDate = new();
    public UDateTime _EndDate = new();

    public LocaleString? GetMessageData(string tagName) => _MessageTags.Find(tag => tag._TagName == tagName)?._TagValue;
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
}
