namespace Engine;

/// <summary>Something that an element on a canvas shows. It fills the element's rectangle and can catch the pointer.</summary>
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

    /// <summary>A colour that all of the graphic is multiplied with on top of its own; controls show their state by it.</summary>
    public Color Tint
    {
        get => tint;
        set
        {
            hasNewTint |= tint != value;
            tint = value;
        }
    }

    /// <summary>Whether pointer rays stop here: for what is pressed or dragged, and for what keeps the pointer from things behind it.</summary>
    [Authored]
    public bool CatchesPointer { get; set; }

    /// <summary>How the graphic is laid over what lies beneath.</summary>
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

    /// <summary>The texture of the mesh; none for plain colour.</summary>
    public virtual Texture? MainTexture => null;

    /// <summary>The width that shows all of the content; layouts ask for it.</summary>
    public virtual float PreferredWidth => 0f;

    /// <summary>The height that shows all of the content at the element's present width.</summary>
    public virtual float PreferredHeight => 0f;

    /// <summary>Makes the canvas ask for the mesh anew.</summary>
    public void MarkChanged() => IsMeshStale = true;

    /// <summary>Makes the canvas ask for the mesh anew, and the layouts for the preferred size.</summary>
    protected void MarkResized()
    {
        MarkChanged();
        if (Owner is { IsTemplate: false })
        {
            Runtime.Current.Layouts.MarkStale(Element);
        }
    }

    internal bool IsMeshStale { get; set; } = true;

    /// <summary>Adds the graphic's triangles, in the element's own coordinates.</summary>
    protected internal abstract void BuildMesh(GraphicMesh mesh);

    /// <summary>Whether a point in the element's own coordinates counts as on the graphic; the rectangle was checked before.</summary>
    protected internal virtual bool IsHit(Vector2 localPoint) => true;

    private protected override void OnSwitched(bool on) => Runtime.Current.Canvases.MarkTreeChanged(Transform);
}
