/*
 * Plays the valley scene with keys, stick, buttons and taps, and checks where the figure gets to
 * and which state and sub-state it is in. xUnit creates an instance for each case, so the
 * constructor enters a fresh scene and Dispose ends it. Tests usually put the figure somewhere
 * with Place, then let time pass with Wait or WaitUntil, which hold keys while they step the game
 * by fixed frames. Durations are therefore game time, not real time. Many tests end with
 * AssertControllable, which shows that the figure has come out of the special movement properly.
 */
using System.Runtime.CompilerServices;
using Veltrix.Avatars;

namespace Play.Tests;

/// <summary>The player's figure in the valley, controlled as a player does it.</summary>
public sealed class SanctuaryValleyTests : IDisposable
{
    /// <summary>
    /// Seconds of game time per step, so 50 steps make a second and Wait(0.1f) makes 5.
    /// </summary>
    private const float FRAME = 0.02f;

    private readonly GameRun run = new();
    private readonly AvatarController figure;

    public SanctuaryValleyTests()
    {
        run.EnterFigureScene("Sanctuary");
        figure = AvAvatar.pObject!.Get<AvatarController>()!;
        Wait(0.5f);
    }

    private static Vector3 Position => AvAvatar.position;

    public void Dispose() => run.Dispose();

    [Fact]
    public void The_figure_swims_through_the_pond_and_gets_out_again()
    {
        // With a yaw of 90 the figure faces along positive X, so holding W takes it through the
        // water to the far bank at about X 32.
        Place(new Vector3(14f, 0.2f, 0f), 90f);
        WaitUntil(() => figure.pSubState == AvatarSubState.SWIMMING, [KeyCode.W]);
        Assert.InRange(Position.Y, -1.5f, -1.1f);
        WaitUntil(() => figure.pSubState == AvatarSubState.NORMAL && Position.Y > -0.2f, [KeyCode.W]);
        Assert.InRange(Position.X, 30f, 34f);
        AssertControllable();
    }

    [Fact]
    public void The_figure_climbs_the_cliff_and_glides_down()
    {
        Place(new Vector3(0f, 0.2f, 15f), 0f);
        WaitUntil(() => figure.pSubState == AvatarSubState.WALLCLIMB, [KeyCode.W]);
        // The top of the cliff is at a height of about 9, so being on the ground there means that
        // it has climbed over the edge and not dropped back.
        WaitUntil(() => figure.OnGround() && Position.Y > 8.9f, [KeyCode.W]);
        AssertControllable();
        // Walking on from this place puts the flight suit on, which the glide needs. The figure is
        // then set down near the edge with its back to the cliff's plateau.
        Place(new Vector3(2.9f, 9.3f, 23.5f), 180f);
        WaitUntil(figure.IsFlightSuitEquipped, [KeyCode.W]);
        Place(new Vector3(-6f, 9.3f, 21f), 180f);
        WaitUntil(() => Position.Z < 19.2f, [KeyCode.W]);
        // A short jump while running off the edge. The button for gliding becomes visible once the
        // figure is in the air.
        Wait(0.1f, KeyCode.W, KeyCode.Space);
        WaitUntil(static () => Finder.ByName("Soar")!.Get<Veltrix.Ui.UIWidget>()!.pVisible, [KeyCode.W]);
        run.Tap("Soar");
        Assert.Equal(AvatarSubState.GLIDING, figure.pSubState);
        WaitUntil(() => figure.pSubState == AvatarSubState.NORMAL && figure.OnGround());
        // The jump began at about Z 19, so landing below 8 means at least 11 units of forward
        // flight, which a plain fall wouldn't give.
        Assert.True(Position.Z < 8f, $"That was no glide, but a fall, to {Position}.");
        run.Tap("Remove");
        WaitUntil(() => !figure.IsFlightSuitEquipped());
        AssertControllable();
    }

    [Fact]
    public void Holding_jump_over_the_cliff_opens_the_wings()
    {
        Place(new Vector3(2.9f, 9.3f, 23.5f), 180f);
        WaitUntil(figure.IsFlightSuitEquipped, [KeyCode.W]);
        Place(new Vector3(-6f, 9.3f, 21f), 180f);
        WaitUntil(static () => Position.Z < 19.2f, [KeyCode.W]);
        // Space stays down here and Soar isn't tapped, so holding the key has to open the wings by
        // itself, and soon enough to leave most of the height.
        WaitUntil(() => figure.pSubState == AvatarSubState.GLIDING, [KeyCode.W, KeyCode.Space]);
        Assert.True(Position.Y > 7f, $"The wings opened only at {Position}.");
    }

    [Theory]
    [InlineData(14f)]
    [InlineData(25f)]
    public void The_figure_crosses_the_brook_on_the_stones(float z)
    {
        Place(new Vector3(21f, 0.4f, z), 90f);
        float lowest = 0f;
        // The condition also records the lowest height as it is polled. It ends the wait early
        // when the figure sinks below -0.4 or has passed X 28.5 on the other side; the assertion
        // then tells the two apart.
        WaitUntil(() => (lowest = Math.Min(lowest, Position.Y)) < -0.4f || Position.X > 28.5f, [KeyCode.W]);
        Assert.True(lowest > -0.4f, $"It stands in the water at {Position}.");
    }

    [Fact]
    public void The_figure_keeps_climbing_when_the_camera_turns_and_can_let_go()
    {
        Climb();
        // W is relative to the camera on the ground. On the wall, the sudden turn must not make
        // the held key lead away from it.
        AvAvatar.pAvatarCam!.Get<AvatarCamera>()!.SetYaw(120f);
        Wait(0.5f, KeyCode.W);
        Assert.Equal(AvatarSubState.WALLCLIMB, figure.pSubState);
        // Jumping lets go of the wall, and the figure has to land at its foot, at a height of
        // about 0.
        Wait(0.1f, KeyCode.W, KeyCode.Space);
        WaitUntil(figure.OnGround, [KeyCode.W]);
        Assert.InRange(Position.Y, -0.1f, 0.2f);

        Climb();
        // The second way off the wall: being teleported while climbing must end the climb too.
        AvAvatar.TeleportTo(new Vector3(0f, 5f, 0f));
        WaitUntil(figure.OnGround);
        AssertControllable();
    }

    /// <summary>With one foot beyond the edge, the figure would keep switching between falling and landing.</summary>
    [Theory]
    [InlineData(-4.38f, 18.44f)]
    [InlineData(-3.64f, 18.75f)]
    public void The_figure_stands_still_on_the_edge_of_the_cliff(float x, float z)
    {
        Place(new Vector3(x, 9.3f, z), 0f);
        List<AvatarState> states = [];
        // Records the state at each change, so a short fall between two frames of the loop is
        // noticed as well.
        figure.OnAvatarStateChange += () => states.Add(figure.pState);
        for (int i = 0; i < 60; i++)
        {
            // Uses longer steps than FRAME, 60 of them for 2 seconds. A figure that fell and
            // landed in turns at each step would be recorded as falling about 30 times, far above
            // the 5 that are allowed.
            run.Hand.StepGame(1f / 30f);
        }
        Assert.True(Position.Y > 8.5f, "It fell off.");
        Assert.InRange(states.Count(static state => state == AvatarState.FALLING), 0, 5);
    }

    [Fact]
    public void The_figure_can_not_leave_the_valley()
    {
        foreach (float yaw in (ReadOnlySpan<float>)[45f, 135f, 225f, 315f])
        {
            Place(new Vector3(0f, 0.2f, -8f), yaw);
            // Walks towards each of the four corners for 20 seconds, which is long enough to reach
            // the border and push against it.
            Wait(20f, KeyCode.W);
            Assert.True(Math.Abs(Position.X) < 36f && Position.Z is > -18.5f and < 37.5f, $"It got to {Position}.");
        }
        Place(new Vector3(3f, 0.2f, 3f), 0f);
        // Sets the position directly, far below the ground, as if the figure had fallen through.
        // It has to be brought back up at the same X, which is compared as a whole number, so 2.6
        // would pass.
        AvAvatar.position = new Vector3(3f, -60f, 3f);
        WaitUntil(() => figure.OnGround() && Position.Y > -0.1f);
        Assert.Equal(3f, Position.X, 0);
        AssertControllable();
    }

    [Fact]
    public void The_figure_can_be_controlled_with_stick_buttons_and_taps()
    {
        Vector2 stick = Finder.ByName("SanctuaryStick")!.Element!.WorldRect.Center;
        Vector3 positionBefore = Position;
        DragAndHold(stick, stick + new Vector2(0f, 200f), 1f);
        Assert.InRange(Position.Z - positionBefore.Z, 2f, 4.5f);
        run.Tap("Jump");
        // The jump has no state of its own here: a figure that has left the ground counts as
        // falling.
        Assert.Equal(AvatarState.FALLING, figure.pState);
        Wait(1f);

        // Dragging beside the controls turns the camera and doesn't move the figure.
        positionBefore = Position;
        AvatarCamera camera = AvAvatar.pAvatarCam!.Get<AvatarCamera>()!;
        DragAndHold(new Vector2(300f, 1000f), new Vector2(600f, 1000f), 0.2f);
        Assert.InRange(camera.GetOffset().X, 40f, 65f);
        Wait(1f);
        Assert.Equal(positionBefore, Position);

        // A tap on the ground makes the figure walk by itself. Its controller is disabled
        // meanwhile, so Enabled turning true again marks the arrival.
        run.Hand.Tap(new Vector2(540f, 1050f));
        Wait(0.3f);
        Assert.NotEqual(positionBefore, Position);
        WaitUntil(() => figure.Enabled);
        run.Tap("ToGate");
        WaitUntil(static () => Position.Z < -14f);
        AssertControllable();

        run.Tap("Back");
        run.WaitUntil(() => run.IsSceneReady("Workbench"));
        Assert.Empty(run.Errors);
    }

    [Fact]
    public void An_open_dialog_blocks_the_movement_keys()
    {
        Wait(0.5f, KeyCode.W);
        Veltrix.Ui.UIGenericDB dialog = GameUtilities.ShowMessage("Well?")!;
        // Lets the figure come to rest from the walk before its position is taken, or the
        // remaining movement would be mistaken for a response to the keys.
        Wait(1f, KeyCode.W);
        Vector3 positionBefore = Position;
        Wait(1f, KeyCode.W, KeyCode.D, KeyCode.Space);
        Assert.Equal(0f, Vector3.Distance(positionBefore, Position), 2);
        dialog.Dismiss();
        Wait(1f, KeyCode.W);
        Assert.InRange(Vector3.Distance(positionBefore, Position), 2f, 5f);
        AssertControllable();
    }

    [Fact]
    public void A_walk_to_the_signpost_ends_with_another_walk_and_waits_for_dialogs()
    {
        Brindlemoor.Sanctuary.Signpost sign = Finder.OfType<Brindlemoor.Sanctuary.Signpost>()!;
        // The walk to the signpost is replaced by one to the gate. If the first were still pending
        // after the arrival, the level would begin to load.
        sign.ProcessMouseUp();
        Wait(0.5f);
        run.Tap("ToGate");
        WaitUntil(() => figure.Enabled);
        Wait(1f);
        Assert.False(ResourceManager.pLevelLoading, "It went on to the room.");

        AvAvatar.TeleportTo(Finder.ByName("SlideStart")!.Transform.Position);
        WaitUntil(() => figure.pState == AvatarState.SLIDING);
        // A click on the signpost during the slide must not interrupt it.
        sign.ProcessMouseUp();
        Wait(0.5f);
        Assert.Equal(AvatarState.SLIDING, figure.pState);
        WaitUntil(() => figure.pState != AvatarState.SLIDING);

        Place(new Vector3(0f, 0.2f, -11f), 0f);
        sign.ProcessMouseUp();
        Wait(0.2f);
        // Opens the dialog while the figure is on its way. It may finish the walk, but has to
        // stand idle without loading anything until the dialog is dismissed.
        Veltrix.Ui.UIGenericDB dialog = GameUtilities.ShowMessage("Well?")!;
        Wait(4f);
        Assert.Equal((AvatarState.IDLE, false), (figure.pState, ResourceManager.pLevelLoading));
        dialog.Dismiss();
        run.WaitUntil(static () => ResourceManager.pLevelLoading);
    }

    [Fact]
    public void A_tap_on_the_signpost_leads_to_the_dressing_room()
    {
        Place(new Vector3(0f, 0.2f, -11f), 180f);
        Wait(1f);
        // Aims one unit above the signpost's origin, to hit the board and not the foot of the
        // post.
        Vector3 board = Finder.OfType<Brindlemoor.Sanctuary.Signpost>()!.Transform.Position + Vector3.UnitY;
        run.Hand.Tap(Camera.Main!.WorldToScreen(board).AsVector2());
        run.WaitUntil(static () => ResourceManager.pLevelLoading, seconds: 10f);
    }

    [Fact]
    public void A_tap_makes_the_figure_walk_there()
    {
        // While the figure is in the air, it has to land first.
        Wait(0.1f, KeyCode.Space);
        Wait(0.1f);
        run.Hand.Tap(new Vector2(540f, 1050f));
        Wait(0.1f);
        // The controller is still enabled, which shows that the walk hasn't begun in the air.
        Assert.Equal((AvatarState.FALLING, true), (figure.pState, figure.Enabled));
        WaitUntil(figure.OnGround);

        // A tap ends playing the flute, and the next tap changes the destination.
        AvatarAnim body = figure.GetBelow<AvatarAnim>()!;
        run.Tap("Flute");
        Wait(0.5f);
        Assert.True(body.pIsCannedAnimPlaying);
        run.Hand.Tap(new Vector2(540f, 1150f));
        Wait(0.5f);
        // The flute has stopped, and the disabled controller shows that the figure is walking.
        Assert.Equal((false, false), (body.pIsCannedAnimPlaying, figure.Enabled));
        // The hand may tremble.
        run.Hand.Drag(new Vector2(200f, 970f), new Vector2(200f, 1000f));
        WaitUntil(() => figure.Enabled);
        // The tap before would have led to the middle of the screen; an X this far to the left
        // shows that the small drag was taken as a tap and changed the destination.
        Assert.InRange(Position.X, -6f, -2f);
        run.Tap("ToGate");
        Wait(0.5f);
        run.Tap("Flute");
        Wait(0.5f);
        // The other way round, playing the flute ends a walk: the controller is enabled again
        // although the gate wasn't waited for.
        Assert.Equal((true, true), (body.pIsCannedAnimPlaying, figure.Enabled));
    }

    [Fact]
    public void The_figure_stands_upright_after_sliding_down_the_rope()
    {
        AvAvatar.TeleportTo(Finder.ByName("RopeStart")!.Transform.Position);
        WaitUntil(() => figure.pState == AvatarState.ZIPLINE);
        WaitUntil(() => figure.pState != AvatarState.ZIPLINE && figure.OnGround());
        // Compared to three decimals, which allows a tilt of about 1.5 degrees; 2 degrees give
        // 0.9994, rounded to 0.999, and fail.
        Assert.Equal(1f, figure.Transform.Up.Y, 3);
        AssertControllable();
    }

    /// <summary>The platform is destroyed with its scene, and must not take the figure with it.</summary>
    [Fact]
    public void A_figure_on_a_platform_survives_a_change_of_scene()
    {
        Place(Finder.ByName("Raft")!.Transform.Position + new Vector3(0f, 0.3f, 0f), 0f);
        // Standing on the platform makes the figure its child, so destroying the platform would
        // destroy the figure too unless it is released first.
        Assert.True(figure.Transform.Parent != null, "It doesn't stand on the platform.");
        ResourceManager.LoadLevel("Sanctuary");
        run.WaitUntil(() => run.IsSceneReady("Sanctuary"));
        Assert.Same(figure.Owner, AvAvatar.pObject);
        Assert.Equal(AvatarState.IDLE, figure.pState);
    }

    /// <summary>Checks that the player can control the figure and that no errors were logged.</summary>
    private void AssertControllable()
    {
        Wait(1f);
        Assert.Equal((AvatarState.IDLE, AvatarSubState.NORMAL, true), (figure.pState, figure.pSubState, AvAvatar.pInputEnabled));
        Assert.Empty(run.Errors);
    }

    /// <summary>
    /// Leaves the figure hanging on the wall, well above the ground, with no key held.
    /// </summary>
    private void Climb()
    {
        Place(new Vector3(0f, 0.2f, 15f), 0f);
        WaitUntil(() => figure.pSubState == AvatarSubState.WALLCLIMB && Position.Y > 2f, [KeyCode.W]);
        Wait(0.5f);
    }

    /// <summary>
    /// Turns the figure after the teleport and waits 15 frames, so that it drops the last bit to
    /// the ground. Positions are therefore given slightly above the surface.
    /// </summary>
    private void Place(Vector3 position, float yaw)
    {
        AvAvatar.TeleportTo(position);
        figure.Transform.Rotation = Rotations.FromEuler(0f, yaw, 0f);
        Wait(0.3f);
    }

    private void DragAndHold(Vector2 startPoint, Vector2 endPoint, float seconds)
    {
        // The pointer is moved before the button is pressed, so that the press begins at the start
        // point and not where the last gesture ended.
        run.Hand.MousePosition = startPoint;
        Wait(FRAME);
        run.Hand.MouseButtons = 1;
        // Eleven positions from 0 to 1 in tenths, one per frame, so the game sees a movement and
        // not a jump.
        for (int i = 0; i <= 10; i++)
        {
            run.Hand.MousePosition = Vector2.Lerp(startPoint, endPoint, i / 10f);
            Wait(FRAME);
        }
        Wait(seconds);
        run.Hand.MouseButtons = 0;
        Wait(FRAME);
    }

    /// <summary>
    /// Polls the condition every 0.1 seconds of game time, and before the first step, so a
    /// condition that is already true costs no time. It is evaluated once more for the assertion,
    /// so it has to bear repeated calls.
    /// </summary>
    private void WaitUntil(Func<bool> condition, KeyCode[]? heldKeys = null, [CallerArgumentExpression(nameof(condition))] string conditionCode = "")
    {
        for (float elapsed = 0f; elapsed < 20f && !condition(); elapsed += 0.1f)
        {
            Wait(0.1f, heldKeys);
        }
        Assert.True(
            condition(),
            $"Not true after 20 seconds: {conditionCode}. The figure is at {Position}, {figure.pState}, {figure.pSubState}. {string.Join("\n", run.Errors)}");
    }

    /// <summary>
    /// Holds the keys for the whole time and releases them at the end. No frame passes between two
    /// calls in a row, so the same key given to both looks to the game as if it were held
    /// throughout.
    /// </summary>
    private void Wait(float seconds, params ReadOnlySpan<KeyCode> keys)
    {
        run.Hand.HeldKeys.UnionWith(keys.ToArray());
        // Rounding keeps an inexact division from adding a frame: 0.1 / 0.02 must give 5 steps,
        // even if the quotient is slightly above 5.
        for (int i = 0; i < MathF.Round(seconds / FRAME); i++)
        {
            run.Hand.StepGame(FRAME);
        }
        run.Hand.HeldKeys.Clear();
    }
}
