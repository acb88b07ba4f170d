namespace Veltrix.Inputs;

/// <summary>One device that drives a named input, with the range and rate of the value.</summary>
public class InputInfo(InputType type, Values values, Axis axis = Axis.NONE)
{
    public readonly InputType _Type = type;
    public readonly float _MinVal = values._Min;
    public readonly float _MaxVal = values._Max;

    /// <summary>What keys and buttons add in a second; how fast a touch draws the value to its end.</summary>
    public readonly float _Step = values._Step;
    public readonly Axis _Axis = axis;
    public KeyCode _KeyCode;
    public TouchID _TouchEvents;
    public JoystickPosition _Joystick;
    public string _JoystickPath = "";
    public string _JoystickTemplateName = "";
    public UIButtons? _UIButtons;

    /// <summary>The object that carries the screen of buttons, where the screen is found by name.</summary>
    public string _UIButtonString = "";

    /// <summary>The widget of a button, or the device's axis.</summary>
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
