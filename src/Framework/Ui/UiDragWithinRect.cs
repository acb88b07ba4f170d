namespace Veltrix.Ui;

/// <summary>Lets an element be dragged within another one, or an element larger than its window so that it always fills it.</summary>
public class UiDragWithinRect : Component, IDragHandler
{
    public ElementRect? _ContainingRect;

    /// <summary>The container has to stay within the element, not the other way round.</summary>
    public bool _InvertContain;

    public float _DragSpeed = 0.5f;
    public Vector2 _Padding;

    private ElementRect? mRect;

    public event Action<PointerEvent>? DragEvent;

    /// <summary>The element's corners at the last drag: lower left, upper left, upper right, lower right.</summary>
    public Vector3[] pRectCorners { get; } = new Vector3[4];

    public Vector3[] pContainingRectCorners { get; } = new Vector3[4];

    public void OnDrag(PointerEvent pointer)
    {
        if (mRect == null || _ContainingRect == null)
        {
            return;
        }
        UpdateWorldCorners();
        Vector2 way = pointer.Delta * _DragSpeed;
        var allowed = new Vector2(IsAllowed(0, way.X) ? way.X : 0f, IsAllowed(1, way.Y) ? way.Y : 0f);
        mRect.AnchoredPosition += allowed;
        DragEvent?.Invoke(pointer);
    }

    public void UpdateWorldCorners()
    {
        mRect!.GetWorldCorners(pRectCorners);
        _ContainingRect!.GetWorldCorners(pContainingRectCorners);
    }

    public float GetContainedEdgeWorldPosition(RectTransformExtensions.Edge edge) => edge switch
    {
        RectTransformExtensions.Edge.BOTTOM => pContainingRectCorners[0].Y + _Padding.Y,
        RectTransformExtensions.Edge.TOP => pContainingRectCorners[2].Y - _Padding.Y,
        RectTransformExtensions.Edge.LEFT => pContainingRectCorners[0].X + _Padding.X,
        RectTransformExtensions.Edge.RIGHT => pContainingRectCorners[2].X - _Padding.X,
        _ => 0f,
    };

    /// <summary>Whether an edge lies on the side of the container's edge where it has to be.</summary>
    public bool IsEdgeContained(RectTransformExtensions.Edge edge)
    {
        bool isUpper = edge is RectTransformExtensions.Edge.TOP or RectTransformExtensions.Edge.RIGHT;
        int axis = edge is RectTransformExtensions.Edge.LEFT or RectTransformExtensions.Edge.RIGHT ? 0 : 1;
        int corner = isUpper ? 2 : 0;
        float beyond = pRectCorners[corner][axis] - pContainingRectCorners[corner][axis];
        float inwards = isUpper ? -beyond : beyond;
        return _InvertContain ? inwards <= _Padding.X : inwards >= -_Padding.X;
    }

    protected override void OnStarted() => mRect = Transform as ElementRect;

    private bool IsAllowed(int axis, float way)
    {
        if (way == 0f)
        {
            return false;
        }
        // A small element stops with the edge that leads, a large one with the edge that follows.
        bool isUpper = way > 0f != _InvertContain;
        int corner = isUpper ? 2 : 0;
        float moved = pRectCorners[corner][axis] + way + (isUpper ? _Padding[axis] : -_Padding[axis]);
        return way < 0f ? moved > pContainingRectCorners[corner][axis] : moved < pContainingRectCorners[corner][axis];
    }
}
