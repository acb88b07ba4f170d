namespace Engine;

/// <summary>
/// An iterator that runs across frames on a component. It ends with its object, or when the object is deactivated.
/// "yield return null" waits for the next frame; <see cref="Wait"/> has the other waits; another routine, a request or an
/// <see cref="AsyncOperation"/> can be waited for as well.
/// </summary>
public sealed class Routine : IWaitable
{
    private readonly Stack<IEnumerator> steps = new();

    internal Routine(Component owner, IEnumerator steps)
    {
        Owner = owner;
        this.steps.Push(steps);
    }

    public bool IsDone { get; private set; }

    internal Component Owner { get; }

    internal IWaitable? Waiting { get; private set; }

    internal bool WaitsForEndOfFrame => ReferenceEquals(Waiting, Wait.EndOfFrame);

    /// <summary>The frame in which the routine came to its present wait; no wait ends in the same frame.</summary>
    internal int WaitingSince { get; private set; }

    internal void Stop() => IsDone = true;

    /// <summary>Runs up to the next wait.</summary>
    internal void Run()
    {
        Waiting = null;
        WaitingSince = Runtime.Current.Time.FrameNumber;
        while (!IsDone)
        {
            IEnumerator top = steps.Peek();
            bool more;
            try
            {
                more = top.MoveNext();
            }
            catch (Exception failure)
            {
                EngineLog.Exception(failure, Owner);
                IsDone = true;
                return;
            }
            if (!more)
            {
                steps.Pop();
                IsDone |= steps.Count == 0;
                continue;
            }
            switch (top.Current)
            {
                case IEnumerator inner:
                    steps.Push(inner);
                    continue;
                case IWaitable waitable:
                    waitable.BeginWait();
                    Waiting = waitable;
                    return;
                default:
                    return;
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
