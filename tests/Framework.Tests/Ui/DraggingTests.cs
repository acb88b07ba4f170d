/*
 * Plays pointer input through a simulated hand on a UiStage and checks what dragging makes of it.
 * The first test compares the order of events: DragRecordingScreen writes its widgets' events to a
 * list, and ReleaseCheck adds an entry to the same list late in the frame, so a single comparison
 * covers both. The second test compares the final position of an element dragged by
 * UiDragWithinRect. Both build the screen in the AddScreen callback first and move the hand
 * afterwards.
 */
using Veltrix.Inputs;
using Veltrix.Ui;

namespace Framework.Tests.Ui;

public sealed class DraggingTests
{
    /// <summary>Picking up letters, making room for them and dropping them rely on this order of events.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_drag_sends_its_events_in_order(bool usesFinger)
    {
        using var stage = new UiStage();
        stage.Hand.UsesFinger = usesFinger;
        // The mouse starts far from the widgets, so that in the finger case it can't hover over
        // one and add events of its own.
        stage.Hand.MousePosition = new Vector2(900f, 900f);
        DragRecordingScreen screen = stage.AddScreen<DragRecordingScreen>("Screen", s =>
        {
            stage.AddWidget<UIWidget>("CellA", new Rect(200f, 0f, 100f, 100f), s.Transform);
            stage.AddWidget<UIWidget>("CellB", new Rect(400f, 0f, 100f, 100f), s.Transform);
            stage.AddWidget<UIWidget>("Tile", new Rect(0f, 0f, 100f, 100f), s.Transform).Owner.Add<UIWidgetDraggable>();
        });
        // Shares the screen's list instead of its own, which puts the late entry in order with the
        // widget events. The list must therefore be cleared later, not replaced.
        new SceneObject("Late").Add<ReleaseCheck>().Events = screen.Events;
        stage.Hand.Press(new Vector2(50f, 50f));
        stage.Hand.Wait(0.01f);
        // A movement of 5 isn't a drag yet, so Tile is merely held. The next one, 45 from the
        // press, begins the drag.
        stage.Hand.Move(new Vector2(55f, 50f));
        stage.Hand.Move(new Vector2(95f, 50f));
        stage.Hand.Move(new Vector2(250f, 50f));
        stage.Hand.Wait(0.01f);
        stage.Hand.Move(new Vector2(450f, 50f));
        stage.Hand.Release();
        // Once the drag has begun, Tile ignores input, so at 250 the pointer leaves it and enters
        // CellA, and at 450 it enters CellB, which gets the drop. The drop must come before the
        // end of the drag. The exit from CellB is filtered out before counting, so its place
        // doesn't matter, and events after the first 18 are not compared.
        Assert.Equal(
            [
                "Tile enter", "Tile press", "Tile held", "Tile held", "Tile held",
                "Tile begin drag", "Tile drag", "Tile held",
                "Tile exit", "CellA enter", "Tile drag", "CellA exit", "CellB enter", "Tile drag",
                "Tile release", "CellB drop", "Tile end drag", "late release",
            ],
            screen.Events.Where(entry => entry != "CellB exit").Take(18));

        screen.Events.Clear();
        // Tile now stays under the pointer from press to release, so nothing but the drag itself
        // can prevent a click. Above, the release was over CellB and proved nothing about that.
        screen.IgnoresInputWhileDragged = false;
        stage.Hand.Drag(new Vector2(10f, 50f), new Vector2(90f, 50f), frames: 1);
        Assert.DoesNotContain("Tile click", screen.Events);
        stage.Hand.Tap(new Vector2(50f, 50f));
        Assert.Contains("Tile click", screen.Events);
    }

    /// <summary>A small element keeps its padding within the frame; a large one may leave gaps of up to that size.</summary>
    [Theory]
    [InlineData(false, 100f, 60f, 30f, 130f)]
    [InlineData(false, 100f, 60f, 36f, 100f)]
    [InlineData(false, 10f, 60f, -4f, 6f)]
    [InlineData(false, 10f, 60f, -6f, 10f)]
    [InlineData(true, -10f, 220f, 12f, 2f)]
    [InlineData(true, -10f, 220f, 16f, -10f)]
    [InlineData(true, -10f, 220f, -12f, -22f)]
    [InlineData(true, -10f, 220f, -16f, -10f)]
    public void An_element_is_dragged_within_a_frame_or_around_it(bool inverts, float start, float size, float movement, float expected)
    {
        using var stage = new UiStage();
        UiDragWithinRect drag = null!;
        stage.AddScreen<RecordingScreen>("Screen", s =>
        {
            SceneObject frame = UiStage.AddElement("Frame", new Rect(300f, 300f, 200f, 200f), s.Transform);
            drag = stage.AddWidget<UIWidget>("Element", new Rect(start, start, size, size), frame.Transform).Owner.Add<UiDragWithinRect>();
            drag._ContainingRect = frame.Element;
            drag._InvertContain = inverts;
            drag._DragSpeed = 1f;
            drag._Padding = new Vector2(5f, 5f);
        });
        // Without this, a movement as small as 4 might not count as a drag.
        stage.Game.Pointer.DragThreshold = 0;
        // The frame starts at 300, so this point is 20 inside an element that starts at 0 or more.
        // For a start of -10 it is 30 inside, and still within the frame.
        var grip = new Vector2(320f + Math.Max(start, 0f), 320f + Math.Max(start, 0f));
        // One frame applies the whole movement as a single step. Smaller steps could be accepted
        // until the limit is reached and end elsewhere.
        stage.Hand.Drag(grip, grip + new Vector2(movement, movement), frames: 1);
        // A step beyond the limit is dropped, not shortened. From 100, a size of 60 and a movement
        // of 30 end at 190, within 195, while 36 would end at 196 and leaves the element at 100.
        // Inverted, 12 leaves a gap of 2, but 16 would leave 6, more than the padding of 5.
        Assert.Equal(new Vector2(expected, expected), ((ElementRect)drag.Transform).AnchoredPosition);
    }

    /// <summary>Records the events of its widgets. A dragged widget doesn't block the pointer for what is below it, as with letters.</summary>
    private sealed class DragRecordingScreen : UI
    {
        public List<string> Events { get; } = [];

        public bool IgnoresInputWhileDragged { get; set; } = true;

        protected override void OnHover(UIWidget widget, bool isHovering, PointerEvent eventData) =>
            Events.Add($"{widget.Name} {(isHovering ? "enter" : "exit")}");

        protected override void OnPress(UIWidget widget, bool isPressed, PointerEvent eventData) =>
            Events.Add($"{widget.Name} {(isPressed ? "press" : "release")}");

        protected override void OnPressRepeated(UIWidget widget) => Events.Add(widget.Name + " held");

        protected override void OnClick(UIWidget widget, PointerEvent eventData) => Events.Add(widget.Name + " click");

        protected override void OnBeginDrag(UIWidget widget, PointerEvent eventData)
        {
            Events.Add(widget.Name + " begin drag");
            // Lets the pointer reach the cells below for the rest of the drag.
            widget.pCanReceiveInput = !IgnoresInputWhileDragged;
        }

        protected override void OnDrag(UIWidget widget, PointerEvent eventData) => Events.Add(widget.Name + " drag");

        protected override void OnDrop(UIWidget widget, PointerEvent eventData) => Events.Add(widget.Name + " drop");

        protected override void OnEndDrag(UIWidget widget, PointerEvent eventData)
        {
            Events.Add(widget.Name + " end drag");
            // Without this, Tile couldn't be pressed again in the second half of the test.
            widget.pCanReceiveInput = true;
        }
    }

    /// <summary>
    /// Checks that the release can still be read in OnLateFrame, after the widgets have had their
    /// events. It must hold for a finger too, although it asks for the mouse button.
    /// </summary>
    private sealed class ReleaseCheck : Component
    {
        public List<string> Events = [];

        protected override void OnLateFrame()
        {
            if (VlxInput.GetMouseButtonUp(0))
            {
                Events.Add("late release");
            }
        }
    }
}
