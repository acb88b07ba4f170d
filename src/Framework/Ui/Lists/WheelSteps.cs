namespace Veltrix.Ui;

/// <summary>Converts the movement of the mouse wheel into whole steps. Fractions are added up until they make a step.</summary>
public struct WheelSteps
{
    private float remainder;

    public int ReadSteps(PointerEvent pointer, bool isHorizontal)
    {
        Vector2 delta = pointer.ScrollDelta;
        remainder += isHorizontal && delta.X != 0f ? delta.X : -delta.Y;
        int steps = (int)remainder;
        remainder -= steps;
        return steps;
    }
}
