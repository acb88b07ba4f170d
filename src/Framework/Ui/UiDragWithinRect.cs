namespace Veltrix.Ui;

/// <summary>Lets the player drag an element that stays inside another one, or a larger element that always covers the other one.</summary>
public class UiDragWithinRect : Component, IDragHandler
{
    public ElementRect? _ContainingRect;

    /// <summary>Whether the container must stay inside the element, instead of the other way round.</summary>
    public bool _InvertContain;

    public float _DragSpeed = 0.5f;
    public Vector2 _Padding;

    private ElementRect? mRect;

    public event Action<PointerEvent>? DragEvent;

    /// <summary>Corners of the element at the last drag, in world space: lower left, upper left, upper right, lower right.</summary>
    public Vector3[] pRectCorners { get; } = new Vector3[4];

    public Vector3[] pContainingRectCorners { get; } = new Vector3[4];

    public void OnDrag(PointerEvent pointer)
    {
        if (mRect == null || _ContainingRect == null)
        {
            return;
        }
        UpdateWorldCorners();
        Vector2 delta = pointer.Delta * _DragSpeed;
        var allowedDelta = new Vector2(CanMove(0, delta.X) ? delta.X : 0f, CanMove(1, delta.Y) ? delta.Y : 0f);
        mRect.AnchoredPosition += allowedDelta;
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

    /// <summary>Whether an edge of the element is on the correct side of the container's edge.</summary>
    public bool IsEdgeContained(RectTransformExtensions.Edge edge)
    {
        bool isUpper = edge is RectTransformExtensions.Edge.TOP or RectTransformExtensions.Edge.RIGHT;
        int axis = edge is RectTransformExtensions.Edge.LEFT or RectTransformExtensions.Edge.RIGHT ? 0 : 1;
        int corner = isUpper ? 2 : 0;
        float offset = pRectCorners[corner][axis] - pContainingRectCorners[corner][axis];
        float inwardOffset = isUpper ? -offset : offset;
        return _InvertContain ? inwardOffset <= _Padding.X : inwardOffset >= -_Padding.X;
    }

    protected override void OnStarted() => mRect = Transform as ElementRect;

    private bool CanMove(int axis, float delta)
    {
        if (delta == 0f)
        {
            return false;
        }
        // An element inside the container stops when its front edge reaches the border; an element that covers the container, when
        // its rear edge does.
        bool isUpper = delta > 0f != _InvertContain;
        int corner = isUpper ? 2 : 0;
        float newPosition = pRectCorners[corner][axis] + delta + (isUpper ? _Padding[axis] : -_Padding[axis]);
        return delta < 0f ? newPosition > pContainingRectCorners[corner][axis] : newPosition < pContainingRectCorners[corner][axis];
    }
}
