namespace Engine;

/// <summary>Base of everything that elements on a canvas show. It fills the element's rectangle and can catch the pointer.</summary>
[Requires(typeof(ElementRect))]
public abstract partial class Graphic : Component
{
    private Color color = Color.White;
    private BlendMode blend;
    private Color tint = Color.White;
    private bool hasNewTint;

    public ElementRect Element => (ElementRect)Transform;

    [Authored]
    public virtual Color Color
    {
        get => color;
        set
        {
            if (color != value)
            {
                color = value;
                MarkChanged();
            }
        }
    }

    /// <summary>A colour that multiplies the whole graphic, in addition to its own colour; controls use it to show their state.</summary>
    public Color Tint
    {
        get => tint;
        set
        {
            hasNewTint |= tint != value;
            tint = value;
        }
    }

    /// <summary>
    /// Whether the graphic catches the pointer. Set this for everything that can be pressed or dragged, and for everything that keeps
    /// the pointer from what is behind it.
    /// </summary>
    [Authored]
    public bool CatchesPointer { get; set; }

    /// <summary>How the graphic is blended with what is behind it.</summary>
    [Authored]
    public BlendMode Blend
    {
        get => blend;
        set
        {
            if (blend != value)
            {
                blend = value;
                MarkChanged();
            }
        }
    }

    /// <summary>The texture of the mesh; null for plain colour.</summary>
    public virtual Texture? MainTexture => null;

    /// <summary>The width that fits the whole content, for layouts.</summary>
    public virtual float PreferredWidth => 0f;

    /// <summary>The height that fits the whole content at the element's current width, for layouts.</summary>
    public virtual float PreferredHeight => 0f;

    /// <summary>Makes the mesh be rebuilt before it is next drawn.</summary>
    public void MarkChanged() => IsMeshStale = true;

    /// <summary>Makes the mesh be rebuilt, and the layouts read the preferred size again.</summary>
    protected void MarkResized()
    {
        MarkChanged();
        if (Owner is { IsTemplate: false })
        {
            Runtime.Current.Layouts.MarkStale(Element);
        }
    }

    internal bool IsMeshStale { get; set; } = true;

    /// <summary>Adds the graphic's triangles in local coordinates.</summary>
    protected internal abstract void BuildMesh(GraphicMesh mesh);

    /// <summary>Whether a point in local coordinates is on the graphic. It is only called for points within the element's rectangle.</summary>
    protected internal virtual bool IsHit(Vector2 localPoint) => true;

    private protected override void OnEnabledChanged(bool on) => Runtime.Current.Canvases.MarkTreeChanged(Transform);
}
