using Veltrix.Avatars;

namespace Play.Tests;

/// <summary>The player's figure in the valley, controlled as a player does it.</summary>
public sealed class SanctuaryValleyTests : IDisposable
{
    private const float FRAME = 0.02f;

    private readonly GameRun run = new();
    private readonly AvatarController figure;

    public SanctuaryValleyTests()
    {
        run.EnterFigureScene("Sanctuary");
        figure = AvAvatar.pObject!.Get<AvatarController>()!;
        Play(0.5f);
    }

    private static Vector3 At => AvAvatar.position;

    public void Dispose() => run.Dispose();

    [Fact]
    public void The_figure_swims_through_the_pond_and_gets_out_again()
    {
        Go(new Vector3(14f, 0.2f, 0f), 90f);
        PlayUntil(() => figure.pSubState == AvatarSubState.SWIMMING, "the water", KeyCode.W);
        Assert.InRange(At.Y, -1.5f, -1.1f);
        PlayUntil(() => figure.pSubState == AvatarSubState.NORMAL && At.Y > -0.2f, "the other shore", KeyCode.W);
        Assert.InRange(At.X, 30f, 34f);
        AssertControllable();
    }

    [Fact]
    public void The_figure_climbs_the_cliff_and_glides_down()
    {
        Go(new Vector3(0f, 0.2f, 15f), 0f);
        PlayUntil(() => figure.pSubState == AvatarSubState.WALLCLIMB, "the wall", KeyCode.W);
        PlayUntil(() => figure.OnGround() && At.Y > 8.9f, "the top", KeyCode.W);
        AssertControllable();
        Go(new Vector3(2.9f, 9.3f, 23.5f), 180f);
        PlayUntil(figure.IsFlightSuitEquipped, "the suit", KeyCode.W);
        Go(new Vector3(-6f, 9.3f, 21f), 180f);
        PlayUntil(() => At.Z < 19.2f, "the edge", KeyCode.W);
        Play(0.1f, KeyCode.W, KeyCode.Space);
        PlayUntil(static () => Finder.ByName("Soar")!.Get<Veltrix.Ui.UIWidget>()!.pVisible, "the offer to glide", KeyCode.W);
        run.Tap("Soar");
        Assert.Equal(AvatarSubState.GLIDING, figure.pSubState);
        PlayUntil(() => figure.pSubState == AvatarSubState.NORMAL && figure.OnGround(), "the landing");
        Assert.True(At.Z < 8f, $"That was no glide, but a fall, to {At}.");
        run.Tap("Remove");
        PlayUntil(() => !figure.IsFlightSuitEquipped(), "its own clothes");
        AssertControllable();
    }

    [Fact]
    public void Holding_jump_over_the_cliff_opens_the_wings()
    {
        Go(new Vector3(2.9f, 9.3f, 23.5f), 180f);
        PlayUntil(figure.IsFlightSuitEquipped, "the suit", KeyCode.W);
        Go(new Vector3(-6f, 9.3f, 21f), 180f);
        PlayUntil(static () => At.Z < 19.2f, "the edge", KeyCode.W);
        PlayUntil(() => figure.pSubState == AvatarSubState.GLIDING, "the glide", KeyCode.W, KeyCode.Space);
        Assert.True(At.Y > 7f, $"The wings opened only at {At}.");
    }

    [Theory]
    [InlineData(14f)]
    [InlineData(25f)]
    public void The_figure_crosses_the_brook_on_the_stones(float z)
    {
        Go(new Vector3(21f, 0.4f, z), 90f);
        float lowest = 0f;
        PlayUntil(() => (lowest = Math.Min(lowest, At.Y)) < -0.4f || At.X > 28.5f, "the other bank", KeyCode.W);
        Assert.True(lowest > -0.4f, $"It stands in the water at {At}.");
    }

    [Fact]
    public void The_figure_keeps_climbing_when_the_camera_turns_and_can_let_go()
    {
        Climb();
        AvAvatar.pAvatarCam!.Get<AvatarCamera>()!.SetYaw(120f);
        Play(0.5f, KeyCode.W);
        Assert.Equal(AvatarSubState.WALLCLIMB, figure.pSubState);
        Play(0.1f, KeyCode.W, KeyCode.Space);
        PlayUntil(figure.OnGround, "the ground", KeyCode.W);
        Assert.InRange(At.Y, -0.1f, 0.2f);

        Climb();
        AvAvatar.TeleportTo(new Vector3(0f, 5f, 0f));
        PlayUntil(figure.OnGround, "the meadow");
        AssertControllable();
    }

    /// <summary>With one foot beyond the edge, the figure would keep switching between falling and landing.</summary>
    [Theory]
    [InlineData(-4.38f, 18.44f)]
    [InlineData(-3.64f, 18.75f)]
    public void The_figure_stands_still_on_the_edge_of_the_cliff(float x, float z)
    {
        Go(new Vector3(x, 9.3f, z), 0f);
        List<AvatarState> states = [];
        figure.OnAvatarStateChange += () => states.Add(figure.pState);
        for (int i = 0; i < 60; i++)
        {
            run.Hand.StepGame(1f / 30f);
        }
        Assert.True(At.Y > 8.5f, "It fell off.");
        Assert.InRange(states.Count(static state => state == AvatarState.FALLING), 0, 5);
    }

    [Fact]
    public void The_figure_can_not_leave_the_valley()
    {
        foreach (float yaw in (ReadOnlySpan<float>)[45f, 135f, 225f, 315f])
        {
            Go(new Vector3(0f, 0.2f, -8f), yaw);
            Play(20f, KeyCode.W);
            Assert.True(Math.Abs(At.X) < 36f && At.Z is > -18.5f and < 37.5f, $"It got to {At}.");
        }
        Go(new Vector3(3f, 0.2f, 3f), 0f);
        AvAvatar.position = new Vector3(3f, -60f, 3f);
        PlayUntil(() => figure.OnGround() && At.Y > -0.1f, "the way back");
        Assert.Equal(3f, At.X, 0);
        AssertControllable();
    }

    [Fact]
    public void The_figure_can_be_controlled_with_stick_buttons_and_taps()
    {
        Vector2 stick = Finder.ByName("SanctuaryStick")!.Element!.WorldRect.Center;
        Vector3 positionBefore = At;
        Hold(stick, stick + new Vector2(0f, 200f), 1f);
        Assert.InRange(At.Z - positionBefore.Z, 2f, 4.5f);
        run.Tap("Jump");
        Assert.Equal(AvatarState.FALLING, figure.pState);
        Play(1f);

        // Dragging beside the controls turns the camera and doesn't move the figure.
        positionBefore = At;
        AvatarCamera camera = AvAvatar.pAvatarCam!.Get<AvatarCamera>()!;
        Hold(new Vector2(300f, 1000f), new Vector2(600f, 1000f), 0.2f);
        Assert.InRange(camera.GetOffset().X, 40f, 65f);
        Play(1f);
        Assert.Equal(positionBefore, At);

        run.Hand.Tap(new Vector2(540f, 1050f));
        Play(0.3f);
        Assert.NotEqual(positionBefore, At);
        PlayUntil(() => figure.Enabled, "the end of the walk");
        run.Tap("ToGate");
        PlayUntil(static () => At.Z < -14f, "the gate");
        AssertControllable();

        run.Tap("Back");
        run.PlayUntil(() => run.IsSceneReady("Workbench"), "the workbench");
        Assert.Empty(run.Errors);
    }

    [Fact]
    public void An_open_dialog_blocks_the_movement_keys()
    {
        Play(0.5f, KeyCode.W);
        Veltrix.Ui.UIGenericDB dialog = GameUtilities.ShowMessage("Well?")!;
        Play(1f, KeyCode.W);
        Vector3 positionBefore = At;
        Play(1f, KeyCode.W, KeyCode.D, KeyCode.Space);
        Assert.Equal(0f, Vector3.Distance(positionBefore, At), 2);
        dialog.Dismiss();
        Play(1f, KeyCode.W);
        Assert.InRange(Vector3.Distance(positionBefore, At), 2f, 5f);
        AssertControllable();
    }

    [Fact]
    public void A_walk_to_the_signpost_ends_with_another_walk_and_waits_for_dialogs()
    {
        Brindlemoor.Sanctuary.Signpost sign = Finder.OfType<Brindlemoor.Sanctuary.Signpost>()!;
        sign.ProcessMouseUp();
        Play(0.5f);
        run.Tap("ToGate");
        PlayUntil(() => figure.Enabled, "the gate");
        Play(1f);
        Assert.False(ResourceManager.pLevelLoading, "It went on to the room.");

        AvAvatar.TeleportTo(Finder.ByName("SlideStart")!.Transform.Position);
        PlayUntil(() => figure.pState == AvatarState.SLIDING, "the slide");
        sign.ProcessMouseUp();
        Play(0.5f);
        Assert.Equal(AvatarState.SLIDING, figure.pState);
        PlayUntil(() => figure.pState != AvatarState.SLIDING, "the end of the slide");

        Go(new Vector3(0f, 0.2f, -11f), 0f);
        sign.ProcessMouseUp();
        Play(0.2f);
        Veltrix.Ui.UIGenericDB dialog = GameUtilities.ShowMessage("Well?")!;
        Play(4f);
        Assert.Equal((AvatarState.IDLE, false), (figure.pState, ResourceManager.pLevelLoading));
        dialog.Dismiss();
        run.PlayUntil(static () => ResourceManager.pLevelLoading, "the way to the room");
    }

    [Fact]
    public void A_tap_makes_the_figure_walk_there()
    {
        // While the figure is in the air, it has to land first.
        Play(0.1f, KeyCode.Space);
        Play(0.1f);
        run.Hand.Tap(new Vector2(540f, 1050f));
        Play(0.1f);
        Assert.Equal((AvatarState.FALLING, true), (figure.pState, figure.Enabled));
        PlayUntil(figure.OnGround, "the ground");

        // A tap ends playing the flute, and the next tap changes the destination.
        AvatarAnim body = figure.GetBelow<AvatarAnim>()!;
        run.Tap("Flute");
        Play(0.5f);
        Assert.True(body.pIsCannedAnimPlaying);
        run.Hand.Tap(new Vector2(540f, 1150f));
        Play(0.5f);
        Assert.Equal((false, false), (body.pIsCannedAnimPlaying, figure.Enabled));
        run.Hand.Tap(new Vector2(200f, 1000f));
        PlayUntil(() => figure.Enabled, "the end of the walk");
        Assert.InRange(At.X, -6f, -2f);
        run.Tap("ToGate");
        Play(0.5f);
        run.Tap("Flute");
        Play(0.5f);
        Assert.Equal((true, true), (body.pIsCannedAnimPlaying, figure.Enabled));
    }

    [Fact]
    public void The_figure_stands_upright_after_sliding_down_the_rope()
    {
        AvAvatar.TeleportTo(Finder.ByName("RopeStart")!.Transform.Position);
        PlayUntil(() => figure.pState == AvatarState.ZIPLINE, "the rope");
        PlayUntil(() => figure.pState != AvatarState.ZIPLINE && figure.OnGround(), "the ground");
        Assert.Equal(1f, figure.Transform.Up.Y, 3);
        AssertControllable();
    }

    /// <summary>The platform is destroyed with its scene, and must not take the figure with it.</summary>
    [Fact]
    public void A_figure_on_a_platform_survives_a_change_of_scene()
    {
        Go(Finder.ByName("Raft")!.Transform.Position + new Vector3(0f, 0.3f, 0f), 0f);
        Assert.True(figure.Transform.Parent != null, "It doesn't stand on the platform.");
        ResourceManager.LoadLevel("Sanctuary");
        run.PlayUntil(() => run.IsSceneReady("Sanctuary"), "the valley, anew");
        Assert.Same(figure.Owner, AvAvatar.pObject);
        Assert.Equal(AvatarState.IDLE, figure.pState);
    }

    /// <summary>Checks that the player can control the figure and that no errors were logged.</summary>
    private void AssertControllable()
    {
        Play(1f);
        Assert.Equal((AvatarState.IDLE, AvatarSubState.NORMAL, true), (figure.pState, figure.pSubState, AvAvatar.pInputEnabled));
        Assert.Empty(run.Errors);
    }

    private void Climb()
    {
        Go(new Vector3(0f, 0.2f, 15f), 0f);
        PlayUntil(() => figure.pSubState == AvatarSubState.WALLCLIMB && At.Y > 2f, "the wall", KeyCode.W);
        Play(0.5f);
    }

    private void Go(Vector3 position, float yaw)
    {
        AvAvatar.TeleportTo(position);
        figure.Transform.Rotation = Rotations.FromEuler(0f, yaw, 0f);
        Play(0.3f);
    }

    private void Hold(Vector2 startPoint, Vector2 endPoint, float seconds)
    {
        run.Hand.MousePosition = startPoint;
        Play(FRAME);
        run.Hand.MouseButtons = 1;
        for (int i = 0; i <= 10; i++)
        {
            run.Hand.MousePosition = Vector2.Lerp(startPoint, endPoint, i / 10f);
            Play(FRAME);
        }
        Play(seconds);
        run.Hand.MouseButtons = 0;
        Play(FRAME);
    }

    private void PlayUntil(Func<bool> condition, string description, params KeyCode[] keys)
    {
        for (float elapsed = 0f; elapsed < 20f && !condition(); elapsed += 0.1f)
        {
            Play(0.1f, keys);
        }
        Assert.True(condition(), $"Not reached: {description}; the figure is at {At}, {figure.pState}, {figure.pSubState}. {string.Join("\n", run.Errors)}");
    }

    private void Play(float seconds, params ReadOnlySpan<KeyCode> keys)
    {
        run.Hand.HeldKeys.UnionWith(keys.ToArray());
        for (int i = 0; i < MathF.Round(seconds / FRAME); i++)
        {
            run.Hand.StepGame(FRAME);
        }
        run.Hand.HeldKeys.Clear();
    }
}
