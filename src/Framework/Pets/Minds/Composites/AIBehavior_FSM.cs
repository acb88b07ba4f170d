namespace Veltrix.Pet;

/// <summary>A state machine: runs one of its child nodes, the states. Callers choose the state, and can return to earlier ones.</summary>
public class AIBehavior_FSM : AIBehavior
{
    private const int NONE = -1;
    private const int MAX_HISTORY_LENGTH = 20;

    private readonly List<AIBehavior> mStates = [];
    private readonly List<int> mPreviousStates = [];
    private int mCurrentState = NONE;
    private bool mUpdateList = true;

    /// <summary>Index of the running state; an invalid index if none is running.</summary>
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

    /// <param name="bAllowGoBack">Whether the current state is added to the history; otherwise the history is cleared.</param>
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
            if (mPreviousStates.Count > MAX_HISTORY_LENGTH)
            {
                mPreviousStates.RemoveAt(0);
            }
        }
        SetFSM_State(NewState, Actor);
        return true;
    }

    /// <summary>Returns to the previous state; false if the history is empty.</summary>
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

    /// <summary>Ends the current state and starts another; an invalid index leaves none running.</summary>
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

    /// <summary>Returns the index of a state, or -1 if there is none with this name.</summary>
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
