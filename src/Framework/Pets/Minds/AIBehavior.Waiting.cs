namespace Veltrix.Pet;

// Waiting in the routines of behaviours. When a routine stops, the ones that it waits for stop too.
public abstract partial class AIBehavior
{
    /// <summary>Waits until a clip stops playing. A clip that plays once already counts as over PreFinishTime seconds before its end.</summary>
    public static Routine WaitFor_AnimOver(Component owner, PlayedClip? state, float PreFinishTime) =>
        CoroutineWrapper.Start(owner, pWaitFor_AnimOver(state, PreFinishTime));

    /// <summary>Runs routines until one of them ends, and stops the others.</summary>
    public static Routine WaitFor_Any(Component owner, params IEnumerator[] routines) =>
        CoroutineWrapper.Start(owner, WaitFor(owner, routines, needsAll: false));

    /// <summary>Runs routines until all have ended.</summary>
    public static Routine WaitFor_All(Component owner, params IEnumerator[] routines) =>
        CoroutineWrapper.Start(owner, WaitFor(owner, routines, needsAll: true));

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
        while (needsAll ? !Array.TrueForAll(running, static wrapper => wrapper.Finished) : !Array.Exists(running, static wrapper => wrapper.Finished))
        {
            yield return null;
        }
        Array.ForEach(running, static wrapper => wrapper.Stop());
    }
}
