namespace Engine;

/// <summary>Something that an element on a canvas shows. It fills the element's rectangle and can catch the pointer.</summary>
[Requires(typeof(ElementRect))]
public abstract class Graphic : Component
{
    private Color color = Color.White;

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

    /// <summary>Whether pointer rays stop here.</summary>
    [Authored]
    public bool CatchesPointer { get; set; } = true;

    /// <summary>How the graphic is laid over what lies beneath.</summary>
    [Authored]
    public BlendMode Blend { get; set; }

    /// <summary>The texture of the mesh; none for plain colour.</summary>
    public virtual Texture? MainTexture => null;

    /// <summary>Makes the canvas ask for the mesh anew.</summary>
    public void MarkChanged() => IsMeshStale = true;

    internal bool IsMeshStale { get; set; } = true;

    /// <summary>Adds the graphic's triangles, in the element's own coordinates.</summary>
    protected internal abstract void BuildMesh(GraphicMesh mesh);

    /// <summary>Whether a point in the element's own coordinates counts as on the graphic; the rectangle was checked before.</summary>
    protected internal virtual bool IsHit(Vector2 localPoint) => true;

    private protected override void OnSwitched(bool on) => Runtime.Current.Canvases.MarkTreeChanged(Transform);
}
