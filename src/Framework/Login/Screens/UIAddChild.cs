using Veltrix.Ui;

namespace Veltrix.Accounts;

/// <summary>Adds another player to the parent's account.</summary>
public class UIAddChild : AccountScreen
{
    public int _NumberOfYears = 100;
    public UIDropDown _YearMenu;
    public UIDropDown _MonthMenu;
    public UIDropDown _DateMenu;
    public UIEditBox _TxtChildName;
    public UIWidget _TemplateWidget;
    public UIButton _BtnAddPlayer;
    public UIButton _Close;

    /// <summary>Checked for a girl, unchecked for a boy.</summary>
    public UIToggleButton _BtnGirl;

    public UIToggleButton _BtnSync;
    public LocaleString _ChildNameExist = new("A child with the name {name} already exists.");

    private readonly List<string> mChildren = [];
    private string mApiKey = "";
    private bool mIsChildAdded;
    private DateMenu? mDOBMenu;

    private static UILoginRegisterCommon pContainer => UILoginRegisterCommon.pInstance!;

    public override void OnDBClose() => pState = WidgetState.INTERACTIVE;

    protected override void OnVisibleChanged(bool newVisible)
    {
        base.OnVisibleChanged(newVisible);
        if (!newVisible)
        {
            return;
        }
        OfferGuest(_BtnSync);
        _Close.pState = UsableIf(pChildren.Length > 0);
        // Not sooner, because copies of a hidden row would stay hidden.
        mDOBMenu ??= new DateMenu(this, _YearMenu, _MonthMenu, _DateMenu, _TemplateWidget, _TemplateWidget, _TemplateWidget, _NumberOfYears);
        mDOBMenu.Clear();
        _TxtChildName.pText = "";
        mApiKey = LoginManager.pParentInfo?.ApiToken ?? "";
        mChildren.Clear();
        foreach (UserLoginInfo child in pChildren)
        {
            mChildren.Add(child.UserName ?? "");
        }
        if (IsFull())
        {
            ShowMessage(pContainer._UIChildLogin._NumChildError.GetLocalizedString(), callsOnDBClose: false);
        }
    }

    protected override void OnFrame() => _BtnAddPlayer.pState = UsableIf(mDOBMenu?.pDate is not null && _TxtChildName.pText.Length > 0);

    protected override void OnSelected(UIWidget? widget, UI fromUI)
    {
        base.OnSelected(widget, fromUI);
        if (widget != null && fromUI != _DateMenu)
        {
            mDOBMenu?.Update();
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _Close)
        {
            ShowChildren();
        }
        else if (widget == _BtnAddPlayer)
        {
            AddPlayer();
        }
    }

    private static void ShowChildren() => pContainer.ShowUI(pContainer._UIChildLogin, showBackButton: false, enableTabs: false);

    private bool IsFull() => mChildren.Count >= LoginManager.pInstance!._MaxNumChild;

    private void AddPlayer()
    {
        string name = _TxtChildName.pText;
        if (!IsPlayerName(name))
        {
            ShowMessage(MembershipUserStatus.InvalidChildUserName, callsOnDBClose: false);
        }
        else if (mChildren.Exists(child => IsSameName(child, name)))
        {
            ShowMessage(_ChildNameExist.GetLocalizedString().Replace("{name}", name, StringComparison.Ordinal), callsOnDBClose: false);
        }
        else if (IsFull())
        {
            ShowMessage(pContainer._UIChildLogin._NumChildError.GetLocalizedString(), callsOnDBClose: false);
        }
        else if (mDOBMenu!.pDate is { } birthDate)
        {
            BeginWaiting();
            LoginManager.pInstance!.RegisterChild(
                LoginManager.pProductName,
                mApiKey,
                name,
                birthDate,
                _BtnGirl.pChecked ? "Girl" : "Boy",
                _BtnSync.pChecked,
                suggestAvatarName: false,
                ChildRegistrationServiceResponse);
        }
    }

    private void ChildRegistrationServiceResponse(LoginServiceResponse response)
    {
        if (!response._Status)
        {
            LoginManager.ShowWaiting(false);
            pState = WidgetState.INTERACTIVE;
            ShowMessage(response._Message, callsOnDBClose: false);
            return;
        }
        mChildren.Add(_TxtChildName.pText);
        mIsChildAdded = true;
        // Another login loads the parent's data with the new child.
        LoginManager.pInstance!.LoginParent(LoginManager.pUserName, LoginManager.pPassword, "", "", ParentLoginServiceResponse, null);
    }

    private void ParentLoginServiceResponse(LoginServiceResponse response)
    {
        LoginManager.ShowWaiting(false);
        if (!mIsChildAdded)
        {
            return;
        }
        if (response._Status)
        {
            ShowChildren();
        }
        else
        {
            ShowMessage(response._Message);
        }
    }
}
