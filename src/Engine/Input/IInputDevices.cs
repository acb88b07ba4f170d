namespace Engine;

/// <summary>Reads the input devices once per frame.</summary>
public interface IInputDevices
{
    void Read(InputSample sample);
}
