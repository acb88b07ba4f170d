namespace Engine;

/// <summary>
/// Draws the elements below it. A canvas at the top of its tree covers the whole screen, one unit a canvas unit, unless a
/// camera shows it: then it lies in the world where it was put. A canvas within another is drawn at its place there, or by
/// its own sorting order where it overrides that. What lies below a disabled canvas is hidden.
/// </summary>
[Requires(typeof(ElementRect))]
public sealed partial class Canvas : Component
{
    private int sortingOrder;
    private bool overridesSorting;
    private Camera? camera;

    /// <summary>Higher orders are drawn later and catch the pointer first.</summary>
    [Authored]
    public int SortingOrder
    {
        get => sortingOrder;
        set
        {
            sortingOrder = value;
            MarkRegrouped();
        }
    }

    /// <summary>Lets a canvas within another take its own place in the order of all canvases.</summary>
    [Authored]
    public bool OverridesSorting
    {
        get => overridesSorting;
        set
        {
            if (overridesSorting != value)
            {
                overridesSorting = value;
                MarkRegrouped();
            }
        }
    }

    /// <summary>The camera that draws the canvas; none for the overlay above all cameras, and for a canvas within another that one's camera.</summary>
    [Authored]
    public Camera? Camera
    {
        get => camera;
        set
        {
            if (!ReferenceEquals(camera, value))
            {
                camera = value;
                MarkRegrouped();
            }
        }
    }

    /// <summary>The canvas that this one lies within; none for one at the top of its tree.</summary>
    public Canvas? Outer => Transform.Parent is { } above ? above.GetAbove<Canvas>(includeInactive: true) : null;

    /// <summary>The camera that shows the canvas, be it its own or that of a canvas around it; none for the overlay.</summary>
    public Camera? ShownBy => camera != null ? camera : Outer?.ShownBy;

    /// <summary>Whether the rectangle follows the screen.</summary>
    internal bool CoversScreen { get; set; }

    /// <summary>Whether the canvas is drawn by itself, and not as a part of the one around it.</summary>
    internal bool IsLayer => overridesSorting || camera != null || Outer is null;

    /// <summary>What is drawn together with the canvas, where it is drawn by itself.</summary>
    internal CanvasLayer Layer => layer ??= new CanvasLayer(this);

    private CanvasLayer? layer;

    private protected override void OnSwitched(bool on)
    {
        if (on)
        {
            Runtime.Current.Canvases.Add(this);
            CoversScreen = camera == null && Outer is null;
            if (CoversScreen)
            {
                // What lies on the canvas may ask for its size in its first hooks.
                CanvasSet.Cover((ElementRect)Transform);
            }
        }
        else
        {
            Runtime.Current.Canvases.Remove(this);
        }
        MarkRegrouped();
    }

    /// <summary>The canvas, or the one around it, consists of other graphics than before.</summary>
    private void MarkRegrouped()
    {
        if (Owner is { IsTemplate: false } && Runtime.CurrentOrNone is { } game)
        {
            layer?.MarkTreeChanged();
            game.Canvases.MarkTreeChanged(Transform.Parent);
        }
    }
}
