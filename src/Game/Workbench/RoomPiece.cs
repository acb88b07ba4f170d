namespace Brindlemoor.Workbench;

/// <summary>Lets the pointer turn a thing of a room, and set it down elsewhere, also on other things.</summary>
public class RoomPiece : VlxBehaviour, IPressHandler, IClickHandler, IBeginDragHandler, IDragHandler, IEndDragHandler
{
    private const float TURN = 45f;

    /// <summary>How far from the middle of the room things can stand.</summary>
    private static readonly Vector3 Room = new(3.5f, 0f, 2.4f);

    private readonly List<RayHit> mBelow = [];
    private Vector3 mStart;

    public Camera pCamera { get; set; } = null!;

    /// <summary>What the thing stands on; none on the floor.</summary>
    public SceneObject? pGround { get; private set; }

    public event Action<RoomPiece>? OnTaken;

    public event Action<RoomPiece>? OnMoved;

    public void OnPointerDown(PointerEvent pointer) => OnTaken?.Invoke(this);

    public void OnPointerClick(PointerEvent pointer)
    {
        transform.Rotate(new Vector3(0f, TURN, 0f), inWorld: true);
        OnMoved?.Invoke(this);
    }

    public void OnBeginDrag(PointerEvent pointer)
    {
        transform.SetParent(null);
        mStart = transform.Position;
    }

    /// <summary>The point that was taken moves at its height, below the pointer.</summary>
    public void OnDrag(PointerEvent pointer)
    {
        Vector3 taken = pointer.PressHit.WorldPosition;
        Ray ray = pCamera.ScreenToRay(pointer.Position);
        float distance = (taken.Y - ray.Origin.Y) / ray.Direction.Y;
        if (distance > 0f && float.IsFinite(distance))
        {
            SetDown(mStart + ray.At(distance) - taken);
        }
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        transform.SetParent(pGround == null ? null : pGround.Transform);
        OnMoved?.Invoke(this);
    }

    /// <summary>Stands at a place of the room, on whatever is highest there.</summary>
    public void SetDown(Vector3 place)
    {
        place = Vector3.Clamp(place, -Room, Room);
        Runtime.Current.Colliders.CastAll(new Ray(place + (Vector3.UnitY * 10f), -Vector3.UnitY), mBelow);
        mBelow.RemoveAll(hit => hit.Collider.Transform.IsBelow(transform));
        pGround = mBelow.Count == 0 ? null : mBelow[0].Collider.Owner;
        transform.Position = place with { Y = mBelow.Count == 0 ? 0f : mBelow[0].Point.Y };
    }
}
