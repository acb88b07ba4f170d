/*
 * Reads device tilt against a stored rest position, taken at construction and replaced by either
 * calibration method. The X and Z readings are plain differences; Y is the signed sine of the turn
 * about the X axis.
 */
namespace Veltrix.Inputs;

/// <summary>Drives an input by tilting the device, compared with its rest position.</summary>
public class AccelerometerProcessor(InputInfo info) : InputProcessor
{
    private const float MIN_VALUE = 0.01f;

    private Vector3 mInitialAccl = VlxInput.acceleration;

    public bool Update(GameInput input)
    {
        Vector3 currentAcceleration = VlxInput.acceleration;
        // Unit vectors make the length of this product the sine of the angle between them, so 30
        // degrees gives 0.5; a zero projection gives 0.
        Vector3 rotationAxis = Vector3.Cross(ProjectToYZ(mInitialAccl), ProjectToYZ(currentAcceleration));
        float tilt = Math.Min(rotationAxis.Length(), 1f);
        var reading = new Vector3(currentAcceleration.X - mInitialAccl.X, rotationAxis.X < 0f ? -tilt : tilt, currentAcceleration.Z - mInitialAccl.Z);
        return input.SetValueFromAxis(reading, info) && MathF.Abs(input._Value) > MIN_VALUE;
    }

    public void Calibrate() => mInitialAccl = VlxInput.acceleration;

    public void SetCalibration(float x, float y, float z) => mInitialAccl = new Vector3(x, y, z);

    private static Vector3 ProjectToYZ(Vector3 acceleration)
    {
        var projection = new Vector3(0f, acceleration.Y, acceleration.Z);
        float length = projection.Length();
        return length > 0.00001f ? projection / length : Vector3.Zero;
    }
}
