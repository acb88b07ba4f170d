using Veltrix.Inputs;

namespace Veltrix.Scenery;

/// <summary>Lets a finger push an object about in its plane; it coasts when the finger lets go.</summary>
public class ObjectScroller : VlxBehaviour
{
    /// <summary>What is moved; otherwise the own object.</summary>
    public Transform? _Transform;

    public bool _Horizontal;
    public bool _Vertical;

    /// <summary>The object stays between its sides.</summary>
    public Collider? _Boundary;

    public bool _IsInverted;
    public float _Senstivity = 1f;

    /// <summary>How much speed is lost in a second.</summary>
    public float _BrakeForce = 5f;

    public float _MaxDragSpeed = 10f;
    public InputSettings _InputSetting = new();

    private float mHorizontalVelocity;
    private float mVerticalVelocity;
    private bool mAutoScroll;
    private Vector2 mDirection;
    private int mInvertedVal = 1;
    private int mFingerDragFrame = -1;

    /// <summary>Pushes a coasting object by keys and the wheel; for those who want it, each frame.</summary>
    public void ScrollByInput()
    {
        float vertical = VlxInput.GetAxisRaw(_InputSetting._Vertical);
        float horizontal = VlxInput.GetAxisRaw(_InputSetting._Horizontal);
        float wheel = VlxInput.GetAxisRaw(_InputSetting._MouseScrollWheel);
        if (!mAutoScroll || (vertical == 0f && horizontal == 0f && wheel == 0f))
        {
            return;
        }
        float up = vertical * _InputSetting._KeySenstivity;
        float aside = horizontal * _InputSetting._KeySenstivity;
        if (vertical == 0f && _Vertical)
        {
            up = wheel * _InputSetting._ScrollWheelSenstivity;
        }
        else if (horizontal == 0f)
        {
            aside = wheel * _InputSetting._ScrollWheelSenstivity;
        }
        mDirection = new Vector2(Sign(aside), Sign(up));
        mVerticalVelocity = _Vertical ? Math.Abs(up) : 0f;
        mHorizontalVelocity = _Horizontal ? Math.Abs(aside) : 0f;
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
            mHorizontalVelocity = Math.Max(mHorizontalVelocity - (_BrakeForce * delta), 0f);
            mVerticalVelocity = Math.Max(mVerticalVelocity - (_BrakeForce * delta), 0f);
        }
        _Transform.LocalPosition += new Vector3(mHorizontalVelocity * mDirection.X, 0f, mVerticalVelocity * mDirection.Y) * (_Senstivity * delta);
        if (_Boundary != null)
        {
            Bounds sides = _Boundary.Bounds;
            Vector3 place = _Transform.Position;
            _Transform.Position = Vector3.Clamp(place, sides.Min with { Y = place.Y }, sides.Max with { Y = place.Y });
        }
    }

    private static int Sign(float value) => value < 0f ? -1 : 1;

    private bool OnDrag(Vector2 newPosition, Vector2 oldPosition, int fingerID)
    {
        int frame = Runtime.Current.Time.FrameNumber;
        if (mFingerDragFrame == frame || !IsActiveAndEnabled)
        {
            return false;
        }
        mFingerDragFrame = frame;
        mAutoScroll = false;
        Vector2 way = newPosition - oldPosition;
        mDirection = new Vector2(-Sign(way.X), Sign(way.Y)) * mInvertedVal;
        mVerticalVelocity = _Vertical ? Math.Min(Math.Abs(way.Y), _MaxDragSpeed) : 0f;
        mHorizontalVelocity = _Horizontal ? Math.Min(Math.Abs(way.X), _MaxDragSpeed) : 0f;
        return true;
    }

    private void OnFingerUp(int fingerID, Vector2 position) => mAutoScroll |= IsActiveAndEnabled;

    /// <summary>The axes of the device that push the object, and how strongly.</summary>
    public class InputSettings
    {
        public string _MouseScrollWheel = "Mouse ScrollWheel";
        public float _ScrollWheelSenstivity = 100f;
        public string _Horizontal = "Horizontal";
        public string _Vertical = "Vertical";
        public float _KeySenstivity = 20f;
    }
}
