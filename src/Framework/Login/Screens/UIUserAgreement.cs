using Veltrix.Ui;

namespace Veltrix.Accounts;

/// <summary>Asks the player to accept the terms. It can't be closed otherwise, because nobody may play without accepting them.</summary>
public class UIUserAgreement : UIModal
{
    public string _TermsAndConditionsURL = "{Host}/Terms.html";
    public string _PrivacyPolicyURL = "{Host}/Privacy.html";
    public LocaleString _NoBrowserText = new("This page opens in a web browser, and there seems to be none here.");
    public UIToggleButton? _BtnAgreeTerms;
    public UIButton? _OkBtn;
    public UIButton? _BtnAniTermsConditions;
    public UIButton? _BtnPrivacyPolicy;

    /// <summary>Raised when the player has agreed.</summary>
    private event Action? OnUserPolicyAccepted;

    public void AddAction(Action action) => OnUserPolicyAccepted += action;

    protected override void OnStarted()
    {
        base.OnStarted();
        _OkBtn!.pState = WidgetState.DISABLED;
        SetExclusive();
    }

    protected override void OnDestroyed()
    {
        OnUserPolicyAccepted = null;
        base.OnDestroyed();
    }

    protected override void OnCheckedChanged(UIToggleButton toggleButton, bool isChecked)
    {
        base.OnCheckedChanged(toggleButton, isChecked);
        if (toggleButton == _BtnAgreeTerms)
        {
            _OkBtn!.pState = isChecked ? WidgetState.INTERACTIVE : WidgetState.DISABLED;
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _OkBtn)
        {
            OnUserPolicyAccepted?.Invoke();
            pVisible = false;
        }
        else if (widget == _BtnAniTermsConditions)
        {
            VlxDebug.Log("Clicked TermsAndConditions");
            Open(_TermsAndConditionsURL);
        }
        else if (widget == _BtnPrivacyPolicy)
        {
            VlxDebug.Log("Clicked PrivacyPolicy");
            Open(_PrivacyPolicyURL);
        }
    }

    private void Open(string url)
    {
        if (LoginManager.CheckForConnection(ConnectivityError.PARENT_LOGIN) && !Runtime.Current.Device.Open(LaunchSettings.Expand(url)))
        {
            GameUtilities.ShowMessage(_NoBrowserText.GetLocalizedString());
        }
    }
}
