namespace Engine;

/// <summary>The devices as they stand at the beginning of a frame.</summary>
public sealed class InputState
{
    /// <summary>The newest reading; positions are canvas units from the lower left.</summary>
    public InputSample Current { get; private set; } = new();

    public InputSample Previous { get; private set; } = new();

    internal void Sample(IInputDevices devices)
    {
        (Previous, Current) = (Current, Previous);
        Current.Clear();
        devices.Read(Current);
    }
}

/// <summary>Reads the devices once a frame.</summary>
public interface IInputDevices
{
    void Read(InputSample sample);
}
