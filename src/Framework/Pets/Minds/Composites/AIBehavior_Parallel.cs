/*
 * Starts all child nodes together and combines their states into one result. OnStart collects the
 * children at the first start and starts each; Think then advances the active ones and counts the
 * states in mResults, which the two conditions are checked against. OnTerminate ends every child,
 * including those that have already finished.
 */
namespace Veltrix.Pet;

/// <summary>Runs all its child nodes at the same time.</summary>
public class AIBehavior_Parallel : AIBehavior
{
    public AIBehaviorAmount FailCondition = AIBehaviorAmount.ALL;
    public AIBehaviorAmount CompletedCondition = AIBehaviorAmount.ALL;

    private readonly List<AIBehavior> mList = [];
    // How many child nodes are in each state in this frame; the index is an AIBehaviorState.
    private readonly int[] mResults = new int[4];
    private bool UpdateList = true;

    public override AIBehaviorState Think(AIActor Actor)
    {
        if (State == AIBehaviorState.INACTIVE)
        {
            OnStart(Actor);
        }
        Array.Clear(mResults);
        foreach (AIBehavior child in mList)
        {
            // A child that has ended isn't run again, but its final state still counts in each
            // later frame.
            AIBehaviorState state = child.State == AIBehaviorState.ACTIVE ? child.Think(Actor) : child.State;
            mResults[(int)state]++;
        }
        // Failure is checked first, so it wins when both conditions are met in the same frame.
        return Children.IsMet(FailCondition, mResults[(int)AIBehaviorState.FAILED], mList.Count) ? SetState(AIBehaviorState.FAILED)
            : Children.IsMet(CompletedCondition, mResults[(int)AIBehaviorState.COMPLETED], mList.Count) ? SetState(AIBehaviorState.COMPLETED)
            : AIBehaviorState.ACTIVE;
    }

    public override void OnStart(AIActor Actor)
    {
        if (UpdateList)
        {
            UpdateList = false;
            Children.Collect(Transform, mList);
        }
        foreach (AIBehavior child in mList)
        {
            child.OnStart(Actor);
        }
        base.OnStart(Actor);
    }

    public override void OnTerminate(AIActor Actor)
    {
        foreach (AIBehavior child in mList)
        {
            child.OnTerminate(Actor);
        }
        base.OnTerminate(Actor);
    }

    /// <summary>
    /// One child that forces its execution is enough to keep an arbiter from replacing the whole
    /// node.
    /// </summary>
    public override bool IsForcingExecution() => base.IsForcingExecution() || mList.Exists(static child => child.IsForcingExecution());
}
