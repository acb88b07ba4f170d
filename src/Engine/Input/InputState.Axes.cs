namespace Engine;

public sealed partial class InputState
{
    /// <summary>A virtual axis by its name, ignoring case, from -1 to 1; the mouse's axes tell its way and the wheel's turns. 0 for an unknown one.</summary>
    public float Axis(string name)
    {
        if (IsReset)
        {
            return 0f;
        }
        if (axes.Find(name) is { } axis)
        {
            return (axis.IsHeld(Current, positive: true) ? 1f : 0f) - (axis.IsHeld(Current, positive: false) ? 1f : 0f);
        }
        return AxisSet.Is(name, AxisSet.MouseWheel) ? Current.Wheel.Y
            : AxisSet.Is(name, AxisSet.MouseX) ? MouseDelta.X
            : AxisSet.Is(name, AxisSet.MouseY) ? MouseDelta.Y
            : 0f;
    }

    /// <summary>Whether a virtual button is held, by the name of its axis; the mouse's left button has a name, too.</summary>
    public bool IsButtonHeld(string name) => !IsReset && IsDown(name, Current);

    public bool WasButtonStruck(string name) => !IsReset && IsDown(name, Current) && !IsDown(name, Previous);

    public bool WasButtonReleased(string name) => !IsReset && !IsDown(name, Current) && IsDown(name, Previous);

    private bool IsDown(string name, InputSample sample) => axes.Find(name) is { } axis ? axis.IsHeld(sample, positive: true) : AxisSet.Is(name, AxisSet.MouseLeft) && HasButton(sample, 0);
}
