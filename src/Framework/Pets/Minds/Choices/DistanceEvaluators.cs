namespace Veltrix.Pet;

/// <summary>Base of those who go by the distance to a target. The limits while the behaviour runs differ, so that it doesn't waver.</summary>
public abstract class AIEvaluator_Distance : AIEvaluator
{
    /// <summary>Heights don't count.</summary>
    public bool _Only2D;

    /// <summary>The distance is measured from this bone.</summary>
    public string _BoneName = "";

    /// <summary>Or from the pet's head.</summary>
    public bool _UseHeadBone;

    /// <summary>Or from the figure that the creature follows, wherever the creature is.</summary>
    public bool _FromAvatar;

    public AITarget _Target = new();

    private Transform? mBone;

    protected float GetDistance(AIActor actor)
    {
        _Target.Actor = actor;
        Vector3 location = _Target.GetLocation();
        if (_FromAvatar && actor.GetAvatar() is var avatar && avatar != null)
        {
            return Measure(avatar.Position, location);
        }
        if (mBone == null)
        {
            mBone = actor.FindBone(_BoneName, _UseHeadBone);
        }
        return Measure(actor.Position, location) - actor.DistanceTo(mBone);
    }

    private float Measure(Vector3 from, Vector3 to) => _Only2D ? AIActor.FlatDistance(from, to) : Vector3.Distance(from, to);
}

/// <summary>Wants a behaviour when the target is far away, until it is near.</summary>
public class AIEvaluator_FartherThan : AIEvaluator_Distance
{
    public float _EnableWhen_FartherThan = 5f;
    public float _DisableWhen_NearThan = 3f;

    protected override float OnGetDesirability(AIActor Actor, bool IsActive, AIBehavior? Behavior) => Rate(Actor, IsActive, 0f);

    /// <param name="more">By how much farther away the target has to be.</param>
    protected float Rate(AIActor actor, bool isActive, float more)
    {
        bool glides = actor.GetAvatar() is var avatar && avatar != null && IAvatarMotion.Of(avatar.Owner) is var leader && !IsGone(leader) && leader.pIsPlayerGliding;
        return glides || (isActive ? _DisableWhen_NearThan : _EnableWhen_FartherThan) + more <= GetDistance(actor) ? _Priority : 0f;
    }
}

/// <summary>Wants a behaviour when the target is near, until it is far away.</summary>
public class AIEvaluator_NearThan : AIEvaluator_Distance
{
    public float _EnableWhen_NearThan = 3f;
    public float _DisableWhen_FartherThan = 5f;

    protected override float OnGetDesirability(AIActor Actor, bool IsActive, AIBehavior? Behavior) =>
        (IsActive ? _DisableWhen_FartherThan : _EnableWhen_NearThan) >= GetDistance(Actor) ? _Priority : 0f;
}

/// <summary>Wants a pet to follow its figure: by the distance, or as long as a way leads there.</summary>
public class AIEvaluator_PetShouldFollowTarget : AIEvaluator_FartherThan
{
    public string _FlyForwardAnim = "FlyForward";
    public string _FlyIdleAnim = "FlyIdle";

    /// <summary>So near to the end of the way the pet has come.</summary>
    public float _StoppingDistance = 3f;

    public FollowType _FollowType = FollowType.Distance;

    /// <summary>A pet that doesn't fly keeps as far away as its kind does.</summary>
    public bool _UsePetFollowDistance = true;

    private AIBehavior_PathTo? mAIBehavior_PathTo;

    public enum FollowType
    {
        Navmesh = 0,
        Distance = 1,
    }

    protected override float OnGetDesirability(AIActor Actor, bool IsActive, AIBehavior? Behavior)
    {
        if (_FollowType == FollowType.Navmesh)
        {
            if (mAIBehavior_PathTo == null)
            {
                mAIBehavior_PathTo = GetBelow<AIBehavior_PathTo>();
            }
            return PathQuestion.LeadsOn(Actor, _StoppingDistance, mAIBehavior_PathTo == null ? -1 : mAIBehavior_PathTo.pAreas) ? _Priority : 0f;
        }
        if (_FollowType != FollowType.Distance)
        {
            return 0f;
        }
        bool keepsAway = _UsePetFollowDistance && !Actor.IsPlaying(_FlyForwardAnim) && !Actor.IsPlaying(_FlyIdleAnim);
        return Rate(Actor, IsActive, keepsAway && Actor.pPet is var pet && pet != null ? pet._FollowFrontDistance : 0f);
    }
}

/// <summary>Wants a behaviour as long as a way leads from the pet to its figure.</summary>
public class AIEvaluator_NavPathAvailable : AIEvaluator
{
    public float _StoppingDistance = 3f;

    protected override float OnGetDesirability(AIActor Actor, bool IsActive, AIBehavior? Behavior) =>
        PathQuestion.LeadsOn(Actor, _StoppingDistance, areas: null) ? _Priority : 0f;
}

/// <summary>Asks for the way to a pet's figure.</summary>
internal static class PathQuestion
{
    /// <param name="areas">Where the way may lead; none leaves it as it is.</param>
    public static bool LeadsOn(AIActor actor, float stoppingDistance, int? areas)
    {
        SanctuaryPet? pet = actor.pPet;
        if (pet == null || pet.mAvatar == null)
        {
            return false;
        }
        NavAgent? agent = actor.Get<NavAgent>();
        // An agent that rests knows no way; it wakes for the question only, as it would hold the pet.
        bool rests = agent == null || !agent.Enabled;
        if (agent == null)
        {
            agent = actor.Owner.Add<NavAgent>();
        }
        (agent.Acceleration, agent.AngularSpeed, agent.Speed) = (100f, 300f, 0f);
        (agent.CrossesLinks, agent.StoppingDistance) = (false, stoppingDistance);
        agent.Areas = areas ?? agent.Areas;
        agent.Enabled = true;
        agent.Destination = pet.mAvatar.Position;
        bool leadsOn = agent.HasPath && agent.RemainingDistance > agent.StoppingDistance;
        agent.Enabled = !rests;
        return leadsOn;
    }
}
