/*
 * Checks how AvatarAnim turns the state and velocity of an AvatarController into the flags and the
 * fSpeed parameter of a motion graph, and how it shares the body with a clip player. The
 * constructor builds the figure, the graph and the clips, then disables the controller so that
 * nothing overwrites the values a test assigns. A test sets state, velocity or input, advances the
 * process in frames of 0.02 seconds and reads the result through GetActiveFlags, GetSpeedAfter or
 * the players. Dispose fails a test that has logged anything other than information.
 */
using Framework.Tests.Ui.Inputs;
using Veltrix.Inputs;

namespace Framework.Tests.Avatars;

/// <summary>Tests the animation of a figure whose controller is disabled, so that each test sets its state.</summary>
public sealed class AvatarAnimTests : IDisposable
{
    private const float FRAME = 0.02f;

    private readonly SimulatedInput devices = new();
    private readonly GameProcess process;
    private readonly AvatarController figure;
    private readonly GraphPlayer graph;
    private readonly ClipPlayer clips;
    private readonly AvatarAnim anim;

    public AvatarAnimTests()
    {
        process = GameProcess.Begin(new RuntimeOptions { Input = devices }, typeof(UserInfo).Assembly);
        // The object stays inactive while it is being assembled, so the components become active
        // with their settings, graph and clips in place.
        figure = new SceneObject("Figure") { IsActive = false }.Add<AvatarController>();
        // The top speed of 6 is the divisor behind the expected speeds: a ground speed of 3 gives
        // 0.5. The entry for swimming has 0 to cover the division by zero.
        figure._StateData =
        [
            new() { _MaxForwardSpeed = 6f, _StateAnims = new() { _Idle = "Idle" } },
            new() { _State = AvatarSubState.SWIMMING, _MaxForwardSpeed = 0f },
        ];
        var body = new SceneObject("Avatar", figure.transform);
        graph = body.Add<GraphPlayer>();
        graph.Graph = new MotionGraph
        {
            Parameters =
            [
                .. "bJump bFall bLand bMounted bCarry bDrag bSwim Wave".Split(' ').Select(static name => new MotionParameter(name, ParameterKind.Bool, 0f)),
                new("fSpeed", ParameterKind.Float, 0f),
            ],
            States = [new() { Name = "Stand", Length = 1f, Wrap = ClipWrap.Loop }, new() { Name = "Wave", Length = 1f, Wrap = ClipWrap.Loop }],
        };
        clips = body.Add<ClipPlayer>();
        // A clip that started by itself would pause the graph before the test begins.
        clips.PlaysAtStart = false;
        clips.Clips = [new() { Name = "Cast", Length = 0.5f }, new() { Name = "Hang", Length = 0.5f }, new() { Name = "Idle", Length = 0.5f }];
        body.Add<AvatarClips>();
        anim = body.Add<AvatarAnim>();
        figure.Owner.IsActive = true;
        // Must follow the activation and precede the state changes. The controller still stores
        // pState and pVelocity, but no longer updates them every frame.
        figure.Enabled = false;
        AvAvatar.pObject = figure.Owner;
        figure.pSubState = AvatarSubState.NORMAL;
        figure.pState = AvatarState.IDLE;
        process.Advance(FRAME);
    }

    public void Dispose()
    {
        // The log is copied before the process ends and checked afterwards, so the process is
        // disposed even when the check fails.
        string[] errors = [.. process.Log.Where(static entry => entry.Kind != LogKind.Info).Select(static entry => entry.Text)];
        process.Dispose();
        Assert.Empty(errors);
    }

    [Fact]
    public void A_jump_ends_with_a_landing_of_half_a_second()
    {
        figure.pState = AvatarState.FALLING;
        // The state is FALLING in both halves of the test. The sign of the vertical velocity
        // decides between the two flags: upwards is bJump, downwards is bFall.
        figure.pVelocity = new Vector3(0f, 3f, 0f);
        process.Advance(FRAME);
        Assert.Equal("bJump", GetActiveFlags());
        figure.pVelocity = new Vector3(0f, -3f, 0f);
        process.Advance(FRAME);
        Assert.Equal("bFall", GetActiveFlags());
        // The figure has no speed over the ground here, yet the parameter goes to 1 during a fall.
        Assert.Equal(1f, GetSpeedAfter(30), 2);
        figure.pState = AvatarState.IDLE;
        // 24 frames are 0.48 seconds, just inside the landing. Three more make 0.54 seconds, and
        // the flag must be gone.
        process.Advance(FRAME, 24);
        Assert.Equal("bLand", GetActiveFlags());
        process.Advance(FRAME, 3);
        Assert.Equal("", GetActiveFlags());
    }

    [Fact]
    public void The_animation_speed_follows_the_speed_over_the_ground()
    {
        // The vertical part of -9 must not count: 3 / 6 gives 0.5. The 60 frames give the
        // parameter 1.2 seconds to settle, as it approaches its goal gradually.
        figure.pVelocity = new Vector3(3f, -9f, 0f);
        Assert.Equal(0.5f, GetSpeedAfter(60), 2);
        // 99 / 6 would be 16.5, so this shows the limit of 1.
        figure.pVelocity = new Vector3(0f, 0f, 99f);
        Assert.Equal(1f, GetSpeedAfter(60), 2);
        // The figure's settings for swimming have a top speed of 0.
        figure.pSubState = AvatarSubState.SWIMMING;
        Assert.Equal(0f, GetSpeedAfter(60), 2);
        Assert.Equal("bSwim", GetActiveFlags());
    }

    [Fact]
    public void The_animation_state_can_be_packed_and_unpacked()
    {
        graph.SetBool("bJump", true);
        graph.SetBool("bSwim", true);
        // bJump is bit 0 and bSwim is bit 17 of the packed number. Changing these positions would
        // break this round trip.
        Assert.Equal((1 << 17) + 1, anim.PackState());

        anim.UnpackState((1 << 4) | (1 << 3) | 1);
        process.Advance(FRAME);
        // The flag for riding is ignored without a mount.
        Assert.Equal("bJump bCarry", GetActiveFlags());
        anim.PlayCannedAnim("Wave");
        // With the unpacked flags in force the request starts nothing, although the same call
        // starts an animation in the tests below.
        Assert.False(anim.pIsCannedAnimPlaying);
        figure.pVelocity = new Vector3(6f, 0f, 0f);
        anim.ClearState();
        // A velocity of 6 would normally give a speed of 1. The value 0 shows that the velocity is
        // not followed after ClearState.
        Assert.Equal((0f, ""), (GetSpeedAfter(10), GetActiveFlags()));
    }

    /// <summary>
    /// The rows cover both ways to end. Without steering, the animation of one second must be over
    /// after 48 frames, which are 0.96 seconds. With steering it is over after 5 frames if movement
    /// may end it, even when its end would too. If movement may not end it, the held key has no say
    /// and its length decides.
    /// </summary>
    [Theory]
    [InlineData(true, true, false, 48)]
    [InlineData(true, false, true, 5)]
    [InlineData(true, true, true, 5)]
    [InlineData(false, true, true, 48)]
    public void A_canned_animation_ends_once(bool quitsOnMovement, bool quitsOnEnd, bool isSteered, int frames)
    {
        // Steering is read from this named input and not from the velocity, which stays unchanged
        // throughout the test.
        NamedInputTests.Define(
            new VlxInputInfo { _Name = "Vertical", _Keys = [new KeyConfig { _Key = KeyCode.Up, _Values = new Values { _Min = -1f, _Step = 2f } }] });
        List<string> ended = [];
        anim.PlayCannedAnim("Wave", quitsOnMovement, quitsOnEnd, true, ended.Add);
        Assert.Equal(("Wave", AvatarState.NONE, false), (graph.CurrentState, AvAvatar.pState, AreObjectsClickable()));
        process.Advance(FRAME, 3);
        Assert.True(anim.pIsCannedAnimPlaying);
        if (isSteered)
        {
            devices.HeldKeys.Add(KeyCode.Up);
        }
        // Three frames have already passed, so a steered animation has two frames left to notice
        // the key.
        process.Advance(FRAME, frames - 3);
        Assert.Equal(["Wave"], ended);
        // An empty flag list also proves that the flag "Wave" was cleared, since it is a Bool
        // parameter like the others.
        Assert.Equal((AvatarState.IDLE, true, ""), (AvAvatar.pState, AreObjectsClickable(), GetActiveFlags()));

        static bool AreObjectsClickable() => Veltrix.Scenery.ObjectClickable.pGlobalActive;
    }

    [Fact]
    public void A_new_canned_animation_ends_the_previous_one()
    {
        List<string> ended = [];
        anim.PlayCannedAnim("Wave", ended.Add);
        // Starts the second animation by a message to the body, without a callback. The single
        // entry therefore belongs to the first one, which ends although both have the same name.
        figure.Owner.Transform.Find("Avatar")!.Owner.Send("PlayCannedAnim", "Wave");
        Assert.Equal(["Wave"], ended);
        Assert.True(anim.pIsCannedAnimPlaying);
    }

    [Fact]
    public void The_animation_graph_is_paused_while_a_clip_plays()
    {
        AvAvatar.PlayAnim("Cast", ClipWrap.Once);
        // 20 frames are 0.4 of the clip's 0.5 seconds. The next 10 take it past its end, and the
        // graph resumes.
        process.Advance(FRAME, 20);
        Assert.Equal((true, false), (clips["Cast"]!.IsPlaying, graph.Enabled));
        process.Advance(FRAME, 10);
        Assert.Equal((false, true), (clips["Cast"]!.IsPlaying, graph.Enabled));

        AvAvatar.PlayAnim("Hang", ClipWrap.Hold);
        // Two seconds are four times the clip's length, but ClipWrap.Hold keeps the last pose and
        // the graph paused until the state changes.
        process.Advance(FRAME, 100);
        Assert.Equal((true, false), (clips["Hang"]!.IsPlaying, graph.Enabled));
        figure.pState = AvatarState.FALLING;
        process.Advance(FRAME);
        Assert.Equal((false, true), (clips["Hang"]!.IsPlaying, graph.Enabled));

        AvAvatar.PlayAnimInstant("Hang", ClipWrap.Loop);
        // "Idle" is the clip that the state settings name in _Idle. Asking for it stops the clip
        // player and hands the body back to the graph instead of playing a clip.
        AvAvatar.PlayAnim("Idle", ClipWrap.Loop);
        Assert.Equal((false, true), (clips.IsPlaying, graph.Enabled));
        AvAvatar.PlayAnim("Hang", ClipWrap.Loop);
        anim.PlayCannedAnim("Wave");
        Assert.Equal((false, true, "Wave"), (clips.IsPlaying, graph.Enabled, graph.CurrentState));
    }

    [Fact]
    public void Animation_events_are_sent_on_time_and_missed_ones_at_the_end()
    {
        AnimEvents events = clips.Owner.Add<AnimEvents>();
        Listener listener = new SceneObject("Listener").Add<Listener>();
        // The first entry has neither target nor times and must cause no error. In the second, the
        // time of 9 seconds lies beyond the clip of 0.5 seconds, so its event can come only when
        // the clip ends.
        events._Events =
        [
            new() { _Animation = "Cast", _Function = "OnAnimationEvent" },
            new()
            {
                _Animation = "Cast",
                _Function = "OnAnimationEvent",
                _Target = listener.Owner,
                _Times = [new() { _Time = 0.2f, _ID = 1 }, new() { _Time = 0.4f, _ID = 2 }, new() { _Time = 9f, _ID = 3 }],
            },
        ];
        AvAvatar.PlayAnim("Cast", ClipWrap.Once);
        // The checks fall at 0.18, 0.26 and 0.6 seconds: before the first event, after it, and
        // after the end of the clip.
        process.Advance(FRAME, 9);
        Assert.Empty(listener.EventIds);
        process.Advance(FRAME, 4);
        Assert.Equal([1], listener.EventIds);
        process.Advance(FRAME, 17);
        Assert.Equal([1, 2, 3], listener.EventIds);
    }

    [Fact]
    public void The_figure_blinks_briefly_and_not_too_often()
    {
        AvatarData.pInstanceInfo.mInstance = new AvatarData { GenderType = Gender.Female };
        // Both planes exist before the blinking component is added. For a female figure the male
        // one must be switched off.
        MeshRenderer maleEyelids = new SceneObject("BlinkPlaneM", figure.transform).Add<MeshRenderer>();
        MeshRenderer femaleEyelids = new SceneObject("BlinkPlaneF", figure.transform).Add<MeshRenderer>();
        figure.Owner.Add<AvAvatarBlink>();
        Assert.False(maleEyelids.Owner.IsActive);
        int closedFrames = 0;
        int blinks = 0;
        // 6000 frames of 0.01 seconds simulate one minute. The eyes are closed while the renderer
        // is enabled, and a blink is counted on the frame where that begins.
        for (int i = 0; i < 6000; i++)
        {
            bool wasClosed = femaleEyelids.Enabled;
            process.Advance(0.01f);
            closedFrames += femaleEyelids.Enabled ? 1 : 0;
            blinks += femaleEyelids.Enabled && !wasClosed ? 1 : 0;
        }
        // The limits correspond to an average of 1.1 to 6.2 seconds between blinks, which is about
        // 10 to 54 in a minute.
        Assert.InRange(blinks, 60 / 6.2f, 60 / 1.1f);
        // The added 1 lowers the average slightly: 20 blinks of 10 frames give 200 / 21, about
        // 9.5.
        Assert.InRange(closedFrames / (blinks + 1f), 9f, 12f);
    }

    [Fact]
    public void A_frame_allocates_no_memory()
    {
        NamedInputTests.Define(new VlxInputInfo { _Name = "Vertical" }, new VlxInputInfo { _Name = "Horizontal" });
        figure.pVelocity = Vector3.UnitX;
        // May be ended by movement but not by its own end, so it goes on playing, with its check
        // for steering active, however many frames are measured.
        anim.PlayCannedAnim("Wave", true, false, false, null);
        Assert.Equal(0, Allocations.LeastOf(_ => process.Advance(FRAME)));
        Assert.True(anim.pIsCannedAnimPlaying);
    }

    /// <summary>
    /// Lists the names of all set Bool parameters in the order in which the graph declares them,
    /// separated by spaces.
    /// </summary>
    private string GetActiveFlags()
    {
        IEnumerable<string> flags = graph.Graph!.Parameters
            .Where(static parameter => parameter.Kind == ParameterKind.Bool)
            .Select(static parameter => parameter.Name);
        return string.Join(' ', flags.Where(graph.GetBool));
    }

    /// <summary>Returns the speed parameter of the animation graph after some frames.</summary>
    private float GetSpeedAfter(int frames)
    {
        process.Advance(FRAME, frames);
        return graph.GetFloat("fSpeed");
    }

    private sealed class Listener : Component
    {
        public List<int> EventIds { get; } = [];

        /// <summary>
        /// The name must match the _Function text of the events above.
        /// </summary>
        public void OnAnimationEvent(AvatarAnimEvent animEvent) => EventIds.Add(animEvent.mData!._ID);
    }
}
