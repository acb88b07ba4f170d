namespace Brindlemoor.Workbench;

/// <summary>Lets the pointer turn a piece of furniture and move it, also onto other pieces.</summary>
public class RoomPiece : VlxBehaviour, IPressHandler, IClickHandler, IBeginDragHandler, IDragHandler, IEndDragHandler
{
    private const float TURN_DEGREES = 45f;

    /// <summary>Largest distance of a piece from the middle of the room on each axis.</summary>
    private static readonly Vector3 RoomExtents = new(3.5f, 0f, 2.4f);

    private readonly List<RayHit> mHitsBelow = [];
    private Vector3 mStartPosition;

    public Camera pCamera { get; set; } = null!;

    /// <summary>The object on which the piece stands, or null if it stands on the floor.</summary>
    public SceneObject? pGround { get; private set; }

    public event Action<RoomPiece>? OnTaken;

    public event Action<RoomPiece>? OnMoved;

    public void OnPointerDown(PointerEvent pointer) => OnTaken?.Invoke(this);

    public void OnPointerClick(PointerEvent pointer)
    {
        // The end of a drag is a click, too.
        if (!pointer.IsDragging)
        {
            transform.Rotate(new Vector3(0f, TURN_DEGREES, 0f), inWorld: true);
            OnMoved?.Invoke(this);
        }
    }

    public void OnBeginDrag(PointerEvent pointer)
    {
        transform.SetParent(null);
        mStartPosition = transform.Position;
    }

    /// <summary>Moves the piece so that the point at which it was grabbed stays below the pointer, at the same height.</summary>
    public void OnDrag(PointerEvent pointer)
    {
        Vector3 grabPoint = pointer.PressHit.WorldPosition;
        Ray ray = pCamera.ScreenToRay(pointer.Position);
        float distance = (grabPoint.Y - ray.Origin.Y) / ray.Direction.Y;
        if (distance > 0f && float.IsFinite(distance))
        {
            SetDown(mStartPosition + ray.At(distance) - grabPoint);
        }
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        transform.SetParent(pGround == null ? null : pGround.Transform);
        OnMoved?.Invoke(this);
    }

    /// <summary>Places the piece at a position in the room, on top of the highest object there.</summary>
    public void SetDown(Vector3 position)
    {
        position = Vector3.Clamp(position, -RoomExtents, RoomExtents);
        Runtime.Current.Colliders.CastAll(new Ray(position + (Vector3.UnitY * 10f), -Vector3.UnitY), mHitsBelow);
        mHitsBelow.RemoveAll(hit => hit.Collider.Transform.IsSameOrBelow(transform));
        pGround = mHitsBelow.Count == 0 ? null : mHitsBelow[0].Collider.Owner;
        transform.Position = position with { Y = mHitsBelow.Count == 0 ? 0f : mHitsBelow[0].Point.Y };
    }
}
