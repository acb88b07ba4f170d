using Brindlemoor;
using Brindlemoor.Battles;
using Brindlemoor.Battles.Rules;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using static Play.Tests.Battles.BattleRun;

namespace Play.Tests.Battles;

/// <summary>Battles as they ship, from the hub into their scene and back.</summary>
public sealed class WholeBattleTests : IDisposable
{
    private readonly BattleRun run = new();

    public void Dispose() => run.Dispose();

    [Fact]
    public void Every_level_begins()
    {
        foreach (LandData land in GameData.pInstance!._LandData)
        {
            foreach (DifficultyLevel difficulty in land._DifficultyLevels)
            {
                foreach (LevelData level in difficulty._Levels)
                {
                    run.Enter(land, difficulty, level);
                    Assert.Equal((4, level._Waves[0]._Characters.Length), (Manager._UserCharacters.Count, Manager._EnemyCharacters.Count));
                    run.Leave();
                }
            }
        }
    }

    /// <summary>One word of the real hand on the real board decides it, by the player's pointer alone.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_battle_is_fought_by_hand(bool isWon)
    {
        LevelData level = FirstLand._DifficultyLevels[0]._Levels[0];
        level._Waves = [level._Waves[0]];
        level._ModifierSelectionList.Clear();
        run.Enter(FirstLand, FirstLand._DifficultyLevels[0], level);
        run.Hand.Wait(4f);
        if (isWon)
        {
            Manager._EnemyCharacters.ForEach(static enemy => LeaveHealth(enemy, 1f));
        }
        else
        {
            Manager._UserCharacters.ForEach(static member => LeaveHealth(member, member == Manager._UserCharacters[0] ? 1f : 0f));
            Manager._EnemyCharacters.ForEach(Fortify);
        }
        run.LayWord(ScrabbleManager.pInstance!);
        run.Tap(ScrabbleManager.pInstance!._UiScrabble!._PlayWordButton!);
        Assert.False(Manager.pBattle.Guard.IsPlayerTurn);
        run.PlayUntil(static () => Manager._UiBattle!._EndTapWidget!.pVisible, "the way out");
        run.Tap(Manager._UiBattle!._EndTapWidget!);
        run.Game.LeaveResults();
        Assert.Equal(isWon, PlayerProgress.GetPlayerProgress()!.IsLevelCompleted(FirstLand, FirstLand._DifficultyLevels[0], level));
    }

    /// <summary>The second of two battles that play themselves is followed by the same hub as the first.</summary>
    [Fact]
    public void A_battle_leaves_nothing_behind()
    {
        string first = run.PlayThrough();
        Assert.Equal(first, run.PlayThrough());
    }

    /// <summary>A story that is none leads on at once.</summary>
    [Fact]
    public void Bundles_go_with_what_a_battle_made_of_them()
    {
        FirstLand._DifficultyLevels[0]._Levels[1]._IntroStorySequencePath = "RS_DATA/clearing/ClearingTree";
        run.Enter();
        var piece = new ScoringModifierData { _Type = ModifierType.DOUBLE_ATTACK, _Turns = 2, _HitFxBundlePath = "RS_DATA/clearing/ClearingWell" };
        Manager._UserCharacters.ForEach(member => FighterModifier.Attach(member.pFighter, piece));
        run.PlayUntil(static () => Manager._UserCharacters.TrueForAll(static member => member.Owner.Get<ModifierBase>()!.pHitFx != null), "the effects");
        run.Leave();
        Assert.DoesNotContain(ResourceManager.GetResourcesList(), static line => line.StartsWith("RS_DATA/clearing", StringComparison.Ordinal));
    }

    [Fact]
    public void The_player_takes_along_what_a_battle_allows()
    {
        int heal = GameData.pInstance!.GetPowerup(free: false)[0]._Id;
        CommonInventoryData.pInstance.AddItem(heal, GameData.pInstance._MaxPowerUps + 2);
        HubStage.Hub.SetState(HubState.PRE_BATTLE, new SelectedLevelInfo { _Land = FirstLand, _Difficulty = FirstLand._DifficultyLevels[0], _Level = FirstLand._DifficultyLevels[0]._Levels[0] });
        run.Tap(run.WaitFor<UiPreBattleProgression>()._BattleButton);
        run.PlayUntil(static () => BattleManager.pInstance != null && Manager.pBattle.Guard.IsFighting, "the battle");
        PowerUp taken = Manager.pBattleConfig._SelectedPowerUps!.Find(powerUp => powerUp._Id == heal)!;
        Assert.Equal(GameData.pInstance._MaxPowerUps, taken.pQuantity);
    }

    [Fact]
    public void An_end_that_is_never_shown_to_its_end_can_be_left()
    {
        run.Enter();
        Manager._UiBattle!.Get<GraphPlayer>()!.Graph = new MotionGraph { States = [new MotionState { Name = "Idle" }] };
        Manager.GameOver(false);
        run.PlayUntil(() => Manager._UiBattle._EndTapWidget!.pVisible, "the way out");
        run.Hand.Tap(Manager._UiBattle._EndTapWidget!);
        run.Game.LeaveResults();
    }

    [Fact]
    public void Pictures_that_never_end_do_not_cover_the_battle_for_ever()
    {
        run.Enter();
        Component[] pictures = [Finder.OfType<UiAbilityDisplay>(includeInactive: true)!, Finder.OfType<UiWaveWipe>(includeInactive: true)!];
        Array.ForEach(pictures, static picture => picture.Get<GraphPlayer>()!.Graph = new MotionGraph { States = [new MotionState { Name = "Idle" }] });
        Character hero = Manager._UserCharacters[0];
        hero.pSpecialAbilities[0].SetCooldown(0);
        Manager._EnemyCharacters.ForEach(static enemy => LeaveHealth(enemy, 1f));
        Manager.InitiateSpecial(hero);
        Manager.OnCharacterClicked(Manager._EnemyCharacters[0]);
        run.PlayUntil(static () => Manager.pCurrentWave == 1 && Manager.pBattle.Guard.IsFighting, "the next wave");
        Assert.All(pictures, static picture => Assert.False(picture.Owner.IsActive));
    }

    /// <summary>The figures move until the next scene takes their place.</summary>
    [Fact]
    public void A_blow_on_its_way_hits_nobody_once_the_battle_is_given_up()
    {
        run.Enter();
        ScrabbleManager.pInstance!.SetAutoplay(true);
        run.PlayUntil(static () => Manager._UserCharacters.Exists(static member => member.pAttackAnim), "an attack");
        Character attacker = Manager._UserCharacters.Find(static member => member.pAttackAnim)!;
        HubStage.Hub.SetState(HubState.MAIN);
        attacker.FireAttack();
        run.PlayUntil(() => run.IsSceneReady("Hub"), "the hub");
    }

    [Fact]
    public void A_battle_can_be_given_up_for_the_levels_or_the_title()
    {
        run.Enter();
        GameSettings.DisplaySettings(isInBattle: true);
        run.WaitFor<UIGameSettings>().LoadLevelSelection();
        run.PlayUntil(() => HubStage.Hub.pState == HubState.LEVEL_SELECTION, "the levels");
        run.Leave();
        run.Enter();
        ScrabbleManager.pInstance!.SetAutoplay(true);
        run.Hand.Wait(3f);
        GameSettings.DisplaySettings(isInBattle: true);
        run.WaitFor<UIGameSettings>().LogOut();
        run.PlayUntil(() => run.IsSceneReady("Login"), "the title");
        run.Hand.Wait(2f);
        Assert.True(BattleManager.pInstance == null && ScrabbleManager.pInstance == null && GameManager.pInstance == null);
    }
}
