namespace Engine;

/// <summary>
/// An iterator that runs across frames on a component. It is stopped when its object is destroyed or deactivated. "yield return null"
/// waits for the next frame; <see cref="Wait"/> has the other waits. A routine can also wait for another routine, a request or an
/// <see cref="AsyncOperation"/>.
/// </summary>
public sealed class Routine : IWaitable
{
    private readonly Stack<IEnumerator> steps = new();
    private bool isRunning;

    internal Routine(Component owner, IEnumerator steps)
    {
        Owner = owner;
        this.steps.Push(steps);
        owner.RoutineCount++;
    }

    public bool IsDone { get; private set; }

    internal Component Owner { get; }

    internal IWaitable? Waiting { get; private set; }

    internal bool WaitsForEndOfFrame => ReferenceEquals(Waiting, Wait.EndOfFrame);

    /// <summary>The frame in which the current wait began; no wait ends in the same frame.</summary>
    internal int WaitingSince { get; private set; }

    /// <summary>Stops the routine where it is; its "using" and "finally" blocks run.</summary>
    internal void Stop()
    {
        if (IsDone)
        {
            return;
        }
        IsDone = true;
        Owner.RoutineCount--;
        if (!isRunning)
        {
            DisposeSteps();
        }
    }

    /// <summary>Runs the routine up to its next wait.</summary>
    internal void Run()
    {
        Waiting = null;
        WaitingSince = Runtime.Current.Time.FrameNumber;
        isRunning = true;
        try
        {
            while (!IsDone && !Advance())
            {
            }
        }
        catch (Exception failure)
        {
            EngineLog.Exception(failure, Owner);
            Stop();
        }
        isRunning = false;
        if (IsDone)
        {
            DisposeSteps();
        }
    }

    /// <summary>Runs one step; returns whether the routine has to wait afterwards.</summary>
    private bool Advance()
    {
        IEnumerator top = steps.Peek();
        if (!top.MoveNext())
        {
            steps.Pop();
            if (steps.Count == 0)
            {
                Stop();
            }
            return false;
        }
        switch (top.Current)
        {
            case IEnumerator inner:
                steps.Push(inner);
                return false;
            case IWaitable waitable:
                waitable.BeginWait();
                Waiting = waitable;
                return true;
            default:
                return true;
        }
    }

    private void DisposeSteps()
    {
        while (steps.TryPop(out IEnumerator? step))
        {
            try
            {
                (step as IDisposable)?.Dispose();
            }
            catch (Exception failure)
            {
                EngineLog.Exception(failure, Owner);
            }
        }
    }
}

/// <summary>Something that a routine can wait for.</summary>
public interface IWaitable
{
    bool IsDone { get; }

    /// <summary>Called when a routine begins to wait.</summary>
    void BeginWait()
    {
    }
}
