/*
 * Plays battles on a FlowStage, which lists what happens as named strings in Events. A test
 * prepares the stage, calls Begin, acts through PlayWord or the battle manager, and lets time pass
 * with WaitFor, WaitUntil or Wait before it compares events, health or counters. Fighters start
 * with 800 health, and a plain word and an enemy's attack each take 100, which explains most of
 * the expected numbers.
 */
using Brindlemoor;
using Brindlemoor.Battles;
using Brindlemoor.Battles.Rules;
using Brindlemoor.Characters;

namespace Game.Tests.Battles;

/// <summary>Tests the course of a battle in its scene: which events are sent and when, and that nothing blocks the battle or happens twice.</summary>
public sealed class FlowTests
{
    /// <summary>
    /// Strength for PlayWord that fells an enemy with 800 health in one attack. Where a word has to
    /// be ignored, an enemy that is still standing proves it.
    /// </summary>
    private const float DEADLY = 10f;

    [Fact]
    public void A_turn_sends_its_events_in_order()
    {
        using var stage = new FlowStage();
        stage.Begin();
        stage.PlayWord();
        // These two events are sent before any time passes; the rest of the turn needs WaitFor.
        Assert.Equal(["wave", "attack"], stage.Events);
        stage.WaitFor("turn");
        Assert.Equal(["wave", "attack", "enemies", "end of attack", "turn"], stage.Events);
        Assert.Equal((700f, 700f, 1), (Health(stage.Hero), Health(stage.Enemies[0]), stage.Manager.pBattle.TurnCount));
    }

    [Fact]
    public void An_exception_in_a_visual_effect_does_not_stop_the_battle()
    {
        using var stage = new FlowStage();
        stage.Begin();
        // The handler runs in the middle of the turn. If its exception ended the battle's routine,
        // "turn" would not come and the count would stay 0.
        BattleManager.EnemyAttackPhaseStarted += static () => throw new InvalidOperationException("a broken effect");
        stage.PlayWord();
        stage.WaitFor("turn");
        Assert.Equal(1, stage.Manager.pBattle.TurnCount);
    }

    [Fact]
    public void Words_specials_and_power_ups_are_ignored_outside_the_players_turn()
    {
        using var stage = new FlowStage();
        HealCharacter heal = new SceneObject("Heal").Add<HealCharacter>();
        heal._TargetType = TargetType.FRIENDLY_AOE;
        int startedCount = 0;
        PowerUp.Initiated += _ => startedCount++;
        stage.Begin();
        stage.PlayWord();
        // Stops in the enemies' phase, where the next three calls must have no effect.
        stage.WaitFor("enemies");
        heal.Initialize();
        stage.Manager.InitiateSpecial(stage.Hero);
        stage.PlayWord(DEADLY);
        Assert.Equal((0, null), (startedCount, stage.Manager.pActiveAbilityCharacter));
        stage.WaitFor("turn");
        // The 100 lost come from the first word alone; the deadly one would have felled the enemy.
        Assert.Equal(700f, Health(stage.Enemies[0]));
        heal.Initialize();
        Assert.Equal(1, startedCount);
        // While the player aims a power-up, clicks on fighters have another meaning.
        stage.Manager.InitiateSpecial(stage.Hero);
        Assert.DoesNotContain("aim", stage.Events);
    }

    [Fact]
    public void Enemies_that_begin_have_their_turn_first()
    {
        using var stage = new FlowStage(enemiesBegin: true);
        stage.Begin();
        stage.PlayWord(DEADLY);
        // Starts the routine of the opening attack once more. The enemies must still attack only
        // once, so the hero ends at 700 and not at 600.
        stage.Manager.StartRoutine(stage.Manager.InitialWaitBeforeEnemyAttack());
        stage.WaitFor("turn");
        Assert.Equal(["wave", "enemies", "end of attack", "turn"], stage.Events);
        Assert.Equal((700f, 800f), (Health(stage.Hero), Health(stage.Enemies[0])));
    }

    [Fact]
    public void A_special_that_clears_a_wave_starts_the_next_one_once()
    {
        using var stage = new FlowStage(waves: 2);
        stage.Begin();
        UseSpecial(stage);
        // Played while the special is running, so it must not add an "attack" to the events.
        stage.PlayWord(DEADLY);
        stage.WaitFor("end of wave");
        Assert.Equal(["wave", "aim", "special", "enemy falls", "end of special", "end of wave"], stage.Events);
        // Waves count from 0, so this is the second one, already current when the end of the first
        // is sent.
        Assert.Equal(1, stage.Manager.pCurrentWave);
        // Ignored as well, between the waves. Otherwise the events checked last would hold a
        // second "attack".
        stage.PlayWord(DEADLY);
        stage.WaitUntil(() => stage.Phase == BattlePhase.PLAYER);
        Assert.Equal(1, stage.Manager.pCurrentWave);
        stage.PlayWord(DEADLY);
        stage.WaitFor("victory");
        // Gives a second victory time to show up. Skip(6) then leaves out the six events checked
        // above.
        stage.Wait(5f);
        Assert.Equal(["wave", "attack", "enemy falls", "victory"], stage.Events.Skip(6));
    }

    [Fact]
    public void A_display_that_never_ends_does_not_block_the_battle()
    {
        using var stage = new FlowStage();
        SceneObject banner = SceneObject.NewElement("Banner");
        // The display sits on an inactive object and doesn't finish, so the special has to end
        // without it, and only once.
        banner.IsActive = false;
        banner.Add<UiAbilityDisplay>();
        stage.Begin();
        UseSpecial(stage);
        stage.Wait(1f);
        Assert.DoesNotContain("end of special", stage.Events);
        stage.WaitFor("victory");
        Assert.Equal(1, stage.Events.Count(static battleEvent => battleEvent == "end of special"));
    }

    [Fact]
    public void An_attack_hits_even_if_its_animation_has_no_hit_event()
    {
        using var stage = new FlowStage();
        GraphPlayer animator = stage.Hero.Owner.Add<GraphPlayer>();
        // The graph knows the trigger but has no state for an attack, so nothing plays that could
        // send a hit event.
        animator.Graph = new MotionGraph
        {
            Parameters = [new MotionParameter { Name = "tAttack", Kind = ParameterKind.Trigger }],
            States = [new MotionState { Name = "Idle" }],
        };
        // The animator was added after the stage had created the hero, so the hero is initialized
        // again to take it in.
        stage.Hero.Initialize(stage.Hero.pCharacterData, null, Team.PLAYER, -1, 0);
        stage.Begin();
        stage.PlayWord();
        stage.Wait(1f);
        // After one second the attack still waits for its hit. By the next turn the hit has landed
        // without the event, and the flag is cleared.
        Assert.Equal((true, 800f), (stage.Hero.pAttackAnim, Health(stage.Enemies[0])));
        stage.WaitFor("turn");
        Assert.Equal((false, 700f), (stage.Hero.pAttackAnim, Health(stage.Enemies[0])));
    }

    [Fact]
    public void A_fallen_hero_is_revived_by_a_power_up()
    {
        using var stage = new FlowStage();
        ReviveCharacter revive = new SceneObject("Revive").Add<ReviveCharacter>();
        (revive._Id, revive._TargetType, revive._TargetsLivingCharacters, revive._TargetsDeadCharacters) =
            (FlowStage.POWER_UP, TargetType.FRIENDLY_AOE, false, true);
        // With two in stock, the quantity shows whether one was spent: it stays 2 after the
        // refusal and is 1 after the use.
        CommonInventoryData.pInstance.AddItem(FlowStage.POWER_UP, 2);
        int refusedCount = 0;
        PowerUp.Invalid += _ => refusedCount++;
        stage.Begin();
        // Refused, because this power-up takes only dead targets and nobody has fallen yet.
        revive.Initialize();
        Assert.Equal((1, 2), (refusedCount, revive.pQuantity));
        stage.Hero.TakeStatChange(StatType.HEALTH, -800f, display: false);
        revive.Initialize();
        revive.Use();
        Assert.Equal((false, 400f, 1), (stage.Hero.pIsDead, Health(stage.Hero), revive.pQuantity));
    }

    [Fact]
    public void A_defeated_team_can_be_revived_and_still_win()
    {
        using var stage = new FlowStage();
        // Each call of GetReviveItemID returns the next of these IDs, then 0 when none is left.
        GameData.pInstance!._ReviveCostItemIDs = [41, 42];
        stage.Begin();
        // Leaves 50 health, so that the enemies' next attack of 100 defeats the team.
        stage.Hero.TakeStatChange(StatType.HEALTH, -750f, display: false);
        stage.Manager.pAutoplayLoop = true;
        stage.PlayWord();
        stage.WaitFor("defeat");
        Assert.DoesNotContain("end of attack", stage.Events);
        Assert.Equal((41, 42, 0), (stage.Game.GetReviveItemID(), stage.Game.GetReviveItemID(), stage.Game.GetReviveItemID()));
        stage.Manager.ReviveBattle();
        // The battle is already running again, so this call must do nothing, or "revival" would be
        // listed twice.
        stage.Manager.ReviveBattle();
        Assert.Equal((800f, BattlePhase.PLAYER, false), (Health(stage.Hero), stage.Phase, stage.Manager.pAutoplayLoop));
        stage.PlayWord(DEADLY);
        stage.WaitFor("victory");
        Assert.Equal(["defeat", "revival", "attack", "enemy falls", "victory"], stage.Events.Skip(stage.Events.IndexOf("defeat")));
        // A won battle can't be revived, so no event may follow the victory.
        stage.Manager.ReviveBattle();
        Assert.Equal("victory", stage.Events[^1]);
    }

    [Fact]
    public void A_victory_shows_the_results_with_the_loot()
    {
        using var stage = new FlowStage(enemies: 2);
        var states = new List<GameState>();
        stage.Game.OnGameStateChanged += states.Add;
        stage.Begin();
        stage.Enemies[0].TakeStatChange(StatType.HEALTH, -800f, display: false);
        // This enemy is already dead, so the blow must not count as another fall. The word fells
        // the second enemy, which makes two.
        stage.Enemies[0].TakeStatChange(StatType.HEALTH, -800f, display: false);
        stage.PlayWord(DEADLY);
        stage.WaitFor("victory");
        Assert.Equal(2, stage.Events.Count(static battleEvent => battleEvent == "enemy falls"));
        stage.WaitUntil(() => states.Count == 3);
        Assert.Equal([GameState.RESULTS, GameState.RESULTS, GameState.RESULTS], states);
        Assert.Equal(FlowStage.LOOT, Assert.Single(stage.Game._CollectedLootBoxList)._ItemID);
    }

    [Theory]
    [InlineData(false, "DEAL_DAMAGE_ENEMIES 2000")]
    [InlineData(true, "DEAL_DAMAGE_ENEMIES 3200, USE_WUMBLES 1 ANY, USE_ONLY_LEADER 1 ANY, DEFEAT_WITHOUT_MODIFIER 1 00, DEFEAT_WITHOUT_ANY_POWERUP 1 00")]
    public void The_end_of_a_battle_counts_for_missions(bool won, string expected)
    {
        using var stage = new FlowStage(waves: 2, enemies: 2);
        var missionCounts = new List<string>();
        stage.Begin();
        // Two enemies lose 800 each, 1600 in the first wave. The second wave adds 400 in the lost
        // battle, 2000 in total, or twice 800 in the won one, 3200.
        Strike(stage.Enemies, 800f);
        stage.PlayWord();
        stage.WaitUntil(() => stage.Manager.pCurrentWave == 1 && stage.Phase == BattlePhase.PLAYER);
        stage.Enemies[0].TakeStatChange(StatType.HEALTH, won ? -800f : -400f, display: false);
        stage.Manager.pBattle.MissionCounter = (task, count, attribute) =>
        {
            missionCounts.Add($"{task} {count} {attribute}".TrimEnd());
            return true;
        };
        if (won)
        {
            stage.Enemies[1].TakeStatChange(StatType.HEALTH, -800f, display: false);
            // Drops what the last blow has reported, so that only the counts from GameOver are
            // compared.
            missionCounts.Clear();
        }
        stage.Manager.GameOver(won);
        // A repeated end must not report its counts again.
        stage.Manager.GameOver(won);
        Assert.Equal(expected, string.Join(", ", missionCounts));
        Assert.Equal(won, stage.Game._BonusObjectiveCompleted);
    }

    private static void Strike(List<Character> fighters, float damage) =>
        fighters.ForEach(fighter => fighter.TakeStatChange(StatType.HEALTH, -damage, display: false));

    private static float Health(Character character) => character.pCurrentStats._Health.pCurrentValue;

    private static void UseSpecial(FlowStage stage)
    {
        stage.Manager.InitiateSpecial(stage.Hero);
        stage.Manager.OnCharacterClicked(stage.Enemies[0]);
    }
}
