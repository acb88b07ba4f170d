/*
 * Checks how raw keys, mouse buttons and fingers turn into the input state that a game reads.
 * Tests change the simulated devices in stage.Hand and then step the game, since a new state shows
 * only after a step. ButtonTracker is tested alone, with one Update call per frame.
 */
namespace Engine.Tests.Pointer;

public sealed class InputStateTests : IDisposable
{
    private readonly Stage stage = new();

    private InputState Input => stage.Game.Input;

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Keys_and_axes_are_pressed_held_and_released()
    {
        stage.Hand.HeldKeys.Add(KeyCode.D);
        stage.Game.Step(0.02f);
        // The lower-case name checks that case doesn't matter in button names.
        Assert.True(Input.WasPressed(KeyCode.D) && Input.IsHeld(KeyCode.D) && Input.WasButtonPressed("horizontal") && Input.WasAnyPressed);
        stage.Game.Step(0.02f);
        Assert.True(!Input.WasPressed(KeyCode.D) && Input.IsHeld(KeyCode.D) && !Input.WasAnyPressed);
        Assert.Equal(1f, Input.GetAxis("Horizontal"));
        stage.Hand.HeldKeys.Add(KeyCode.Left);
        stage.Game.Step(0.02f);
        // The two opposite directions cancel out: 1 - 1 = 0.
        Assert.Equal(0f, Input.GetAxis("Horizontal"));
        stage.Hand.HeldKeys.Clear();
        stage.Game.Step(0.02f);
        Assert.True(Input.WasReleased(KeyCode.D) && !Input.IsHeld(KeyCode.D) && Input.WasButtonReleased("Horizontal"));
        Assert.Equal(0f, Input.GetAxis("Unknown"));
    }

    /// <summary>Compares what the system reports in each frame (whether the button is held, how often it was pressed) with what the game sees.</summary>
    [Theory]
    [InlineData("held1 held0 free0 free0", "1100")]
    [InlineData("free1 free0 free0", "100")]
    [InlineData("free2 free0 free0 free0", "1010")]
    [InlineData("held2 held0 held0 free0", "1010")]
    [InlineData("held1 held1 held0 free0", "1010")]
    [InlineData("held0 held1 free0 free0", "1100")]
    [InlineData("held0 free0 free1 free0", "1010")]
    public void Every_press_is_seen_once(string reported, string seen)
    {
        var button = new ButtonTracker();
        // Each word holds four letters for the state and a digit for the count. The frames are
        // evaluated once and in order, which matters because the tracker carries its state from
        // one to the next.
        Assert.Equal(seen, string.Concat(reported.Split(' ').Select(frame => button.Update(frame[..4] == "held", frame[4] - '0') ? '1' : '0')));
    }

    [Fact]
    public void A_reset_lasts_for_one_frame_and_causes_no_new_press()
    {
        stage.Hand.HeldKeys.Add(KeyCode.Space);
        stage.Hand.MouseButtons = 1;
        stage.Game.Step(0.02f);
        Input.Reset();
        Assert.False(Input.IsHeld(KeyCode.Space) || Input.IsButtonHeld(0) || Input.IsButtonHeld("Jump") || Input.IsAnyHeld);
        stage.Game.Step(0.02f);
        Assert.True(Input.IsHeld(KeyCode.Space) && Input.IsButtonHeld(0));
        // The key and button were down all the time, so their return after the reset doesn't count
        // as pressing them.
        Assert.False(Input.WasPressed(KeyCode.Space) || Input.WasButtonPressed(0));
    }

    [Fact]
    public void A_finger_has_phases_and_moves_the_mouse()
    {
        var position = new Vector2(100f, 100f);
        List<(FingerPhase, int)> phases = [];
        stage.Hand.UsesFinger = true;
        // The hand's gestures step the game through this delegate, so the fingers are recorded
        // after each of their frames, even where one call such as Tap takes several.
        stage.Hand.StepGame = seconds =>
        {
            stage.Game.Step(seconds);
            phases.AddRange(Input.Fingers.Select(finger => (finger.Phase, finger.TapCount)));
        };
        stage.Hand.Press(position);
        Assert.True(Input.WasButtonPressed(0));
        stage.Hand.Move(position + Vector2.One);
        Assert.Equal(position + Vector2.One, Input.MousePosition);
        // The same position again: the finger rests for a frame and must become stationary.
        stage.Hand.Move(position + Vector2.One);
        stage.Hand.Release();
        Assert.True(Input.WasButtonReleased(0));
        stage.Hand.Tap(position);
        Assert.Equal(
            [
                (FingerPhase.Began, 1), (FingerPhase.Moved, 1), (FingerPhase.Stationary, 1), (FingerPhase.Ended, 1),
                (FingerPhase.Began, 2), (FingerPhase.Stationary, 2), (FingerPhase.Ended, 2),
            ],
            phases);
        Assert.Equal(position, Input.MousePosition);
        // After the finger has gone, the mouse takes over the position again as soon as it moves.
        stage.Hand.MousePosition = new Vector2(5f, 5f);
        stage.Game.Step(0.02f);
        Assert.Equal(new Vector2(5f, 5f), Input.MousePosition);
    }
}
