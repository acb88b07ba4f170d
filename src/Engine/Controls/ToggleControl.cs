namespace Engine;

/// <summary>A switch that a click turns on and off; in a group at most one is on.</summary>
public class ToggleControl : Selectable, IClickHandler
{
    private bool isOn;
    private Graphic? checkmark;
    private ToggleGroup? group;

    [Authored]
    public bool IsOn
    {
        get => isOn;
        set => Set(value, isTold: true);
    }

    /// <summary>Shown only while the toggle is on.</summary>
    [Authored]
    public Graphic? Checkmark
    {
        get => checkmark;
        set
        {
            checkmark = value;
            ShowCheckmark();
        }
    }

    [Authored]
    public ToggleGroup? Group
    {
        get => group;
        set
        {
            LeaveGroup();
            group = value;
            JoinGroup();
        }
    }

    /// <summary>Tells whether the toggle is on now.</summary>
    [Authored]
    public BoundEvent<bool> Changed { get; } = new();

    /// <summary>Turns the toggle on or off without telling anyone.</summary>
    public void SetQuietly(bool on) => Set(on, isTold: false);

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (IsUsable && pointer.Button == 0)
        {
            IsOn = !IsOn;
        }
    }

    private protected override void OnSwitched(bool on)
    {
        base.OnSwitched(on);
        if (on)
        {
            ShowCheckmark();
            JoinGroup();
        }
        else
        {
            LeaveGroup();
        }
    }

    /// <summary>Turns the toggle off, also where its group wants one to be on.</summary>
    internal void TurnOff(bool isTold) => Take(false, isTold);

    private void Set(bool on, bool isTold)
    {
        bool isLastOfGroup = !on && group != null && !group.AllowsNone && group.Chosen == this;
        if (isOn != on && !isLastOfGroup)
        {
            Take(on, isTold);
        }
    }

    private void Take(bool on, bool isTold)
    {
        isOn = on;
        ShowCheckmark();
        if (on && group != null && IsActiveAndEnabled)
        {
            group.TurnOthersOff(this, isTold);
        }
        if (isTold && !Owner.IsTemplate)
        {
            Changed.Raise(on);
        }
    }

    private void JoinGroup()
    {
        if (group != null && IsActiveAndEnabled)
        {
            group.Join(this);
        }
    }

    private void LeaveGroup()
    {
        if (group != null)
        {
            group.Leave(this);
        }
    }

    private void ShowCheckmark()
    {
        if (checkmark != null && !Owner.IsTemplate)
        {
            checkmark.Enabled = isOn;
        }
    }
}
