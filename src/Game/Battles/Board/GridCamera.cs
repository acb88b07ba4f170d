namespace Brindlemoor.Battles;

/// <summary>The camera of the letter board. It shows the board in a horizontal band of the screen, whole or zoomed in, and nothing beyond it.</summary>
public partial class GridCamera : VlxBehaviour
{
    private const float ZOOM_ACCURACY = 0.5f;
    private const float GRID_VIEWPORT_POS_Y_MIN = 0.2f;
    private const float GRID_VIEWPORT_POS_Y_MAX = 0.58f;

    /// <summary>Screen width in percent of the height by which a tablet is recognised. Tablets have their own scroll limits.</summary>
    private const float TABLET_WIDTH_PERCENT = 75f;

    /// <summary>Factor by which the board is enlarged while zoomed in.</summary>
    public float _ZoomMultiplier = 1.5f;
    public float _ZoomTime = 0.3f;

    /// <summary>World units for each unit of a drag.</summary>
    public float _DragSpeed = 1f;
    public float _DoubleTapInterval = 0.35f;
    public Padding _Padding = new();

    /// <summary>
    /// Scroll limits on tablets. Despite their names, the ZoomOut limits apply to the camera's height while zoomed in, and the ZoomIn
    /// limits to its offset from the default height while zoomed out.
    /// </summary>
    public float _MaxZoomOutScroll = 1350f;
    public float _MinZoomOutScroll = 821f;
    public float _MaxZoomInScroll = 50f;
    public float _MinZoomInScroll = -143f;

    private Move? mMove;
    private float mLastTapTime = float.NegativeInfinity;

    /// <summary>A camera movement from one position and zoom to another.</summary>
    private sealed record Move(Vector3 From, Vector3 To, float FromSize, float ToSize, Action? Ended)
    {
        public float Seconds { get; set; }
    }

    public Camera pCamera { get; set; } = null!;

    /// <summary>Whether the camera is zoomed in, or is zooming in.</summary>
    public bool pZoomedIn { get; private set; }

    /// <summary>Zooms in and centres a point of the board; null keeps the current position.</summary>
    public void Focus(Vector3? focalPoint)
    {
        if (mIsInitialized)
        {
            pZoomedIn = true;
            Vector3 offset = new(mViewOffset * (mZoomedInSize / mZoomedOutSize), 0f);
            StartMove(focalPoint is { } point ? point + offset : Transform.Position, mZoomedInSize, null);
        }
    }

    /// <summary>Zooms out to the whole board and then calls back, or at once if it is zoomed out already.</summary>
    public void Reset(Action? callback)
    {
        if (!mIsInitialized)
        {
            return;
        }
        if (pZoomedIn)
        {
            pZoomedIn = false;
            StartMove(mDefaultPosition, mZoomedOutSize, callback);
            return;
        }
        if (mMove is null)
        {
            StartMove(mDefaultPosition, mZoomedOutSize, null);
        }
        callback?.Invoke();
    }

    /// <summary>Moves the view with the finger.</summary>
    public void OnDrag(PointerEvent eventData)
    {
        var movement = new Vector3(eventData.Delta * -_DragSpeed, 0f);
        Vector3 position = Transform.Position;
        Transform.Position = mIsTablet && !pZoomedIn
            ? position with { Y = Math.Clamp(position.Y + movement.Y, mDefaultPosition.Y + _MinZoomInScroll, mDefaultPosition.Y + _MaxZoomInScroll) }
            : position + movement;
    }

    /// <summary>Zooms in on a double tap, or out if zoomed in.</summary>
    public void OnPointerClick(PointerEvent eventData)
    {
        // Unscaled, so that a fast battle doesn't require faster taps.
        float now = Runtime.Current.Time.UnscaledNow;
        if (now - mLastTapTime >= _DoubleTapInterval)
        {
            mLastTapTime = now;
            return;
        }
        mLastTapTime = float.NegativeInfinity;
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
        if (mMove is { } move)
        {
            move.Seconds += Runtime.Current.Time.Delta;
            float fraction = _ZoomTime > 0f ? Math.Min(move.Seconds / _ZoomTime, 1f) : 1f;
            Transform.Position = Vector3.Lerp(move.From, move.To, fraction);
            pCamera.OrthographicSize = float.Lerp(move.FromSize, move.ToSize, fraction);
            // At once, because the board may look for the cell of a dropped letter before this camera's late frame.
            KeepInView();
            if (fraction >= 1f)
            {
                mMove = null;
                move.Ended?.Invoke();
            }
        }
    }

    protected override void OnLateFrame() => KeepInView();

    private void KeepInView()
    {
        if (mIsInitialized && !(mIsTablet && !pZoomedIn))
        {
            ClampPosition();
        }
    }

    /// <summary>Starts a camera movement. The callback of a movement that it replaces is called at once.</summary>
    private void StartMove(Vector3 position, float size, Action? callback)
    {
        Action? replacedCallback = mMove?.Ended;
        float height = mIsTablet && pZoomedIn ? Math.Clamp(position.Y, _MinZoomOutScroll, _MaxZoomOutScroll) : position.Y;
        mMove = new Move(Transform.Position, new Vector3(position.X, height, mDefaultPosition.Z), pCamera.OrthographicSize, size, callback);
        replacedCallback?.Invoke();
    }
}

/// <summary>Margin around the board in world units.</summary>
public class Padding
{
    public float _Horizontal;
    public float _Vertical;
}
