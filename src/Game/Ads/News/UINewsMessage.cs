/*
 * Shows one message as a row of the news list. The list stores the message in pData and then calls
 * SetDetails, which reads it through pMessage and fills the widgets that are present. MarkAsRead
 * is called later, once the message has been read in the popup.
 */
using System.Globalization;
using Veltrix.Ui;
using NewsMessage = Veltrix.News.Message;

namespace Brindlemoor.Ads;

/// <summary>One message in the news list.</summary>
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

    /// <summary>Formats the start date of a message.</summary>
    public static string FormatDate(NewsMessage message) => message._StartDate.dateTime.ToString("MM/dd/yyyy", CultureInfo.InvariantCulture);

    public void SetDetails()
    {
        SetText(_Title, pMessage.GetMessageData("Title")?.GetLocalizedString() ?? "");
        if (_ShortDescriptionText != null)
        {
            _ShortDescriptionText.Text = pMessage.GetMessageData("ShortDescription")?.GetLocalizedString() ?? "";
        }
        SetVisible(_PinnedIcon, pMessage.IsPinned());
        SetText(_Date, FormatDate(pMessage));
        if (_Icon != null)
        {
            string? icon = pMessage.GetMessageData("IconURL")?._Text;
            // Without an address the icon's object is switched off; filling the row again with a
            // message that has one switches it back on.
            _Icon.Owner.IsActive = !string.IsNullOrEmpty(icon);
            if (!string.IsNullOrEmpty(icon))
            {
                CharacterInfo.SetImage(_Icon, icon);
            }
        }
        SetVisible(_UnreadBadge, pMessage.IsUnread());
    }

    public void MarkAsRead()
    {
        // Changes the badge alone; the popup has already marked the message itself.
        SetVisible(_UnreadBadge, false);
    }
}
