/*
 * Touch events and ScrollByInput only set a direction and a speed for each axis; OnFrame turns
 * these into movement and then keeps the object inside the boundary. mAutoScroll separates the two
 * phases: a drag clears it, which holds the speed without braking, and lifting a finger sets it,
 * which lets the speed run down and lets keys and wheel take over. The handlers are attached in
 * OnCreated and removed in OnDestroyed.
 */
using Veltrix.Inputs;

namespace Veltrix.Scenery;

/// <summary>Lets the player drag an object in its X-Z plane; it keeps moving and slows down after the finger is lifted.</summary>
public class ObjectScroller : VlxBehaviour
{
    /// <summary>The object that is moved; null for this one.</summary>
    public Transform? _Transform;

    public bool _Horizontal;
    public bool _Vertical;

    /// <summary>Collider whose bounds the object cannot leave.</summary>
    public Collider? _Boundary;

    public bool _IsInverted;
    public float _Senstivity = 1f;

    /// <summary>Speed lost per second after the finger is lifted.</summary>
    public float _BrakeForce = 5f;

    /// <summary>
    /// Limits the speed that a drag can give, before _Senstivity is applied; keys and wheel are not
    /// limited by it.
    /// </summary>
    public float _MaxDragSpeed = 10f;
    public InputSettings _InputSetting = new();

    private float mHorizontalVelocity;
    private float mVerticalVelocity;
    private bool mAutoScroll;
    private Vector2 mDirection;
    /// <summary>
    /// Taken from _IsInverted once in OnCreated, so later changes to that field have no effect on
    /// drags.
    /// </summary>
    private int mInvertedVal = 1;
    private int mFingerDragFrame = -1;

    /// <summary>Scrolls by keys and mouse wheel; must be called each frame. Has no effect during a drag or before the first touch has ended.</summary>
    public void ScrollByInput()
    {
        float vertical = VlxInput.GetAxisRaw(_InputSetting._Vertical);
        float horizontal = VlxInput.GetAxisRaw(_InputSetting._Horizontal);
        float wheel = VlxInput.GetAxisRaw(_InputSetting._MouseScrollWheel);
        if (!mAutoScroll || (vertical == 0f && horizontal == 0f && wheel == 0f))
        {
            return;
        }
        float verticalSpeed = vertical * _InputSetting._KeySenstivity;
        float horizontalSpeed = horizontal * _InputSetting._KeySenstivity;
        // The wheel drives the vertical axis if that is enabled and its keys are idle, otherwise
        // the horizontal one if its keys are idle. A wheel value of 0.1 gives a speed of 10 at the
        // default sensitivity.
        if (vertical == 0f && _Vertical)
        {
            verticalSpeed = wheel * _InputSetting._ScrollWheelSenstivity;
        }
        else if (horizontal == 0f)
        {
            horizontalSpeed = wheel * _InputSetting._ScrollWheelSenstivity;
        }
        mDirection = new Vector2(Sign(horizontalSpeed), Sign(verticalSpeed));
        mVerticalVelocity = _Vertical ? Math.Abs(verticalSpeed) : 0f;
        mHorizontalVelocity = _Horizontal ? Math.Abs(horizontalSpeed) : 0f;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        mInvertedVal = _IsInverted ? -1 : 1;
        if (_Transform == null)
        {
            _Transform = transform;
        }
        TouchManager.OnDragEvent += OnDrag;
        TouchManager.OnFingerUpEvent += OnFingerUp;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // Without this, the events would go on calling a destroyed object.
        TouchManager.OnDragEvent -= OnDrag;
        TouchManager.OnFingerUpEvent -= OnFingerUp;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (_Transform == null)
        {
            return;
        }
        float delta = Runtime.Current.Time.Delta;
        if (mAutoScroll)
        {
            // Stops at 0, so braking cannot reverse the movement. With the default force, a speed
            // of 10 is used up after two seconds.
            mHorizontalVelocity = Math.Max(mHorizontalVelocity - (_BrakeForce * delta), 0f);
            mVerticalVelocity = Math.Max(mVerticalVelocity - (_BrakeForce * delta), 0f);
        }
        _Transform.LocalPosition += new Vector3(mHorizontalVelocity * mDirection.X, 0f, mVerticalVelocity * mDirection.Y) * (_Senstivity * delta);
        if (_Boundary != null)
        {
            Bounds bounds = _Boundary.Bounds;
            Vector3 position = _Transform.Position;
            // Both limits get the object's own Y, so only X and Z are clamped, in world space, and
            // the height stays.
            _Transform.Position = Vector3.Clamp(position, bounds.Min with { Y = position.Y }, bounds.Max with { Y = position.Y });
        }
    }

    private static int Sign(float value) => value < 0f ? -1 : 1;

    private bool OnDrag(Vector2 newPosition, Vector2 oldPosition, int fingerID)
    {
        int frame = Runtime.Current.Time.FrameNumber;
        // Only the first drag event of a frame counts, so a second finger cannot overwrite the
        // movement of the first.
        if (mFingerDragFrame == frame || !IsActiveAndEnabled)
        {
            return false;
        }
        mFingerDragFrame = frame;
        mAutoScroll = false;
        Vector2 movement = newPosition - oldPosition;
        // X runs against the finger and Y with it, unless inverted. A movement of (25, -4) gives
        // the direction (-1, -1) and, with both axes enabled, speeds of 10 and 4.
        mDirection = new Vector2(-Sign(movement.X), Sign(movement.Y)) * mInvertedVal;
        mVerticalVelocity = _Vertical ? Math.Min(Math.Abs(movement.Y), _MaxDragSpeed) : 0f;
        mHorizontalVelocity = _Horizontal ? Math.Min(Math.Abs(movement.X), _MaxDragSpeed) : 0f;
        return true;
    }

    /// <summary>
    /// A lift while the component is inactive does not start auto-scrolling, but does not end it
    /// either.
    /// </summary>
    private void OnFingerUp(int fingerID, Vector2 position) => mAutoScroll |= IsActiveAndEnabled;

    /// <summary>Names and sensitivity of the input axes that scroll the object.</summary>
    public class InputSettings
    {
        public string _MouseScrollWheel = "Mouse ScrollWheel";
        public float _ScrollWheelSenstivity = 100f;
        public string _Horizontal = "Horizontal";
        public string _Vertical = "Vertical";
        public float _KeySenstivity = 20f;
    }
}
