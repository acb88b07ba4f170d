/*
 * Draws a debug window that lists the configured inputs and, for each one expanded, the values of
 * its devices. Edits go to the configuration in _Input, while the running devices keep the numbers
 * copied when they were built, so a change takes effect only when the Update button rebuilds them
 * through UpdateInputs. The X button disables the component, and enabling it again restores the
 * window's place and size.
 */
namespace Veltrix.Inputs;

// The window in which a developer changes ranges and rates while the game runs.
public partial class InputManager
{
    private Rect mWindowRect;

    /// <summary>
    /// Leaves 150 units free on the right (200 - 50) and 80 below (100 - 20).
    /// </summary>
    protected override void OnEnabled() => mWindowRect = new Rect(50f, 20f, DebugGui.Size.X - 200f, DebugGui.Size.Y - 100f);

    protected override void OnDebugGui()
    {
        using (DebugGui.Window("Inputs", ref mWindowRect))
        {
            ShowConf();
        }
    }

    private void ShowConf()
    {
        using (DebugGui.Row())
        {
            if (DebugGui.Button("Update"))
            {
                UpdateInputs();
            }
            if (DebugGui.Button("X"))
            {
                Enabled = false;
            }
        }
        using (DebugGui.Scroll(out _))
        {
            foreach (VlxInputInfo input in _Input)
            {
                input._Draw = DebugGui.Toggle(input._Name, input._Draw);
                if (input._Draw)
                {
                    ShowDevices(input);
                }
            }
        }
    }

    private static void ShowDevices(VlxInputInfo input)
    {
        foreach (KeyConfig config in input._Keys)
        {
            string[] names = [GetKeyName(config._Key), config._KeyName, GetKeyName(config._AltKey), config._AltKeyName];
            ShowValues("KeyConf : " + string.Join(" | ", Array.FindAll(names, static name => name.Length > 0)), config._Values);
        }
        if (input._Joystick._Position != JoystickPosition.NONE)
        {
            ShowValues("Joystick : " + input._Joystick._Position, input._Joystick._Values);
        }
        foreach (TouchConfig config in input._Touches)
        {
            if (config._Touches.Length > 0)
            {
                ShowValues(" Touch: " + string.Concat(config._Touches), config._Values);
            }
        }
        foreach (MouseAccelerometerConfig config in input._MouseAccelerometer)
        {
            // The same test as in ListDevices, so an entry that creates no device is not shown.
            if (config._Type is InputType.MOUSE or InputType.ACCELEROMETER)
            {
                ShowValues("MouseAndAccl: " + config._Type, config._Values);
            }
        }

        static string GetKeyName(KeyCode key) => key == KeyCode.None ? "" : key.ToString();
    }

    private static void ShowValues(string device, Values values)
    {
        DebugGui.Label(device);
        // Values is a class, so this works on the configuration's own object and not on a copy.
        Utilities.DrawPublicProperties(values, inIndentLevel: 1);
    }
}
