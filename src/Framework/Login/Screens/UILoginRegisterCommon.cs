using Veltrix.Ui;

namespace Veltrix.Accounts;

/// <summary>Shows one of the five login screens at a time, with the tabs and a back button.</summary>
public class UILoginRegisterCommon : UI
{
    public LocaleString _ExitGameText = new("Are you sure you want to leave Tillywick?");
    public UILogin _UILogin;
    public UIRegister _UIRegister;
    public UIChildLogin _UIChildLogin;
    public UIAddChild _UIAddChild;
    public UIPasswordRecover _UIPasswordRecover;
    public UIToggleButton _BtnLoginTab;
    public UIToggleButton _BtnRegisterTab;

    private UI? mCurrentEnabledUI;

    public static UILoginRegisterCommon? pInstance { get; private set; }

    /// <summary>Whether a login screen is visible, in which the player can type.</summary>
    public bool pIsInUse => pVisibleInHierarchy || (mCurrentEnabledUI != null && mCurrentEnabledUI.pVisibleInHierarchy);

    public void ShowUI(UI ui, bool showBackButton, bool enableTabs)
    {
        if (mCurrentEnabledUI != null)
        {
            mCurrentEnabledUI.pVisible = false;
        }
        mCurrentEnabledUI = ui;
        ui.pVisible = true;
        ui.pState = WidgetState.INTERACTIVE;
        _BackButton!.pVisible = showBackButton;
        _BtnLoginTab.pVisible = enableTabs;
        _BtnRegisterTab.pVisible = enableTabs;
        if (enableTabs)
        {
            pState = WidgetState.INTERACTIVE;
        }
        if (ui == _UIRegister || ui == _UILogin)
        {
            Mark(_BtnRegisterTab, ui == _UIRegister);
            Mark(_BtnLoginTab, ui == _UILogin);
        }
    }

    /// <summary>Shows the login screen with its tabs and back button, also if everything was hidden.</summary>
    public void ShowLogin()
    {
        pVisible = true;
        ShowUI(_UILogin, showBackButton: true, enableTabs: true);
    }

    /// <summary>Hides all screens while the player is logged in automatically.</summary>
    public void HideAll()
    {
        pVisible = false;
        foreach (UI screen in (ReadOnlySpan<UI>)[_UILogin, _UIRegister, _UIPasswordRecover])
        {
            screen.pVisible = false;
        }
        mCurrentEnabledUI = null;
    }

    public void OnExitGameYes() => Runtime.Current.Quit();

    public void OnExitGameNo() => pState = WidgetState.INTERACTIVE;

    protected override void OnCreated()
    {
        base.OnCreated();
        pInstance = this;
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BtnLoginTab)
        {
            ShowUI(_UILogin, showBackButton: true, enableTabs: true);
            pVisible = false;
        }
        else if (widget == _BtnRegisterTab)
        {
            ShowUI(_UIRegister, showBackButton: true, enableTabs: true);
        }
        else if (widget == _BackButton && LoginPopup.pInstance != null)
        {
            LoginPopup.pInstance.OnLoginDone();
        }
        else if (widget == _BackButton)
        {
            GameUtilities.DisplayGenericDB("PfUIGenericDB", _ExitGameText.GetLocalizedString(), null, Owner, null, nameof(OnExitGameYes), nameof(OnExitGameNo));
        }
    }

    /// <summary>Marks the tab of the visible screen, which can't be pressed.</summary>
    private static void Mark(UIToggleButton tab, bool isShown)
    {
        tab.pChecked = isShown;
        tab.pState = isShown ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
    }
}
