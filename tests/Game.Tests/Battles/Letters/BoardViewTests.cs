/*
 * Looks at the board as it appears on the screen: cell centers and board corners are measured in
 * screen coordinates before and after scrolls, drags, taps and pinches. GridCamera does the
 * zooming and panning, and its moves take time, so the tests wait before they measure again. The
 * last tests hold a finger on a modifier for its tooltip, and place modifiers through a screen of
 * the workbench.
 */
using Brindlemoor.Battles;
using Game.Tests.Workbench;

namespace Game.Tests.Battles.Letters;

/// <summary>Tests the view of the board, and the descriptions of its pieces.</summary>
public sealed class BoardViewTests
{
    /// <summary>
    /// The board's area on a canvas 1920 high, from 384 up to 1113.6. Y grows upward.
    /// </summary>
    private const float BandBottom = 0.2f * 1920f;
    private const float BandTop = 0.58f * 1920f;

    [Theory]
    [InlineData(1080f)]
    [InlineData(1440f)] // a tablet, for which the view has limits of its own
    public void The_board_fills_its_area_and_panning_stays_within_it(float canvasWidth)
    {
        using var stage = new BoardStage(new Vector2(canvasWidth, 1920f));
        GridCamera view = stage.Manager._GridCamera!;
        (Vector2 lower, Vector2 upper) = Corners(stage);
        Assert.True(lower.X > 0f && lower.Y > BandBottom && upper.X < canvasWidth && upper.Y < BandTop, $"{lower} {upper}");
        // The gaps below and above the board are equal within one unit, so it is centered in its
        // area.
        Assert.Equal(lower.Y - BandBottom, BandTop - upper.Y, 1f);

        // The gaps between board and area grow with the zoom. This is the widest gap that may show
        // at an edge after panning, with a hundredth of the multiplier as tolerance.
        Vector2 margin = (lower - new Vector2(0f, BandBottom)) * (view._ZoomMultiplier + 0.01f);

        // The view can only be panned when it is zoomed in.
        Vector2 cell = BoardStage.CenterOf(stage.Cell(4, 3));
        Pan(stage, cell, new Vector2(100f, 100f));
        Assert.Equal(cell, BoardStage.CenterOf(stage.Cell(4, 3)));

        // On a touchpad, two fingers also send sideways and tiny movements.
        stage.Hand.Scroll(cell, new Vector2(1f, 0f));
        // Neither a sideways movement nor one of 0.1 may zoom; the full step of 1 below does.
        stage.Hand.Scroll(cell, new Vector2(0f, 0.1f));
        Assert.False(view.pZoomedIn);
        stage.Hand.Scroll(cell, new Vector2(0f, 1f));
        stage.Hand.Wait(0.5f);
        Assert.True(view.pZoomedIn);
        // The distance between two neighboring cells while zoomed in, kept for the comparison at
        // the end.
        float width = BoardStage.CenterOf(stage.Cell(5, 3)).X - BoardStage.CenterOf(stage.Cell(4, 3)).X;
        Pan(stage, cell, new Vector2(60f, -40f));
        Vector2 moved = BoardStage.CenterOf(stage.Cell(4, 3)) - cell;
        Assert.True(moved is { X: > 10f, Y: < -8f }, $"the board follows the finger as far as its edges allow, but went {moved}");
        // One drag to the upper right, then two to the lower left, since the first of these only
        // makes up for the way back from the other side.
        foreach (Vector2 offset in new[] { new Vector2(900f, 600f), new Vector2(-900f, -600f), new Vector2(-900f, -600f) })
        {
            Pan(stage, new Vector2(540f, 750f), offset);
            (lower, upper) = Corners(stage);
            // No edge of the board may move further into the area than the margin, whichever way
            // it was dragged.
            Assert.True(
                lower.X < margin.X && upper.X > canvasWidth - margin.X && lower.Y < BandBottom + margin.Y && upper.Y > BandTop - margin.Y, $"{lower} {upper}");
        }

        // A double tap zooms out again.
        stage.Hand.Tap(stage.Cell(4, 3));
        stage.Hand.Tap(stage.Cell(4, 3));
        stage.Hand.Wait(0.5f);
        Assert.False(view.pZoomedIn);
        Assert.Equal(cell, BoardStage.CenterOf(stage.Cell(4, 3)));
        // The cell is back at its old place, so the width before and after zooming out can be
        // compared: their ratio has to be the multiplier.
        Assert.Equal(view._ZoomMultiplier, width / (BoardStage.CenterOf(stage.Cell(5, 3)).X - cell.X), 1e-3f);
    }

    /// <summary>With a stronger zoom than in the game, so that the edges of the board don't limit the movement.</summary>
    [Fact]
    public void The_zoomed_board_follows_the_finger_after_its_first_few_millimetres()
    {
        using var stage = new BoardStage();
        GridCamera view = stage.Manager._GridCamera!;
        view._ZoomMultiplier = 1.2f;
        // Init has to run again for the view to take over the changed multiplier.
        view.Init(stage.Manager._WordGrid!.pRectTransform);
        Vector2 cell = BoardStage.CenterOf(stage.Cell(4, 3));
        stage.Hand.Scroll(cell, new Vector2(0f, 1f));
        stage.Hand.Wait(0.5f);
        // Measured again, because zooming in has moved the cell.
        cell = BoardStage.CenterOf(stage.Cell(4, 3));
        Pan(stage, cell, new Vector2(60f, -40f));
        Vector2 moved = BoardStage.CenterOf(stage.Cell(4, 3)) - cell;
        // The drag is about 72 long. Up to 40 may be missing, because the board starts to follow
        // only after the first part of it.
        Assert.True(Vector2.Distance(moved, new Vector2(60f, -40f)) < 40f, $"{moved}");
    }

    /// <summary>The time before the first tap is read, which may be a long frame, doesn't count.</summary>
    [Theory]
    [InlineData(0.7f, 0.02f, true)]
    [InlineData(0.7f, 0.3f, true)]
    [InlineData(1.3f, 0.02f, false)]
    public void A_double_tap_is_as_slow_in_a_fast_battle(float intervals, float firstFrameSeconds, bool zoomsIn)
    {
        using var stage = new BoardStage();
        GridCamera view = stage.Manager._GridCamera!;
        // At double speed, 0.7 of the interval lasts 1.4 intervals in game time. The second tap
        // must still count, so the interval has to be measured in real time.
        Runtime.Current.Time.Scale = 2f;
        stage.Hand.Press(new Vector2(540f, 750f));
        float frameSeconds = stage.Hand.FrameSeconds;
        // Only the frame that reads the release is this long. With 0.3 seconds it would use up
        // part of the interval if it were counted.
        stage.Hand.FrameSeconds = firstFrameSeconds;
        stage.Hand.Release();
        stage.Hand.FrameSeconds = frameSeconds;
        stage.Hand.Wait(view._DoubleTapInterval * intervals);
        stage.Hand.Tap(new Vector2(540f, 750f));
        Assert.Equal(zoomsIn, view.pZoomedIn);
    }

    /// <summary>The first letter zooms in. Then the board holds still, with room for the longest word.</summary>
    [Fact]
    public void The_board_moves_only_once_for_a_word()
    {
        using var stage = new BoardStage();
        Cell last = stage.Cell(4, 0);
        // Dropped in the top row, so a word going down from here can reach row 0. That row must
        // stay visible above the lower end of the area.
        stage.Drag(stage.Manager.pHand[0], stage.Cell(4, 6));
        Assert.True(stage.Manager._GridCamera!.pZoomedIn);
        Vector2 position = BoardStage.CenterOf(last);
        Assert.True(position.Y > BandBottom, $"the last row lies at {position}");
        stage.Drag(stage.Manager.pHand[1], stage.Cell(4, 1));
        Assert.Equal(position, BoardStage.CenterOf(last));
    }

    [Fact]
    public void The_callback_of_a_view_reset_runs_once_even_if_interrupted()
    {
        using var stage = new BoardStage();
        GridCamera view = stage.Manager._GridCamera!;
        int callCount = 0;
        view.Reset(() => callCount++);
        // The view is already at rest, so the callback runs at once, without waiting for a frame.
        Assert.Equal(1, callCount);
        view.Focus(stage.Cell(0, 0).pPosition);
        stage.Hand.Wait(0.1f);
        view.Reset(() => callCount++);
        Assert.Equal(1, callCount);
        stage.Hand.Wait(0.1f);
        // Interrupts the reset after 0.1 seconds. Its callback still has to run, once, while the
        // view follows the later call and ends zoomed in.
        view.Focus(null);
        stage.Hand.Wait(1f);
        Assert.Equal(2, callCount);
        Assert.True(view.pZoomedIn);
    }

    [Fact]
    public void A_pinch_zooms_only_once_until_the_fingers_are_lifted()
    {
        using var stage = new BoardStage();
        GridCamera view = stage.Manager._GridCamera!;
        var middle = new Vector2(540f, 750f);
        // Moves two fingers in 41 steps of 0.03 seconds, each at the given distance from the
        // middle. The touches keep their numbers 0 and 1, so they remain the same fingers from
        // step to step and from one call to the next.
        void Pinch(float from, float to)
        {
            for (int i = 0; i <= 40; i++)
            {
                var half = new Vector2(from + ((to - from) * i / 40f), 0f);
                stage.Hand.Touches.Clear();
                stage.Hand.Touches.AddRange([new TouchPoint(0, middle - half), new TouchPoint(1, middle + half)]);
                stage.Hand.Wait(0.03f);
            }
        }
        Pinch(60f, 300f);
        Assert.True(view.pZoomedIn);
        // The fingers are still down from the first pinch, so closing them must not zoom out. Once
        // they are lifted, the same movement does.
        Pinch(300f, 60f);
        Assert.True(view.pZoomedIn);
        stage.Hand.Touches.Clear();
        stage.Hand.Wait(0.1f);
        Pinch(300f, 60f);
        Assert.False(view.pZoomedIn);
        stage.Hand.Touches.Clear();
        stage.Hand.Wait(0.1f);
    }

    [Theory]
    [InlineData(2, 2, 1f, 1f)]
    [InlineData(2, 6, 1f, 1f)]
    [InlineData(8, 2, -1f, 1f)]
    public void A_long_press_shows_a_modifiers_tooltip_beside_the_finger(int x, int y, float right, float up)
    {
        using var stage = new BoardStage("CATSRED", new ScoringModifierInfo { _Type = ModifierType.WORD_MULTIPLIER, _GridPosition = new GridPosition(x, y) });
        UiModifierTooltip tooltip = UiModifierTooltip.pInstance!;
        // The tooltip lies to the upper right of the finger, even in the top row. In the last
        // column there is no room on the right, so it goes to the left.
        Vector2 finger = BoardStage.CenterOf(stage.Cell(x, y));
        stage.Hand.Hold(finger, tooltip._Delay / 2f);
        Assert.False(tooltip.pVisible);
        stage.Hand.Hold(finger, tooltip._Delay * 1.5f);
        Assert.True(tooltip.pVisible);
        Assert.Equal("Golden Letter", tooltip._NameText.Text);
        Vector2 offset = BoardStage.CenterOf(tooltip._TooltipWidget) - finger;
        Assert.Equal((right, up), (MathF.Sign(offset.X), MathF.Sign(offset.Y)));
        // A press elsewhere hides the tooltip at once.
        stage.Hand.Press(new Vector2(540f, 1800f));
        Assert.False(tooltip.pVisible);
    }

    [Fact]
    public void Modifiers_can_be_placed_counted_and_recalled()
    {
        using var stage = new WorkbenchStage("Board");
        stage.Hand.Wait(1.5f);
        stage.Tap("Place");
        UiPlaceModifier placeScreen = stage.Find<UiPlaceModifier>("Placing");
        ScrabbleManager manager = ScrabbleManager.pInstance!;
        Cell GetCell(int x, int y) => manager._WordGrid!.GetCellByPosition(x, y)!;
        void Drag(Component from, Cell to)
        {
            stage.Hand.Drag(BoardStage.CenterOf(from), BoardStage.CenterOf(to));
            stage.Hand.Wait(0.1f);
        }
        // Looked up on each call, because the menu loses an item when its last piece is placed and
        // gets it back when one returns.
        UiPlaceModifierMenuItem First() => (UiPlaceModifierMenuItem)placeScreen._Menu.pChildWidgets[0];

        ScoringModifier coveredModifier = manager.pScoringModifiers[0];
        GridPosition position = coveredModifier.pBoardModifier.Position;
        int kindCount = placeScreen._Menu.pChildWidgets.Count;
        // Placed on top of a modifier of the board, which is hidden while covered and comes back
        // after the recall. One of the two pieces is left in the menu.
        Drag(First()._ModifierTile, GetCell(position.x, position.y));
        Assert.Equal(("1/3", 1), (placeScreen._Progress.pText, First().pCount));
        Assert.False(coveredModifier.Owner.IsActive);
        // Uses up the second piece, so this kind disappears from the menu.
        Drag(First()._ModifierTile, GetCell(0, 0));
        Assert.Equal(("2/3", kindCount - 1), (placeScreen._Progress.pText, placeScreen._Menu.pChildWidgets.Count));
        // Dropped above the board, the piece returns to the menu, and its kind is listed again.
        stage.Hand.Drag(BoardStage.CenterOf(GetCell(0, 0)), new Vector2(540f, 1500f));
        Assert.Equal(("1/3", kindCount), (placeScreen._Progress.pText, placeScreen._Menu.pChildWidgets.Count));
        stage.Tap("Recall");
        Assert.Equal("0/3", placeScreen._Progress.pText);
        Assert.True(coveredModifier.Owner.IsActive);

        Drag(First()._ModifierTile, GetCell(1, 1));
        int previousCount = manager.pScoringModifiers.Count;
        stage.Tap("Start");
        // Starting turns the placed piece into a modifier of the board, so its cell is free for a
        // letter.
        Assert.Equal(previousCount + 1, manager.pScoringModifiers.Count);
        Assert.True(GetCell(1, 1)._CurrentTile == null);
    }

    private static void Pan(BoardStage stage, Vector2 from, Vector2 offset)
    {
        // Spread over 20 frames, so that the view sees a gradual movement; the wait lets it come
        // to rest.
        stage.Hand.Drag(from, from + offset, frames: 20);
        stage.Hand.Wait(0.5f);
    }

    private static (Vector2 Lower, Vector2 Upper) Corners(BoardStage stage)
    {
        Rect board = stage.Manager._WordGrid!.pRectTransform.WorldRect;
        Canvas canvas = stage.Manager._WordGrid.pCanvas;
        return (canvas.WorldToScreen(new Vector3(board.Min, 0f)), canvas.WorldToScreen(new Vector3(board.Max, 0f)));
    }
}
