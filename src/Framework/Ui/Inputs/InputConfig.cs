namespace Veltrix.Inputs;

/// <summary>A named input as content describes it: where it works and what drives it.</summary>
public class VlxInputInfo
{
    public string _Name = "";
    public SceneConfig _Scenes = new();
    public PlatformConfig _Platforms = new();
    public KeyConfig[] _Keys = [];
    public TouchConfig[] _Touches = [];
    public JoystickConfig _Joystick = new();
    public MouseAccelerometerConfig[] _MouseAccelerometer = [];
    public UIButtonConfig[] _UIButton = [];

    /// <summary>The axis that keys, joystick, mouse and accelerometer mean.</summary>
    public Axis _Axis;

    /// <summary>Whether the tuning window shows the particulars.</summary>
    public bool _Draw;
}

/// <summary>The scenes in which an input is off, or in which alone it is on; an empty list means every scene.</summary>
public class SceneConfig
{
    public GroupType _GroupType;
    public string[] _Scenes = [];
}

/// <summary>The platforms on which device types are off, or on which alone they are on.</summary>
public class PlatformConfig
{
    public GroupType _GroupType;
    public InputTypePlatformMap[] _InputTypePlatformMap = [];
}

public class InputTypePlatformMap
{
    public InputType _InputType;
    public Platform.PlatformType[] _Platforms = [];
}

/// <summary>The range of a value and how much of it passes in a second.</summary>
public class Values
{
    public float _Min;
    public float _Max = 1f;
    public float _Step = 1f;
}

/// <summary>Up to four keys, two by code and two by name.</summary>
public class KeyConfig
{
    public KeyCode _Key;
    public string _KeyName = "";
    public KeyCode _AltKey;
    public string _AltKeyName = "";
    public Values _Values = new();
}

public class JoystickConfig
{
    public JoystickPosition _Position;
    public string _ResourcesPath = "";

    /// <summary>The template in the bundle, or an object of the scene.</summary>
    public string _TemplateName = "";
    public Values _Values = new();
}

public class TouchConfig
{
    public TouchID[] _Touches = [];
    public Values _Values = new();
}

/// <summary>An axis of the device, such as "Mouse X", or the accelerometer.</summary>
public class MouseAccelerometerConfig
{
    public string _Name = "";
    public InputType _Type;
    public Values _Values = new();
}

/// <summary>Widgets of a screen of buttons, which is given or found by its object's name.</summary>
public class UIButtonConfig
{
    public UIButtons? _Interface;
    public string _InterfaceName = "";
    public string[] _ButtonName = [];
    public Values _Values = new();
}
