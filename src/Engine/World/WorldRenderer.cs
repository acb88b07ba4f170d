namespace Engine;

/// <summary>Something that cameras see in the world, outside of canvases. The layer of its object decides which cameras.</summary>
public abstract class WorldRenderer : Component
{
    /// <summary>The colour that all of it is multiplied with.</summary>
    [Authored]
    public virtual Color Color { get; set; } = Color.White;

    /// <summary>Higher layers are drawn later, whatever the order within them.</summary>
    [Authored]
    public int SortingLayer { get; set; }

    /// <summary>Higher orders are drawn later; among equals, what is nearer to the camera.</summary>
    [Authored]
    public int SortingOrder { get; set; }

    /// <summary>The smallest upright box in the world that holds what is drawn.</summary>
    public abstract Bounds Bounds { get; }

    /// <summary>Whether it has solid surfaces: nearer ones hide farther ones, whatever the order.</summary>
    internal virtual bool IsSolid => false;

    /// <summary>Whether it has others, which let through what lies behind them.</summary>
    internal virtual bool IsClear => true;

    /// <summary>Whether a camera may see it. What a parent has shrunk to nothing is not seen.</summary>
    internal virtual bool IsIn(in ViewVolume view) => Bounds is var bounds && bounds.Min != bounds.Max && view.Meets(bounds);

    /// <summary>Adds the solid surfaces.</summary>
    internal virtual void DrawSolids(DrawPass pass)
    {
    }

    /// <summary>Adds the others, in the world. A world unit covers so many of the window's pixels.</summary>
    internal abstract void Draw(DrawPass pass, float pixelsPerUnit);

    /// <summary>Whether a parent has shrunk it to nothing; for what is drawn by places in the world.</summary>
    private protected bool IsShrunk => Transform.WorldScale == Vector3.Zero;

    private protected override void OnSwitched(bool on)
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

    private protected static Bounds BoundsOf(Rect local, in Matrix4x4 toWorld) =>
        new Bounds(new Vector3(local.Min, 0f), new Vector3(local.Max, 0f)).Placed(toWorld);
}
