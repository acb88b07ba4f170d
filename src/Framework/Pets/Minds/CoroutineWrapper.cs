namespace Veltrix.Pet;

/// <summary>A routine that can be stopped from outside. With it end all that were started in its steps.</summary>
public class CoroutineWrapper
{
    /// <summary>Whose step is running right now.</summary>
    public static CoroutineWrapper? CurrentContext { get; private set; }

    public bool Finished { get; private set; }

    /// <summary>In whose step this one was started.</summary>
    public CoroutineWrapper? Parent { get; private init; }

    /// <summary>Runs a routine on a component; others can wait for what this returns.</summary>
    public static Routine Start(Component owner, IEnumerator routine) => Run(owner, routine).Routine;

    public static CoroutineWrapper StartWrapper(Component owner, IEnumerator routine) => Run(owner, routine).Wrapper;

    /// <summary>The routine ends before its next step.</summary>
    public void Stop() => Finished = true;

    public bool IsFinished() => Finished || (Parent is not null && Parent.IsFinished());

    private static (CoroutineWrapper Wrapper, Routine Routine) Run(Component owner, IEnumerator routine)
    {
        var wrapper = new CoroutineWrapper { Parent = CurrentContext };
        Routine running = owner.StartRoutine(wrapper.Steps(routine));
        CurrentContext = wrapper.Parent;
        // One that could not start at all has ended, too.
        wrapper.Finished |= running.IsDone;
        return (wrapper, running);
    }

    private IEnumerator Steps(IEnumerator routine)
    {
        Stack<IEnumerator> steps = new([routine]);
        try
        {
            while (!IsFinished() && Step(steps))
            {
                if (steps.Peek().Current is IEnumerator inner)
                {
                    steps.Push(inner);
                }
                else
                {
                    yield return steps.Peek().Current;
                }
            }
        }
        finally
        {
            Finished = true;
            while (steps.TryPop(out IEnumerator? step))
            {
                (step as IDisposable)?.Dispose();
            }
        }
    }

    /// <summary>Goes on to the next thing to wait for; false at the end.</summary>
    private bool Step(Stack<IEnumerator> steps)
    {
        CurrentContext = this;
        try
        {
            while (steps.Count > 0 && !steps.Peek().MoveNext())
            {
                steps.Pop();
            }
            return steps.Count > 0;
        }
        finally
        {
            CurrentContext = null;
        }
    }
}

/// <summary>A node whose work is a routine, which runs on the creature and writes the node's state.</summary>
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
