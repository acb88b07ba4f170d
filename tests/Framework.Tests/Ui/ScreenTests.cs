/*
 * Checks whole screens: which one is modal, whether it is visible, how it fits the display and
 * what the Escape key does. Screens come from UiStage, and the current modal screen is read from
 * the static UI._GlobalExclusiveUI, which has to stay correct even when the UIManager is replaced.
 * Helpers at the end add back buttons and tabs, press a key, or swap the manager as a change of
 * scene does.
 */
using Veltrix.Ui;

namespace Framework.Tests.Ui;

public sealed class ScreenTests
{
    /// <summary>Code that waits until no modal screen is open must not run in the moment in which a dialog closes.</summary>
    [Fact]
    public void Closing_a_dialog_makes_the_screen_below_modal_at_once()
    {
        using var stage = new UiStage();
        RecordingScreen below = stage.AddScreen<RecordingScreen>("Below");
        below.SetExclusive();
        UIGenericDB dialog = stage.AddScreen<UIGenericDB>("Dialog");
        dialog.SetExclusive();
        // No step follows, so the screen below has to become modal within this call and not in the
        // next frame.
        dialog.Destroy();
        Assert.Same(below, UI._GlobalExclusiveUI);
    }

    /// <summary>The loading gear exists for the whole run, while each scene has its own manager.</summary>
    [Fact]
    public void A_persistent_screen_stays_modal_in_the_next_scene()
    {
        using var stage = new UiStage();
        RecordingScreen persistentScreen = stage.AddScreen<RecordingScreen>("Kept");
        persistentScreen.SetExclusive();
        NextManager(stage);
        Assert.Same(persistentScreen, UI._GlobalExclusiveUI);
        // The kept screen became modal under the old manager, the dialog does so under the new
        // one. The order must hold across both: the dialog lies above, and closing it gives the
        // kept screen its place back.
        RecordingScreen dialog = stage.AddScreen<RecordingScreen>("Dialog");
        dialog.SetExclusive();
        Assert.True(dialog.pCanvas.SortingOrder > persistentScreen.pCanvas.SortingOrder);
        dialog.RemoveExclusive();
        Assert.Same(persistentScreen, UI._GlobalExclusiveUI);
        persistentScreen.RemoveExclusive();
        Assert.Null(UI._GlobalExclusiveUI);
        Assert.False(persistentScreen.pCanvas.OverridesSorting);

        persistentScreen.SetExclusive();
        Assert.Same(persistentScreen, UI._GlobalExclusiveUI);
        Assert.True(persistentScreen.pCanvas.OverridesSorting);
    }

    [Fact]
    public void A_screen_can_be_hidden_before_it_is_created()
    {
        using var stage = new UiStage();
        // The callback runs while the screen is inactive, so pVisible is set before the screen
        // starts, and starting must not switch it on again.
        RecordingScreen screen = stage.AddScreen<RecordingScreen>("Screen", s => s.pVisible = false);
        Assert.False(screen.pVisibleInHierarchy);
        Assert.False(screen.pCanvas.Enabled);
    }

    [Fact]
    public void A_toggle_can_be_added_to_its_group_during_a_change_event()
    {
        using var stage = new UiStage();
        RecordingScreen screen = stage.AddScreen<RecordingScreen>("Screen", s =>
        {
            AddTab(stage, "A", s);
            AddTab(stage, "B", s);
        });
        UIToggleButton[] tabs = [.. screen.pChildWidgets.Cast<UIToggleButton>()];
        tabs[0].pChecked = true;
        screen.pEventReceiver.OnCheckedChanged += (_, isChecked) =>
        {
            if (!isChecked)
            {
                // C joins the group while the check is still passing from A to B. A foreach over a
                // list that grows meanwhile would throw; the expected events show that B is still
                // checked and that C reports nothing.
                screen.AddWidget(AddTab(stage, "C", screen));
            }
        };
        tabs[1].pChecked = true;
        Assert.Equal(["A True", "A False", "B True"], screen.Events);
    }

    /// <summary>A deactivated object gets no release event and no exit event.</summary>
    [Fact]
    public void A_widget_deactivated_during_a_drag_can_be_clicked_again()
    {
        using var stage = new UiStage();
        UIWidget tile = null!;
        RecordingScreen screen = stage.AddScreen<RecordingScreen>("Screen", s =>
        {
            tile = stage.AddWidget<UIWidget>("Tile", new Rect(0f, 0f, 90f, 90f), s.Transform);
            tile.Owner.Add<UIWidgetDraggable>();
            stage.AddWidget<UIWidget>("Cell", new Rect(500f, 0f, 90f, 90f), s.Transform);
        });
        screen.pEventReceiver.OnDrop += (_, _) => tile.Owner.IsActive = false;
        stage.Hand.Drag(new Vector2(40f, 40f), new Vector2(540f, 40f), frames: 10);
        tile.Owner.IsActive = true;
        // If the tile kept its pressed or dragged state from the moment it was switched off, this
        // tap would not be reported as a click.
        stage.Hand.Tap(new Vector2(40f, 40f));
        Assert.Equal("click Tile", screen.Events[^1]);
    }

    [Fact]
    public void Elements_in_a_lower_corner_stay_at_the_edge_of_the_display()
    {
        using var stage = new UiStage();
        stage.Game.Screen.Resize(new Vector2(1000f, 1000f), new Rect(0f, 90f, 1000f, 800f));
        ElementRect corner = null!;
        ElementRect nested = null!;
        stage.AddScreen<RecordingScreen>("Screen", s =>
        {
            SceneObject area = UiStage.AddElement("SafeArea", default, s.Transform);
            corner = UiStage.AddElement("Corner", new Rect(10f, 10f, 80f, 80f), area.Transform).Element!;
            nested = UiStage.AddElement("Nested", new Rect(5f, 5f, 20f, 20f), corner).Element!;
            s.Owner.Add<UISafeArea>();
        });
        stage.Game.Step(0.1f);
        // The safe area begins at y = 90, so a corner that simply moved with it would lie at 100.
        // It stays at 10, and the nested element follows its parent without a correction of its
        // own: 10 + 5 = 15.
        Assert.Equal(10f, corner.WorldRect.Y, 0.01f);
        Assert.Equal(15f, nested.WorldRect.Y, 0.01f);
    }

    [Fact]
    public void Escape_ends_typing_or_else_clicks_the_top_back_button()
    {
        using var stage = new UiStage();
        RecordingScreen below = AddScreenWithBack(stage, "Below");
        RecordingScreen dialog = AddScreenWithBack(stage, "Dialog");
        dialog.SetExclusive();
        Press(stage, KeyCode.Escape);
        Press(stage, KeyCode.Escape);
        Assert.Equal(["click Back", "click Back"], dialog.Events);
        Assert.Empty(below.Events);

        dialog.RemoveExclusive();
        EngineObject.Destroy(dialog.Owner);
        SceneObject field = UiStage.AddElement("Field", new Rect(500f, 0f, 90f, 90f), below.Transform);
        field.Add<NonDrawableGraphic>();
        field.Add<InputField>();
        stage.Hand.Tap(new Vector2(540f, 40f));
        // This Escape is used up by the field, which stops typing. The next one finds no field in
        // use and clicks the back button.
        Press(stage, KeyCode.Escape);
        Assert.Empty(below.Events);
        Press(stage, KeyCode.Escape);
        Assert.Equal(["click Back"], below.Events);
    }

    private static RecordingScreen AddScreenWithBack(UiStage stage, string name) => stage.AddScreen<RecordingScreen>(
        name,
        s => s._BackButton = stage.AddWidget<UIButton>("Back", new Rect(0f, 0f, 90f, 90f), s.Transform));

    /// <summary>
    /// The key is given both as a typed stroke and as a held key, so code that reads either sees
    /// it. The second step shows it released, which makes the next call a new press.
    /// </summary>
    private static void Press(UiStage stage, KeyCode key)
    {
        stage.Hand.Type("", key);
        stage.Hand.HeldKeys.Add(key);
        stage.Game.Step(0f);
        stage.Hand.HeldKeys.Remove(key);
        stage.Game.Step(0f);
    }

    private static void NextManager(UiStage stage)
    {
        EngineObject.Destroy(UIManager.pInstance!.Owner);
        // The step lets the old manager's destruction take effect before the next manager is
        // created.
        stage.Game.Step(0f);
        new SceneObject("Managers").Add<UIManager>();
    }

    private static UIToggleButton AddTab(UiStage stage, string name, UI screen) =>
        stage.AddWidget<UIToggleButton>(name, new Rect(0f, 0f, 90f, 90f), screen.Transform, t =>
        {
            t._Grouped = true;
            t._GroupName = "Tabs";
        });
}
