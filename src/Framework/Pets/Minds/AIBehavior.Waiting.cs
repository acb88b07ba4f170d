namespace Veltrix.Pet;

// Waiting in routines of minds. What is waited for ends with the routine that waits.
public abstract partial class AIBehavior
{
    /// <summary>Waits until a clip has so many seconds left, or is no longer seen. One that repeats or holds its end is waited for until then.</summary>
    public static Routine WaitFor_AnimOver(Component owner, PlayedClip? state, float PreFinishTime) => CoroutineWrapper.Start(owner, pWaitFor_AnimOver(state, PreFinishTime));

    /// <summary>Runs routines until one of them ends, and stops the others.</summary>
    public static Routine WaitFor_Any(Component owner, params IEnumerator[] routines) => CoroutineWrapper.Start(owner, WaitFor(owner, routines, needsAll: false));

    /// <summary>Runs routines until all have ended.</summary>
    public static Routine WaitFor_All(Component owner, params IEnumerator[] routines) => CoroutineWrapper.Start(owner, WaitFor(owner, routines, needsAll: true));

    private static IEnumerator pWaitFor_AnimOver(PlayedClip? state, float preFinishTime)
    {
        while (state is { IsPlaying: true } && (state.Wrap != ClipWrap.Once || state.Time < state.Length - preFinishTime))
        {
            yield return null;
        }
    }

    private static IEnumerator WaitFor(Component owner, IEnumerator[] routines, bool needsAll)
    {
        CoroutineWrapper[] running = Array.ConvertAll(routines, routine => CoroutineWrapper.StartWrapper(owner, routine));
        while (needsAll ? !Array.TrueForAll(running, static one => one.Finished) : !Array.Exists(running, static one => one.Finished))
        {
            yield return null;
        }
        Array.ForEach(running, static one => one.Stop());
    }
}
