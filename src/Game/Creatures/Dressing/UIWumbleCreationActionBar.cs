using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>The bar below a creature that is made: its name, and the way on.</summary>
public class UIWumbleCreationActionBar : UI
{
    public UIButton _NextButton;

    /// <summary>For players who have an account already.</summary>
    public UIButton _RecoverAccountButton;

    public UIEditBox _NameEditBox;

    private bool mCanRecover;

    public void Init(bool isFirstTime)
    {
        mCanRecover = isFirstTime && LoginManager.pLoginAsGuest;
        EnableBack(false);
        ShowWayOn();
    }

    public void EnableBack(bool enable)
    {
        SetVisible(_BackButton, enable);
        bool canRecover = mCanRecover && !enable;
        _RecoverAccountButton.pVisible = canRecover;
        _RecoverAccountButton.pCanReceiveInput = canRecover;
    }

    /// <summary>Without a name there is no way on, but only where it is asked for.</summary>
    public void AskForName(bool isAsked)
    {
        _NameEditBox.Owner.IsActive = isAsked;
        ShowWayOn();
    }

    protected override void OnEndEdit(UIEditBox editBox, string text)
    {
        base.OnEndEdit(editBox, text);
        ShowWayOn();
    }

    protected override void OnValueChanged(UIEditBox editBox, string text)
    {
        base.OnValueChanged(editBox, text);
        ShowWayOn();
    }

    private void ShowWayOn()
    {
        bool isNamed = !_NameEditBox.Owner.IsActive || (_NameEditBox.pText.Length > 0 && _NameEditBox.IsValidText);
        _NextButton.pState = isNamed ? WidgetState.INTERACTIVE : WidgetState.DISABLED;
    }
}
