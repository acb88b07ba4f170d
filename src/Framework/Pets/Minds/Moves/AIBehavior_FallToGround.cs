namespace Veltrix.Pet;

/// <summary>Keeps the creature on the ground, or half in the water. It never ends by itself.</summary>
public class AIBehavior_FallToGround : AIBehavior
{
    // From how far above it the ground is looked for, and how far down.
    public float _GroundCheckStartHeight = 2f;
    public float _GroundCheckDist = 20f;

    /// <summary>How deep it lies in water.</summary>
    public float _WaterSinkHeight = 0.35f;

    /// <summary>Units a second by which it nears the height of its figure where there is no ground.</summary>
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
        Vector3 place = tr.Position;
        Vector3 start = place + (Vector3.UnitY * _GroundCheckStartHeight);
        Collider? ground = Utilities.GetGroundHeight(start, _GroundCheckDist, out float height);
        if (ground != null)
        {
            place.Y = height - (ground.Owner.Layer == mWaterLayer ? _WaterSinkHeight : 0f);
        }
        else
        {
            place.Y = mMoveToTransform == null ? start.Y - _GroundCheckDist : TweenY(place.Y, mMoveToTransform.Position.Y);
        }
        tr.Position = place;
    }

    /// <summary>The farther away, the faster.</summary>
    private float TweenY(float from, float to)
    {
        float way = to - from;
        float most = _HeightTweenSpeed * Runtime.Current.Time.Delta * (Math.Abs(way) > 5f ? (Math.Abs(way) / 10f) + 1f : 1f);
        return from + Math.Clamp(way, -most, most);
    }
}
