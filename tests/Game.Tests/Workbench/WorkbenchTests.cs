/*
 * Drives the workbench screen as a player would: each test opens a WorkbenchStage, on the contents
 * or directly on a named page, taps, drags or types through stage.Hand and stage.Tap, lets time
 * pass with Hand.Wait, and then reads the widgets or a named text. The steps of a test build on
 * one another, so a tap moved or left out changes what the later checks see. Some checks read
 * static state, such as the exclusive dialog, the sound channels and the cursor, which lives
 * outside the stage. Several tests therefore also check that closing a page with Back restores
 * what the page had changed.
 */
using Brindlemoor.Items;
using Brindlemoor.SceneParts;
using Brindlemoor.Workbench;
using Veltrix.Sounds;
using Veltrix.Ui;

namespace Game.Tests.Workbench;

/// <summary>Tests the pages of the workbench with a simulated pointer; each test ends with a check of the log.</summary>
public sealed class WorkbenchTests
{
    [Fact]
    public void Every_page_opens_from_the_contents_and_closes_again()
    {
        // Without a page name the stage stays on the contents, where the buttons carry the names
        // of the entries in _Pages.
        using var stage = new WorkbenchStage();
        foreach (WorkbenchEntry page in stage.Screen._Pages)
        {
            stage.Tap(page._Name);
            // The page gets half a second to open. There is no such wait after Back, so pPage must
            // be cleared by the time that tap returns.
            stage.Hand.Wait(0.5f);
            Assert.True(stage.Screen.pPage != null, page._Name);
            Assert.Equal(page._Title, stage.GetText("Title"));
            stage.Tap("Back");
            Assert.True(stage.Screen.pPage == null, page._Name);
        }
    }

    /// <summary>
    /// Answering the question leads to a further dialog, so one dialog is still there after Yes.
    /// The tap on Gear must not add a second one, and the next Yes has to reach the dialog that was
    /// already open.
    /// </summary>
    [Fact]
    public void Only_the_topmost_dialog_responds_to_taps()
    {
        using var stage = new WorkbenchStage("Dialogs");
        stage.Tap("Question");
        stage.Tap("Yes");
        Assert.Single(Finder.AllOfType<UIGenericDB>());
        stage.Tap("Gear");
        Assert.Single(Finder.AllOfType<UIGenericDB>());
        // The dialog that takes the input is held in this static field; the pile below is read
        // through the same field.
        Assert.IsType<UIGenericDB>(UI._GlobalExclusiveUI);
        stage.Tap("Yes");
        Assert.Equal("You have a feather now.", stage.GetText("Answer"));

        stage.Tap("Pile");
        // Select is lazy, so a dialog is read and closed only when the comparison asks for the
        // next title. The title is taken before the tap because OK closes the dialog, and the wait
        // lets the one beneath become the exclusive one. The titles come out in reverse: the last
        // opened is on top.
        Assert.Equal(["Third", "Second", "First"], Enumerable.Range(0, 3).Select(_ =>
        {
            UIGenericDB top = (UIGenericDB)UI._GlobalExclusiveUI!;
            string title = top._TxtTitle!.pText;
            stage.Hand.Tap(top._BtnOK!);
            stage.Hand.Wait(0.3f);
            return title;
        }));
        Assert.True(UI._GlobalExclusiveUI == null);
        Assert.Equal("All three are gone.", stage.GetText("Answer"));
    }

    /// <summary>
    /// Only an error that is strictly more serious replaces the one on show; an equal one counts
    /// like a lighter one, and the first stays.
    /// </summary>
    [Theory]
    [InlineData("Worse", "The second error took the place of the first.")]
    [InlineData("Lighter", "The second error was not shown.")]
    [InlineData("Same", "The second error was not shown.")]
    public void The_more_serious_error_is_shown(string button, string answer)
    {
        using var stage = new WorkbenchStage("Errors");
        stage.Tap(button);
        stage.Hand.Wait(2f);
        // There is a single handler whichever error won. After OK there is none, which shows that
        // the losing error was dropped and not queued behind the winner.
        Assert.Single(Finder.AllOfType<UIErrorHandler>());
        stage.Tap("OKBtn");
        Assert.Empty(Finder.AllOfType<UIErrorHandler>());
        Assert.Equal(answer, stage.GetText("Answer"));
    }

    /// <summary>
    /// The highlight is one object that moves from widget to widget. The test makes sure that it
    /// outlives the removal of the widget it is attached to.
    /// </summary>
    [Fact]
    public void A_menu_highlights_its_selection_even_after_items_are_removed()
    {
        using var stage = new WorkbenchStage("Menu");
        UIMenu menu = stage.Find<UIMenu>("Menu");
        for (int i = 0; i < 20; i++)
        {
            stage.Tap("Add");
        }
        for (int i = 0; i < 3; i++)
        {
            // Index 1 holds a different widget in each round, because Remove has taken the former
            // one out. The selection has to follow to the new widget instead of keeping the
            // removed one.
            stage.Hand.Tap(menu.pChildWidgets[1]);
            Assert.Same(menu.pChildWidgets[1], menu.pSelectedWidget);
            stage.Tap("Remove");
        }
        stage.Tap("Clear");
        // Clear only switches the highlight off. It must not be destroyed with the items, as it is
        // attached to a new item just below.
        Assert.False(menu._SelectionHighlight!.Enabled);
        stage.Tap("Add");
        stage.Hand.Tap(menu.pChildWidgets[0]);
        Assert.Same(menu.pChildWidgets[0].Transform, menu._SelectionHighlight!.Transform.Parent);
        Assert.True(menu._SelectionHighlight.Enabled);
        // The numbers show that widgets are reused: 28 items came, 21 of them by the taps on Add
        // here, which leaves 7 from the start. Only 27 widgets were made, so the item added after
        // Clear got a widget that already existed.
        Assert.StartsWith("1 here, 28 came so far, 27 widgets made.", stage.GetText("Report"), StringComparison.Ordinal);
    }

    [Fact]
    public void A_released_list_keeps_scrolling_and_slows_down_evenly()
    {
        using var stage = new WorkbenchStage("LongList");
        UiScrollMenu list = stage.Find<UiScrollMenu>("List");
        Vector2 middle = WorkbenchStage.CenterOf(list);
        Assert.True(list._VerticalScrollbar!.Handle!.Size.Y > 40f, "the handle can be gripped");
        // Scales the scrollbar's value to a distance that can be compared with the travel of the
        // pointer: a value of 0.0005 gives 0.0005 * 1,180,000 = 590.
        float GetScrolledDistance() => list._VerticalScrollbar.Value * (10000 * 118f);

        // The pointer travels 600 units in 6 frames, 100 a frame, and is still fast when it lets
        // go; that speed is what the list glides on with. A drag must not count as a tap on a row,
        // so nothing is selected afterwards.
        stage.Hand.Drag(middle - new Vector2(0f, 300f), middle + new Vector2(0f, 300f), frames: 6);
        Assert.Null(list.pSelectedWidget);
        float released = GetScrolledDistance();
        List<float> steps = [];
        // Before is renewed only after the body has run, so a step is the distance of one frame of
        // 1/60 second and not the sum since the release.
        for (float before = released; steps.Count < 30; before = GetScrolledDistance())
        {
            stage.Hand.Wait(1f / 60f);
            steps.Add(GetScrolledDistance() - before);
        }
        // Of the 600 units dragged, up to 50 may be lost before the list starts to follow.
        Assert.True(released >= 550f, $"the list follows the pointer, but went {released}");
        Assert.True(steps[0] > 5f, $"it glides on, but went {steps[0]}");
        // Pairs each step with the one after it. A step may exceed its predecessor by at most 0.5,
        // which leaves room for rounding but not for a jerk.
        Assert.All(steps.Zip(steps.Skip(1)), pair => Assert.True(pair.Second <= pair.First + 0.5f, $"{pair.First} then {pair.Second}"));

        // The glide has to be over before a row is chosen by its position; otherwise the row could
        // move away between the search and the tap.
        stage.Hand.Wait(6f);
        UIWidget row = list.pChildWidgets.First(w => Math.Abs(WorkbenchStage.CenterOf(w).Y - middle.Y) < 100f);
        stage.Hand.Tap(row);
        Assert.Equal("You chose " + row.pText, stage.GetText("Report"));

        // This drag is faster, 150 units a frame, and Few is tapped without a wait, so the content
        // shrinks while the list is still gliding.
        stage.Hand.Drag(middle - new Vector2(0f, 300f), middle + new Vector2(0f, 300f), frames: 4);
        stage.Tap("Few");
        stage.Hand.Wait(1f);
        // Widgets that are switched off can remain among the children, so only the active ones
        // count as rows.
        Assert.Equal(["Leaf 1", "Leaf 2", "Leaf 3"], list.pChildWidgets.Where(w => w.Owner.IsActive).Select(w => w.pText));
    }

    /// <summary>
    /// Goes through the ways of turning a page in one run: drag to 2, arrow to 3, dot to 4, drag
    /// beside the items back to 3, wheel back to 2.
    /// </summary>
    [Fact]
    public void Pages_flip_by_drag_arrow_and_dot()
    {
        using var stage = new WorkbenchStage("Paging");
        PageFlip pages = stage.Find<PageFlip>("Book");
        Assert.Equal(4, pages.pTotalPage);
        Vector2 middle = WorkbenchStage.CenterOf(pages);
        stage.Hand.Drag(middle + new Vector2(250f, 0f), middle - new Vector2(250f, 0f));
        stage.Hand.Wait(0.8f);
        Assert.Equal(2, pages.pCurrentPage);
        stage.Tap("Next");
        // The page number changes with the tap itself and doesn't wait for the movement to end.
        Assert.Equal(3, pages.pCurrentPage);
        UIMenu dots = stage.Find<UIMenu>("Dots");
        // Pages count from 1 but the dots from 0, so dot 3 leads to page 4.
        stage.Hand.Tap(dots.pChildWidgets[3]);
        stage.Hand.Wait(0.8f);
        Assert.Equal(4, pages.pCurrentPage);
        Assert.Equal([false, false, false, true], dots.pChildWidgets.Cast<UIToggleButton>().Select(dot => dot.pChecked));
        // On the last page there is nothing to go on to, so the arrow is switched off.
        Assert.False(stage.Find<UIWidget>("Next").pInteractable);
        // This height lies outside the items, so the drag must be caught by the book itself and
        // not by an item.
        Vector2 margin = middle + new Vector2(0f, -370f);
        stage.Hand.Drag(margin - new Vector2(250f, 0f), margin + new Vector2(250f, 0f));
        Assert.Equal(3, pages.pCurrentPage);
        stage.Hand.Scroll(middle, new Vector2(0f, 1f));
        stage.Hand.Wait(0.8f);
        Assert.Equal(2, pages.pCurrentPage);
        // The number alone could be right while the wrong page is in view, so the position is
        // checked too: item 13 must lie within 1 unit of the centre of the book.
        Assert.Equal(middle.X, WorkbenchStage.CenterOf(stage.Find<UIMenu>("Book").pChildWidgets[13]).X, 1f);
    }

    [Fact]
    public void A_strip_snaps_to_an_item()
    {
        using var stage = new WorkbenchStage("Paging");
        UIMenu strip = stage.Find<UIMenu>("Strip");
        Vector2 centre = WorkbenchStage.CenterOf(strip);
        // The strip is let go after 350 units and then has to settle with an item exactly in the
        // middle, here the second one.
        stage.Hand.Drag(centre, centre - new Vector2(350f, 0f));
        stage.Hand.Wait(1.5f);
        Assert.Equal(centre.X, WorkbenchStage.CenterOf(strip.pChildWidgets[1]).X, 3f);
        // The drag runs 180 units away from the centre line. It and the turn of the wheel move the
        // strip on by two items together, from index 1 to 3.
        stage.Hand.Drag(centre + new Vector2(0f, 180f), centre + new Vector2(-350f, 180f));
        stage.Hand.Scroll(centre, new Vector2(0f, -1f));
        stage.Hand.Wait(1.5f);
        Assert.Equal(centre.X, WorkbenchStage.CenterOf(strip.pChildWidgets[3]).X, 3f);
    }

    [Fact]
    public void A_strip_scrolls_by_itself_and_its_dots_follow()
    {
        using var stage = new WorkbenchStage("Paging");
        UIMenu strip = stage.Find<UIMenu>("Strip");
        List<UIWidget> dots = stage.Find<UIMenu>("StripDots").pChildWidgets;
        List<int> selectedDots = [];
        // Looks every 0.1 seconds for at most 20 seconds, so a strip that has stopped makes the
        // test fail instead of hanging.
        for (int i = 0; i < 200 && selectedDots.Count < 8; i++)
        {
            stage.Hand.Wait(0.1f);
            // FindIndex gives -1 when no dot is checked. That would be recorded as well and spoil
            // the expected sequence, so a moment without a selected dot is noticed.
            int selectedDot = dots.FindIndex(static dot => ((UIToggleButton)dot).pChecked);
            // Only changes are recorded, which makes the list independent of how long the strip
            // rests on an item.
            if (selectedDots.Count == 0 || selectedDots[^1] != selectedDot)
            {
                selectedDots.Add(selectedDot);
            }
        }
        Assert.Equal([0, 1, 2, 3, 4, 5, 6, 0], selectedDots);
        // After the last item the strip shows the first one at once, without scrolling back.
        Assert.Equal(WorkbenchStage.CenterOf(strip).X, WorkbenchStage.CenterOf(strip.pChildWidgets[0]).X, 3f);
    }

    [Fact]
    public void The_cursor_shows_a_picture_and_a_text_until_the_page_is_closed()
    {
        using var stage = new WorkbenchStage("Effects");
        // The cursor is written as picture/text, with an empty side for a part that isn't shown.
        // The order of the buttons matters: Text must remove the picture that Both had set, and
        // Picture must remove the text.
        Assert.Equal(["IconStrawberry/For the bear", "/For the bear", "IconStrawberry/"], new[] { "Both", "Text", "Picture" }.Select(button =>
        {
            stage.Tap(button);
            UIWidget cursor = UICursorManager.GetCursorItem()!;
            // The name of the sprite counts only while the background is enabled, since a hidden
            // background may still hold the former sprite.
            return (cursor._Background!.Enabled ? cursor.pSprite!.Name : "") + "/" + cursor.pText;
        }));
        stage.Tap("Back");
        Assert.Equal("Arrow", UICursorManager.GetCursorName());
    }

    /// <summary>The swipe starts either on an item or next to the items.</summary>
    [Theory]
    [InlineData(0f)]
    [InlineData(-370f)]
    public void Pages_turn_as_fast_as_the_player_swipes(float height)
    {
        using var stage = new WorkbenchStage("Paging");
        PageFlip pages = stage.Find<PageFlip>("Book");
        Vector2 middle = WorkbenchStage.CenterOf(pages) + new Vector2(0f, height);
        // Three swipes must turn three pages, from 1 to 4. The pause of 0.3 seconds is shorter
        // than the 0.8 seconds that other tests allow for a turn, so a swipe that comes early must
        // not be swallowed.
        for (int swipe = 0; swipe < 3; swipe++)
        {
            stage.Hand.Drag(middle + new Vector2(300f, 0f), middle - new Vector2(300f, 0f), frames: 8);
            stage.Hand.Wait(0.3f);
        }
        Assert.Equal(4, pages.pCurrentPage);
    }

    [Fact]
    public void Frames_stay_filled_and_follow_the_screen()
    {
        using var stage = new WorkbenchStage("Frames");
        ScrollableRect list = stage.Find<ScrollableRect>("List");
        stage.Hand.Hold(WorkbenchStage.CenterOf(stage.Find<UIWidget>("Down")), 0.3f);
        float scrolled = list.VerticalPosition;
        // The list must have stopped somewhere between its ends, or the comparison after holding
        // Up would have no room. The position grows upwards.
        Assert.InRange(scrolled, 0.01f, 0.99f);
        stage.Hand.Hold(WorkbenchStage.CenterOf(stage.Find<UIWidget>("Up")), 0.1f);
        Assert.True(list.VerticalPosition > scrolled);

        Rect glass = Finder.ByName("Glass")!.Element!.WorldRect;
        foreach (string name in (string[])["Ladybird", "Land"])
        {
            ElementRect dragged = Finder.ByName(name)!.Element!;
            Vector2 before = dragged.WorldRect.Center;
            Vector2 corner = glass.Center + new Vector2(name == "Land" ? 150f : 0f, 0f);
            // Five drags of 170 units come to 850, meant to push the element as far as it is
            // allowed to go.
            for (int i = 0; i < 5; i++)
            {
                stage.Hand.Drag(corner, corner + new Vector2(0f, 170f), frames: 20);
            }
            Assert.True(dragged.WorldRect.Center.Y > before.Y + 50f, name);
            // The two elements keep opposite rules, and comparing with the name checks both. The
            // Ladybird has to stay below the upper edge of the glass. Land has to reach beyond it,
            // and the next line demands that it covers the glass from bottom to top, so that no
            // gap opens.
            Assert.Equal(name == "Ladybird", dragged.WorldRect.Max.Y <= glass.Max.Y);
            Assert.Equal(name == "Land", dragged.WorldRect.Y <= glass.Y && dragged.WorldRect.Max.Y >= glass.Max.Y);
        }

        Camera view = stage.Find<Camera>("View");
        Rect window = view.Viewport;
        stage.Tap("Move");
        // A viewport is measured in fractions of the screen: 392 of 1080 is about 0.363. The
        // tolerance of 0.001 is about one unit of those 1080.
        Assert.Equal(window.X + (392f / 1080f), view.Viewport.X, 0.001f);

        // Both heights are read before the tap, because Edges moves the Frog up by 90 and must
        // leave the Snail where it is.
        float snail = Finder.ByName("Snail")!.Element!.WorldRect.Y;
        float frog = Finder.ByName("Frog")!.Element!.WorldRect.Y;
        stage.Tap("Edges");
        Assert.Equal((snail, frog + 90f), (Finder.ByName("Snail")!.Element!.WorldRect.Y, Finder.ByName("Frog")!.Element!.WorldRect.Y));
        stage.Tap("Back");
        // The safe area belongs to the game's screen and not to the page, so after Back it must
        // have the size of the whole screen again.
        Assert.Equal(stage.Game.Screen.Size, stage.Game.Screen.SafeArea.Size);
    }

    [Fact]
    public void Controls_accept_only_valid_input()
    {
        using var stage = new WorkbenchStage("Controls");
        stage.Tap("Water");
        // The three buttons form a group: checking Water leaves the other two unchecked.
        Assert.Equal([false, true, false], new[] { "Fire", "Water", "Storm" }.Select(name => stage.Find<UIToggleButton>(name).pChecked));
        stage.Tap("Closed");
        Assert.False(stage.Find<UIToggleButton>("Closed").pChecked);

        UIEditBox nuts = stage.Find<UIEditBox>("Nuts");
        stage.Hand.Tap(nuts);
        // The box for numbers drops the letters one by one and keeps the digits around them, so
        // 1x2y becomes 12.
        stage.Hand.Type("1x2y");
        stage.Hand.Wait(0.1f);
        Assert.Equal("12", nuts.pText);

        stage.Tap("Choice");
        Assert.True(stage.Find<UIDropDown>("Seasons").pIsDropped);
        // A tap outside the open list closes it, and so does Escape below.
        stage.Tap("Fire");
        Assert.False(stage.Find<UIDropDown>("Seasons").pIsDropped);
        stage.Tap("Choice");
        stage.Hand.Type("", KeyCode.Escape);
        stage.Hand.Wait(0.1f);
        Assert.False(stage.Find<UIDropDown>("Seasons").pIsDropped);
        stage.Tap("Choice");

        // A dialog in front of the list comes first.
        UIGenericDB dialog = GameUtilities.ShowMessage("The leaves are falling.")!;
        // The dialog must have opened before Escape is sent, or the key would go to the list.
        stage.Hand.Wait(0.5f);
        stage.Hand.Type("", KeyCode.Escape);
        stage.Hand.Wait(0.5f);
        // One Escape closes just the dialog and leaves the list open. The variable isn't assigned
        // again; it equals null because the engine's comparison treats a destroyed object as null.
        Assert.True(dialog == null && stage.Find<UIDropDown>("Seasons").pIsDropped);
        stage.Tap("Autumn");
        Assert.Equal("Autumn", stage.GetText("Choice"));
        Assert.False(stage.Find<UIDropDown>("Seasons").pIsDropped);

        UIProgressBar bar = stage.Find<UIProgressBar>("Health");
        stage.Hand.Hold(WorkbenchStage.CenterOf(stage.Find<UIWidget>("More")), 0.4f);
        Assert.InRange(bar.pProgress, 0.55f, 0.65f);
    }

    [Fact]
    public void Tiles_go_into_free_cells_and_fruit_into_the_basket()
    {
        using var stage = new WorkbenchStage("Dragging");
        // The centres are looked up at the moment of the drag, so a tile is gripped where the
        // previous drag has left it.
        void Drag(string source, string target) =>
            stage.Hand.Drag(WorkbenchStage.CenterOf(stage.Find<UIWidget>(source)), WorkbenchStage.CenterOf(stage.Find<UIWidget>(target)));

        Drag("Tile1", "Cell2");
        Drag("Tile0", "Cell0");
        // The word is read in the order of the cells and skips empty ones: Tile0 is F in cell 0
        // and Tile1 is O in cell 2.
        Assert.Equal("FO", stage.GetText("Word"));
        // Cell 2 is taken, so Tile2 is turned away and the word stays. Once Tile1 has moved to
        // cell 6, the same drag succeeds and puts R between the other two: cells 0, 2 and 6 give
        // FRO.
        Drag("Tile2", "Cell2");
        Assert.Equal("FO", stage.GetText("Word"));
        Drag("Tile1", "Cell6");
        Drag("Tile2", "Cell2");
        Assert.Equal("FRO", stage.GetText("Word"));
        Drag("IconApple", "Basket");
        Assert.Equal("1 in the basket", stage.GetText("Basket"));
    }

    [Fact]
    public void An_important_sound_takes_a_channel_and_a_voice_lowers_the_others()
    {
        using var stage = new WorkbenchStage("Sounds");
        // Full occupies the channels first. Only then does a refusal of the small sound, and a
        // channel for the important one, say anything about priority.
        stage.Tap("Full");
        stage.Tap("Small");
        Assert.StartsWith("Refused", stage.GetText("Report"), StringComparison.Ordinal);
        stage.Tap("Important");
        Assert.Equal("SndMagicFire plays on Effect1.", stage.GetText("Report"));
        stage.Tap("Voice");
        // While the voice plays, the overall volume is down to 0.3; stopping it must bring back
        // the full volume.
        Assert.Equal(0.3f, stage.Game.Audio.Volume, 0.01f);
        stage.Tap("Stop");
        Assert.Equal(1f, stage.Game.Audio.Volume, 0.01f);
        stage.Tap("Turns");
        stage.Tap("Turns");
        Assert.StartsWith("SndMagicWater plays", stage.GetText("Report"), StringComparison.Ordinal);
        stage.Tap("Row");
        Assert.StartsWith("SndTilePick plays", stage.GetText("Report"), StringComparison.Ordinal);
        stage.Hand.Wait(5f);
        // After five seconds the sounds have run out, and no pool may keep a channel occupied.
        Assert.All(SoundChannel.pChannelPools.SelectMany(pool => pool.pChannels), channel => Assert.False(channel.pInUse));
        stage.Tap("SoundSwitch");
        Assert.True(SoundChannel.pTurnOffSoundGroup);
        Assert.True(stage.Find<AudioSource>("Flute").IsMuted);
        stage.Tap("Back");
        // The switch is static and would stay on for whatever runs next in this process, so
        // closing the page has to turn it off.
        Assert.False(SoundChannel.pTurnOffSoundGroup);
    }

    [Fact]
    public void A_flute_is_louder_when_the_listener_is_closer()
    {
        using var stage = new WorkbenchStage("Sounds");
        stage.Tap("Owl");
        SoundChannel flute = SoundChannel.FindChannel("Meadow_Pool", "Flute")!;
        // The channel is attached to the owl while it plays, so its parent gives the position of
        // the source.
        Vector2 owl = WorkbenchStage.CenterOf(flute.Transform.Parent!);
        Vector2 GetFoxPosition() => Finder.ByName("Fox")!.Element!.WorldRect.Center;
        Assert.InRange(flute.pVolume, 0.1f, 0.4f);
        stage.Hand.Drag(GetFoxPosition(), owl + new Vector2(400f, 0f));
        // The volume falls in a straight line from 1 at a distance of 150 to 0 at 650: at 400 it
        // is (650 - 400) / 500 = 0.5. The real position of the fox is used, since a drag needn't
        // end exactly on its target. At 100 the formula would give 1.1, and the volume stops at 1.
        Assert.Equal((650f - Vector2.Distance(owl, GetFoxPosition())) / 500f, flute.pVolume, 0.02f);
        stage.Hand.Drag(GetFoxPosition(), owl + new Vector2(100f, 0f));
        Assert.Equal(1f, flute.pVolume);
        stage.Tap("Owl");
        Assert.False(flute.pInUse);
    }

    [Fact]
    public void Voices_speak_when_nothing_happens()
    {
        using var stage = new WorkbenchStage("Sounds");
        stage.Tap("ChatterSwitch");
        // The limit is 4 seconds without input. After 3 nobody speaks yet; 1.2 more make 4.2, and
        // a voice is heard.
        stage.Hand.Wait(3f);
        Assert.Equal("Do nothing for 4 seconds.", stage.GetText("Report"));
        stage.Hand.Wait(1.2f);
        Assert.EndsWith("speaks up.", stage.GetText("Report"), StringComparison.Ordinal);
        stage.Hand.Wait(3f);
        // This touch starts the count again. Without it, the 3 seconds before and after would add
        // up to 6 and a voice would have spoken.
        stage.Hand.Hold(WorkbenchStage.CenterOf(stage.Find<UIWidget>("Report")), 0.1f);
        stage.Hand.Wait(3f);
        Assert.Equal("Somebody will speak again soon.", stage.GetText("Report"));
        stage.Hand.Wait(1.2f);
        Assert.EndsWith("speaks up.", stage.GetText("Report"), StringComparison.Ordinal);
        stage.Tap("ChatterSwitch");
        // Six seconds are well past the limit, so silence proves that the chatter is off.
        stage.Hand.Wait(6f);
        Assert.Equal("Somebody will speak again soon.", stage.GetText("Report"));
    }

    [Fact]
    public void The_stick_moves_the_figure()
    {
        using var stage = new WorkbenchStage("Thumbs");
        UIWidget stick = stage.Find<UIWidget>("Stick");
        ElementRect figure = (ElementRect)stage.Find<ClipPlayer>("Figure").Transform;
        Vector2 start = figure.AnchoredPosition;
        stage.Hand.Press(WorkbenchStage.CenterOf(stick));
        stage.Hand.Move(WorkbenchStage.CenterOf(stick) + new Vector2(150f, 0f));
        stage.Hand.Wait(0.3f);
        stage.Hand.Release();
        // The figure gets a moment to come to rest before it is measured; from then on it may
        // drift by no more than 1 unit.
        stage.Hand.Wait(0.1f);
        float moved = figure.AnchoredPosition.X - start.X;
        Assert.InRange(moved, 80f, 200f);
        stage.Hand.Wait(0.3f);
        Assert.Equal(moved, figure.AnchoredPosition.X - start.X, 1f);
        stage.Tap("Hop");
        Assert.True(stage.Find<ClipPlayer>("Figure").IsPlaying);
        stage.Hand.Wait(1f);
        Assert.EndsWith("hops 1", stage.GetText("Report"), StringComparison.Ordinal);
    }

    /// <summary>
    /// The key stays held through the whole test, so the report shows the strength of the same
    /// input before tuning, after it and on the reopened page.
    /// </summary>
    [Fact]
    public void Tuned_keys_are_reset_when_the_page_is_closed()
    {
        using var stage = new WorkbenchStage("Thumbs");
        stage.Hand.HeldKeys.Add(KeyCode.Right);
        stage.Hand.Wait(0.5f);
        Assert.StartsWith("Right 1.0", stage.GetText("Report"), StringComparison.Ordinal);
        stage.Tap("Tune");
        // The cast gives access to the simulated window, whose controls are operated by their
        // labels. The short waits let it handle one action before the next.
        var window = (SimulatedDebugGui)stage.Game.DebugGui;
        window.Press("Horizontal");
        stage.Hand.Wait(0.1f);
        window.Type("1", "3");
        stage.Hand.Wait(0.1f);
        window.Press("Update");
        stage.Hand.Wait(1f);
        Assert.StartsWith("Right 3.0", stage.GetText("Report"), StringComparison.Ordinal);
        stage.Tap("Back");
        stage.Tap("Thumbs");
        stage.Hand.Wait(1f);
        // If the tuned value had outlived the page, the key that is still held would show 3.0
        // here.
        Assert.StartsWith("Right 1.0", stage.GetText("Report"), StringComparison.Ordinal);
    }

    [Fact]
    public void The_player_can_choose_a_quantity()
    {
        using var stage = new WorkbenchStage("Store");
        stage.Tap("Several");
        UIStoreBuyPopUp popup = Finder.OfType<UIStoreBuyPopUp>()!;
        (string, string, bool, bool) ReadPopup() =>
            (popup._Quantity!.pText, popup._TotalPrice!.FindWidget("TxtPrice")!.pText, popup._QuantityMinus!.pInteractable, popup._QuantityPlus!.pInteractable);
        // The tuple holds the quantity, the total price and whether minus and plus can be used. At
        // 1 minus is off and at 5 plus is off; the price is the quantity times 1,080, so 5 cost
        // 5,400 and 4 cost 4,320.
        Assert.Equal(("1", "1,080", false, true), ReadPopup());
        for (int i = 0; i < 4; i++)
        {
            stage.Tap("Plus");
        }
        Assert.Equal(("5", "5,400", true, false), ReadPopup());
        stage.Tap("Minus");
        Assert.Equal(("4", "4,320", true, true), ReadPopup());
    }

    [Fact]
    public void A_burst_bubble_is_reused()
    {
        using var stage = new WorkbenchStage("Scenery");
        stage.Tap("Blow");
        ObSelfDestructTimer bubble = Finder.OfType<ObSelfDestructTimer>()!;
        Assert.NotNull(Finder.OfType<DestroyAfterSeconds>());
        stage.Hand.Wait(3.2f);
        // The bubble is only switched off when its time is up, while the object with
        // DestroyAfterSeconds is really gone. That is why the second Blow can bring back the very
        // same bubble.
        Assert.False(bubble.Owner.IsActive);
        Assert.Null(Finder.OfType<DestroyAfterSeconds>());
        stage.Tap("Blow");
        Assert.Same(bubble, Finder.OfType<ObSelfDestructTimer>());
    }

    [Fact]
    public void The_display_shows_the_start_the_victory_and_the_end_of_a_game()
    {
        using var stage = new WorkbenchStage("Hud");
        stage.Tap("Start");
        stage.Hand.Wait(3f);
        Assert.Equal("Find the stars!", stage.GetText("Message"));
        stage.Hand.Wait(1f);
        Assert.Equal("0:28", stage.GetText("Time"));
        for (int i = 0; i < 5; i++)
        {
            stage.Tap("Star");
        }
        // Five stars make 500 points, 100 for each, and the count of the remaining ones has run
        // down to 0.
        Assert.Equal(("500", "0"), (stage.GetText("Points"), stage.GetText("Count")));
        Assert.Equal("All the stars are yours.", stage.GetText("Message"));
        // Start stays locked while the victory is shown and is released within the next 4 seconds.
        Assert.False(stage.Find<UIWidget>("Start").pInteractable);
        stage.Hand.Wait(4f);
        Assert.True(stage.Find<UIWidget>("Start").pInteractable);
    }

    [Fact]
    public void A_guide_a_countdown_and_a_new_level_are_shown()
    {
        using var stage = new WorkbenchStage("Panels");
        // The spread fills the array at once, so the three taps are done before Next is tapped a
        // fourth time, which ends the guide.
        string[] pictures = [.. Enumerable.Range(0, 3).Select(_ =>
        {
            stage.Tap("Next");
            return stage.Find<ImageElement>("Picture").Sprite!.Name;
        })];
        Assert.Equal(["IconSwords", "IconChestGold", "IconTrophy"], pictures);
        stage.Tap("Next");
        Assert.StartsWith("That was the guide.", stage.GetText("Report"), StringComparison.Ordinal);
        stage.Tap("Egg");
        stage.Hand.Wait(3.2f);
        Assert.Equal("7 seconds", stage.GetText("Egg"));
        stage.Tap("Level");
        Assert.Equal(("2", "+1"), (stage.GetText("Number"), stage.GetText("Party")));
        stage.Tap("CloseBtn");
        stage.Tap("Level");
        // The first new level brought +1 for the party. The second brings nothing there, so that
        // part must be hidden and not show the old text.
        Assert.False(stage.Find<UIWidget>("Party").pVisible);
        stage.Tap("CloseBtn");
        stage.Tap("BrakkelIslandButton");
        Assert.Equal("You chose Brakkel Island.", stage.GetText("Report"));
    }
}
