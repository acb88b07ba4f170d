/*
 * Checks how menus create, reuse, select and scroll their items: UIMenu, which is filled with
 * AddWidget, and UiScrollMenu, which takes its records from pSource. A test builds a UiStage,
 * configures the menu while it is still inactive, and then drives it through the simulated hand or
 * the menu's own members. Results are read from the menu's widgets, the scroll position or the
 * events of a RecordingScreen. Templates measure 100 by 100, and the gestures are aimed at that
 * size, so changing a rectangle changes what the hand hits.
 */
using Veltrix.Ui;

namespace Framework.Tests.Ui;

public sealed class MenuTests
{
    /// <summary>
    /// Three items are cleared with room for two spares: "a" is destroyed, "b" and "c" are kept.
    /// They come back in the order "b", "c", so "b" was stored last, as happens when a menu is
    /// cleared from its end.
    /// </summary>
    [Fact]
    public void A_menu_keeps_spare_items_up_to_its_limit_and_uses_the_last_one_first()
    {
        using var stage = new UiStage();
        UIMenu menu = AddMenu(stage, new MinMax(0f, 2f));
        UIWidget[] items = [menu.AddWidget("a")!, menu.AddWidget("b")!, menu.AddWidget("c")!];
        menu.ClearChildren();
        stage.Game.Step(0.1f);
        Assert.Empty(menu.pChildWidgets);
        // A destroyed engine object compares equal to null although the array still refers to it.
        Assert.Equal([true, false, false], items.Select(item => item == null));
        Assert.Same(items[1], menu.AddWidget("again"));
        Assert.Equal("again", items[1].Name);
        Assert.True(items[1].pVisible);
        Assert.Same(items[2], menu.AddWidget("more"));
    }

    [Fact]
    public void Clicks_are_reported_before_selections_and_deselections()
    {
        using var stage = new UiStage();
        UIMenu menu = null!;
        RecordingScreen screen = stage.AddScreen<RecordingScreen>("Screen", s =>
        {
            menu = stage.AddScreen<UIMenu>("Menu", m => m._Template = MakeTemplate(stage), s.Transform);
        });
        UIWidget item = menu.AddWidget("item")!;
        item.pRectTransform.AnchoredPosition = Vector2.Zero;
        stage.Hand.Tap(new Vector2(40f, 40f));
        Assert.Equal(["click item", "selected item"], screen.Events);
        // The selection must not jump to this second item when the selected one goes. Two removals
        // give one "selected none", as nothing is selected any more after the first.
        UIWidget other = menu.AddWidget("other")!;
        menu.RemoveWidget(item);
        menu.RemoveWidget(other);
        Assert.Equal(["click item", "selected item", "selected none"], screen.Events);
    }

    /// <summary>Spare items are reused at once, so the clicked widget may already show something else.</summary>
    [Theory]
    [InlineData(0f)]
    [InlineData(5f)]
    public void A_click_that_refills_the_menu_selects_nothing(float spareCount)
    {
        // With 0 spares the clicked widget is destroyed and "new" gets another one; with 5 the
        // same object can come back under the name "new". Either way the selection that follows
        // the click must not fall on the new item.
        using var stage = new UiStage();
        UIMenu menu = null!;
        RecordingScreen screen = stage.AddScreen<RecordingScreen>("Screen", s =>
        {
            menu = stage.AddScreen<UIMenu>(
                "Menu",
                m =>
                {
                    m._Template = MakeTemplate(stage);
                    m._WidgetPoolCount = new MinMax(0f, spareCount);
                },
                s.Transform);
        });
        menu.AddWidget("old")!.pRectTransform.AnchoredPosition = Vector2.Zero;
        screen.pEventReceiver.OnClick += (_, _) =>
        {
            menu.ClearChildren();
            menu.AddWidget("new");
        };
        stage.Hand.Tap(new Vector2(40f, 40f));
        Assert.Equal(["click old", "selected none"], screen.Events);
        Assert.Null(menu.pSelectedWidget);
    }

    /// <summary>The item under the finger forwards its drag to the list, but not the end of the drag if the item has been removed by then.</summary>
    [Theory]
    [InlineData(0f)]
    [InlineData(5f)]
    public void A_list_refilled_during_a_drag_can_still_scroll(float spareCount)
    {
        using var stage = new UiStage();
        UIMenu menu = stage.AddScreen<UIMenu>("Menu", m =>
        {
            m._Template = MakeTemplate(stage);
            m._Template.Owner.Add<UIWidgetDraggable>();
            m._WidgetPoolCount = new MinMax(0f, spareCount);
            ElementRect view = UiStage.AddElement("View", new Rect(0f, 0f, 300f, 300f), m.Transform).Element!;
            // The items are 1000 high in a view of 300, so -700 aligns their top with the top of
            // the view (-700 + 1000 = 300). This is where the list comes to rest.
            m._ProxyTransform = UiStage.AddElement("Items", new Rect(0f, -700f, 300f, 1000f), view).Element;
            ScrollView scrollView = m.Owner.Add<ScrollView>();
            scrollView.Viewport = view;
            scrollView.Content = m._ProxyTransform;
        });
        // At 800 within the items the widget covers 100 to 200 of the view, so the press at 150
        // lands on it.
        menu.AddWidget("old")!.pRectTransform.AnchoredPosition = new Vector2(0f, 800f);
        stage.Game.Step(0.1f);
        stage.Hand.Press(new Vector2(50f, 150f));
        stage.Hand.Move(new Vector2(50f, 100f));
        stage.Hand.Move(new Vector2(50f, 20f));
        Assert.True(menu._ProxyTransform!.AnchoredPosition.Y < -700f);
        menu.ClearChildren();
        menu.AddWidget("new")!.pRectTransform.AnchoredPosition = new Vector2(0f, 800f);
        stage.Hand.Release();
        stage.Hand.Wait(1f);
        // A drag that had not ended would hold the list past its limit. It must spring back, and
        // the wheel must then move it by more than 100.
        Assert.Equal(-700f, menu._ProxyTransform.AnchoredPosition.Y, 0.5f);
        stage.Hand.Scroll(new Vector2(50f, 150f), new Vector2(0f, -1f));
        stage.Hand.Wait(1f);
        Assert.True(menu._ProxyTransform.AnchoredPosition.Y > -600f);
    }

    /// <summary>
    /// Adding the item to another screen takes it away from the menu. If the menu still counted it
    /// as a spare, its next AddWidget would rename a widget that the other screen shows.
    /// </summary>
    [Fact]
    public void An_item_moved_to_another_screen_is_not_reused_by_the_menu()
    {
        using var stage = new UiStage();
        UIMenu menu = AddMenu(stage, new MinMax(0f, 5f));
        RecordingScreen other = stage.AddScreen<RecordingScreen>("Other");
        UIWidget item = menu.AddWidget("item")!;
        other.AddWidget(item);
        Assert.Empty(menu.pChildWidgets);
        Assert.Equal([item], other.pChildWidgets);
        Assert.NotSame(item, menu.AddWidget("next"));
        Assert.Equal("item", item.Name);
    }

    /// <summary>Six rows of three widgets show forty records; halfway down, the first visible row is the fifth.</summary>
    [Fact]
    public void A_long_list_is_shown_with_few_widgets()
    {
        using var stage = new UiStage();
        UiScrollMenu menu = AddList(stage, columns: 3);
        int initializedCount = 0;
        menu.pInitializeEvent.Add(_ => initializedCount++);
        menu.pSource = [.. Enumerable.Range(0, 40).Cast<object>()];
        stage.Game.Step(0.1f);
        // The view of 500 holds five rows of 100, and a sixth is needed while the first is partly
        // scrolled out: 6 x 3 = 18 widgets.
        Assert.Equal(18, menu.pChildWidgets.Count);
        Assert.Equal(Enumerable.Range(0, 18).Cast<object?>(), menu.pChildWidgets.Select(w => w.pData));

        menu._VerticalScrollbar!.Value = 0.5f;
        // 40 records fill 14 rows, 1400 high, so half of the 900 that can be scrolled is 450, and
        // row 4 comes first. Row r is shown by widget row r % 6: rows 6 to 9 have taken over
        // widget rows 0 to 3, while 4 and 5 stay in place.
        Assert.Equal([6, 7, 8, 9, 4, 5], menu.pChildWidgets.Where((_, i) => i % 3 == 0).Select(w => (int)w.pData! / 3));
        initializedCount = 0;
        menu.pSource = menu.pSource;
        Assert.Equal(0, initializedCount);

        menu._VerticalScrollbar.Value = 1f;
        Assert.Equal(39, menu.pChildWidgets.Max(w => w.pData));
        // At the end row 9 comes first, and records 27 to 39 need 13 of the 18 widgets; the other
        // 5 are switched off.
        Assert.Equal(5, menu.pChildWidgets.Count(w => !w.Owner.IsActive));
    }

    [Fact]
    public void A_selection_stays_with_its_record()
    {
        using var stage = new UiStage();
        UiScrollMenu menu = AddList(stage, columns: 1);
        menu._SelectionHighlight = UiStage.AddElement("Chosen", new Rect(0f, 0f, 100f, 100f), menu.Transform).Add<ImageElement>();
        menu.pSource = [.. Enumerable.Range(0, 1000).Cast<object>()];
        stage.Game.Step(0.1f);
        // Record 2 is selected through its widget. In the middle of the list no widget shows that
        // record, so none is selected and the highlight is off; back at the top the selection
        // returns.
        menu.pSelectedWidget = menu.pChildWidgets[2];
        menu._VerticalScrollbar!.Value = 0.5f;
        Assert.Null(menu.pSelectedWidget);
        Assert.False(menu._SelectionHighlight.Enabled);
        menu._VerticalScrollbar.Value = 0f;
        Assert.Equal(2, menu.pSelectedWidget!.pData);
        Assert.Same(menu.pSelectedWidget.Transform, menu._SelectionHighlight.Transform.Parent);
        // The new array starts at 1, so record 2 is now at index 1. Its number is boxed anew, so
        // the menu has to find it by equality and not by reference.
        menu.pSource = [.. Enumerable.Range(1, 1000).Cast<object>()];
        Assert.Same(menu.pChildWidgets[1], menu.pSelectedWidget);
        menu.pSelectedWidget = null;
        menu.pSource = [.. Enumerable.Range(0, 1000).Cast<object>()];
        Assert.Null(menu.pSelectedWidget);
    }

    [Fact]
    public void New_records_stop_the_scrolling_of_the_old_ones()
    {
        using var stage = new UiStage();
        UiScrollMenu menu = AddList(stage, columns: 1);
        menu.pSource = [.. Enumerable.Range(0, 1000).Cast<object>()];
        stage.Game.Step(0.1f);
        stage.Hand.Drag(new Vector2(50f, 50f), new Vector2(50f, 450f), frames: 5);
        stage.Hand.Wait(0.1f);
        Assert.True(menu._VerticalScrollbar!.Value > 0f);
        // The list is still moving from the quick drag when its source is replaced. Movement
        // carried over from the long list must not displace the one record during the next second.
        menu.pSource = ["only one"];
        stage.Hand.Wait(1f);
        Assert.Equal(["only one"], menu.pChildWidgets.Where(w => w.Owner.IsActive).Select(w => w.pData));
    }

    /// <summary>
    /// Both runs drag for a quarter of a second, 5 frames at 20 per second and 15 at 60, so the
    /// hand is equally fast at the release. The distance covered after the release may differ by a
    /// fifth.
    /// </summary>
    [Fact]
    public void A_flung_list_moves_as_far_on_a_slow_computer()
    {
        Assert.InRange(Fling(20) / Fling(60), 0.8f, 1.2f);

        static float Fling(int framesPerSecond)
        {
            using var stage = new UiStage();
            UiScrollMenu menu = AddList(stage, columns: 1);
            menu.pSource = [.. Enumerable.Range(0, 1000).Cast<object>()];
            stage.Hand.FrameSeconds = 1f / framesPerSecond;
            stage.Hand.Wait(0.1f);
            stage.Hand.Drag(new Vector2(50f, 50f), new Vector2(50f, 450f), frames: framesPerSecond / 4);
            float released = menu._VerticalScrollbar!.Value;
            stage.Hand.Wait(3f);
            return menu._VerticalScrollbar.Value - released;
        }
    }

    /// <summary>A click on a row opens a dialog, and the list takes no input until the dialog is closed.</summary>
    [Fact]
    public void Disabling_a_list_ends_its_drag()
    {
        using var stage = new UiStage();
        UiScrollMenu menu = AddList(stage, columns: 1);
        menu.pSource = [.. Enumerable.Range(0, 1000).Cast<object>()];
        stage.Game.Step(0.1f);
        stage.Hand.Press(new Vector2(50f, 50f));
        // The release comes while the list is not interactive, so the change of state itself has
        // to end the drag. Otherwise the later move would scroll the list by 400.
        menu.pState = WidgetState.NOT_INTERACTIVE;
        stage.Hand.Release();
        menu.pState = WidgetState.INTERACTIVE;
        stage.Hand.Move(new Vector2(50f, 450f));
        Assert.Equal(0f, menu._VerticalScrollbar!.Value);
    }

    [Fact]
    public void A_click_of_a_trembling_hand_does_not_scroll_a_list()
    {
        using var stage = new UiStage();
        UiScrollMenu menu = AddList(stage, columns: 1);
        menu.pSource = [.. Enumerable.Range(0, 1000).Cast<object>()];
        stage.Game.Step(0.1f);
        float threshold = stage.Game.Pointer.DragThreshold;
        // From 50 to 49 + threshold the hand moves one unit less than the threshold, so no drag
        // may begin.
        stage.Hand.Drag(new Vector2(50f, 50f), new Vector2(50f, 49f + threshold), 3);
        stage.Hand.Wait(0.5f);
        Assert.Equal(0f, menu._VerticalScrollbar!.Value);
    }

    [Fact]
    public void A_list_with_spare_rows_keeps_its_records_when_initialized_again()
    {
        using var stage = new UiStage();
        UiScrollMenu menu = AddList(stage, columns: 1, spareCount: 20f);
        menu.pSource = ["one", "two"];
        // The menu is set up a second time while it already shows records. The comparison below
        // includes the order, so each record must appear once and "one" must stay first.
        menu.Initialize();
        menu.pSource = menu.pSource;
        Assert.Equal(["one", "two"], menu.pChildWidgets.Where(w => w.Owner.IsActive).Select(w => w.pData));
    }

    /// <summary>This also holds if the dialog opens while a row is pressed.</summary>
    [Fact]
    public void A_list_does_not_scroll_beneath_a_dialog()
    {
        using var stage = new UiStage();
        UiScrollMenu menu = AddList(stage, columns: 1);
        menu.pSource = [.. Enumerable.Range(0, 1000).Cast<object>()];
        stage.Game.Step(0.1f);
        stage.Hand.Press(new Vector2(50f, 50f));
        // The dialog opens between press and move, so a drag that is already possible has to be
        // stopped, not just new ones.
        RecordingScreen dialog = stage.AddScreen<RecordingScreen>("Dialog");
        dialog.SetExclusive();
        stage.Hand.Move(new Vector2(50f, 150f));
        stage.Hand.Release();
        stage.Hand.Scroll(new Vector2(50f, 50f), new Vector2(0f, -1f));
        stage.Hand.Drag(new Vector2(50f, 50f), new Vector2(50f, 450f));
        Assert.Equal(0f, menu._VerticalScrollbar!.Value);
        dialog.RemoveExclusive();
        stage.Hand.Scroll(new Vector2(50f, 50f), new Vector2(0f, -1f));
        Assert.True(menu._VerticalScrollbar.Value > 0f);
    }

    [Fact]
    public void Visible_items_are_loaded_once_even_if_added_later()
    {
        using var stage = new UiStage();
        LoadingMenu menu = stage.AddScreen<LoadingMenu>("Menu", m =>
        {
            m._Template = MakeTemplate(stage);
            m._UpdateOnlyOnVisible = true;
            m.Owner.Add<ScrollView>().Content = UiStage.AddElement("Items", new Rect(0f, 0f, 300f, 300f), m.Transform).Element;
            m._ProxyTransform = m.Get<ScrollView>()!.Content;
        });
        for (int i = 0; i < 10; i++)
        {
            menu.AddWidget($"{i}");
        }
        stage.Game.Step(0.1f);
        Assert.Equal(10, menu.LoadCount);
        menu.AddWidget("late");
        stage.Game.Step(0.1f);
        // 11 and not 21: the late item is loaded, and the ten before it are not loaded again.
        Assert.Equal(11, menu.LoadCount);
    }

    private static UIMenu AddMenu(UiStage stage, MinMax pool) => stage.AddScreen<UIMenu>("Menu", m =>
    {
        m._Template = MakeTemplate(stage);
        m._WidgetPoolCount = pool;
    });

    /// <summary>
    /// The view's height and the template's 100 determine how many widgets the tests expect. The
    /// bar stands at x = 900, away from the gestures at x = 50.
    /// </summary>
    private static UiScrollMenu AddList(UiStage stage, int columns, float spareCount = 0f) => stage.AddScreen<UiScrollMenu>("List", m =>
    {
        m._Template = MakeTemplate(stage);
        m._NoofColumns = columns;
        m._WidgetPoolCount = new MinMax(0f, spareCount);
        m._ViewPortRectTransform = UiStage.AddElement("View", new Rect(0f, 0f, 300f, 500f), m.Transform).Element;
        m._VerticalScrollbar = UiStage.AddElement("Bar", new Rect(900f, 0f, 20f, 500f), m.Transform).Add<ScrollBar>();
    });

    /// <summary>
    /// The template lies outside the screens and is switched off, so it is neither shown nor hit. A
    /// new one is made for each call, so a test may add components to its own.
    /// </summary>
    private static UIWidget MakeTemplate(UiStage stage)
    {
        UIWidget template = stage.AddWidget<UIWidget>("Template", new Rect(0f, 0f, 100f, 100f), new SceneObject("Store").Transform);
        template.Owner.IsActive = false;
        return template;
    }

    private sealed class LoadingMenu : UIMenu
    {
        public int LoadCount { get; private set; }

        public override void LoadWidget(UIWidget widget) => LoadCount++;
    }
}
