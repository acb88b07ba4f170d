/*
 * Adds the on-screen devices to the named inputs when it starts, and takes the same ones off when
 * it is destroyed. Bind records each pair it adds and OnDestroyed works through that list, so a
 * device added without Bind would not be removed.
 */
using Veltrix.Inputs;

namespace Brindlemoor.Sanctuary;

/// <summary>Lets a joystick and a button on the screen control the player's figure, in addition to the keys, until the scene is left.</summary>
public class FigureJoystick : Component
{
    private const string JUMP = "Jump";

    public UIJoystick _Stick;
    public UIButtons _Buttons;

    private readonly List<(GameInput Input, InputInfo Device)> mBindings = [];

    protected override void OnStarted()
    {
        VlxInput.pInstance.JoystickPresentInScene(_Stick.Name);
        _Stick.pVisible = !VlxInput.pInstance.pAreInputsHidden;
        // The minimum of -1 admits negative values, so the stick can push an axis both ways. Both
        // axes share this object.
        var fullRange = new Values { _Min = -1f };
        Bind("Horizontal", new InputInfo(InputType.JOYSTICK, fullRange, Axis.HORIZONTAL) { _Joystick = _Stick.pPos });
        Bind("Vertical", new InputInfo(InputType.JOYSTICK, fullRange, Axis.VERTICAL) { _Joystick = _Stick.pPos });
        Bind(JUMP, new InputInfo(InputType.BUTTONS, new Values()) { _UIButtons = _Buttons, _ButtonName = JUMP });
    }

    protected override void OnDestroyed()
    {
        foreach ((GameInput input, InputInfo device) in mBindings)
        {
            input.pModifiers.Remove(device);
            device.Clear();
        }
    }

    private void Bind(string input, InputInfo device)
    {
        // A name without an input is skipped, and leaves nothing to undo.
        if (VlxInput.pInstance.GetInputForString(input) is { } gameInput)
        {
            gameInput.AddModifier(device);
            mBindings.Add((gameInput, device));
        }
    }
}
