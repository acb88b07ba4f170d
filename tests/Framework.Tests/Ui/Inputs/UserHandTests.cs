/*
 * Feeds lists of touches to a UserHand and checks its callbacks, averages and two-finger measures.
 * Frame is the way in for the tests: it replaces the touches of the simulated device, steps the
 * game and then updates the hand. The callbacks set in the constructor write to a shared list, and
 * some tests replace one of them to look at the hand while it is being updated.
 */
using Veltrix.Inputs;

namespace Framework.Tests.Ui.Inputs;

public sealed class UserHandTests : IDisposable
{
    private readonly SimulatedInput devices = new();
    private readonly Runtime game;
    private readonly UserHand hand = new();
    private readonly List<string> events = [];

    public UserHandTests()
    {
        game = new Runtime(new RuntimeOptions { Input = devices });
        hand.pFingerDownPntr = finger => events.Add("down " + finger);
        hand.pFingerMovedPntr = finger => events.Add("moved " + finger);
        hand.pFingerUpPntr = finger => events.Add("up " + finger);
        hand.pDoubleTapPntr = finger => events.Add("double tap " + finger);
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void The_first_two_fingers_are_reported_in_every_frame()
    {
        Frame((0, 100f, 100f), (5, 700f, 700f));
        Frame((0, 100f, 100f));
        // Finger 5 was ignored from the start, and one finger alone has a gap and an angle of 0.
        Assert.Equal((1, 0f, 0f), (hand.GetTouchCount(), hand.GetGap(), hand.GetAngle()));
        Frame((0, 100f, 100f), (1, 100f, 400f));
        Assert.Equal((2, 300f, 180f), (hand.GetTouchCount(), hand.GetGap(), hand.GetAngle()));
        Frame((1, 100f, 400f));
        Frame();
        Frame((1, 100f, 400f));
        // Moves are reported even for a finger that rests, and after the downs and ups of the same
        // frame. Finger 1 returns to the same place one frame after it was lifted, which makes a
        // double tap.
        Assert.Equal(["down 0", "moved 0", "down 1", "moved 0", "up 0", "moved 1", "up 1", "down 1", "double tap 1"], events);
    }

    [Fact]
    public void Finger_positions_are_averaged()
    {
        foreach (float x in new[] { 0f, 10f, 20f, 30f, 40f })
        {
            Frame((0, x, 0f));
        }
        Assert.Equal(20f, hand.pAvgCurrFinger[0].position.X, 0.001f);
        Frame((0, 120f, 0f));
        // The first five positions average 20. After that, a new one counts for a fifth: 20 + (120
        // - 20) / 5 = 40, where the mean of the last five would be 44. The previous average is the
        // one from the frame before.
        Assert.Equal((40f, 20f), (hand.pAvgCurrFinger[0].position.X, hand.pAvgPrevFinger[0].position.X));
    }

    [Fact]
    public void Averages_cover_only_the_last_movements()
    {
        for (int i = 0; i < 8; i++)
        {
            Frame((0, 500f - (4f * i), 0f), (1, 600f + (6f * i), 0f));
        }
        // The fingers part by 4 + 6 = 10 per frame along one line, so the angle doesn't change,
        // and finger 1 moves by 6 of that.
        Assert.Equal((10f, 0f, new Vector2(6f, 0f)), (hand.GetAvgGap(5), hand.GetAvgDAngle(5), hand.GetAvgDisplacements(1, 5)));
        // A single sample has no change to average, so 0 and 1 both give 0.
        Assert.Equal((0f, 0f), (hand.GetAvgGap(0), hand.GetAvgGap(1)));

        // The averages are still available in the callback for a lifted finger, but they never include an older touch.
        float gapAtRelease = 0f;
        hand.pFingerUpPntr = _ => gapAtRelease = hand.GetAvgGap(5);
        Frame((0, 472f, 0f));
        Assert.Equal(8.5f, gapAtRelease);
        Frame((0, 472f, 0f), (1, 0f, 0f));
        Frame((0, 472f, 0f), (1, 1f, 0f));
        // Asks for more samples than the new touch has. The gap went from 472 to 471, so -1 shows
        // that nothing older was used.
        Assert.Equal(-1f, hand.GetAvgGap(20));
    }

    [Fact]
    public void A_callback_cannot_restart_the_update()
    {
        hand.pFingerDownPntr = finger =>
        {
            events.Add("down " + finger);
            // Would report the same finger again, or never end, if an update could start within
            // another.
            hand.UpdateTouch();
        };
        Frame((0, 0f, 0f));
        Assert.Equal(["down 0"], events);
    }

    private void Frame(params (int Id, float X, float Y)[] touches)
    {
        // The arguments are the complete set of touches, so a finger that is left out counts as
        // lifted.
        devices.Touches.Clear();
        devices.Touches.AddRange(touches.Select(static touch => new TouchPoint(touch.Id, new Vector2(touch.X, touch.Y))));
        // The game must step first so that the hand reads the new touches.
        game.Step(0.03f);
        hand.UpdateTouch();
    }
}
