using Veltrix.Ui;

namespace Veltrix.Inputs;

/// <summary>A thumb stick on the screen: fixed in a corner, or free, which comes to where a finger rests.</summary>
public partial class UIJoystick : UI
{
    private const int NO_FINGER = -1;
    private const int MOUSE = 1;

    private static UIJoystick? mInstance;

    public UIWidget _Stick;

    /// <summary>What the stick sits on; a fixed joystick is taken by its background.</summary>
    public UIWidget _Dpad;

    /// <summary>An invisible widget that also moves a free stick.</summary>
    public UIWidget? _Dummy;

    /// <summary>Hides the joystick while nobody touches it.</summary>
    public bool _AutoHide;

    /// <summary>The part of the way, from 0 to 1, within which nothing happens.</summary>
    public float _DeadZone;

    /// <summary>The way that gives the full value; the knob is drawn no farther away than the view radius.</summary>
    public float _TouchRadius = 80f;
    public float _ViewRadius = 60f;

    /// <summary>The way after which the joystick lets go.</summary>
    public float _MaxTouchRange = 350f;

    /// <summary>Above 1, small movements count less.</summary>
    public float _Gain = 1.75f;
    public float _XLimit = 1f;
    public float _YLimit = 1f;

    /// <summary>Where a finger takes a free joystick, as fractions of the screen from its upper left.</summary>
    public Rect _TapRegion = new(0f, 0.5f, 0.5f, 0.5f);

    /// <summary>How long a finger must rest before a free joystick comes.</summary>
    public float _HoldTime = 1f;

    /// <summary>Lets the joystick work on devices with mouse and keyboard too.</summary>
    public bool _IgnoreInputMode;

    /// <summary>How far the stick is pushed on either axis, from -1 to 1.</summary>
    [RunTime]
    public Vector2 _Position;

    private int mTouchID = NO_FINGER;
    private float mElapsedTime;
    private bool mIsDraging;
    private Vector2 mPrevMousePosition;

    /// <summary>Where the stick rests, and where it is dragged to; both in its parent's coordinates.</summary>
    private Vector2 mStickDefaultPosition;
    private Vector2 mInputPosition;

    /// <summary>The joystick that started last.</summary>
    public static UIJoystick? pInstance => mInstance == null ? null : mInstance;

    public bool pIsPressed { get; private set; }

    [Authored]
    public JoystickPosition pPos { get; set; }

    public void ShowJoystick(bool show)
    {
        if (!show)
        {
            mElapsedTime = 0f;
        }
        _Dpad.pVisible = show;
        _Stick.pVisible = show;
    }

    public void ResetJoystick()
    {
        pIsPressed = false;
        mTouchID = NO_FINGER;
        mElapsedTime = 0f;
        mIsDraging = false;
        _Position = Vector2.Zero;
        mInputPosition = mStickDefaultPosition;
        MoveStick(mStickDefaultPosition);
    }

    protected override void OnCreated()
    {
        // Taken before anything can show or hide the joystick, which puts the stick back to its rest.
        Vector3 rest = _Stick.Transform.LocalPosition;
        mStickDefaultPosition = new Vector2(rest.X, rest.Y);
        base.OnCreated();
    }

    protected override void OnStarted()
    {
        if (!Platform.IsHandheldDevice() && !_IgnoreInputMode)
        {
            Destroy(Owner);
            return;
        }
        if (Transform.Parent == null)
        {
            Runtime.Current.Scenes.Keep(Owner);
        }
        mInstance = this;
        base.OnStarted();
        LetGo();
    }

    protected override void OnVisibleChanged(bool newVisible)
    {
        base.OnVisibleChanged(newVisible);
        if (newVisible && !_IgnoreInputMode && Utilities.IsKeyboardAttached() && VlxInput.pInstance.pInputMode == InputMode.MOUSE)
        {
            pVisible = false;
        }
        else if (!newVisible)
        {
            ResetJoystick();
        }
    }

    protected override void OnDrag(UIWidget widget, PointerEvent eventData)
    {
        if (pVisible)
        {
            base.OnDrag(widget, eventData);
        }
    }

    private void LetGo()
    {
        ResetJoystick();
        ShowJoystick(!_AutoHide);
    }

    private void MoveStick(Vector2 place)
    {
        var position = new Vector3(place, _Stick.Transform.LocalPosition.Z);
        if (_Stick.Transform.LocalPosition != position)
        {
            _Stick.Transform.LocalPosition = position;
        }
    }
}
