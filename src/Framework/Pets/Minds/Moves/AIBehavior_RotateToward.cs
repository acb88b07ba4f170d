namespace Veltrix.Pet;

/// <summary>Turns the creature towards a target.</summary>
public class AIBehavior_RotateToward : AIBehavior
{
    public AITarget _Target = new();

    /// <summary>Degrees per second.</summary>
    public float _SpeedToRotateTowardTarget = 360f;

    /// <summary>Whether to complete when it faces the target; otherwise it turns again whenever the target moves.</summary>
    public bool _ReturnCompleteAfterFinishing = true;

    // A turn starts when the angle to the target exceeds _MaxRotation, and ends when it is below _MinRotation; both in degrees.
    public float _MinRotation = 0.5f;
    public float _MaxRotation = 1f;

    private bool mRotating;

    public override AIBehaviorState Think(AIActor Actor)
    {
        _Target.Actor = Actor;
        Vector3 direction = AIActor.Flatten(_Target.GetLocation() - Actor.Position);
        Quaternion goal = direction.LengthSquared() < 1e-10f ? Actor.transform.Rotation : Rotations.FromDirection(direction, Vector3.UnitY);
        float remainingAngle = Angle2D(Actor.transform.Rotation, goal);
        if (remainingAngle > (mRotating ? _MinRotation : _MaxRotation))
        {
            Actor.TurnTo(goal, _SpeedToRotateTowardTarget);
            mRotating = !_ReturnCompleteAfterFinishing || Angle2D(Actor.transform.Rotation, goal) > _MinRotation;
        }
        else
        {
            mRotating = false;
        }
        return SetState(_ReturnCompleteAfterFinishing && !mRotating ? AIBehaviorState.COMPLETED : AIBehaviorState.ACTIVE);
    }

    /// <summary>Angle between two viewing directions in degrees, ignoring heights.</summary>
    private static float Angle2D(Quaternion from, Quaternion to)
    {
        Vector3 a = Vector3.Transform(Vector3.UnitZ, from);
        Vector3 b = Vector3.Transform(Vector3.UnitZ, to);
        return float.RadiansToDegrees(Math.Abs(MathF.Atan2((a.Z * b.X) - (a.X * b.Z), (a.X * b.X) + (a.Z * b.Z))));
    }
}
