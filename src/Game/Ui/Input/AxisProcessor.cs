namespace Veltrix.Inputs;

/// <summary>Reads a virtual axis of the device, such as the mouse's way or its wheel.</summary>
public class AxisProcessor(InputInfo info) : InputProcessor
{
    public bool Update(GameInput input)
    {
        float value = VlxInput.GetAxisRaw(info._ButtonName);
        Vector3 reading = info._Axis switch
        {
            Axis.HORIZONTAL or Axis.HORIZONTAL_POSITIVE or Axis.HORIZONTAL_NEGATIVE => new Vector3(value, 0f, 0f),
            Axis.VERTICAL or Axis.VERTICAL_POSITIVE or Axis.VERTICAL_NEGATIVE => new Vector3(0f, value, 0f),
            _ => new Vector3(0f, 0f, value),
        };
        return input.SetValueFromAxis(reading, info) && input._Value != 0f;
    }
}
