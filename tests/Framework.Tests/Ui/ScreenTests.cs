using Veltrix.Ui;

namespace Framework.Tests.Ui;

public sealed class ScreenTests
{
    /// <summary>Whatever waits until no modal screen stands must not take the moment in which a dialog closes for one.</summary>
    [Fact]
    public void A_dialog_that_closes_gives_way_to_the_screen_below_at_once()
    {
        using var stage = new UiStage();
        WatchingScreen below = stage.AddScreen<WatchingScreen>("Below");
        below.SetExclusive();
        UIGenericDB dialog = stage.AddScreen<UIGenericDB>("Dialog");
        dialog.SetExclusive();
        dialog.Destroy();
        Assert.Same(below, UI._GlobalExclusiveUI);
    }

    /// <summary>The loading gear stays for the whole run, while each scene brings its own manager.</summary>
    [Fact]
    public void A_kept_screen_is_modal_in_the_next_scene_too_and_leaves_there()
    {
        using var stage = new UiStage();
        WatchingScreen kept = stage.AddScreen<WatchingScreen>("Kept");
        kept.SetExclusive();
        NextManager(stage);
        Assert.Same(kept, UI._GlobalExclusiveUI);
        WatchingScreen dialog = stage.AddScreen<WatchingScreen>("Dialog");
        dialog.SetExclusive();
        Assert.True(dialog.pCanvas.SortingOrder > kept.pCanvas.SortingOrder);
        dialog.RemoveExclusive();
        Assert.Same(kept, UI._GlobalExclusiveUI);
        kept.RemoveExclusive();
        Assert.Null(UI._GlobalExclusiveUI);
        Assert.False(kept.pCanvas.OverridesSorting);

        kept.SetExclusive();
        Assert.Same(kept, UI._GlobalExclusiveUI);
        Assert.True(kept.pCanvas.OverridesSorting);
    }

    [Fact]
    public void A_screen_can_be_hidden_before_it_is_created()
    {
        using var stage = new UiStage();
        WatchingScreen screen = stage.AddScreen<WatchingScreen>("Screen", s => s.pVisible = false);
        Assert.False(screen.pVisibleInHierarchy);
        Assert.False(screen.pCanvas.Enabled);
    }

    [Fact]
    public void A_group_can_grow_while_it_tells_of_a_change()
    {
        using var stage = new UiStage();
        WatchingScreen screen = stage.AddScreen<WatchingScreen>("Screen", s =>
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
                screen.AddWidget(AddTab(stage, "C", screen));
            }
        };
        tabs[1].pChecked = true;
        Assert.Equal(["A True", "A False", "B True"], screen.Heard);
    }

    /// <summary>A switched-off object hears of no release and no exit.</summary>
    [Fact]
    public void A_widget_that_was_put_away_in_the_hand_can_be_used_again()
    {
        using var stage = new UiStage();
        UIWidget tile = null!;
        WatchingScreen screen = stage.AddScreen<WatchingScreen>("Screen", s =>
        {
            tile = stage.AddWidget<UIWidget>("Tile", new Rect(0f, 0f, 90f, 90f), s.Transform);
            tile.Owner.Add<UIWidgetDraggable>();
            stage.AddWidget<UIWidget>("Cell", new Rect(500f, 0f, 90f, 90f), s.Transform);
        });
        screen.pEventReceiver.OnDrop += (_, _) => tile.Owner.IsActive = false;
        stage.Hand.Drag(new Vector2(40f, 40f), new Vector2(540f, 40f), frames: 10);
        tile.Owner.IsActive = true;
        stage.Hand.Tap(new Vector2(40f, 40f));
        Assert.Equal("click Tile", screen.Heard[^1]);
    }

    [Fact]
    public void What_hangs_in_a_lower_corner_stays_at_the_edge_of_the_display()
    {
        using var stage = new UiStage();
        stage.Game.Screen.Resize(new Vector2(1000f, 1000f), new Rect(0f, 90f, 1000f, 800f));
        ElementRect corner = null!;
        stage.AddScreen<WatchingScreen>("Screen", s =>
        {
            SceneObject area = UiStage.AddElement("SafeArea", default, s.Transform);
            corner = UiStage.AddElement("Corner", new Rect(10f, 10f, 80f, 80f), area.Transform).Element!;
            s.Owner.Add<UISafeArea>();
        });
        stage.Game.Step(0.1f);
        Assert.Equal(10f, corner.WorldRect.Y, 0.01f);
    }

    [Fact]
    public void Escape_clicks_the_back_button_on_top_and_first_ends_the_typing()
    {
        using var stage = new UiStage();
        WatchingScreen below = AddScreenWithBack(stage, "Below");
        WatchingScreen dialog = AddScreenWithBack(stage, "Dialog");
        dialog.SetExclusive();
        Press(stage, KeyCode.Escape);
        Press(stage, KeyCode.Escape);
        Assert.Equal(["click Back", "click Back"], dialog.Heard);
        Assert.Empty(below.Heard);

        dialog.RemoveExclusive();
        EngineObject.Destroy(dialog.Owner);
        SceneObject field = UiStage.AddElement("Field", new Rect(500f, 0f, 90f, 90f), below.Transform);
        field.Add<NonDrawableGraphic>();
        field.Add<InputField>();
        stage.Hand.Tap(new Vector2(540f, 40f));
        Press(stage, KeyCode.Escape);
        Assert.Empty(below.Heard);
        Press(stage, KeyCode.Escape);
        Assert.Equal(["click Back"], below.Heard);
    }

    private static WatchingScreen AddScreenWithBack(UiStage stage, string name) => stage.AddScreen<WatchingScreen>(
        name,
        s => s._BackButton = stage.AddWidget<UIButton>("Back", new Rect(0f, 0f, 90f, 90f), s.Transform));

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
