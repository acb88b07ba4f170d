using System.Collections;

namespace Engine.Tests.Objects;

public sealed class RoutineTests : IDisposable
{
    private readonly Runtime game = new(new RuntimeOptions());
    private readonly List<LogEntry> log = [];
    private readonly List<string> notes = [];
    private readonly Host host = new SceneObject("host").Add<Host>();

    public RoutineTests() => EngineLog.EntryWritten += log.Add;

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_routine_runs_to_its_first_wait_at_once_and_continues_after_it()
    {
        bool isOpen = true;
        host.StartRoutine(Steps());
        Assert.Equal(["start"], notes);
        Assert.Equal([1, 2, 5, 6, 7, 8], FramesOf(10));

        IEnumerator Steps()
        {
            Note("start");
            yield return null;
            Note("next");
            yield return Wait.Until(() => isOpen);
            Note("until");
            yield return Wait.Seconds(0.25f);
            Note("seconds");
            yield return Inner();
            Note("inner");
            yield return host.StartRoutine(Inner());
            Note("routine");
            yield return Wait.Seconds(0f);
            yield return Wait.EndOfFrame;
            Note("end");
        }

        IEnumerator Inner()
        {
            yield return null;
        }
    }

    [Fact]
    public void Scaled_waits_pause_with_the_game_and_unscaled_ones_continue()
    {
        game.Time.Scale = 0f;
        host.StartRoutine(Steps(Wait.Seconds(0.1f), "scaled"));
        host.StartRoutine(Steps(Wait.UnscaledSeconds(0.1f), "unscaled"));
        game.Step(0.2f);
        game.Step(0.2f);
        Assert.Equal(["unscaled"], notes);
        game.Time.Scale = 1f;
        game.Step(0.2f);
        Assert.Equal(["unscaled", "scaled"], notes);
    }

    [Theory]
    [InlineData("disable", true)]
    [InlineData("deactivate", false)]
    [InlineData("deactivate and reactivate", false)]
    [InlineData("disable and deactivate", false)]
    [InlineData("destroy", false)]
    [InlineData("destroy the component", false)]
    [InlineData("stop", false)]
    [InlineData("stop all", false)]
    public void A_routine_ends_with_its_object_but_not_when_the_component_is_disabled(string action, bool continues)
    {
        Routine routine = host.StartRoutine(Guarded());
        switch (action)
        {
            case "disable": host.Enabled = false; break;
            case "deactivate": host.Owner.IsActive = false; break;
            case "deactivate and reactivate": host.Owner.IsActive = false; host.Owner.IsActive = true; break;
            case "disable and deactivate": host.Enabled = false; host.Owner.IsActive = false; break;
            case "destroy": EngineObject.Destroy(host.Owner); break;
            case "destroy the component": EngineObject.Destroy(host); break;
            case "stop": host.StopRoutine(routine); break;
            default: host.StopAllRoutines(); break;
        }
        game.Step(0.1f);
        Assert.Equal(continues ? ["continued", "finally"] : ["finally"], notes);
        Assert.True(routine.IsDone);

        IEnumerator Guarded()
        {
            try
            {
                yield return null;
                Note("continued");
            }
            finally
            {
                Note("finally");
            }
        }
    }

    [Fact]
    public void A_routine_that_deactivates_its_own_object_ends()
    {
        host.StartRoutine(DeactivateItself());
        host.Owner.IsActive = true;
        game.Step(0.1f);
        Assert.Empty(notes);
        host.Owner.IsActive = false;
        Assert.True(host.StartRoutine(Steps(Wait.Seconds(0f), "never")).IsDone);
        Assert.Contains("not active", Assert.Single(log).Text);

        IEnumerator DeactivateItself()
        {
            host.Owner.IsActive = false;
            yield return null;
            Note("continued");
        }
    }

    [Fact]
    public void An_exception_ends_only_its_own_routine()
    {
        host.StartRoutine(Steps(Wait.Until(static () => throw new InvalidOperationException("bad condition")), "never"));
        host.StartRoutine(Steps(Wait.Seconds(0f), "other"));
        game.Step(0.1f);
        Assert.Equal(["other"], notes);
        Assert.Contains("bad condition", Assert.Single(log).Text);
    }

    [Fact]
    public void The_steps_of_a_frame_run_in_order()
    {
        host.StepRan = Note;
        host.StartRoutine(Steps(Wait.Seconds(0f), "routine"));
        host.StartRoutine(Steps(Wait.EndOfFrame, "end of frame"));
        host.CallLater("Called", 0f);
        var first = new SceneObject("first").Add<EarlyHost>();
        first.StepRan = Note;
        game.Step(0.1f);
        Assert.Equal(["start", "start routine", "early", "frame", "routine", "called", "late", "end of frame"], notes);
    }

    [Fact]
    public void A_long_frame_counts_only_up_to_the_maximum()
    {
        game.Step(5f);
        Assert.Equal(FrameTime.MaxFrameSeconds, game.Time.Delta);
        game.Time.Scale = 2f;
        game.Step(0.1f);
        Assert.Equal(0.5f, game.Time.Now, 5);
        Assert.Equal(0.4f, game.Time.UnscaledNow, 5);
    }

    private IEnumerator Steps(IWaitable wait, string noteAfterWait)
    {
        yield return wait;
        Note(noteAfterWait);
    }

    private void Note(string text) => notes.Add(text);

    /// <summary>Steps the given number of frames, and returns the frame number of each note that was made.</summary>
    private List<int> FramesOf(int frames)
    {
        List<int> noteFrames = [];
        for (int frame = 1; frame <= frames; frame++)
        {
            int countBefore = notes.Count;
            game.Step(0.1f);
            noteFrames.AddRange(Enumerable.Repeat(frame, notes.Count - countBefore));
        }
        return noteFrames;
    }

    private class Host : Component
    {
        public Action<string>? StepRan;

        protected override void OnStarted() => StepRan?.Invoke("start");

        protected override IEnumerator? OnStartedRoutine()
        {
            StepRan?.Invoke("start routine");
            yield break;
        }

        protected override void OnFrame() => StepRan?.Invoke("frame");

        protected override void OnLateFrame() => StepRan?.Invoke("late");

        private void Called() => StepRan?.Invoke("called");
    }

    [FrameOrder(-10)]
    private sealed class EarlyHost : Component
    {
        public Action<string>? StepRan;

        protected override void OnFrame() => StepRan?.Invoke("early");
    }
}
