namespace Veltrix.Pet;

/// <summary>Waits for a random time between two limits, in seconds.</summary>
public class AIBehavior_Delay : AIBehavior
{
    public float _MinTime = 1f;
    public float _MaxTime = 1f;

    private float mRemainingTime;

    public override void OnStart(AIActor Actor)
    {
        mRemainingTime = Runtime.Current.Random.Range(_MinTime, _MaxTime);
        base.OnStart(Actor);
    }

    public override AIBehaviorState Think(AIActor Actor)
    {
        mRemainingTime -= Actor.DeltaTime;
        return mRemainingTime > 0f ? AIBehaviorState.ACTIVE : AIBehaviorState.COMPLETED;
    }
}

/// <summary>
/// Sends a message to an object every frame, with the creature as its argument. The receiver can set the result in <see
/// cref="AIActor.BehaviorFunctionCallResult"/>; otherwise the node completes.
/// </summary>
public class AIBehavior_FuncCall : AIBehavior
{
    public SceneObject? _ObjectWithScript;
    public string _FunctionName = "";

    /// <summary>Whether the message goes to the object's parent instead.</summary>
    public bool _UseParent;

    public override AIBehaviorState Think(AIActor Actor)
    {
        if (Actor == null || _ObjectWithScript == null || _FunctionName.Length == 0)
        {
            return SetState(AIBehaviorState.FAILED);
        }
        Transform? parent = _UseParent ? _ObjectWithScript.Transform.Parent : null;
        Actor.BehaviorFunctionCallResult = AIBehaviorState.COMPLETED;
        (parent == null ? _ObjectWithScript : parent.Owner).Send(_FunctionName, Actor);
        return Actor.BehaviorFunctionCallResult;
    }
}

/// <summary>Placeholder for scripted functions, none of which does anything yet.</summary>
public class AIBehavior_CustomScriptedFunctions : AIBehavior
{
    public AICustomScriptFunctions StartFunction;

    /// <summary>If set, the node stays active until it is ended; with NONE it completes at once.</summary>
    public AICustomScriptFunctions ThinkFunction;

    public AICustomScriptFunctions TerminateFunction;

    public override void OnStart(AIActor Actor) =>
        State = ThinkFunction == AICustomScriptFunctions.NONE ? AIBehaviorState.COMPLETED : AIBehaviorState.ACTIVE;

    public override AIBehaviorState Think(AIActor Actor) => State;
}

public enum AICustomScriptFunctions
{
    NONE = 0,
    ENABLE_ZZZ_PARTICLES = 1,
    DISABLE_ZZZ_PARTICLES = 2,
}
