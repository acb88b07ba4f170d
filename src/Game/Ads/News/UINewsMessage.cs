using System.Globalization;
using Veltrix.Ui;
using NewsMessage = Veltrix.News.Message;

namespace Brindlemoor.Ads;

/// <summary>One of the news in the list.</summary>
public class UINewsMessage : UIWidget
{
    public UIWidget? _Title;
    public UIWidget? _Icon;
    public UIWidget? _PinnedIcon;
    public UIWidget? _BtnDelete;
    public UIWidget? _Date;
    public UIWidget? _UnreadBadge;
    public TextElement? _ShortDescriptionText;

    public NewsMessage pMessage => (NewsMessage)pData!;

    /// <summary>The day of a message, as all of them show it.</summary>
    public static string FormatDate(NewsMessage message) => message._StartDate.dateTime.ToString("MM/dd/yyyy", CultureInfo.InvariantCulture);

    public void SetDetails()
    {
        if (_Title != null)
        {
            _Title.pText = pMessage.GetMessageData("Title")?.GetLocalizedString() ?? "";
        }
        if (_ShortDescriptionText != null)
        {
            _ShortDescriptionText.Text = pMessage.GetMessageData("ShortDescription")?.GetLocalizedString() ?? "";
        }
        if (_PinnedIcon != null)
        {
            _PinnedIcon.pVisible = pMessage.IsPinned();
        }
        if (_Date != null)
        {
            _Date.pText = FormatDate(pMessage);
        }
        if (_Icon != null)
        {
            string? icon = pMessage.GetMessageData("IconURL")?._Text;
            _Icon.Owner.IsActive = !string.IsNullOrEmpty(icon);
            if (!string.IsNullOrEmpty(icon))
            {
                CharacterInfo.SetImage(_Icon, icon);
            }
        }
        if (_UnreadBadge != null)
        {
            _UnreadBadge.pVisible = pMessage.GetMessageStatus() is not { _IsRead: true };
        }
    }

    public void MarkAsRead()
    {
        if (_UnreadBadge != null)
        {
            _UnreadBadge.pVisible = false;
        }
    }
}
