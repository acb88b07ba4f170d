namespace Veltrix.Inputs;

/// <summary>
/// Turns fingers into gestures and tells everybody who listens. The mouse counts as a finger that never taps. Who listens
/// stops listening by himself when he goes.
/// </summary>
public partial class TouchManager : VlxBehaviour
{
    private const int FINGERS = 5;
    private const int MOUSE_FINGER = 2;

    private static TouchManager? mInstance;

    /// <summary>Moves count only this long after the finger went down; held still twice as long, it drags as well.</summary>
    public float _TouchSensitivity = 0.4f;

    /// <summary>The longest time for a tap, and the farthest way, squared.</summary>
    public float _TapSensitivity = 0.12f;
    public float _TapDistance = 20f;

    /// <summary>The longest time for a flick, and the shortest way, squared.</summary>
    public float _FlickSensitivity = 0.2f;
    public float _FlickDistance = 49f;

    /// <summary>Stays when scenes change, and removes others that come.</summary>
    public bool _SingleInstance = true;

    private readonly TouchInfo?[] mTouchInProgress = new TouchInfo?[FINGERS];

    /// <summary>Every frame, for each finger on the screen.</summary>
    public static event OnTouch? OnTouchEvent;

    public static event OnFingerDown? OnFingerDownEvent;

    public static event OnTouchMove? OnTouchMoveEvent;

    public static event OnDragStart? OnDragStartEvent;

    public static event OnDrag? OnDragEvent;

    public static event OnDragEnd? OnDragEndEvent;

    public static event OnFingerUp? OnFingerUpEvent;

    public static event OnTap? OnTapEvent;

    public static event OnFlick? OnFlickEvent;

    public static event OnZoom? OnZoomEvent;

    public static event OnRotate? OnRotateEvent;

    public static event OnGesture? OnGestureEvent;

    public static TouchManager? pInstance => mInstance == null ? null : mInstance;

    public static TouchManager Init() => mInstance == null ? new SceneObject("TouchManager").Add<TouchManager>() : mInstance;

    public static void SetSensitivity(float sensitivity)
    {
        if (mInstance != null)
        {
            mInstance._TouchSensitivity = sensitivity;
        }
    }

    public static void SetFlickDistance(float distance)
    {
        if (mInstance != null)
        {
            mInstance._FlickDistance = distance;
        }
    }

    /// <summary>Tells listeners of a gesture that something else has recognised.</summary>
    public void OnGesture(string gesture) => OnGestureEvent?.Invoke(gesture);

    public TouchInfo? GetTouchForFinger(int fingerID) => fingerID is >= 0 and < FINGERS ? mTouchInProgress[fingerID] : null;

    protected override void OnCreated()
    {
        if (mInstance == null)
        {
            mInstance = this;
            if (_SingleInstance)
            {
                Runtime.Current.Scenes.Keep(Owner);
                MobileUtilities.AddToPersistentScriptList(this);
            }
        }
        else if (_SingleInstance)
        {
            Destroy(Owner);
        }
    }

    protected override void OnFrame()
    {
        if (VlxInput.touchCount > 0)
        {
            for (int i = 0; i < VlxInput.touchCount; i++)
            {
                ProcessTouch(VlxInput.GetTouch(i));
            }
        }
        else if (VlxInput.GetMouseButtonUp(0))
        {
            ProcessMouse(FingerPhase.Ended);
        }
        else if (VlxInput.GetMouseButton(0))
        {
            ProcessMouse(VlxInput.GetMouseButtonDown(0) ? FingerPhase.Began : FingerPhase.Moved);
        }
    }

    /// <summary>Touches are told from the top of the screen, places on it from the bottom: turns one into the other.</summary>
    public static Vector2 ConvertToScreenPoint(Vector2 position) => new(position.X, Runtime.Current.Screen.Height - position.Y);

    private void ProcessMouse(FingerPhase phase)
    {
        Vector3 mouse = VlxInput.mousePosition;
        ProcessTouch(new Finger(MOUSE_FINGER, new Vector2(mouse.X, mouse.Y), Vector2.Zero, phase, TapCount: 0));
    }

    private void ProcessTouch(Finger touch)
    {
        if (touch.Id is < 0 or >= FINGERS)
        {
            return;
        }
        Vector2 position = ConvertToScreenPoint(touch.Position);
        if (!touch.IsGone)
        {
            OnTouchEvent?.Invoke(touch.Id, position);
        }
        TouchInfo? info = mTouchInProgress[touch.Id];
        if (touch.IsGone)
        {
            OnFingerUpEvent?.Invoke(touch.Id, position);
            if (info is not null)
            {
                OnTouchEnded(touch, info);
                mTouchInProgress[touch.Id] = null;
            }
        }
        else if (touch.Phase != FingerPhase.Began)
        {
            if (info is not null)
            {
                OnTouchHeld(touch, info);
            }
        }
        else if (info is null)
        {
            mTouchInProgress[touch.Id] = new TouchInfo(touch.Position, touch.Id, Runtime.Current.Time.Now);
            OnFingerDownEvent?.Invoke(touch.Id, position);
        }
    }
}
