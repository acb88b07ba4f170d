namespace Veltrix.Pet;

// How it keeps to the ground, and swims where that is water.
public abstract partial class PetBase : ITriggerHandler
{
    private const string WATER = "Water";

    /// <summary>How far above the surface it may be to get into the water.</summary>
    private const float LEAST_DEPTH = 0.001f;

    /// <summary>Where it has to rise or sink further than this, it is faster.</summary>
    private const float FAR_HEIGHT = 5f;

    /// <summary>The share of its height that lies in the water when it swims, and how fast it gets there.</summary>
    private const float SUNK = 0.45f, SINKING = 5f;

    /// <summary>How fast it comes to its height in a flight.</summary>
    public float _HeightTweenSpeed = 1.5f;

    protected Vector3 mCurrentGroundNormal = Vector3.UnitY;

    private SceneObject? mWaterObject;

    /// <summary>How high it was before it was moved along its path.</summary>
    private float mPrevHeight;

    /// <summary>The water in which it swims.</summary>
    public SceneObject? pWaterObject
    {
        get => mWaterObject == null ? null : mWaterObject;
        set => mWaterObject = value;
    }

    /// <summary>On its way it keeps to the ground, and not to the height of its path.</summary>
    protected virtual bool pKeepsToGround => true;

    public void SetGroundNormal(Vector3 normal) => mCurrentGroundNormal = normal;

    public override void SetPosOnSpline(float p)
    {
        mPrevHeight = transform.Position.Y;
        base.SetPosOnSpline(p);
        if (pKeepsToGround)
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

    /// <summary>Comes down to the ground, or to its height above it.</summary>
    public virtual void FallToGround()
    {
        Vector3 place = transform.Position;
        float start = place.Y + GroundCheckStartHeight;
        if (mIsFlying && mMoveToTransform != null && mMoveToTransform.Position.Y > start + GroundCheckStartHeight)
        {
            start = mMoveToTransform.Position.Y + GroundCheckStartHeight;
        }
        Collider? ground = Utilities.GetGroundHeight(place with { Y = start }, GroundCheckDist, out float height, out Vector3 normal);
        if (ground != null)
        {
            mCurrentGroundNormal = ground.Owner.Tag == "NoOrient" ? Vector3.UnitY : normal;
            height = mIsFlying ? TweenY(height + mCurHeightOff) : height + (_CanFly && _Hover ? _HoverHeight : 0f);
        }
        else
        {
            mCurrentGroundNormal = Vector3.UnitY;
            height = mMoveToTransform != null ? TweenY(mMoveToTransform.Position.Y + mCurHeightOff) : place.Y - GroundCheckDist;
        }
        transform.Position = place with { Y = height };
        if (ground != null)
        {
            CheckSwim(ground);
        }
    }

    /// <summary>Begins to swim where it meets water, whose object lies at the surface, and ends it on ground of another kind.</summary>
    public virtual void CheckSwim(Collider collider)
    {
        bool isWater = IsWater(collider);
        // Water that has gone with its scene is left on the next ground.
        bool isSwimming = !ReferenceEquals(mWaterObject, null);
        if (isWater == isSwimming || (isWater && transform.Position.Y > collider.Transform.Position.Y + LEAST_DEPTH))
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
            PlayClipOfMove();
        }
    }

    public virtual void ApplySwim(bool apply) => _IdleAnimName = apply ? _AnimNameSwim : _AnimNameIdle;

    // Triggers of other kinds, such as those of a gate in a pond, don't end a swim.
    public void OnTriggerEntered(Collider other)
    {
        if (IsWater(other))
        {
            CheckSwim(other);
        }
    }

    public void OnTriggerStayed(Collider other) => OnTriggerEntered(other);

    /// <summary>Has its body lie in the water, whose surface is its ground.</summary>
    protected void SinkIntoWater(Transform? body, float height)
    {
        if (body == null)
        {
            return;
        }
        float depth = pWaterObject == null ? 0f : height * SUNK;
        int bottom = Utilities.GetGroundRayCheckLayers() & ~Utilities.GetLayerMask(WATER);
        if (depth > 0f && Runtime.Current.Colliders.CastDown(transform.Position, out RayHit hit, depth, bottom))
        {
            depth = hit.Distance;
        }
        Vector3 place = body.LocalPosition;
        if (MathF.Abs(place.Y + depth) > LEAST_DEPTH)
        {
            body.LocalPosition = place with { Y = float.Lerp(place.Y, -depth, Math.Min(1f, Runtime.Current.Time.Delta * SINKING)) };
        }
    }

    private static bool IsWater(Collider collider) => collider.Owner.Layer == Utilities.GetLayer(WATER);

    /// <summary>The next height on the way to another one.</summary>
    private float TweenY(float target)
    {
        float way = target - mPrevHeight;
        float haste = Math.Abs(way) > FAR_HEIGHT ? (Math.Abs(way) / 10f) + 1f : 1f;
        float step = Runtime.Current.Time.Delta * _HeightTweenSpeed * haste;
        return mPrevHeight + Math.Clamp(way, -step, step);
    }
}
