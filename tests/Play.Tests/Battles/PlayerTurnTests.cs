/*
 * Plays battles with the shipped content through a simulated finger and direct manager calls, and
 * checks which controls react in which phase. A test enters a battle with run.Enter, sets up its
 * situation by writing cooldowns, health or modifiers, acts, and then polls with run.WaitUntil or
 * run.WaitForTurns, since the battle goes on while the finger waits. The board and the battle
 * manager are reached through static members, which the tests read only after run.Enter. Gifts for
 * the player are given before it. Several tests end by letting autoplay finish a turn, which shows
 * that the battle isn't stuck after what was done to it.
 */
using Backend.State;
using Brindlemoor;
using Brindlemoor.Battles;
using Brindlemoor.Battles.Rules;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Veltrix.Ui;
using static Play.Tests.Battles.BattleRun;

namespace Play.Tests.Battles;

/// <summary>What the player can do in a battle, and when, with the content that ships.</summary>
public sealed class PlayerTurnTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of this class for each test case, so this field never carries a
    /// battle from one case to the next, and Dispose ends the run after each.
    /// </summary>
    private readonly BattleRun run = new();

    public void Dispose() => run.Dispose();

    [Fact]
    public void Autoplay_that_is_switched_on_during_a_special_starts_after_it()
    {
        run.Enter();
        Character hero = Manager._UserCharacters[0];
        Character enemy = Manager._EnemyCharacters[0];
        Fortify(enemy);
        hero.pSpecialAbilities[0].SetCooldown(0);
        Manager.InitiateSpecial(hero);
        // Whom a special may hit depends on the hero, so the enemy is clicked if it is a valid
        // target, and otherwise the hero.
        Manager.OnCharacterClicked(hero.pSpecialAbilities[0].GetValidTargets().Contains(enemy.pFighter) ? enemy : hero);
        ScrabbleManager.pInstance!.SetAutoplay(true);
        // Proves that autoplay was switched on while the special was still running. Without this
        // check the test would also pass if the special had already ended.
        Assert.Equal(BattlePhase.RESOLVING, Manager.pBattle.Guard.Phase);
        // Two turns, so that autoplay must not only start after the special but also carry on into
        // the next turn.
        run.WaitForTurns(2);
    }

    /// <summary>Otherwise their glow would cover the empty cell from which they start in an automatic turn.</summary>
    [Fact]
    public void Energy_bolts_grow_while_they_fly()
    {
        run.Enter();
        run.Hand.Wait(4f);
        ScrabbleManager.pInstance!.SetAutoplay(true);
        run.WaitUntil(static () => Finder.ByName("PfEnergyBolt(Clone)") != null);
        // Measured as soon as the bolt is found, so the halo must still be close to its starting
        // size. One that began at a scale of 1 would fail here.
        Assert.InRange(Finder.ByName("PfEnergyBolt(Clone)")!.Transform.Find("Comet/Halo")!.LocalScale.X, 0f, 0.1f);
    }

    /// <summary>A player who doesn't notice the zoom aims at the former position of a cell, also for the last letter of a long word.</summary>
    [Fact]
    public void Each_cell_still_covers_its_former_center_after_the_zoom()
    {
        run.Enter();
        run.Hand.Wait(4f);
        ScrabbleManager board = ScrabbleManager.pInstance!;
        Cell[] cells = [.. board._WordGrid!._CurrentGrid.Cast<Cell>()];
        // Measured before any zoom. Both rounds of the loop compare with these values, so the
        // second corner isn't judged by where the first one left the board.
        Vector2[] centers = GetCenters();
        // Half the distance between two diagonal neighbours. A component can be negative,
        // depending on the direction of the axes, hence the Abs in the comparison. If centers are
        // 80 apart, a cell may move by less than 40 and still covers its old center.
        Vector2 halfCell = (GetCenter(1, 1) - GetCenter(0, 0)) / 2f;
        foreach (Cell corner in new[] { cells[0], cells[^1] })
        {
            board._GridCamera!.Focus(corner.pPosition);
            run.Hand.Wait(0.5f);
            Vector2[] shifts = [.. GetCenters().Zip(centers, static (now, before) => Vector2.Abs(now - before))];
            // Without a real movement the limit below would hold trivially, and the test would
            // prove nothing.
            Assert.True(shifts.Max(static shift => shift.X) > 1f, "The board has not moved.");
            Assert.All(shifts, shift => Assert.True(shift.X < MathF.Abs(halfCell.X) && shift.Y < MathF.Abs(halfCell.Y), $"{shift}"));
        }

        // Measures again at each call, always in the order of cells, which lets Zip pair each
        // center with the earlier one of the same cell.
        Vector2[] GetCenters() => [.. cells.Select(static cell => ScreenCoordinates.GetCenter(cell.pRectTransform))];
        Vector2 GetCenter(int x, int y) => ScreenCoordinates.GetCenter(board._WordGrid!.GetCellByPosition(x, y)!.pRectTransform);
    }

    /// <summary>The potions of the first level cover their cells, so the board itself looks for the cell below the finger.</summary>
    [Fact]
    public void A_letter_dropped_on_a_potion_while_the_board_zooms_lands_there()
    {
        run.Enter();
        run.Hand.Wait(4f);
        ScrabbleManager board = ScrabbleManager.pInstance!;
        Cell potion = board._WordGrid!.GetCellByPosition(8, 4)!;
        // Taken before the first drop, because that drop makes the board zoom. The second drag
        // then aims at the place where the potion used to be.
        Vector2 aim = ScreenCoordinates.GetCenter(potion.pRectTransform);
        Vector2 corner = ScreenCoordinates.GetCenter(board._WordGrid.GetCellByPosition(0, 0)!.pRectTransform);
        // A copy, so hand[1] remains the same tile whatever the first drop does to the board's own
        // list.
        LetterTile[] hand = [.. board.pHand];
        // Only sets the board in motion, towards the corner. No wait follows, so that the next
        // letter is dropped during the zoom.
        run.Hand.Drag(ScreenCoordinates.GetCenter(hand[0].pRectTransform), corner);
        run.Hand.Drag(ScreenCoordinates.GetCenter(hand[1].pRectTransform), aim);
        Assert.Equal(potion, hand[1]._Cell);
    }

    /// <summary>Uses real taps on the switch. It is disabled while a letter is dragged, and after it was switched off until the turn ends.</summary>
    [Fact]
    public void Autoplay_allows_no_special_and_ends_with_the_turn_in_which_it_is_switched_off()
    {
        run.Enter();
        run.Hand.Wait(4f);
        Manager._EnemyCharacters.ForEach(Fortify);
        ScrabbleManager board = ScrabbleManager.pInstance!;
        UIWidget autoplay = board._UIGameplayControls!._AutoplayToggle;
        Vector2 letter = ScreenCoordinates.GetCenter(board.pHand[0].pRectTransform);
        run.Hand.Press(letter);
        // The finger stays down after the move, which keeps the drag going while the switch is
        // checked.
        run.Hand.Move(letter + new Vector2(0f, 100f));
        Assert.Equal(WidgetState.DISABLED, autoplay.pState);
        run.Hand.Release();
        run.Game.SaveScreenshot("autoplay off");
        run.Tap(autoplay);
        run.Game.SaveScreenshot("autoplay on");
        Character hero = Manager._UserCharacters[0];
        // With a cooldown of 0 the special is ready, so its refusal below can only be blamed on
        // autoplay.
        hero.pSpecialAbilities[0].SetCooldown(0);
        Manager.InitiateSpecial(hero);
        Assert.Null(Manager.pActiveAbilityCharacter);
        run.Hand.Tap(autoplay);
        // The second tap has switched autoplay off, but the switch stays blocked, as the automatic
        // turn is still being played.
        Assert.Equal(WidgetState.DISABLED, autoplay.pState);
        run.WaitUntil(static () => Manager.pBattle.TurnCount == 1 && Manager.pBattle.Guard.IsPlayerTurn);
        // Gives autoplay time to make a move if it were still on. An unchanged turn count of 1 in
        // the PLAYER phase then shows that the turn was left to the player.
        run.Hand.Wait(3f);
        Assert.Equal((1, BattlePhase.PLAYER, WidgetState.INTERACTIVE), (Manager.pBattle.TurnCount, Manager.pBattle.Guard.Phase, autoplay.pState));
    }

    /// <summary>Applies every status effect and nearly every modifier to each of four heroes and three enemies at once.</summary>
    [Fact]
    public void Every_fighter_can_have_all_effects_at_once()
    {
        run.Enter(FirstLand, FirstLand._DifficultyLevels[1], FirstLand._DifficultyLevels[1]._Levels[3]);
        // Guards the choice of level: if its content changes, the test fails here instead of
        // quietly covering fewer fighters.
        Assert.Equal(3, Manager._EnemyCharacters.Count);
        DataManager tables = DataManager.pInstance!;
        // ToArray takes a snapshot, so the loop isn't disturbed if an effect changes one of the
        // character lists.
        foreach (Character fighter in Manager._UserCharacters.Concat(Manager._EnemyCharacters).ToArray())
        {
            foreach (StatStatusEffectsImportData row in tables._StatStatusEffectsImport!.dataArray)
            {
                // Rows for which the tables return no effect are skipped. The first hero's fighter
                // is passed for every target, enemies included.
                if (tables.GetStatusEffect(row._ConditionID, row._EffectID, Manager._UserCharacters[0].pFighter) is { } effect)
                {
                    fighter.pFighter.Effects.ApplyStatusEffect(effect, -1);
                }
            }
            // These two types are the exceptions behind the word "nearly" in the summary.
            foreach (ScoringModifierData piece in ScrabbleManager.pInstance!._ScoringModifierData.Where(
                static piece => piece._Type is not (ModifierType.MARKED or ModifierType.BOMB_ATTACK)))
            {
                FighterModifier.Attach(fighter.pFighter, piece);
            }
        }
        ScrabbleManager.pInstance!.SetAutoplay(true);
        // The check is that two turns still come to an end with everything attached.
        run.WaitForTurns(2);
    }

    [Fact]
    public void A_hexed_enemy_falls_when_it_is_defeated()
    {
        run.Enter();
        Character enemy = Manager._EnemyCharacters[0];
        // Attached before the health drops, so that the defeat meets a fighter who is still hexed.
        FighterModifier.Attach(enemy.pFighter, new ScoringModifierData { _Type = ModifierType.HEX, _Turns = 2 });
        SetHealth(enemy, 0f);
        run.Hand.Wait(1f);
        run.Game.SaveScreenshot("hexed and defeated");
        Assert.Equal("Fall", enemy._UiCharacterBattle!._Doll!.pAnimator!.CurrentState);
    }

    /// <summary>Covers enemy specials, too: the end of a special enables much of what its start disabled.</summary>
    [Fact]
    public void The_letters_are_disabled_until_the_players_turn()
    {
        run.Enter(FirstLand, FirstLand._DifficultyLevels[1], FirstLand._DifficultyLevels[1]._Levels[3]);
        run.WaitUntil(static () => Manager.pBattle.Guard.IsPlayerTurn);
        run.Hand.Wait(4f);
        // Makes the enemies' specials ready, so that they are used in the turn that follows.
        Manager._EnemyCharacters.ForEach(static enemy => enemy.pSpecialAbilities.ForEach(static special => special.SetCooldown(0)));
        ScrabbleManager board = ScrabbleManager.pInstance!;
        int specials = 0;
        BattleManager.SpecialEnded += () => specials++;
        // An attack without words ends the player's turn, which hands the battle to the enemies.
        Manager.DoAttackTurn([], new PlayedTurn(HasWords: false, 0f, []));
        // The condition is also the check: at each poll, either all three controls are disabled or
        // the player's turn has come. A breach fails at once, and the message tells the phase and
        // how many specials had ended by then, which helps to find the step that enabled a control
        // too early.
        run.WaitUntil(
            () =>
            {
                bool isDisabled = !board._TrayGrid!.pInteractableInHierarchy
                    && !board._WordGrid!.pInteractableInHierarchy
                    && !board._UiScrabble!._ShuffleTrayTilesButton!.pInteractableInHierarchy;
                Assert.True(isDisabled || Manager.pBattle.Guard.IsPlayerTurn, $"{Manager.pBattle.Guard.Phase} after {specials} specials");
                return Manager.pBattle.Guard.IsPlayerTurn;
            });
        // Without an ended special the case described in the summary wouldn't have been covered,
        // and the checks above would say too little.
        Assert.True(specials > 0);
    }

    /// <summary>A party revived from the defeat screen can use all controls again, and can be defeated and revived again.</summary>
    [Fact]
    public void A_revived_party_can_use_all_controls()
    {
        run.Enter();
        run.Hand.Wait(3f);
        // The second round shows that the first revival left nothing behind that blocks another
        // defeat or revival.
        for (int defeat = 0; defeat < 2; defeat++)
        {
            // The loss is meant to exceed any hero's health, so that GameOver meets a defeated
            // party.
            Manager._UserCharacters.ForEach(static member => member.TakeStatChange(StatType.HEALTH, -100_000f, display: false));
            Manager.GameOver(false);
            run.WaitUntil(() => Manager._UiBattle!._EndTapWidget!.pVisible, seconds: 4f);
            // Hidden by hand, because the revival is called directly here instead of being chosen
            // on the result screen.
            Manager._UiBattle!._EndTapWidget!.pVisible = false;
            Manager.ReviveBattle();
            run.Hand.Wait(1f);
            ScrabbleManager board = ScrabbleManager.pInstance!;
            // pInteractableInHierarchy also depends on the parents, so a control counts as usable
            // only if nothing above it is still disabled.
            UIBase?[] controls =
            [
                board._UiScrabble,
                board._WordGrid,
                board._TrayGrid,
                board._UIGameplayControls!._AutoplayToggle,
                GameManager.pInstance!._UiPowerUp,
                Manager._UiBattle,
                .. Manager._UiBattle._CharacterCards,
            ];
            Assert.All(controls, static element => Assert.True(element!.pInteractableInHierarchy, element.Name));
            Assert.False(Manager._UiBattle._DefeatWidget!.pVisible);
        }
        ScrabbleManager.pInstance!.SetAutoplay(true);
        run.WaitForTurns(1);
    }

    [Fact]
    public void Escape_and_autoplay_close_an_open_power_up_tray()
    {
        run.Enter();
        run.Hand.Wait(4f);
        UiPowerUp bar = GameManager.pInstance!._UiPowerUp!;
        run.Tap(bar._ButtonPowerupTray!);
        run.Hand.Type("", KeyCode.Escape);
        run.Hand.Wait(0.3f);
        // Escape may only close the tray. The second value shows that the same key press didn't
        // pause the battle, too.
        Assert.Equal((false, false), (bar._PowerUpTrayPanel!.IsActive, Manager._UiBattle!.pIsPaused));
        run.Tap(bar._ButtonPowerupTray!);
        // Makes sure that the tray is open again, so that its closing below is due to autoplay and
        // not to the Escape from before.
        Assert.True(bar._PowerUpTrayPanel.IsActive);
        ScrabbleManager.pInstance!.SetAutoplay(true);
        run.WaitForTurns(1);
        Assert.False(bar._PowerUpTrayPanel.IsActive);
    }

    [Fact]
    public void Escape_cancels_a_potion_that_waits_for_its_target()
    {
        // The tray has to contain this potion, as the test looks it up by its id. It is therefore
        // given before the battle is entered.
        run.Game.GiveGifts(0, new ItemAmount(17201, 1));
        run.Enter();
        run.Hand.Wait(4f);
        UiPowerUp bar = GameManager.pInstance!._UiPowerUp!;
        run.Tap(bar._ButtonPowerupTray!);
        run.Tap(bar._PowerupMenu!.pChildWidgets.Find(static item => item.pData is PowerUp { _Id: 17201 })!);
        run.Tap(Manager._UserCharacters[1].pCharacterCard!);
        // The confirm button works only if the target was accepted, so Escape now meets a potion
        // that is one tap away from being used.
        Assert.True(bar._ConfirmButton!.pInteractableInHierarchy);
        run.Hand.Type("", KeyCode.Escape);
        run.Hand.Wait(0.3f);
        Assert.Equal((false, false), (bar._PowerupDataPanelWidget!.pVisible, Manager._UiBattle!.pIsPaused));
        // Cancelling has to give back both the button of the tray and the board, or the player
        // couldn't go on with the turn.
        Assert.True(bar._ButtonPowerupTray!.pVisible && ScrabbleManager.pInstance!._UiScrabble!.pInteractable);
    }

    /// <summary>The power-up's panel covers the board, so autoplay has to close it.</summary>
    [Fact]
    public void Autoplay_cancels_a_started_power_up()
    {
        run.Enter();
        run.Hand.Wait(4f);
        UiPowerUp bar = GameManager.pInstance!._UiPowerUp!;
        run.Tap(bar._ButtonPowerupTray!);
        run.Tap(bar._PowerUps[0]);
        Assert.True(bar._PowerupDataPanelWidget!.pVisible);
        ScrabbleManager.pInstance!.SetAutoplay(true);
        run.WaitForTurns(1);
        Assert.False(bar._PowerupDataPanelWidget.pVisible);
        // Escape makes the letters usable again when it cancels a power-up. Here autoplay is on,
        // so the cancellation must leave them blocked.
        Assert.False(ScrabbleManager.pInstance._UiScrabble!.pInteractable);
    }

    /// <summary>Swapping letters costs the turn, and the confirm button appears where the player has just tapped.</summary>
    [Fact]
    public void A_double_tap_uses_no_power_up()
    {
        run.Enter();
        run.Hand.Wait(4f);
        UiPowerUp bar = GameManager.pInstance!._UiPowerUp!;
        run.Tap(bar._ButtonPowerupTray!);
        run.Hand.Tap(bar._PowerUps[0]);
        // Follows the first tap without a wait, as the second half of a double tap would.
        run.Hand.Tap(bar._ConfirmButton!);
        run.Hand.Wait(0.6f);
        // Checks two things: the turn wasn't spent, and the button does work after this pause, so
        // it ignored the tap only because it came too early.
        Assert.True(Manager.pBattle.Guard.IsPlayerTurn && bar._ConfirmButton!.pInteractableInHierarchy);
    }

    [Fact]
    public void A_word_on_the_board_can_be_played_after_a_special_ended_the_wave()
    {
        run.Enter();
        run.Hand.Wait(4f);
        ScrabbleManager board = ScrabbleManager.pInstance!;
        // The word is laid before the special, so it lies on the board while one wave ends and the
        // next begins.
        run.LayWord(board);
        Character hero = Manager._UserCharacters[0];
        hero.pSpecialAbilities[0].SetCooldown(0);
        // With 1 health left the enemies can't survive the special, so it ends the wave.
        Manager._EnemyCharacters.ForEach(static enemy => SetHealth(enemy, 1f));
        Manager.InitiateSpecial(hero);
        Manager.OnCharacterClicked(Manager._EnemyCharacters[0]);
        run.WaitUntil(static () => Manager.pCurrentWave == 1 && Manager.pBattle.Guard.IsPlayerTurn);
        run.Hand.Wait(1f);
        // The button must be usable without any letter being moved again.
        Assert.True(board._UiScrabble!._PlayWordButton!.pInteractableInHierarchy);
    }

    /// <summary>
    /// A tap on the settings during an attack opens them when the next turn has begun, which includes the party's status effects.
    /// Autoplay continues only after they are closed.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_settings_can_be_opened_at_any_time(bool isAfterSpecial)
    {
        run.Enter();
        run.Hand.Wait(4f);
        Manager._EnemyCharacters.ForEach(Fortify);
        Manager._UserCharacters.ForEach(static hero => hero.pSpecialAbilities[0].SetCooldown(0));
        UiBattle battleScreen = Manager._UiBattle!;
        int turnsBegun = 0;
        // Counts the begun turns, to show below that the settings waited for the start of the next
        // turn and that no further turn began behind them.
        BattleManager.UserTurnStarted += () => turnsBegun++;
        ScrabbleManager.pInstance!.SetAutoplay(true);
        run.WaitUntil(() => !battleScreen.pInteractable);
        // When a special ends, the battle screen becomes usable for a moment although the turn is
        // still being resolved. The second case taps in this gap, the first while the screen is
        // blocked.
        if (isAfterSpecial)
        {
            run.WaitUntil(() => battleScreen.pInteractableInHierarchy);
            Assert.False(Manager.pBattle.Guard.IsPlayerTurn);
        }
        run.Hand.Tap(battleScreen._SettingWidget!);
        run.Hand.Wait(0.1f);
        // Right after the tap only the pause and its notice are there. The settings themselves
        // must not be open yet.
        Assert.True(battleScreen.pIsPaused && battleScreen._PauseComesWidget!.pVisible && Finder.OfType<UIGameSettings>() == null);
        UIGameSettings settings = run.WaitFor<UIGameSettings>();
        Assert.Equal((false, BattlePhase.PLAYER, 1), (battleScreen._PauseComesWidget.pVisible, Manager.pBattle.Guard.Phase, turnsBegun));
        // Long enough for autoplay to play a turn if the open settings didn't stop it. The three
        // values afterwards must still be 1, PLAYER and 1.
        run.Hand.Wait(20f);
        Assert.Equal((1, BattlePhase.PLAYER, 1), (Manager.pBattle.TurnCount, Manager.pBattle.Guard.Phase, turnsBegun));
        run.Tap(settings._BackButton!);
        run.WaitForTurns(2);
    }

    /// <summary>Registering returns the player to the hub, so the battle would be lost.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Registering_during_a_battle_shows_a_warning(bool isForLinking)
    {
        run.Enter();
        run.Hand.Wait(4f);
        run.Game.Tap("Settings");
        UIGameSettings settings = run.WaitFor<UIGameSettings>();
        // Linking asks a question of its own first, so this path has to answer Yes once before the
        // warning comes. Registering leads to the warning directly.
        if (isForLinking)
        {
            run.Tap(settings._BtnWumbleLink);
            run.Tap(run.WaitFor<UIGenericDB>()._BtnYes!);
        }
        else
        {
            run.Tap(settings._BtnRegister);
        }
        run.Tap(run.WaitFor<UIGenericDB>()._BtnNo!);
        // After No, no login may have started, and the settings must be usable again behind the
        // closed dialog.
        Assert.True(LoginPopup.pInstance == null && Finder.OfType<UIGameSettings>()!._BtnRegister.pInteractableInHierarchy);
    }

    /// <summary>Elsewhere the message says that everything waits for the player; a battle doesn't.</summary>
    [Fact]
    public void Logging_out_during_a_battle_warns_that_it_is_lost()
    {
        run.Enter();
        run.Hand.Wait(4f);
        run.Game.Tap("Settings");
        UIGameSettings settings = run.WaitFor<UIGameSettings>();
        // This player is a guest, who can't log out.
        settings._BtnLogout.pVisible = true;
        // Hidden together with showing the other button, so that the screen looks as it does for a
        // registered player.
        settings._BtnRegister.pVisible = false;
        run.Tap(settings._BtnLogout);
        Assert.Contains("lose your progress", run.WaitFor<UIGenericDB>()._TxtDialog!.pText, StringComparison.Ordinal);
    }

    /// <summary>Uses real taps: the healer's card, then the card of the injured hero. A tap on the board or Escape before that cancels the special.</summary>
    [Fact]
    public void A_special_heals_the_hero_whose_card_is_tapped()
    {
        run.Enter();
        run.Hand.Wait(4f);
        // The list pattern looks only at the first special, which must heal friends. The two dots
        // accept members with further specials.
        Character healer = Manager._UserCharacters.Find(
            static member => member.pSpecialAbilities is [{ pData: { pType: AbilityType.HEAL, pTargetType: TargetType.FRIENDLY } }, ..])!;
        Character injured = Manager._UserCharacters.Find(member => member != healer)!;
        healer.pSpecialAbilities[0].SetCooldown(0);
        injured.TakeStatChange(StatType.HEALTH, -300f, display: false);
        // Read after the injury, so that any higher value later comes from the healing.
        float health = injured.pCurrentStats._Health.pCurrentValue;
        run.Hand.Tap(healer.pCharacterCard!);
        run.Hand.Wait(0.3f);
        Assert.Equal(healer, Manager.pActiveAbilityCharacter);
        run.Tap(ScrabbleManager.pInstance!._WordGrid!);
        Assert.Null(Manager.pActiveAbilityCharacter);
        run.Hand.Tap(healer.pCharacterCard!);
        run.Hand.Wait(0.3f);
        run.Hand.Type("", KeyCode.Escape);
        run.Hand.Wait(0.3f);
        Assert.Equal((null, false), (Manager.pActiveAbilityCharacter, Manager._UiBattle!.pIsPaused));
        // The tap on the card must have started the special and not opened the hero's details.
        Assert.False(Manager._UiCharacterDetails!.pVisible);
        run.Hand.Tap(healer.pCharacterCard!);
        run.Hand.Wait(0.3f);
        Assert.Equal(healer, Manager.pActiveAbilityCharacter);
        run.Hand.Tap(injured.pCharacterCard!);
        run.WaitUntil(() => injured.pCurrentStats._Health.pCurrentValue > health);
        // Looks for the number that floats above the battle. TryParse accepts a leading sign, so
        // "+120" counts as a healing, while "-120" is parsed but isn't greater than 0.
        run.WaitUntil(static () => Finder.AllOfType<UIWidget>().Any(static widget =>
            widget.Transform.Parent == Manager._UiBattle!._EffectsHolder && int.TryParse(widget.pText, out int shownChange) && shownChange > 0));
        run.WaitUntil(static () => Manager.pActiveAbilityCharacter == null);
    }

    /// <summary>Uses each power-up that the player can take into battle, one after another in the same turn, with real taps.</summary>
    [Fact]
    public void Every_power_up_can_be_used()
    {
        PowerUp[] ownedPowerUps = GameData.pInstance!.GetPowerup(free: false);
        // Two of each, so that one is left after the loop has used one.
        run.Game.GiveGifts(0, Array.ConvertAll(ownedPowerUps, static powerUp => new ItemAmount(powerUp._Id, 2)));
        run.Enter();
        run.Hand.Wait(4f);
        ScrabbleManager board = ScrabbleManager.pInstance!;
        UiPowerUp bar = GameManager.pInstance!._UiPowerUp!;
        Character injured = Manager._UserCharacters[1];
        foreach (PowerUp powerUp in ownedPowerUps)
        {
            // Brings the count up to date with the gifts, as the comparison below starts from it.
            powerUp.ReInitQuantity();
            int quantity = powerUp.pQuantity;
            // A revival needs a dead target, while the others get a living hero who has lost some
            // health and can therefore be healed.
            injured.TakeStatChange(StatType.HEALTH, powerUp is ReviveCharacter ? -100_000f : -100f, display: false);
            run.Tap(bar._ButtonPowerupTray!);
            run.Tap(bar._PowerupMenu!.pChildWidgets.Find(item => ReferenceEquals(item.pData, powerUp))!);
            // Swapping takes a letter of the hand as its target, the others take a hero's card.
            run.Tap(powerUp is Brindlemoor.Battles.SwapTiles ? board.pHand[2] : injured.pCharacterCard!);
            Assert.True(bar._ConfirmButton!.pInteractableInHierarchy, powerUp._Name);
            run.Tap(bar._ConfirmButton);
            run.Hand.Wait(1.5f);
            // The power-up and the inventory keep separate counts, and both must have dropped by
            // exactly one, for example from 2 to 1. An item missing from the inventory gives null,
            // which fails as well.
            Assert.True(quantity - 1 == powerUp.pQuantity && powerUp.pQuantity == CommonInventoryData.pInstance.FindItem(powerUp._Id)?.Quantity, powerUp._Name);
            // These are also the conditions for the next round: a living target, a full hand and a
            // turn that is still the player's.
            Assert.True(!injured.pIsDead && board.pHand.Count == board._MaxActiveTiles && Manager.pBattle.Guard.IsPlayerTurn, powerUp._Name);
            UIBase?[] controls = [board._UiScrabble, board._WordGrid, board._TrayGrid, bar, Manager._UiBattle, .. Manager._UiBattle!._CharacterCards];
            Assert.All(controls, element => Assert.True(element!.pInteractableInHierarchy, powerUp._Name + " " + element.Name));
        }

        // Swapping letters costs only the turn: the enemies lose no health.
        float health = Manager._EnemyCharacters.Sum(static enemy => enemy.pCurrentStats._Health.pCurrentValue);
        run.Tap(bar._ButtonPowerupTray!);
        run.Tap(bar._PowerUps[0]);
        run.Tap(bar._ConfirmButton!);
        // Unlike the power-ups in the loop, this one must end the turn as soon as it is confirmed.
        Assert.False(Manager.pBattle.Guard.IsPlayerTurn);
        run.WaitForTurns(1);
        Assert.Equal(health, Manager._EnemyCharacters.Sum(static enemy => enemy.pCurrentStats._Health.pCurrentValue));
        run.WaitUntil(() => bar.pInteractableInHierarchy);
    }
}
