namespace Veltrix.Inputs;

/// <summary>The definition of a named input in the content: where it is available and what drives it.</summary>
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

    /// <summary>Axis that applies to keys, joystick, mouse and accelerometer.</summary>
    public Axis _Axis;

    /// <summary>Whether the tuning window shows the details.</summary>
    public bool _Draw;
}

/// <summary>The scenes in which an input is off, or the only ones in which it is on. If the list is empty, it is on in every scene.</summary>
public class SceneConfig
{
    public GroupType _GroupType;
    public string[] _Scenes = [];
}

/// <summary>The platforms on which types of devices are off, or the only ones on which they are on.</summary>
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

/// <summary>Range of a value, and its change per second.</summary>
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

    /// <summary>Name of the prefab in the bundle, or of an object in the scene.</summary>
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

/// <summary>Buttons that drive an input. Their screen is given, or found by the name of its object.</summary>
public class UIButtonConfig
{
    public UIButtons? _Interface;
    public string _InterfaceName = "";
    public string[] _ButtonName = [];
    public Values _Values = new();
}
