namespace Engine;

/// <summary>
/// Moves its object as a figure that stands upright: it slides along what it meets, and climbs steps and gentle slopes. Others
/// meet it as a collider; switched off it is met by nothing, and slides all the same.
/// </summary>
public sealed partial class CapsuleMover : TubeCollider
{
    private List<MoverContact>? contacts = [];
    private bool hasWarned;

    /// <summary>The steepest ground that can be walked on, in degrees.</summary>
    [Authored]
    public float SlopeLimit { get; set; } = 45f;

    /// <summary>The highest step that is climbed.</summary>
    [Authored]
    public float StepHeight { get; set; } = 0.3f;

    /// <summary>What lies on these layers stops the figure, but does not push it: with a wall behind, it would end up within that.</summary>
    [Authored]
    public int PushlessLayers { get; set; }

    private protected override Vector3 Up => Vector3.UnitY;

    /// <summary>
    /// Moves the object as far as it can go. Each contact is told to the <see cref="IMoverHandler"/>s of the object before the
    /// call returns; the answer has the sides that this move has touched.
    /// </summary>
    public Sides Move(Vector3 by)
    {
        Vector3 from = Transform.Position;
        if (!float.IsFinite(by.LengthSquared()) || !float.IsFinite(from.LengthSquared()))
        {
            if (!hasWarned)
            {
                hasWarned = true;
                EngineLog.Error($"{this} can't move from {from} by {by}.", this);
            }
            return Sides.None;
        }
        // Whoever hears of a contact may move the figure again.
        List<MoverContact> met = contacts ?? [];
        contacts = null;
        Vector3 way = Slide(by, met);
        if (way.LengthSquared() > 1e-12f)
        {
            Transform.Position = from + way;
        }
        Sides sides = Sides.None;
        foreach (MoverContact contact in met)
        {
            sides |= SideOf(contact.Normal);
            if (contact.Collider != null)
            {
                Owner.Send<IMoverHandler, MoverContact>(contact, static (handler, c) => handler.OnMoverContact(c));
            }
        }
        met.Clear();
        contacts = met;
        return sides;
    }

    private static Sides SideOf(Vector3 normal) => normal.Y > Steepest ? Sides.Below : normal.Y < -Steepest ? Sides.Above : Sides.Around;
}
