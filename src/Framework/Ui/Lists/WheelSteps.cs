namespace Veltrix.Ui;

/// <summary>Converts the movement of the mouse wheel into whole steps. Fractions are added up until they make a step.</summary>
internal struct WheelSteps
{
    private float rest;

    public int ReadSteps(PointerEvent pointer, bool isHorizontal)
    {
        Vector2 delta = pointer.ScrollDelta;
        rest += isHorizontal && delta.X != 0f ? delta.X : -delta.Y;
        int steps = (int)rest;
        rest -= steps;
        return steps;
    }
}
