namespace Veltrix.Inputs;

/// <summary>Reads a virtual axis of the device, such as the mouse's way or its wheel.</summary>
public class AxisProcessor(InputInfo info) : InputProcessor
{
    public bool Update(GameInput input) =>
        input.SetValueFromAxis(new Vector3(VlxInput.GetAxisRaw(info._ButtonName)), info) && input._Value != 0f;
}
