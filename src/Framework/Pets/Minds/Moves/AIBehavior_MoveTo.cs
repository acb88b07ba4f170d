namespace Veltrix.Pet;

/// <summary>Goes to a target on the ground in a straight line.</summary>
public class AIBehavior_MoveTo : AIBehavior
{
    /// <summary>Maximum speed of moving down, in units per second; moving up is immediate.</summary>
    private const float MAX_DESCENT_SPEED = 4f;

    /// <summary>A horizontal step shorter than this fraction of a full one counts as being stuck.</summary>
    private const float MIN_STEP_FRACTION = 0.2f;

    /// <summary>Total seconds of being stuck after which it gives up.</summary>
    private const float MAX_STUCK_TIME = 1f;

    public AITarget _Target = new();
    public float _Speed = 3f;

    /// <summary>Degrees per second; 0 for not turning.</summary>
    public float _SpeedToRotateTowardTarget = 360f;

    // Horizontal and vertical distance at which the target counts as reached.
    public float _ClosestDistToReach = 0.05f;
    public float _ClosestDistToReachY = 1f;

    private float mStuckTime;

    public override void OnStart(AIActor Actor)
    {
        _Target.Actor = Actor;
        mStuckTime = 0f;
        base.OnStart(Actor);
    }

    public override AIBehaviorState Think(AIActor Actor)
    {
        Vector3 goal = GetTargetLocation(Actor);
        MoveTowards(Actor, goal);
        if (_SpeedToRotateTowardTarget > 0f)
        {
            Actor.TurnTo(GetTargetRotation(Actor), _SpeedToRotateTowardTarget);
        }
        bool hasArrived = AIActor.FlatDistance(Actor.Position, goal) < _ClosestDistToReach && Math.Abs(goal.Y - Actor.Position.Y) < _ClosestDistToReachY;
        return SetState(hasArrived ? AIBehaviorState.COMPLETED : mStuckTime > MAX_STUCK_TIME ? AIBehaviorState.FAILED : AIBehaviorState.ACTIVE);
    }

    protected virtual float GetMoveSpeed(AIActor Actor) => _Speed;

    protected virtual Vector3 GetTargetLocation(AIActor Actor)
    {
        _Target.Actor = Actor;
        return _Target.GetLocation();
    }

    protected virtual Quaternion GetTargetRotation(AIActor Actor) => Actor.GetFacingRotation(GetTargetLocation(Actor) - Actor.Position);

    private void MoveTowards(AIActor actor, Vector3 goal)
    {
        float step = GetMoveSpeed(actor) * actor.DeltaTime;
        float distance = AIActor.FlatDistance(actor.Position, goal);
        Vector3 next = distance > step ? Vector3.Lerp(actor.Position, goal, step / distance) : goal;
        if (AIActor.FlatDistance(actor.Position, next) < MIN_STEP_FRACTION * step)
        {
            mStuckTime += actor.DeltaTime;
        }
        Vector3 previousPosition = actor.transform.Position;
        actor.transform.Position = next with { Y = previousPosition.Y };
        actor.FallToGround();
        Vector3 ground = actor.transform.Position;
        if (ground.Y < previousPosition.Y)
        {
            actor.transform.Position = ground with { Y = Math.Max(ground.Y, previousPosition.Y - (MAX_DESCENT_SPEED * actor.DeltaTime)) };
        }
    }
}

/// <summary>Steps back from a target and keeps facing it.</summary>
public class AIBehavior_MoveBackwardFrom : AIBehavior_MoveTo
{
    /// <summary>Distance from the target that it moves to.</summary>
    public float _HowFarToMove = 1f;

    /// <summary>Bone that has to reach this distance, instead of the feet.</summary>
    public string _BoneName = "";

    /// <summary>Whether to use the pet's head as the bone.</summary>
    public bool _UseHeadBone;

    public string _WalkAnim = "Walk";

    private Transform? mBone;

    public override void OnStart(AIActor Actor)
    {
        base.OnStart(Actor);
        mBone = Actor.FindBone(_BoneName, _UseHeadBone);
    }

    public override AIBehaviorState Think(AIActor Actor)
    {
        if (!Actor.IsPlaying(_WalkAnim))
        {
            Actor.FadeTo(_WalkAnim, 0.3f);
        }
        SetWalkClipSpeed(Actor, -1f);
        return base.Think(Actor);
    }

    /// <summary>Sets the walk animation back to playing forwards.</summary>
    public override void OnTerminate(AIActor Actor)
    {
        base.OnTerminate(Actor);
        SetWalkClipSpeed(Actor, 1f);
    }

    protected override float GetMoveSpeed(AIActor Actor) => Actor.pAgeData?._WalkSpeed ?? _Speed;

    protected override Vector3 GetTargetLocation(AIActor Actor)
    {
        Vector3 target = base.GetTargetLocation(Actor);
        Vector3 away = AIActor.Flatten(Actor.Position - target);
        float length = away.Length();
        return length < 1e-5f ? target : target + (away * ((_HowFarToMove + Actor.DistanceTo(mBone)) / length));
    }

    protected override Quaternion GetTargetRotation(AIActor Actor) => Actor.GetFacingRotation(base.GetTargetLocation(Actor) - Actor.Position);

    private void SetWalkClipSpeed(AIActor actor, float speed)
    {
        if (actor.animation is var clips && clips != null && clips[_WalkAnim] is { } walk)
        {
            walk.Speed = speed;
        }
    }
}

/// <summary>Walks to a near target, and runs to one that is far away.</summary>
public class AIBehavior_PetMoveTo_OnFloor : AIBehavior_MoveTo
{
    public float _WalkWhenCloserThan = 7f;
    public float _RunWhenFartherThan = 10f;

    // For a pet, the speeds of its age are used instead.
    public string _WalkAnim = "Walk";
    public float _WalkSpeed = 3f;
    public string _RunAnim = "Run";
    public float _RunSpeed = 5f;

    private Gait mGait;

    public override AIBehaviorState Think(AIActor Actor)
    {
        float distance = Vector3.Distance(GetTargetLocation(Actor), Actor.Position);
        bool isWalking = mGait.PlayWalkOrRun(Actor, _WalkAnim, _RunAnim, distance, _WalkWhenCloserThan, _RunWhenFartherThan);
        PetAgeData? age = Actor.pAgeData;
        _Speed = isWalking ? age?._WalkSpeed ?? _WalkSpeed : age?._RunSpeed ?? _RunSpeed;
        return base.Think(Actor);
    }
}
