/*
 * Checks scrolling by drag, fling, wheel, scroll bar and code, on a list whose content is five
 * times as high as its view. The constructor builds the list and scrolls it to its top; the tests
 * then move a simulated hand or set positions and velocities, let frames pass, and measure the
 * result with ScrollOffset. Offsets grow from 0 at the top to 1600 at the bottom, while the view's
 * own positions run the other way, from 1 at the top to 0. Both directions matter when an expected
 * number is changed.
 */
using Engine.Tests.Pointer;

namespace Engine.Tests.Controls;

public sealed class ScrollViewTests : IDisposable
{
    private readonly Stage stage = new();
    private readonly ScrollView view;

    /// <summary>Makes a list 400 units high with ten buttons of 200 units each, scrolled to its top.</summary>
    public ScrollViewTests()
    {
        SceneObject list = stage.AddPad("List", new Rect(0f, 0f, 400f, 400f));
        SceneObject content = stage.AddElement("Content", new Rect(0f, 0f, 400f, 2000f), list.Transform);
        // With the pivot at the upper left corner, the content's position is that of its top edge,
        // which ScrollOffset relies on.
        content.Element!.Pivot = new Vector2(0f, 1f);
        view = list.Add<ScrollView>();
        view.Content = content.Element;
        for (int i = 0; i < 10; i++)
        {
            // Y points up, so row 0 gets the highest position, 1800, and row 9 ends at 0.
            stage.AddPad($"Row {i}", new Rect(0f, 1800f - (i * 200f), 400f, 200f), content.Transform).Add<ButtonControl>();
        }
        view.VerticalPosition = 1f;
        stage.Game.Step(0.02f);
    }

    /// <summary>
    /// How far the content has moved up from its top position, where its upper edge is at the
    /// view's height of 400. Negative values mean that it was pulled down beyond the top.
    /// </summary>
    private float ScrollOffset => view.Content!.AnchoredPosition.Y - 400f;

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Positions_run_from_the_lower_end_to_the_upper()
    {
        Assert.Equal(0f, ScrollOffset, 0.01f);
        List<Vector2> reportedPositions = [];
        view.Changed.Add(reportedPositions.Add);
        view.NormalizedPosition = Vector2.Zero;
        Assert.Equal(1600f, ScrollOffset, 0.01f);
        // A quarter of the way down: (1 - 0.75) * 1600 = 400.
        view.VerticalPosition = 0.75f;
        stage.Game.Step(0.02f);
        Assert.Equal(400f, ScrollOffset, 0.01f);
        // Two positions were set but only the last is reported, once, because changes are reported
        // when the frame runs.
        Assert.Equal([new Vector2(0f, 0.75f)], reportedPositions);
    }

    [Fact]
    public void Content_that_fits_is_aligned_by_its_pivot()
    {
        // Content of 100 units fits into the 400 of the view, so it can't scroll. Its pivot is at
        // the top, so it has to return from 250 to 400, and its position counts as the upper end.
        view.Content!.SizeDelta = new Vector2(400f, 100f);
        view.Content.AnchoredPosition = new Vector2(0f, 250f);
        stage.Hand.Wait(1f);
        Assert.Equal(400f, view.Content.AnchoredPosition.Y, 0.01f);
        Assert.Equal(Vector2.UnitY, view.NormalizedPosition);
    }

    [Fact]
    public void A_fling_on_a_button_glides_on_and_the_next_press_stops_it_without_a_click()
    {
        int clicks = 0;
        foreach (ButtonControl button in view.GetAllBelow<ButtonControl>())
        {
            button.Clicked.Add(() => clicks++);
        }
        stage.Hand.Drag(new Vector2(200f, 50f), new Vector2(200f, 350f), frames: 6);
        float offsetAtRelease = ScrollOffset;
        // The finger moves 300 units. The drag threshold takes some of that away, and gliding in
        // the last frame can add some.
        Assert.InRange(offsetAtRelease, 280f, 340f);
        stage.Hand.Wait(0.1f);
        Assert.True(ScrollOffset > offsetAtRelease + 50f, $"It glided from {offsetAtRelease} to {ScrollOffset}.");
        // This press catches the gliding list. It must stop the glide but not count as a click on
        // the button below, unlike the tap at the end, when the list is at rest.
        stage.Hand.Press(new Vector2(200f, 200f));
        float stopped = ScrollOffset;
        stage.Hand.Release();
        stage.Hand.Wait(0.5f);
        Assert.Equal(stopped, ScrollOffset, 0.01f);
        Assert.Equal(0, clicks);
        stage.Hand.Tap(new Vector2(200f, 200f));
        Assert.Equal(1, clicks);
    }

    /// <summary>On a slow machine a flick lasts only a frame or two.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(20)]
    public void Content_follows_the_finger_at_any_frame_rate(int frames)
    {
        // Without inertia nothing is added after the release, so the distance can be compared
        // exactly.
        view.HasInertia = false;
        stage.Hand.Drag(new Vector2(200f, 50f), new Vector2(200f, 350f), frames);
        // The content starts to move only after the finger has passed the threshold, and that
        // distance isn't made up for, however few frames the drag takes.
        Assert.Equal(300f - stage.Game.Pointer.DragThreshold, ScrollOffset, 0.01f);
    }

    [Fact]
    public void A_pause_before_the_release_prevents_a_fling()
    {
        stage.Hand.Press(new Vector2(200f, 50f));
        stage.Hand.Move(new Vector2(200f, 200f));
        stage.Hand.Move(new Vector2(200f, 300f));
        // The finger rests long enough for the speed of the earlier moves to fade, so the release
        // has nothing to continue.
        stage.Hand.Wait(0.4f);
        stage.Hand.Release();
        float offsetAtRelease = ScrollOffset;
        stage.Hand.Wait(1f);
        Assert.Equal(offsetAtRelease, ScrollOffset, 1f);
    }

    [Theory]
    [InlineData(ScrollLimit.Elastic)]
    [InlineData(ScrollLimit.Clamped)]
    [InlineData(ScrollLimit.Unlimited)]
    public void Content_pulled_beyond_its_end_follows_the_scroll_limit(ScrollLimit limit)
    {
        view.Limit = limit;
        view.HasInertia = false;
        stage.Hand.Press(new Vector2(200f, 350f));
        // The short first move starts the drag, and the long second one pulls the content far
        // below its top.
        stage.Hand.Move(new Vector2(200f, 330f));
        stage.Hand.Move(new Vector2(200f, 30f));
        float pulled = ScrollOffset;
        stage.Hand.Release();
        stage.Hand.Wait(0.02f);
        // A short press interrupts the spring on its way back. The content must still reach its
        // end afterwards and not stay where it was caught.
        stage.Hand.Press(new Vector2(200f, 30f));
        stage.Hand.Release();
        stage.Hand.Wait(1f);
        (float minOffset, float maxOffset, float finalOffset) = limit switch
        {
            ScrollLimit.Elastic => (-170f, -80f, 0f),
            ScrollLimit.Clamped => (0f, 0f, 0f),
            _ => (-310f, -310f, -310f),
        };
        // The finger travels 320 units down. Unlimited content follows by 310, as 10 go to the
        // drag threshold; elastic content resists and lags behind; clamped content doesn't move.
        Assert.InRange(pulled, minOffset - 0.01f, maxOffset + 0.01f);
        Assert.Equal(finalOffset, ScrollOffset, 0.01f);
    }

    [Fact]
    public void The_glide_is_the_same_at_every_frame_rate()
    {
        float[] distances = new float[3];
        // The 0.6 seconds below are 72, 18 or 6 of these frames. A slowdown applied per frame
        // instead of per second would give three different distances.
        float[] frames = [1f / 120f, 1f / 30f, 0.1f];
        for (int i = 0; i < frames.Length; i++)
        {
            view.VerticalPosition = 1f;
            view.Velocity = new Vector2(0f, 1500f);
            stage.Hand.FrameSeconds = frames[i];
            stage.Hand.Wait(0.6f);
            distances[i] = ScrollOffset;
        }
        // Without slowing down it would cover 1500 * 0.6 = 900 units. The end is 1600 away, so the
        // limit has no influence.
        Assert.InRange(distances[0], 400f, 600f);
        Assert.Equal(distances[0], distances[1], 1f);
        Assert.Equal(distances[0], distances[2], 1f);
    }

    [Fact]
    public void A_fling_beyond_the_end_springs_back()
    {
        // A negative velocity moves the content down, and it starts at its top, so it overshoots
        // at once.
        view.Velocity = new Vector2(0f, -4000f);
        float farthest = 0f;
        for (int i = 0; i < 60; i++)
        {
            stage.Hand.Wait(1f / 60f);
            farthest = Math.Min(farthest, ScrollOffset);
        }
        Assert.InRange(farthest, -120f, -20f);
        Assert.Equal(0f, ScrollOffset, 0.01f);
        // The velocity has to end at exactly zero, not just near it.
        Assert.Equal(Vector2.Zero, view.Velocity);
    }

    [Fact]
    public void The_wheel_scrolls_and_stops_at_the_end()
    {
        stage.Hand.Scroll(new Vector2(200f, 200f), new Vector2(0f, -2f));
        stage.Hand.Wait(0.5f);
        // Two notches make 320 units, so one makes 160. The five notches back would lead to 320 -
        // 800 = -480, but the wheel stops at 0 without overshooting.
        Assert.Equal(320f, ScrollOffset, 1f);
        stage.Hand.Scroll(new Vector2(200f, 200f), new Vector2(0f, 5f));
        stage.Hand.Wait(0.5f);
        Assert.Equal(0f, ScrollOffset, 0.01f);
    }

    [Fact]
    public void An_inner_horizontal_list_passes_vertical_drags_to_the_outer_list()
    {
        // At the top of the list the strip fills the lower half of the view, so both drags start
        // on it.
        SceneObject strip = stage.AddPad("Strip", new Rect(0f, 1600f, 400f, 200f), view.Content);
        ScrollView inner = strip.Add<ScrollView>();
        inner.IsHorizontal = true;
        inner.IsVertical = false;
        inner.Content = stage.AddElement("Wide", new Rect(0f, 0f, 1200f, 200f), strip.Transform).Element;
        stage.Hand.Drag(new Vector2(200f, 50f), new Vector2(205f, 150f));
        Assert.True(ScrollOffset > 50f);
        view.VerticalPosition = 1f;
        // The first drag may have left the outer list gliding, which would spoil the check that it
        // stays still.
        view.Velocity = Vector2.Zero;
        // Mostly sideways, so the inner list takes it. It can scroll 1200 - 400 = 800 units, and a
        // drag of nearly 200 moves it by more than a tenth.
        stage.Hand.Drag(new Vector2(300f, 50f), new Vector2(100f, 55f));
        Assert.Equal(0f, ScrollOffset, 0.01f);
        Assert.True(inner.HorizontalPosition > 0.1f);
    }

    [Fact]
    public void A_scroll_bar_shows_and_changes_the_scroll_position()
    {
        SceneObject track = stage.AddPad("Bar", new Rect(400f, 0f, 20f, 400f));
        ElementRect handle = stage.AddElement("Handle", default, track.Transform).Element!;
        ScrollBar bar = track.Add<ScrollBar>();
        bar.Handle = handle;
        view.VerticalBar = bar;
        view.VerticalPosition = 0.5f;
        stage.Game.Step(0.02f);
        // The bar's size is the visible share, 400 / 2000 = 0.2. At position 0.5 the handle starts
        // at 0.5 * (1 - 0.2) = 0.4 of the track and ends at 0.6.
        Assert.Equal(0.2f, bar.Size, 0.001f);
        Assert.Equal(0.4f, handle.AnchorMin.Y, 0.001f);
        Assert.Equal(0.6f, handle.AnchorMax.Y, 0.001f);
        // The handle covers 160 to 240 and can travel 320 units. Moved down by 160 from its middle
        // position, it reaches the lower end.
        stage.Hand.Drag(new Vector2(410f, 210f), new Vector2(410f, 50f));
        Assert.Equal(1600f, ScrollOffset, 0.1f);
        // A press on the track beside the handle brings the handle there, here to the upper end.
        stage.Hand.Tap(new Vector2(410f, 399f));
        Assert.Equal(0f, ScrollOffset, 0.1f);
        // Content of 300 units fits into the view, so the bar has nothing to scroll and its object
        // is switched off.
        view.Content!.SizeDelta = new Vector2(400f, 300f);
        stage.Game.Step(0.02f);
        Assert.False(track.IsActive);
    }
}
