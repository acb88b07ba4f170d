/*
 * Attaches a stick's two axes and a jump button to existing inputs at the start, and detaches them
 * at the end. All three go through Bind, whose list tells OnDestroyed which device to take from
 * which input.
 */
using Veltrix.Inputs;

namespace Brindlemoor.Sanctuary;

/// <summary>Lets a stick and a button on the screen steer the player's figure beside the keys, as long as its scene lasts.</summary>
public class FigureStick : Component
{
    private const string JUMP = "Jump";

    public UIJoystick _Stick;
    public UIButtons _Buttons;

    private readonly List<(GameInput Input, InputInfo Device)> mBound = [];

    protected override void OnStarted()
    {
        VlxInput.pInstance.JoystickPresentInScene(_Stick.Name);
        // Only the stick's visibility depends on this; the bindings below are made even while it
        // is hidden.
        _Stick.pVisible = !VlxInput.pInstance.pAreInputsHidden;
        var wholeWay = new Values { _Min = -1f };
        Bind("Horizontal", new InputInfo(InputType.JOYSTICK, wholeWay, Axis.HORIZONTAL) { _Joystick = _Stick.pPos });
        Bind("Vertical", new InputInfo(InputType.JOYSTICK, wholeWay, Axis.VERTICAL) { _Joystick = _Stick.pPos });
        Bind(JUMP, new InputInfo(InputType.BUTTONS, new Values()) { _UIButtons = _Buttons, _ButtonName = JUMP });
    }

    protected override void OnDestroyed()
    {
        foreach ((GameInput input, InputInfo device) in mBound)
        {
            // The input is reached through the shared VlxInput instance, not owned here, so only
            // this component's own device is removed from it.
            input.pModifiers.Remove(device);
            device.Clear();
        }
    }

    private void Bind(string input, InputInfo device)
    {
        if (VlxInput.pInstance.GetInputForString(input) is { } found)
        {
            found.AddModifier(device);
            mBound.Add((found, device));
        }
    }
}
