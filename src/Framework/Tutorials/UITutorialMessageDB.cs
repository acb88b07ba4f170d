using Veltrix.Ui;

namespace Veltrix.Tutorials;

/// <summary>
/// The board that shows the texts of a tutorial, with a title, an animated guide and buttons. A click on a button sends a message to
/// the tutorial's object.
/// </summary>
public class UITutorialMessageDB : UI
{
    private const string GUIDE = "NPCIcon";
    private const string OK_BUTTON = "BtnOk";
    private const float DISABLED_ALPHA = 0.5f;

    public string _PageExitMsg = "OnGenericInfoBoxExit";
    public string _PageUpdateMsg = "PageUpdated";
    public string _YesBtnMsg = "OnGenericInfoBoxYes";

    /// <summary>Sent by the close button if <see cref="pInitMessageBeforeExit"/> is set.</summary>
    public string _MsgBeforeClosing = "OnGenericInfoBoxExitInit";

    /// <summary>The element that is moved to position the board; null for the board itself.</summary>
    public ElementRect? _Group;

    public string _OnNextBtnMsg = "OnNextButtonClicked";
    public string _OnBackBtnMsg = "OnBackButtonClicked";

    private SceneObject? mMessageObject;
    private UIWidget? mNextBtn;
    private UIWidget? mBackBtn;
    private UIWidget? mDoneBtn;
    private UIWidget? mYesBtn;
    private UIWidget? mNoBtn;
    private UIWidget? mCloseBtn;
    private UIWidget? mIcon;
    private UIWidget? mTitleText;
    private UIWidget? mMsgText;
    private Vector2 mPosition;
    private int mDelayFrames = -1;

    /// <summary>Whether the close button asks the tutorial first instead of closing the board.</summary>
    public bool pInitMessageBeforeExit { get; set; }

    /// <summary>Finds the widgets by name; any of them can be missing.</summary>
    public void Initialize()
    {
        mNextBtn = FindWidget("BtnHelpNext");
        mDoneBtn = FindWidget("BtnHelpDone");
        mBackBtn = FindWidget("BtnHelpBack");
        mYesBtn = FindWidget("BtnYes");
        mNoBtn = FindWidget("BtnNo");
        mCloseBtn = FindWidget("BtnHelpClose");
        mIcon = FindWidget("Icon");
        mTitleText = FindWidget("TxtHelpHeader");
        mMsgText = FindWidget("uiText");
    }

    /// <summary>Shows a text, and sends the messages of the buttons to the given object from now on.</summary>
    public void SetText(SceneObject? inMessageObject, string inDefaultHeader, string inDefaultText)
    {
        if (mTitleText == null)
        {
            Initialize();
        }
        if (inDefaultText.Length > 0)
        {
            mMessageObject = inMessageObject;
            SetText(mTitleText, inDefaultHeader, visible: true);
            SetText(mMsgText, inDefaultText);
        }
    }

    public void SetIconTexture(Texture? texture)
    {
        if (mIcon != null)
        {
            mIcon.pSprite = texture == null ? null : new Sprite(texture, new Rect(0f, 0f, texture.Width, texture.Height));
        }
    }

    public void SetButtonsActive(bool inBtnNext, bool inBtnBack, bool inBtnYes, bool inBtnNo, bool inBtnDone, bool inBtnClose, string iconName)
    {
        SetVisible(mNextBtn, inBtnNext);
        SetVisible(mBackBtn, inBtnBack);
        SetVisible(mYesBtn, inBtnYes);
        SetVisible(mNoBtn, inBtnNo);
        SetVisible(mDoneBtn, inBtnDone);
        SetVisible(mCloseBtn, inBtnClose);
        UIWidget? guide = iconName.Length > 0 ? FindWidget(GUIDE) : null;
        if (guide != null && guide.pAnim2D != null)
        {
            guide.pAnim2D.Play(iconName);
        }
    }

    /// <summary>Shows and enables the Next and Back buttons, or hides them.</summary>
    public void SetInteractiveNextBackBtns(bool flag, bool nextBtn = true, bool backBtn = true)
    {
        foreach (UIWidget? button in new[] { nextBtn ? mNextBtn : null, backBtn ? mBackBtn : null })
        {
            if (button != null)
            {
                button.pState = flag ? WidgetState.INTERACTIVE : WidgetState.NOT_INTERACTIVE;
                button.pVisible = flag;
                if (button._Background != null)
                {
                    button.pColor = Color.White.WithAlpha(flag ? 1f : DISABLED_ALPHA);
                }
            }
        }
    }

    public void Show(bool inShow) => pVisible = inShow;

    /// <summary>Sets the board's offset from its anchor, at once or after a number of frames.</summary>
    public void SetPosition(float px, float py, int delayFrameCount)
    {
        mPosition = new Vector2(px, py);
        mDelayFrames = delayFrameCount > 0 ? delayFrameCount : -1;
        if (mDelayFrames < 0)
        {
            ApplyPosition();
        }
    }

    /// <summary>Closes the board.</summary>
    public void Exit() => CloseAndNotify(_PageExitMsg);

    public void OnYesBtnClick() => CloseAndNotify(_YesBtnMsg);

    protected override void OnStarted()
    {
        base.OnStarted();
        Initialize();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (mDelayFrames >= 0 && --mDelayFrames == 0)
        {
            mDelayFrames = -1;
            ApplyPosition();
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == mCloseBtn && pInitMessageBeforeExit)
        {
            NotifyTutorial(_MsgBeforeClosing);
        }
        else if (widget == mCloseBtn || widget == mDoneBtn || widget == mNoBtn)
        {
            Exit();
        }
        else if (widget == mYesBtn)
        {
            OnYesBtnClick();
        }
        else if (widget == mBackBtn)
        {
            NotifyTutorial(_OnBackBtnMsg);
        }
        else if (widget == mNextBtn || widget.Name == OK_BUTTON)
        {
            NotifyTutorial(_OnNextBtnMsg);
        }
    }

    private void ApplyPosition() => (_Group == null ? pRectTransform : _Group).AnchoredPosition = mPosition;

    private void CloseAndNotify(string message)
    {
        Show(false);
        NotifyTutorial(message);
        Dismiss();
    }

    private void NotifyTutorial(string message)
    {
        if (mMessageObject != null)
        {
            mMessageObject.Send(message);
        }
    }
}
