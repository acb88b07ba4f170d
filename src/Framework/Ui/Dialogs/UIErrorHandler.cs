namespace Veltrix.Ui;

public delegate void OnUIErrorActionEventHandler();

/// <summary>The one modal dialog for errors of the session. A new error takes its place only when it weighs more.</summary>
public class UIErrorHandler : UI
{
    private const string TEMPLATE = "PfUIErrorHandler";
    private const int CONFIGURED_PRIORITY = -1;

    public bool _DestroyOnClick;
    public LocaleString _DefaultErrorMessageText = new("Oops! Something went wrong! Try again later.");
    public List<ErrorMessageInfo> _ErrorMessages = [];

    private int mErrorMessagePriority = CONFIGURED_PRIORITY;
    private string? mErrorMessage;

    public enum ErrorMessageType
    {
        NONE,
        VALIDATE_TOKEN_FAILED,
        PREFETCH_ERROR,
        CONNECTION_UNAVAILABLE,
        CRITICAL_ERROR,
    }

    public enum Action
    {
        NONE,
        PUSH_TO_LOGIN,
        REPORT_SERVER,
    }

    /// <summary>The dialog that is up.</summary>
    public static UIErrorHandler? pInstance { get; private set; }

    /// <summary>False while the game must not be interrupted.</summary>
    public static bool pHandleErrors { get; set; } = true;

    /// <summary>What the button does instead of the default handling.</summary>
    public OnUIErrorActionEventHandler? pOnUIErrorActionEventHandler { get; set; }

    /// <summary>Raised when this dialog gives way to another error.</summary>
    public OnUIErrorActionEventHandler? pOnUIErrorExitEventHandler { get; set; }

    public ErrorMessageType pErrorMessageType { get; set; }

    /// <summary>Shows an error unless a weightier one is up; none when it was not accepted.</summary>
    public static UIErrorHandler? ShowErrorUI(ErrorMessageType errorType, int priority = CONFIGURED_PRIORITY)
    {
        if (!pHandleErrors || WWWAsync.pInstance.pIsPlayerLeaving)
        {
            return null;
        }
        if (pInstance != null)
        {
            if (pInstance.pErrorMessageType == errorType)
            {
                return null;
            }
            priority = priority == CONFIGURED_PRIORITY ? pInstance.GetErrorPriority(errorType) : priority;
            if (pInstance.mErrorMessagePriority >= priority && pInstance.pErrorMessageType != ErrorMessageType.NONE)
            {
                return null;
            }
            pInstance.GiveWay();
        }
        UICursorManager.SetCursor("Arrow", showHideSystemCursor: true);
        if (ResourceManager.LoadAssetFromResources(TEMPLATE, typeof(SceneObject)) is not SceneObject template)
        {
            return null;
        }
        SceneObject dialogObject = Instantiate(template);
        dialogObject.Name = TEMPLATE;
        UIErrorHandler dialog = dialogObject.Get<UIErrorHandler>()!;
        dialog.SetText(errorType);
        dialog.pVisible = true;
        dialog.mErrorMessagePriority = priority == CONFIGURED_PRIORITY ? dialog.GetErrorPriority(errorType) : priority;
        return dialog;
    }

    /// <summary>Tells that a scene did not arrive. The button asks for it again, or else leads to the login.</summary>
    public static void TellLostLevel(string level, bool asksAgain)
    {
        UIErrorHandler? dialog = ShowErrorUI(ErrorMessageType.CRITICAL_ERROR);
        if (dialog != null && asksAgain)
        {
            dialog._DestroyOnClick = true;
            dialog.pOnUIErrorActionEventHandler = () => ResourceManager.LoadLevel(level);
        }
    }

    public static Action GetHandleAction(ErrorMessageType errorType) =>
        errorType == ErrorMessageType.CONNECTION_UNAVAILABLE ? Action.NONE : Action.PUSH_TO_LOGIN;

    public void SetText(string errorMessage)
    {
        mErrorMessage = errorMessage;
        UIWidget? text = FindWidget("TxtDialog");
        if (text != null)
        {
            text.pText = errorMessage;
        }
    }

    /// <summary>Shows the configured text of a kind of error.</summary>
    public void SetText(ErrorMessageType errorType)
    {
        pErrorMessageType = errorType;
        LocaleString? configured = _ErrorMessages.Find(info => info._MessageType == errorType)?._MessageText;
        SetText((configured is { _Text.Length: > 0 } ? configured : _DefaultErrorMessageText).GetLocalizedString());
    }

    public void SetButtonVisibility(bool visible)
    {
        UIWidget? button = FindWidget("OKBtn");
        if (button != null)
        {
            button.pVisible = visible;
        }
    }

    /// <summary>Goes without an answer, for what matters more.</summary>
    public void GiveWay()
    {
        pOnUIErrorExitEventHandler?.Invoke();
        ExitDB();
    }

    public void ExitDB()
    {
        pErrorMessageType = ErrorMessageType.NONE;
        pVisible = false;
        Destroy(Owner);
    }

    /// <summary>What the button does when nobody gave it an action: signs the player out and in again.</summary>
    protected virtual void HandleError()
    {
        if (GetHandleAction(pErrorMessageType) == Action.PUSH_TO_LOGIN)
        {
            UICursorManager.SetCursor("Arrow", showHideSystemCursor: true);
            GameUtilities.LogOutAndReload(deleteCredential: false);
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        if (pInstance != null)
        {
            GiveWay();
            return;
        }
        pInstance = this;
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        SetExclusive(new Color(0.5f, 0.5f, 0.5f, 0.5f));
        if (mErrorMessage is not null)
        {
            SetText(mErrorMessage);
        }
    }

    protected override void OnDestroyed()
    {
        if (ReferenceEquals(pInstance, this))
        {
            pInstance = null;
        }
        base.OnDestroyed();
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget.Name != "OKBtn")
        {
            return;
        }
        if (pOnUIErrorActionEventHandler is null)
        {
            HandleError();
            ExitDB();
            return;
        }
        OnUIErrorActionEventHandler action = pOnUIErrorActionEventHandler;
        if (_DestroyOnClick)
        {
            // First, so that an action that fails again can show the next error.
            pOnUIErrorActionEventHandler = null;
            ExitDB();
        }
        action();
    }

    private int GetErrorPriority(ErrorMessageType errorType) => _ErrorMessages.Find(info => info._MessageType == errorType)?._Priority ?? 0;
}

/// <summary>The text and weight of one kind of error.</summary>
public class ErrorMessageInfo
{
    public UIErrorHandler.ErrorMessageType _MessageType;
    public LocaleString _MessageText = new();
    public int _Priority;
}
