using Veltrix.Pet;

namespace Brindlemoor.Sanctuary;

/// <summary>A ball that the player has thrown. The pet runs after it and brings it back.</summary>
public class ThrownBall : Component
{
    private const float RADIUS = 0.1f;

    /// <summary>What a bounce leaves of the speed.</summary>
    private const float BOUNCE = 0.55f;

    /// <summary>Slower than this it doesn't bounce any more.</summary>
    private const float LEAST_BOUNCE = 1f;

    /// <summary>After so many seconds nobody waits for the pet any longer.</summary>
    private const float PATIENCE = 25f;

    /// <summary>How near the pet's mouth has to come.</summary>
    private const float REACH = 0.35f;

    private SanctuaryPet? mPet;
    private Action<bool>? mWhenDone;
    private Body? mBody;
    private AIBehavior_NavigateTo? mWay;

    /// <summary>The ground below the ball, to which the pet can go.</summary>
    private Transform? mSpot;

    private Vector3 mVelocity;
    private float mSeconds;
    private bool mIsCaught;

    /// <param name="pet">Who shall fetch it.</param>
    /// <param name="velocity">In metres a second.</param>
    /// <param name="whenDone">Gets whether the pet has brought it back.</param>
    public void Throw(SanctuaryPet pet, Vector3 velocity, Action<bool> whenDone)
    {
        (mPet, mWhenDone, mVelocity) = (pet, whenDone, velocity);
        Owner.Layer = Math.Max(0, Utilities.GetLayer("IgnoreGroundRay"));
        Owner.Add<SphereCollider>().Radius = RADIUS;
        mBody = Owner.Add<Body>();
        mBody.Velocity = velocity;
        mSpot = new SceneObject("BallSpot").Transform;
        FollowBall();
        pet.AIActor!.SetState(AISanctuaryPetFSM.PET_PLAY);
        Send(new AITarget(mSpot));
    }

    /// <summary>The game is over, whoever has the ball.</summary>
    public void End(bool isFetched)
    {
        Action<bool>? whenDone = mWhenDone;
        mWhenDone = null;
        if (whenDone is null)
        {
            return;
        }
        Forget();
        if (mPet != null && mPet.AIActor!._State == AISanctuaryPetFSM.PET_PLAY)
        {
            mPet.AIActor.SetState(AISanctuaryPetFSM.NORMAL);
        }
        Destroy(Owner);
        whenDone(isFetched);
    }

    protected override void OnFrame()
    {
        if (mWhenDone is null)
        {
            return;
        }
        mSeconds += Runtime.Current.Time.Delta;
        if (mPet == null || mPet.AIActor!._State != AISanctuaryPetFSM.PET_PLAY || mSeconds > PATIENCE)
        {
            // It is ridden, or swims.
            End(isFetched: false);
            return;
        }
        if (!mIsCaught)
        {
            Bounce();
            FollowBall();
        }
        if (mWay!.State != AIBehaviorState.COMPLETED)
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
            Send(new AITarget { TargetType = TargetTypes.AVATAR_TARGET });
        }
        else
        {
            Send(new AITarget(mSpot!));
        }
    }

    protected override void OnDestroyed()
    {
        Forget();
        if (mSpot != null)
        {
            Destroy(mSpot.Owner);
        }
    }

    private void Send(AITarget target)
    {
        SceneObject? old = mWay == null ? null : mWay.Owner;
        var goal = new SceneObject("FetchBall");
        AIEvaluator wish = goal.Add<AIEvaluator>();
        float speed = Math.Max(mPet!.pRunSpeed, 3f);
        mWay = goal.Add<AIBehavior_NavigateTo>();
        (mWay._Target, mWay._ArriveDistance, mWay._HeadBoneName) = (target, REACH, mPet.GetHeadBoneName());
        AIBehavior_PathTo path = goal.Add<AIBehavior_PathTo>();
        (path._WalkSpeed, path._RunSpeed, path._WalkWhenCloserThan, path._RunWhenFartherThan) = (speed, speed, 0f, 0.1f);
        mPet.AIActor!.PushPetPlayGoal(wish, false);
        if (old != null)
        {
            Destroy(old);
        }
    }

    private void Forget()
    {
        if (mWay == null)
        {
            return;
        }
        if (mPet != null && mPet.AIActor != null)
        {
            mPet.AIActor.RemovePetPlayGoal(mWay.Get<AIEvaluator>()!);
        }
        Destroy(mWay.Owner);
        mWay = null;
    }

    private bool IsInReach(SanctuaryPet pet) => Transform.Position.Y - mSpot!.Position.Y < (pet.pCurAgeData?._ClickHeight ?? 1f);

    private void Bounce()
    {
        Vector3 now = mBody!.Velocity;
        if (mVelocity.Y < -LEAST_BOUNCE && now.Y > mVelocity.Y / 2f)
        {
            now = (mVelocity * BOUNCE) with { Y = -mVelocity.Y * BOUNCE };
            mBody.Velocity = now;
        }
        mVelocity = now;
    }

    private void FollowBall()
    {
        float ground = Utilities.GetGroundHeight(Transform.Position, 30f);
        mSpot!.Position = Transform.Position with { Y = float.IsFinite(ground) ? ground : Transform.Position.Y };
    }
}
