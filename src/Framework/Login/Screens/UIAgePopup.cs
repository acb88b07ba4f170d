using Veltrix.Ui;

namespace Veltrix.Accounts;

/// <summary>Asks once on each device whether the player is over 17.</summary>
public class UIAgePopup : UI
{
    public UIToggleButton? _BtnToggleOver17;
    public UIToggleButton? _BtnToggleUnder17;
    public UIButton? _BtnOk;

    /// <summary>The message that is sent when the player has answered, and the object that receives it.</summary>
    public string _MessageObjectName = "";

    public SceneObject? _MessageObject;

    protected override void OnStarted()
    {
        base.OnStarted();
        _BtnOk!.pState = WidgetState.DISABLED;
        SetExclusive();
    }

    protected override void OnCheckedChanged(UIToggleButton toggleButton, bool isChecked)
    {
        base.OnCheckedChanged(toggleButton, isChecked);
        if (isChecked)
        {
            _BtnOk!.pState = WidgetState.INTERACTIVE;
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget != _BtnOk)
        {
            return;
        }
        Runtime.Current.Store.SetInt(LoginManager.GUEST_AGE_CHECK, 1);
        Runtime.Current.Store.SetInt(LoginManager.GUEST_AGE_OVER_17, _BtnToggleOver17!.pChecked ? 1 : 0);
        if (_MessageObject != null)
        {
            _MessageObject.Send(_MessageObjectName);
        }
        pVisible = false;
        Destroy(Owner);
    }
}
