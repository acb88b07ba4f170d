namespace Engine;

/// <summary>
/// Draws the elements below it. A canvas at the top of its hierarchy covers the whole screen, unless a camera shows it: then it stays
/// at its position in the world. A canvas within another is drawn at its position in the hierarchy, or by its own sorting order if it
/// overrides that. Disabling a canvas hides everything below it.
/// </summary>
[Requires(typeof(ElementRect))]
public sealed partial class Canvas : Component
{
    private int sortingOrder;
    private bool overridesSorting;
    private Camera? camera;

    /// <summary>Canvases with higher orders are drawn later and get the pointer first.</summary>
    [Authored]
    public int SortingOrder
    {
        get => sortingOrder;
        set
        {
            sortingOrder = value;
            MarkGraphicsChanged();
        }
    }

    /// <summary>Whether a canvas within another is sorted among all canvases by its own <see cref="SortingOrder"/>.</summary>
    [Authored]
    public bool OverridesSorting
    {
        get => overridesSorting;
        set
        {
            if (overridesSorting != value)
            {
                overridesSorting = value;
                MarkGraphicsChanged();
            }
        }
    }

    /// <summary>
    /// The camera that draws the canvas. If null, it is the camera of the canvas around it or, if there is none, the overlay above
    /// all cameras.
    /// </summary>
    [Authored]
    public Camera? Camera
    {
        get => camera;
        set
        {
            if (!ReferenceEquals(camera, value))
            {
                camera = value;
                MarkGraphicsChanged();
            }
        }
    }

    /// <summary>The canvas around this one; null for a canvas at the top of its hierarchy.</summary>
    public Canvas? Outer => Transform.Parent is { } parent ? parent.GetAbove<Canvas>(includeInactive: true) : null;

    /// <summary>The camera that shows the canvas, its own or that of a canvas around it; null for the overlay.</summary>
    public Camera? EffectiveCamera => camera != null ? camera : Outer?.EffectiveCamera;

    /// <summary>Whether the canvas always has the size of the screen.</summary>
    internal bool CoversScreen { get; set; }

    /// <summary>Whether the canvas is drawn separately, not as a part of the one around it.</summary>
    internal bool IsLayer => overridesSorting || camera != null || Outer is null;

    /// <summary>Everything that is drawn together with this canvas, if it is drawn separately.</summary>
    internal CanvasLayer Layer => layer ??= new CanvasLayer(this);

    private CanvasLayer? layer;

    private protected override void OnEnabledChanged(bool on)
    {
        if (on)
        {
            Runtime.Current.Canvases.Add(this);
            CoversScreen = camera == null && Outer is null;
            if (CoversScreen)
            {
                // Set the size now: elements on the canvas may read it in their first hooks.
                CanvasSet.Cover((ElementRect)Transform);
            }
        }
        else
        {
            Runtime.Current.Canvases.Remove(this);
        }
        MarkGraphicsChanged();
    }

    /// <summary>Called when the graphics that belong to this canvas, or to the one around it, have changed.</summary>
    private void MarkGraphicsChanged()
    {
        if (Owner is { IsTemplate: false } && Runtime.CurrentOrNull is { } game)
        {
            layer?.MarkTreeChanged();
            game.Canvases.MarkTreeChanged(Transform.Parent);
        }
    }
}
