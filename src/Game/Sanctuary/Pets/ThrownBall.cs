using Veltrix.Pet;

namespace Brindlemoor.Sanctuary;

/// <summary>A ball that the player has thrown. The pet runs after it and brings it back.</summary>
public class ThrownBall : Component
{
    private const float RADIUS = 0.1f;

    /// <summary>Fraction of the speed that is left after a bounce.</summary>
    private const float BOUNCE_FACTOR = 0.55f;

    /// <summary>Speed in metres per second below which the ball doesn't bounce any more.</summary>
    private const float MIN_BOUNCE_SPEED = 1f;

    /// <summary>Seconds after which the game ends even if the pet hasn't brought the ball back.</summary>
    private const float TIMEOUT_SECONDS = 25f;

    /// <summary>Distance in metres at which the pet's mouth can take the ball.</summary>
    private const float CATCH_DISTANCE = 0.35f;

    private SanctuaryPet? mPet;
    private Action<bool>? mOnDone;
    private Body? mBody;
    private AIBehavior_NavigateTo? mNavigation;

    /// <summary>The point on the ground below the ball, to which the pet runs.</summary>
    private Transform? mGroundPoint;

    private Vector3 mVelocity;
    private float mElapsedSeconds;
    private bool mIsCaught;

    /// <param name="pet">The pet that has to fetch the ball.</param>
    /// <param name="velocity">In metres per second.</param>
    /// <param name="onDone">Called at the end, with whether the pet has brought the ball back.</param>
    public void Throw(SanctuaryPet pet, Vector3 velocity, Action<bool> onDone)
    {
        (mPet, mOnDone, mVelocity) = (pet, onDone, velocity);
        Owner.Layer = Math.Max(0, Utilities.GetLayer("IgnoreGroundRay"));
        Owner.Add<SphereCollider>().Radius = RADIUS;
        mBody = Owner.Add<Body>();
        mBody.Velocity = velocity;
        mGroundPoint = new SceneObject("BallSpot").Transform;
        UpdateGroundPoint();
        pet.AIActor!.SetState(AISanctuaryPetFSM.PET_PLAY);
        SendPetTo(new AITarget(mGroundPoint));
    }

    /// <summary>Ends the game, wherever the ball is.</summary>
    public void End(bool isFetched)
    {
        Action<bool>? onDone = mOnDone;
        mOnDone = null;
        if (onDone is null)
        {
            return;
        }
        RemoveGoal();
        if (mPet != null && mPet.AIActor!._State == AISanctuaryPetFSM.PET_PLAY)
        {
            mPet.AIActor.SetState(AISanctuaryPetFSM.NORMAL);
        }
        Destroy(Owner);
        onDone(isFetched);
    }

    protected override void OnFrame()
    {
        if (mOnDone is null)
        {
            return;
        }
        mElapsedSeconds += Runtime.Current.Time.Delta;
        if (mPet == null || mPet.AIActor!._State != AISanctuaryPetFSM.PET_PLAY || mElapsedSeconds > TIMEOUT_SECONDS)
        {
            // The pet is ridden, swims, or has taken too long.
            End(isFetched: false);
            return;
        }
        if (!mIsCaught)
        {
            UpdateBounce();
            UpdateGroundPoint();
        }
        if (mNavigation!.State != AIBehaviorState.COMPLETED)
        {
            return;
        }
        if (mIsCaught)
        {
            mPet.DoDrop(Owner);
            End(isFetched: true);
        }
        else if (IsInReach(mPet))
        {
            mIsCaught = true;
            mPet.DoPickUp(Owner);
            SendPetTo(new AITarget { TargetType = TargetTypes.AVATAR_TARGET });
        }
        else
        {
            SendPetTo(new AITarget(mGroundPoint!));
        }
    }

    protected override void OnDestroyed()
    {
        RemoveGoal();
        if (mGroundPoint != null)
        {
            Destroy(mGroundPoint.Owner);
        }
    }

    private void SendPetTo(AITarget target)
    {
        SceneObject? previousGoal = mNavigation == null ? null : mNavigation.Owner;
        var goal = new SceneObject("FetchBall");
        AIEvaluator evaluator = goal.Add<AIEvaluator>();
        float speed = Math.Max(mPet!.pRunSpeed, 3f);
        mNavigation = goal.Add<AIBehavior_NavigateTo>();
        (mNavigation._Target, mNavigation._ArriveDistance, mNavigation._HeadBoneName) = (target, CATCH_DISTANCE, mPet.GetHeadBoneName());
        AIBehavior_PathTo path = goal.Add<AIBehavior_PathTo>();
        (path._WalkSpeed, path._RunSpeed, path._WalkWhenCloserThan, path._RunWhenFartherThan) = (speed, speed, 0f, 0.1f);
        mPet.AIActor!.PushPetPlayGoal(evaluator, false);
        if (previousGoal != null)
        {
            Destroy(previousGoal);
        }
    }

    private void RemoveGoal()
    {
        if (mNavigation == null)
        {
            return;
        }
        if (mPet != null && mPet.AIActor != null)
        {
            mPet.AIActor.RemovePetPlayGoal(mNavigation.Get<AIEvaluator>()!);
        }
        Destroy(mNavigation.Owner);
        mNavigation = null;
    }

    private bool IsInReach(SanctuaryPet pet) => Transform.Position.Y - mGroundPoint!.Position.Y < (pet.pCurAgeData?._ClickHeight ?? 1f);

    private void UpdateBounce()
    {
        Vector3 velocity = mBody!.Velocity;
        // A ball that has suddenly lost at least half of its falling speed has hit the ground.
        if (mVelocity.Y < -MIN_BOUNCE_SPEED && velocity.Y > mVelocity.Y / 2f)
        {
            velocity = (mVelocity * BOUNCE_FACTOR) with { Y = -mVelocity.Y * BOUNCE_FACTOR };
            mBody.Velocity = velocity;
        }
        mVelocity = velocity;
    }

    private void UpdateGroundPoint()
    {
        float ground = Utilities.GetGroundHeight(Transform.Position, 30f);
        mGroundPoint!.Position = Transform.Position with { Y = float.IsFinite(ground) ? ground : Transform.Position.Y };
    }
}
