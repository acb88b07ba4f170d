namespace Veltrix.Inputs;

/// <summary>
/// Recognises gestures and raises events for them. The mouse counts as a finger that never taps. Listeners must remove their handlers
/// themselves.
/// </summary>
public partial class TouchManager : VlxBehaviour
{
    private const int FINGERS = 5;
    private const int MOUSE_FINGER = 2;

    private static TouchManager? mInstance;

    /// <summary>Seconds after the first touch before movements count. A finger that is held still for twice as long also starts a drag.</summary>
    public float _TouchSensitivity = 0.4f;

    /// <summary>Maximum duration of a tap in seconds; <see cref="_TapDistance"/> is its maximum distance, squared.</summary>
    public float _TapSensitivity = 0.12f;
    public float _TapDistance = 20f;

    /// <summary>Maximum duration of a flick in seconds; <see cref="_FlickDistance"/> is its minimum distance, squared.</summary>
    public float _FlickSensitivity = 0.2f;
    public float _FlickDistance = 49f;

    /// <summary>Whether the object outlives its scene, or is destroyed at once if there is another touch manager.</summary>
    public bool _SingleInstance = true;

    private readonly TouchInfo?[] mTouchInProgress = new TouchInfo?[FINGERS];

    /// <summary>Raised every frame for each finger on the screen.</summary>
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

    /// <summary>Raises the event for a gesture that other code has recognised.</summary>
    public void OnGesture(string gesture) => OnGestureEvent?.Invoke(gesture);

    public TouchInfo? GetTouchForFinger(int fingerID) => fingerID is >= 0 and < FINGERS ? mTouchInProgress[fingerID] : null;

    protected override void OnCreated()
    {
        if (mInstance == null)
        {
            mInstance = this;
            if (_SingleInstance)
            {
                Runtime.Current.Scenes.KeepOnSceneChange(Owner);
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

    /// <summary>Converts a position measured from the top of the screen to one measured from the bottom, or the other way round.</summary>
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
        if (!touch.HasEnded)
        {
            OnTouchEvent?.Invoke(touch.Id, position);
        }
        TouchInfo? info = mTouchInProgress[touch.Id];
        if (touch.HasEnded)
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
