namespace Engine;

/// <summary>
/// A transform with a rectangle, for elements of a canvas. Its corners are anchored to fractions of the parent's rectangle, and a
/// size is added to the distance between the anchors. All lengths are canvas units, y up.
/// </summary>
public sealed class ElementRect : Transform
{
    private Vector2 anchorMin = new(0.5f, 0.5f);
    private Vector2 anchorMax = new(0.5f, 0.5f);
    private Vector2 pivot = new(0.5f, 0.5f);
    private Vector2 anchoredPosition;
    private Vector2 sizeDelta = new(100f, 100f);
    private float z;
    private bool isRectStale = true;
    private Vector2 size;
    // The reference point between the anchors, in the parent's local coordinates.
    private Vector2 anchorPoint;

    /// <summary>Anchor of the lower left corner, as fractions of the parent's rectangle.</summary>
    [Authored]
    public Vector2 AnchorMin
    {
        get => anchorMin;
        set => Set(ref anchorMin, value);
    }

    /// <summary>Anchor of the upper right corner, as fractions of the parent's rectangle.</summary>
    [Authored]
    public Vector2 AnchorMax
    {
        get => anchorMax;
        set => Set(ref anchorMax, value);
    }

    /// <summary>The point that position, rotation and scale refer to, as fractions of this rectangle.</summary>
    [Authored]
    public Vector2 Pivot
    {
        get => pivot;
        set => Set(ref pivot, value);
    }

    /// <summary>Position of the pivot relative to its reference point between the anchors.</summary>
    [Authored]
    public Vector2 AnchoredPosition
    {
        get => anchoredPosition;
        set
        {
            if (anchoredPosition != value)
            {
                // The elements below move along but keep their size, so their rectangles stay valid.
                anchoredPosition = value;
                MarkMoved();
            }
        }
    }

    /// <summary>Size in addition to the distance between the anchors; the whole size if the anchors are equal.</summary>
    [Authored]
    public Vector2 SizeDelta
    {
        get => sizeDelta;
        set => Set(ref sizeDelta, value);
    }

    /// <summary>The distance from the lower left anchor to the lower left corner.</summary>
    public Vector2 OffsetMin
    {
        get => anchoredPosition - (sizeDelta * pivot);
        set
        {
            Vector2 max = OffsetMax;
            SizeDelta = max - value;
            AnchoredPosition = value + (sizeDelta * pivot);
        }
    }

    /// <summary>The distance from the upper right anchor to the upper right corner.</summary>
    public Vector2 OffsetMax
    {
        get => anchoredPosition + (sizeDelta * (Vector2.One - pivot));
        set
        {
            Vector2 min = OffsetMin;
            SizeDelta = value - min;
            AnchoredPosition = min + (sizeDelta * pivot);
        }
    }

    public Vector2 Size
    {
        get
        {
            UpdateRect();
            return size;
        }
        set => SizeDelta = value - (ParentSize * (anchorMax - anchorMin));
    }

    /// <summary>The rectangle in local coordinates, with the pivot at zero.</summary>
    public Rect LocalRect
    {
        get
        {
            UpdateRect();
            return new Rect(-pivot.X * size.X, -pivot.Y * size.Y, size.X, size.Y);
        }
    }

    public override Vector3 LocalPosition
    {
        get
        {
            UpdateRect();
            return new Vector3(anchorPoint + anchoredPosition, z);
        }
        set
        {
            UpdateRect();
            z = value.Z;
            anchoredPosition = new Vector2(value.X, value.Y) - anchorPoint;
            MarkMoved();
        }
    }

    private Vector2 ParentSize => Parent is ElementRect above ? above.Size : Vector2.Zero;

    /// <summary>Writes the corners in world coordinates: lower left, upper left, upper right, lower right.</summary>
    public void GetWorldCorners(Span<Vector3> corners)
    {
        Rect rect = LocalRect;
        Matrix4x4 toWorld = ToWorld;
        corners[0] = Vector3.Transform(new Vector3(rect.X, rect.Y, 0f), toWorld);
        corners[1] = Vector3.Transform(new Vector3(rect.X, rect.Top, 0f), toWorld);
        corners[2] = Vector3.Transform(new Vector3(rect.Right, rect.Top, 0f), toWorld);
        corners[3] = Vector3.Transform(new Vector3(rect.Right, rect.Y, 0f), toWorld);
    }

    /// <summary>The axis-aligned bounds of the element in the world.</summary>
    public Rect WorldRect
    {
        get
        {
            Span<Vector3> corners = stackalloc Vector3[4];
            GetWorldCorners(corners);
            Vector3 min = Vector3.Min(Vector3.Min(corners[0], corners[1]), Vector3.Min(corners[2], corners[3]));
            Vector3 max = Vector3.Max(Vector3.Max(corners[0], corners[1]), Vector3.Max(corners[2], corners[3]));
            return new Rect(min.X, min.Y, max.X - min.X, max.Y - min.Y);
        }
    }

    /// <summary>Makes the element fill its parent's rectangle except for a margin on all sides.</summary>
    public void Stretch(float margin = 0f)
    {
        AnchorMin = Vector2.Zero;
        AnchorMax = Vector2.One;
        OffsetMin = new Vector2(margin);
        OffsetMax = new Vector2(-margin);
    }

    private protected override void MarkParentChanged() => MarkReshaped();

    private void Set(ref Vector2 field, Vector2 value)
    {
        if (field != value)
        {
            field = value;
            MarkReshaped();
        }
    }

    private void MarkReshaped()
    {
        if (isRectStale && IsWorldStale)
        {
            return;
        }
        isRectStale = true;
        MarkReshapedBelow();
    }

    private void UpdateRect()
    {
        if (!isRectStale)
        {
            return;
        }
        Vector2 above = Vector2.Zero;
        Vector2 corner = Vector2.Zero;
        if (Parent is ElementRect parent)
        {
            above = parent.Size;
            corner = -parent.pivot * above;
        }
        size = (above * (anchorMax - anchorMin)) + sizeDelta;
        anchorPoint = corner + (above * (anchorMin + ((anchorMax - anchorMin) * pivot)));
        isRectStale = false;
    }
}
