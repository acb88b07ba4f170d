namespace Veltrix.Pet;

/// <summary>Keeps the creature on the ground, or partly under water. It never completes.</summary>
public class AIBehavior_FallToGround : AIBehavior
{
    // Height above the creature at which the search for the ground starts, and how far down it goes.
    public float _GroundCheckStartHeight = 2f;
    public float _GroundCheckDist = 20f;

    /// <summary>How deep the creature sinks into water.</summary>
    public float _WaterSinkHeight = 0.35f;

    /// <summary>Units per second at which it approaches the avatar's height where there is no ground.</summary>
    public float _HeightTweenSpeed = 1.5f;

    private Transform? mMoveToTransform;
    private int mWaterLayer = -1;

    public override void OnStart(AIActor Actor)
    {
        mWaterLayer = Utilities.GetLayer("Water");
        mMoveToTransform = Actor.GetAvatar();
        base.OnStart(Actor);
    }

    public override AIBehaviorState Think(AIActor Actor)
    {
        if (!Actor.IsFlying())
        {
            FallToGround(Actor.transform);
        }
        return AIBehaviorState.ACTIVE;
    }

    public override void OnTerminate(AIActor Actor)
    {
        base.OnTerminate(Actor);
        if (!Actor.IsFlying())
        {
            FallToGround(Actor.transform);
        }
    }

    protected virtual void FallToGround(Transform tr)
    {
        Vector3 position = tr.Position;
        Vector3 start = position + (Vector3.UnitY * _GroundCheckStartHeight);
        Collider? ground = Utilities.GetGroundHeight(start, _GroundCheckDist, out float height);
        if (ground != null)
        {
            position.Y = height - (ground.Owner.Layer == mWaterLayer ? _WaterSinkHeight : 0f);
        }
        else
        {
            position.Y = mMoveToTransform == null ? start.Y - _GroundCheckDist : TweenY(position.Y, mMoveToTransform.Position.Y);
        }
        tr.Position = position;
    }

    /// <summary>Returns the next height on the way to another one. The speed increases with the distance.</summary>
    private float TweenY(float from, float to)
    {
        float difference = to - from;
        float maxStep = _HeightTweenSpeed * Runtime.Current.Time.Delta * (Math.Abs(difference) > 5f ? (Math.Abs(difference) / 10f) + 1f : 1f);
        return from + Math.Clamp(difference, -maxStep, maxStep);
    }
}
