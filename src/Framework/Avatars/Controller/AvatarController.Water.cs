/*
 * Starts and ends swimming from trigger contacts and the height of the water, and shows the
 * matching particle effects. Contact with water goes through EnterWater, which lets the figure
 * wade, begin to swim or skim over the surface in flight. After BeginSwim has changed the
 * sub-state, UpdateWaterSplash picks the effect, RiseToSurface lifts the figure, and
 * StopSwimmingInShallowWater returns it to the normal sub-state. They share mWaterObject, whose Y
 * position counts as the water level; depth is that level minus the figure's own Y. The same
 * trigger contacts also start a climb on a wall.
 */
using Veltrix.Pet;

namespace Veltrix.Avatars;

// Swimming.
public partial class AvatarController : ITriggerHandler
{
    /// <summary>Minimum age of a pet that carries a rider.</summary>
    private const int MIN_RIDING_AGE = 2;

    /// <summary>Duration of the splash when the figure begins to swim.</summary>
    private const float SPLASH_SECONDS = 1f;

    /// <summary>
    /// The water that the figure touches. It is also set while wading or skimming, so a value here
    /// does not mean that the figure swims.
    /// </summary>
    private SceneObject? mWaterObject;
    private SceneObject? mWaterParticles;
    private SwimAnimState mSwimAnimState;
    /// <summary>
    /// Seconds counted by UpdateWaterSplash; they decide when the splash gives way to the idle or
    /// swim effect.
    /// </summary>
    private float mWaterCheckTime;

    /// <summary>Depth of the water in which the figure starts to swim.</summary>
    private float pSwimDepth => _Height * transform.WorldScale.Y;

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
            ClimbReachedWall();
        }
    }

    public void OnTriggerLeft(Collider other)
    {
        // Leaving a volume other than the remembered one changes nothing, so overlapping volumes
        // do not cancel each other.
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

    /// <summary>Shows the water effect for a swimming state.</summary>
    public void ApplySwimAnim(SwimAnimState newState)
    {
        if (newState == mSwimAnimState)
        {
            return;
        }
        // Stored before the bone is checked, so a missing bone is logged once per change of state
        // and not on each call.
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
        // A rider does not count as swimming and can only get the skim effect, when flying faster
        // than 5.
        bool isSwimming = mSubState == AvatarSubState.SWIMMING && !pPlayerMounted;
        if (!isSwimming && !(IsFlyingOrGliding() && pVelocity.Length() > 5f))
        {
            return;
        }
        Vector3 surface = transform.Position;
        // Without a known volume, a ray from 0.5 above the figure looks for water down to 5 below
        // it.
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
        else if (mWaterCheckTime >= SPLASH_SECONDS)
        {
            ApplySwimAnim(pVelocity.Length() < 0.2f ? SwimAnimState.IDLE : SwimAnimState.SWIM);
        }
        mWaterCheckTime += Runtime.Current.Time.Delta;
    }

    private void EnterWater(Collider water)
    {
        SceneObject volume = water.Owner;
        bool hasPet = FindPet(out SanctuaryPet? pet);
        if (!IsFlyingOrGliding() && pPlayerMounted && pIsCurrentPlayer && hasPet && !pet!.IsSwimming())
        {
            pet.CheckSwim(water);
            SetFlyingState(FlyingState.SkimOverWater);
        }
        // A swimmer only adopts the volume touched last, so it can pass from one to another
        // without starting to swim again.
        if (mSubState is AvatarSubState.SWIMMING or AvatarSubState.UWSWIMMING)
        {
            mWaterObject = volume;
            return;
        }
        float waterLevel = volume.Transform.Position.Y;
        if (!IsFlyingOrGliding())
        {
            // With a swim depth of 1.5 and water at 10, a figure at 8.5 still wades, while one at
            // 8.4 swims and is moved up by 0.1.
            if (waterLevel - transform.Position.Y <= pSwimDepth)
            {
                mWaterObject = volume;
                return;
            }
        }
        else if (mSubState == AvatarSubState.GLIDING && pFlightSpeed < _FlySpeedLimitToSwim)
        {
            // A slow glide ends here and goes on to BeginSwim, whatever the depth.
            OnGlideLanding();
        }
        else
        {
            mWaterObject = volume;
            // A figure that takes off from the water is slow and still touches it.
            if (mFlyingState == FlyingState.TakeOffGliding)
            {
                return;
            }
            if (hasPet && pet!.pAge >= MIN_RIDING_AGE && pFlightSpeed < _FlySpeedLimitToSwim)
            {
                pet.OnFlyLanding(Owner);
            }
            SetFlyingState(FlyingState.SkimOverWater);
            return;
        }
        BeginSwim(volume, waterLevel);
    }

    private void BeginSwim(SceneObject volume, float waterLevel)
    {
        // Must come before the state becomes IDLE below, which would hide that an attack, jump
        // back or hit was interrupted.
        if (pIsCurrentPlayer && mState is AvatarState.ATTACK or AvatarState.JUMPBACK or AvatarState.TAKEHIT)
        {
            AvAvatar.pInputEnabled = true;
        }
        // Moves instead of setting the position, because the bottom may be higher near the shore.
        pController.Move(new Vector3(0f, waterLevel - pSwimDepth - transform.Position.Y, 0f));
        pState = AvatarState.IDLE;
        pSubState = AvatarSubState.SWIMMING;
        pCurrentAnim = "none";
        mHasJumpedOffWall = false;
        if (pPlayerMounted)
        {
            ApplySwimAnim(SwimAnimState.NONE);
        }
        mWaterObject = volume;
    }

    /// <summary>Ends swimming when the figure touches the bottom and the water is shallow enough to stand.</summary>
    private void StopSwimmingInShallowWater()
    {
        // Without a volume the depth is unknown; the error is logged and swimming ends all the
        // same.
        if (mWaterObject == null)
        {
            VlxDebug.LogError($"Avatar {Name} in swim state, but no swim object");
        }
        else if (mWaterObject.Transform.Position.Y - transform.Position.Y > pSwimDepth)
        {
            return;
        }
        pSubState = AvatarSubState.NORMAL;
        ApplySwimAnim(SwimAnimState.NONE);
        mWaterObject = null;
    }

    /// <summary>Keeps a swimmer's head above the water.</summary>
    private void RiseToSurface()
    {
        if (mWaterObject == null || pCurrentStateData is not { } stateData)
        {
            return;
        }
        // Uses the height from the movement data, not the depth at which swimming starts.
        float excessDepth = mWaterObject.Transform.Position.Y - transform.Position.Y - (stateData._Height * transform.WorldScale.Y);
        if (excessDepth > 0f)
        {
            // Rises by at most one unit per second and never past the target. An excess of 0.15
            // with frames of 0.02 s takes eight calls, the last one moving 0.01.
            transform.Position += new Vector3(0f, Math.Min(excessDepth, Runtime.Current.Time.Delta), 0f);
        }
    }
}
