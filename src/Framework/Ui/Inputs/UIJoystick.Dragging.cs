using Veltrix.Ui;

namespace Veltrix.Inputs;

public partial class UIJoystick
{
    /// <summary>Whether a point of the screen lies where a finger takes the joystick.</summary>
    public bool IsInRegion(Vector2 point)
    {
        if (pPos != JoystickPosition.FREE)
        {
            ElementRect taken = _Dpad._Background == null ? (ElementRect)_Dpad.Transform : (ElementRect)_Dpad._Background.Transform;
            return taken.LocalRect.Contains(ScreenPlaces.ToLocal(taken, point));
        }
        Vector2 screen = Runtime.Current.Screen.Size;
        return _TapRegion.Contains(new Vector2(point.X / screen.X, 1f - (point.Y / screen.Y)));
    }

    /// <summary>Where the finger or the mouse is that holds the joystick; one within the region takes it. False when there is none.</summary>
    public bool GetMousePosition(out Vector2 point)
    {
        Vector3 mouse = VlxInput.mousePosition;
        point = new Vector2(mouse.X, mouse.Y);
        if (VlxInput.IsTouchInput())
        {
            foreach (Finger finger in VlxInput.touches)
            {
                if (!finger.IsGone && (finger.Id == mTouchID || (mTouchID == NO_FINGER && IsInRegion(finger.Position))))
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

    /// <summary>Pulls the stick by a way in its parent's coordinates.</summary>
    public void OnDragStick(UIWidget item, Vector2 delta)
    {
        if (!pVisible || (item != _Stick && (pPos != JoystickPosition.FREE || item != _Dummy)))
        {
            return;
        }
        mInputPosition += delta;
        Vector2 way = mInputPosition - mStickDefaultPosition;
        if (way.Length() >= _MaxTouchRange)
        {
            LetGo();
            return;
        }
        Vector2 pull = Vector2.Clamp(way / _TouchRadius, -Vector2.One, Vector2.One);
        _Position = pull.LengthSquared() < _DeadZone * _DeadZone
            ? Vector2.Zero
            : new Vector2(Respond(pull.X, _XLimit), Respond(pull.Y, _YLimit));
        MoveStick(mStickDefaultPosition + (way.Length() > _ViewRadius ? Vector2.Normalize(way) * _ViewRadius : way));
    }

    protected override void OnLateFrame()
    {
        if (!pVisible)
        {
            return;
        }
        bool isFree = pPos == JoystickPosition.FREE;
        if ((isFree && VlxInput.touchCount > 1) || !GetMousePosition(out Vector2 pointer) || (isFree && !mIsDraging && !IsInRegion(pointer)))
        {
            LetGo();
            return;
        }
        pIsPressed = true;
        mElapsedTime += Runtime.Current.Time.Delta;
        if (mIsDraging)
        {
            if (Vector2.DistanceSquared(pointer, mPrevMousePosition) > 0.0001f)
            {
                Vector2 delta = ToPlaceOf(_Stick, pointer) - ToPlaceOf(_Stick, mPrevMousePosition);
                mPrevMousePosition = pointer;
                OnDragStick(_Stick, delta);
            }
        }
        else if (!isFree || mElapsedTime >= _HoldTime)
        {
            StartDragging(pointer, isFree);
        }
    }

    private float Respond(float pull, float limit) => MathF.CopySign(MathF.Min(MathF.Pow(MathF.Abs(pull), _Gain), limit), pull);

    /// <summary>A point of the screen in the coordinates in which a widget is placed.</summary>
    private static Vector2 ToPlaceOf(UIWidget widget, Vector2 point) => ScreenPlaces.ToLocal((ElementRect)widget.Transform.Parent!, point);

    private void StartDragging(Vector2 pointer, bool isFree)
    {
        ShowJoystick(true);
        if (isFree)
        {
            _Dpad.Transform.LocalPosition = new Vector3(ToPlaceOf(_Dpad, pointer), _Dpad.Transform.LocalPosition.Z);
            mStickDefaultPosition = ToPlaceOf(_Stick, pointer);
            MoveStick(mStickDefaultPosition);
        }
        mInputPosition = mStickDefaultPosition;
        mPrevMousePosition = pointer;
        mIsDraging = true;
    }
}
