using Brindlemoor.Screens;
using Veltrix.Ui;
using NewsMessage = Veltrix.News.Message;

namespace Brindlemoor.Ads;

/// <summary>The news, the pinned ones first.</summary>
public class UINews : UI
{
    private const string mAssetPath = "RS_DATA/pfuinews/PfUINews";

    public UIMenu _NewsMenu;

    /// <summary>Tells that there is nothing to read.</summary>
    public UIWidget _NoNews;
    public LocaleString _NoNewsText = new("");
    public LocaleString _DeleteConfirmation = new("Once you delete, it's gone forever. Are you sure you want to continue?");

    private UINewsMessage? mUINewsMessage;

    /// <summary>The news have closed, or could not be opened.</summary>
    public static event Action? OnExit;

    public static void Show() => ScreenRequest.For<UINews>(mAssetPath, static news => news.LoadMessages(), OnGivenUp).Send();

    /// <summary>The dialog's message: the row may go.</summary>
    public void DeleteMessage()
    {
        if (mUINewsMessage != null)
        {
            mUINewsMessage.pMessage.SetMessageAsDeleted();
            _NewsMenu.RemoveWidget(mUINewsMessage);
            ShowWhetherEmpty();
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
        mUINewsMessage = (widget is UINewsMessage ? widget : widget.pParentWidget) as UINewsMessage;
        if (mUINewsMessage == null)
        {
            return;
        }
        if (widget == mUINewsMessage._BtnDelete)
        {
            GameUtilities.DisplayGenericDB("PfUIGenericDB", _DeleteConfirmation.GetLocalizedString(), null, Owner, okMessage: null, nameof(DeleteMessage), "No");
            return;
        }
        UINewsMessagePopup.OnExit += OnRead;
        UINewsMessagePopup.LoadNewsMessage(mUINewsMessage.pMessage);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        UINewsMessagePopup.OnExit -= OnRead;
    }

    private static void OnGivenUp()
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
            row.pData = message;
            row.SetDetails();
        }
        ShowWhetherEmpty();
    }

    private void ShowWhetherEmpty() => _NoNews.pText = _NewsMenu.pChildWidgets.Count == 0 ? _NoNewsText.GetLocalizedString() : "";

    private void OnRead()
    {
        UINewsMessagePopup.OnExit -= OnRead;
        // One that could not be opened is still new.
        if (mUINewsMessage != null && !mUINewsMessage.pMessage.IsUnread())
        {
            mUINewsMessage.MarkAsRead();
        }
    }
}
