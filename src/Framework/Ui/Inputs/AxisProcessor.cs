namespace Veltrix.Inputs;

/// <summary>Drives an input by an axis of the device, such as the movement or the wheel of the mouse.</summary>
public class AxisProcessor(InputInfo info) : InputProcessor
{
    public bool Update(GameInput input) =>
        input.SetValueFromAxis(new Vector3(VlxInput.GetAxisRaw(info._ButtonName)), info) && input._Value != 0f;
}
