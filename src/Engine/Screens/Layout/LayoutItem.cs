namespace Engine;

/// <summary>Tells the layout around an element what size it wants, or to leave it alone. What is below zero stays as the content has it.</summary>
[Requires(typeof(ElementRect))]
public sealed class LayoutItem : Component
{
    private Vector2 leastSize = new(-1f);
    private Vector2 preferredSize = new(-1f);
    private Vector2 flexibility = new(-1f);
    private bool isIgnored;

    /// <summary>What remains for the element when room is short; the preferred size, where only that is given.</summary>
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

    /// <summary>The element's share of the room that is left when all have their preferred size.</summary>
    [Authored]
    public Vector2 Flexibility
    {
        get => flexibility;
        set => Set(ref flexibility, value);
    }

    /// <summary>Lets the element stand where it was put.</summary>
    [Authored]
    public bool IsIgnored
    {
        get => isIgnored;
        set => Set(ref isIgnored, value);
    }

    private protected override void OnSwitched(bool on) => MarkStale();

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
