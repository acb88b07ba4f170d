namespace Veltrix.Inputs;

/// <summary>Reads one kind of device for a named input.</summary>
public interface InputProcessor
{
    /// <summary>Sets the input's value and returns true while the device drives it.</summary>
    bool Update(GameInput input);

    void LateUpdate()
    {
    }

    bool IsPressed() => false;

    bool IsUp() => false;

    bool IsDown() => false;

    /// <summary>Takes the current reading as the rest position.</summary>
    void Calibrate()
    {
    }

    void SetCalibration(float x, float y, float z)
    {
    }

    /// <summary>Called when the input is removed.</summary>
    void Release()
    {
    }
}
