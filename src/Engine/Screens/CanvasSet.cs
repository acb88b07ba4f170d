namespace Engine;

/// <summary>All canvases: updates their layout, and draws them in order.</summary>
internal sealed partial class CanvasSet
{
    /// <summary>How far elements of the overlay may be moved or rotated forwards or backwards and stay visible.</summary>
    public const float OverlayDepth = 10000f;

    private readonly List<Canvas> canvases = [];
    private readonly List<CanvasLayer> layers = [];
    private bool isOrderStale = true;

    /// <summary>The groups of graphics that are drawn together, in drawing order.</summary>
    public IReadOnlyList<CanvasLayer> Layers
    {
        get
        {
            UpdateLayers();
            return layers;
        }
    }

    public void Add(Canvas canvas) => canvases.Add(canvas);

    public void Remove(Canvas canvas)
    {
        canvases.Remove(canvas);
        canvas.IsDrawn = false;
    }

    /// <summary>Called when elements below a transform were added, removed or reordered; null means the root.</summary>
    public void MarkTreeChanged(Transform? parent)
    {
        isOrderStale = true;
        FindLayer(parent)?.MarkTreeChanged();
    }

    /// <summary>Called when elements below a transform look different, although none was added, removed or moved.</summary>
    public void MarkLookChanged(Transform parent) => FindLayer(parent)?.MarkLookChanged();

    /// <summary>Updates the drawing order of the canvases and their lists of graphics.</summary>
    public void UpdateLayers()
    {
        if (isOrderStale)
        {
            isOrderStale = false;
            SortLayers();
        }
        for (int i = 0; i < layers.Count; i++)
        {
            layers[i].UpdateGraphics(i);
        }
    }

    private static CanvasLayer? FindLayer(Transform? current)
    {
        for (; current is not null; current = current.Parent)
        {
            if (current.Owner.Get<Canvas>() is { } canvas)
            {
                if (!canvas.Enabled)
                {
                    // The whole canvas is hidden; its graphics are collected again when it is shown.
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

    private void SortLayers()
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
        for (Canvas? current = canvas; current is not null; current = current.Outer)
        {
            if (!current.IsActiveAndEnabled)
            {
                return false;
            }
        }
        return true;
    }

    /// <summary>Inserts a layer at its position in the drawing order, after layers of equal order.</summary>
    private void Insert(CanvasLayer layer)
    {
        layer.Camera = layer.Top.EffectiveCamera;
        int index = layers.Count;
        while (index > 0 && IsAbove(layers[index - 1], layer))
        {
            index--;
        }
        layers.Insert(index, layer);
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
