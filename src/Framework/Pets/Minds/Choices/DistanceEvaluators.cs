namespace Veltrix.Pet;

/// <summary>
/// Base class of evaluators that depend on the distance to a target. The limit is different while the behaviour runs, so that it
/// doesn't switch on and off constantly.
/// </summary>
public abstract class AIEvaluator_Distance : AIEvaluator
{
    /// <summary>Whether heights are ignored.</summary>
    public bool _Only2D;

    /// <summary>Bone from which the distance is measured; empty for the creature's position.</summary>
    public string _BoneName = "";

    /// <summary>Whether to measure from the pet's head instead.</summary>
    public bool _UseHeadBone;

    /// <summary>Whether to measure from the avatar that the creature follows instead.</summary>
    public bool _FromAvatar;

    public AITarget _Target = new();

    private Transform? mBone;

    protected float GetDistance(AIActor actor)
    {
        _Target.Actor = actor;
        Vector3 location = _Target.GetLocation();
        if (_FromAvatar && actor.GetAvatar() is var avatar && avatar != null)
        {
            return MeasureDistance(avatar.Position, location);
        }
        if (mBone == null)
        {
            mBone = actor.FindBone(_BoneName, _UseHeadBone);
        }
        return MeasureDistance(actor.Position, location) - actor.DistanceTo(mBone);
    }

    private float MeasureDistance(Vector3 from, Vector3 to) => _Only2D ? AIActor.FlatDistance(from, to) : Vector3.Distance(from, to);
}

/// <summary>Activates a behaviour when the target is far away, until it is near. While the avatar glides, the behaviour is always active.</summary>
public class AIEvaluator_FartherThan : AIEvaluator_Distance
{
    public float _EnableWhen_FartherThan = 5f;
    public float _DisableWhen_NearThan = 3f;

    protected override float OnGetDesirability(AIActor Actor, bool IsActive, AIBehavior? Behavior) => Rate(Actor, IsActive, 0f);

    /// <param name="extraDistance">Added to the distance limit.</param>
    protected float Rate(AIActor actor, bool isActive, float extraDistance)
    {
        bool isGliding = actor.GetAvatar() is var avatar
            && avatar != null
            && IAvatarMotion.Of(avatar.Owner) is var leader
            && !IsNullOrDestroyed(leader)
            && leader.pIsPlayerGliding;
        return isGliding || (isActive ? _DisableWhen_NearThan : _EnableWhen_FartherThan) + extraDistance <= GetDistance(actor) ? _Priority : 0f;
    }
}

/// <summary>Activates a behaviour when the target is near, until it is far away.</summary>
public class AIEvaluator_NearThan : AIEvaluator_Distance
{
    public float _EnableWhen_NearThan = 3f;
    public float _DisableWhen_FartherThan = 5f;

    protected override float OnGetDesirability(AIActor Actor, bool IsActive, AIBehavior? Behavior) =>
        (IsActive ? _DisableWhen_FartherThan : _EnableWhen_NearThan) >= GetDistance(Actor) ? _Priority : 0f;
}

/// <summary>Makes a pet follow its avatar, depending on the distance or on whether a path leads there.</summary>
public class AIEvaluator_PetShouldFollowTarget : AIEvaluator_FartherThan
{
    public string _FlyForwardAnim = "FlyForward";
    public string _FlyIdleAnim = "FlyIdle";

    /// <summary>Remaining path length at which the pet has arrived.</summary>
    public float _StoppingDistance = 3f;

    public FollowType _FollowType = FollowType.Distance;

    /// <summary>Whether the pet's own follow distance is added to the limit while it isn't flying.</summary>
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
            return FollowPathCheck.HasPathToAvatar(Actor, _StoppingDistance, mAIBehavior_PathTo == null ? -1 : mAIBehavior_PathTo.pAreas) ? _Priority : 0f;
        }
        if (_FollowType != FollowType.Distance)
        {
            return 0f;
        }
        bool isKeepingDistance = _UsePetFollowDistance && !Actor.IsPlaying(_FlyForwardAnim) && !Actor.IsPlaying(_FlyIdleAnim);
        return Rate(Actor, IsActive, isKeepingDistance && Actor.pPet is var pet && pet != null ? pet._FollowFrontDistance : 0f);
    }
}

/// <summary>Activates a behaviour while a path leads from the pet to its avatar and the pet has not arrived.</summary>
public class AIEvaluator_NavPathAvailable : AIEvaluator
{
    public float _StoppingDistance = 3f;

    protected override float OnGetDesirability(AIActor Actor, bool IsActive, AIBehavior? Behavior) =>
        FollowPathCheck.HasPathToAvatar(Actor, _StoppingDistance, areas: null) ? _Priority : 0f;
}

/// <summary>Checks whether a path leads from a pet to its avatar and the pet has not arrived yet.</summary>
internal static class FollowPathCheck
{
    /// <param name="areas">Bit mask of the areas that the path may cross; null to keep the agent's setting.</param>
    public static bool HasPathToAvatar(AIActor actor, float stoppingDistance, int? areas)
    {
        SanctuaryPet? pet = actor.pPet;
        if (pet == null || pet.mAvatar == null)
        {
            return false;
        }
        NavAgent? agent = actor.Get<NavAgent>();
        // A disabled agent finds no path. It is enabled only for this check, because it would hold the pet in place.
        bool wasDisabled = agent == null || !agent.Enabled;
        if (agent == null)
        {
            agent = actor.Owner.Add<NavAgent>();
        }
        (agent.Acceleration, agent.AngularSpeed, agent.Speed) = (100f, 300f, 0f);
        (agent.CrossesLinks, agent.StoppingDistance) = (false, stoppingDistance);
        agent.Areas = areas ?? agent.Areas;
        agent.Enabled = true;
        agent.Destination = pet.mAvatar.Position;
        bool canFollow = agent.HasPath && agent.RemainingDistance > agent.StoppingDistance;
        agent.Enabled = !wasDisabled;
        return canFollow;
    }
}
