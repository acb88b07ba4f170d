/*
 * Drives a simulated hand over pads on a 1000 by 1000 canvas and checks which objects hear of it
 * and in which order. The recorders of a test write into one shared list, so entries of different
 * objects stand in the order in which they happened. A test usually places pads, attaches
 * recorders, moves the hand and compares the list. Hovering outlasts a tap of the mouse, so tests
 * clear the list after a first move when enter events would get in the way.
 */
namespace Engine.Tests.Pointer;

public sealed class PointerTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test case and disposes it afterwards, so
    /// the stage and the list start fresh and carry nothing over between tests.
    /// </summary>
    private readonly Stage stage = new();
    private readonly List<string> events = [];

    public void Dispose() => stage.Dispose();

    /// <summary>
    /// The two cases differ only at the end: a lifted finger no longer points at anything, so the
    /// button is exited, while the mouse stays above it after its release.
    /// </summary>
    [Theory]
    [InlineData(false, "Button enter, Button press, Button release, Button click")]
    [InlineData(true, "Button enter, Button press, Button release, Button click, Button exit")]
    public void A_tap_runs_from_enter_to_click(bool usesFinger, string expected)
    {
        RecordEvents<ClickRecorder>(stage.AddPad("Button", new Rect(100f, 100f, 200f, 100f)));
        stage.Hand.UsesFinger = usesFinger;
        stage.Hand.Tap(new Vector2(150f, 150f));
        AssertEvents(expected);
        // This point lies outside the pad, which starts at 100. Skipping the four or five entries
        // already compared leaves only what the second tap caused.
        stage.Hand.Tap(new Vector2(50f, 50f));
        Assert.DoesNotContain("Button click", events.Skip(expected.Split(',').Length));
    }

    [Fact]
    public void A_click_needs_press_and_release_on_the_same_handler()
    {
        SceneObject button = stage.AddPad("Button", new Rect(0f, 0f, 200f, 100f));
        // The label catches the pointer but has no recorder, so what hits it has to be handled by
        // its parent, the button.
        stage.AddPad("Label", new Rect(0f, 0f, 50f, 50f), button.Transform);
        RecordEvents<ClickRecorder>(button);
        RecordEvents<ClickRecorder>(stage.AddPad("Other", new Rect(500f, 0f, 200f, 100f)));
        stage.Hand.Drag(new Vector2(150f, 50f), new Vector2(600f, 50f));
        Assert.DoesNotContain("Button click", events);
        Assert.DoesNotContain("Other click", events);
        // The press hits the button itself and the release hits the label at (20, 20). Both lead
        // to the button as handler, so it counts as a click although the topmost targets differ.
        stage.Hand.Drag(new Vector2(150f, 50f), new Vector2(20f, 20f));
        Assert.Contains("Button click", events);
    }

    [Fact]
    public void The_topmost_target_covers_others_and_its_parents_can_handle_the_events()
    {
        RecordEvents<ClickRecorder>(stage.AddPad("Lower", new Rect(0f, 0f, 200f, 200f)));
        SceneObject upper = stage.AddPad("Upper", new Rect(100f, 0f, 200f, 200f));
        // Both pads contain x = 150. The upper one is hit and neither it nor its parents record,
        // and the lower one is no parent but a sibling, so nothing may be heard.
        stage.Hand.Tap(new Vector2(150f, 50f));
        Assert.Empty(events);
        upper.Get<Graphic>()!.CatchesPointer = false;
        stage.Hand.Tap(new Vector2(150f, 50f));
        Assert.Contains("Lower click", events);

        events.Clear();
        // The canvas with order 5 lies above the first one. The pointer was still hovering over
        // the lower pad, so being covered shows up as a single exit.
        stage.AddPad("Blocker", new Rect(0f, 0f, 1000f, 1000f), stage.AddCanvas("Dialog", order: 5));
        stage.Hand.Tap(new Vector2(150f, 50f));
        AssertEvents("Lower exit");
        // Casting lists what lies beneath the topmost hit too, front to back. The upper pad is
        // missing because it stopped catching the pointer above.
        List<PointerHit> hits = [];
        stage.Game.Pointer.CastAll(new Vector2(150f, 50f), hits);
        Assert.Equal(["Blocker", "Lower"], hits.Select(hit => hit.Target!.Name));
    }

    [Fact]
    public void Masks_groups_and_canvases_without_a_raycaster_hide_from_the_pointer()
    {
        SceneObject window = stage.AddElement("Window", new Rect(0f, 0f, 100f, 100f));
        // The content is 500 wide in a window of 100, so a tap at x = 150 hits the content but
        // lies outside the window. Only a working mask can hide it there.
        RecordEvents<ClickRecorder>(stage.AddPad("Content", new Rect(0f, 0f, 500f, 100f), window.Transform));
        ClipMask mask = window.Add<ClipMask>();
        stage.Hand.Tap(new Vector2(150f, 50f));
        Assert.Empty(events);
        mask.Enabled = false;
        stage.Hand.Tap(new Vector2(150f, 50f));
        Assert.Contains("Content click", events);
        events.Clear();
        ElementGroup group = window.Add<ElementGroup>();
        group.CatchesPointer = false;
        stage.Hand.Tap(new Vector2(150f, 50f));
        // Only the click is ruled out here, since the content was hovered before and may still
        // report its exit.
        Assert.DoesNotContain("Content click", events);
        group.CatchesPointer = true;
        // The nested canvas takes over the content, and without a raycaster of its own the content
        // can't be reached, even though the outer canvas has one.
        window.Add<Canvas>();
        events.Clear();
        stage.Hand.Tap(new Vector2(150f, 50f));
        Assert.Empty(events);
        window.Add<CanvasRaycaster>();
        // Longer than a double click, which would not reach the new canvas.
        stage.Hand.Wait(0.5f);
        stage.Hand.Tap(new Vector2(150f, 50f));
        Assert.Contains("Content click", events);
    }

    [Fact]
    public void Hits_follow_the_camera_and_its_clip_area_with_the_overlay_before_its_canvases_and_colliders()
    {
        Camera camera = new SceneObject("Eye").Add<Camera>();
        // A size of 250 is half the visible height, so 500 units fill 1000 screen units and one
        // world unit is two on the screen. The screen centre (500, 500) shows x = 5000, y = 0.
        camera.OrthographicSize = 250f;
        camera.Transform.Position = new Vector3(5000f, 0f, -100f);
        camera.Owner.Add<ColliderRaycaster>();
        Transform board = stage.AddCanvas("Board");
        board.Position = new Vector3(5000f, 0f, 0f);
        board.Owner.Get<Canvas>()!.Camera = camera;
        RecordEvents<ClickRecorder>(stage.AddPad("Cell", new Rect(0f, 0f, 50f, 50f), board));
        SceneObject rock = new("Rock");
        rock.Transform.Position = new Vector3(5000f, 0f, 10f);
        rock.Add<BoxCollider>().Size = new Vector3(200f, 200f, 2f);
        RecordEvents<ClickRecorder>(rock);

        // This is 90 from the centre, so 45 units in the world, which lies within the cell of 50
        // by 50. The tap at 410 lands at -45 on both axes, beside the cell but on the rock, which
        // reaches 100 to each side.
        stage.Hand.Tap(new Vector2(590f, 590f));
        Assert.Contains("Cell click", events);
        events.Clear();
        stage.Hand.Tap(new Vector2(410f, 410f));
        Assert.Contains("Rock click", events);
        stage.AddPad("Dialog", new Rect(580f, 580f, 20f, 20f));
        List<PointerHit> hits = [];
        stage.Game.Pointer.CastAll(new Vector2(590f, 590f), hits);
        Assert.Equal(["Dialog", "Cell", "Rock"], hits.Select(hit => hit.Target!.Name));
        // The rock is centred at z = 10 and 2 deep, so the ray meets its front at z = 9.
        Assert.True(Vector3.Distance(new Vector3(5045f, 45f, 9f), hits[2].WorldPosition) < 0.01f);
        // The point at y = 590 is now above the camera's area, which ends at 500, so only the
        // overlay is hit. The list still held three hits, so the single one also shows that
        // casting empties it first.
        camera.ClipArea = new Rect(0f, 0f, 1000f, 500f);
        stage.Game.Pointer.CastAll(new Vector2(590f, 590f), hits);
        Assert.Equal("Dialog", Assert.Single(hits).Target!.Name);
    }

    [Fact]
    public void A_drag_on_a_button_reaches_the_list_around_it_and_takes_the_click_away()
    {
        SceneObject list = stage.AddPad("List", new Rect(0f, 0f, 400f, 400f));
        RecordEvents<DragRecorder>(list);
        RecordEvents<ClickRecorder>(stage.AddPad("Row", new Rect(0f, 0f, 400f, 100f), list.Transform));
        stage.Hand.Move(new Vector2(50f, 50f));
        events.Clear();
        // A move of 6 is still a shaky click, while the 30 further down is a drag. The limit has
        // to lie between them.
        stage.Hand.Drag(new Vector2(50f, 50f), new Vector2(50f, 56f), frames: 2);
        AssertEvents("Row press, Row release, Row click");
        // Waits so that the next press does not count as the second half of a double click.
        stage.Game.Step(1f);
        events.Clear();
        stage.Hand.Drag(new Vector2(50f, 50f), new Vector2(50f, 80f), frames: 2);
        // The row gets its release as soon as the list begins to drag, and no click follows. The
        // two frames of movement give two drag entries.
        AssertEvents("Row press, List begin drag, Row release, List drag, List drag, List end drag");
    }

    [Fact]
    public void A_drag_ends_with_release_click_drop_and_end_drag()
    {
        SceneObject tile = stage.AddPad("Tile", new Rect(0f, 0f, 100f, 100f));
        RecordEvents<ClickRecorder>(tile);
        RecordEvents<DragRecorder>(tile);
        SceneObject cell = stage.AddPad("Cell", new Rect(200f, 0f, 100f, 100f));
        RecordEvents<DropRecorder>(cell);
        stage.Hand.Move(new Vector2(50f, 50f));
        events.Clear();
        stage.Hand.Drag(new Vector2(50f, 50f), new Vector2(250f, 50f), frames: 1);
        // The tile has two recorders and both report hovering, hence the double exit. Press and
        // drag belong to the same object here, so the release waits for the end, and the drop
        // comes before the end of the drag.
        AssertEvents("Tile press, Tile exit, Tile exit, Cell enter, Tile begin drag, Tile drag, Tile release, Cell drop of Tile, Tile end drag");
        events.Clear();
        stage.Hand.Drag(new Vector2(20f, 50f), new Vector2(60f, 50f), frames: 1);
        // A drag of 40 that stays on the tile still clicks, because no other object took the press
        // away. The range leaves out the enter events before it.
        Assert.Equal(["Tile release", "Tile click", "Tile end drag"], events[^3..]);
    }

    [Fact]
    public void Handlers_may_throw_exceptions_and_destroy_the_pressed_object()
    {
        SceneObject button = stage.AddPad("Button", new Rect(0f, 0f, 100f, 100f));
        // The first recorder throws and the second destroys the button during the same press. The
        // second must still be called, and the destroyed button must get no release, click or
        // exit.
        RecordEvents<ClickRecorder>(button).EventReceived = eventName =>
        {
            if (eventName == "press")
            {
                throw new InvalidOperationException("Press failed.");
            }
        };
        RecordEvents<ClickRecorder>(button).EventReceived = eventName =>
        {
            if (eventName == "press")
            {
                EngineObject.Destroy(button);
            }
        };
        stage.Hand.Tap(new Vector2(50f, 50f));
        AssertEvents("Button enter, Button enter, Button press, Button press");
        Assert.Contains(stage.Log, entry => entry.Kind == LogKind.Exception && entry.Text.Contains("Press failed."));
    }

    [Fact]
    public void Only_enabled_components_of_active_objects_handle_events()
    {
        SceneObject panel = stage.AddPad("Panel", new Rect(0f, 0f, 100f, 100f));
        RecordEvents<ClickRecorder>(panel);
        SceneObject button = stage.AddPad("Button", new Rect(0f, 0f, 100f, 100f), panel.Transform);
        // A disabled recorder doesn't count as a handler, so the events go on to the panel
        // although the button is what was hit.
        RecordEvents<ClickRecorder>(button).Enabled = false;
        stage.Hand.Tap(new Vector2(50f, 50f));
        Assert.Contains("Panel click", events);
        events.Clear();
        stage.Hand.Press(new Vector2(50f, 50f));
        // Deactivating the panel between press and release takes away its release, click and exit.
        panel.IsActive = false;
        stage.Hand.Release();
        AssertEvents("Panel press");
    }

    [Fact]
    public void Fingers_press_several_buttons_at_once_and_a_cancelled_touch_clicks_nothing()
    {
        RecordEvents<ClickRecorder>(stage.AddPad("Left", new Rect(0f, 0f, 100f, 100f)));
        RecordEvents<ClickRecorder>(stage.AddPad("Right", new Rect(500f, 0f, 100f, 100f)));
        stage.Hand.Touches.Add(new TouchPoint(4, new Vector2(50f, 50f)));
        stage.Game.Step(0.02f);
        stage.Hand.Touches.Add(new TouchPoint(7, new Vector2(550f, 50f)));
        stage.Game.Step(0.02f);
        AssertEvents("Left enter, Left press, Right enter, Right press");
        events.Clear();
        stage.Hand.Touches.RemoveAt(0);
        // Removing the first finger moves the second to index 0. In one frame, finger 4 is lifted
        // and clicks, while finger 7 is cancelled and only gets release and exit.
        stage.Hand.Touches[0] = stage.Hand.Touches[0] with { IsCancelled = true };
        stage.Game.Step(0.02f);
        AssertEvents("Left release, Left click, Left exit, Right release, Right exit");
    }

    [Fact]
    public void The_mouse_clicks_after_a_touch_even_if_it_has_not_moved()
    {
        var position = new Vector2(50f, 50f);
        RecordEvents<ClickRecorder>(stage.AddPad("Button", new Rect(0f, 0f, 100f, 100f)));
        stage.Hand.Move(position);
        stage.Hand.UsesFinger = true;
        stage.Hand.Tap(position);
        events.Clear();
        stage.Hand.UsesFinger = false;
        // The mouse is where it was before the touch, yet the button must be entered anew, because
        // the finger's exit had ended the hovering.
        stage.Hand.Tap(position);
        AssertEvents("Button enter, Button press, Button release, Button click");
    }

    [Fact]
    public void Quick_clicks_that_close_a_dialog_do_not_press_what_is_behind_it()
    {
        var position = new Vector2(150f, 50f);
        RecordEvents<ClickRecorder>(stage.AddPad("Button", new Rect(100f, 0f, 100f, 100f)));
        RecordEvents<ClickRecorder>(stage.AddPad("Other", new Rect(200f, 0f, 100f, 100f)));
        Transform dialog = stage.AddCanvas("Dialog", order: 5);
        // A click closes the dialog, and other events leave it open.
        RecordEvents<ClickRecorder>(stage.AddPad("Yes", new Rect(100f, 0f, 100f, 100f), dialog)).EventReceived = eventName =>
            dialog.Owner.IsActive = eventName != "click";
        // The taps wander from x = 150 to 183, so they stay on the button that the closed dialog
        // uncovers. After the first tap it may be entered but not pressed.
        for (int i = 0; i < 12; i++)
        {
            // The hand shakes a little.
            stage.Hand.Tap(position + new Vector2(3f * i, 0f));
        }
        AssertEvents("Yes enter, Yes press, Yes release, Yes click, Button enter");
        // A tap clearly away from the quick series counts at once, and after it the button can be
        // clicked too.
        stage.Hand.Tap(new Vector2(250f, 50f));
        Assert.Contains("Other click", events);
        stage.Hand.Tap(position);
        Assert.Contains("Button click", events);
    }

    [Fact]
    public void A_still_pointer_allocates_nothing()
    {
        RecordEvents<ClickRecorder>(stage.AddPad("Button", new Rect(0f, 0f, 100f, 100f)));
        stage.Hand.Move(new Vector2(50f, 50f));
        // Measures sampling and processing alone, with the pointer resting on a button, so the
        // path with a hit is covered.
        long bytes = Allocations.LeastOf(_ =>
        {
            stage.Game.Input.Sample(stage.Hand);
            stage.Game.Pointer.Process(stage.Game.Input);
        });
        Assert.Equal(0, bytes);
    }

    /// <summary>
    /// Points the recorder at the shared list before any event arrives, and returns it so that a
    /// test can disable it or react to events.
    /// </summary>
    private T RecordEvents<T>(SceneObject target) where T : HoverRecorder
    {
        T recorder = target.Add<T>();
        recorder.Events = events;
        return recorder;
    }

    /// <summary>
    /// Compares the whole list, so an extra, missing or reordered event fails as well.
    /// </summary>
    private void AssertEvents(string entries) => Assert.Equal(entries, string.Join(", ", events));
}
