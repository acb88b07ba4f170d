using Veltrix.Pet;

namespace Veltrix.Avatars;

// Swimming.
public partial class AvatarController : ITriggerHandler
{
    /// <summary>From this age on pets carry a rider.</summary>
    private const int RIDING_AGE = 2;

    private const float SECONDS_BETWEEN_SPLASHES = 1f;

    private SceneObject? mWaterObject;
    private SceneObject? mWaterParticles;
    private SwimAnimState mSwimAnimState;
    private float mWaterCheckTime;

    /// <summary>How deep the figure stands in the water before it swims.</summary>
    private float pDepth => _Height * transform.WorldScale.Y;

    public void OnTriggerEntered(Collider other) => OnTriggerStayed(other);

    public void OnTriggerStayed(Collider other)
    {
        if (mState == AvatarState.NONE)
        {
            return;
        }
        if (other.Owner.Layer == Utilities.GetLayer(WATER))
        {
            EnterWater(other);
        }
        else if (other.Owner.Tag == WALL && mSubState != AvatarSubState.WALLCLIMB && !pPlayerMounted)
        {
            TakeHoldOfWall();
        }
    }

    public void OnTriggerLeft(Collider other)
    {
        if (mWaterObject == null || other.Owner != mWaterObject)
        {
            return;
        }
        if (IsFlyingOrGliding() && mFlyingState != FlyingState.TakeOffGliding)
        {
            SetFlyingState(FlyingState.Normal);
        }
        ApplySwimAnim(SwimAnimState.NONE);
        mWaterObject = null;
    }

    /// <summary>Shows how the figure moves the water.</summary>
    public void ApplySwimAnim(SwimAnimState newState)
    {
        if (newState == mSwimAnimState)
        {
            return;
        }
        mSwimAnimState = newState;
        StopParticles(mWaterParticles);
        mWaterParticles = null;
        if (_SwimParticleBone == null)
        {
            VlxDebug.LogError("_SwimParticleBone not set to attach water particle.");
            return;
        }
        SceneObject? effect = newState switch
        {
            SwimAnimState.IDLE => _SwimIdleParticle,
            SwimAnimState.SWIM => _SwimParticle,
            SwimAnimState.SPLASH => _WaterSplashParticle,
            _ => null,
        };
        mWaterParticles = PlayParticles(effect, _SwimParticleBone.Position + new Vector3(0f, 0.4f, 0f));
        if (mWaterParticles != null)
        {
            mWaterParticles.Transform.SetParent(_SwimParticleBone);
        }
    }

    public void UpdateWaterSplash()
    {
        bool isSwimming = mSubState == AvatarSubState.SWIMMING && !pPlayerMounted;
        if (!isSwimming && !(IsFlyingOrGliding() && pVelocity.Length() > 5f))
        {
            return;
        }
        Vector3 surface = transform.Position;
        if (mWaterObject != null)
        {
            surface.Y = mWaterObject.Transform.Position.Y;
        }
        else if (!Runtime.Current.Colliders.CastDown(transform.Position + new Vector3(0f, 0.5f, 0f), out RayHit hit, 5.5f, Utilities.GetGroundRayCheckLayers()))
        {
            mWaterCheckTime = 0f;
            return;
        }
        else if (hit.Collider.Owner.Tag != WATER)
        {
            return;
        }
        else
        {
            surface = hit.Point;
        }
        if (!isSwimming)
        {
            PlayParticleAtPos(_WaterSkimParticle, surface, transform.Rotation);
        }
        else if (mSwimAnimState == SwimAnimState.NONE)
        {
            ApplySwimAnim(SwimAnimState.SPLASH);
            mWaterCheckTime = 0f;
        }
        else if (mWaterCheckTime >= SECONDS_BETWEEN_SPLASHES)
        {
            ApplySwimAnim(pVelocity.Length() < 0.2f ? SwimAnimState.IDLE : SwimAnimState.SWIM);
        }
        mWaterCheckTime += Runtime.Current.Time.Delta;
    }

    private void EnterWater(Collider water)
    {
        SceneObject volume = water.Owner;
        bool hasPet = FindPet(out SanctuaryPet? pet);
        if (!IsFlyingOrGliding() && pPlayerMounted && pIsPlayers && hasPet && !pet!.IsSwimming())
        {
            pet.CheckSwim(water);
            SetFlyingState(FlyingState.SkimOverWater);
        }
        if (mSubState is AvatarSubState.SWIMMING or AvatarSubState.UWSWIMMING)
        {
            mWaterObject = volume;
            return;
        }
        float top = volume.Transform.Position.Y;
        if (!IsFlyingOrGliding())
        {
            if (top - transform.Position.Y <= pDepth)
            {
                mWaterObject = volume;
                return;
            }
        }
        else if (mSubState == AvatarSubState.GLIDING && pFlightSpeed < _FlySpeedLimitToSwim)
        {
            OnGlideLanding();
        }
        else
        {
            mWaterObject = volume;
            // Who takes off from the water is slow, and still touches it.
            if (mFlyingState == FlyingState.TakeOffGliding)
            {
                return;
            }
            if (hasPet && pet!.pAge >= RIDING_AGE && pFlightSpeed < _FlySpeedLimitToSwim)
            {
                pet.OnFlyLanding(Owner);
            }
            SetFlyingState(FlyingState.SkimOverWater);
            return;
        }
        BeginSwim(volume, top);
    }

    private void BeginSwim(SceneObject volume, float top)
    {
        if (pIsPlayers && mState is AvatarState.ATTACK or AvatarState.JUMPBACK or AvatarState.TAKEHIT)
        {
            AvAvatar.pInputEnabled = true;
        }
        // Near the shore the bottom is higher than that.
        pController.Move(new Vector3(0f, top - pDepth - transform.Position.Y, 0f));
        pState = AvatarState.IDLE;
        pSubState = AvatarSubState.SWIMMING;
        pCurrentAnim = "none";
        mHasLetGo = false;
        if (pPlayerMounted)
        {
            ApplySwimAnim(SwimAnimState.NONE);
        }
        mWaterObject = volume;
    }

    /// <summary>Who touches the bottom stands up where it is not too deep.</summary>
    private void LeaveShallowWater()
    {
        if (mWaterObject == null)
        {
            VlxDebug.LogError($"Avatar {Name} in swim state, but no swim object");
        }
        else if (mWaterObject.Transform.Position.Y - transform.Position.Y > pDepth)
        {
            return;
        }
        pSubState = AvatarSubState.NORMAL;
        ApplySwimAnim(SwimAnimState.NONE);
        mWaterObject = null;
    }

    /// <summary>Keeps a swimmer's head above the water.</summary>
    private void Float()
    {
        if (mWaterObject == null || pCurrentStateData is not { } record)
        {
            return;
        }
        float below = mWaterObject.Transform.Position.Y - transform.Position.Y - (record._Height * transform.WorldScale.Y);
        if (below > 0f)
        {
            transform.Position += new Vector3(0f, Math.Min(below, Runtime.Current.Time.Delta), 0f);
        }
    }
}
