/*
 * Checks toggles, edit boxes, buttons, dragging, effects, progress bars and the stack of modal
 * screens. A test usually builds its widgets in the configure callback, before the screen is
 * activated, then moves the simulated hand and lets frames pass so that input and effects take
 * hold. RecordingScreen.Events keeps the reports in order of arrival, so the order of events is
 * tested as well as their number. The gestures are aimed at the rectangles given at creation.
 */
using Veltrix.Ui;

namespace Framework.Tests.Ui;

public sealed class WidgetTests
{
    [Fact]
    public void A_group_has_one_checked_toggle_and_reports_the_old_one_first()
    {
        using var stage = new UiStage();
        RecordingScreen screen = stage.AddScreen<RecordingScreen>("Screen", s =>
        {
            foreach ((string name, int index) in new[] { ("A", 0), ("B", 1), ("C", 2) })
            {
                stage.AddWidget<UIToggleButton>(name, new Rect(index * 100f, 0f, 90f, 90f), s.Transform, t =>
                {
                    t._Grouped = true;
                    t._GroupName = "Tabs";
                    t._Checked = name == "A";
                });
            }
        });
        screen.Events.Clear();
        stage.Hand.Tap(new Vector2(140f, 40f));
        Assert.Equal(["A False", "B True", "click B"], screen.Events);
        // B is already checked, so a second tap must neither uncheck it nor report a change: one
        // click follows the three events of the first tap, four in all.
        stage.Hand.Tap(new Vector2(140f, 40f));
        Assert.Equal("click B", screen.Events[^1]);
        Assert.Equal(4, screen.Events.Count);
        Assert.Equal("B", screen.GetCheckedToggleButtonInGroup("Tabs")!.Name);
    }

    [Fact]
    public void A_toggle_shows_whether_it_is_checked_before_its_first_frame()
    {
        using var stage = new UiStage();
        UIToggleButton template = null!;
        var area = new Rect(0f, 0f, 90f, 90f);
        stage.AddScreen<RecordingScreen>("Screen", s => template = stage.AddWidget<UIToggleButton>("Toggle", area, s.Transform, t =>
            t._Checkmark = UiStage.AddElement("Checkmark", area, t.Transform).Add<ImageElement>()));
        // The template's mark is switched on although the toggle is unchecked. No step follows
        // Duplicate, so the copy has to correct its mark while it is being created.
        template._Checkmark!.Owner.IsActive = true;
        var copy = (UIToggleButton)template.Duplicate(autoAdd: true);
        Assert.False(copy._Checkmark!.Owner.IsActive);

        // This sets the field and not the property, so the copy has to take its state from the
        // field when it starts.
        template._Checked = true;
        copy = (UIToggleButton)template.Duplicate(autoAdd: true);
        Assert.True(copy._Checkmark!.Owner.IsActive);
        copy.pChecked = false;
        stage.Game.Step(0.02f);
        Assert.Equal((false, false), (copy.pChecked, copy._Checkmark.Owner.IsActive));
    }

    [Fact]
    public void A_pattern_checks_the_whole_text_after_the_input()
    {
        using var stage = new UiStage();
        UIEditBox box = null!;
        stage.AddScreen<RecordingScreen>("Screen", s => box = stage.AddWidget<UIEditBox>("Box", new Rect(0f, 0f, 300f, 90f), s.Transform, b =>
        {
            b.Owner.Add<InputField>().Display = UiStage.AddElement("Text", new Rect(0f, 0f, 300f, 90f), b.Transform).Add<TextElement>();
            // The pattern is tried on the text as it would be after each character. The minus in
            // "12-" is refused, while after Home the same minus gives "-12" and is accepted. A
            // check of single characters could not tell the two apart.
            b._RegularExpression = "^-?[0-9]*$";
        }));
        stage.Hand.Tap(new Vector2(40f, 40f));
        stage.Hand.Type("12-");
        stage.Hand.Wait(0.1f);
        stage.Hand.Type("", KeyCode.Home);
        stage.Hand.Wait(0.1f);
        stage.Hand.Type("-");
        stage.Hand.Wait(0.1f);
        Assert.Equal("-12", box.pText);
    }

    [Fact]
    public void The_tab_key_goes_from_field_to_field()
    {
        using var stage = new UiStage();
        List<UIEditBox> boxes = [];
        stage.AddScreen<RecordingScreen>("Screen", s =>
        {
            foreach (string name in (string[])["Name", "Email", "Password"])
            {
                // boxes.Count is read before the new box is added, so the boxes lie at 0, 100 and
                // 200, measured from below. The Tab key must still go from Name to Email to
                // Password, and then back to Name, which ends up with "ad".
                boxes.Add(stage.AddWidget<UIEditBox>(name, new Rect(0f, boxes.Count * 100f, 300f, 90f), s.Transform, b =>
                    b.Owner.Add<InputField>().Display = UiStage.AddElement("Text", new Rect(0f, 0f, 300f, 90f), b.Transform).Add<TextElement>()));
            }
        });
        stage.Hand.Tap(new Vector2(40f, 40f));
        foreach (string text in (string[])["a", "b", "c", "d"])
        {
            // What is typed in the frame after the Tab key already belongs to the next field.
            stage.Hand.Type(text);
            stage.Hand.Wait(stage.Hand.FrameSeconds);
            stage.Hand.Type("", KeyCode.Tab);
            stage.Hand.Wait(stage.Hand.FrameSeconds);
        }
        Assert.Equal(["ad", "b", "c"], boxes.Select(static box => box.pText));
    }

    [Fact]
    public void Enter_moves_to_the_next_field_and_finally_clicks_the_button()
    {
        using var stage = new UiStage();
        List<UIEditBox> boxes = [];
        UIButton button = null!;
        RecordingScreen screen = stage.AddScreen<RecordingScreen>("Screen", s =>
        {
            button = stage.AddWidget<UIButton>("Send", new Rect(0f, 300f, 90f, 90f), s.Transform);
            foreach (string name in (string[])["Name", "Password"])
            {
                boxes.Add(stage.AddWidget<UIEditBox>(name, new Rect(0f, boxes.Count * 100f, 300f, 90f), s.Transform, b =>
                    b.Owner.Add<InputField>().Display = UiStage.AddElement("Text", new Rect(0f, 0f, 300f, 90f), b.Transform).Add<TextElement>()));
            }
            // Name has no button, so Enter there goes on to the next box; in Password it clicks
            // the button.
            boxes[1]._EnterButton = button;
        });
        // While the button is disabled, Enter in Password neither clicks it nor leaves the box, so
        // "c" is added after "b".
        button.pState = WidgetState.DISABLED;
        stage.Hand.Tap(new Vector2(40f, 40f));
        foreach (string text in (string[])["a", "b", "c"])
        {
            stage.Hand.Type(text, KeyCode.Enter);
            stage.Hand.Wait(0.1f);
        }
        Assert.Equal(["a", "bc"], boxes.Select(static box => box.pText));
        Assert.DoesNotContain("click Send", screen.Events);
        button.pState = WidgetState.INTERACTIVE;
        stage.Hand.Type("d", KeyCode.Enter);
        stage.Hand.Wait(0.1f);
        Assert.Equal("bcd", boxes[1].pText);
        Assert.Single(screen.Events, static receivedEvent => receivedEvent == "click Send");
        Assert.False(UIManager.IsTyping());

        // While the key is held its stroke repeats, but the focus goes no further than the next field.
        boxes[0].Activate();
        // Three strokes arrive without the key being let go. The first moves the focus from Name
        // to Password; the others must not click Send, so the count stays at the one earlier
        // click.
        stage.Hand.HeldKeys.Add(KeyCode.Enter);
        for (int i = 0; i < 3; i++)
        {
            stage.Hand.Type("", KeyCode.Enter);
            stage.Hand.Wait(0.1f);
        }
        Assert.Single(screen.Events, static receivedEvent => receivedEvent == "click Send");
        Assert.True(boxes[1].Get<InputField>()!.IsFocused);
    }

    [Fact]
    public void A_widget_that_is_disabled_or_hidden_takes_no_clicks()
    {
        using var stage = new UiStage();
        UIWidget button = null!;
        RecordingScreen screen = stage.AddScreen<RecordingScreen>(
            "Screen", s => button = stage.AddWidget<UIButton>("Button", new Rect(0f, 0f, 90f, 90f), s.Transform));
        button.pState = WidgetState.DISABLED;
        stage.Hand.Tap(new Vector2(40f, 40f));
        button.pState = WidgetState.INTERACTIVE;
        screen.pVisible = false;
        stage.Hand.Tap(new Vector2(40f, 40f));
        Assert.Empty(screen.Events);
        screen.pVisible = true;
        // This tap hits the same spot and is reported, so the earlier silence came from the state
        // and the visibility, not from a missed button.
        stage.Hand.Tap(new Vector2(40f, 40f));
        Assert.Equal(["click Button"], screen.Events);
    }

    /// <summary>An arrow that was disabled when the mouse moved onto it works once it is enabled.</summary>
    [Fact]
    public void A_widget_that_is_enabled_under_the_pointer_can_be_held()
    {
        using var stage = new UiStage();
        UIWidget button = null!;
        int repeatCount = 0;
        RecordingScreen screen = stage.AddScreen<RecordingScreen>(
            "Screen", s => button = stage.AddWidget<UIButton>("Button", new Rect(0f, 0f, 90f, 90f), s.Transform));
        screen.pEventReceiver.OnPressRepeated += _ => repeatCount++;
        button.pState = WidgetState.DISABLED;
        // The pointer first goes elsewhere so that it enters the button while this is disabled. It
        // does not leave again before the hold, so the button cannot depend on another entry to
        // notice the pointer.
        stage.Hand.Move(new Vector2(500f, 500f));
        stage.Hand.Move(new Vector2(40f, 40f));
        button.pState = WidgetState.INTERACTIVE;
        stage.Hand.Hold(new Vector2(40f, 40f), 0.5f);
        Assert.True(repeatCount > 5);
    }

    [Fact]
    public void A_widget_that_fades_under_the_pointer_gets_its_own_colour_back()
    {
        using var stage = new UiStage();
        UIWidget button = null!;
        stage.AddScreen<RecordingScreen>("Screen", s => button = stage.AddWidget<UIButton>("Button", new Rect(0f, 0f, 90f, 90f), s.Transform, b =>
        {
            b._Background = UiStage.AddElement("Face", new Rect(0f, 0f, 90f, 90f), b.Transform).Add<ImageElement>();
            b._HoverEffects = new UIEffects
            {
                _ColorEffect = { _UseEffect = true, _ApplyTo = [new ColorEffectData { _Widget = b._Background, _Color = Color.Black }] },
            };
        }));
        stage.Hand.Move(new Vector2(500f, 500f));
        stage.Hand.Move(new Vector2(40f, 40f));
        stage.Hand.Wait(0.5f);
        Assert.Equal(Color.Black, button.pColor);
        // The alpha changes while the hover effect shows black. Leaving must bring back the
        // widget's own white but keep the new alpha; restoring the whole colour from before the
        // hover would undo the fade.
        button.pAlpha = 0.5f;
        stage.Hand.Move(new Vector2(500f, 500f));
        stage.Hand.Wait(0.5f);
        Assert.Equal(Color.White.WithAlpha(0.5f), button.pColor);
    }

    /// <summary>The press only tints the widget, and comes while it still grows; the pointer leaves before it has shrunk.</summary>
    [Fact]
    public void A_widget_that_grew_under_the_pointer_gets_its_own_size_back()
    {
        using var stage = new UiStage();
        ImageElement face = null!;
        stage.AddScreen<RecordingScreen>("Screen", s => stage.AddWidget<UIWidget>("Button", new Rect(0f, 0f, 90f, 90f), s.Transform, b =>
        {
            face = UiStage.AddElement("Face", new Rect(0f, 0f, 90f, 90f), b.Transform).Add<ImageElement>();
            b._HoverEffects = new UIEffects { _ScaleEffect = new ScaleEffect { _UseEffect = true, _ApplyTo = [new ScaleEffectData { _Widget = face }] } };
            b._PressEffects = new UIEffects { _ColorEffect = new ColorEffect { _UseEffect = true, _ApplyTo = [new ColorEffectData { _Widget = face }] } };
        }));
        Vector3 originalPosition = face.Transform.LocalPosition;
        stage.Hand.Move(new Vector2(40f, 40f));
        stage.Hand.Wait(0.3f);
        Assert.Equal(1.5f, face.Transform.LocalScale.X, 0.001f);
        stage.Hand.Press(new Vector2(40f, 40f));
        stage.Hand.Release();
        // Release and exit follow each other without a wait, so the press effect and the hover
        // effect end almost together. What returns must be the size from before the hover, not the
        // 1.5 in force at the press.
        stage.Hand.Move(new Vector2(500f, 500f));
        stage.Hand.Wait(0.3f);
        Assert.Equal((Vector3.One, Color.White, originalPosition), (face.Transform.LocalScale, face.Color, face.Transform.LocalPosition));

        // Changes that other code has made in the meantime are kept.
        face.Transform.LocalScale = new Vector3(2f);
        // The pointer is far away, so this press also brings it onto the widget, and the hover
        // effect starts from a scale of 2.
        stage.Hand.Press(new Vector2(40f, 40f));
        stage.Hand.Wait(0.3f);
        stage.Hand.Release();
        Assert.True(face.Transform.LocalPosition == originalPosition);
    }

    [Fact]
    public void A_dragged_widget_reports_the_drag_and_is_not_clicked()
    {
        using var stage = new UiStage();
        RecordingScreen screen = stage.AddScreen<RecordingScreen>("Screen", s =>
        {
            stage.AddWidget<UIWidget>("Tile", new Rect(0f, 0f, 300f, 90f), s.Transform).Owner.Add<UIWidgetDraggable>();
            stage.AddWidget<UIWidget>("Cell", new Rect(500f, 0f, 90f, 90f), s.Transform);
        });
        // The tile is 300 wide and the drag ends at 240, still on it. Press and release on one
        // widget would otherwise make a click, so the drag has to suppress it.
        stage.Hand.Drag(new Vector2(40f, 40f), new Vector2(240f, 40f), frames: 10);
        Assert.Contains("drag Tile", screen.Events);
        Assert.DoesNotContain("click Tile", screen.Events);
        screen.Events.Clear();
        stage.Hand.Drag(new Vector2(40f, 40f), new Vector2(540f, 40f), frames: 10);
        // A drop is reported once, under the name of the widget that receives it and not of the
        // one dragged.
        Assert.Single(screen.Events, "drop Cell");
    }

    /// <summary>
    /// Progress is limited to 0 to 1, so 1.7 gives a scale of 1 and -0.2 a scale of 0. Scaling
    /// affects the axis of the direction, and the pivot lies on the edge where the bar starts: from
    /// top to bottom, 0.25 shrinks the height of 20 to 5 beneath the fixed upper edge.
    /// </summary>
    [Theory]
    [InlineData(FillDirection.LeftToRight, 1.7f, 1f, 1f, 0f, 0.5f)]
    [InlineData(FillDirection.RightToLeft, -0.2f, 0f, 1f, 1f, 0.5f)]
    [InlineData(FillDirection.BottomToTop, 0.25f, 1f, 0.25f, 0.5f, 0f)]
    [InlineData(FillDirection.TopToBottom, 0.25f, 1f, 0.25f, 0.5f, 1f)]
    public void A_bar_grows_from_its_edge(FillDirection direction, float progress, float scaleX, float scaleY, float pivotX, float pivotY)
    {
        using var stage = new UiStage();
        UIProgressBar bar = null!;
        stage.AddScreen<RecordingScreen>("Screen", s => bar = stage.AddWidget<UIProgressBar>("Bar", new Rect(0f, 0f, 200f, 40f), s.Transform, b =>
        {
            b._FillDirection = direction;
            SceneObject fill = UiStage.AddElement("Fill", new Rect(10f, 10f, 180f, 20f), b.Transform);
            fill.Element!.Pivot = new Vector2(0.5f);
            // With the pivot in the middle, (100, 20) keeps the rectangle unchanged: 100 - 90 = 10
            // and 20 - 10 = 10. When the bar moves the pivot to an edge it has to adjust this
            // position too, or the fill would jump.
            fill.Element.AnchoredPosition = new Vector2(100f, 20f);
            b._FillImage = fill.Add<ImageElement>();
        }));
        var rect = (ElementRect)bar._FillImage!.Transform;
        Assert.Equal(new Rect(10f, 10f, 180f, 20f), rect.WorldRect);
        bar.pProgress = progress;
        Assert.Equal(new Vector3(scaleX, scaleY, 1f), rect.LocalScale);
        Assert.Equal(new Vector2(pivotX, pivotY), rect.Pivot);
        Assert.Equal(Math.Clamp(progress, 0f, 1f), bar.pProgress);
    }

    [Fact]
    public void Modal_screens_stack_and_destroyed_ones_are_removed()
    {
        using var stage = new UiStage();
        RecordingScreen first = stage.AddScreen<RecordingScreen>("First");
        RecordingScreen second = stage.AddScreen<RecordingScreen>("Second");
        first.SetExclusive();
        second.SetExclusive();
        Assert.Equal(first.pCanvas.SortingOrder + 1, second.pCanvas.SortingOrder);
        Assert.Same(second, UI._GlobalExclusiveUI);
        // The screen is destroyed without RemoveExclusive, so it has to leave the stack by itself.
        EngineObject.Destroy(second.Owner);
        stage.Game.Step(0.1f);
        Assert.Same(first, UI._GlobalExclusiveUI);
        stage.AddScreen<RecordingScreen>("Third").SetExclusive();
        // First lies beneath Third, and taking it out from below must leave the top of the stack
        // as it is.
        first.RemoveExclusive();
        Assert.Equal("Third", UI._GlobalExclusiveUI!.Name);
    }
}
