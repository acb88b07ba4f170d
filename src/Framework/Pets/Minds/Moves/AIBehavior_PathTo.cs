namespace Veltrix.Pet;

/// <summary>Finds its way over the ground to a target, walking or running.</summary>
public class AIBehavior_PathTo : AIBehavior
{
    private const float FADE = 0.2f;

    /// <summary>How far away the nearest ground is looked for, if the creature has left it.</summary>
    private static readonly float[] GroundDistances = [0f, 3f, 5200f];

    public AITarget _Target = new();

    /// <summary>Gives up when the target is farther away.</summary>
    public float _DisablePathFindingIfFartherThan = 30f;

    public float _ArriveWhenCloserThan = 0.05f;

    /// <summary>It is enough when this bone has arrived.</summary>
    public string _BoneName = "";

    public string _IdleStandAnim = "IdleStand";
    public float _WalkSpeed = 3f;
    public float _RunSpeed = 5f;
    public float _WalkWhenCloserThan = 7f;
    public float _RunWhenFartherThan = 10f;

    /// <summary>Doesn't walk much faster than its figure.</summary>
    public bool _WalkWithAvatarSpeed;

    public string _WalkAnim = "Walk";
    public string _RunAnim = "Run";
    public bool _DisableNavAgentOnTerminate = true;

    /// <summary>The areas that may be crossed beside plain ground; see <see cref="AIEvaluator_PetShouldFollowTarget"/>.</summary>
    public string[] _NavMeshMaskAreas = [];

    /// <summary>The bone that has to arrive.</summary>
    protected Transform? mBone;

    private NavAgent? mAgent;
    private Gait mGait;

    /// <summary>Where the target is in this frame.</summary>
    private Vector3 mGoal;

    /// <summary>A bit for each area that may be crossed.</summary>
    internal int pAreas
    {
        get
        {
            int areas = 1 << NavGround.Plain;
            foreach (string name in _NavMeshMaskAreas)
            {
                areas |= NavGround.AreaOf(name) is var area and >= 0 ? 1 << area : 0;
            }
            return areas;
        }
    }

    protected bool IsOnLink => mAgent != null && mAgent.IsOnLink;

    public override void OnStart(AIActor Actor)
    {
        base.OnStart(Actor);
        if (mAgent == null)
        {
            mAgent = Actor.Get<NavAgent>();
        }
        if (mAgent != null)
        {
            mAgent.Enabled = false;
        }
        StepOnGround(Actor);
        if (mAgent == null)
        {
            mAgent = Actor.Owner.Add<NavAgent>();
            (mAgent.Acceleration, mAgent.AngularSpeed, mAgent.CrossesLinks) = (1000f, 300f, false);
        }
        _Target.Actor = Actor;
        mAgent.Enabled = true;
        mAgent.Destination = _Target.GetLocation();
        mAgent.IsStopped = false;
        mBone = Actor.FindBone(_BoneName, isHead: false);
        Actor.FadeTo(_IdleStandAnim, FADE, stopsAll: true);
    }

    public override AIBehaviorState Think(AIActor Actor)
    {
        if (mAgent == null)
        {
            return SetState(AIBehaviorState.FAILED);
        }
        Vector3 target = mGoal = _Target.GetLocation();
        if (Vector3.Distance(target, Actor.Position) > _DisablePathFindingIfFartherThan)
        {
            mAgent.Enabled = false;
            return SetState(AIBehaviorState.FAILED);
        }
        if (State == AIBehaviorState.FAILED)
        {
            // The target may have come back to where a way leads.
            mAgent.Enabled = true;
            mAgent.Destination = target;
        }
        if (mAgent.Status != PathStatus.Complete)
        {
            return SetState(AIBehaviorState.FAILED);
        }
        mAgent.Speed = GetSpeed(Actor);
        SetDestination(target);
        if (mAgent.Status == PathStatus.Complete && mAgent.HasPath && mAgent.RemainingDistance < _ArriveWhenCloserThan + Actor.DistanceTo(mBone))
        {
            return SetState(AIBehaviorState.COMPLETED);
        }
        if (mAgent.IsOnLink)
        {
            CrossLink(Actor, mAgent);
        }
        return SetState(AIBehaviorState.ACTIVE);
    }

    public override void OnTerminate(AIActor Actor)
    {
        base.OnTerminate(Actor);
        if (_DisableNavAgentOnTerminate && mAgent != null)
        {
            mAgent.Enabled = false;
        }
    }

    /// <summary>Chooses between walking and running.</summary>
    protected virtual float GetSpeed(AIActor Actor)
    {
        float walk = _WalkSpeed;
        if (_WalkWithAvatarSpeed && Actor.GetAvatar() is var avatar && avatar != null && IAvatarMotion.Of(avatar.Owner) is var leader && !IsGone(leader))
        {
            walk = Math.Min(walk, Math.Max(leader.pVelocity.Length(), walk / 3f));
        }
        if (Actor.animation == null)
        {
            return walk;
        }
        float distance = Vector3.Distance(mGoal, Actor.Position);
        return mGait.Walks(Actor, _WalkAnim, _RunAnim, distance, _WalkWhenCloserThan, _RunWhenFartherThan) ? walk : _RunSpeed;
    }

    protected virtual void SetDestination(Vector3 destination) => mAgent!.Destination = destination;

    private static void StepOnGround(AIActor actor)
    {
        foreach (float distance in GroundDistances)
        {
            if (NavGround.Nearest(actor.transform.Position, distance, 1 << NavGround.Plain, out Vector3 ground))
            {
                actor.transform.Position = ground;
                return;
            }
        }
    }

    private static void CrossLink(AIActor actor, NavAgent agent)
    {
        Vector3 way = agent.LinkEnd - actor.transform.Position;
        float step = agent.Speed * actor.DeltaTime;
        actor.transform.Position += way.Length() > step ? way * (step / way.Length()) : way;
        actor.transform.Rotation = actor.FacingAlong(actor.transform.Forward);
        if (Vector3.Distance(agent.LinkEnd, actor.transform.Position) < 0.1f)
        {
            agent.CompleteLink();
        }
    }
}
