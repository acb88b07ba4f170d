namespace Engine;

/// <summary>
/// Defines the size that an element wants in the layout around it, or excludes it from the layout. Negative values leave the size to
/// the element's content.
/// </summary>
[Requires(typeof(ElementRect))]
public sealed class LayoutItem : Component
{
    private Vector2 leastSize = new(-1f);
    private Vector2 preferredSize = new(-1f);
    private Vector2 flexibility = new(-1f);
    private bool isIgnored;

    /// <summary>The minimum size when space is short. If it is negative and a preferred size is given, that is the minimum, too.</summary>
    [Authored]
    public Vector2 LeastSize
    {
        get => leastSize;
        set => Set(ref leastSize, value);
    }

    [Authored]
    public Vector2 PreferredSize
    {
        get => preferredSize;
        set => Set(ref preferredSize, value);
    }

    /// <summary>The element's share of the space that is left when all elements have their preferred size.</summary>
    [Authored]
    public Vector2 Flexibility
    {
        get => flexibility;
        set => Set(ref flexibility, value);
    }

    /// <summary>Whether the layout leaves the element where it is.</summary>
    [Authored]
    public bool IsIgnored
    {
        get => isIgnored;
        set => Set(ref isIgnored, value);
    }

    private protected override void OnEnabledChanged(bool on) => MarkStale();

    private void Set<T>(ref T field, T value)
    {
        field = value;
        MarkStale();
    }

    private void MarkStale()
    {
        if (Owner is { IsTemplate: false })
        {
            Runtime.Current.Layouts.MarkStale(Transform);
        }
    }
}
