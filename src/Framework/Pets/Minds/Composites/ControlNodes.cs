namespace Veltrix.Pet;

/// <summary>Lets some seconds pass.</summary>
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
/// Sends an object a message with the creature, in every frame. Who hears it tells the outcome in
/// <see cref="AIActor.BehaviorFunctionCallResult"/>; where it says nothing, the node is done.
/// </summary>
public class AIBehavior_FuncCall : AIBehavior
{
    public SceneObject? _ObjectWithScript;
    public string _FunctionName = "";

    /// <summary>The message goes to the object above.</summary>
    public bool _UseParent;

    public override AIBehaviorState Think(AIActor Actor)
    {
        if (Actor == null || _ObjectWithScript == null || _FunctionName.Length == 0)
        {
            return SetState(AIBehaviorState.FAILED);
        }
        Transform? above = _UseParent ? _ObjectWithScript.Transform.Parent : null;
        Actor.BehaviorFunctionCallResult = AIBehaviorState.COMPLETED;
        (above == null ? _ObjectWithScript : above.Owner).Send(_FunctionName, Actor);
        return Actor.BehaviorFunctionCallResult;
    }
}

/// <summary>Holds a place for functions of a mind, none of which does anything yet.</summary>
public class AIBehavior_CustomScriptedFunctions : AIBehavior
{
    public AICustomScriptFunctions StartFunction;

    /// <summary>With one, the node goes on until it is ended; without, it is done at once.</summary>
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
