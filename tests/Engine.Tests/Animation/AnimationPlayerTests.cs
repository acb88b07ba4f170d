/*
 * Runs clips and motion graphs on a fighter with a Body and a Head below it, and checks the moved
 * values, the event calls, the state changes and the messages in the log. `Play` attaches and
 * starts a `ClipPlayer`, while `AddGraphPlayer` attaches a small graph with the states Idle,
 * Attack and Die. `Listener` sits on the fighter and serves both as a target for animated members
 * and as the receiver of events. The test framework creates a new instance for each test, so the
 * runtime, fighter and lists start fresh each time.
 */
namespace Engine.Tests.Animation;

public sealed class AnimationPlayerTests : IDisposable
{
    private readonly Runtime game = new(new RuntimeOptions());
    private readonly List<LogEntry> log = [];
    private readonly SceneObject fighter = new("Fighter");
    private readonly SceneObject head;
    private readonly Listener listener;

    /// <summary>
    /// The listener is added before any player, so tracks and events find their target from the
    /// first frame. The chain Body/Head gives the paths used by the tracks.
    /// </summary>
    public AnimationPlayerTests()
    {
        EngineLog.EntryWritten += log.Add;
        listener = fighter.Add<Listener>();
        head = new SceneObject("Head", new SceneObject("Body", fighter.Transform).Transform);
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_clip_animates_its_object_and_the_objects_below_it()
    {
        // The position has three different parts, so the test notices if animating Y alone
        // disturbs X or Z.
        head.Transform.LocalPosition = new Vector3(3f, 1f, 2f);
        Sprite[] frames = [.. Enumerable.Range(0, 4).Select(static i => new Sprite(new Texture(1, 1), new Rect(0f, 0f, 1f, 1f), i.ToString()))];
        // Strength is addressed with its component's name, Tint and Face without it, and both ways
        // must reach the listener. A track without a path belongs to the fighter itself.
        Play(new MotionClip
        {
            Tracks =
            [
                Track("Position.Y", "linear 0 0, 1 10", "Body/Head"),
                Track("Rotation", "linear 0 -20, 1 20", "Body/Head"),
                Track("Scale", "linear 0 1, 1 2"),
                Track("Active", "step 0 1, 0.5 0, 1 0", "Body"),
                Track("Listener.Strength", "linear 0 0, 1 5"),
                Track("Tint.A", "linear 0 1, 1 0"),
                new SpriteTrack { Member = "Face", Frames = frames, Rate = 4f },
            ],
        });
        // At a quarter of a second the height is 2.5, the rotation is -10, read back as 350, and
        // the sprite index is 0.25 * 4 = 1.
        game.Step(0.25f);
        Assert.Equal(new Vector3(3f, 2.5f, 2f), head.Transform.LocalPosition);
        Assert.Equal(350f, head.Transform.LocalEulerAngles.Z, 3);
        Assert.Equal(new Vector3(1.25f, 1.25f, 1.25f), fighter.Transform.LocalScale);
        Assert.Equal((1.25f, new Color(1f, 1f, 1f, 0.75f), frames[1]), (listener.Strength, listener.Tint, listener.Face));
        Assert.True(head.ActiveInHierarchy);
        // At 0.5 s the step curve switches Body off. Head has no such track but becomes inactive
        // in the hierarchy along with its parent.
        game.Step(0.25f);
        Assert.False(head.ActiveInHierarchy);
        Assert.Empty(log);
    }

    [Theory]
    [InlineData(ClipWrap.Once, 0.01f, 150, "start hit end")]
    [InlineData(ClipWrap.Once, 0.3f, 5, "start hit end")]
    [InlineData(ClipWrap.Loop, 0.01f, 105, "start hit end start hit end start")]
    [InlineData(ClipWrap.Loop, 0.3f, 7, "start hit end start hit end start hit end start hit end start")]
    [InlineData(ClipWrap.PingPong, 0.3f, 3, "start hit end end hit")]
    public void Each_event_calls_its_method_once_per_play_at_any_frame_rate(ClipWrap wrap, float frameSeconds, int frames, string expectedCalls)
    {
        // The events are listed out of order, yet must be called by time. Steps of 0.3 s jump over
        // several events and over the end of the 0.5 s clip, and none may be lost or doubled. For
        // ping-pong, 0.9 s covers the way forward and 0.4 s back: "end" comes again at the turn
        // and "hit" at 0.8 s, while "start" at 1 s is not reached.
        Play(new MotionClip
        {
            Length = 0.5f,
            Wrap = wrap,
            Events =
            [
                new ClipEvent { Time = 0.5f, Method = "RecordText", Text = "end" },
                new ClipEvent { Method = "RecordText", Text = "start" },
                new ClipEvent { Time = 0.2f, Method = "RecordText", Text = "hit" },
            ],
        });
        for (int i = 0; i < frames; i++)
        {
            game.Step(frameSeconds);
        }
        Assert.Equal(expectedCalls, string.Join(' ', listener.Calls));
    }

    [Fact]
    public void An_event_passes_a_matching_argument_and_can_deactivate_its_object()
    {
        // The events share the time 0 and are called as listed. The parameter of the method
        // decides what is passed: the number as an int for `Whole`, the event itself for `Record`.
        // An unknown method costs one log entry and does not stop the following events, but
        // nothing is called once `Leave` has deactivated the object.
        Play(new MotionClip
        {
            Events =
            [
                new ClipEvent { Method = "Whole", Number = 3f },
                new ClipEvent { Method = "Record", Text = "all" },
                new ClipEvent { Method = "Missing" },
                new ClipEvent { Method = "Leave" },
                new ClipEvent { Method = "RecordText", Text = "too late" },
            ],
        });
        game.Step(0.1f);
        Assert.Equal(["3", "all"], listener.Calls);
        Assert.Contains("\"Missing\"", Assert.Single(log).Text);
    }

    [Fact]
    public void A_clip_player_plays_stops_and_fades()
    {
        ClipPlayer player = Play(Slide("left", 0f, 10f), Slide("right", 100f, 100f));
        game.Step(0.25f);
        Assert.True(player.IsPlaying && player["left"]!.IsPlaying);
        Assert.Equal(0.25f, player.GetNormalizedTime("left"));
        // The step after this takes "left" to 0.5 s, where X is 5, and the fade to half, so the
        // result is the mean of 5 and 100.
        player.CrossFade("right", 0.5f);
        game.Step(0.25f);
        Assert.Equal((5f + 100f) / 2f, X, 3);
        // Stopping leaves the object where the last frame put it; it does not return to its rest
        // position.
        player.Stop();
        game.Step(0.25f);
        Assert.Equal(52.5f, X, 3);
        player.Play("left");
        // At ten times the speed, one step covers 2.5 s of a clip that lasts 1 s. The clip must
        // still show its last value, 10, before it ends.
        player["left"]!.Speed = 10f;
        game.Step(0.25f);
        Assert.Equal((10f, false), (X, player.IsPlaying));
        Assert.True(player.GetNormalizedTime("left") >= 1f);
        player.Play("up");
        Assert.Contains("no clip \"up\"", Assert.Single(log).Text);
        // A held clip would keep X at 100 without end. Deactivating the object stops it all the
        // same, and X is then 0 again.
        player["right"]!.Wrap = ClipWrap.Hold;
        player.Play("right");
        game.Step(0.3f);
        fighter.IsActive = false;
        Assert.False(player.IsPlaying);
        fighter.IsActive = true;
        Assert.Equal(0f, X);
    }

    [Fact]
    public void A_trigger_starts_a_state_which_returns_at_its_end()
    {
        GraphPlayer player = AddGraphPlayer();
        Assert.Equal("Idle", player.CurrentState);
        player.SetTrigger("tAttack");
        game.Step(0.1f);
        Assert.Equal("Attack", player.CurrentState);
        Assert.Equal(1f, X, 3);
        // The rest of a long frame counts towards the next state.
        game.Step(0.3f);
        game.Step(0.3f);
        game.Step(0.3f);
        game.Step(0.1f);
        // The steps add up to 1.1 s. Attack uses 1 s of it, so Idle is already at 0.1. Fire was
        // called once on the way, and X is 0 again because Idle has no tracks.
        Assert.Equal(("Idle", 0.1f), (player.CurrentState, MathF.Round(player.NormalizedTime, 3)));
        Assert.Equal(["Fire"], listener.Calls);
        Assert.Equal(0f, X);
        // The trigger was used up by the first change; if it stayed set, Idle would lead to Attack
        // again here.
        game.Step(0.3f);
        Assert.Equal("Idle", player.CurrentState);
    }

    [Fact]
    public void A_condition_can_leave_any_state_and_enters_its_target_only_once()
    {
        GraphPlayer player = AddGraphPlayer();
        player.SetBool("bDie", true);
        game.Step(0.1f);
        game.Step(0.1f);
        // The condition for Die is still true in the second frame. Entering the state again would
        // put its time back to 0.1 or less instead of 0.2.
        Assert.Equal(("Die", 0.2f), (player.CurrentState, MathF.Round(player.NormalizedTime, 3)));
        player.SetBool("bDie", false);
        // Leaving Die needs both conditions. Tier starts at 2, so "Tier > 2" is false until it is
        // set to 3.
        player.SetInt("Tier", 3);
        game.Step(0.1f);
        Assert.Equal("Idle", player.CurrentState);
        // Starts Attack at its end. The next step leaves it at once, and Fire at 0.5 s is not
        // called because it lies before the starting point.
        player.Play("Attack", 1f);
        Assert.Equal(1f, player.NormalizedTime);
        game.Step(0.1f);
        Assert.Equal("Idle", player.CurrentState);
        Assert.Empty(listener.Calls);
        Assert.Empty(log);
        // Setting an unknown parameter writes one message and does not create the parameter.
        player.SetBool("Unknown", true);
        Assert.Contains("\"Unknown\"", Assert.Single(log).Text);
        Assert.False(player.HasParameter("Unknown"));
    }

    [Fact]
    public void An_animator_restarts_with_its_object_and_can_ignore_the_time_scale()
    {
        GraphPlayer player = AddGraphPlayer();
        player.UsesUnscaledTime = true;
        // With a time scale of 0 only unscaled time moves the clip: 0.2 s of a slide from 0 to 10
        // gives 2.
        game.Time.Scale = 0f;
        player.Play("Attack");
        game.Step(0.2f);
        Assert.Equal(2f, X, 3);
        fighter.IsActive = false;
        fighter.IsActive = true;
        Assert.Equal("Idle", player.CurrentState);
        Assert.Equal(0f, X);
        player.Play("Attack");
        // Disabling the player only pauses it: state and time are kept. Deactivating the object,
        // as above, returns the graph to its first state.
        player.Enabled = false;
        game.Step(0.2f);
        player.Enabled = true;
        Assert.Equal(("Attack", 0f), (player.CurrentState, player.NormalizedTime));
        // The object is switched off and on while the player is disabled. The return to Idle must
        // not be missed, even though the player is enabled only afterwards.
        player.Enabled = false;
        fighter.IsActive = false;
        fighter.IsActive = true;
        player.Enabled = true;
        Assert.Equal("Idle", player.CurrentState);
    }

    [Fact]
    public void An_animated_frame_allocates_nothing()
    {
        GraphPlayer player = AddGraphPlayer();
        player.Play("Attack");
        // State 1 is Attack. Without its change and with a looping clip it never ends, so the
        // measured frames are animated ones. The step before the measurement keeps first-time work
        // out of the count.
        player.Graph!.States[1].Changes.Clear();
        player.Graph.States[1].Clip!.Wrap = ClipWrap.Loop;
        game.Step(0.01f);
        Assert.Equal(0, Allocations.LeastOf(_ => game.Step(0.01f)));
    }

    private float X => fighter.Transform.LocalPosition.X;

    /// <summary>
    /// The step of 0 s lets the start happen without using up time, so the steps of a test count
    /// from the beginning of the clip.
    /// </summary>
    private ClipPlayer Play(params MotionClip[] clips)
    {
        var player = fighter.Add<ClipPlayer>();
        player.Clips = [.. clips];
        player.Play();
        game.Step(0f);
        return player;
    }

    /// <summary>
    /// Idle comes first and is therefore the starting state. Attack slides X from 0 to 10 within 1
    /// s, calls Fire halfway and, having no condition, returns to Idle at its end. Tests rely on
    /// these numbers and on Attack being at index 1.
    /// </summary>
    private GraphPlayer AddGraphPlayer()
    {
        MotionClip attack = Slide("attack", 0f, 10f);
        attack.Events.Add(new ClipEvent { Time = 0.5f, Method = "Fire" });
        var player = fighter.Add<GraphPlayer>();
        player.Graph = new MotionGraph
        {
            Parameters =
            [
                new MotionParameter("tAttack", ParameterKind.Trigger, 0f),
                new MotionParameter("bDie", ParameterKind.Bool, 0f),
                new MotionParameter("Tier", ParameterKind.Int, 2f),
            ],
            States =
            [
                new MotionState { Name = "Idle", Changes = [new MotionChange { To = "Attack", When = [MotionCondition.Parse("tAttack", null)] }] },
                new MotionState { Name = "Attack", Clip = attack, Changes = [new MotionChange { To = "Idle" }] },
                new MotionState
                {
                    Name = "Die",
                    Changes = [new MotionChange { To = "Idle", When = [MotionCondition.Parse("!bDie", null), MotionCondition.Parse("Tier > 2", null)] }],
                },
            ],
            Changes = [new MotionChange { To = "Die", When = [MotionCondition.Parse("bDie", null)] }],
        };
        return player;
    }

    private static MotionClip Slide(string name, float startX, float endX) =>
        new() { Name = name, Tracks = [Track("Position.X", $"linear 0 {startX}, 1 {endX}")] };

    private static CurveTrack Track(string member, string curve, string path = "") =>
        new() { Path = path, Member = member, Curve = AnimationCurve.Parse(curve, null) };

    /// <summary>
    /// The private methods are called by name from clip events, and the fields are set by name from
    /// tracks, so renaming a member means changing the clips too.
    /// </summary>
    private sealed class Listener : Component
    {
        public float Strength = 1f;
        public Color Tint = Color.White;
        public Sprite? Face = null!;

        public List<string> Calls { get; } = [];

        private void RecordText(string text) => Calls.Add(text);

        private void Whole(int number) => Calls.Add(number.ToString(System.Globalization.CultureInfo.InvariantCulture));

        private void Record(ClipEvent record) => Calls.Add(record.Text);

        private void Leave() => Owner.IsActive = false;

        private void Fire() => Calls.Add("Fire");
    }
}
