using Veltrix.Ui;

namespace Veltrix.Tutorials;

/// <summary>
/// The board on which a lesson speaks: a title, a text, a guide with a face for each mood, and buttons. It sends what is
/// pressed to the lesson's object by name.
/// </summary>
public class UITutorialMessageDB : UI
{
    private const string GUIDE = "NPCIcon";
    private const string OK_BUTTON = "BtnOk";
    private const float RESTING_ALPHA = 0.5f;

    public string _PageExitMsg = "OnGenericInfoBoxExit";
    public string _PageUpdateMsg = "PageUpdated";
    public string _YesBtnMsg = "OnGenericInfoBoxYes";

    /// <summary>Sent by the close button while the board has to ask first.</summary>
    public string _MsgBeforeClosing = "OnGenericInfoBoxExitInit";

    /// <summary>What moves when the board gets a place; otherwise the board itself.</summary>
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

    /// <summary>The close button asks before it closes.</summary>
    public bool pInitMessageBeforeExit { get; set; }

    /// <summary>Finds the widgets by their names; a board can do without any of them.</summary>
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

    /// <summary>Says something, and from now on tells an object what the player presses.</summary>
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

    /// <summary>Shows the buttons for paging and lets them be pressed, or takes them away.</summary>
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
                    button.pColor = Color.White.WithAlpha(flag ? 1f : RESTING_ALPHA);
                }
            }
        }
    }

    public void Show(bool inShow) => pVisible = inShow;

    /// <summary>Moves the board so far from where it is anchored, now or some frames later.</summary>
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
    public void Exit() => CloseWith(_PageExitMsg);

    public void OnYesBtnClick() => CloseWith(_YesBtnMsg);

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
            Tell(_MsgBeforeClosing);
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
            Tell(_OnBackBtnMsg);
        }
        else if (widget == mNextBtn || widget.Name == OK_BUTTON)
        {
            Tell(_OnNextBtnMsg);
        }
    }

    private void ApplyPosition() => (_Group == null ? pRectTransform : _Group).AnchoredPosition = mPosition;

    private void CloseWith(string message)
    {
        Show(false);
        Tell(message);
        Dismiss();
    }

    private void Tell(string message)
    {
        if (mMessageObject != null)
        {
            mMessageObject.Send(message);
        }
    }
}
