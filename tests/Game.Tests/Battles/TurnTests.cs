/*
 * Plays whole turns of a battle without a screen and checks the order of their steps as well as
 * the resulting health. PlayTurn and PlayEnemyTurn yield steps, which RunSteps goes through and
 * joins into one text, so a missing or additional step shows up in the comparison. The guard
 * decides who may act: a wave is started, the player's turn used, and an ended battle can be
 * revived. A basic attack takes 100 and the word used here adds half of that, from a usual health
 * of 800.
 */
using Brindlemoor.Battles;
using Brindlemoor.Battles.Rules;
using Brindlemoor.Characters;

namespace Game.Tests.Battles;

public sealed class TurnTests
{
    /// <summary>
    /// With the bonus of one half an attack takes 100 + 50 = 150. Tests that need modifiers or
    /// autoplay derive a copy with "with", so this shared turn stays unchanged.
    /// </summary>
    private static readonly PlayedTurn Word = new(HasWords: true, AttackBonusFraction: 0.5f, []);

    [Fact]
    public void The_steps_of_a_turn_run_in_order()
    {
        using var stage = new BattleStage();
        Fighter member = stage.Add(Team.PLAYER);
        Fighter enemy = stage.Add(Team.ENEMY, null, BattleStage.Ability(AbilityType.DAMAGE, TargetType.ENEMY_AOE));
        AddTargetSettings(stage, AbilityType.DAMAGE, TargetType.ENEMY_AOE, new AOEDamageAbilityTargetSettings());
        // The wave begins with the player, whose turn has to be claimed from the guard before it
        // is played.
        stage.Battle.Guard.StartWave(enemiesBegin: false);
        Assert.True(stage.Battle.Guard.TryUsePlayerTurn());
        Assert.Equal(
            "TURN_BEGINS, modifier, MODIFIERS_SETTLE, PARTY_GATHERS, member strikes, PARTY_IS_DONE, ENEMIES_BEGIN, enemy special, enemy strikes, TURN_ENDS",
            BattleStage.RunSteps(stage.Battle.PlayTurn(Word with { Modifiers = [Piece(ModifierType.WORD_MULTIPLIER, TargetType.SELF, 2f)] })));

        // The enemy loses 100 for the attack and twice the word's 50; the party member loses 50 by the special and 100 by the
        // attack.
        Assert.Equal((600f, 650f), (enemy.Stats._Health.pCurrentValue, member.Stats._Health.pCurrentValue));
        // After the enemies the turn is back with the player, and the full round has been counted
        // once.
        Assert.Equal((BattlePhase.PLAYER, 1), (stage.Battle.Guard.Phase, stage.Battle.TurnCount));
    }

    [Fact]
    public void Modifiers_that_clear_the_wave_leave_nothing_to_attack()
    {
        using var stage = new BattleStage();
        Fighter member = stage.Add(Team.PLAYER);
        Fighter enemy = stage.Add(Team.ENEMY);
        // The effect would expire at the end of one turn. The bomb's 900 exceeds the enemy's 800
        // health, the wave ends early, and the effect must still be there.
        member.Effects.ApplyStatusEffect(SpecialTests.Control(12, enemy, turns: 1), 0);
        BoardModifier bomb = Piece(ModifierType.BOMB_ATTACK, TargetType.ENEMY_AOE, 900f);
        Assert.Equal(
            "TURN_BEGINS, modifier, MODIFIERS_SETTLE, PARTY_IS_DONE, WAVE_IS_CLEARED",
            BattleStage.RunSteps(stage.Battle.PlayTurn(Word with { Modifiers = [bomb] })));
        Assert.Single(member.Effects.pActiveEffects);
    }

    [Fact]
    public void A_turn_without_words_goes_straight_to_the_enemies()
    {
        // Without words the party neither gathers nor strikes, but the enemies still take their
        // turn.
        using var stage = new BattleStage();
        stage.Add(Team.PLAYER);
        stage.Add(Team.ENEMY);
        Assert.Equal(
            "TURN_BEGINS, PARTY_IS_DONE, ENEMIES_BEGIN, enemy strikes, TURN_ENDS",
            BattleStage.RunSteps(stage.Battle.PlayTurn(new PlayedTurn(HasWords: false, 0f, []))));
    }

    /// <summary>Otherwise a single modifier would last for as long as the game plays automatically.</summary>
    [Fact]
    public void Modifiers_also_expire_in_turns_without_the_players_words()
    {
        using var stage = new BattleStage();
        Fighter member = stage.Add(Team.PLAYER);
        stage.Add(Team.ENEMY);
        FighterModifier.Attach(member, new ScoringModifierData { _Type = ModifierType.INVULNERABILITY, _Turns = 2 });
        List<bool> isSafe = [];
        // One turn is played automatically and the other has no words. Both have to count, so a
        // modifier of two turns survives the first and is gone after the second.
        foreach (PlayedTurn turn in new[] { Word with { Autoplay = AIDifficulty.EASY }, new PlayedTurn(HasWords: false, 0f, []) })
        {
            BattleStage.RunSteps(stage.Battle.PlayTurn(turn));
            isSafe.Add(member.HasModifier(ModifierType.INVULNERABILITY));
        }
        Assert.Equal([true, false], isSafe);
    }

    /// <summary>This is what the board promises, and it holds for that word only.</summary>
    [Fact]
    public void Two_golden_letters_count_four_times()
    {
        using var stage = new BattleStage();
        stage.Add(Team.PLAYER);
        Fighter enemy = stage.Add(Team.ENEMY);
        // A function rather than a variable, so that the two pieces don't share one data object.
        BoardModifier Golden() => Piece(ModifierType.WORD_MULTIPLIER, TargetType.SELF, 2f);
        BattleStage.RunSteps(stage.Battle.PlayTurn(Word with { Modifiers = [Golden(), Golden()] }));
        // The multipliers multiply each other: 2 x 2 = 4 times the bonus of 50, while the basic
        // 100 is counted once. That leaves 500, and the next word takes the plain 150 again.
        Assert.Equal(800f - 100f - (4f * 50f), enemy.Stats._Health.pCurrentValue);
        BattleStage.RunSteps(stage.Battle.PlayTurn(Word));
        Assert.Equal(500f - 150f, enemy.Stats._Health.pCurrentValue);
    }

    [Fact]
    public void The_chosen_target_is_taken_until_it_falls()
    {
        using var stage = new BattleStage();
        stage.Add(Team.PLAYER);
        stage.Add(Team.PLAYER);
        Fighter first = stage.Add(Team.ENEMY);
        // With 100 health the chosen enemy falls to the first member's 150. The second member then
        // turns to the other enemy and leaves it 800 - 150 = 650.
        Fighter chosen = stage.Add(Team.ENEMY, row => row._Health = 100f);
        stage.Battle.ChosenTarget = chosen;
        BattleStage.RunSteps(stage.Battle.PlayTurn(Word));
        Assert.True(chosen.IsDead);
        Assert.Equal(650f, first.Stats._Health.pCurrentValue);
    }

    /// <summary>Speed may give a second strike, and so does a modifier, which has no effect on enemies.</summary>
    [Theory]
    [InlineData(Team.PLAYER, 0f, false, 1)]
    [InlineData(Team.PLAYER, 100f, false, 2)]
    [InlineData(Team.PLAYER, 0f, true, 2)]
    [InlineData(Team.ENEMY, 100f, false, 2)]
    [InlineData(Team.ENEMY, 0f, true, 1)]
    public void Fast_fighters_strike_twice(Team team, float speed, bool hasModifier, int expected)
    {
        using var stage = new BattleStage(speed > 0f ? [99f, 0f, 0f, 99f, 0f, 0f, 99f] : []);
        Fighter member = stage.Add(Team.PLAYER);
        Fighter enemy = stage.Add(Team.ENEMY);
        Fighter fastFighter = team == Team.PLAYER ? member : enemy;
        fastFighter.Stats._Speed.pCurrentValue = speed;
        if (hasModifier)
        {
            fastFighter.Modifiers.Add(new ScoringModifierData { _Type = ModifierType.DOUBLE_ATTACK });
        }
        // Counts the strikes of the tested fighter alone, as the other side also strikes during
        // the turn.
        Assert.Equal(expected, stage.Battle.PlayTurn(Word).Count(step => step is StrikeStep strike && strike.Attacker == fastFighter));
    }

    [Fact]
    public void A_frozen_enemy_does_nothing_and_a_cursed_one_heals_nobody()
    {
        using var stage = new BattleStage();
        stage.Add(Team.PLAYER);
        Fighter frozen = stage.Add(Team.ENEMY, null, BattleStage.Ability(AbilityType.HEAL, TargetType.SELF));
        Fighter cursed = stage.Add(Team.ENEMY, null, BattleStage.Ability(AbilityType.HEAL, TargetType.SELF));
        AddTargetSettings(stage, AbilityType.HEAL, TargetType.SELF, new SelfHealAbilityTargetSettings { _CriticalHealthPercentage = 1f });
        frozen.Modifiers.Add(new ScoringModifierData { _Type = ModifierType.FREEZE_ENEMY });
        cursed.Modifiers.Add(new ScoringModifierData { _Type = ModifierType.CURSED });
        // The loss makes healing visible: if the curse had no effect, the health would rise above
        // 400 again.
        cursed.ChangeStat(StatType.HEALTH, -400f, isDisplayed: false);
        // There are two enemies but one special and one strike, so the frozen one took no step at
        // all. The cursed one does use its special, just without a result.
        Assert.Equal("ENEMIES_BEGIN, enemy special, enemy strikes, TURN_ENDS", BattleStage.RunSteps(stage.Battle.PlayEnemyTurn()));
        Assert.Equal(400f, cursed.Stats._Health.pCurrentValue);
    }

    /// <summary>The enemies lose the rest of their turn; the party loses only that special.</summary>
    [Fact]
    public void A_special_without_a_target_is_lost()
    {
        using var stage = new BattleStage();
        stage.Add(Team.PLAYER, null, BattleStage.Ability(AbilityType.DAMAGE, TargetType.ENEMY));
        stage.Add(Team.ENEMY, null, BattleStage.Ability(AbilityType.DAMAGE, TargetType.ENEMY));
        AddTargetSettings(stage, AbilityType.DAMAGE, TargetType.ENEMY, new DamageAbilityTargetSettings());
        // The party member still strikes after its lost special, whereas no strike follows that of
        // the enemy. Autoplay is what makes the party use specials during the turn.
        Assert.Equal(
            "TURN_BEGINS, PARTY_GATHERS, member special, member strikes, PARTY_IS_DONE, ENEMIES_BEGIN, enemy special, TURN_ENDS",
            BattleStage.RunSteps(stage.Battle.PlayTurn(Word with { Autoplay = AIDifficulty.EASY })));
    }

    [Fact]
    public void A_defeated_party_ends_the_turn_and_continues_when_it_is_revived()
    {
        using var stage = new BattleStage();
        // A health of 50 doesn't survive a single attack of 100.
        Fighter member = stage.Add(Team.PLAYER, row => row._Health = 50f);
        stage.Add(Team.ENEMY);
        stage.Battle.Guard.StartWave(enemiesBegin: true);
        Assert.Equal("ENEMIES_BEGIN, enemy strikes, PARTY_IS_DEFEATED", BattleStage.RunSteps(stage.Battle.PlayEnemyTurn()));
        // A revival needs a battle that has ended, so the guard is told first.
        Assert.True(stage.Battle.Guard.TryEnd());
        stage.Battle.Revive();
        // The member is back at its full 50 and the player may act. The interrupted round was not
        // counted.
        Assert.Equal((50f, BattlePhase.PLAYER, 0), (member.Stats._Health.pCurrentValue, stage.Battle.Guard.Phase, stage.Battle.TurnCount));
    }

    [Fact]
    public void Poison_that_clears_the_wave_saves_the_party_from_the_enemies()
    {
        using var stage = new BattleStage();
        Fighter member = stage.Add(Team.PLAYER);
        Fighter enemy = stage.Add(Team.ENEMY);
        // The strike leaves 800 - 150 = 650, which the 700 at the start of the enemy's turn
        // exceeds. Neither would be enough alone, so the order of strike and poison matters.
        var changer = new StatChanger(StatType.HEALTH, 700f, StatType.NONE, 0f);
        enemy.Effects.ApplyStatusEffect(new OverTimeEffect(1, 1, 1, 3, TickPhase.START, member, changer, 100f, TargetType.ENEMY), 0);
        Assert.EndsWith("member strikes, PARTY_IS_DONE, WAVE_IS_CLEARED", BattleStage.RunSteps(stage.Battle.PlayTurn(Word)));
    }

    [Fact]
    public void The_guard_rejects_actions_out_of_turn_and_repeated_ends()
    {
        var guard = new BattleGuard();
        // A chain of "or" stops at the first true, so the assertion passes only if all of the
        // calls were made and rejected.
        Assert.False(guard.TryUsePlayerTurn() || guard.TryCompleteWave() || guard.TryRevive());
        guard.StartWave(enemiesBegin: false);
        Assert.True(guard.TryUsePlayerTurn());
        Assert.False(guard.TryUsePlayerTurn());
        Assert.True(guard.TryBeginEnemyTurn());
        Assert.False(guard.TryUsePlayerTurn());
        Assert.True(guard.TryCompleteWave());
        // A completed wave refuses to be completed again and gives the turn to nobody, but the
        // battle can still be ended.
        Assert.False(guard.TryCompleteWave() || guard.TryUsePlayerTurn() || guard.TryGiveTurnToPlayer());
        Assert.True(guard.TryEnd());
        Assert.False(guard.TryEnd() || guard.TryUsePlayerTurn());
        // Reviving leads straight back to the player's turn, without starting a new wave.
        Assert.True(guard.TryRevive() && guard.IsPlayerTurn);
    }

    /// <summary>
    /// Creates new modifier data for each call, valid for one turn. The trigger animation is
    /// switched on for all pieces made here.
    /// </summary>
    private static BoardModifier Piece(ModifierType type, TargetType target, float amount) =>
        new(default, new ScoringModifierData { _Type = type, _TargetType = target, _BaseAmount = amount, _Turns = 1, _ShowTriggerAnimation = true });

    /// <summary>
    /// Registers how the enemies' AI treats one kind of special. The ability type and target type
    /// have to be those of the special that the test gave the enemy.
    /// </summary>
    private static void AddTargetSettings(BattleStage stage, AbilityType type, TargetType target, AIAbilityTargetSettings settings) =>
        stage.Ai._AbilityTargetSettings.Add(new TargetSettingsMap { _AbilityType = type, _TargetType = target, _Settings = settings });
}
