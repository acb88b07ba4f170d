namespace Veltrix.Pet;

/// <summary>Runs one of the nodes below it, its states. Others choose which, and may go back to earlier ones.</summary>
public class AIBehavior_FSM : AIBehavior
{
    private const int NONE = -1;
    private const int LONGEST_HISTORY = 20;

    private readonly List<AIBehavior> mStates = [];
    private readonly List<int> mPreviousStates = [];
    private int mCurrentState = NONE;
    private bool mUpdateList = true;

    /// <summary>The running state; an invalid one for none.</summary>
    public int pCurrentState => mCurrentState;

    public override AIBehaviorState Think(AIActor Actor)
    {
        Populate();
        return SetState(IsCurrentStateValid() ? mStates[mCurrentState].Think(Actor) : AIBehaviorState.ACTIVE);
    }

    public override void OnStart(AIActor Actor)
    {
        Populate();
        base.OnStart(Actor);
        if (IsCurrentStateValid())
        {
            mStates[mCurrentState].OnStart(Actor);
        }
    }

    public override void OnTerminate(AIActor Actor)
    {
        base.OnTerminate(Actor);
        if (IsCurrentStateValid())
        {
            mStates[mCurrentState].OnTerminate(Actor);
        }
    }

    /// <param name="bAllowGoBack">The present state is remembered; otherwise all earlier ones are forgotten.</param>
    public virtual bool MoveToState(int NewState, AIActor Actor, bool bAllowGoBack)
    {
        if (NewState == mCurrentState)
        {
            return true;
        }
        if (!bAllowGoBack)
        {
            ResetStateHistory();
        }
        else
        {
            mPreviousStates.Add(mCurrentState);
            if (mPreviousStates.Count > LONGEST_HISTORY)
            {
                mPreviousStates.RemoveAt(0);
            }
        }
        SetFSM_State(NewState, Actor);
        return true;
    }

    /// <summary>Goes back by one; false when nothing is remembered.</summary>
    public virtual bool MoveToPreviousState(AIActor Actor)
    {
        if (mPreviousStates.Count == 0)
        {
            return false;
        }
        int previous = mPreviousStates[^1];
        mPreviousStates.RemoveAt(mPreviousStates.Count - 1);
        if (IsStateValid(previous))
        {
            SetFSM_State(previous, Actor);
        }
        return true;
    }

    public virtual void ResetStateHistory() => mPreviousStates.Clear();

    /// <summary>Ends the present state and starts another; an invalid one leaves none.</summary>
    public void SetFSM_State(int NewState, AIActor Actor)
    {
        Populate();
        if (NewState == mCurrentState)
        {
            return;
        }
        if (IsCurrentStateValid())
        {
            mStates[mCurrentState].OnTerminate(Actor);
        }
        mCurrentState = NewState;
        if (IsCurrentStateValid())
        {
            mStates[NewState].OnStart(Actor);
        }
    }

    public bool IsStateValid(int index) => index >= 0 && index < mStates.Count;

    public bool IsCurrentStateValid() => IsStateValid(mCurrentState);

    /// <summary>-1 for a name that no state bears.</summary>
    public int FindStateIndex(string StateName)
    {
        Populate();
        return mStates.FindIndex(state => state.Name == StateName);
    }

    private void Populate()
    {
        if (mUpdateList)
        {
            mUpdateList = false;
            Children.Collect(Transform, mStates);
        }
    }
}
