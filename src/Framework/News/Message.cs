using System.Globalization;
using System.Text.Json;

namespace Veltrix.News;

/// <summary>A message in the news inbox.</summary>
public class Message
{
    public const string MESSAGE_PREFIX = "NewsMessage_";

    public int _ID;
    public List<MessageTag> _MessageTags = [];

    /// <summary>Messages with a lower value come first.</summary>
    public int _Priority;

    public bool _IsPinned;
    public UDateTime _PinStartDate = new();
    public UDateTime _PinEndDate = new();
    public UDateTime _StartDate = new();
    public UDateTime _EndDate = new();

    private static readonly JsonSerializerOptions JsonOptions = new() { IncludeFields = true };

    private MessageStatus? mMessageStatus;

    private string pKey => MESSAGE_PREFIX + _ID.ToString(CultureInfo.InvariantCulture);

    public LocaleString? GetMessageData(string tagName) => _MessageTags.Find(tag => tag._TagName == tagName)?._TagValue;

    public bool IsActive() => GetMessageStatus() is not { _IsDeleted: true } && IsNowBetween(_StartDate, _EndDate);

    public bool IsPinned() => _IsPinned && IsNowBetween(_PinStartDate, _PinEndDate);

    /// <summary>Returns whether the user has read or deleted the message; null if nothing is stored about it.</summary>
    public MessageStatus? GetMessageStatus() => mMessageStatus ??= SavedRecord.Read<MessageStatus>(UserState.pPairData, pKey, JsonOptions);

    public bool IsUnread() => GetMessageStatus() is not { _IsRead: true };

    /// <summary>Stores the status, which the user's next save sends to the server.</summary>
    public void SaveMessageStatus()
    {
        mMessageStatus ??= new MessageStatus();
        UserState.pPairData?.SetValue(pKey, JsonSerializer.Serialize(mMessageStatus, JsonOptions));
    }

    public void SetMessageAsRead() => UpdateStatus(static status => status._IsRead = true);

    public void SetMessageAsDeleted() => UpdateStatus(static status => status._IsDeleted = true);

    public void ClearMessageStatus() => mMessageStatus = null;

    private static bool IsNowBetween(DateTime start, DateTime end) => start < ServerTime.pCurrentTime && ServerTime.pCurrentTime < end;

    private void UpdateStatus(Action<MessageStatus> change)
    {
        mMessageStatus = GetMessageStatus() ?? new MessageStatus();
        change(mMessageStatus);
        UserState.pPairData?.SetValueAndSave(pKey, JsonSerializer.Serialize(mMessageStatus, JsonOptions));
    }
}

/// <summary>Whether the user has read or deleted a message.</summary>
public class MessageStatus
{
    public bool _IsRead;
    public bool _IsDeleted;
}
