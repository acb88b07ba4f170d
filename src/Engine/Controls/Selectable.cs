namespace Engine;

/// <summary>A control that reacts to the pointer and shows its state. Subclasses add what the control does.</summary>
public partial class Selectable : Component, IEnterHandler, IExitHandler, IPressHandler, IReleaseHandler, ISelectHandler, IGroupMember
{
    private bool isInteractable = true;
    private bool isHovered;
    private bool isPressed;
    private bool isSelected;

    /// <summary>Whether the control accepts input; if not, it looks disabled.</summary>
    [Authored]
    public bool IsInteractable
    {
        get => isInteractable;
        set
        {
            if (isInteractable != value)
            {
                isInteractable = value;
                ShowState(isImmediate: !IsActiveAndEnabled);
            }
        }
    }

    /// <summary>Whether the control accepts input now: it must be interactable, and all groups around it must allow input.</summary>
    public bool IsUsable => isInteractable && ElementGroup.AllowsInput(Transform);

    public ControlState State =>
        !IsUsable ? ControlState.Disabled
        : isPressed ? ControlState.Pressed
        : isHovered ? ControlState.Hovered
        : isSelected ? ControlState.Selected
        : ControlState.Normal;

    public virtual void OnPointerEnter(PointerEvent pointer) => SetFlag(ref isHovered, true);

    public virtual void OnPointerExit(PointerEvent pointer) => SetFlag(ref isHovered, false);

    public virtual void OnPointerDown(PointerEvent pointer) => SetFlag(ref isPressed, isPressed || pointer.Button == 0);

    public virtual void OnPointerUp(PointerEvent pointer) => SetFlag(ref isPressed, isPressed && pointer.Button != 0);

    public virtual void OnSelectionChanged(bool selected) => SetFlag(ref isSelected, selected);

    void IGroupMember.OnGroupInputChanged() => ShowState(isImmediate: false);

    private protected override void OnEnabledChanged(bool on)
    {
        isHovered = on && Runtime.Current.Pointer.IsOver(Owner);
        isPressed = false;
        isSelected = on && Runtime.Current.Pointer.Selected == Owner;
        ShowState(isImmediate: true);
    }

    private void SetFlag(ref bool flag, bool value)
    {
        if (flag != value)
        {
            flag = value;
            ShowState(isImmediate: false);
        }
    }
}

public enum ControlState
{
    Normal,
    Hovered,
    Pressed,
    Selected,
    Disabled,
}
