namespace Engine;

/// <summary>A control that the pointer can use and that shows its state. By itself it only shows it.</summary>
public partial class Selectable : Component, IEnterHandler, IExitHandler, IPressHandler, IReleaseHandler, ISelectHandler, IGroupMember
{
    private bool isInteractable = true;
    private bool isHovered;
    private bool isPressed;
    private bool isSelected;

    /// <summary>Whether the control takes input; otherwise it looks disabled.</summary>
    [Authored]
    public bool IsInteractable
    {
        get => isInteractable;
        set
        {
            if (isInteractable != value)
            {
                isInteractable = value;
                ShowState(atOnce: !IsActiveAndEnabled);
            }
        }
    }

    /// <summary>Whether the control takes input now: it and all groups around it allow that.</summary>
    public bool IsUsable => isInteractable && GroupAlpha.AllowsInput(Transform);

    public ControlState State =>
        !IsUsable ? ControlState.Disabled
        : isPressed ? ControlState.Pressed
        : isHovered ? ControlState.Hovered
        : isSelected ? ControlState.Selected
        : ControlState.Normal;

    public virtual void OnPointerEnter(PointerEvent pointer) => Take(ref isHovered, true);

    public virtual void OnPointerExit(PointerEvent pointer) => Take(ref isHovered, false);

    public virtual void OnPointerDown(PointerEvent pointer) => Take(ref isPressed, isPressed || pointer.Button == 0);

    public virtual void OnPointerUp(PointerEvent pointer) => Take(ref isPressed, isPressed && pointer.Button != 0);

    public virtual void OnSelectionChanged(bool selected) => Take(ref isSelected, selected);

    void IGroupMember.OnGroupInputChanged() => ShowState(atOnce: false);

    private protected override void OnSwitched(bool on)
    {
        isHovered = on && Runtime.Current.Pointer.IsOver(Owner);
        isPressed = false;
        isSelected = on && Runtime.Current.Pointer.Selected == Owner;
        ShowState(atOnce: true);
    }

    private void Take(ref bool flag, bool value)
    {
        if (flag != value)
        {
            flag = value;
            ShowState(atOnce: false);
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
