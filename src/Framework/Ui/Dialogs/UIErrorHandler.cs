namespace Veltrix.Ui;

public delegate void OnUIErrorActionEventHandler();

/// <summary>The modal dialog for session errors; there is only one at a time. A new error replaces it only if its priority is higher.</summary>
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

    /// <summary>The open dialog, or null.</summary>
    public static UIErrorHandler? pInstance { get; private set; }

    /// <summary>Whether errors are shown; false while the game must not be interrupted.</summary>
    public static bool pHandleErrors { get; set; } = true;

    /// <summary>Action of the button; null for the default action.</summary>
    public OnUIErrorActionEventHandler? pOnUIErrorActionEventHandler { get; set; }

    /// <summary>Called when another error replaces this dialog.</summary>
    public OnUIErrorActionEventHandler? pOnUIErrorExitEventHandler { get; set; }

    public ErrorMessageType pErrorMessageType { get; set; }

    /// <summary>Shows an error. Returns null if it was not shown, for example because a more important one is open.</summary>
    public static UIErrorHandler? ShowErrorUI(ErrorMessageType errorType, int priority = CONFIGURED_PRIORITY)
    {
        if (!pHandleErrors || WWWAsync.pInstance.pIsLoggingOut)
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
            pInstance.CloseWithoutAnswer();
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

    /// <summary>Reports that a scene could not be loaded. The button loads it again, or leads to the login if <paramref name="canRetry"/> is false.</summary>
    public static void ShowLevelLoadError(string level, bool canRetry)
    {
        UIErrorHandler? dialog = ShowErrorUI(ErrorMessageType.CRITICAL_ERROR);
        if (dialog != null && canRetry)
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

    /// <summary>Shows the text that is configured for a type of error.</summary>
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

    /// <summary>Closes without the player's answer, to make room for something more important.</summary>
    public void CloseWithoutAnswer()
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

    /// <summary>Default action of the button: signs the player out and in again, except after a connection error.</summary>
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
            CloseWithoutAnswer();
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
            // Closed first, so that the action can show the next error if it fails again.
            pOnUIErrorActionEventHandler = null;
            ExitDB();
        }
        action();
    }

    private int GetErrorPriority(ErrorMessageType errorType) => _ErrorMessages.Find(info => info._MessageType == errorType)?._Priority ?? 0;
}

/// <summary>The text and priority of one type of error.</summary>
public class ErrorMessageInfo
{
    public UIErrorHandler.ErrorMessageType _MessageType;
    public LocaleString _MessageText = new();
    public int _Priority;
}
