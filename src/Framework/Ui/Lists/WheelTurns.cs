namespace Veltrix.Ui;

/// <summary>Turns the wheel's way into whole steps forward or back: a finely stepped wheel has to turn for a while.</summary>
internal struct WheelTurns
{
    private float rest;

    public int Take(PointerEvent pointer, bool isHorizontal)
    {
        Vector2 turned = pointer.ScrollDelta;
        rest += isHorizontal && turned.X != 0f ? turned.X : -turned.Y;
        int steps = (int)rest;
        rest -= steps;
        return steps;
    }
}
