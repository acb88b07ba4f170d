namespace Veltrix.Ui;

/// <summary>A button that can be checked, alone or in a group.</summary>
public class UIToggleButton : UIButton
{
    public bool _Checked;

    /// <summary>Whether the button is in a group. At most one button of a group is checked, and a click does not uncheck it.</summary>
    public bool _Grouped;

    /// <summary>Name of the group; each screen has its own groups.</summary>
    public string _GroupName = "";

    public ImageElement? _Checkmark;
    public UIEffects? _CheckedEffects;
    public UIEffects? _CheckedDisabledEffects;

    private bool mChecked;

    public bool pChecked
    {
        get => mChecked;
        set
        {
            _Checked = value;
            ShowCheckmark();
            if (mChecked == value)
            {
                return;
            }
            mChecked = value;
            SelectEffect();
            if (_Grouped && value && pParentUI != null)
            {
                pParentUI.UncheckOtherToggleButtonsInGroup(_GroupName, this);
            }
            pEventTarget?.TriggerOnCheckedChanged(this, value);
        }
    }

    public override void Initialize(UI? parentUI, UIWidget? parentWidget)
    {
        UI? previousUI = pParentUI;
        base.Initialize(parentUI, parentWidget);
        ShowCheckmark();
        if (!_Grouped)
        {
            return;
        }
        if (previousUI != null)
        {
            previousUI.UnregisterToggleButtonInGroup(_GroupName, this);
        }
        if (parentUI != null)
        {
            parentUI.RegisterToggleButtonInGroup(_GroupName, this);
        }
    }

    public override void OnPointerClick(PointerEvent eventData)
    {
        if (!IsPointerValid(eventData) || IgnoreClick)
        {
            return;
        }
        if (pInteractableInHierarchy && !pIsDragging)
        {
            pChecked = _Grouped || !pChecked;
        }
        base.OnPointerClick(eventData);
    }

    protected override void SetParamsFromPublicVariables()
    {
        base.SetParamsFromPublicVariables();
        pChecked = _Checked;
    }

    protected override void SelectEffect()
    {
        if (mChecked)
        {
            ApplyEffect(pStateInHierarchy == WidgetState.DISABLED ? _CheckedDisabledEffects : _CheckedEffects);
        }
        else
        {
            base.SelectEffect();
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (_Grouped && pParentUI != null)
        {
            pParentUI.UnregisterToggleButtonInGroup(_GroupName, this);
        }
    }

    /// <summary>Also called before the toggle's first frame, because a toggle that is created at the end of a frame is drawn in that frame.</summary>
    private void ShowCheckmark()
    {
        if (_Checkmark != null)
        {
            _Checkmark.Owner.IsActive = _Checked;
        }
    }
}
