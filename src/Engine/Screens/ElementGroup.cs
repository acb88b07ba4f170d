namespace Engine;

/// <summary>Sets the opacity of everything on its object and below it, and whether it takes input and catches the pointer.</summary>
[Requires(typeof(ElementRect))]
public sealed class ElementGroup : Component
{
    private float alpha = 1f;
    private bool takesInput = true;

    /// <summary>The opacity, from 0 to 1; it is multiplied with that of the groups around this one.</summary>
    [Authored]
    public float Alpha
    {
        get => alpha;
        set
        {
            if (alpha != value)
            {
                alpha = value;
                if (Owner is { IsTemplate: false })
                {
                    Runtime.Current.Canvases.MarkLookChanged(Transform);
                }
            }
        }
    }

    /// <summary>Whether controls of the group can be used; otherwise they look disabled.</summary>
    [Authored]
    public bool TakesInput
    {
        get => takesInput;
        set
        {
            if (takesInput != value)
            {
                takesInput = value;
                if (Owner is { IsTemplate: false })
                {
                    foreach (IGroupMember member in Owner.GetAllBelow<IGroupMember>())
                    {
                        member.OnGroupInputChanged();
                    }
                }
            }
        }
    }

    /// <summary>Whether the group's graphics catch the pointer; otherwise it passes through them.</summary>
    [Authored]
    public bool CatchesPointer { get; set; } = true;

    /// <summary>The opacity, including that of all groups around this one.</summary>
    public float TotalAlpha => Math.Clamp(alpha, 0f, 1f) * (Outer?.TotalAlpha ?? 1f);

    /// <summary>Whether all groups on an object and above it let controls be used.</summary>
    public static bool AllowsInput(Transform transform)
    {
        for (Transform? current = transform; current is not null; current = current.Parent)
        {
            if (current.Owner.Get<ElementGroup>() is { TakesInput: false, IsActiveAndEnabled: true })
            {
                return false;
            }
        }
        return true;
    }

    /// <summary>The group around this one.</summary>
    internal ElementGroup? Outer { get; set; }

    internal bool AllowsPointer => CatchesPointer && (Outer?.AllowsPointer ?? true);

    private protected override void OnEnabledChanged(bool on) => Runtime.Current.Canvases.MarkTreeChanged(Transform);
}

/// <summary>A component that looks different while a group around it takes no input.</summary>
internal interface IGroupMember
{
    void OnGroupInputChanged();
}
