using Veltrix.Ui;

namespace Veltrix.Inputs;

/// <summary>A thumb stick on the screen. It is fixed in a corner, or free: then it appears where the player holds a finger.</summary>
public partial class UIJoystick : UI
{
    private const int NO_FINGER = -1;
    private const int MOUSE = 1;

    private static UIJoystick? mInstance;

    public UIWidget _Stick;

    /// <summary>Base of the stick. The player grabs a fixed joystick by the background of this widget.</summary>
    public UIWidget _Dpad;

    /// <summary>An invisible widget that also moves the stick of a free joystick.</summary>
    public UIWidget? _Dummy;

    /// <summary>Whether the joystick is hidden while it is not touched.</summary>
    public bool _AutoHide;

    /// <summary>Fraction of the full movement, from 0 to 1, within which the value stays 0.</summary>
    public float _DeadZone;

    /// <summary>Distance of the finger that gives the full value. The stick itself is drawn no further away than <see cref="_ViewRadius"/>.</summary>
    public float _TouchRadius = 80f;
    public float _ViewRadius = 60f;

    /// <summary>Distance of the finger at which the joystick is released.</summary>
    public float _MaxTouchRange = 350f;

    /// <summary>Exponent of the value; above 1, small movements count less.</summary>
    public float _Gain = 1.75f;
    public float _XLimit = 1f;
    public float _YLimit = 1f;

    /// <summary>Area in which the player can grab a free joystick, in fractions of the screen from its upper left.</summary>
    public Rect _TapRegion = new(0f, 0.5f, 0.5f, 0.5f);

    /// <summary>Seconds for which a finger must be held before a free joystick appears.</summary>
    public float _HoldTime = 1f;

    /// <summary>Whether the joystick also works on devices with mouse and keyboard.</summary>
    public bool _IgnoreInputMode;

    /// <summary>How far the stick is pushed on each axis, from -1 to 1.</summary>
    [RunTime]
    public Vector2 _Position;

    private int mTouchID = NO_FINGER;
    private float mElapsedTime;
    private bool mIsDraging;
    private Vector2 mPrevMousePosition;

    /// <summary>Rest position of the stick; <see cref="mInputPosition"/> is where it is dragged to. Both are in its parent's coordinates.</summary>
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
        // Read before anything can show or hide the joystick, because that moves the stick to its rest position.
        Vector3 restPosition = _Stick.Transform.LocalPosition;
        mStickDefaultPosition = new Vector2(restPosition.X, restPosition.Y);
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
            Runtime.Current.Scenes.KeepOnSceneChange(Owner);
        }
        mInstance = this;
        base.OnStarted();
        Release();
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

    private void Release()
    {
        ResetJoystick();
        ShowJoystick(!_AutoHide);
    }

    private void MoveStick(Vector2 stickPosition)
    {
        var position = new Vector3(stickPosition, _Stick.Transform.LocalPosition.Z);
        if (_Stick.Transform.LocalPosition != position)
        {
            _Stick.Transform.LocalPosition = position;
        }
    }
}
