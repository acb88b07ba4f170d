namespace Veltrix.Inputs;

public class JoystickProcessor(InputInfo info) : InputProcessor
{
    public bool Update(GameInput input) =>
        input.SetValueFromAxis(new Vector3(VlxInput.GetJoystickVal(info._Joystick), 0f), info) && input._Value != 0f;

    public bool IsPressed()
    {
        Vector2 position = VlxInput.GetJoystickVal(info._Joystick);
        return info._Axis switch
        {
            Axis.HORIZONTAL => position.X != 0f,
            Axis.HORIZONTAL_NEGATIVE => position.X < 0f,
            Axis.HORIZONTAL_POSITIVE => position.X > 0f,
            Axis.VERTICAL => position.Y != 0f,
            Axis.VERTICAL_NEGATIVE => position.Y < 0f,
            Axis.VERTICAL_POSITIVE => position.Y > 0f,
            _ => false,
        };
    }

    // A joystick has no press and release events, so both are reported for as long as it is pushed.
    public bool IsUp() => IsPressed();

    public bool IsDown() => IsPressed();
}
