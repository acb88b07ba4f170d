/*
 * Adds a flight beside the avatar to the ground path of the base class; mTargetFlying tells which
 * of the two is under way. OnStart decides this: for a flight it leaves out the base start,
 * otherwise the base class does the walking and calls GetSpeed and SetDestination here. When the
 * avatar lands, Think has the pet teleported and goes INACTIVE, so that the next Think runs
 * OnStart and chooses again.
 */
namespace Veltrix.Pet;

/// <summary>Leads a pet to a target. If the avatar is flying when this starts, the pet flies beside it until the avatar lands.</summary>
public class AIBehavior_PetPathTo : AIBehavior_PathTo
{
    /// <summary>Degrees per second.</summary>
    private const float TURN_SPEED = 860f;

    private const float FADE_SECONDS = 0.2f;

    /// <summary>Whether it is enough that the pet's head reaches the target.</summary>
    public bool _UseHeadBone;

    public float _FlyingSpeed = 7f;
    public string _FlyForwardAnim = "FlyForward";
    public string _FlyIdleAnim = "FlyIdle";

    /// <summary>How far to the right of the avatar it flies.</summary>
    public float _PetDistance = 1f;

    private SanctuaryPet? mPet;
    /// <summary>
    /// Set only by OnStart and cleared on landing, so an avatar that takes off while the pet walks
    /// changes nothing before the next start.
    /// </summary>
    private bool mTargetFlying;

    public override void OnStart(AIActor Actor)
    {
        mPet = Actor.pPet;
        StandOnGround();
        mTargetFlying = IsLeaderFlying();
        if (mTargetFlying)
        {
            _Target.Actor = Actor;
            State = AIBehaviorState.ACTIVE;
            return;
        }
        base.OnStart(Actor);
        if (_UseHeadBone && mPet != null)
        {
            // Has to follow base.OnStart, which sets mBone from _BoneName. The distance to this
            // bone is added to the arrival distance.
            mBone = Actor.FindBone("", isHead: true);
        }
    }

    public override AIBehaviorState Think(AIActor Actor)
    {
        if (State == AIBehaviorState.INACTIVE)
        {
            OnStart(Actor);
        }
        if (!mTargetFlying || mPet == null)
        {
            return base.Think(Actor);
        }
        if (IsLeaderFlying())
        {
            // mAvatar can't be null here, as IsLeaderFlying has just checked it.
            string clip = FlyBeside(Actor, mPet.mAvatar!) ? _FlyForwardAnim : _FlyIdleAnim;
            if (!Actor.IsPlaying(clip))
            {
                Actor.FadeTo(clip, FADE_SECONDS, stopsAll: true);
            }
            return SetState(AIBehaviorState.ACTIVE);
        }
        mTargetFlying = false;
        Actor.FadeTo(_IdleStandAnim, FADE_SECONDS, stopsAll: true);
        mPet.SetAvatar(mPet.mAvatar, spawnTeleportEffect: false, teleportPet: true);
        return SetState(AIBehaviorState.INACTIVE);
    }

    public override void OnTerminate(AIActor Actor)
    {
        if (mTargetFlying)
        {
            // The base start was left out for the flight, so its clean-up is too. INACTIVE makes a
            // later Think start afresh.
            State = AIBehaviorState.INACTIVE;
            return;
        }
        base.OnTerminate(Actor);
        StandOnGround();
    }

    protected override float GetSpeed(AIActor Actor)
    {
        if (Actor.pAgeData is { } age)
        {
            (_WalkSpeed, _RunSpeed) = (age._WalkSpeed, age._RunSpeed);
        }
        (float walkWhenCloserThan, float runWhenFartherThan) = (_WalkWhenCloserThan, _RunWhenFartherThan);
        float followDistance = _WalkWithAvatarSpeed && mPet != null ? mPet._FollowFrontDistance : 0f;
        // The base method reads these fields, so they are raised just for the call: a follow
        // distance of 3 turns the limits 7 and 10 into 10 and 13. Without restoring them they
        // would grow with each Think.
        _WalkWhenCloserThan += followDistance;
        _RunWhenFartherThan += followDistance;
        float speed = base.GetSpeed(Actor);
        (_WalkWhenCloserThan, _RunWhenFartherThan) = (walkWhenCloserThan, runWhenFartherThan);
        return speed;
    }

    protected override void SetDestination(Vector3 destination)
    {
        base.SetDestination(destination);
        // On a link the base class moves the creature straight to the link's end, height included,
        // so the pet's height is left alone.
        if (!IsOnLink && mPet != null)
        {
            mPet.FallToGround();
            mPet.MoveToHeight(destination.Y);
        }
    }

    private bool IsLeaderFlying() =>
        _Target.TargetType == TargetTypes.AVATAR
            && mPet != null
            && !mPet.pIsFlightless
            && mPet.mAvatar != null
            && IAvatarMotion.Of(mPet.mAvatar.Owner) is var leader
            && !IsNullOrDestroyed(leader)
            && leader.IsFlyingOrGliding();

    private void StandOnGround()
    {
        if (mPet != null)
        {
            mPet.MoveToHeight(0f);
            mPet.FallToGround();
        }
    }

    /// <summary>Moves towards the position beside the avatar, slower as it gets closer; returns false once it is there.</summary>
    private bool FlyBeside(AIActor actor, Transform avatar)
    {
        Vector3 goal = _Target.GetLocation() + (avatar.Right * _PetDistance);
        Vector3 offset = goal - actor.transform.Position;
        if (offset.Length() <= 0.0001f)
        {
            return false;
        }
        // Covers a fraction of the offset: 7 * 0.02 s / 1 is 14% per frame, so _FlyingSpeed is the
        // speed at _PetDistance from the goal. The cap of 1 prevents overshooting, and 0.01
        // prevents a division by zero.
        actor.transform.Position += offset * Math.Min(1f, _FlyingSpeed * actor.DeltaTime / Math.Max(_PetDistance, 0.01f));
        Vector3 remaining = goal - actor.transform.Position;
        // An offset straight up or down gives no direction to turn to.
        if (Math.Abs(remaining.X) > 0.0001f || Math.Abs(remaining.Z) > 0.0001f)
        {
            actor.TurnTo(Rotations.FromDirection(remaining, Vector3.UnitY), TURN_SPEED);
        }
        return true;
    }
}
