namespace Engine;

/// <summary>All canvases: lays out what has changed and fills the frame in the order of drawing.</summary>
internal sealed partial class CanvasSet
{
    /// <summary>How far elements of the overlay may come forward or go back, by place or by turning, and still be seen.</summary>
    public const float OverlayDepth = 10000f;

    private readonly List<Canvas> canvases = [];
    private readonly List<CanvasLayer> layers = [];
    private bool orderIsStale = true;

    /// <summary>What is drawn together, in the order of drawing.</summary>
    public IReadOnlyList<CanvasLayer> Layers
    {
        get
        {
            Refresh();
            return layers;
        }
    }

    public void Add(Canvas canvas) => canvases.Add(canvas);

    public void Remove(Canvas canvas)
    {
        canvases.Remove(canvas);
        canvas.IsDrawn = false;
    }

    /// <summary>Elements have come, gone or changed places below a place (none: at the root).</summary>
    public void MarkTreeChanged(Transform? below)
    {
        orderIsStale = true;
        LayerAbove(below)?.MarkTreeChanged();
    }

    /// <summary>What lies below a place looks otherwise, though nothing came, went or moved.</summary>
    public void MarkLookChanged(Transform below) => LayerAbove(below)?.MarkLookChanged();

    /// <summary>Brings the order of the canvases and the lists of their graphics up to date.</summary>
    public void Refresh()
    {
        if (orderIsStale)
        {
            orderIsStale = false;
            Order();
        }
        for (int i = 0; i < layers.Count; i++)
        {
            layers[i].Refresh(i);
        }
    }

    private static CanvasLayer? LayerAbove(Transform? at)
    {
        for (; at is not null; at = at.Parent)
        {
            if (at.Owner.Get<Canvas>() is { } canvas)
            {
                if (!canvas.Enabled)
                {
                    // All of it is hidden, and looked at anew when it is shown.
                    return null;
                }
                if (canvas.IsLayer)
                {
                    return canvas.Layer;
                }
            }
        }
        return null;
    }

    private void Order()
    {
        layers.Clear();
        foreach (Canvas canvas in canvases)
        {
            canvas.IsDrawn = IsShown(canvas);
            canvas.CoversScreen = canvas.Camera == null && canvas.Outer is null;
            if (canvas.IsDrawn && canvas.IsLayer)
            {
                Insert(canvas.Layer);
            }
        }
    }

    private static bool IsShown(Canvas canvas)
    {
        for (Canvas? at = canvas; at is not null; at = at.Outer)
        {
            if (!at.IsActiveAndEnabled)
            {
                return false;
            }
        }
        return true;
    }

    /// <summary>There are few layers, and sorting by insertion keeps the order of equals.</summary>
    private void Insert(CanvasLayer layer)
    {
        layer.Camera = layer.Top.ShownBy;
        int place = layers.Count;
        while (place > 0 && IsAbove(layers[place - 1], layer))
        {
            place--;
        }
        layers.Insert(place, layer);
    }

    private static bool IsAbove(CanvasLayer layer, CanvasLayer other)
    {
        float depth = layer.Camera?.Depth ?? float.PositiveInfinity;
        float otherDepth = other.Camera?.Depth ?? float.PositiveInfinity;
        if (depth != otherDepth)
        {
            return depth > otherDepth;
        }
        return layer.Top.SortingOrder != other.Top.SortingOrder
            ? layer.Top.SortingOrder > other.Top.SortingOrder
            : TreeOrder.IsAfter(layer.Top.Transform, other.Top.Transform);
    }
}
