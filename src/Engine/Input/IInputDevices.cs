namespace Engine;

/// <summary>Reads the devices once a frame.</summary>
public interface IInputDevices
{
    void Read(InputSample sample);
}
