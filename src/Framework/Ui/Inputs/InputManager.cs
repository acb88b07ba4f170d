/*
 * Turns the configured inputs into calls to VlxInput: for each input its name, scenes and
 * platforms, then one InputInfo for each key, joystick, set of touches, axis or button. OnCreated
 * does this at the start unless the input system is already ready, and the tuning window can run
 * it again. ListDevices and ListKeys drop entries that are left empty, so a partly filled
 * configuration is valid.
 */
namespace Veltrix.Inputs;

/// <summary>Defines the game's named inputs as described in the content. While it is enabled, it shows a window to tune them.</summary>
public partial class InputManager : VlxBehaviour
{
    public VlxInputInfo[] _Input = [];

    protected override void OnCreated()
    {
        Enabled = false;
        if (!VlxInput.pInstance.pIsReady)
        {
            UpdateInputs();
        }
    }

    /// <summary>Defines all inputs, replacing earlier definitions.</summary>
    public void UpdateInputs()
    {
        foreach (VlxInputInfo input in _Input)
        {
            // This must come first: the calls below pass no input name and so depend on it to tell
            // which input they extend.
            VlxInput.AddInput(input._Name);
            VlxInput.AddScenes(input._Scenes);
            VlxInput.AddPlatforms(input._Platforms);
            // The order matters, as GameInput.Update stops at the first device that reports a
            // value: keys come before the joystick, then touches, mouse or accelerometer, and
            // buttons.
            foreach (InputInfo info in ListDevices(input))
            {
                VlxInput.AddModifier(info);
            }
        }
        VlxInput.pInstance.SetState(InputState.READY);
    }

    private static IEnumerable<InputInfo> ListDevices(VlxInputInfo input)
    {
        foreach (KeyConfig config in input._Keys)
        {
            foreach (KeyCode key in ListKeys(config))
            {
                yield return new InputInfo(InputType.KEYBOARD, config._Values, input._Axis) { _KeyCode = key };
            }
        }
        JoystickConfig joystick = input._Joystick;
        if (joystick._Position != JoystickPosition.NONE)
        {
            yield return new InputInfo(InputType.JOYSTICK, joystick._Values, input._Axis)
            {
                _Joystick = joystick._Position,
                _JoystickPath = joystick._ResourcesPath,
                _JoystickTemplateName = joystick._TemplateName,
            };
        }
        foreach (TouchConfig config in input._Touches)
        {
            TouchID touches = TouchID.NONE;
            // Joins the gestures into one device by their bits: SINGLE_TAP (1) and SWIPE_LEFT (4)
            // give 5.
            Array.ForEach(config._Touches, touch => touches |= touch);
            if (touches != TouchID.NONE)
            {
                yield return new InputInfo(InputType.TOUCH, config._Values) { _TouchEvents = touches };
            }
        }
        foreach (MouseAccelerometerConfig config in input._MouseAccelerometer)
        {
            if (config._Type is InputType.MOUSE or InputType.ACCELEROMETER)
            {
                yield return new InputInfo(config._Type, config._Values, input._Axis) { _ButtonName = config._Name };
            }
        }
        foreach (UIButtonConfig config in input._UIButton)
        {
            foreach (string button in config._ButtonName)
            {
                // An entry with both a screen and a name gives two devices for each button; with
                // neither it gives none.
                if (config._Interface != null)
                {
                    yield return new InputInfo(InputType.BUTTONS, config._Values) { _UIButtons = config._Interface, _ButtonName = button };
                }
                if (config._InterfaceName.Length > 0)
                {
                    yield return new InputInfo(InputType.BUTTONS, config._Values) { _UIButtonString = config._InterfaceName, _ButtonName = button };
                }
            }
        }
    }

    private static IEnumerable<KeyCode> ListKeys(KeyConfig config)
    {
        KeyCode[] keys = [config._Key, FindKeyByName(config._KeyName), config._AltKey, FindKeyByName(config._AltKeyName)];
        return Array.FindAll(keys, static key => key != KeyCode.None);

        static KeyCode FindKeyByName(string name)
        {
            KeyCode key = VlxInput.FindKey(name);
            // An empty name is an unused slot and passes silently; an unknown one is logged and
            // then filtered out in the same way.
            if (key == KeyCode.None && name.Length > 0)
            {
                VlxDebug.LogError("Unknown key \"" + name + "\".");
            }
            return key;
        }
    }
}
