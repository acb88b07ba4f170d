namespace Engine;

/// <summary>
/// Moves its object as an upright figure, which slides along obstacles and climbs steps and gentle slopes. It is also a collider for
/// others; while it is disabled, nothing hits it, but it can still move.
/// </summary>
public sealed partial class CapsuleMover : CapsuleColliderBase
{
    private List<MoverContact>? contacts = [];
    private bool hasWarned;

    /// <summary>The steepest ground that can be walked on, in degrees.</summary>
    [Authored]
    public float SlopeLimit { get; set; } = 45f;

    /// <summary>Height of the highest step that the figure climbs.</summary>
    [Authored]
    public float StepHeight { get; set; } = 0.3f;

    /// <summary>Layers, as a bit mask, whose objects stop the figure but don't push it. A push could move it into a wall behind it.</summary>
    [Authored]
    public int PushlessLayers { get; set; }

    private protected override Vector3 Up => Vector3.UnitY;

    /// <summary>
    /// Moves the object as far as it can go. The <see cref="IMoverHandler"/>s of the object are called for each contact before this
    /// returns. Returns the sides that this move has touched.
    /// </summary>
    public Sides Move(Vector3 movement)
    {
        Vector3 start = Transform.Position;
        if (!float.IsFinite(movement.LengthSquared()) || !float.IsFinite(start.LengthSquared()))
        {
            if (!hasWarned)
            {
                hasWarned = true;
                EngineLog.Error($"{this} can't move from {start} by {movement}.", this);
            }
            return Sides.None;
        }
        // A contact's handler may move the figure again, so that call needs its own list.
        List<MoverContact> touched = contacts ?? [];
        contacts = null;
        Vector3 actualMovement = Slide(movement, touched);
        if (actualMovement.LengthSquared() > 1e-12f)
        {
            Transform.Position = start + actualMovement;
        }
        Sides sides = Sides.None;
        foreach (MoverContact contact in touched)
        {
            sides |= GetSide(contact.Normal);
            if (contact.Collider != null)
            {
                Owner.CallHandlers<IMoverHandler, MoverContact>(contact, static (handler, c) => handler.OnMoverContact(c));
            }
        }
        touched.Clear();
        contacts = touched;
        return sides;
    }

    private static Sides GetSide(Vector3 normal) => normal.Y > MinGroundNormalY ? Sides.Below : normal.Y < -MinGroundNormalY ? Sides.Above : Sides.Around;
}
