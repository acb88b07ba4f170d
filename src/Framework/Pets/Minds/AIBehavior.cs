namespace Veltrix.Pet;

/// <summary>How far a node of a mind has come.</summary>
public enum AIBehaviorState
{
    INACTIVE = 0,
    ACTIVE = 1,
    FAILED = 2,
    COMPLETED = 3,
}

/// <summary>How many nodes something holds for.</summary>
public enum AIBehaviorAmount
{
    ANY = 0,
    ALL = 1,
    NEVER = 2,
}

/// <summary>A node of a mind: a tree of objects, each of which has one. Parents start, ask and end their children.</summary>
public abstract partial class AIBehavior : Component
{
    public bool _ForceExecution;

    [RunTime]
    public AIBehaviorState State;

    /// <summary>Goes on, once in a frame.</summary>
    public abstract AIBehaviorState Think(AIActor Actor);

    public virtual bool CanBeExecuted(AIActor Actor) => true;

    public virtual void OnStart(AIActor Actor) => State = AIBehaviorState.ACTIVE;

    public virtual void OnTerminate(AIActor Actor) => State = AIBehaviorState.INACTIVE;

    /// <summary>Whether it comes before others that are as good.</summary>
    public virtual bool IsForcingExecution() => _ForceExecution;

    public AIBehaviorState SetState(AIBehaviorState state) => State = state;
}
