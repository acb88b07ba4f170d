/*
 * Draws one child in OnStart and passes its result on from Think, until OnTerminate ends and
 * forgets it.
 */
namespace Veltrix.Pet;

/// <summary>Runs one of its child nodes, chosen at random at each start.</summary>
public class AIBehavior_Random : AIBehavior
{
    private readonly List<AIBehavior> mList = [];
    private bool mUpdateList = true;
    private AIBehavior? mCurrentBehavior;

    public override void OnStart(AIActor Actor)
    {
        if (mUpdateList)
        {
            mUpdateList = false;
            Children.Collect(Transform, mList);
        }
        base.OnStart(Actor);
        mCurrentBehavior = mList.Count == 0 ? null : mList[Runtime.Current.Random.Range(0, mList.Count)];
        if (mCurrentBehavior != null)
        {
            mCurrentBehavior.OnStart(Actor);
        }
    }

    /// <summary>
    /// Without a chosen child, because there are none or the node isn't started, this reports
    /// COMPLETED. A child that has ended keeps reporting its final state; a new draw needs another
    /// OnStart.
    /// </summary>
    public override AIBehaviorState Think(AIActor Actor) =>
        mCurrentBehavior == null ? AIBehaviorState.COMPLETED
        : mCurrentBehavior.State == AIBehaviorState.ACTIVE ? mCurrentBehavior.Think(Actor)
        : mCurrentBehavior.State;

    public override void OnTerminate(AIActor Actor)
    {
        base.OnTerminate(Actor);
        if (mCurrentBehavior != null)
        {
            mCurrentBehavior.OnTerminate(Actor);
            mCurrentBehavior = null;
        }
    }
}
