/*
 * Shows a single message over the whole screen and lets the player follow its links.
 * LoadNewsMessage requests the screen and passes the message to Open, which fills the widgets and
 * stores each link in its button's pData. OnClick then either closes the popup or opens the stored
 * link. Closing and a failed load both raise OnExit, and the listener tells them apart by whether
 * the message is still unread.
 */
using Brindlemoor.Screens;
using Veltrix.Ui;
using NewsMessage = Veltrix.News.Message;

namespace Brindlemoor.Ads;

/// <summary>Shows one news message in full, with its picture and links.</summary>
public class UINewsMessagePopup : UI
{
    private const string mAssetPath = "RS_DATA/pfuinewsmessagepopup/PfUINewsMessagePopup";

    public UIWidget _TitleWidget;

    /// <summary>Full text of the message, inside a scroll view.</summary>
    public UIWidget? _DescriptionWidget;
    public UIWidget _MarketingImageWidget;
    public UIWidget? _Date;
    public UIWidget _OkButton;
    public UIButton _CustomLink1;
    public UIButton _CustomLink2;
    public UIButton _CustomLink3;
    public UIButton _SocialMediaLink1;
    public UIButton _SocialMediaLink2;
    public UIButton _SocialMediaLink3;

    private NewsMessage mMessage;

    /// <summary>Raised when the message has closed or could not be opened.</summary>
    public static event Action? OnExit;

    /// <summary>
    /// Pairs each button with its tag in the message. The tag is also the stem of two others:
    /// "CustomLink1" leads to "CustomLink1Title" and "CustomLink1Icon".
    /// </summary>
    private (UIButton Button, string Tag)[] pLinks =>
    [
        (_CustomLink1, "CustomLink1"), (_CustomLink2, "CustomLink2"), (_CustomLink3, "CustomLink3"),
        (_SocialMediaLink1, "SocialLink1"), (_SocialMediaLink2, "SocialLink2"), (_SocialMediaLink3, "SocialLink3"),
    ];

    public static void LoadNewsMessage(NewsMessage message) =>
        ScreenRequest.For<UINewsMessagePopup>(mAssetPath, popup => popup.Open(message), OnLoadFailed).Send();

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BackButton || widget == _OkButton)
        {
            // Must come before OnExit, because the news list checks the unread state there to
            // decide whether to hide the badge.
            mMessage.SetMessageAsRead();
            Dismiss();
            OnExit?.Invoke();
        }
        else if (widget.pData is string link)
        {
            // Link buttons are recognised by the string that Open puts in pData. The popup stays
            // open and the message is not marked as read here.
            Runtime.Current.Device.Open(LaunchSettings.Expand(link));
        }
    }

    private static void OnLoadFailed()
    {
        VlxDebug.LogError("UISocialMediaEventsPopupObj failed to load");
        OnExit?.Invoke();
    }

    private void Open(NewsMessage message)
    {
        SetExclusive();
        // Set before the calls below, since GetText and ShowPicture read this field.
        mMessage = message;
        _TitleWidget.pText = GetText("Title");
        // The short text is used only if the long one is missing altogether; a long one that is
        // present but empty is shown as it is.
        SetText(_DescriptionWidget, GetText(message.GetMessageData("LongDescription") is null ? "ShortDescription" : "LongDescription"));
        SetText(_Date, UINewsMessage.FormatDate(message));
        ShowPicture("ImageURL", _MarketingImageWidget);
        // Shown at first, then hidden by any link found below, so a message with links is closed
        // with the back button.
        _OkButton.pVisible = true;
        foreach ((UIButton button, string tag) in pLinks)
        {
            if (message.GetMessageData(tag) is { } link)
            {
                _OkButton.pVisible = false;
                button.Owner.IsActive = true;
                button.pData = link._Text;
                // Without a title of its own, the button keeps the caption it already has.
                button.pText = message.GetMessageData(tag + "Title") is null ? button.pText : GetText(tag + "Title");
                ShowPicture(tag + "Icon", button);
            }
        }
    }

    private string GetText(string tag) => mMessage.GetMessageData(tag)?.GetLocalizedString() ?? "";

    private void ShowPicture(string tag, UIWidget widget)
    {
        if (mMessage.GetMessageData(tag)?._Text is { Length: > 0 } picture)
        {
            CharacterInfo.SetImage(widget, picture);
        }
    }
}
