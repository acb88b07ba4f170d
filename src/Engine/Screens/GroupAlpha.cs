namespace Engine;

/// <summary>Makes all that lies on its object and below it more or less opaque, and lets it take the pointer or not.</summary>
[Requires(typeof(ElementRect))]
public sealed class GroupAlpha : Component
{
    private float alpha = 1f;
    private bool takesInput = true;

    /// <summary>The opacity, 0 to 1; it multiplies with that of groups around.</summary>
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

    /// <summary>Whether pointer rays stop at the group's graphics; otherwise they pass through.</summary>
    [Authored]
    public bool CatchesPointer { get; set; } = true;

    /// <summary>The group's opacity on the screen.</summary>
    public float TotalAlpha => Math.Clamp(alpha, 0f, 1f) * (Outer?.TotalAlpha ?? 1f);

    /// <summary>Whether all groups at and above a place let controls be used.</summary>
    public static bool AllowsInput(Transform place)
    {
        for (Transform? at = place; at is not null; at = at.Parent)
        {
            if (at.Owner.Get<GroupAlpha>() is { TakesInput: false, IsActiveAndEnabled: true })
            {
                return false;
            }
        }
        return true;
    }

    /// <summary>The group around this one.</summary>
    internal GroupAlpha? Outer { get; set; }

    internal bool LetsCatch => CatchesPointer && (Outer?.LetsCatch ?? true);

    private protected override void OnSwitched(bool on) => Runtime.Current.Canvases.MarkTreeChanged(Transform);
}

/// <summary>A component that looks otherwise while a group around it takes no input.</summary>
internal interface IGroupMember
{
    void OnGroupInputChanged();
}
