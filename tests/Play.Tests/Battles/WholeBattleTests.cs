/*
 * Drives whole battles through one BattleRun. The test framework creates the class anew for each
 * test case, so a case starts with its own run, and Dispose ends it afterwards. Most tests enter a
 * battle, bring it quickly to the moment of interest by setting health, cooldowns or animation
 * graphs directly, and then wait for the game to react. Manager and the helpers such as SetHealth
 * are usable without a prefix through the static import of BattleRun. A battle has to be entered
 * before its manager or its scrabble board is used.
 */
using Brindlemoor;
using Brindlemoor.Battles;
using Brindlemoor.Battles.Rules;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using static Play.Tests.Battles.BattleRun;

namespace Play.Tests.Battles;

/// <summary>Battles with the content that ships, from the hub into the battle scene and back.</summary>
public sealed class WholeBattleTests : IDisposable
{
    private readonly BattleRun run = new();

    public void Dispose() => run.Dispose();

    [Fact]
    public void Every_level_can_be_started()
    {
        foreach (LandData land in GameData.pInstance!._LandData)
        {
            foreach (DifficultyLevel difficulty in land._DifficultyLevels)
            {
                foreach (LevelData level in difficulty._Levels)
                {
                    run.Enter(land, difficulty, level);
                    // Both counts are compared as one pair, so a failure shows team and enemies
                    // together. Only the first wave is compared, because later waves have not
                    // appeared yet.
                    Assert.Equal((4, level._Waves[0]._Characters.Length), (Manager._UserCharacters.Count, Manager._EnemyCharacters.Count));
                    run.Leave();
                }
            }
        }
    }

    /// <summary>One real word on the real board decides the battle, played only through pointer input.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_battle_can_be_won_or_lost_with_one_word(bool isWon)
    {
        LevelData level = FirstLand._DifficultyLevels[0]._Levels[0];
        // With a single wave left, defeating its enemies ends the battle instead of bringing up
        // the next wave.
        level._Waves = [level._Waves[0]];
        level._ModifierSelectionList.Clear();
        run.Enter(FirstLand, FirstLand._DifficultyLevels[0], level);
        run.Hand.Wait(4f);
        if (isWon)
        {
            // One point of health each lets a single word defeat the whole wave.
            Manager._EnemyCharacters.ForEach(static enemy => SetHealth(enemy, 1f));
        }
        else
        {
            // Only the first member is left standing, with one point of health, so the enemies'
            // next hit loses the battle. The enemies are strengthened because they must survive
            // the word, or this case would be won as well.
            Manager._UserCharacters.ForEach(static member => SetHealth(member, member == Manager._UserCharacters[0] ? 1f : 0f));
            Manager._EnemyCharacters.ForEach(Fortify);
        }
        run.LayWord(ScrabbleManager.pInstance!);
        run.Tap(ScrabbleManager.pInstance!._UiScrabble!._PlayWordButton!);
        // Playing the word must take the turn from the player before the test waits for anything
        // else.
        Assert.False(Manager.pBattle.Guard.IsPlayerTurn);
        run.WaitUntil(static () => Manager._UiBattle!._EndTapWidget!.pVisible);
        run.Tap(Manager._UiBattle!._EndTapWidget!);
        if (!isWon)
        {
            // After the revival, autoplay takes the first turn as usual.
            run.WaitUntil(static () => ResultRun.IsSeen<UiResultScreenLose>() && ResultRun.Results._LoseUi._ReviveBtn.pInteractable);
            // The button is tapped only once it is interactable, which may be later than the
            // moment when the screen appears.
            run.Tap(ResultRun.Results._LoseUi._ReviveBtn);
            run.WaitUntil(static () => Manager.pBattle.Guard.IsPlayerTurn);
            ScrabbleManager.pInstance!.SetAutoplay(true);
            // The turn was the player's just before, so autoplay must have taken it over within
            // the call itself.
            Assert.False(Manager.pBattle.Guard.IsPlayerTurn);
            // The revived battle is ended as lost, so that both cases reach the results, which are
            // left in the same way.
            run.Game.End(isWon: false);
        }
        run.Game.LeaveResults();
        // The level counts as completed only in the won case; a defeat must leave it open even
        // though the player was revived in between.
        Assert.Equal(isWon, PlayerProgress.GetPlayerProgress()!.IsLevelCompleted(FirstLand, FirstLand._DifficultyLevels[0], level));
    }

    /// <summary>Plays two battles on autoplay; the hub must be the same after both.</summary>
    [Fact]
    public void A_battle_releases_its_objects_listeners_and_bundles()
    {
        // The first battle serves as the baseline: whatever stays loaded after one battle is in
        // both texts, and only what the second one leaves behind in addition makes them differ.
        string first = run.PlayThrough();
        Assert.Equal(first, run.PlayThrough());
    }

    /// <summary>The level's intro story is no valid story, so it is skipped at once, but its bundle must be released as well.</summary>
    [Fact]
    public void Bundles_are_released_with_the_objects_of_a_battle()
    {
        // This path and the effect's path below lie in the same bundle, so the check at the end
        // covers the story and the effects at once.
        FirstLand._DifficultyLevels[0]._Levels[1]._IntroStorySequencePath = "RS_DATA/clearing/ClearingTree";
        run.Enter();
        var piece = new ScoringModifierData { _Type = ModifierType.DOUBLE_ATTACK, _Turns = 2, _HitFxBundlePath = "RS_DATA/clearing/ClearingWell" };
        Manager._UserCharacters.ForEach(member => FighterModifier.Attach(member.pFighter, piece));
        // The effects come from a bundle and appear some time after the modifiers were attached,
        // so each member's effect is awaited.
        run.WaitUntil(static () => Manager._UserCharacters.TrueForAll(static member => member.Owner.Get<ModifierBase>()!.pHitFx != null));
        // An effect disappears with its modifier.
        SceneObject effect = Manager._UserCharacters[0].Owner.Get<ModifierBase>()!.pHitFx!;
        FighterModifier modifier = Manager.pBattle.Modifiers.First(static modifier => modifier.Fighter == Manager._UserCharacters[0].pFighter);
        // The loop runs until the battle has dropped the modifier, so it doesn't depend on how
        // many calls use up the two turns.
        while (Manager.pBattle.Modifiers.Contains(modifier))
        {
            modifier.Apply();
        }
        // The object is destroyed with a delay. The variable still refers to it, but a destroyed
        // object compares equal to null.
        run.Hand.Wait(0.1f);
        Assert.True(effect == null);
        run.Leave();
        Assert.DoesNotContain(ResourceManager.GetResourcesList(), static line => line.StartsWith("RS_DATA/clearing", StringComparison.Ordinal));
    }

    [Fact]
    public void The_player_takes_no_more_power_ups_than_allowed()
    {
        int healId = GameData.pInstance!.GetPowerup(free: false)[0]._Id;
        // The player owns at least two more than allowed, so the limit and not the stock decides:
        // with a limit of 3, at least 5 are owned and 3 may be taken.
        CommonInventoryData.pInstance.AddItem(healId, GameData.pInstance._MaxPowerUps + 2);
        HubStage.Hub.SetState(
            HubState.PRE_BATTLE,
            new SelectedLevelInfo { _Land = FirstLand, _Difficulty = FirstLand._DifficultyLevels[0], _Level = FirstLand._DifficultyLevels[0]._Levels[0] });
        run.Tap(run.WaitFor<UiPreBattleProgression>()._BattleButton);
        // The instance is checked first because the battle scene is still loading during the first
        // polls.
        run.WaitUntil(static () => BattleManager.pInstance != null && Manager.pBattle.Guard.IsFighting);
        PowerUp taken = Manager.pBattleConfig._SelectedPowerUps!.Find(powerUp => powerUp._Id == healId)!;
        Assert.Equal(GameData.pInstance._MaxPowerUps, taken.pQuantity);
    }

    [Fact]
    public void A_battle_can_be_left_even_if_its_end_animation_never_stops()
    {
        run.Enter();
        // The new graph knows nothing but an idle state, so the battle can't rely on its end
        // animation to report that it has finished.
        Manager._UiBattle!.Get<GraphPlayer>()!.Graph = new MotionGraph { States = [new MotionState { Name = "Idle" }] };
        Manager.GameOver(false);
        run.WaitUntil(() => Manager._UiBattle._EndTapWidget!.pVisible);
        run.Hand.Tap(Manager._UiBattle._EndTapWidget!);
        run.Game.LeaveResults();
    }

    [Fact]
    public void Animations_that_never_stop_do_not_cover_the_battle_forever()
    {
        run.Enter();
        // Inactive objects are included because neither picture needs to be on screen at this
        // point.
        Component[] pictures = [Finder.OfType<UiAbilityDisplay>(includeInactive: true)!, Finder.OfType<UiWaveWipe>(includeInactive: true)!];
        Array.ForEach(pictures, static picture => picture.Get<GraphPlayer>()!.Graph = new MotionGraph { States = [new MotionState { Name = "Idle" }] });
        Character hero = Manager._UserCharacters[0];
        hero.pSpecialAbilities[0].SetCooldown(0);
        // The special attack then clears the first wave, so one action calls for both the
        // ability's picture and the change of waves.
        Manager._EnemyCharacters.ForEach(static enemy => SetHealth(enemy, 1f));
        Manager.InitiateSpecial(hero);
        Manager.OnCharacterClicked(Manager._EnemyCharacters[0]);
        // Waves are counted from zero, so 1 is the second wave. It is reached only if neither
        // picture holds up the battle.
        run.WaitUntil(static () => Manager.pCurrentWave == 1 && Manager.pBattle.Guard.IsFighting);
        Assert.All(pictures, static picture => Assert.False(picture.Owner.IsActive));
    }

    /// <summary>The characters keep moving until the next scene replaces the battle.</summary>
    [Fact]
    public void An_attack_that_ends_after_the_battle_was_left_causes_no_error()
    {
        run.Enter();
        ScrabbleManager.pInstance!.SetAutoplay(true);
        run.WaitUntil(static () => Manager._UserCharacters.Exists(static member => member.pAttackAnim));
        Character attacker = Manager._UserCharacters.Find(static member => member.pAttackAnim)!;
        HubStage.Hub.SetState(HubState.MAIN);
        // The hit is fired by hand after the hub was requested, while the attacker of the old
        // scene still exists.
        attacker.FireAttack();
        run.WaitUntil(() => run.IsSceneReady("Hub"));
    }

    [Fact]
    public void A_battle_can_be_given_up_for_the_levels_or_the_title()
    {
        run.Enter();
        GameSettings.DisplaySettings(isInBattle: true);
        run.WaitFor<UIGameSettings>().LoadLevelSelection();
        run.WaitUntil(() => HubStage.Hub.pState == HubState.LEVEL_SELECTION);
        run.Leave();
        run.Enter();
        // Autoplay keeps the battle busy, so the logout comes in the middle of the action and not
        // during a quiet turn.
        ScrabbleManager.pInstance!.SetAutoplay(true);
        run.Hand.Wait(3f);
        GameSettings.DisplaySettings(isInBattle: true);
        run.WaitFor<UIGameSettings>().LogOut();
        run.WaitUntil(() => run.IsSceneReady("Login"));
        run.Hand.Wait(2f);
        // After the logout, no manager of the battle or the game may be left, as the next player
        // starts from the title.
        Assert.True(BattleManager.pInstance == null && ScrabbleManager.pInstance == null && GameManager.pInstance == null);
    }
}
