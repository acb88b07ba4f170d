namespace Engine;

/// <summary>
/// All that is drawn with one canvas, in order: its graphics and those of the canvases within it that have no place of
/// their own in the order.
/// </summary>
internal sealed partial class CanvasLayer(Canvas top)
{
    /// <summary>How many graphics a layer can hold before their order meets that of the next layer.</summary>
    private const int LayerStep = 1 << 16;

    private readonly List<Graphic> graphics = [];
    private readonly List<ClipMask> masks = [];
    private bool treeIsStale = true;
    private int order = -1;

    public Canvas Top { get; } = top;

    /// <summary>The camera that draws the layer; none for the overlay.</summary>
    public Camera? Camera { get; set; }

    public ReadOnlySpan<Graphic> Graphics => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(graphics);

    public void MarkTreeChanged() => treeIsStale = true;

    public void MarkLookChanged() => batchIsStale = true;

    /// <summary>Brings the list of graphics up to date.</summary>
    public void Refresh(int newOrder)
    {
        if (!treeIsStale && order == newOrder)
        {
            return;
        }
        treeIsStale = false;
        batchIsStale = true;
        order = newOrder;
        graphics.Clear();
        masks.Clear();
        Collect(Top.Transform, Top, null, null);
    }

    private void Collect(Transform at, Canvas canvas, ClipMask? mask, GroupAlpha? group)
    {
        SceneObject owner = at.Owner;
        if (!owner.ActiveInHierarchy)
        {
            return;
        }
        ClipMask? innerMask = mask;
        bool hasGraphic = false;
        bool isCanvas = false;
        IReadOnlyList<Component> components = owner.Components;
        for (int i = 0; i < components.Count; i++)
        {
            switch (components[i])
            {
                case Graphic:
                    hasGraphic = true;
                    break;
                case Canvas own when !own.IsDestroyed:
                    if (!own.Enabled || (!ReferenceEquals(own, Top) && own.IsLayer))
                    {
                        return;
                    }
                    canvas = own;
                    canvas.DrawnIn = this;
                    canvas.FirstGraphic = graphics.Count;
                    isCanvas = true;
                    break;
                case GroupAlpha { IsActiveAndEnabled: true } own:
                    own.Outer = group;
                    group = own;
                    break;
                case ClipMask { IsActiveAndEnabled: true } own:
                    own.Outer = mask;
                    innerMask = own;
                    masks.Add(own);
                    break;
            }
        }
        if (hasGraphic)
        {
            AddGraphics(components, canvas, mask, group);
        }
        for (int i = 0; i < at.ChildCount; i++)
        {
            Collect(at.ChildAt(i), canvas, innerMask, group);
        }
        if (isCanvas)
        {
            canvas.EndOfGraphics = graphics.Count;
        }
    }

    private void AddGraphics(IReadOnlyList<Component> components, Canvas canvas, ClipMask? mask, GroupAlpha? group)
    {
        for (int i = 0; i < components.Count; i++)
        {
            if (components[i] is Graphic { IsActiveAndEnabled: true } graphic)
            {
                graphic.Canvas = canvas;
                graphic.Mask = mask;
                graphic.Group = group;
                graphic.DrawOrder = (order * LayerStep) + graphics.Count;
                graphics.Add(graphic);
            }
        }
    }
}
