using Engine.Tests.Pointer;

namespace Engine.Tests.Controls;

public sealed class ControlTests : IDisposable
{
    private readonly Stage stage = new();

    public void Dispose() => stage.Dispose();

    [Fact]
    public void AButtonFollowsThePointerAndClicksOnlyWhileItCanBeUsed()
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
        stage.Hand.Move(new Vector2(500f, 50f));
        states.Add(button.State);
        stage.Hand.Tap(new Vector2(500f, 50f));
        states.Add(button.State);
        button.IsInteractable = false;
        stage.Hand.Tap(new Vector2(50f, 50f));
        states.Add(button.State);
        button.IsInteractable = true;
        stage.Canvas.Owner.Add<GroupAlpha>().TakesInput = false;
        stage.Hand.Tap(new Vector2(50f, 50f));
        states.Add(button.State);
        Assert.Equal([ControlState.Hovered, ControlState.Pressed, ControlState.Selected, ControlState.Normal, ControlState.Disabled, ControlState.Disabled], states);
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void OneToggleOfAGroupIsOn()
    {
        ToggleGroup group = stage.AddElement("Tabs", default).Add<ToggleGroup>();
        List<string> told = [];
        ToggleControl[] tabs = new ToggleControl[3];
        for (int i = 0; i < 3; i++)
        {
            ToggleControl tab = tabs[i] = stage.AddPad($"Tab{i}", new Rect(i * 100f, 0f, 100f, 100f)).Add<ToggleControl>();
            tab.IsOn = i == 0;
            tab.Group = group;
            tab.Changed.Add(on => told.Add($"{tab.Name} {on}"));
        }
        stage.Hand.Tap(new Vector2(150f, 50f));
        stage.Hand.Tap(new Vector2(150f, 50f));
        Assert.Equal(["Tab0 False", "Tab1 True"], told);
        Assert.True(group.Chosen == tabs[1]);
        group.AllowsNone = true;
        stage.Hand.Tap(new Vector2(150f, 50f));
        Assert.True(group.Chosen == null);
    }

    [Theory]
    [InlineData(TrackDirection.LeftToRight, 25f, 50f, 2f)]
    [InlineData(TrackDirection.RightToLeft, 25f, 50f, 8f)]
    [InlineData(TrackDirection.BottomToTop, 50f, 80f, 8f)]
    [InlineData(TrackDirection.TopToBottom, 50f, 80f, 2f)]
    public void ASliderGoesWhereItIsPressedAndFollowsAtOnce(TrackDirection direction, float x, float y, float expected)
    {
        SceneObject track = stage.AddPad("Track", new Rect(0f, 0f, 100f, 100f));
        SliderControl slider = track.Add<SliderControl>();
        slider.Handle = stage.AddElement("Handle", default, track.Transform).Element;
        slider.Direction = direction;
        slider.Maximum = 10f;
        slider.HasWholeSteps = true;
        slider.Value = 5f;
        stage.Hand.Press(new Vector2(x, y));
        Assert.Equal(expected, slider.Value);
        stage.Hand.Move(new Vector2(50f, 50f));
        Assert.Equal(5f, slider.Value);
        stage.Hand.Release();
    }

    [Fact]
    public void AHandleTakenOffItsMiddleDoesNotJump()
    {
        SceneObject track = stage.AddPad("Track", new Rect(0f, 0f, 100f, 20f));
        SliderControl slider = track.Add<SliderControl>();
        ElementRect handle = stage.AddElement("Handle", new Rect(0f, 0f, 20f, 20f), track.Transform).Element!;
        handle.Pivot = new Vector2(0.5f, 0f);
        slider.Handle = handle;
        slider.Value = 0.5f;
        stage.Hand.Press(new Vector2(57f, 10f));
        Assert.Equal(0.5f, slider.Value, 0.001f);
        stage.Hand.Move(new Vector2(67f, 10f));
        Assert.Equal(0.6f, slider.Value, 0.001f);
    }
}
