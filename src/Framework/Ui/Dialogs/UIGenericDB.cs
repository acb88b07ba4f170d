/*
 * Turns clicks on a dialog's buttons and text into named messages for the object and event
 * subscribers that want the answer. Callers fill in texts, messages and button flags, and OnClick
 * later compares the clicked widget with the fields to pick the message. The layout can only be
 * adjusted once OnStarted has saved the text's top edge, so a title set earlier is taken into
 * account then.
 */
namespace Veltrix.Ui;

/// <summary>The generic dialog: title, text and up to four buttons that send messages by name.</summary>
public class UIGenericDB : UI
{
    public UIButton? _BtnYes;
    public UIButton? _BtnNo;
    public UIButton? _BtnOK;
    public UIButton? _BtnClose;
    public UIWidget? _TxtDialog;
    public UIWidget? _TxtTitle;
    public string _YesMessage = "";
    public string _NoMessage = "";
    public string _OKMessage = "";
    public string _CloseMessage = "";
    public string _TextMessage = "";
    public string _MovieMessage = "";

    /// <summary>Sent after every click on the dialog, in addition to the button's own message.</summary>
    public string _ButtonClicked = "";

    public SceneObject? _MessageObject;
    public int _MessageIdentifier = -1;

    /// <summary>
    /// While false, a click only sends messages and the dialog stays open until Destroy is called.
    /// </summary>
    private bool mDestroyOnClick;
    private float? mTextTop;

    public override bool pIsDialog => true;

    /// <summary>Raised with the name of every message that the dialog sends.</summary>
    public event Action<string>? OnMessageReceived;

    /// <summary>
    /// An empty name makes that button send no message of its own. With a null object, only
    /// OnMessageReceived gets the names. The messages for the text and for every click keep their
    /// values.
    /// </summary>
    public void SetMessage(SceneObject? messageObject, string yesMessage, string noMessage, string okMessage, string closeMessage)
    {
        _MessageObject = messageObject;
        _YesMessage = yesMessage;
        _NoMessage = noMessage;
        _OKMessage = okMessage;
        _CloseMessage = closeMessage;
    }

    public void SetButtonVisibility(bool yes, bool no, bool ok, bool close)
    {
        ForEachButton(yes, no, ok, close, static (button, isShown) => button.pVisible = isShown);
        ChooseBackButton(no, ok, close);
    }

    /// <summary>
    /// The four flags select the buttons to change; the others keep their state. Only enabling
    /// chooses the back button again, from the flags of this call alone.
    /// </summary>
    public void SetButtonDisabled(bool disable, bool yes, bool no, bool ok, bool close)
    {
        ForEachButton(yes, no, ok, close, (button, isSelected) =>
        {
            if (isSelected)
            {
                button.pState = disable ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
            }
        });
        if (!disable)
        {
            ChooseBackButton(no, ok, close);
        }
    }

    /// <summary>
    /// Needs _TxtDialog, whereas SetTitle accepts a dialog without a title widget.
    /// </summary>
    public void SetText(string text, bool interactive)
    {
        _TxtDialog!.pText = text;
        _TxtDialog.pState = interactive ? WidgetState.INTERACTIVE : WidgetState.NOT_INTERACTIVE;
    }

    public void SetTextByID(int textID, string defaultText, bool interactive) => SetText(StringTable.GetStringData(textID, defaultText), interactive);

    public void SetTitle(string title)
    {
        if (_TxtTitle != null)
        {
            _TxtTitle.pText = title;
            UpdateTextTop();
        }
    }

    public void SetDestroyOnClick(bool destroyOnClick) => mDestroyOnClick = destroyOnClick;

    public void Destroy() => Dismiss();

    protected override void OnStarted()
    {
        base.OnStarted();
        SetExclusive();
        if (_TxtDialog != null)
        {
            // Saved before UpdateTextTop can move the edge, because this value is what brings the
            // text back down when a title is set later.
            mTextTop = _TxtDialog.pRectTransform.OffsetMax.Y;
            UpdateTextTop();
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        // Any other widget yields an empty name, which SendMessage drops, so only _ButtonClicked
        // is sent for it.
        string message = widget == _BtnYes ? _YesMessage
            : widget == _BtnNo ? _NoMessage
            : widget == _BtnOK ? _OKMessage
            : widget == _BtnClose ? _CloseMessage
            : widget == _TxtDialog ? _TextMessage
            : "";
        SendMessage(message);
        SendMessage(_ButtonClicked);
        // Read after the messages are sent, so a receiver can still call SetDestroyOnClick to
        // decide whether this click closes the dialog.
        if (mDestroyOnClick && (widget == _BtnYes || widget == _BtnNo || widget == _BtnOK || widget == _BtnClose || widget == _TxtDialog))
        {
            Destroy();
        }
    }

    /// <summary>Extends the text into the title's area if there is no title.</summary>
    private void UpdateTextTop()
    {
        if (mTextTop is { } top && _TxtDialog != null && _TxtTitle != null)
        {
            ElementRect text = _TxtDialog.pRectTransform;
            // With a saved top of -60 and a title top of -10, an empty title moves the text's top
            // to -10, and any other title sets it to -60.
            text.OffsetMax = text.OffsetMax with { Y = _TxtTitle.pText.Length > 0 ? top : _TxtTitle.pRectTransform.OffsetMax.Y };
        }
    }

    private void SendMessage(string message)
    {
        if (message.Length == 0)
        {
            return;
        }
        if (_MessageObject != null)
        {
            _MessageObject.Send(message);
        }
        OnMessageReceived?.Invoke(message);
    }

    private void ForEachButton(bool yes, bool no, bool ok, bool close, Action<UIButton, bool> action)
    {
        // Unassigned buttons are skipped, so a dialog may have fewer than four.
        foreach ((UIButton? button, bool flag) in new[] { (_BtnYes, yes), (_BtnNo, no), (_BtnOK, ok), (_BtnClose, close) })
        {
            if (button != null)
            {
                action(button, flag);
            }
        }
    }

    /// <summary>Chooses the button that the back key presses: Close, else OK, else No; never Yes.</summary>
    private void ChooseBackButton(bool no, bool ok, bool close) => _BackButton = close ? _BtnClose : ok ? _BtnOK : no ? _BtnNo : _BackButton;
}
