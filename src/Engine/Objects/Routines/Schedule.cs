namespace Engine;

/// <summary>Runs routines and delayed calls when they are due.</summary>
internal sealed class Schedule
{
    /// <summary>Minimum interval of repeated calls in seconds, so that they can't fill a whole frame.</summary>
    private const float MinRepeatSeconds = 0.001f;

    private readonly List<Routine> routines = [];
    private readonly PriorityQueue<DelayedCall, (double Due, int Number)> calls = new();
    private int lastCallNumber;

    private sealed record DelayedCall(Action Action, Component? Owner, string Name, float RepeatSeconds)
    {
        public bool IsCancelled { get; set; }

        public bool Matches(Component owner, string? name) => !IsCancelled && ReferenceEquals(Owner, owner) && (name is null || Name == name);
    }

    public Routine Start(Component owner, IEnumerator steps)
    {
        var routine = new Routine(owner, steps);
        if (owner.Life != Life.Alive || !owner.Owner.ActiveInHierarchy)
        {
            EngineLog.Error($"{owner} can't start a routine: its object is {(owner.Life == Life.Alive ? "not active" : "destroyed")}.", owner);
            routine.Stop();
            return routine;
        }
        routines.Add(routine);
        routine.Run();
        return routine;
    }

    /// <summary>Calls an action after some scaled seconds. If it has an owner, the call is dropped when the owner is destroyed.</summary>
    public void CallAfter(float seconds, Action action, Component? owner = null, string name = "", float repeatSeconds = 0f) =>
        calls.Enqueue(
            new DelayedCall(action, owner, name, repeatSeconds > 0f ? MathF.Max(repeatSeconds, MinRepeatSeconds) : 0f),
            (Runtime.Current.Time.ScaledSeconds + MathF.Max(seconds, 0f), ++lastCallNumber));

    public bool IsPending(Component owner, string name)
    {
        foreach ((DelayedCall call, _) in calls.UnorderedItems)
        {
            if (call.Matches(owner, name))
            {
                return true;
            }
        }
        return false;
    }

    public void Cancel(Component owner, string? name = null)
    {
        foreach ((DelayedCall call, _) in calls.UnorderedItems)
        {
            if (call.Matches(owner, name))
            {
                call.IsCancelled = true;
            }
        }
    }

    /// <summary>Stops all routines of a component.</summary>
    public void StopAll(Component owner)
    {
        for (int i = 0; i < routines.Count && owner.RoutineCount > 0; i++)
        {
            if (ReferenceEquals(routines[i].Owner, owner))
            {
                routines[i].Stop();
            }
        }
    }

    public void RunDue()
    {
        int count = routines.Count;
        // A routine that waits for another one continues in the frame in which the other one ends, whatever their order in the list.
        while (RunRoutines(count))
        {
        }
        RunCalls();
        routines.RemoveAll(static r => r.IsDone);
    }

    public void RunEndOfFrame()
    {
        int count = routines.Count;
        for (int i = 0; i < count; i++)
        {
            if (!routines[i].IsDone && routines[i].WaitsForEndOfFrame)
            {
                routines[i].Run();
            }
        }
        routines.RemoveAll(static r => r.IsDone);
    }

    /// <summary>Runs those of the first <paramref name="count"/> routines that are due; returns whether one of them ended.</summary>
    private bool RunRoutines(int count)
    {
        int frame = Runtime.Current.Time.FrameNumber;
        bool hasEnded = false;
        for (int i = 0; i < count; i++)
        {
            Routine routine = routines[i];
            if (!routine.IsDone && !routine.WaitsForEndOfFrame && routine.WaitStartFrame < frame && IsWaitOver(routine))
            {
                routine.Run();
                hasEnded |= routine.IsDone;
            }
        }
        return hasEnded;
    }

    private static bool IsWaitOver(Routine routine)
    {
        try
        {
            return routine.CurrentWait is null || routine.CurrentWait.IsDone;
        }
        catch (Exception failure)
        {
            EngineLog.Exception(failure, routine.Owner);
            routine.Stop();
            return false;
        }
    }

    /// <summary>Makes the calls that are due, in the order of their times. Calls that they schedule wait for the next frame.</summary>
    private void RunCalls()
    {
        double now = Runtime.Current.Time.ScaledSeconds;
        int lastDueNumber = lastCallNumber;
        while (calls.TryPeek(out DelayedCall? call, out (double Due, int Number) key) && key.Due <= now && key.Number <= lastDueNumber)
        {
            calls.Dequeue();
            if (call.IsCancelled || call.Owner is { IsDestroyed: true })
            {
                continue;
            }
            if (call.RepeatSeconds > 0f)
            {
                calls.Enqueue(call, key with { Due = key.Due + call.RepeatSeconds });
            }
            try
            {
                call.Action();
            }
            catch (Exception failure)
            {
                EngineLog.Exception(failure, call.Owner);
            }
        }
    }
}
