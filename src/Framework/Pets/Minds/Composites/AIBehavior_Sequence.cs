using Veltrix.Splines;

namespace Veltrix.Pet;

/// <summary>Runs its child nodes one after another, sorted by name.</summary>
public class AIBehavior_Sequence : AIBehavior
{
    public AIBehaviorAmount FailCondition = AIBehaviorAmount.ALL;
    public AIBehaviorAmount CompletedCondition = AIBehaviorAmount.ALL;

    /// <summary>Whether to start again after the last node, unless the sequence has failed or completed by then.</summary>
    public bool Loop;

    /// <summary>Whether to wait for the next frame before running the next node.</summary>
    public bool YieldAfterEveryAction;

    /// <summary>Whether nodes removed because of <see cref="_RemoveBehaviorsAfterCompleted"/> are also destroyed.</summary>
    public bool _DestroyBehaviorsAfterCompleted;

    public bool _RemoveBehaviorsAfterCompleted;

    /// <summary>How many nodes have ended with each result; the index is an <see cref="AIBehaviorState"/>.</summary>
    private readonly int[] mResults = new int[4];
    private int mCurrentIndex;
    private bool mUpdateList = true;

    public List<AIBehavior> pList { get; } = [];

    private AIBehavior? Current => mCurrentIndex >= 0 && mCurrentIndex < pList.Count ? pList[mCurrentIndex] : null;

    public override AIBehaviorState Think(AIActor Actor)
    {
        if (State is AIBehaviorState.INACTIVE or AIBehaviorState.COMPLETED || Current == null)
        {
            OnStart(Actor);
        }
        else if (State == AIBehaviorState.FAILED)
        {
            // After a failure, the sequence continues with the node after the one that failed.
            State = AIBehaviorState.ACTIVE;
            StartNode(pList[mCurrentIndex], Actor);
        }
        // The nodes that have ended, which may have been removed from the list, plus the remaining ones.
        int count = pList.Count - mCurrentIndex;
        foreach (int resultCount in mResults)
        {
            count += resultCount;
        }
        while (mCurrentIndex < pList.Count)
        {
            AIBehavior child = pList[mCurrentIndex];
            AIBehaviorState result = child.Enabled ? child.Think(Actor) : AIBehaviorState.COMPLETED;
            if (result == AIBehaviorState.ACTIVE)
            {
                return result;
            }
            mResults[(int)result]++;
            child.OnTerminate(Actor);
            GoToNextNode(child);
            // With ANY, only this node's failure counts, because the sequence may have continued after earlier ones.
            if (FailCondition == AIBehaviorAmount.ANY
                ? result == AIBehaviorState.FAILED
                : Children.IsMet(FailCondition, mResults[(int)AIBehaviorState.FAILED], count))
            {
                return SetState(AIBehaviorState.FAILED);
            }
            if (Children.IsMet(CompletedCondition, mResults[(int)AIBehaviorState.COMPLETED], count))
            {
                return SetState(AIBehaviorState.COMPLETED);
            }
            if (mCurrentIndex < pList.Count)
            {
                StartNode(pList[mCurrentIndex], Actor);
            }
            else if (Loop || CompletedCondition == AIBehaviorAmount.NEVER)
            {
                OnStart(Actor);
            }
            else
            {
                return SetState(AIBehaviorState.COMPLETED);
            }
            // The index is 0 after a restart. Waiting then prevents an endless loop of nodes that complete at once.
            if (YieldAfterEveryAction || mCurrentIndex == 0)
            {
                return SetState(AIBehaviorState.ACTIVE);
            }
        }
        return AIBehaviorState.COMPLETED;
    }

    public override void OnStart(AIActor Actor)
    {
        Populate();
        foreach (AIBehavior child in pList)
        {
            child.State = AIBehaviorState.INACTIVE;
        }
        mCurrentIndex = 0;
        if (pList.Count > 0)
        {
            pList[0].OnStart(Actor);
        }
        Array.Clear(mResults);
        base.OnStart(Actor);
    }

    public override void OnTerminate(AIActor Actor)
    {
        if (Current is var child && child != null)
        {
            child.OnTerminate(Actor);
        }
        base.OnTerminate(Actor);
    }

    public override bool IsForcingExecution() => base.IsForcingExecution() || (Current is var child && child != null && child.IsForcingExecution());

    /// <summary>Inserts a node at the beginning and starts it.</summary>
    public void PushBehavior(AIBehavior pBehavior, AIActor Actor)
    {
        Populate();
        pList.Remove(pBehavior);
        pList.Insert(0, pBehavior);
        pBehavior.OnStart(Actor);
        pBehavior.Transform.SetParent(Transform);
    }

    /// <summary>Removes a node. If it was running, it is ended and detached, and the next one starts.</summary>
    public void RemoveBehavior(AIBehavior pBehavior, AIActor Actor)
    {
        Populate();
        int index = pList.IndexOf(pBehavior);
        if (index < 0)
        {
            return;
        }
        pList.RemoveAt(index);
        if (index < mCurrentIndex)
        {
            mCurrentIndex--;
        }
        else if (index == mCurrentIndex)
        {
            pBehavior.Transform.SetParent(null);
            pBehavior.OnTerminate(Actor);
            if (Current is var next && next != null)
            {
                next.OnStart(Actor);
            }
        }
    }

    private void Populate()
    {
        if (mUpdateList)
        {
            mUpdateList = false;
            pList.Clear();
            Transform[] nodes = [.. Transform];
            SplineControl.SortTransformsByName(nodes);
            Children.Collect(nodes, pList);
        }
    }

    private static void StartNode(AIBehavior child, AIActor actor)
    {
        if (child.Enabled)
        {
            child.OnStart(actor);
        }
    }

    /// <summary>Goes on to the next node, and removes the ended one if the sequence is set to do so.</summary>
    private void GoToNextNode(AIBehavior child)
    {
        if (!_RemoveBehaviorsAfterCompleted)
        {
            mCurrentIndex++;
            return;
        }
        pList.Remove(child);
        if (_DestroyBehaviorsAfterCompleted)
        {
            Destroy(child);
        }
    }
}
