/*
 * Keeps unfinished routines and delayed calls in two lists and moves them on when its run methods
 * are called. Start runs a routine at once up to its first wait; RunDue resumes it in a later
 * frame once that wait is over, and RunEndOfFrame resumes those waiting for the end of the frame.
 * Finished or stopped routines are only marked at first and leave the list after a pass, so
 * indexes stay valid while routines start or stop others.
 */
namespace Engine;

/// <summary>Runs routines and delayed calls when they are due.</summary>
internal sealed class Schedule
{
    private readonly List<Routine> routines = [];
    private readonly List<DelayedCall> calls = [];

    private sealed record DelayedCall(float Due, Action Action, Component? Owner, string Name, float Repeat);

    public Routine Start(Component owner, IEnumerator steps)
    {
        var routine = new Routine(owner, steps);
        routine.Run();
        if (!routine.IsDone)
        {
            routines.Add(routine);
        }
        return routine;
    }

    /// <summary>Calls an action after scaled seconds; one with an owner falls away with it.</summary>
    public void After(float seconds, Action action, Component? owner = null, string name = "", float repeat = 0f) =>
        calls.Add(new DelayedCall(Runtime.Current.Time.Now + seconds, action, owner, name, repeat));

    public bool IsPending(Component owner, string name) => calls.Exists(c => ReferenceEquals(c.Owner, owner) && c.Name == name);

    public void Cancel(Component owner, string? name = null) =>
        calls.RemoveAll(c => ReferenceEquals(c.Owner, owner) && (name is null || c.Name == name));

    /// <summary>Stops the routines of a component.</summary>
    public void StopAll(Component owner)
    {
        for (int i = 0; i < routines.Count; i++)
        {
            if (ReferenceEquals(routines[i].Owner, owner))
            {
                routines[i].Stop();
            }
        }
    }

    public void RunDue()
    {
        int frame = Runtime.Current.Time.FrameNumber;
        // Routines started during the pass are appended beyond this count; they have already run
        // up to their first wait.
        int count = routines.Count;
        for (int i = 0; i < count; i++)
        {
            Routine routine = routines[i];
            if (!routine.IsDone && !routine.WaitsForEndOfFrame && routine.WaitingSince < frame && IsOver(routine))
            {
                routine.Run();
            }
        }
        RunCalls();
        routines.RemoveAll(static r => r.IsDone);
    }

    public void RunEndOfFrame()
    {
        int count = routines.Count;
        for (int i = 0; i < count; i++)
        {
            // WaitingSince isn't compared here, so a routine that came to this wait in the current
            // frame still goes on in it.
            if (!routines[i].IsDone && routines[i].WaitsForEndOfFrame)
            {
                routines[i].Run();
            }
        }
        routines.RemoveAll(static r => r.IsDone);
    }

    /// <summary>
    /// A null wait is over as soon as RunDue sees a later frame. If the awaited object throws, only
    /// this routine stops and the pass goes on.
    /// </summary>
    private static bool IsOver(Routine routine)
    {
        try
        {
            return routine.Waiting is null || routine.Waiting.IsDone;
        }
        catch (Exception failure)
        {
            EngineLog.Exception(failure, routine.Owner);
            routine.Stop();
            return false;
        }
    }

    private void RunCalls()
    {
        float now = Runtime.Current.Time.Now;
        for (int i = 0; i < calls.Count; i++)
        {
            DelayedCall call = calls[i];
            if (call.Due > now)
            {
                continue;
            }
            calls.RemoveAt(i--);
            if (call.Owner is { IsDestroyed: true })
            {
                continue;
            }
            if (call.Repeat > 0f)
            {
                // Added before the action runs, so that the action can cancel its own repetition.
                // The loop reaches the new entry as well and catches up: due at 1.0 with a repeat
                // of 0.5, a pass at 2.2 runs it for 1.0, 1.5 and 2.0 and leaves it due at 2.5.
                calls.Add(call with { Due = call.Due + call.Repeat });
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
