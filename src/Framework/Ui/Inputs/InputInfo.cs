namespace Veltrix.Inputs;

/// <summary>One device that drives a named input, with the range and rate of the value.</summary>
public class InputInfo(InputType type, Values values, Axis axis = Axis.NONE)
{
    public readonly InputType _Type = type;
    public readonly float _MinVal = values._Min;
    public readonly float _MaxVal = values._Max;

    /// <summary>For keys and buttons, the change per second; for touches, how fast the value approaches its maximum.</summary>
    public readonly float _Step = values._Step;
    public readonly Axis _Axis = axis;
    public KeyCode _KeyCode;
    public TouchID _TouchEvents;
    public JoystickPosition _Joystick;
    public string _JoystickPath = "";
    public string _JoystickTemplateName = "";
    public UIButtons? _UIButtons;

    /// <summary>Name of the object with the screen of buttons, if the screen is found by name.</summary>
    public string _UIButtonString = "";

    /// <summary>Name of the button's widget, or of the device's axis.</summary>
    public string _ButtonName = "";

    public InputProcessor? pProcessor { get; private set; }

    public void CreateProcessor() => pProcessor = _Type switch
    {
        InputType.KEYBOARD => new KeyboardProcessor(this),
        InputType.MOUSE => new AxisProcessor(this),
        InputType.JOYSTICK => new JoystickProcessor(this),
        InputType.TOUCH => new TouchProcessor(this),
        InputType.BUTTONS => new UIButtonProcessor(this),
        InputType.ACCELEROMETER => new AccelerometerProcessor(this),
        _ => null,
    };

    public void Clear()
    {
        pProcessor?.Release();
        _UIButtons = null;
    }
}
