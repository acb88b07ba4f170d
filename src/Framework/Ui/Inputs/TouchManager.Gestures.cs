/*
 * Turns the movement of tracked fingers into tap, flick, drag, zoom and rotate events. While a
 * finger is down, OnTouchHeld waits for the touch to reach a minimum age, then tries a two-finger
 * gesture and falls back to a drag. When it lifts, OnTouchEnded decides between tap and flick and
 * closes a running drag. The steps share each finger's TouchInfo: its start time, its last two
 * positions and its state.
 */
namespace Veltrix.Inputs;

public partial class TouchManager
{
    private const float MIN_ZOOM = 3f;

    /// <summary>How much the line between two fingers must rotate to count, as the squared difference of its unit directions.</summary>
    private const float MIN_ROTATION = 0.1f;

    /// <summary>
    /// The distance is squared, so the default of 20 allows about 4.5 units of movement.
    /// pLastPosition stays where the finger landed until a running drag moves it.
    /// </summary>
    public bool IsTap(Finger touch, TouchInfo info) =>
        touch.TapCount >= 1 && GetAge(info) < _TapSensitivity && Vector2.DistanceSquared(touch.Position, info.pLastPosition) < _TapDistance;

    private static float GetAge(TouchInfo info) => Runtime.Current.Time.Now - info.pTime;

    private void OnTouchHeld(Finger touch, TouchInfo info)
    {
        if (touch.Phase == FingerPhase.Stationary)
        {
            // With the default sensitivity of 0.4, a still finger starts a drag after 0.8 seconds.
            // The state check keeps this from repeating every frame.
            if (GetAge(info) > 2f * _TouchSensitivity && info.pState == TouchInfo.State.NONE && !IsTap(touch, info))
            {
                StartDrag(touch, info);
            }
            return;
        }
        if (GetAge(info) <= _TouchSensitivity)
        {
            return;
        }
        Vector2 position = ConvertToScreenPoint(touch.Position);
        OnTouchMoveEvent?.Invoke(touch.Id, position);
        // The pattern reads slots 0 and 1, so the two fingers must have these ids. A recognised
        // gesture takes the place of this finger's drag.
        if (VlxInput.touchCount == 2 && mTouchInProgress is [{ } first, { } second, ..] && HandleTwoFingerGesture(first, second))
        {
            return;
        }
        // The first counted move only starts the drag and leaves pPosition alone, so the first
        // OnDragEvent spans the whole way since that position was stored.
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
        else if (GetAge(info) < _FlickSensitivity && Vector2.DistanceSquared(touch.Position, info.pLastPosition) > _FlickDistance)
        {
            Vector2 movement = touch.Position - info.pPosition;
            OnFlickEvent?.Invoke(touch.Id, position, movement, (int)GetDirection(movement), (int)movement.Length());
        }
        if (info.pState == TouchInfo.State.DRAGGING)
        {
            OnDragEndEvent?.Invoke(position, touch.Id);
        }
    }

    /// <summary>
    /// Compares the line between the first two fingers with its last state: a change in length is a zoom, a change in direction a
    /// rotation. Returns whether an event was raised.
    /// </summary>
    private static bool HandleTwoFingerGesture(TouchInfo first, TouchInfo second)
    {
        if (VlxInput.GetTouchByFingerID(first.pFingerID) is not { } firstTouch || VlxInput.GetTouchByFingerID(second.pFingerID) is not { } secondTouch)
        {
            return false;
        }
        Vector2 previousLine = second.pPosition - first.pPosition;
        Vector2 currentLine = secondTouch.Position - firstTouch.Position;
        // Stored before the tests, so each call compares with the one before it, and changes too
        // small to count do not add up.
        first.pPosition = firstTouch.Position;
        second.pPosition = secondTouch.Position;
        // For unit vectors this is 2 - 2cos(angle): 0.1 is a turn of about 18 degrees and 1 is 60
        // degrees. Only turns between these raise the event.
        float rotation = (Vector2.Normalize(previousLine) - Vector2.Normalize(currentLine)).LengthSquared();
        if (rotation > MIN_ROTATION)
        {
            if (rotation >= 1f)
            {
                return false;
            }
            // With Y upwards, a negative cross product is a clockwise turn: from (1, 0) to (0.9,
            // -0.4) it is -0.4, so the event gets true.
            float cross = (previousLine.X * currentLine.Y) - (previousLine.Y * currentLine.X);
            OnRotateEvent?.Invoke(cross < -0.00001f);
            first.pState = second.pState = TouchInfo.State.ROTATE;
            return true;
        }
        // Positive when the fingers move together: from 100 to 90 apart gives 10 and true.
        float lengthChange = previousLine.Length() - currentLine.Length();
        if (MathF.Abs(lengthChange) <= MIN_ZOOM)
        {
            return false;
        }
        OnZoomEvent?.Invoke(lengthChange > 0f, lengthChange);
        first.pState = second.pState = TouchInfo.State.ZOOM;
        return true;
    }

    /// <summary>Returns the direction of a movement, with Y upwards. Each direction covers an eighth of the circle.</summary>
    private static FlickDir GetDirection(Vector2 movement)
    {
        if (movement == Vector2.Zero)
        {
            return FlickDir.NONE;
        }
        float angle = MathF.Atan2(movement.Y, movement.X) * 180f / MathF.PI;
        // Subtracting 22.5 centres each eighth on its direction. Straight up is 90 degrees, so 1.5
        // rounds up to 2 and the result is 1; straight right counts as 360, gives 8 and ends as 7.
        // The values rise anticlockwise and must match the order of FlickDir.
        int eighth = (int)MathF.Ceiling(((angle <= 0f ? angle + 360f : angle) - 22.5f) / 45f);
        return (FlickDir)(((eighth + 6) % 8) + 1);
    }
}
