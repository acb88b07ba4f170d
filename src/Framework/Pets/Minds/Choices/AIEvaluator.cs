namespace Veltrix.Pet;

/// <summary>Tells an arbiter how desirable the behaviour on its object is. If the object has several evaluators, the highest value counts.</summary>
public class AIEvaluator : Component
{
    public float _Priority = 1f;

    private AIEvaluator[]? mChildEvaluators;

    /// <summary>Collects all evaluators on this object.</summary>
    public void CheckForChildEvaluators() => mChildEvaluators = GetAll<AIEvaluator>();

    /// <summary>Returns the highest value of the evaluators on this object. Arbiters call it several times per second.</summary>
    /// <param name="IsActive">Whether the behaviour is running.</param>
    public float GetDesirability(AIActor Actor, bool IsActive, AIBehavior? Behavior)
    {
        if (mChildEvaluators is null)
        {
            return _Priority;
        }
        float highest = 0f;
        foreach (AIEvaluator evaluator in mChildEvaluators)
        {
            highest = Math.Max(highest, evaluator.OnGetDesirability(Actor, IsActive, Behavior));
        }
        return highest;
    }

    protected virtual float OnGetDesirability(AIActor Actor, bool IsActive, AIBehavior? Behavior) => _Priority;
}

/// <summary>Rates a behaviour by whether it can be executed.</summary>
public class AIEvaluator_ValidBehavior : AIEvaluator
{
    public float _PriorityFactorWhenValid = 1f;
    public float _PriorityFactorWhenInvalid;

    private AIBehavior? mBehavior;

    protected override float OnGetDesirability(AIActor Actor, bool IsActive, AIBehavior? Behavior)
    {
        if (Behavior == null)
        {
            if (mBehavior == null)
            {
                mBehavior = Get<AIBehavior>();
            }
            Behavior = mBehavior;
        }
        return _Priority * (Behavior != null && Behavior.CanBeExecuted(Actor) ? _PriorityFactorWhenValid : _PriorityFactorWhenInvalid);
    }
}

/// <summary>Rates a behaviour by the fraction of its conditions that hold, weighted by their priorities.</summary>
public class AIEvaluator_Conditions : AIEvaluator
{
    public AICondition[] _Conditions = [];
    public bool _ApplyWhenActive = true;
    public bool _ApplyWhenInactive = true;

    protected override float OnGetDesirability(AIActor Actor, bool IsActive, AIBehavior? Behavior)
    {
        if (IsActive ? !_ApplyWhenActive : !_ApplyWhenInactive)
        {
            return 0f;
        }
        float totalPriority = 0f;
        float metPriority = 0f;
        foreach (AICondition condition in _Conditions)
        {
            totalPriority += condition.Priority;
            metPriority += IsMet(condition, Actor) ? condition.Priority : 0f;
        }
        return _Priority * (totalPriority == 0f ? 1f : Math.Clamp(metPriority / totalPriority, 0f, 1f));
    }

    private static bool IsMet(AICondition condition, AIActor actor)
    {
        Transform? avatar = actor.GetAvatar();
        float distance = avatar == null ? 0f : Vector3.Distance(avatar.Position, actor.transform.Position);
        return condition.Type switch
        {
            AIEvaluationType.FAR_FROM_OWNER => distance >= condition.Value,
            AIEvaluationType.NEAR_OWNER => avatar != null && distance <= condition.Value,
            AIEvaluationType.PET_ISNOT_ANGRY => actor.pPet is var pet && (pet == null || !pet.HasMood(Character_Mood.angry)),
            _ => false,
        };
    }
}

public class AICondition
{
    public AIEvaluationType Type;

    /// <summary>Distance to compare with.</summary>
    public float Value;

    public int Priority = 1;
}

public enum AIEvaluationType
{
    FAR_FROM_OWNER = 0,
    NEAR_OWNER = 1,

    /// <summary>Not supported; never holds.</summary>
    PETPLAY_FAR_FROM_HOME = 2,
    PET_ISNOT_ANGRY = 3,
}
