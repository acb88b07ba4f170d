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

    /// <summary>Whether it is solid: nearer parts hide farther ones, whatever the order.</summary>
    internal virtual bool IsSolid => false;

    /// <summary>Adds the triangles, in the world. A world unit covers so many of the window's pixels.</summary>
    internal abstract void Draw(DrawPass pass, float pixelsPerUnit);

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

    private protected static Bounds BoundsOf(Rect local, in Matrix4x4 toWorld)
    {
        Vector3 min = new(float.PositiveInfinity);
        Vector3 max = new(float.NegativeInfinity);
        for (int i = 0; i < 4; i++)
        {
            var corner = Vector3.Transform(new Vector3((i & 1) == 0 ? local.X : local.Right, (i & 2) == 0 ? local.Y : local.Top, 0f), toWorld);
            min = Vector3.Min(min, corner);
            max = Vector3.Max(max, corner);
        }
        return new Bounds(min, max);
    }
}
