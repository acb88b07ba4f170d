namespace Veltrix.Pet;

// Staying on the ground, and swimming in water.
public abstract partial class PetBase : ITriggerHandler
{
    private const string WATER = "Water";

    /// <summary>Maximum height above the water's surface at which it starts to swim.</summary>
    private const float HEIGHT_TOLERANCE = 0.001f;

    /// <summary>Height difference above which it rises or sinks faster.</summary>
    private const float FAST_HEIGHT_DIFFERENCE = 5f;

    /// <summary>Fraction of its height that is under water while it swims.</summary>
    protected const float SUBMERGED_FRACTION = 0.45f;

    /// <summary>Fraction of the remaining distance that it sinks or rises per second in the water.</summary>
    private const float SINK_FRACTION_PER_SECOND = 5f;

    /// <summary>Speed at which it rises and sinks during a flight, in units per second.</summary>
    public float _HeightTweenSpeed = 1.5f;

    protected Vector3 mCurrentGroundNormal = Vector3.UnitY;

    private SceneObject? mWaterObject;

    /// <summary>Height before the last step along its path.</summary>
    private float mPrevHeight;

    /// <summary>The water in which it swims; null on land.</summary>
    public SceneObject? pWaterObject
    {
        get => mWaterObject == null ? null : mWaterObject;
        set => mWaterObject = value;
    }

    /// <summary>Whether it follows the ground instead of the height of its path.</summary>
    protected virtual bool pIsKeptOnGround => true;

    public void SetGroundNormal(Vector3 normal) => mCurrentGroundNormal = normal;

    public override void SetPosOnSpline(float p)
    {
        mPrevHeight = transform.Position.Y;
        base.SetPosOnSpline(p);
        if (pIsKeptOnGround)
        {
            transform.Position = transform.Position with { Y = mPrevHeight };
            FallToGround();
        }
    }

    public override float GetGroundHeight()
    {
        float ground = Utilities.GetGroundHeight(transform.Position + (Vector3.UnitY * GroundCheckStartHeight), GroundCheckDist);
        return float.IsFinite(ground) ? ground : 0f;
    }

    /// <summary>Puts the pet on the ground, or at its flying or hovering height above it.</summary>
    public virtual void FallToGround()
    {
        Vector3 position = transform.Position;
        float start = position.Y + GroundCheckStartHeight;
        if (mIsFlying && mMoveToTransform != null && mMoveToTransform.Position.Y > start + GroundCheckStartHeight)
        {
            start = mMoveToTransform.Position.Y + GroundCheckStartHeight;
        }
        Collider? ground = Utilities.GetGroundHeight(position with { Y = start }, GroundCheckDist, out float height, out Vector3 normal);
        if (ground != null)
        {
            mCurrentGroundNormal = ground.Owner.Tag == "NoOrient" ? Vector3.UnitY : normal;
            height = mIsFlying ? TweenY(height + mCurHeightOff) : height + (_CanFly && _Hover ? _HoverHeight : 0f);
        }
        else
        {
            mCurrentGroundNormal = Vector3.UnitY;
            height = mMoveToTransform != null ? TweenY(mMoveToTransform.Position.Y + mCurHeightOff) : position.Y - GroundCheckDist;
        }
        transform.Position = position with { Y = height };
        if (ground != null)
        {
            CheckSwim(ground);
        }
    }

    /// <summary>Starts swimming when the pet meets water, whose object is at the height of the surface, and stops on any other ground.</summary>
    public virtual void CheckSwim(Collider collider)
    {
        bool isWater = IsWater(collider);
        // Also true for water that was destroyed with its scene, so that swimming ends on the next ground.
        bool isSwimming = !ReferenceEquals(mWaterObject, null);
        if (isWater == isSwimming || (isWater && transform.Position.Y > collider.Transform.Position.Y + HEIGHT_TOLERANCE))
        {
            return;
        }
        mWaterObject = isWater ? collider.Owner : null;
        ApplySwim(isWater);
        if (mState == Character_State.idle)
        {
            PlayIdleAnimation();
        }
        else if (mState == Character_State.move)
        {
            PlayFlyOrMoveAnimation();
        }
    }

    public virtual void ApplySwim(bool apply) => _IdleAnimName = apply ? _AnimNameSwim : _AnimNameIdle;

    // Other triggers, such as that of a gate in a pond, don't end swimming.
    public void OnTriggerEntered(Collider other)
    {
        if (IsWater(other))
        {
            CheckSwim(other);
        }
    }

    public void OnTriggerStayed(Collider other) => OnTriggerEntered(other);

    /// <summary>Lowers the body into the water, whose surface counts as the ground.</summary>
    protected void SinkIntoWater(Transform? body, float height)
    {
        if (body == null)
        {
            return;
        }
        float depth = pWaterObject == null ? 0f : height * SUBMERGED_FRACTION;
        int bottomLayers = Utilities.GetGroundRayCheckLayers() & ~Utilities.GetLayerMask(WATER);
        if (depth > 0f && Runtime.Current.Colliders.CastDown(transform.Position, out RayHit hit, depth, bottomLayers))
        {
            depth = hit.Distance;
        }
        Vector3 position = body.LocalPosition;
        if (MathF.Abs(position.Y + depth) > HEIGHT_TOLERANCE)
        {
            body.LocalPosition = position with { Y = ApproachSwimHeight(position.Y, -depth) };
        }
    }

    /// <summary>Returns the height in this frame of a body that sinks or rises to another height in the water.</summary>
    protected static float ApproachSwimHeight(float height, float target) =>
        float.Lerp(height, target, Math.Min(1f, Runtime.Current.Time.Delta * SINK_FRACTION_PER_SECOND));

    private static bool IsWater(Collider collider) => collider.Owner.Layer == Utilities.GetLayer(WATER);

    /// <summary>Returns the next height on the way to another one.</summary>
    private float TweenY(float target)
    {
        float difference = target - mPrevHeight;
        float speedFactor = Math.Abs(difference) > FAST_HEIGHT_DIFFERENCE ? (Math.Abs(difference) / 10f) + 1f : 1f;
        float step = Runtime.Current.Time.Delta * _HeightTweenSpeed * speedFactor;
        return mPrevHeight + Math.Clamp(difference, -step, step);
    }
}
