namespace Brindlemoor.Battles;

/// <summary>Shows the letter board in its band of the screen, whole or closer, and never more than the board.</summary>
public partial class GridCamera : VlxBehaviour
{
    private const float ZOOM_ACCURACY = 0.5f;
    private const float GRID_VIEWPORT_POS_Y_MIN = 0.2f;
    private const float GRID_VIEWPORT_POS_Y_MAX = 0.58f;

    /// <summary>The width as a percentage of the height from which on a screen has limits of its own: that of a tablet.</summary>
    private const float TABLET = 75f;

    /// <summary>How much larger the board is seen from close by.</summary>
    public float _ZoomMultiplier = 1.5f;
    public float _ZoomTime = 0.3f;

    /// <summary>World units for each unit of a drag.</summary>
    public float _DragSpeed = 1f;
    public float _DoubleTapInterval = 0.35f;
    public Padding _Padding = new();

    /// <summary>On a tablet: how high and how low the camera may stand while zoomed in, and how far from its usual height while not.</summary>
    public float _MaxZoomOutScroll = 1350f;
    public float _MinZoomOutScroll = 821f;
    public float _MaxZoomInScroll = 50f;
    public float _MinZoomInScroll = -143f;

    /// <summary>Frames the band while the board reaches beyond it.</summary>
    public SceneObject? _Edges;

    private Move? mMove;
    private float mDoubleTapTimer;

    /// <summary>A way of the camera from one place and size to another.</summary>
    private sealed record Move(Vector3 From, Vector3 To, float FromSize, float ToSize, Action? Ended)
    {
        public float Seconds { get; set; }
    }

    public Camera pCamera { get; set; } = null!;

    /// <summary>Whether the board is seen from close by, or about to be.</summary>
    public bool pZoomedIn { get; private set; }

    /// <summary>Goes closer to a point of the board, which then lies in the middle of the band; none keeps the present place.</summary>
    public void Focus(Vector3? focalPoint)
    {
        if (mIsInitialized)
        {
            pZoomedIn = true;
            Vector3 offset = new(mViewOffset * (mZoomedInSize / mZoomedOutSize), 0f);
            Begin(focalPoint is { } point ? point + offset : Transform.Position, mZoomedInSize, null);
        }
    }

    /// <summary>Moves the close view along until there is some room around a point of the board.</summary>
    public void Follow(Vector3 point, float room)
    {
        Vector2 offset = mViewOffset * (mZoomedInSize / mZoomedOutSize);
        Vector3 goal = mMove?.To ?? Transform.Position;
        Vector2 middle = new Vector2(goal.X, goal.Y) - offset;
        var half = new Vector2(pCamera.Aspect, GRID_VIEWPORT_POS_Y_MAX - GRID_VIEWPORT_POS_Y_MIN) * mZoomedInSize;
        Vector2 reach = Vector2.Max(half - new Vector2(room), Vector2.Zero);
        var place = new Vector2(point.X, point.Y);
        Vector2 wanted = Vector2.Clamp(middle, place - reach, place + reach);
        if (wanted != middle)
        {
            Begin(new Vector3(wanted + offset, 0f), mZoomedInSize, null);
        }
    }

    /// <summary>Shows the whole board again and then calls back; at once where it is to be seen already.</summary>
    public void Reset(Action? callback)
    {
        if (!mIsInitialized)
        {
            return;
        }
        if (pZoomedIn)
        {
            pZoomedIn = false;
            Begin(mDefaultPosition, mZoomedOutSize, callback);
            return;
        }
        if (mMove is null)
        {
            Begin(mDefaultPosition, mZoomedOutSize, null);
        }
        callback?.Invoke();
    }

    /// <summary>The view follows the finger.</summary>
    public void OnDrag(PointerEvent eventData)
    {
        var way = new Vector3(eventData.Delta * -_DragSpeed, 0f);
        Vector3 place = Transform.Position;
        Transform.Position = mIsTablet && !pZoomedIn
            ? place with { Y = Math.Clamp(place.Y + way.Y, mDefaultPosition.Y + _MinZoomInScroll, mDefaultPosition.Y + _MaxZoomInScroll) }
            : place + way;
    }

    /// <summary>Two taps go closer to their place, or back.</summary>
    public void OnPointerClick(PointerEvent eventData)
    {
        if (mDoubleTapTimer <= 0f)
        {
            mDoubleTapTimer = _DoubleTapInterval;
            return;
        }
        mDoubleTapTimer = 0f;
        if (pZoomedIn)
        {
            Reset(null);
        }
        else
        {
            Focus(pCamera.ScreenToWorld(new Vector3(eventData.Position, 0f)));
        }
    }

    protected override void OnCreated()
    {
        pCamera = GetBelow<Camera>()!;
        if (pCamera == null)
        {
            VlxDebug.LogError("Missing Camera component.");
        }
    }

    protected override void OnFrame()
    {
        mDoubleTapTimer = Math.Max(mDoubleTapTimer - Runtime.Current.Time.Delta, 0f);
        if (mMove is { } move)
        {
            move.Seconds += Runtime.Current.Time.Delta;
            float share = _ZoomTime > 0f ? Math.Min(move.Seconds / _ZoomTime, 1f) : 1f;
            Transform.Position = Vector3.Lerp(move.From, move.To, share);
            pCamera.OrthographicSize = float.Lerp(move.FromSize, move.ToSize, share);
            if (_Edges != null)
            {
                _Edges.IsActive = pCamera.OrthographicSize < mZoomedOutSize;
            }
            if (share >= 1f)
            {
                mMove = null;
                move.Ended?.Invoke();
            }
        }
    }

    protected override void OnLateFrame()
    {
        if (mIsInitialized && !(mIsTablet && !pZoomedIn))
        {
            Confine();
        }
    }

    /// <summary>Who waited for a way that is given up doesn't wait on.</summary>
    private void Begin(Vector3 place, float size, Action? callback)
    {
        Action? waiting = mMove?.Ended;
        float height = mIsTablet && pZoomedIn ? Math.Clamp(place.Y, _MinZoomOutScroll, _MaxZoomOutScroll) : place.Y;
        mMove = new Move(Transform.Position, new Vector3(place.X, height, mDefaultPosition.Z), pCamera.OrthographicSize, size, callback);
        waiting?.Invoke();
    }
}

/// <summary>Room left free around something.</summary>
public class Padding
{
    public float _Horizontal;
    public float _Vertical;
}
