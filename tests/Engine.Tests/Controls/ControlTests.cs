/*
 * Checks the states and clicks of ButtonControl and the pointer arithmetic of ScrollBar on a
 * Stage, which supplies the canvas and a simulated hand. Elements are placed by explicit
 * rectangles, so the expected values follow from pointer positions on areas 100 wide and high.
 */
using Engine.Tests.Pointer;

namespace Engine.Tests.Controls;

public sealed class ControlTests : IDisposable
{
    private readonly Stage stage = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public void A_button_follows_the_pointer_and_clicks_only_while_it_can_be_used()
    {
        ButtonControl button = stage.AddPad("Button", new Rect(0f, 0f, 100f, 100f)).Add<ButtonControl>();
        int clicks = 0;
        button.Clicked.Add(() => clicks++);
        List<ControlState> states = [];
        stage.Hand.Move(new Vector2(50f, 50f));
        states.Add(button.State);
        stage.Hand.Press(new Vector2(50f, 50f));
        states.Add(button.State);
        stage.Hand.Release();
        // The click leaves the button selected even after the pointer has gone; only the tap on an
        // empty place below returns it to normal.
        stage.Hand.Move(new Vector2(500f, 50f));
        states.Add(button.State);
        stage.Hand.Tap(new Vector2(500f, 50f));
        states.Add(button.State);
        button.IsInteractable = false;
        stage.Hand.Tap(new Vector2(50f, 50f));
        states.Add(button.State);
        button.IsInteractable = true;
        // A group that takes no input disables the button from above, although its own
        // IsInteractable is true again. Neither this tap nor the one before counts as a click, so
        // the total stays at 1.
        stage.Canvas.Owner.Add<ElementGroup>().TakesInput = false;
        stage.Hand.Tap(new Vector2(50f, 50f));
        states.Add(button.State);
        Assert.Equal(
            [ControlState.Hovered, ControlState.Pressed, ControlState.Selected, ControlState.Normal, ControlState.Disabled, ControlState.Disabled], states);
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void A_disabled_button_outlines_its_caption_in_another_colour_until_it_can_be_used_again()
    {
        SceneObject pad = stage.AddPad("Button", new Rect(0f, 0f, 100f, 100f));
        TextElement caption = stage.AddPad("Label", new Rect(0f, 0f, 100f, 100f)).Add<TextElement>();
        caption.OutlineColor = Color.Black;
        ButtonControl button = pad.Add<ButtonControl>();
        button.DisabledOutline = Color.White;
        button.Caption = caption.Owner.Element;
        button.IsInteractable = false;
        Assert.Equal(Color.White, caption.OutlineColor);
        // The caption was black before the button was disabled, so the button has to bring back
        // that color.
        button.IsInteractable = true;
        Assert.Equal(Color.Black, caption.OutlineColor);
    }

    [Theory]
    [InlineData(TrackDirection.LeftToRight, 25f, 50f, 0.25f)]
    [InlineData(TrackDirection.RightToLeft, 25f, 50f, 0.75f)]
    [InlineData(TrackDirection.BottomToTop, 50f, 80f, 0.8f)]
    [InlineData(TrackDirection.TopToBottom, 50f, 80f, 0.2f)]
    public void A_scroll_bar_jumps_to_the_pointer_and_follows_it(TrackDirection direction, float x, float y, float expected)
    {
        ScrollBar bar = AddBar(size: 0f);
        // A handle without length can reach both ends of the track, so the value is the pointer's
        // share of the 100: 25 gives 0.25, or 1 - 0.25 = 0.75 from right to left.
        bar.MinHandleLength = 0f;
        bar.Direction = direction;
        stage.Hand.Press(new Vector2(x, y));
        Assert.Equal(expected, bar.Value, 0.001f);
        Vector2 handlePosition = ScreenCoordinates.GetCenter(bar.Handle!);
        Assert.Equal(direction.IsHorizontal() ? x : y, direction.IsHorizontal() ? handlePosition.X : handlePosition.Y, 0.001f);
        stage.Hand.Move(new Vector2(50f, 50f));
        Assert.Equal(0.5f, bar.Value, 0.001f);
        stage.Hand.Release();
    }

    [Fact]
    public void A_handle_grabbed_beside_its_middle_does_not_jump()
    {
        ScrollBar bar = AddBar(size: 0.2f);
        bar.Direction = TrackDirection.LeftToRight;
        bar.Value = 0.5f;
        // A size of 0.2 makes the handle 20 long and leaves 80 to travel, so at 0.5 it covers 40
        // to 60. The press at 57 is 7 beside its middle and keeps that distance; moving 8 further
        // adds 8 / 80 = 0.1.
        stage.Hand.Press(new Vector2(57f, 10f));
        Assert.Equal(0.5f, bar.Value, 0.001f);
        stage.Hand.Move(new Vector2(65f, 10f));
        Assert.Equal(0.6f, bar.Value, 0.001f);
    }

    private ScrollBar AddBar(float size)
    {
        SceneObject track = stage.AddPad("Track", new Rect(0f, 0f, 100f, 100f));
        ScrollBar bar = track.Add<ScrollBar>();
        // The handle starts with an empty rectangle; its place on the track comes from the bar's
        // value, size and direction.
        bar.Handle = stage.AddElement("Handle", default, track.Transform).Element;
        bar.Size = size;
        return bar;
    }
}
