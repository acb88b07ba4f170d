namespace Veltrix.Pet;

/// <summary>
/// Chooses what to do. Each object right below it has an <see cref="AIEvaluator"/>, which tells how much it is wanted, and
/// beside it the behaviour. What was chosen goes on, also after its end, until something else is wanted more.
/// </summary>
public class AIBehavior_Arbiter : AIBehavior
{
    /// <summary>So many seconds lie between two choices; with 0 it only chooses when it has to.</summary>
    public float _TimeBetweenArbitrariations = 0.125f;

    private readonly List<AIEvaluator> mList = [];
    private float mTimeOfLastArbitrariation = -1000f;
    private bool mUpdateList = true;
    private bool mForceAbitrate;
    private AIBehavior? mBestBehavior;
    private AIEvaluator? mBestEvaluator;

    /// <summary>What it does now.</summary>
    public AIBehavior? pBestBehavior => mBestBehavior == null ? null : mBestBehavior;

    public override AIBehaviorState Think(AIActor Actor)
    {
        PopulateList();
        if (State == AIBehaviorState.INACTIVE)
        {
            OnStart(Actor);
        }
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
        EndBest(Actor);
    }

    /// <summary>Adds a choice, whose object comes below this one.</summary>
    public void PushEvaluator(AIEvaluator Evaluator)
    {
        PopulateList();
        if (!mList.Contains(Evaluator))
        {
            mList.Add(Evaluator);
            Evaluator.Transform.SetParent(Transform);
            mForceAbitrate = true;
        }
    }

    /// <summary>Takes a choice out, and lets its object go.</summary>
    public void RemoveEvaluator(AIEvaluator Evaluator, AIActor Actor)
    {
        if (!mList.Contains(Evaluator))
        {
            return;
        }
        mForceAbitrate = true;
        if (mBestEvaluator == Evaluator)
        {
            EndBest(Actor);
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
        if (mBestBehavior != null && mBestBehavior.IsForcingExecution() && mBestBehavior.State is not (AIBehaviorState.COMPLETED or AIBehaviorState.FAILED))
        {
            return;
        }
        AIEvaluator? candidate = null;
        float most = 0f;
        foreach (AIEvaluator evaluator in mList)
        {
            if (evaluator == null)
            {
                continue;
            }
            float desirability = evaluator.GetDesirability(actor, mBestBehavior != null && mBestBehavior.Owner == evaluator.Owner, null);
            if (candidate == null || desirability > most)
            {
                candidate = evaluator;
                most = desirability;
            }
        }
        if (candidate == null || candidate == mBestEvaluator)
        {
            return;
        }
        EndBest(actor);
        mBestEvaluator = candidate;
        mBestBehavior = candidate.Get<AIBehavior>();
        if (mBestBehavior != null)
        {
            mBestBehavior.OnStart(actor);
        }
    }

    private void EndBest(AIActor actor)
    {
        if (mBestBehavior != null)
        {
            mBestBehavior.OnTerminate(actor);
        }
        mBestBehavior = null;
        mBestEvaluator = null;
    }
}
