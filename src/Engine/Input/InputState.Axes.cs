namespace Engine;

public sealed partial class InputState
{
    /// <summary>
    /// Returns the value of a virtual axis, from -1 to 1; the name ignores case. The mouse axes return how far the mouse or its wheel
    /// moved since the last frame. Unknown names return 0.
    /// </summary>
    public float GetAxis(string name)
    {
        if (IsReset)
        {
            return 0f;
        }
        if (axes.Find(name) is { } axis)
        {
            return (axis.IsHeld(Current, isPositive: true) ? 1f : 0f) - (axis.IsHeld(Current, isPositive: false) ? 1f : 0f);
        }
        return AxisSet.IsSameName(name, AxisSet.MouseWheel) ? Current.Wheel.Y
            : AxisSet.IsSameName(name, AxisSet.MouseX) ? MouseDelta.X
            : AxisSet.IsSameName(name, AxisSet.MouseY) ? MouseDelta.Y
            : 0f;
    }

    /// <summary>Whether a virtual button is held. Its name is that of an axis, or "MouseLeft" for the left mouse button.</summary>
    public bool IsButtonHeld(string name) => !IsReset && IsDown(name, Current);

    public bool WasButtonPressed(string name) => !IsReset && IsDown(name, Current) && !IsDown(name, Previous);

    public bool WasButtonReleased(string name) => !IsReset && !IsDown(name, Current) && IsDown(name, Previous);

    private bool IsDown(string name, InputSample sample) =>
        axes.Find(name) is { } axis ? axis.IsHeld(sample, isPositive: true) : AxisSet.IsSameName(name, AxisSet.MouseLeft) && HasButton(sample, 0);
}
