namespace Engine;

/// <summary>
/// An iterator that runs across frames on a component. It is stopped when its object is destroyed or deactivated. "yield return null"
/// waits for the next frame; <see cref="Wait"/> has the other waits. A routine can also wait for another routine, a request or an
/// <see cref="AsyncOperation"/>.
/// </summary>
public sealed class Routine : IWaitable
{
    private readonly Stack<IEnumerator> iterators = new();
    private bool isRunning;

    internal Routine(Component owner, IEnumerator steps)
    {
        Owner = owner;
        this.iterators.Push(steps);
        owner.RoutineCount++;
    }

    public bool IsDone { get; private set; }

    internal Component Owner { get; }

    internal IWaitable? CurrentWait { get; private set; }

    internal bool WaitsForEndOfFrame => ReferenceEquals(CurrentWait, Wait.EndOfFrame);

    /// <summary>The frame in which the current wait began; no wait ends in the same frame.</summary>
    internal int WaitStartFrame { get; private set; }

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
            DisposeIterators();
        }
    }

    /// <summary>Runs the routine up to its next wait.</summary>
    internal void Run()
    {
        CurrentWait = null;
        WaitStartFrame = Runtime.Current.Time.FrameNumber;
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
            DisposeIterators();
        }
    }

    /// <summary>Runs one step; returns whether the routine has to wait afterwards.</summary>
    private bool Advance()
    {
        IEnumerator iterator = iterators.Peek();
        if (!iterator.MoveNext())
        {
            iterators.Pop();
            if (iterators.Count == 0)
            {
                Stop();
            }
            return false;
        }
        switch (iterator.Current)
        {
            case IEnumerator inner:
                iterators.Push(inner);
                return false;
            case IWaitable waitable:
                waitable.BeginWait();
                CurrentWait = waitable;
                return true;
            default:
                return true;
        }
    }

    private void DisposeIterators()
    {
        while (iterators.TryPop(out IEnumerator? step))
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
