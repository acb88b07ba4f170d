/*
 * Checks what board modifiers do to fighters and to the battle, at once and over the following
 * moves. A test makes a BattleStage, whose arguments are the random numbers to be drawn, adds
 * fighters and activates a BoardModifier, mostly through Release. Battle.TickModifiers then stands
 * for one move and lets lasting modifiers act or run out. A RANDOM modifier is replaced by an
 * entry of stage.RandomModifiers, so that list has to be filled before the release.
 */
using Brindlemoor.Battles;
using Brindlemoor.Battles.Rules;
using Brindlemoor.Characters;
using Brindlemoor.Events;

namespace Game.Tests.Battles;

public sealed class ModifierTests
{
    [Fact]
    public void A_lasting_potion_heals_at_once_and_in_the_next_turns()
    {
        using var stage = new BattleStage();
        Fighter member = stage.Add(Team.PLAYER, row => row._Health = 200f);
        // Leaves 50 of 200 health, enough room for three rounds of healing below the maximum.
        member.ChangeStat(StatType.HEALTH, -150f, isDisplayed: false);
        Release(
            stage, new() { _Type = ModifierType.HEALTH_POTION, _TargetType = TargetType.FRIENDLY_AOE, _BaseAmount = 10f, _HealthIncrease = 0.1f, _Turns = 3 });
        List<float> health = [member.Stats._Health.pCurrentValue];
        for (int move = 0; move < 3; move++)
        {
            stage.Battle.TickModifiers();
            health.Add(member.Stats._Health.pCurrentValue);
        }
        // One round heals 10 + 0.1 * 200 = 30. The release is the first of the three turns, so two
        // ticks still heal (80, 110, 140) and the third adds nothing.
        Assert.Equal([80f, 110f, 140f, 140f], health);
        Assert.Empty(member.Modifiers);
    }

    /// <summary>A hex takes a share of attack and health, and gives back exactly this amount once, whatever has happened in the meantime.</summary>
    [Theory]
    [InlineData(0.5f, 20f, 50f)]
    [InlineData(0.25f, 30f, 75f)]
    public void A_hex_gives_back_exactly_what_it_took(float share, float attack, float health)
    {
        using var stage = new BattleStage();
        Fighter enemy = stage.Add(Team.ENEMY, row => (row._Attack, row._Health) = (40f, 100f));
        Release(stage, new() { _Type = ModifierType.HEX, _TargetType = TargetType.ENEMY, _BaseAmount = share, _Turns = 3 });
        Assert.Equal((attack, health, health), (enemy.Stats._Attack.pCurrentValue, enemy.Stats._Health.pCurrentValue, enemy.Stats._Health.pTotalValue));
        // Damage during the hex must survive its end: with a share of 0.5, health goes 100, 50, 40
        // and then back up by 50 to 90.
        enemy.ChangeStat(StatType.HEALTH, -10f, isDisplayed: false);
        stage.Battle.TickModifiers();
        Assert.Equal(attack, enemy.Stats._Attack.pCurrentValue);
        // The first pass ends the hex. The other two show that nothing is given back a second
        // time.
        for (int move = 0; move < 3; move++)
        {
            stage.Battle.TickModifiers();
            Assert.Equal((40f, 90f, 100f), (enemy.Stats._Attack.pCurrentValue, enemy.Stats._Health.pCurrentValue, enemy.Stats._Health.pTotalValue));
        }
        Assert.Empty(enemy.Modifiers);
    }

    /// <summary>A hex makes allies stronger. Their card shows whole numbers, and an ally with full health keeps full health.</summary>
    [Theory]
    [InlineData(1449f, 0f, 2029f)]
    [InlineData(1004f, 4f, 1411f)]
    public void A_hexed_ally_keeps_full_health(float health, float runeBonus, float hexedHealth)
    {
        using var stage = new BattleStage(0f);
        Fighter ally = stage.Add(Team.PLAYER, row => row._Health = health);
        Stat stat = ally.Stats._Health;
        stat.pItemBonus = runeBonus;
        // Brings the current value up to base plus bonus, so the ally starts with full health.
        stat.SetToBaseValue();
        stage.RandomModifiers.Add(new() { _Type = ModifierType.HEX, _BaseAmount = 0.4f, _Turns = 2 });
        Release(stage, new() { _Type = ModifierType.RANDOM, _TargetType = TargetType.FRIENDLY_AOE });
        // The raised value is rounded: 1449 * 1.4 = 2028.6 becomes 2029, and (1004 + 4) * 1.4 =
        // 1411.2 becomes 1411.
        Assert.Equal((hexedHealth, hexedHealth), (stat.pCurrentValue, stat.pTotalValue));
        stage.Battle.TickModifiers();
        // Base and bonus must come back separately, not merged into one number by the rounding.
        Assert.Equal((health + runeBonus, health, runeBonus), (stat.pCurrentValue, stat.pBaseValue, stat.pItemBonus));
    }

    [Fact]
    public void Two_freezes_hold_until_the_later_one_ends()
    {
        using var stage = new BattleStage();
        Fighter enemy = stage.Add(Team.ENEMY);
        Release(stage, new() { _Type = ModifierType.FREEZE_ENEMY, _TargetType = TargetType.ENEMY, _Turns = 2 });
        Release(stage, new() { _Type = ModifierType.FREEZE_ENEMY, _TargetType = TargetType.ENEMY, _Turns = 3 });
        List<bool> canAttack = [];
        for (int move = 0; move < 3; move++)
        {
            stage.Battle.TickModifiers();
            canAttack.Add(enemy.CanAttack);
        }
        // The end of the shorter freeze must not release the enemy while the longer one still
        // holds.
        Assert.Equal([false, false, true], canAttack);
    }

    [Theory]
    [InlineData(1f, 0.9f, true)]
    [InlineData(0.1f, 0.2f, false)]
    public void A_mark_kills_an_enemy_by_chance(float chance, float roll, bool isKilled)
    {
        // The first random number chooses the target.
        using var stage = new BattleStage(0f, roll);
        Fighter enemy = stage.Add(Team.ENEMY);
        Release(stage, new() { _Type = ModifierType.MARKED, _TargetType = TargetType.ENEMY, _BaseAmount = chance, _Turns = 2 });
        // The mark is rolled on release, without a tick. It kills when the roll is below the
        // chance: 0.9 against 1 does, 0.2 against 0.1 doesn't.
        Assert.Equal(isKilled, enemy.IsDead);
        // A mark that kills isn't attached, while one that fails stays on the enemy.
        Assert.Equal(isKilled ? 0 : 1, enemy.Modifiers.Count);
    }

    [Fact]
    public void A_random_modifier_becomes_one_of_the_others()
    {
        using var stage = new BattleStage(0f, 99f);
        stage.Add(Team.PLAYER);
        stage.RandomModifiers.AddRange(
        [
            new() { _Type = ModifierType.RANDOM },
            new() { _Type = ModifierType.HEX },
            new() { _Type = ModifierType.WORD_MULTIPLIER, _BaseAmount = 3f },
            new() { _Type = ModifierType.MARKED },
        ]);
        Release(stage, new() { _Type = ModifierType.RANDOM, _TargetType = TargetType.FRIENDLY });
        // With 0 and 99 as random numbers the draw ends on the multiplier, not on MARKED behind
        // it, which is no choice for an ally.
        Assert.Equal(3f, stage.Battle.WordFactor);
        // One entry is for the RANDOM modifier and one for the modifier it became.
        Assert.Equal([TaskSubType.ABILITY_BOARD_MODIFIER, TaskSubType.ABILITY_BOARD_MODIFIER], stage.Missions);
    }

    /// <summary>Ice and curses have no effect on allies.</summary>
    [Theory]
    [InlineData(TargetType.FRIENDLY_AOE, ModifierType.HEX)]
    [InlineData(TargetType.ENEMY_AOE, ModifierType.FREEZE_ENEMY)]
    public void A_random_modifier_for_allies_is_never_one_for_enemies(TargetType target, ModifierType drawn)
    {
        using var stage = new BattleStage(0f);
        Fighter[] fighters = [stage.Add(Team.PLAYER), stage.Add(Team.ENEMY)];
        stage.RandomModifiers.AddRange(
        [
            new() { _Type = ModifierType.FREEZE_ENEMY, _Turns = 2 },
            new() { _Type = ModifierType.CURSED, _Turns = 2 },
            new() { _Type = ModifierType.HEX, _Turns = 2 },
        ]);
        Release(stage, new() { _Type = ModifierType.RANDOM, _TargetType = target });
        // A draw of 0 takes the first entry that suits the target: HEX for allies, since the two
        // before it are left out, and FREEZE_ENEMY for enemies. Both fighters are searched, so a
        // modifier on the wrong side would fail too.
        Assert.Equal(drawn, Assert.Single(fighters.SelectMany(static fighter => fighter.Modifiers))._Type);
    }

    /// <summary>A potion for one, a mark for all and a piece that doesn't fly have no target; a word multiplier of 0 has no effect.</summary>
    [Theory]
    [InlineData(ModifierType.HEALTH_POTION, TargetType.FRIENDLY, true)]
    [InlineData(ModifierType.MARKED, TargetType.ENEMY_AOE, true)]
    [InlineData(ModifierType.FREEZE_ENEMY, TargetType.ENEMY_AOE, false)]
    [InlineData(ModifierType.LOOT_CHEST, TargetType.FRIENDLY_AOE, true)]
    [InlineData(ModifierType.WORD_MULTIPLIER, TargetType.SELF, false)]
    public void Some_modifiers_do_nothing(ModifierType type, TargetType target, bool flies)
    {
        using var stage = new BattleStage();
        Fighter[] fighters = [stage.Add(Team.PLAYER), stage.Add(Team.ENEMY)];
        // Built without Release, which would overwrite the flag that this test varies. _BaseAmount
        // stays 0, which is the multiplier case.
        new BoardModifier(
            default, new ScoringModifierData { _Type = type, _TargetType = target, _Turns = 2, _ShowTriggerAnimation = flies }).Activate(stage.Battle);
        Assert.All(fighters, fighter => Assert.Empty(fighter.Modifiers));
        Assert.Equal(1f, stage.Battle.WordFactor);
        // The mission is still told about a modifier that has no effect.
        Assert.Equal([TaskSubType.ABILITY_BOARD_MODIFIER], stage.Missions);
    }

    [Fact]
    public void Modifiers_on_enemies_of_an_earlier_wave_are_removed()
    {
        using var stage = new BattleStage();
        Fighter enemy = stage.Add(Team.ENEMY);
        Release(stage, new() { _Type = ModifierType.BOMB_ATTACK, _TargetType = TargetType.ENEMY_AOE, _BaseAmount = 100f, _Turns = 5 });
        stage.Battle.Enemies.Clear();
        // The enemy has left the battle, so the tick must drop its modifier although turns remain,
        // and without another hit.
        stage.Battle.TickModifiers();
        Assert.Equal(700f, enemy.Stats._Health.pCurrentValue);
        Assert.Empty(stage.Battle.Modifiers);
    }

    /// <summary>
    /// Activates a modifier on the battle at a default grid position. It sets the animation flag on
    /// the data it is given, because a freeze without that flag reaches no target.
    /// </summary>
    private static void Release(BattleStage stage, ScoringModifierData data)
    {
        data._ShowTriggerAnimation = true;
        new BoardModifier(default, data).Activate(stage.Battle);
    }
}
