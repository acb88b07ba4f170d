/*
 * Picks one child behaviour at a time by rating and forwards Think to it. Think fills the
 * evaluator list once, starts the node if it is inactive, calls Arbitrate when a choice is needed
 * or due, and returns the chosen behaviour's result. mBestEvaluator and mBestBehavior belong
 * together: Arbitrate sets both, and EndBestBehavior ends the behaviour and clears both.
 * PushEvaluator and RemoveEvaluator change the list from outside and request a new choice for the
 * next Think.
 */
namespace Veltrix.Pet;

/// <summary>
/// Chooses which child behaviour runs. Each child object has an <see cref="AIEvaluator"/> that rates its behaviour. The chosen one
/// stays, even after it has completed, until another is rated higher.
/// </summary>
public class AIBehavior_Arbiter : AIBehavior
{
    /// <summary>Seconds between two choices; 0 to choose only when necessary.</summary>
    public float _TimeBetweenArbitrariations = 0.125f;

    private readonly List<AIEvaluator> mList = [];
    private float mTimeOfLastArbitrariation = -1000f;
    private bool mUpdateList = true;
    private bool mForceAbitrate;
    private AIBehavior? mBestBehavior;
    private AIEvaluator? mBestEvaluator;

    /// <summary>The behaviour that is running.</summary>
    public AIBehavior? pBestBehavior => mBestBehavior == null ? null : mBestBehavior;

    public override AIBehaviorState Think(AIActor Actor)
    {
        PopulateList();
        if (State == AIBehaviorState.INACTIVE)
        {
            OnStart(Actor);
        }
        // With an interval of 0.125, a choice made at 10 s is due again after 10.125 s. An
        // interval of 0 makes this false, so a choice then needs a request or a missing behaviour.
        bool isDue = _TimeBetweenArbitrariations > 0f && Runtime.Current.Time.UnscaledNow > mTimeOfLastArbitrariation + _TimeBetweenArbitrariations;
        if (mForceAbitrate || mBestBehavior == null || isDue)
        {
            Arbitrate(Actor);
        }
        return mBestBehavior == null ? AIBehaviorState.ACTIVE : mBestBehavior.Think(Actor);
    }

    public override void OnTerminate(AIActor Actor)
    {
        base.OnTerminate(Actor);
        EndBestBehavior(Actor);
    }

    /// <summary>Adds an evaluator with its behaviour, and makes its object a child of this one.</summary>
    public void PushEvaluator(AIEvaluator Evaluator)
    {
        // The list is filled before the new object becomes a child; a later collection would find
        // that object as well.
        PopulateList();
        if (!mList.Contains(Evaluator))
        {
            mList.Add(Evaluator);
            Evaluator.Transform.SetParent(Transform);
            mForceAbitrate = true;
        }
    }

    /// <summary>Removes an evaluator with its behaviour, and detaches its object.</summary>
    public void RemoveEvaluator(AIEvaluator Evaluator, AIActor Actor)
    {
        if (!mList.Contains(Evaluator))
        {
            return;
        }
        mForceAbitrate = true;
        if (mBestEvaluator == Evaluator)
        {
            EndBestBehavior(Actor);
        }
        Evaluator.Transform.SetParent(null);
        mList.Remove(Evaluator);
    }

    private void PopulateList()
    {
        if (mUpdateList)
        {
            mUpdateList = false;
            Children.Collect(Transform, mList);
            mList.ForEach(static evaluator => evaluator.CheckForChildEvaluators());
        }
    }

    private void Arbitrate(AIActor actor)
    {
        mForceAbitrate = false;
        mTimeOfLastArbitrariation = Runtime.Current.Time.UnscaledNow;
        // An unfinished behaviour that forces its execution keeps running, however high the others
        // are rated.
        if (mBestBehavior != null && mBestBehavior.IsForcingExecution() && mBestBehavior.State is not (AIBehaviorState.COMPLETED or AIBehaviorState.FAILED))
        {
            return;
        }
        AIEvaluator? candidate = null;
        float highest = 0f;
        foreach (AIEvaluator evaluator in mList)
        {
            if (evaluator == null)
            {
                continue;
            }
            // Evaluators learn whether their own behaviour is running, which lets them apply
            // different limits for starting and stopping.
            float desirability = evaluator.GetDesirability(actor, mBestBehavior != null && mBestBehavior.Owner == evaluator.Owner, null);
            // The first evaluator is taken even at 0, and a tie keeps the earlier one: ratings of
            // 0, 2 and 2 choose the second.
            if (candidate == null || desirability > highest)
            {
                candidate = evaluator;
                highest = desirability;
            }
        }
        if (candidate == null || candidate == mBestEvaluator)
        {
            return;
        }
        EndBestBehavior(actor);
        mBestEvaluator = candidate;
        mBestBehavior = candidate.Get<AIBehavior>();
        if (mBestBehavior != null)
        {
            mBestBehavior.OnStart(actor);
        }
    }

    private void EndBestBehavior(AIActor actor)
    {
        if (mBestBehavior != null)
        {
            mBestBehavior.OnTerminate(actor);
        }
        mBestBehavior = null;
        mBestEvaluator = null;
    }
}
