namespace Veltrix.Pet;

/// <summary>Progress of a behaviour.</summary>
public enum AIBehaviorState
{
    INACTIVE = 0,
    ACTIVE = 1,
    FAILED = 2,
    COMPLETED = 3,
}

/// <summary>How many child nodes must reach a result.</summary>
public enum AIBehaviorAmount
{
    ANY = 0,
    ALL = 1,
    NEVER = 2,
}

/// <summary>Base class of the nodes of a behaviour tree. Each node has its own object; parents start, run and end their children.</summary>
public abstract partial class AIBehavior : Component
{
    public bool _ForceExecution;

    [RunTime]
    public AIBehaviorState State;

    /// <summary>Runs the behaviour for one frame.</summary>
    public abstract AIBehaviorState Think(AIActor Actor);

    /// <summary>Whether it can run now. Only <see cref="AIEvaluator_ValidBehavior"/> checks this.</summary>
    public virtual bool CanBeExecuted(AIActor Actor) => true;

    public virtual void OnStart(AIActor Actor) => State = AIBehaviorState.ACTIVE;

    public virtual void OnTerminate(AIActor Actor) => State = AIBehaviorState.INACTIVE;

    /// <summary>Whether an <see cref="AIBehavior_Arbiter"/> must let it finish before choosing another behaviour.</summary>
    public virtual bool IsForcingExecution() => _ForceExecution;

    public AIBehaviorState SetState(AIBehaviorState state) => State = state;
}
