/*
 * Tests the coroutines that creature behaviours are built from: stopping them, waiting for several
 * of them or for a clip, and using one as a node. Most tests run Steps, which writes to a shared
 * log when it advances and when it ends, so the log shows which routines are still alive.
 */
using Veltrix.Pet;

namespace Framework.Tests.Pets.Minds;

public sealed class AIRoutineTests : IDisposable
{
    private readonly MindStage stage = new();
    private readonly AIActor actor = MindStage.AddObject<AIActor>("Creature", default);
    private readonly List<string> log = [];

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Stopping_a_routine_also_stops_the_routines_it_started()
    {
        CoroutineWrapper outer = CoroutineWrapper.StartWrapper(actor, Outer());
        Assert.Null(CoroutineWrapper.CurrentContext);
        stage.Wait();
        // The first step runs at the start and the second in the awaited frame. The log is sorted
        // because the order between the two routines does not matter.
        Assert.Equal(["Inner 0", "Inner 1", "Part 0", "Part 1"], log.Order());
        outer.Stop();
        log.Clear();
        stage.Wait(0.1f);
        // The log was cleared after Stop, so these entries show that the finally blocks run in a
        // later frame and not within Stop.
        Assert.Equal(["Inner ended", "Part ended"], log.Order());
        // A routine without a step is finished as soon as it is started, and so is one whose actor
        // is inactive.
        Assert.True(CoroutineWrapper.StartWrapper(actor, Steps("Short", 0)).Finished);
        actor.Owner.IsActive = false;
        Assert.True(CoroutineWrapper.StartWrapper(actor, Steps("Never", 5)).Finished);

        IEnumerator Outer()
        {
            CoroutineWrapper.Start(actor, Steps("Inner", 100));
            yield return Steps("Part", 100);
        }
    }

    /// <summary>The two routines last one and three frames.</summary>
    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 3)]
    public void Waiting_ends_after_any_or_all_routines(bool needsAll, int frames)
    {
        IEnumerator[] routines = [Steps("A", 1), Steps("B", 3)];
        Routine waiting = needsAll ? AIBehavior.WaitFor_All(actor, routines) : AIBehavior.WaitFor_Any(actor, routines);
        int waitedFrames = 0;
        for (; !waiting.IsDone; waitedFrames++)
        {
            stage.Wait();
        }
        Assert.InRange(waitedFrames, frames, frames + 1);
        log.Clear();
        stage.Wait(0.2f);
        // Only entries about an end are allowed now. After waiting for any routine, B must
        // therefore have been stopped although it had steps left.
        Assert.DoesNotContain(log, static entry => !entry.EndsWith("ended"));
    }

    [Fact]
    public void A_routine_can_wait_for_the_end_of_a_clip()
    {
        ClipPlayer clips = actor.Owner.Add<ClipPlayer>();
        clips.Add(new MotionClip { Name = "Bow", Length = 1f }, "Bow");
        clips.CrossFade("Bow", 0.1f);
        // The wait ends 0.2 seconds before the end of the clip, at 0.8: not yet at 0.7, but surely
        // at 0.85.
        Routine waiting = AIBehavior.WaitFor_AnimOver(actor, clips["Bow"], 0.2f);
        stage.Wait(0.7f);
        Assert.False(waiting.IsDone);
        stage.Wait(0.15f);
        Assert.True(waiting.IsDone);
        Assert.True(AIBehavior.WaitFor_AnimOver(actor, null, 0f).IsDone);
    }

    [Fact]
    public void A_node_can_be_a_routine()
    {
        AIBehavior_Coroutine node = MindStage.AddNode<AIBehavior_Coroutine>("Node");
        node.OnStart(actor);
        Assert.Equal(AIBehaviorState.ACTIVE, node.Think(actor));
        stage.Wait();
        Assert.Equal(AIBehaviorState.COMPLETED, node.Think(actor));
        node.OnStart(actor);
        node.OnTerminate(actor);
        stage.Wait(0.1f);
        // One frame was enough to complete the node above, so INACTIVE after 0.1 seconds shows
        // that the termination stopped the routine.
        Assert.Equal(AIBehaviorState.INACTIVE, node.Think(actor));
    }

    private IEnumerator Steps(string name, int frames)
    {
        try
        {
            for (int i = 0; i < frames; i++)
            {
                log.Add($"{name} {i}");
                yield return null;
            }
        }
        finally
        {
            // Being in a finally block, this is written both when the steps run out and when a
            // started routine is disposed early.
            log.Add(name + " ended");
        }
    }
}
