namespace Veltrix.Inputs;

public partial class TouchManager
{
    private const float MIN_ZOOM = 3f;

    /// <summary>How much the line between two fingers must have turned to count: the squared difference of its directions.</summary>
    private const float MIN_TURN = 0.1f;

    public bool IsTap(Finger touch, TouchInfo info) =>
        touch.TapCount >= 1 && Age(info) < _TapSensitivity && Vector2.DistanceSquared(touch.Position, info.pLastPosition) < _TapDistance;

    private static float Age(TouchInfo info) => Runtime.Current.Time.Now - info.pTime;

    private void OnTouchHeld(Finger touch, TouchInfo info)
    {
        if (touch.Phase == FingerPhase.Stationary)
        {
            if (Age(info) > 2f * _TouchSensitivity && info.pState == TouchInfo.State.NONE && !IsTap(touch, info))
            {
                StartDrag(touch, info);
            }
            return;
        }
        if (Age(info) <= _TouchSensitivity)
        {
            return;
        }
        Vector2 position = ConvertToScreenPoint(touch.Position);
        OnTouchMoveEvent?.Invoke(touch.Id, position);
        if (VlxInput.touchCount == 2 && mTouchInProgress is [{ } first, { } second, ..] && IsTwoFingerGesture(first, second))
        {
            return;
        }
        if (info.pState != TouchInfo.State.DRAGGING)
        {
            StartDrag(touch, info);
            return;
        }
        info.pLastPosition = info.pPosition;
        info.pPosition = touch.Position;
        OnDragEvent?.Invoke(position, ConvertToScreenPoint(info.pLastPosition), touch.Id);
    }

    private static void StartDrag(Finger touch, TouchInfo info)
    {
        info.pState = TouchInfo.State.DRAGGING;
        OnDragStartEvent?.Invoke(ConvertToScreenPoint(touch.Position), touch.Id);
    }

    private void OnTouchEnded(Finger touch, TouchInfo info)
    {
        Vector2 position = ConvertToScreenPoint(touch.Position);
        if (IsTap(touch, info))
        {
            OnTapEvent?.Invoke(touch.Id, position);
        }
        else if (Age(info) < _FlickSensitivity && Vector2.DistanceSquared(touch.Position, info.pLastPosition) > _FlickDistance)
        {
            Vector2 way = touch.Position - info.pPosition;
            OnFlickEvent?.Invoke(touch.Id, position, way, (int)GetDirection(way), (int)way.Length());
        }
        if (info.pState == TouchInfo.State.DRAGGING)
        {
            OnDragEndEvent?.Invoke(position, touch.Id);
        }
    }

    /// <summary>Compares the line between the first two fingers with what it was: another length is a zoom, another direction a turn.</summary>
    private static bool IsTwoFingerGesture(TouchInfo first, TouchInfo second)
    {
        if (VlxInput.GetTouchByFingerID(first.pFingerID) is not { } firstTouch || VlxInput.GetTouchByFingerID(second.pFingerID) is not { } secondTouch)
        {
            return false;
        }
        Vector2 before = second.pPosition - first.pPosition;
        Vector2 now = secondTouch.Position - firstTouch.Position;
        first.pPosition = firstTouch.Position;
        second.pPosition = secondTouch.Position;
        float turn = (Vector2.Normalize(before) - Vector2.Normalize(now)).LengthSquared();
        if (turn > MIN_TURN)
        {
            if (turn >= 1f)
            {
                return false;
            }
            float cross = (before.X * now.Y) - (before.Y * now.X);
            OnRotateEvent?.Invoke(cross < -0.00001f);
            first.pState = second.pState = TouchInfo.State.ROTATE;
            return true;
        }
        float change = before.Length() - now.Length();
        if (MathF.Abs(change) <= MIN_ZOOM)
        {
            return false;
        }
        OnZoomEvent?.Invoke(change > 0f, change);
        first.pState = second.pState = TouchInfo.State.ZOOM;
        return true;
    }

    /// <summary>The direction of a way with y upwards: each covers an eighth of the circle, counted from the east against the clock.</summary>
    private static FlickDir GetDirection(Vector2 way)
    {
        if (way == Vector2.Zero)
        {
            return FlickDir.NONE;
        }
        float angle = MathF.Atan2(way.Y, way.X) * 180f / MathF.PI;
        int eighth = (int)MathF.Ceiling(((angle <= 0f ? angle + 360f : angle) - 22.5f) / 45f);
        return (FlickDir)(((eighth + 6) % 8) + 1);
    }
}
