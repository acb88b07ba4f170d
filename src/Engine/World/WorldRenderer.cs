namespace Engine;

/// <summary>Base of everything that cameras show in the world, outside of canvases. The layer of its object decides which cameras show it.</summary>
public abstract class WorldRenderer : Component
{
    /// <summary>A colour that multiplies everything that is drawn.</summary>
    [Authored]
    public virtual Color Color { get; set; } = Color.White;

    /// <summary>Higher layers are drawn later, whatever the order within them.</summary>
    [Authored]
    public int SortingLayer { get; set; }

    /// <summary>Within a layer, higher orders are drawn later; if they are equal, what is nearer to the camera is drawn later.</summary>
    [Authored]
    public int SortingOrder { get; set; }

    /// <summary>The axis-aligned bounds of what is drawn, in the world.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>Whether there are opaque surfaces, which hide what is behind them whatever the drawing order.</summary>
    internal virtual bool HasOpaqueSurfaces => false;

    /// <summary>Whether there are transparent surfaces.</summary>
    internal virtual bool HasTransparentSurfaces => true;

    /// <summary>Whether a camera may see this. Objects that a parent has scaled to zero are not seen.</summary>
    internal virtual bool IsVisibleIn(in ViewVolume view) => Bounds is var bounds && bounds.Min != bounds.Max && view.Intersects(bounds);

    /// <summary>Adds the opaque surfaces to the pass.</summary>
    internal virtual void DrawOpaque(DrawPass pass)
    {
    }

    /// <summary>Adds the transparent surfaces to the pass. The second argument is the number of window pixels per world unit.</summary>
    internal abstract void DrawTransparent(DrawPass pass, float pixelsPerUnit);

    /// <summary>Whether the object is scaled to zero; for renderers that draw at world positions and don't use the scale.</summary>
    private protected bool IsScaledToZero => Transform.WorldScale == Vector3.Zero;

    private protected override void OnEnabledChanged(bool on)
    {
        if (on)
        {
            Runtime.Current.Renderers.Add(this);
        }
        else
        {
            Runtime.Current.Renderers.Remove(this);
        }
    }

    private protected static Bounds GetBounds(Rect local, in Matrix4x4 toWorld) =>
        new Bounds(new Vector3(local.Min, 0f), new Vector3(local.Max, 0f)).Transform(toWorld);
}
