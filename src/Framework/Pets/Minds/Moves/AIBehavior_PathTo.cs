namespace Veltrix.Pet;

/// <summary>Finds a path over the ground to a target, and walks or runs along it.</summary>
public class AIBehavior_PathTo : AIBehavior
{
    private const float FADE_SECONDS = 0.2f;

    /// <summary>Distances within which the nearest ground is searched, one after another, if the creature has left it.</summary>
    private static readonly float[] GroundDistances = [0f, 3f, 5200f];

    public AITarget _Target = new();

    /// <summary>Fails if the target is farther away than this.</summary>
    public float _DisablePathFindingIfFartherThan = 30f;

    public float _ArriveWhenCloserThan = 0.05f;

    /// <summary>Bone that has to reach the target; empty for the creature itself.</summary>
    public string _BoneName = "";

    public string _IdleStandAnim = "IdleStand";
    public float _WalkSpeed = 3f;
    public float _RunSpeed = 5f;
    public float _WalkWhenCloserThan = 7f;
    public float _RunWhenFartherThan = 10f;

    /// <summary>Whether to walk no faster than the avatar moves, but at least at a third of the walking speed.</summary>
    public bool _WalkWithAvatarSpeed;

    public string _WalkAnim = "Walk";
    public string _RunAnim = "Run";
    public bool _DisableNavAgentOnTerminate = true;

    /// <summary>Names of the areas that the path may cross besides plain ground; also used by <see cref="AIEvaluator_PetShouldFollowTarget"/>.</summary>
    public string[] _NavMeshMaskAreas = [];

    /// <summary>Bone that has to reach the target, or null.</summary>
    protected Transform? mBone;

    private NavAgent? mAgent;
    private Gait mGait;

    /// <summary>Position of the target in this frame.</summary>
    private Vector3 mTargetPosition;

    /// <summary>Bit mask of the areas that the path may cross.</summary>
    internal int pAreas
    {
        get
        {
            int areas = 1 << NavGround.UnnamedArea;
            foreach (string name in _NavMeshMaskAreas)
            {
                areas |= NavGround.GetAreaIndex(name) is var area and >= 0 ? 1 << area : 0;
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
        SnapToGround(Actor);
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
        Actor.FadeTo(_IdleStandAnim, FADE_SECONDS, stopsAll: true);
    }

    public override AIBehaviorState Think(AIActor Actor)
    {
        if (mAgent == null)
        {
            return SetState(AIBehaviorState.FAILED);
        }
        Vector3 target = mTargetPosition = _Target.GetLocation();
        if (Vector3.Distance(target, Actor.Position) > _DisablePathFindingIfFartherThan)
        {
            mAgent.Enabled = false;
            return SetState(AIBehaviorState.FAILED);
        }
        if (State == AIBehaviorState.FAILED)
        {
            // The target may have moved to a position that can be reached.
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

    /// <summary>Chooses between walking and running, and returns the speed.</summary>
    protected virtual float GetSpeed(AIActor Actor)
    {
        float walk = _WalkSpeed;
        if (_WalkWithAvatarSpeed
            && Actor.GetAvatar() is var avatar
            && avatar != null
            && IAvatarMotion.Of(avatar.Owner) is var leader
            && !IsNullOrDestroyed(leader))
        {
            walk = Math.Min(walk, Math.Max(leader.pVelocity.Length(), walk / 3f));
        }
        if (Actor.animation == null)
        {
            return walk;
        }
        float distance = Vector3.Distance(mTargetPosition, Actor.Position);
        return mGait.PlayWalkOrRun(Actor, _WalkAnim, _RunAnim, distance, _WalkWhenCloserThan, _RunWhenFartherThan) ? walk : _RunSpeed;
    }

    protected virtual void SetDestination(Vector3 destination) => mAgent!.Destination = destination;

    private static void SnapToGround(AIActor actor)
    {
        foreach (float distance in GroundDistances)
        {
            if (NavGround.TryFindNearest(actor.transform.Position, distance, 1 << NavGround.UnnamedArea, out Vector3 ground))
            {
                actor.transform.Position = ground;
                return;
            }
        }
    }

    private static void CrossLink(AIActor actor, NavAgent agent)
    {
        Vector3 offset = agent.LinkEnd - actor.transform.Position;
        float step = agent.Speed * actor.DeltaTime;
        actor.transform.Position += offset.Length() > step ? offset * (step / offset.Length()) : offset;
        actor.transform.Rotation = actor.GetFacingRotation(actor.transform.Forward);
        if (Vector3.Distance(agent.LinkEnd, actor.transform.Position) < 0.1f)
        {
            agent.CompleteLink();
        }
    }
}
