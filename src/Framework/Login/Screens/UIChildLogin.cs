using Veltrix.Ui;

namespace Veltrix.Accounts;

/// <summary>Asks which player of the parent's account wants to play.</summary>
public class UIChildLogin : AccountScreen
{
    private const string ITEM = "ChildItem_";
    private const int MAX_NAME_LENGTH = 15;

    public UIWidget _BtnPlay;
    public UIWidget _BtnAddChild;
    public UIWidget _BtnClose;
    public UIWidget _Template;
    public UIMenu _UIChildSelectionMenu;
    public LocaleString _NumChildError = new("This account already has six children.");

    public ChildData? pCurrentChildData { get; set; }

    /// <summary>Whether all downloads are complete. The prefetch manager exists only until the game begins.</summary>
    private static bool pIsDownloadComplete => PrefetchManager.pInstance == null || PrefetchManager.pIsReady;

    private static UILoginRegisterCommon pContainer => UILoginRegisterCommon.pInstance!;

    /// <summary>Returns the child who played last on this device, or null.</summary>
    internal static UserLoginInfo? FindLastPlayed()
    {
        string lastChildID = Runtime.Current.Store.GetText(LoginManager.LAST_LOGIN_CHILD + LoginManager.pParentInfo?.UserID);
        return lastChildID.Length == 0 ? null : Array.Find(pChildren, child => child.UserID.Equals(lastChildID, StringComparison.OrdinalIgnoreCase));
    }

    /// <summary>Selects the child of a list item; returns false for other widgets.</summary>
    public bool SelectUser(UIWidget widget)
    {
        if (!widget.Name.Contains(ITEM, StringComparison.Ordinal))
        {
            return false;
        }
        pCurrentChildData = widget.pData as ChildData;
        _BtnPlay.pState = UsableIf(pIsDownloadComplete);
        return true;
    }

    public void OnPrefetchDone() => _BtnPlay.pState = UsableIf(pCurrentChildData is not null);

    public override void OnDBClose()
    {
        LoginManager.ShowWaiting(false);
        pState = WidgetState.INTERACTIVE;
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        if (pCurrentChildData is null)
        {
            _BtnPlay.pState = WidgetState.DISABLED;
        }
    }

    protected override void OnVisibleChanged(bool newVisible)
    {
        base.OnVisibleChanged(newVisible);
        if (newVisible)
        {
            ListChildren();
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        SelectUser(widget);
        if (widget == _BtnAddChild && pChildren.Length >= LoginManager.pInstance!._MaxNumChild)
        {
            ShowMessage(_NumChildError.GetLocalizedString(), callsOnDBClose: false);
        }
        else if (widget == _BtnAddChild)
        {
            pContainer.ShowUI(pContainer._UIAddChild, showBackButton: false, enableTabs: false);
        }
        else if (widget == _BtnClose)
        {
            pContainer.ShowLogin();
        }
        else if (widget == _BtnPlay && pCurrentChildData is not null)
        {
            Play(pCurrentChildData._Info);
        }
    }

    private void ListChildren()
    {
        _UIChildSelectionMenu.ClearChildren();
        pCurrentChildData = null;
        UserLoginInfo? chosen = FindLastPlayed();
        foreach (UserLoginInfo child in pChildren)
        {
            string name = child.UserName ?? "";
            UIWidget item = _Template.Duplicate();
            item.Name = ITEM + name;
            item.Owner.IsActive = true;
            _UIChildSelectionMenu.AddWidget(item);
            item.pText = name.Length > MAX_NAME_LENGTH ? name[..MAX_NAME_LENGTH] : name;
            item.pState = WidgetState.INTERACTIVE;
            item.pData = new ChildData { _Info = child };
            if (child == (chosen ?? pChildren[0]))
            {
                SelectUser(item);
                _UIChildSelectionMenu.pSelectedWidget = item;
            }
        }
    }

    private void Play(UserLoginInfo child)
    {
        BeginWaiting();
        LoginManager.pInstance!.LoginChild(LoginManager.pParentInfo!.ApiToken, child.UserID, LoginManager.pLocale, child.UserID, ChildLoginServiceResponse);
    }

    private void ChildLoginServiceResponse(LoginServiceResponse response)
    {
        LoginManager.ShowWaiting(false);
        if (!response._Status)
        {
            ShowMessage(response._Message);
        }
    }
}

/// <summary>The child of a list item.</summary>
public class ChildData
{
    public UserLoginInfo _Info = new();
}
