namespace Veltrix.Inputs;

/// <summary>Lets the way the device is held drive an input, compared with its rest position.</summary>
public class AccelerometerProcessor(InputInfo info) : InputProcessor
{
    private const float MIN_VALUE = 0.01f;

    private Vector3 mInitialAccl = VlxInput.acceleration;

    public bool Update(GameInput input)
    {
        Vector3 now = VlxInput.acceleration;
        Vector3 turn = Vector3.Cross(SideView(mInitialAccl), SideView(now));
        float tilt = Math.Min(turn.Length(), 1f);
        var reading = new Vector3(now.X - mInitialAccl.X, turn.X < 0f ? -tilt : tilt, now.Z - mInitialAccl.Z);
        return input.SetValueFromAxis(reading, info) && MathF.Abs(input._Value) > MIN_VALUE;
    }

    public void Calibrate() => mInitialAccl = VlxInput.acceleration;

    public void SetCalibration(float x, float y, float z) => mInitialAccl = new Vector3(x, y, z);

    private static Vector3 SideView(Vector3 acceleration)
    {
        var side = new Vector3(0f, acceleration.Y, acceleration.Z);
        float length = side.Length();
        return length > 0.00001f ? side / length : Vector3.Zero;
    }
}
