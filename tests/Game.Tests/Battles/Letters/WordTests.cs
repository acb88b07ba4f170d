/*
 * Drives a letter board through a simulated hand and checks what the player sees and which words
 * are submitted. A test makes a BoardStage, puts letters on cells by dragging or with PlaceWord,
 * then plays them with the button or straight through the ScrabbleManager. Results are read from
 * stage.Turns, which gets one entry of words per submitted turn, from the tray and the tip, and
 * from the locked cells of the board. Letters put down stay tentative until a turn is submitted,
 * so several tests wait a moment before they look at the outcome.
 */
using System.Reflection;
using Brindlemoor.Battles;
using Brindlemoor.Battles.Rules;
using Veltrix.Ui;

namespace Game.Tests.Battles.Letters;

public sealed class WordTests
{
    [Fact]
    public void A_word_is_checked_while_it_grows_and_then_played()
    {
        using var stage = new BoardStage();
        List<string> tips = [stage.Tip];
        foreach ((char letter, int x) in new[] { ('C', 3), ('A', 4), ('T', 5) })
        {
            stage.Drag(stage.Tile(letter), stage.Cell(x, 3));
            // After C alone neither mark is visible, so that entry ends with the space behind
            // "False".
            UIWidget? mark = stage.Manager._WordGrid!.pChildWidgets.Find(
                widget => widget.pVisible && (widget.pSprite == stage.Screen._ValidWordSprite || widget.pSprite == stage.Screen._InvalidWordSprite));
            tips.Add($"{stage.Tip} {stage.CanPlay} {(mark == null ? "" : mark.pSprite!.Name)}");
        }
        // C at (3, 3) misses the star and CA reaches it at (4, 3), so the complaint changes from
        // the star to the spelling.
        Assert.Equal(
            ["7 tiles left", "The first word has to cover the star False ", "CA is not a valid word False IconCross", "Attack bonus: Great True NodeDone"],
            tips);
        Assert.True(stage.Screen._ResetTilesToTrayButton!.Owner.IsActive);

        PlayedTurn? turn = null;
        // stage.Turns holds just the words, so the handler builds the full turn while the event is
        // raised.
        ScrabbleManager.TurnSubmitted += words => turn = stage.Manager.MakePlayedTurn(words);
        stage.Play();
        Assert.Equal(["CAT"], Assert.Single(stage.Turns));
        Assert.Equal(0.5f, turn!.AttackBonusFraction, 1e-4f);
        Assert.Equal(4, stage.Manager.pHand.Count);
        Assert.False(stage.CanPlay);
        Assert.True(stage.Manager.pBoard.IsLocked(4, 3));

        // A played letter can't be moved; a new one next to the word makes it longer.
        stage.Drag(stage.Cell(3, 3)._CurrentTile!, stage.Cell(3, 1));
        Assert.Equal('C', stage.LetterAt(3, 3));
        stage.PlaceWord("S", 6, 3);
        stage.Play();
        Assert.Equal(["CATS"], stage.Turns[1]);
        Assert.Equal("3 tiles left", stage.Tip);

        // "READ", through the A; then there is nothing left to play.
        foreach ((char letter, int y) in new[] { ('R', 5), ('E', 4), ('D', 2) })
        {
            // The word runs towards smaller y: R at 5, E at 4, the locked A at 3 and D at 2. It
            // uses up the last three letters.
            stage.Drag(stage.Tile(letter), stage.Cell(4, y));
        }
        stage.Play();
        Assert.Equal("No tiles left. Try “Auto”!", stage.Tip);
    }

    [Fact]
    public void The_hand_is_filled_again_from_the_bag()
    {
        using var stage = new BoardStage("CATCATCATCATCAT");
        stage.PlaceWord("CAT", 3, 3);
        stage.Play();
        Assert.Equal(7, stage.Manager.pHand.Count);
        Assert.DoesNotContain('_', stage.Tray);
        stage.Tap(stage.Screen._ShuffleTrayTilesButton!);
        // Fifteen letters less the three played leave 12, seven in the hand and five in the bag,
        // so the tip counts both.
        Assert.Equal("12 tiles left", stage.Tip);
        Assert.All(stage.Manager.pHand, tile => Assert.Equal(BoardStage.CenterOf(tile._Cell!), BoardStage.CenterOf(tile)));
    }

    [Fact]
    public void Playing_an_invalid_word_returns_the_letters_and_keeps_the_turn()
    {
        using var stage = new BoardStage();
        stage.PlaceWord("TC", 4, 3);
        // Calling the manager directly tests its own check of the word, whatever the play button
        // allows.
        stage.Manager.PlayTiles();
        // The letters need time to travel back. A '_' in the tray would stand for a place that is
        // still empty.
        stage.Hand.Wait(1.5f);
        Assert.Empty(stage.Turns);
        Assert.DoesNotContain('_', stage.Tray);
        stage.PlaceWord("CAT", 4, 3);
        Assert.True(stage.CanPlay);
    }

    [Fact]
    public void Letters_cannot_be_moved_after_play_is_pressed()
    {
        using var stage = new BoardStage();
        stage.PlaceWord("CATS", 4, 3);
        // The button is tapped without stage.Play, so the test can look between the press and the
        // submitted turn: the sound has started, but Turns is still empty.
        stage.Hand.Tap(stage.Screen._PlayWordButton!);
        Assert.Contains("SndWordAccepted", SoundEffects.Current);
        Assert.Empty(stage.Turns);
        // CATS covers x 4 to 7, so this tries to pull the S away before the turn is submitted.
        stage.Hand.Drag(BoardStage.CenterOf(stage.Cell(7, 3)), BoardStage.CenterOf(stage.Cell(7, 1)), frames: 4);
        stage.Hand.Wait(1f);
        Assert.Equal(["CATS"], Assert.Single(stage.Turns));
        Assert.Equal('S', stage.LetterAt(7, 3));
    }

    [Fact]
    public void Words_are_accepted_only_in_the_players_turn()
    {
        using var stage = new BoardStage();
        var battleManager = new SceneObject("Battle").Add<BattleManager>();
        var battle = new Battle(new BattleSettings { CreateEffects = static (_, _) => [] }, new FixedRandom());
        // Reflection installs the manager and its battle. No wave has started yet, so it isn't the
        // player's turn and both ways to play must be refused.
        typeof(BattleManager).GetProperty(nameof(BattleManager.pInstance))!.SetValue(null, battleManager);
        typeof(BattleManager).GetProperty(nameof(BattleManager.pBattle))!.SetValue(battleManager, battle);
        stage.PlaceWord("CAT", 4, 3);
        stage.Manager.PlayTiles();
        stage.Manager.AutoPlay();
        stage.Hand.Wait(1f);
        Assert.Empty(stage.Turns);
        Assert.Equal(3, stage.Manager.pTentativeTiles.Count);

        // The player begins this wave. The first PlayTiles moves the phase to RESOLVING, so the
        // two calls after it must not add a second turn.
        battle.Guard.StartWave(enemiesBegin: false);
        stage.Manager.PlayTiles();
        stage.Manager.PlayTiles();
        stage.Manager.AutoPlay();
        stage.Hand.Wait(1f);
        Assert.Equal(["CAT"], Assert.Single(stage.Turns));
        Assert.Equal(BattlePhase.RESOLVING, battle.Guard.Phase);

        // The hidden letter of an automatic turn doesn't change the board.
        battle.Guard.TryGiveTurnToPlayer();
        stage.Manager.AutoPlay();
        Assert.Equal(["^"], stage.Turns[1]);
        stage.Manager.ClearAutoAttackTile();
        // The three locked cells are those of C, A and T.
        Assert.Equal(3, stage.Manager.pBoard.LockedCount);
    }

    /// <summary>The hidden letter of an automatic turn needs no cell, and a dragged letter goes back to the hand.</summary>
    [Fact]
    public void A_full_board_still_takes_automatic_turns()
    {
        using var stage = new BoardStage();
        foreach (Cell cell in stage.Manager._WordGrid!._CurrentGrid)
        {
            // Fills and locks the cells without using the hand, which therefore keeps its seven
            // letters.
            LetterTile tile = Instantiate(stage.Manager._TilePrefab, stage.Manager.Transform);
            tile.Initialize(cell, new TileData(stage.Manager._Rules._LetterData[0]));
            tile.PlayTile();
        }
        stage.Drag(stage.Tile('T'), stage.Cell(4, 3));
        Assert.DoesNotContain('_', stage.Tray);
        stage.Manager.AutoPlay();
        Assert.False(Finder.AllOfType<LetterTile>().Single(static tile => tile.pLetter == '^').pVisible);
        stage.Manager.ClearAutoAttackTile();
        stage.Hand.Wait(1f);
        Assert.Equal(["^"], Assert.Single(stage.Turns));
        Assert.Equal((63, 7), (stage.Manager.pBoard.LockedCount, stage.Manager.pHand.Count));
    }

    [Fact]
    public void A_power_up_that_ends_the_turn_returns_unplayed_letters()
    {
        using var stage = new BoardStage();
        stage.PlaceWord("TC", 4, 3);
        PowerUp powerUp = new SceneObject("Free").Add<Brindlemoor.Battles.SwapAllTiles>();
        powerUp._Free = true;
        // Code outside a class can't raise its event, so the delegate is read from the private
        // static field behind it.
        var raiseUsed = (Action<PowerUp>)typeof(PowerUp).GetField(nameof(PowerUp.Used), BindingFlags.NonPublic | BindingFlags.Static)!.GetValue(null)!;
        raiseUsed(powerUp);
        // The turn is submitted, but with an empty list of words.
        Assert.Empty(Assert.Single(stage.Turns));
        Assert.False(stage.Manager.BoardContainsTiles);
        Assert.DoesNotContain('_', stage.Tray);
        Assert.True(stage.Manager.pPowerUpUsed);
    }

    [Fact]
    public void Modifiers_under_a_word_apply_once_and_show_their_icon()
    {
        using var stage = new BoardStage(
            "CATSRED",
            new ScoringModifierInfo { _Type = ModifierType.WORD_MULTIPLIER, _GridPosition = new GridPosition(4, 3) },
            new ScoringModifierInfo { _Type = ModifierType.BOMB_ATTACK, _GridPosition = new GridPosition(5, 3) },
            new ScoringModifierInfo { _Type = ModifierType.BOMB_ATTACK, _GridPosition = new GridPosition(0, 0) });
        // A bomb counts as three modifiers here: 1 for the multiplier and 3 for each of the two
        // bombs make 7.
        Assert.Equal(7, stage.Manager.pScoringModifiers.Count);
        // Taken before a letter is placed, as the base for the two extra widgets that must be gone
        // again after the play.
        int widgetCount = stage.Manager._WordGrid!.pChildWidgets.Count;
        stage.PlaceWord("CAT", 3, 3);
        Assert.Equal(widgetCount + 2, stage.Manager._WordGrid.pChildWidgets.Count);
        Assert.Contains(stage.Manager._WordGrid.pChildWidgets, static widget => widget.pVisible && widget._Text != null && widget.pText == "10");

        PlayedTurn? turn = null;
        ScrabbleManager.TurnSubmitted += words => turn = stage.Manager.MakePlayedTurn(words);
        stage.Play();
        // CAT covers x 3 to 5, so the multiplier at 4 and the three bombs at 5 apply, but not
        // those at (0, 0).
        Assert.Equal(
            [ModifierType.WORD_MULTIPLIER, ModifierType.BOMB_ATTACK, ModifierType.BOMB_ATTACK, ModifierType.BOMB_ATTACK],
            turn!.Modifiers.Select(static modifier => modifier.Data._Type));
        Assert.Equal(widgetCount, stage.Manager._WordGrid.pChildWidgets.Count);
    }
}
