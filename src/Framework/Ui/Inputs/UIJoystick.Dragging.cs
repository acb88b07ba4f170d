/*
 * Lets a finger or the mouse grab the joystick and turns its movement into _Position. Each late
 * frame, OnLateFrame finds the pointer that holds the stick and releases the joystick if there is
 * none. Otherwise StartDragging sets the starting point once, and later frames pass the pointer's
 * movement to OnDragStick. mTouchID ties the joystick to one pointer until ResetJoystick clears
 * it.
 */
using Veltrix.Ui;

namespace Veltrix.Inputs;

public partial class UIJoystick
{
    /// <summary>Whether the player can grab the joystick at this screen position.</summary>
    public bool IsInRegion(Vector2 point)
    {
        if (pPos != JoystickPosition.FREE)
        {
            ElementRect baseRect = _Dpad._Background == null ? (ElementRect)_Dpad.Transform : (ElementRect)_Dpad._Background.Transform;
            return baseRect.LocalRect.Contains(ScreenCoordinates.ToLocal(baseRect, point));
        }
        Vector2 screen = Runtime.Current.Screen.Size;
        // Turns the point into fractions of the screen and flips Y, because _TapRegion is measured
        // from the top. On a 1000 by 500 screen, (200, 100) becomes (0.2, 0.8), which is inside
        // the default region.
        return _TapRegion.Contains(new Vector2(point.X / screen.X, 1f - (point.Y / screen.Y)));
    }

    /// <summary>Returns the position of the finger or mouse that holds the joystick, or false if there is none. A finger within the region grabs it.</summary>
    public bool GetMousePosition(out Vector2 point)
    {
        Vector3 mouse = VlxInput.mousePosition;
        point = new Vector2(mouse.X, mouse.Y);
        if (VlxInput.IsTouchInput())
        {
            foreach (Finger finger in VlxInput.touches)
            {
                // The finger that already holds the joystick may leave the region; a new one is
                // taken only while nothing holds it.
                if (!finger.HasEnded && (finger.Id == mTouchID || (mTouchID == NO_FINGER && IsInRegion(finger.Position))))
                {
                    mTouchID = finger.Id;
                    point = finger.Position;
                    return true;
                }
            }
            return false;
        }
        bool isHeld = VlxInput.GetMouseButton(0);
        if (isHeld && mTouchID == NO_FINGER && IsInRegion(point))
        {
            mTouchID = MOUSE;
        }
        return isHeld && mTouchID == MOUSE;
    }

    /// <summary>Moves the stick by a distance in its parent's coordinates.</summary>
    public void OnDragStick(UIWidget item, Vector2 delta)
    {
        if (!pVisible || (item != _Stick && (pPos != JoystickPosition.FREE || item != _Dummy)))
        {
            return;
        }
        // Adds up the unlimited movement, so the stick follows the finger back correctly after it
        // went beyond _ViewRadius.
        mInputPosition += delta;
        Vector2 offset = mInputPosition - mStickDefaultPosition;
        if (offset.Length() >= _MaxTouchRange)
        {
            Release();
            return;
        }
        // Each axis is limited on its own. With the default radius of 80, an offset of 40 gives
        // 0.5, and the gain of 1.75 lowers that to about 0.3.
        Vector2 pull = Vector2.Clamp(offset / _TouchRadius, -Vector2.One, Vector2.One);
        _Position = pull.LengthSquared() < _DeadZone * _DeadZone
            ? Vector2.Zero
            : new Vector2(ApplyGain(pull.X, _XLimit), ApplyGain(pull.Y, _YLimit));
        MoveStick(mStickDefaultPosition + (offset.Length() > _ViewRadius ? Vector2.Normalize(offset) * _ViewRadius : offset));
    }

    protected override void OnLateFrame()
    {
        if (!pVisible)
        {
            return;
        }
        bool isFree = pPos == JoystickPosition.FREE;
        // A second finger releases a free joystick. Its region matters only until the drag starts,
        // and leaving it earlier restarts the hold time. GetMousePosition also does the grabbing,
        // so it must run before the drag code.
        if ((isFree && VlxInput.touchCount > 1) || !GetMousePosition(out Vector2 pointer) || (isFree && !mIsDraging && !IsInRegion(pointer)))
        {
            Release();
            return;
        }
        pIsPressed = true;
        mElapsedTime += Runtime.Current.Time.Delta;
        if (mIsDraging)
        {
            // The previous position is updated only after a large enough move, so slow movements
            // add up instead of being lost.
            if (Vector2.DistanceSquared(pointer, mPrevMousePosition) > 0.0001f)
            {
                Vector2 delta = ScreenToParent(_Stick, pointer) - ScreenToParent(_Stick, mPrevMousePosition);
                mPrevMousePosition = pointer;
                OnDragStick(_Stick, delta);
            }
        }
        else if (!isFree || mElapsedTime >= _HoldTime)
        {
            StartDragging(pointer, isFree);
        }
    }

    /// <summary>
    /// The power is taken of the absolute value, since a negative base with a fractional exponent
    /// gives NaN; the sign is put back afterwards.
    /// </summary>
    private float ApplyGain(float pull, float limit) => MathF.CopySign(MathF.Min(MathF.Pow(MathF.Abs(pull), _Gain), limit), pull);

    /// <summary>Converts a screen position to the coordinates of a widget's parent.</summary>
    private static Vector2 ScreenToParent(UIWidget widget, Vector2 point) => ScreenCoordinates.ToLocal((ElementRect)widget.Transform.Parent!, point);

    private void StartDragging(Vector2 pointer, bool isFree)
    {
        ShowJoystick(true);
        if (isFree)
        {
            // The base moves first, so the stick's position is still right if its parent moves
            // with the base.
            _Dpad.Transform.LocalPosition = new Vector3(ScreenToParent(_Dpad, pointer), _Dpad.Transform.LocalPosition.Z);
            mStickDefaultPosition = ScreenToParent(_Stick, pointer);
            MoveStick(mStickDefaultPosition);
        }
        // Starts at the rest position rather than at the pointer, so a fixed stick does not jump
        // when it is grabbed off centre.
        mInputPosition = mStickDefaultPosition;
        mPrevMousePosition = pointer;
        mIsDraging = true;
    }
}
