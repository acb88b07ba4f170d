namespace Veltrix.Pet;

/// <summary>A coroutine that can be stopped from outside. All coroutines started by its steps stop with it.</summary>
public class CoroutineWrapper
{
    /// <summary>The coroutine whose step is running now, or null.</summary>
    public static CoroutineWrapper? CurrentContext { get; private set; }

    public bool Finished { get; private set; }

    /// <summary>The coroutine that started this one, or null.</summary>
    public CoroutineWrapper? Parent { get; private init; }

    /// <summary>Runs a routine on a component; other routines can wait for the returned one.</summary>
    public static Routine Start(Component owner, IEnumerator routine) => Run(owner, routine).Routine;

    public static CoroutineWrapper StartWrapper(Component owner, IEnumerator routine) => Run(owner, routine).Wrapper;

    /// <summary>Stops the routine before its next step.</summary>
    public void Stop() => Finished = true;

    public bool IsFinished() => Finished || (Parent is not null && Parent.IsFinished());

    private static (CoroutineWrapper Wrapper, Routine Routine) Run(Component owner, IEnumerator routine)
    {
        var wrapper = new CoroutineWrapper { Parent = CurrentContext };
        Routine startedRoutine = owner.StartRoutine(wrapper.RunSteps(routine));
        CurrentContext = wrapper.Parent;
        // A routine that could not start counts as finished.
        wrapper.Finished |= startedRoutine.IsDone;
        return (wrapper, startedRoutine);
    }

    private IEnumerator RunSteps(IEnumerator routine)
    {
        Stack<IEnumerator> iterators = new([routine]);
        try
        {
            while (!IsFinished() && RunToNextYield(iterators))
            {
                if (iterators.Peek().Current is IEnumerator inner)
                {
                    iterators.Push(inner);
                }
                else
                {
                    yield return iterators.Peek().Current;
                }
            }
        }
        finally
        {
            Finished = true;
            while (iterators.TryPop(out IEnumerator? iterator))
            {
                (iterator as IDisposable)?.Dispose();
            }
        }
    }

    /// <summary>Runs up to the next yield; returns false at the end.</summary>
    private bool RunToNextYield(Stack<IEnumerator> iterators)
    {
        CurrentContext = this;
        try
        {
            while (iterators.Count > 0 && !iterators.Peek().MoveNext())
            {
                iterators.Pop();
            }
            return iterators.Count > 0;
        }
        finally
        {
            CurrentContext = null;
        }
    }
}

/// <summary>A node that does its work in a coroutine, which runs on the creature and sets the node's state.</summary>
public class AIBehavior_Coroutine : AIBehavior
{
    private CoroutineWrapper? mWrapper;

    public override void OnStart(AIActor Actor)
    {
        mWrapper?.Stop();
        mWrapper = CoroutineWrapper.StartWrapper(Actor, CoroutineFunction(Actor, this));
    }

    public override AIBehaviorState Think(AIActor Actor) => State;

    public override void OnTerminate(AIActor Actor)
    {
        mWrapper?.Stop();
        mWrapper = null;
        base.OnTerminate(Actor);
    }

    protected virtual IEnumerator CoroutineFunction(AIActor Actor, AIBehavior Behavior)
    {
        Behavior.State = AIBehaviorState.ACTIVE;
        yield return null;
        Behavior.State = AIBehaviorState.COMPLETED;
    }
}
