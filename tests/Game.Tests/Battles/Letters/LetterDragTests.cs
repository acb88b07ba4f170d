/*
 * Moves letters with the simulated pointer of a BoardStage and checks where they end up: in a cell
 * of the board, in the tray or still under the pointer. A letter on the board stays tentative
 * until it is played, which locks it. Several tests act while letters are still flying, because
 * board and hand change at once and the tiles only catch up later. The total of letters in hand
 * and on the board is what they must keep right.
 */
using Brindlemoor.Battles;
using Veltrix.Ui;

namespace Game.Tests.Battles.Letters;

/// <summary>Tests moving letters between tray, pointer and board.</summary>
public sealed class LetterDragTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_letter_is_grabbed_at_once_and_follows_the_pointer_at_double_size(bool isFinger)
    {
        using var stage = new BoardStage();
        stage.Hand.UsesFinger = isFinger;
        LetterTile tile = stage.Tile('C');
        Vector2 start = BoardStage.CenterOf(tile);
        stage.Hand.Press(start);
        // The steps grow, from 10 up to 110 at the end, so a tile that lagged behind or grabbed
        // late would miss the pointer.
        for (int i = 1; i <= 6; i++)
        {
            Vector2 pointer = start + new Vector2(2f * i, 10f * i * i);
            stage.Hand.Move(pointer);
            Assert.Equal(pointer, BoardStage.CenterOf(tile));
        }
        Assert.Equal(tile.pOriginalTileSize * 2f, tile.pRectTransform.Size);
        // The font size doubles along with the tile, from 52 to 104.
        Assert.Equal(2f * 52f, tile._Text!.Size);
        stage.Hand.Release();
        stage.Hand.Wait(0.1f);
        Assert.Equal(BoardStage.CenterOf(tile._Cell!), BoardStage.CenterOf(tile));
        Assert.Equal(tile._Cell!.pUiGrid!.pCellSize, tile.pRectTransform.Size);
    }

    [Fact]
    public void A_dropped_letter_takes_a_free_cell_nearby()
    {
        using var stage = new BoardStage();
        stage.PlaceWord("S", 4, 3);
        stage.PlaceWord("A", 4, 3);
        // The cell is taken by S, so the letter goes to a neighbor. The order is left, below,
        // above, right, as the next drops show.
        Assert.Equal('A', stage.LetterAt(3, 3));
        stage.PlaceWord("T", 4, 3);
        Assert.Equal('T', stage.LetterAt(4, 2));
        stage.PlaceWord("R", 4, 3);
        Assert.Equal('R', stage.LetterAt(4, 4));
        stage.PlaceWord("E", 4, 3);
        Assert.Equal('E', stage.LetterAt(5, 3));
        stage.PlaceWord("D", 4, 3);
        // The cell and its four neighbors are full, so D goes back to the tray, next to C.
        Assert.Equal(5, stage.Manager.pTentativeTiles.Count);
        Assert.Equal(2, stage.Tray.Count(char.IsLetter));

        // One letter is dragged from the board onto a letter in the tray, another one outside of both.
        Tile inTray = stage.Tile('D');
        // Kept before the drag, because D has to give up this cell to A and moves to another one.
        Cell cell = inTray._Cell!;
        stage.Drag(stage.Cell(3, 3)._CurrentTile!, cell);
        Assert.Equal('A', ((LetterTile)cell._CurrentTile!).pLetter);
        stage.Hand.Drag(BoardStage.CenterOf(stage.Cell(5, 3)), new Vector2(540f, 1800f));
        stage.Hand.Wait(0.1f);
        // A and E are back, beside C and D, and their cells on the board are free.
        Assert.Equal(4, stage.Tray.Count(char.IsLetter));
        Assert.Null(stage.Manager.pBoard[3, 3]);
    }

    [Fact]
    public void The_tray_makes_room_where_a_letter_is_held()
    {
        using var stage = new BoardStage();
        string originalTray = stage.Tray;
        stage.Hand.Press(BoardStage.CenterOf(stage.TrayCell(1)));
        for (int i = 1; i <= 20; i++)
        {
            // The letter moves along above the tray, then down onto the fifth cell.
            Vector2 above = BoardStage.CenterOf(stage.TrayCell(4)) + new Vector2(0f, 200f);
            stage.Hand.Move(Vector2.Lerp(BoardStage.CenterOf(stage.TrayCell(1)) + new Vector2(0f, 200f), above, i / 20f));
        }
        stage.Hand.Move(BoardStage.CenterOf(stage.TrayCell(4)));
        // With a tray "ABCDEFG" and B held over the fifth cell, C, D and E move up and leave the
        // gap there: "ACDE_FG". Releasing B gives "ACDEBFG".
        Assert.Equal($"{originalTray[0]}{originalTray[2..5]}_{originalTray[5..]}", stage.Tray);
        stage.Hand.Release();
        Assert.Equal($"{originalTray[0]}{originalTray[2..5]}{originalTray[1]}{originalTray[5..]}", stage.Tray);
    }

    [Fact]
    public void Recalled_letters_can_be_grabbed_in_flight()
    {
        using var stage = new BoardStage();
        stage.PlaceWord("CATS", 3, 3);
        stage.Hand.Tap(stage.Screen._ResetTilesToTrayButton!);
        // The recall takes effect at once, before the letters have flown back.
        Assert.Empty(stage.Manager.pTentativeTiles);
        Assert.Null(stage.Manager.pBoard[4, 3]);
        stage.Hand.Wait(0.35f);
        LetterTile flying = stage.Tile('C');
        stage.Drag(flying, stage.Cell(4, 3));
        // Long enough for the flight to have ended. It must not pull the grabbed letter back to
        // the tray or leave it at another scale.
        stage.Hand.Wait(1.5f);
        Assert.Equal('C', stage.LetterAt(4, 3));
        Assert.Equal(6, stage.Tray.Count(char.IsLetter));
        Assert.Equal(BoardStage.CenterOf(stage.Cell(4, 3)), BoardStage.CenterOf(flying));
        Assert.Equal(Vector3.One, flying.pLocalScale);
    }

    [Fact]
    public void Swapping_letters_during_a_shuffle_or_deal_keeps_the_hand_complete()
    {
        using var stage = new BoardStage("CATSREDCATSRED");
        stage.Hand.Tap(stage.Screen._ShuffleTrayTilesButton!);
        stage.Hand.Wait(0.05f);
        // Interrupts the shuffle, and the next swap interrupts this deal. Each may leave letters
        // between tray and bag, and none may get lost or be dealt twice.
        stage.Manager.SwapAllTiles();
        stage.Hand.Wait(0.05f);
        stage.Manager.SwapTiles([.. stage.Manager.pHand.Take(3)]);
        stage.Hand.Wait(2f);
        Assert.DoesNotContain('_', stage.Tray);
        Assert.Equal(7, stage.Manager.pHand.Count);
        // The count includes the hand: seven letters in the tray and seven in the bag.
        Assert.Equal("14 tiles left", stage.Tip);
        Assert.True(stage.Screen._ShuffleTrayTilesButton!.pInteractableInHierarchy);
    }

    [Fact]
    public void A_battle_can_be_left_while_letters_move()
    {
        using var stage = new BoardStage();
        stage.PlaceWord("CAT", 3, 3);
        stage.Hand.Tap(stage.Screen._ResetTilesToTrayButton!);
        ScrabbleManager.Reset();
        stage.Hand.Wait(0.3f);
        // Tries to drag a letter after the reset, while recalled ones may still be moving.
        // Disposing the stage fails the test if this logs a fault.
        stage.Hand.Drag(BoardStage.CenterOf(stage.TrayCell(5)), BoardStage.CenterOf(stage.Cell(4, 3)));
        stage.Hand.Wait(2f);
        Destroy(stage.Manager.Owner);
        stage.Hand.Wait(0.5f);
        // Letters in flight must be destroyed together with the board.
        Assert.Empty(Finder.AllOfType<LetterTile>());
    }

    [Fact]
    public void A_full_board_returns_dropped_letters_and_allows_automatic_turns()
    {
        using var stage = new BoardStage("CATSREDCATSRED");
        // Fills the whole board with played letters, so that no cell is left for a drop.
        foreach (Cell cell in stage.Manager._WordGrid!._CurrentGrid)
        {
            LetterTile tile = Instantiate(stage.Manager._TilePrefab, stage.Manager.Transform);
            tile.Initialize(cell, new TileData(stage.Manager._Rules._LetterData[0]));
            tile.PlayTile();
        }
        int lockedCount = stage.Manager.pBoard.LockedCount;
        // Sorted, because a returned letter may take another place in the tray.
        string hand = string.Concat(stage.Tray.Order());
        stage.Drag(stage.Tile('T'), stage.Cell(4, 3));
        Assert.Equal((hand, lockedCount), (string.Concat(stage.Tray.Order()), stage.Manager.pBoard.LockedCount));
        Assert.Empty(stage.Manager.pTentativeTiles);

        stage.Manager.AutoPlay();
        stage.Hand.Wait(1f);
        stage.Manager.ClearAutoAttackTile();
        // The automatic turn submits its own word, takes no letter from the hand and leaves no
        // locked cell behind.
        Assert.Equal(["^"], Assert.Single(stage.Turns));
        Assert.Equal((hand, lockedCount), (string.Concat(stage.Tray.Order()), stage.Manager.pBoard.LockedCount));
    }

    [Fact]
    public void A_cleared_board_needs_a_new_first_word()
    {
        using var stage = new BoardStage("CATCATCATCATCAT");
        stage.PlaceWord("CAT", 3, 3);
        stage.Play();
        stage.Manager.ClearBoardTiles();
        // The board counts as empty at once, though its letters need time to disappear. After two
        // seconds only the seven of the new hand exist.
        Assert.Equal(0, stage.Manager.pBoard.LockedCount);
        Assert.False(stage.Manager.BoardContainsTiles);
        stage.Hand.Wait(2f);
        Assert.Equal(7, Finder.AllOfType<LetterTile>().Length);
        // These cells are away from the star at (4, 3). The tip shows that the board asks for a
        // first word again, although one was played before.
        stage.PlaceWord("CAT", 0, 0);
        Assert.Equal("The first word has to cover the star", stage.Tip);
    }

    [Fact]
    public void A_tutorial_marks_cells_and_requires_their_letters()
    {
        using var stage = new BoardStage();
        // The guides ask for C, A, T and X in a row. X isn't in the hand, and its cell may stay
        // empty.
        stage.Manager.SpawnGuideTiles(['C', 'A', 'T', 'X'], [new(4, 3), new(5, 3), new(6, 3), new(7, 3)]);
        Assert.True(stage.Cell(4, 3)._GuideTile!.pAlpha < 1f);
        stage.PlaceWord("A", 4, 3);
        stage.Drag(stage.Cell(4, 3)._CurrentTile!, stage.TrayCell(0));
        Assert.Equal("7 tiles left", stage.Tip);
        // Puts A on the cell for C and T on the cell for A, so both are wrong.
        stage.PlaceWord("AT", 4, 3);
        Assert.Equal("Drag each letter to where it shines through", stage.Tip);
        stage.Tap(stage.Screen._ResetTilesToTrayButton!);
        stage.PlaceWord("CAT", 4, 3);
        Assert.True(stage.CanPlay);
        stage.Play();
        Assert.Null(stage.Cell(4, 3)._GuideTile);

        stage.Manager.StartRoutine(stage.Manager.PlayTrailAnimation('R', new GridPosition(2, 2), 0.5f));
        stage.Hand.Wait(0.3f);
        // S, R, E and D are left in the hand, as the bag is empty, and the fifth is the tile that
        // shows the way. C, A and T are locked.
        Assert.Equal(5, Finder.AllOfType<LetterTile>().Count(tile => !tile.pIsLocked));
        Assert.Equal(WidgetState.DISABLED, stage.Tile('S').pState);
        stage.Drag(stage.Tile('R'), stage.Cell(2, 2));
        // Placing R ends the animation and removes its tile. R itself still counts, as it is on
        // the board but not played.
        Assert.Equal(4, Finder.AllOfType<LetterTile>().Count(tile => !tile.pIsLocked));
    }
}
