/*
 * Turns simulated touches into gestures through TouchManager and compares them as short texts. The
 * constructor starts a Runtime with the simulated hand and subscribes the handlers, each of which
 * adds an entry to one shared list. The tests then move the hand, or edit its touches directly
 * where two fingers are needed, and read the list. The events of TouchManager are static, so
 * Dispose must undo each subscription.
 */
using System.Globalization;
using Veltrix.Inputs;

namespace Framework.Tests.Ui.Inputs;

public sealed class GestureTests : IDisposable
{
    private static readonly Vector2 StartPosition = new(300f, 300f);

    private readonly SimulatedInput hand = new() { UsesFinger = true };
    private readonly Runtime game;
    private readonly List<string> events = [];

    public GestureTests()
    {
        game = new Runtime(new RuntimeOptions { Input = hand, CanvasSize = new Vector2(1000f, 1000f) });
        // Subscriptions come before Init and the first frames, so no event can be missed.
        TouchManager.OnFingerDownEvent += OnDown;
        TouchManager.OnFingerUpEvent += OnUp;
        TouchManager.OnTapEvent += OnTap;
        TouchManager.OnFlickEvent += OnFlick;
        TouchManager.OnDragStartEvent += OnDragStart;
        TouchManager.OnDragEndEvent += OnDragEnd;
        TouchManager.OnZoomEvent += OnZoom;
        TouchManager.OnRotateEvent += OnRotate;
        TouchManager.Init();
        hand.Wait(0.1f);
    }

    public void Dispose()
    {
        // A static event would keep this instance alive and go on calling it during later tests.
        TouchManager.OnFingerDownEvent -= OnDown;
        TouchManager.OnFingerUpEvent -= OnUp;
        TouchManager.OnTapEvent -= OnTap;
        TouchManager.OnFlickEvent -= OnFlick;
        TouchManager.OnDragStartEvent -= OnDragStart;
        TouchManager.OnDragEndEvent -= OnDragEnd;
        TouchManager.OnZoomEvent -= OnZoom;
        TouchManager.OnRotateEvent -= OnRotate;
        game.Dispose();
    }

    [Theory]
    [InlineData(0.05f, 0f, 0f, "down 0, up 0, tap 0")]
    [InlineData(0.15f, 0f, 0f, "down 0, up 0")]
    [InlineData(0.05f, 0f, 100f, "down 0, up 0, flick N 100")]
    [InlineData(0.05f, -60f, -60f, "down 0, up 0, flick SW 84")]
    [InlineData(0.05f, 50f, 0f, "down 0, up 0, flick E 50")]
    [InlineData(0.6f, 50f, 0f, "down 0, drag, up 0, drag end")]
    [InlineData(0.9f, 0f, 0f, "down 0, drag, up 0, drag end")]
    public void Duration_and_distance_decide_the_gesture(float seconds, float x, float y, string expected)
    {
        // Time is spent before the movement, so a long wait turns the same distance into a drag:
        // 50 to the right is a flick after 0.05 seconds but a drag after 0.6. A still finger taps
        // at 0.05, does nothing at 0.15 and drags at 0.9. The flick length is cut to a whole
        // number: (-60, -60) is 84.85 long and gives 84.
        hand.Press(StartPosition);
        hand.Wait(seconds);
        hand.Move(StartPosition + new Vector2(x, y));
        hand.Release();
        Assert.Equal(expected, string.Join(", ", events));
    }

    [Fact]
    public void The_mouse_counts_as_a_finger_but_never_taps()
    {
        hand.UsesFinger = false;
        // Two quick taps in the same place would also reveal a double tap. The mouse reports
        // itself as finger 2.
        hand.Tap(StartPosition);
        hand.Tap(StartPosition);
        Assert.Equal(["down 2", "up 2", "down 2", "up 2"], events);
    }

    [Theory]
    [InlineData(400f, 300f, "zoom 100", "the second finger comes closer")]
    [InlineData(600f, 300f, "zoom -100", "it parts")]
    [InlineData(470f, 200f, "rotate right", "it turns about the first, with the clock")]
    [InlineData(470f, 400f, "rotate left", "against the clock")]
    public void Two_fingers_zoom_and_rotate_in_any_order(float x, float y, string expected, string description)
    {
        // Finger 0 is at (300, 300) and finger 1 at (500, 300) in both rounds. Only the order in
        // which they touch down changes, and finger 1 is the one that moves.
        foreach (int first in new[] { 0, 1 })
        {
            events.Clear();
            Touch(first, first == 0 ? StartPosition : new Vector2(500f, 300f));
            hand.Wait(0.02f);
            Touch(1 - first, first == 1 ? StartPosition : new Vector2(500f, 300f));
            hand.Wait(0.5f);
            Touch(1, new Vector2(x, y));
            hand.Wait(0.02f);
            // The zoom is the old gap minus the new one: 200 - 100 = 100 when closer, 200 - 300 =
            // -100 when apart. For the turns, finger 1 goes to a point about 197 from finger 0, so
            // the gap hardly changes. Other events are in the list too, hence the search for one
            // entry.
            Assert.True(events.Contains(expected), $"{description}: {string.Join(", ", events)}");
            // Lifts both fingers and lets time pass, so that the second round starts without a
            // gesture in progress.
            hand.Touches.Clear();
            hand.Wait(1f);
        }
    }

    private void Touch(int id, Vector2 position)
    {
        // Replacing the entry with the same id moves a finger that is already down. Adding a
        // second one would put two touches with one id in the list.
        int index = hand.Touches.FindIndex(touch => touch.Id == id);
        if (index >= 0)
        {
            hand.Touches[index] = new TouchPoint(id, position);
        }
        else
        {
            hand.Touches.Add(new TouchPoint(id, position));
        }
    }

    private void OnDown(int id, Vector2 position) => events.Add("down " + id);

    private void OnUp(int id, Vector2 position) => events.Add("up " + id);

    private void OnTap(int id, Vector2 position) => events.Add("tap " + id);

    private void OnFlick(int id, Vector2 position, Vector2 movement, int direction, int magnitude)
    {
        events.Add($"flick {(FlickDir)direction} {magnitude}");
        // The position has its Y measured from the opposite edge of the canvas, which is 1000
        // high, while the movement keeps the direction of the hand. With a movement of (0, 100)
        // from (300, 300), the position must be (300, 600).
        Assert.Equal(new Vector2(StartPosition.X, 1000f - StartPosition.Y) + new Vector2(movement.X, -movement.Y), position);
    }

    private void OnDragStart(Vector2 position, int id) => events.Add("drag");

    private void OnDragEnd(Vector2 position, int id) => events.Add("drag end");

    private bool OnZoom(bool zoomOut, float distance)
    {
        events.Add("zoom " + distance.ToString(CultureInfo.InvariantCulture));
        return true;
    }

    private bool OnRotate(bool right)
    {
        events.Add(right ? "rotate right" : "rotate left");
        return true;
    }
}
