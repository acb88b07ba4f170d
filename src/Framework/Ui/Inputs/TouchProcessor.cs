/*
 * Remembers the last gesture reported by TouchManager's static events and compares it with the
 * gestures the input accepts. Register stores the gesture with an expiry time, Update moves the
 * input's value while it matches, and LateUpdate clears it once the time has passed. Release must
 * be called at the end, because the static events otherwise keep this object alive and registered.
 */
namespace Veltrix.Inputs;

/// <summary>Drives an input by taps and flicks; each counts for a short time.</summary>
public class TouchProcessor : InputProcessor
{
    private const float DELAY_TIME = 0.2f;

    private readonly InputInfo mInfo;
    private float mRegTime;

    public TouchProcessor(InputInfo info)
    {
        mInfo = info;
        TouchManager.Init();
        TouchManager.OnFingerUpEvent += OnFingerUp;
        TouchManager.OnTapEvent += OnTap;
        TouchManager.OnFlickEvent += OnFlick;
    }

    public TouchID pLastTouchID { get; private set; }

    public bool Update(GameInput input)
    {
        if (!IsPressed())
        {
            return false;
        }
        // Moves the value part of the remaining way to _MaxVal: a step of 5 and a frame of 0.02
        // seconds cover a tenth of it. The sign of _Step has no effect.
        float fraction = Math.Clamp(Runtime.Current.Time.Delta * MathF.Abs(mInfo._Step), 0f, 1f);
        input._Value = float.Lerp(input._Value, mInfo._MaxVal, fraction);
        return true;
    }

    public void LateUpdate()
    {
        if (Runtime.Current.Time.Now > mRegTime)
        {
            pLastTouchID = TouchID.NONE;
        }
    }

    /// <summary>
    /// _TouchEvents is a set of flags, so one input can accept several gestures.
    /// </summary>
    public bool IsPressed() => (pLastTouchID & mInfo._TouchEvents) != 0;

    public bool IsUp() => !IsPressed();

    public bool IsDown() => IsPressed();

    public void Release()
    {
        TouchManager.OnFingerUpEvent -= OnFingerUp;
        TouchManager.OnTapEvent -= OnTap;
        TouchManager.OnFlickEvent -= OnFlick;
    }

    private void OnFingerUp(int fingerID, Vector2 position) => Register(TouchID.SINGLE_TAP);

    /// <summary>Called after <see cref="OnFingerUp"/> for a quick tap, which then counts as a double tap instead of a single one.</summary>
    private void OnTap(int fingerID, Vector2 position) => Register(TouchID.DOUBLE_TAP);

    /// <summary>
    /// Arrives after OnFingerUp for the same finger, so the swipe replaces the single tap. An
    /// unknown direction keeps the last gesture but restarts its time.
    /// </summary>
    private void OnFlick(int fingerID, Vector2 position, Vector2 deltaPosition, int direction, int magnitude) => Register((FlickDir)direction switch
    {
        FlickDir.N => TouchID.SWIPE_UP,
        FlickDir.NW => TouchID.SWIPE_DIGONAL_TOP_LEFT,
        FlickDir.W => TouchID.SWIPE_LEFT,
        FlickDir.SW => TouchID.SWIPE_DIGONAL_BOTTOM_LEFT,
        FlickDir.S => TouchID.SWIPE_DOWN,
        FlickDir.SE => TouchID.SWIPE_DIGONAL_BOTTOM_RIGHT,
        FlickDir.E => TouchID.SWIPE_RIGHT,
        FlickDir.NE => TouchID.SWIPE_DIGONAL_TOP_RIGHT,
        _ => pLastTouchID,
    });

    private void Register(TouchID touch)
    {
        pLastTouchID = touch;
        mRegTime = Runtime.Current.Time.Now + DELAY_TIME;
    }
}
