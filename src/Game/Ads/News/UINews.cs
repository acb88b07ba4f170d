/*
 * Lists the news messages as rows and opens the one that is clicked. Show requests the screen,
 * LoadMessages fills the menu with a row per message, and OnClick keeps the clicked row in
 * mUINewsMessage. The later steps work on that field: DeleteMessage after the confirmation dialog,
 * OnMessageClosed after the popup. The popup reports back through its static OnExit event, so this
 * screen subscribes just before opening it and unsubscribes on return or when destroyed.
 */
using Brindlemoor.Screens;
using Veltrix.Ui;
using NewsMessage = Veltrix.News.Message;

namespace Brindlemoor.Ads;

/// <summary>The list of news messages, pinned ones first.</summary>
public class UINews : UI
{
    private const string mAssetPath = "RS_DATA/pfuinews/PfUINews";

    public UIMenu _NewsMenu;

    /// <summary>Text that is shown when there are no messages.</summary>
    public UIWidget _NoNews;
    public LocaleString _NoNewsText = new("");
    public LocaleString _DeleteConfirmation = new("Once you delete, it's gone forever. Are you sure you want to continue?");

    private UINewsMessage? mUINewsMessage;

    /// <summary>Raised when the news screen has closed or could not be opened.</summary>
    public static event Action? OnExit;

    public static void Show() => ScreenRequest.For<UINews>(mAssetPath, static news => news.LoadMessages(), OnLoadFailed).Send();

    /// <summary>Deletes the selected message. Called by name from the confirmation dialog.</summary>
    public void DeleteMessage()
    {
        if (mUINewsMessage != null)
        {
            mUINewsMessage.pMessage.SetMessageAsDeleted();
            _NewsMenu.RemoveWidget(mUINewsMessage);
            UpdateNoNewsText();
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BackButton)
        {
            Dismiss();
            OnExit?.Invoke();
            return;
        }
        // The click may hit the row itself or a widget directly inside it, such as the delete
        // button, so the parent is tried as well. Anything else gives null and is ignored.
        mUINewsMessage = (widget is UINewsMessage ? widget : widget.pParentWidget) as UINewsMessage;
        if (mUINewsMessage == null)
        {
            return;
        }
        if (widget == mUINewsMessage._BtnDelete)
        {
            GameUtilities.DisplayGenericDB(
                "PfUIGenericDB", _DeleteConfirmation.GetLocalizedString(), null, Owner, okMessage: null, nameof(DeleteMessage), GameUtilities.JUST_CLOSE);
            return;
        }
        // Subscribed before the load starts, because a failed load raises OnExit too.
        UINewsMessagePopup.OnExit += OnMessageClosed;
        UINewsMessagePopup.LoadNewsMessage(mUINewsMessage.pMessage);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // The event is static and would otherwise keep a reference to this destroyed screen.
        // Removing a handler that is not attached does nothing.
        UINewsMessagePopup.OnExit -= OnMessageClosed;
    }

    private static void OnLoadFailed()
    {
        VlxDebug.LogError("Could not load news!");
        OnExit?.Invoke();
    }

    private void LoadMessages()
    {
        SetExclusive();
        foreach (NewsMessage message in GameData.GetNews())
        {
            var row = (UINewsMessage)_NewsMenu.AddWidget($"{message._ID}")!;
            // Must be set before SetDetails, which reads the message back from pData.
            row.pData = message;
            row.SetDetails();
        }
        UpdateNoNewsText();
    }

    private void UpdateNoNewsText() => _NoNews.pText = _NewsMenu.pChildWidgets.Count == 0 ? _NoNewsText.GetLocalizedString() : "";

    private void OnMessageClosed()
    {
        // Each opening adds the handler once more, so without this a second message would run it
        // twice.
        UINewsMessagePopup.OnExit -= OnMessageClosed;
        // A message that could not be opened is still unread.
        if (mUINewsMessage != null && !mUINewsMessage.pMessage.IsUnread())
        {
            mUINewsMessage.MarkAsRead();
        }
    }
}
