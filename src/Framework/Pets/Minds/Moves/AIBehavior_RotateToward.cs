namespace Veltrix.Pet;

/// <summary>Turns to a target.</summary>
public class AIBehavior_RotateToward : AIBehavior
{
    public AITarget _Target = new();

    /// <summary>Degrees a second.</summary>
    public float _SpeedToRotateTowardTarget = 360f;

    /// <summary>Otherwise it goes on turning whenever the target has moved.</summary>
    public bool _ReturnCompleteAfterFinishing = true;

    // A turn begins beyond the one angle and ends within the other.
    public float _MinRotation = 0.5f;
    public float _MaxRotation = 1f;

    private bool mRotating;

    public override AIBehaviorState Think(AIActor Actor)
    {
        _Target.Actor = Actor;
        Vector3 way = AIActor.Flat(_Target.GetLocation() - Actor.Position);
        Quaternion goal = way.LengthSquared() < 1e-10f ? Actor.transform.Rotation : Rotations.Looking(way, Vector3.UnitY);
        float left = Angle2D(Actor.transform.Rotation, goal);
        if (left > (mRotating ? _MinRotation : _MaxRotation))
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

    /// <summary>The angle between two directions of looking, as seen from above.</summary>
    private static float Angle2D(Quaternion from, Quaternion to)
    {
        Vector3 a = Vector3.Transform(Vector3.UnitZ, from);
        Vector3 b = Vector3.Transform(Vector3.UnitZ, to);
        return float.RadiansToDegrees(Math.Abs(MathF.Atan2((a.Z * b.X) - (a.X * b.Z), (a.X * b.X) + (a.Z * b.Z))));
    }
}
