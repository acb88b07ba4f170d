/*
 * Flattens the object tree below one canvas into a list of graphics in drawing order. Changes only
 * raise stale flags, and the walk waits until CanvasSet calls UpdateGraphics with the layer's
 * index. Collect then descends from the top canvas and writes its findings into the components:
 * graphics get their canvas, mask, group and draw order, and nested masks and groups a link to the
 * one around them. Those links are therefore as fresh as the last walk.
 */
namespace Engine;

/// <summary>Everything that is drawn with one canvas, in order: its graphics, and those of the canvases within it that aren't drawn separately.</summary>
internal sealed partial class CanvasLayer(Canvas top)
{
    /// <summary>Maximum number of graphics in a layer; with more, their drawing order would overlap that of the next layer.</summary>
    private const int MaxGraphicsPerLayer = 1 << 16;

    private readonly List<Graphic> graphics = [];
    private readonly List<ClipMask> masks = [];
    private bool isTreeStale = true;
    private int order = -1;

    public Canvas Top { get; } = top;

    /// <summary>The camera that draws the layer; null for the overlay.</summary>
    public Camera? Camera { get; set; }

    public ReadOnlySpan<Graphic> Graphics => System.Runtime.InteropServices.CollectionsMarshal.AsSpan(graphics);

    public void MarkTreeChanged() => isTreeStale = true;

    public void MarkLookChanged() => isBatchStale = true;

    /// <summary>Updates the list of graphics if the hierarchy or the layer's order has changed.</summary>
    public void UpdateGraphics(int newOrder)
    {
        // The order is part of every graphic's DrawOrder, so a layer that merely moved from index
        // 1 to 2 must be walked again.
        if (!isTreeStale && order == newOrder)
        {
            return;
        }
        isTreeStale = false;
        isBatchStale = true;
        order = newOrder;
        graphics.Clear();
        masks.Clear();
        Collect(Top.Transform, Top, null, null);
    }

    private void Collect(Transform current, Canvas canvas, ClipMask? mask, ElementGroup? group)
    {
        SceneObject owner = current.Owner;
        if (!owner.ActiveInHierarchy)
        {
            return;
        }
        // Kept apart from mask because the object's own graphics still use the outer mask, while
        // its children get this one.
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
                    // A disabled canvas hides its whole subtree, and a nested layer collects its
                    // own graphics. Top is exempt from the second test, or the walk would end at
                    // its first object.
                    if (!own.Enabled || (!ReferenceEquals(own, Top) && own.IsLayer))
                    {
                        return;
                    }
                    canvas = own;
                    canvas.ContainingLayer = this;
                    canvas.FirstGraphicIndex = graphics.Count;
                    isCanvas = true;
                    break;
                case ElementGroup { IsActiveAndEnabled: true } own:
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
        // Waits until all components were seen, so that a canvas or group on the same object
        // applies whatever the component order.
        if (hasGraphic)
        {
            AddGraphics(components, canvas, mask, group);
        }
        for (int i = 0; i < current.ChildCount; i++)
        {
            Collect(current.ChildAt(i), canvas, innerMask, group);
        }
        // The end is exclusive and includes nested canvases: with 5 graphics before this canvas
        // and 3 within it, the range is 5 to 8.
        if (isCanvas)
        {
            canvas.EndGraphicIndex = graphics.Count;
        }
    }

    private void AddGraphics(IReadOnlyList<Component> components, Canvas canvas, ClipMask? mask, ElementGroup? group)
    {
        for (int i = 0; i < components.Count; i++)
        {
            if (components[i] is Graphic { IsActiveAndEnabled: true } graphic)
            {
                graphic.Canvas = canvas;
                graphic.Mask = mask;
                graphic.Group = group;
                // The sixth graphic of layer 2 gets 2 * 65536 + 5 = 131077.
                graphic.DrawOrder = (order * MaxGraphicsPerLayer) + graphics.Count;
                graphics.Add(graphic);
            }
        }
    }
}
