using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>Bar below a creature that is being created, with its name and the buttons.</summary>
public class UIWumbleCreationActionBar : UI
{
    public UIButton _NextButton;

    /// <summary>Opens the login, for players who already have an account.</summary>
    public UIButton _RecoverAccountButton;

    public UIEditBox _NameEditBox;

    private bool mCanRecover;

    public void Init(bool isFirstTime)
    {
        mCanRecover = isFirstTime && LoginManager.pLoginAsGuest;
        EnableBack(false);
        UpdateNextButton();
    }

    public void EnableBack(bool enable)
    {
        SetVisible(_BackButton, enable);
        bool canRecover = mCanRecover && !enable;
        _RecoverAccountButton.pVisible = canRecover;
        _RecoverAccountButton.pCanReceiveInput = canRecover;
    }

    /// <summary>Shows or hides the name field. While it is shown, the player can only continue with a valid name.</summary>
    public void ShowNameField(bool isAsked)
    {
        _NameEditBox.Owner.IsActive = isAsked;
        UpdateNextButton();
    }

    protected override void OnEndEdit(UIEditBox editBox, string text)
    {
        base.OnEndEdit(editBox, text);
        UpdateNextButton();
    }

    protected override void OnValueChanged(UIEditBox editBox, string text)
    {
        base.OnValueChanged(editBox, text);
        UpdateNextButton();
    }

    private void UpdateNextButton()
    {
        bool isNamed = !_NameEditBox.Owner.IsActive || (_NameEditBox.pText.Length > 0 && _NameEditBox.IsValidText);
        _NextButton.pState = isNamed ? WidgetState.INTERACTIVE : WidgetState.DISABLED;
    }
}
