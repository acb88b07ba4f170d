using System.Collections;

namespace Engine.Tests.Objects;

public sealed class RoutineTests : IDisposable
{
    private readonly Runtime game = new(new RuntimeOptions());
    private readonly List<LogEntry> log = [];
    private readonly List<string> seen = [];
    private readonly Host host = new SceneObject("host").Add<Host>();

    public RoutineTests() => EngineLog.Written += log.Add;

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_routine_runs_at_once_to_its_first_wait_and_then_waits_as_it_says()
    {
        bool isOpen = true;
        host.StartRoutine(Steps());
        Assert.Equal(["start"], seen);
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
    public void Scaled_waits_stand_still_with_the_game_and_unscaled_ones_go_on()
    {
        game.Time.Scale = 0f;
        host.StartRoutine(Steps(Wait.Seconds(0.1f), "scaled"));
        host.StartRoutine(Steps(Wait.UnscaledSeconds(0.1f), "unscaled"));
        game.Step(0.2f);
        game.Step(0.2f);
        Assert.Equal(["unscaled"], seen);
        game.Time.Scale = 1f;
        game.Step(0.2f);
        Assert.Equal(["unscaled", "scaled"], seen);
    }

    [Theory]
    [InlineData("disable", true)]
    [InlineData("deactivate", false)]
    [InlineData("rest and wake", false)]
    [InlineData("disable and deactivate", false)]
    [InlineData("destroy", false)]
    [InlineData("destroy the component", false)]
    [InlineData("stop", false)]
    [InlineData("stop all", false)]
    public void A_routine_ends_with_its_object_but_not_when_the_component_is_disabled(string act, bool goesOn)
    {
        Routine routine = host.StartRoutine(Guarded());
        switch (act)
        {
            case "disable": host.Enabled = false; break;
            case "deactivate": host.Owner.IsActive = false; break;
            case "rest and wake": host.Owner.IsActive = false; host.Owner.IsActive = true; break;
            case "disable and deactivate": host.Enabled = false; host.Owner.IsActive = false; break;
            case "destroy": EngineObject.Destroy(host.Owner); break;
            case "destroy the component": EngineObject.Destroy(host); break;
            case "stop": host.StopRoutine(routine); break;
            default: host.StopAllRoutines(); break;
        }
        game.Step(0.1f);
        Assert.Equal(goesOn ? ["went on", "let go"] : ["let go"], seen);
        Assert.True(routine.IsDone);

        IEnumerator Guarded()
        {
            try
            {
                yield return null;
                Note("went on");
            }
            finally
            {
                Note("let go");
            }
        }
    }

    [Fact]
    public void A_routine_that_rests_its_own_object_in_its_first_step_ends_there()
    {
        host.StartRoutine(Resting());
        host.Owner.IsActive = true;
        game.Step(0.1f);
        Assert.Empty(seen);
        host.Owner.IsActive = false;
        Assert.True(host.StartRoutine(Steps(Wait.Seconds(0f), "never")).IsDone);
        Assert.Contains("not active", Assert.Single(log).Text);

        IEnumerator Resting()
        {
            host.Owner.IsActive = false;
            yield return null;
            Note("went on");
        }
    }

    [Fact]
    public void A_failure_ends_only_its_own_routine()
    {
        host.StartRoutine(Steps(Wait.Until(static () => throw new InvalidOperationException("bad condition")), "never"));
        host.StartRoutine(Steps(Wait.Seconds(0f), "other"));
        game.Step(0.1f);
        Assert.Equal(["other"], seen);
        Assert.Contains("bad condition", Assert.Single(log).Text);
    }

    [Fact]
    public void The_steps_of_a_frame_come_in_their_order()
    {
        host.Told = Note;
        host.StartRoutine(Steps(Wait.Seconds(0f), "routine"));
        host.StartRoutine(Steps(Wait.EndOfFrame, "end of frame"));
        host.CallLater("Called", 0f);
        var first = new SceneObject("first").Add<EarlyHost>();
        first.Told = Note;
        game.Step(0.1f);
        Assert.Equal(["start", "start routine", "early", "frame", "routine", "called", "late", "end of frame"], seen);
    }

    [Fact]
    public void A_long_frame_counts_for_no_more_than_it_may()
    {
        game.Step(5f);
        Assert.Equal(FrameTime.LongestFrame, game.Time.Delta);
        game.Time.Scale = 2f;
        game.Step(0.1f);
        Assert.Equal(0.5f, game.Time.Now, 5);
        Assert.Equal(0.4f, game.Time.UnscaledNow, 5);
    }

    private IEnumerator Steps(IWaitable wait, string then)
    {
        yield return wait;
        Note(then);
    }

    private void Note(string what) => seen.Add(what);

    /// <summary>Steps so many frames and tells in which of them something was noted.</summary>
    private List<int> FramesOf(int frames)
    {
        List<int> found = [];
        for (int frame = 1; frame <= frames; frame++)
        {
            int before = seen.Count;
            game.Step(0.1f);
            found.AddRange(Enumerable.Repeat(frame, seen.Count - before));
        }
        return found;
    }

    private class Host : Component
    {
        public Action<string>? Told;

        protected override void OnStarted() => Told?.Invoke("start");

        protected override IEnumerator? OnStartedRoutine()
        {
            Told?.Invoke("start routine");
            yield break;
        }

        protected override void OnFrame() => Told?.Invoke("frame");

        protected override void OnLateFrame() => Told?.Invoke("late");

        private void Called() => Told?.Invoke("called");
    }

    [FrameOrder(-10)]
    private sealed class EarlyHost : Component
    {
        public Action<string>? Told;

        protected override void OnFrame() => Told?.Invoke("early");
    }
}
