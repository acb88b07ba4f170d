using Brindlemoor;
using Brindlemoor.Battles;
using Brindlemoor.Battles.Rules;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Veltrix.Ui;
using static Play.Tests.Battles.BattleRun;

namespace Play.Tests.Battles;

/// <summary>What the player can do in a battle as it ships, and when.</summary>
public sealed class PlayerTurnTests : IDisposable
{
    private readonly BattleRun run = new();

    public void Dispose() => run.Dispose();

    [Fact]
    public void The_game_plays_on_when_that_was_asked_for_during_a_special()
    {
        run.Enter();
        Character hero = Manager._UserCharacters[0];
        Character enemy = Manager._EnemyCharacters[0];
        Fortify(enemy);
        hero.pSpecialAbilities[0].SetCooldown(0);
        Manager.InitiateSpecial(hero);
        Manager.OnCharacterClicked(hero.pSpecialAbilities[0].GetValidTargets().Contains(enemy.pFighter) ? enemy : hero);
        ScrabbleManager.pInstance!.SetAutoplay(true);
        Assert.Equal(BattlePhase.RESOLVING, Manager.pBattle.Guard.Phase);
        run.AwaitTurns(2);
    }

    [Fact]
    public void Nothing_comes_between_the_switch_and_the_first_automatic_turn()
    {
        run.Enter();
        Character hero = Manager._UserCharacters[0];
        hero.pSpecialAbilities[0].SetCooldown(0);
        ScrabbleManager.pInstance!.SetAutoplay(true);
        Manager.InitiateSpecial(hero);
        Assert.Null(Manager.pActiveAbilityCharacter);
        run.AwaitTurns(1);
    }

    /// <summary>All that can be on a fighter is on each of four heroes and as many enemies as there are.</summary>
    [Fact]
    public void Everyone_can_bear_everything_at_once()
    {
        run.Enter(FirstLand, FirstLand._DifficultyLevels[1], FirstLand._DifficultyLevels[1]._Levels[3]);
        Assert.Equal(3, Manager._EnemyCharacters.Count);
        DataManager tables = DataManager.pInstance!;
        foreach (Character fighter in Manager._UserCharacters.Concat(Manager._EnemyCharacters).ToArray())
        {
            foreach (StatStatusEffectsImportData row in tables._StatStatusEffectsImport!.dataArray)
            {
                if (tables.GetStatusEffect(row._ConditionID, row._EffectID, Manager._UserCharacters[0].pFighter) is { } effect)
                {
                    fighter.pFighter.Effects.ApplyStatusEffect(effect, -1);
                }
            }
            foreach (ScoringModifierData piece in ScrabbleManager.pInstance!._ScoringModifierData.Where(static piece => piece._Type is not (ModifierType.MARKED or ModifierType.BOMB_ATTACK)))
            {
                FighterModifier.Attach(fighter.pFighter, piece);
            }
        }
        ScrabbleManager.pInstance!.SetAutoplay(true);
        run.AwaitTurns(2);
    }

    /// <summary>Also after an enemy's special, whose end opens much of what its beginning closed.</summary>
    [Fact]
    public void The_letters_rest_until_the_players_turn()
    {
        run.Enter(FirstLand, FirstLand._DifficultyLevels[1], FirstLand._DifficultyLevels[1]._Levels[3]);
        run.PlayUntil(static () => Manager.pBattle.Guard.IsPlayerTurn, "the player's turn");
        run.Hand.Wait(4f);
        Manager._EnemyCharacters.ForEach(static enemy => enemy.pSpecialAbilities.ForEach(static special => special.SetCooldown(0)));
        ScrabbleManager board = ScrabbleManager.pInstance!;
        int specials = 0;
        BattleManager.SpecialEnded += () => specials++;
        Manager.DoAttackTurn([], new PlayedTurn(HasWords: false, 0f, []));
        run.PlayUntil(
            () =>
            {
                bool isResting = !board._TrayGrid!.pInteractableInHierarchy && !board._WordGrid!.pInteractableInHierarchy && !board._UiScrabble!._ShuffleTrayTilesButton!.pInteractableInHierarchy;
                Assert.True(isResting || Manager.pBattle.Guard.IsPlayerTurn, $"{Manager.pBattle.Guard.Phase} after {specials} specials");
                return Manager.pBattle.Guard.IsPlayerTurn;
            },
            "the player's turn");
        Assert.True(specials > 0);
    }

    /// <summary>A team that is called back from the screen of its defeat plays on with everything in its hands, and may fall again.</summary>
    [Fact]
    public void A_revived_team_plays_on()
    {
        run.Enter();
        run.Hand.Wait(3f);
        for (int defeat = 0; defeat < 2; defeat++)
        {
            Manager._UserCharacters.ForEach(static member => member.TakeStatChange(StatType.HEALTH, -100_000f, display: false));
            Manager.GameOver(false);
            run.PlayUntil(() => Manager._UiBattle!._EndTapWidget!.pVisible, "the way out", 4f);
            Manager._UiBattle!._EndTapWidget!.pVisible = false;
            Manager.ReviveBattle();
            run.Hand.Wait(1f);
            ScrabbleManager board = ScrabbleManager.pInstance!;
            UIBase?[] needed = [board._UiScrabble, board._WordGrid, board._TrayGrid, board._UIGameplayControls!._AutoplayToggle, GameManager.pInstance!._UiPowerUp, Manager._UiBattle, .. Manager._UiBattle._CharacterCards];
            Assert.All(needed, static element => Assert.True(element!.pInteractableInHierarchy, element.Name));
            Assert.False(Manager._UiBattle._DefeatWidget!.pVisible);
        }
        ScrabbleManager.pInstance!.SetAutoplay(true);
        run.AwaitTurns(1);
    }

    [Fact]
    public void An_open_tray_makes_room_for_the_board()
    {
        run.Enter();
        run.Hand.Wait(4f);
        UiPowerUp bar = GameManager.pInstance!._UiPowerUp!;
        run.Tap(bar._ButtonPowerupTray!);
        Assert.True(bar._PowerUpTrayPanel!.IsActive);
        ScrabbleManager.pInstance!.SetAutoplay(true);
        run.AwaitTurns(1);
        Assert.False(bar._PowerUpTrayPanel.IsActive);
    }

    /// <summary>Its panel covers the board.</summary>
    [Fact]
    public void A_started_power_up_is_given_up_when_the_game_plays_on()
    {
        run.Enter();
        run.Hand.Wait(4f);
        UiPowerUp bar = GameManager.pInstance!._UiPowerUp!;
        run.Tap(bar._ButtonPowerupTray!);
        run.Tap(bar._PowerUps[0]);
        Assert.True(bar._PowerupDataPanelWidget!.pVisible);
        ScrabbleManager.pInstance!.SetAutoplay(true);
        run.AwaitTurns(1);
        Assert.False(bar._PowerupDataPanelWidget.pVisible);
        Assert.False(ScrabbleManager.pInstance._UiScrabble!.pInteractable);
    }

    /// <summary>New letters cost the turn, and the button that confirms appears under the finger.</summary>
    [Fact]
    public void A_double_tap_uses_no_power_up()
    {
        run.Enter();
        run.Hand.Wait(4f);
        UiPowerUp bar = GameManager.pInstance!._UiPowerUp!;
        run.Tap(bar._ButtonPowerupTray!);
        run.Hand.Tap(bar._PowerUps[0]);
        run.Hand.Tap(bar._ConfirmButton!);
        run.Hand.Wait(0.6f);
        Assert.True(Manager.pBattle.Guard.IsPlayerTurn && bar._ConfirmButton!.pInteractableInHierarchy);
    }

    [Fact]
    public void A_word_that_lay_there_when_a_special_ended_the_wave_can_be_played()
    {
        run.Enter();
        run.Hand.Wait(4f);
        ScrabbleManager board = ScrabbleManager.pInstance!;
        run.LayWord(board);
        Character hero = Manager._UserCharacters[0];
        hero.pSpecialAbilities[0].SetCooldown(0);
        Manager._EnemyCharacters.ForEach(static enemy => LeaveHealth(enemy, 1f));
        Manager.InitiateSpecial(hero);
        Manager.OnCharacterClicked(Manager._EnemyCharacters[0]);
        run.PlayUntil(static () => Manager.pCurrentWave == 1 && Manager.pBattle.Guard.IsPlayerTurn, "the next wave");
        run.Hand.Wait(1f);
        Assert.True(board._UiScrabble!._PlayWordButton!.pInteractableInHierarchy);
    }

    /// <summary>While fighters act the settings can't open, but the tap counts; and the game plays on by itself only after them.</summary>
    [Fact]
    public void The_pause_is_heard_at_any_time()
    {
        run.Enter();
        run.Hand.Wait(4f);
        Manager._EnemyCharacters.ForEach(Fortify);
        UiBattle field = Manager._UiBattle!;
        ScrabbleManager.pInstance!.SetAutoplay(true);
        run.PlayUntil(() => !field.pInteractable, "the attack");
        run.Hand.Tap(field._SettingWidget!);
        run.Hand.Wait(0.1f);
        Assert.True(field.pIsPaused && field._PauseComesWidget!.pVisible && Finder.OfType<UIGameSettings>() == null);
        UIGameSettings settings = run.WaitFor<UIGameSettings>();
        Assert.False(field._PauseComesWidget.pVisible);
        run.Hand.Wait(20f);
        Assert.Equal((1, BattlePhase.PLAYER), (Manager.pBattle.TurnCount, Manager.pBattle.Guard.Phase));
        run.Tap(settings._BackButton!);
        run.AwaitTurns(2);
    }

    /// <summary>Registering leads into the forest, so the battle is lost by it.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_registers_during_a_battle_is_warned(bool isForLinking)
    {
        run.Enter();
        run.Hand.Wait(4f);
        run.Game.Tap("Settings");
        UIGameSettings settings = run.WaitFor<UIGameSettings>();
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
        Assert.True(LoginPopup.pInstance == null && Finder.OfType<UIGameSettings>()!._BtnRegister.pInteractableInHierarchy);
    }

    /// <summary>With real taps: the hero's card, then the card of the one who is hurt.</summary>
    [Fact]
    public void A_hero_heals_whose_card_is_tapped()
    {
        run.Enter();
        run.Hand.Wait(4f);
        Character healer = Manager._UserCharacters.Find(static member => member.pSpecialAbilities is [{ pData: { pType: AbilityType.HEAL, pTargetType: TargetType.FRIENDLY } }, ..])!;
        Character hurt = Manager._UserCharacters.Find(member => member != healer)!;
        healer.pSpecialAbilities[0].SetCooldown(0);
        hurt.TakeStatChange(StatType.HEALTH, -300f, display: false);
        float health = hurt.pCurrentStats._Health.pCurrentValue;
        run.Hand.Tap(healer.pCharacterCard!);
        run.Hand.Wait(0.3f);
        Assert.Equal(healer, Manager.pActiveAbilityCharacter);
        run.Hand.Tap(hurt.pCharacterCard!);
        run.PlayUntil(() => Manager.pActiveAbilityCharacter == null, "the special");
        Assert.True(hurt.pCurrentStats._Health.pCurrentValue > health);
    }

    /// <summary>With real taps, each kind that can be taken along, one after another in the same turn.</summary>
    [Fact]
    public void Every_power_up_can_be_used()
    {
        PowerUp[] owned = GameData.pInstance!.GetPowerup(free: false);
        Array.ForEach(owned, static powerUp => CommonInventoryData.pInstance.AddItem(powerUp._Id, 2));
        run.Enter();
        run.Hand.Wait(4f);
        ScrabbleManager board = ScrabbleManager.pInstance!;
        UiPowerUp bar = GameManager.pInstance!._UiPowerUp!;
        Character hurt = Manager._UserCharacters[1];
        foreach (PowerUp powerUp in owned)
        {
            powerUp.ReInitQuantity();
            int quantity = powerUp.pQuantity;
            hurt.TakeStatChange(StatType.HEALTH, powerUp is ReviveCharacter ? -100_000f : -100f, display: false);
            run.Tap(bar._ButtonPowerupTray!);
            run.Tap(bar._PowerupMenu!.pChildWidgets.Find(item => ReferenceEquals(item.pData, powerUp))!);
            run.Tap(powerUp is Brindlemoor.Battles.SwapTiles ? board.pHand[2] : hurt.pCharacterCard!);
            Assert.True(bar._ConfirmButton!.pInteractableInHierarchy, powerUp._Name);
            run.Tap(bar._ConfirmButton);
            run.Hand.Wait(1.5f);
            Assert.True(quantity - 1 == powerUp.pQuantity && powerUp.pQuantity == CommonInventoryData.pInstance.FindItem(powerUp._Id)?.Quantity, powerUp._Name);
            Assert.True(!hurt.pIsDead && board.pHand.Count == board._MaxActiveTiles && Manager.pBattle.Guard.IsPlayerTurn, powerUp._Name);
            UIBase?[] needed = [board._UiScrabble, board._WordGrid, board._TrayGrid, bar, Manager._UiBattle, .. Manager._UiBattle!._CharacterCards];
            Assert.All(needed, element => Assert.True(element!.pInteractableInHierarchy, powerUp._Name + " " + element.Name));
        }

        // New letters cost nothing but the turn.
        float health = Manager._EnemyCharacters.Sum(static enemy => enemy.pCurrentStats._Health.pCurrentValue);
        run.Tap(bar._ButtonPowerupTray!);
        run.Tap(bar._PowerUps[0]);
        run.Tap(bar._ConfirmButton!);
        Assert.False(Manager.pBattle.Guard.IsPlayerTurn);
        run.AwaitTurns(1);
        Assert.Equal(health, Manager._EnemyCharacters.Sum(static enemy => enemy.pCurrentStats._Health.pCurrentValue));
    }
}
