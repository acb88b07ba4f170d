/*
 * Tests how status effects start, tick, end and affect one another. Each test builds its own
 * BattleStage, puts effects on a fighter directly or through a special, and mostly ticks a phase
 * before it compares the stats. The helpers at the end make the effects: those from Attack count
 * down in the END phase, those from Change and OverTime in the START phase. The creator decides
 * the sign: an opponent's effect takes the amount away, one from the fighter's own side adds it.
 */
using Brindlemoor.Battles.Rules;
using Brindlemoor.Characters;

namespace Game.Tests.Battles;

public sealed class EffectTests
{
    /// <summary>
    /// Categories of effects. A new effect replaces an active one of the same category, so a test
    /// that needs two at once must give them different numbers.
    /// </summary>
    private const int Smudged = 5;
    private const int Burning = 1;

    [Fact]
    public void Effects_of_a_special_apply_by_priority_and_once_per_category()
    {
        using var stage = new BattleStage();
        Fighter caster = stage.Add(Team.PLAYER, null, BattleStage.Ability(AbilityType.DAMAGE, TargetType.ENEMY));
        Fighter enemy = stage.Add(Team.ENEMY);
        // The effects apply in the order of priority 1, 2, 3. The second one of category 8 is
        // dropped, so attack falls by three times 10 to 70; its 99 would show at once.
        stage.Effects[caster.Specials[0].pData.pID] = _ =>
        [
            Attack(7, caster, 10f, priority: 3),
            Attack(8, caster, 10f, priority: 1),
            Attack(9, caster, 10f, priority: 2),
            Attack(8, caster, 99f),
        ];
        caster.UseSpecial(enemy, 0);
        Assert.Equal([8, 9, 7], enemy.Effects.pActiveEffects.Select(effect => effect.pCategoryId));
        Assert.Equal(70f, enemy.Stats._Attack.pCurrentValue);
    }

    /// <summary>
    /// The roll must be below the chance: 49 is below 50 and 50 isn't, but 50 is below 50.5. A
    /// chance of 0 fails even with a roll of 0.
    /// </summary>
    [Theory]
    [InlineData(50f, 49, true)]
    [InlineData(50f, 50, false)]
    [InlineData(50.5f, 50, true)]
    [InlineData(0f, 0, false)]
    public void Effects_apply_by_chance(float chance, int roll, bool isApplied)
    {
        using var stage = new BattleStage();
        Fighter caster = stage.Add(Team.PLAYER);
        Fighter enemy = stage.Add(Team.ENEMY);
        enemy.Effects.ApplyStatusEffect(Attack(Smudged, caster, 10f, chance: chance), roll);
        Assert.Equal(isApplied ? 1 : 0, enemy.Effects.pActiveEffects.Count);
    }

    [Fact]
    public void A_new_effect_replaces_the_old_one_and_restores_its_stat()
    {
        using var stage = new BattleStage();
        Fighter caster = stage.Add(Team.PLAYER);
        Fighter enemy = stage.Add(Team.ENEMY, row => row._Attack = 30f);
        List<string> events = [];
        enemy.Effects.StatusEffectApplied += _ => events.Add("applied");
        enemy.Effects.StatusEffectRemoved += _ => events.Add("removed");
        enemy.Effects.StatusEffectReplaced += _ => events.Add("replaced");
        // Only 30 of the 50 can be taken, since attack stops at 0. The effect must give back those
        // 30 and not 50, or the next one would leave 40 instead of 20.
        enemy.Effects.ApplyStatusEffect(Attack(Smudged, caster, 50f), 0);
        Assert.Equal(0f, enemy.Stats._Attack.pCurrentValue);
        // A replacement raises removed and replaced, but not applied. Its single turn counts down
        // in the END phase, so the START tick changes nothing.
        enemy.Effects.ApplyStatusEffect(Attack(Smudged, caster, 10f, turns: 1), 0);
        Assert.Equal(20f, enemy.Stats._Attack.pCurrentValue);
        enemy.Effects.TickStatusEffects(TickPhase.START);
        Assert.Equal(20f, enemy.Stats._Attack.pCurrentValue);
        enemy.Effects.TickStatusEffects(TickPhase.END);
        Assert.Equal(30f, enemy.Stats._Attack.pCurrentValue);
        Assert.Equal("applied, removed, replaced, removed", string.Join(", ", events));
    }

    [Fact]
    public void Lost_health_stays_lost_but_other_stats_recover_after_an_effect()
    {
        using var stage = new BattleStage();
        Fighter caster = stage.Add(Team.PLAYER);
        Fighter enemy = stage.Add(Team.ENEMY);
        // Using the stat as the category keeps the two effects apart. Each tick takes 10 + 0.25 *
        // 100 = 35, so health goes to 765 and 730. On the second tick the attack effect runs out
        // and returns all that it took.
        foreach (StatType stat in new[] { StatType.HEALTH, StatType.ATTACK })
        {
            // 10 plus a quarter of the caster's attack.
            var changer = new StatChanger(stat, 10f, StatType.ATTACK, 0.25f);
            enemy.Effects.ApplyStatusEffect(new OverTimeEffect((int)stat, 1, 1, 2, TickPhase.START, caster, changer, 100f, TargetType.ENEMY), 0);
        }
        enemy.Effects.TickStatusEffects(TickPhase.START);
        Assert.Equal((765f, 65f), (enemy.Stats._Health.pCurrentValue, enemy.Stats._Attack.pCurrentValue));
        enemy.Effects.TickStatusEffects(TickPhase.START);
        Assert.Equal((730f, 100f), (enemy.Stats._Health.pCurrentValue, enemy.Stats._Attack.pCurrentValue));
    }

    /// <summary>A fighter that has burnt to death is not revived by the healing effect that comes next.</summary>
    [Fact]
    public void A_fighter_killed_by_an_effect_is_not_healed_again()
    {
        using var stage = new BattleStage();
        Fighter enemy = stage.Add(Team.ENEMY);
        Fighter member = stage.Add(Team.PLAYER);
        // Burning takes 900 from 800 health before the member's own effect can add 50. That second
        // effect must skip the dead fighter, or health would rise above 0 again.
        member.Effects.ApplyStatusEffect(OverTime(Burning, enemy, 900f), 0);
        member.Effects.ApplyStatusEffect(OverTime(3, member, 50f), 0);
        member.Effects.TickStatusEffects(TickPhase.START);
        Assert.True(member.IsDead);
    }

    /// <summary>A weakening effect gives health back when it ends, which must not revive the dead.</summary>
    [Fact]
    public void Health_restored_by_a_finished_effect_revives_nobody()
    {
        using var stage = new BattleStage();
        Fighter enemy = stage.Add(Team.ENEMY);
        Fighter member = stage.Add(Team.PLAYER);
        // The weakening leaves 500 health, so burning for 500 kills. It must strike before the 300
        // come back, or 800 - 500 would leave the member alive. The finished effect goes without
        // returning health, and burning, which has turns left, is the one that remains.
        member.Effects.ApplyStatusEffect(Change(4, enemy, StatType.HEALTH, 300f, turns: 1), 0);
        member.Effects.ApplyStatusEffect(OverTime(Burning, enemy, 500f), 0);
        member.Effects.TickStatusEffects(TickPhase.START);
        Assert.Equal((true, 0f, 1), (member.IsDead, member.Stats._Health.pCurrentValue, member.Effects.pActiveEffects.Count));
    }

    /// <summary>A strengthened fighter may die when the effect ends, and its view may then remove the remaining effects.</summary>
    [Fact]
    public void An_effect_whose_end_is_deadly_ends_once()
    {
        using var stage = new BattleStage();
        Fighter member = stage.Add(Team.PLAYER);
        // Health goes from 800 to 400, to 700 with the effect and then to 100, so taking back the
        // 300 kills. The view then removes all effects in the middle of the tick, and attack must
        // still lose its 30 only once: from 130 to 100, not to 70.
        member.ChangeStat(StatType.HEALTH, -400f, isDisplayed: false);
        member.Effects.ApplyStatusEffect(Change(Smudged, member, StatType.ATTACK, 30f, turns: 1), 0);
        member.Effects.ApplyStatusEffect(Change(4, member, StatType.HEALTH, 300f, turns: 1), 0);
        member.ChangeStat(StatType.HEALTH, -600f, isDisplayed: false);
        member.View = new RecordingView { AtDeath = member.Effects.RemoveAllStatusEffects };
        member.Effects.TickStatusEffects(TickPhase.START);
        Assert.Equal((true, 100f), (member.IsDead, member.Stats._Attack.pCurrentValue));
    }

    [Fact]
    public void Ending_one_control_effect_keeps_the_others_active()
    {
        using var stage = new BattleStage();
        Fighter caster = stage.Add(Team.PLAYER);
        Fighter enemy = stage.Add(Team.ENEMY);
        enemy.Effects.ApplyStatusEffect(SpecialTests.Control(12, caster, isSilent: true, turns: 1), 0);
        // Both effects silence, but the first lasts only one turn. When it ends, the state must
        // follow from the effects that are still active instead of simply being switched off.
        enemy.Effects.ApplyStatusEffect(SpecialTests.Control(13, caster, isSilent: true, isForcing: true), 0);
        enemy.Effects.TickStatusEffects(TickPhase.END);
        Assert.True(enemy.IsAbilityDisabled && enemy.IsForcingTarget);
        enemy.Effects.TickStatusEffects(TickPhase.END);
        Assert.False(enemy.IsAbilityDisabled || enemy.IsForcingTarget);
    }

    [Fact]
    public void A_cleansing_effect_removes_others_even_while_they_tick()
    {
        using var stage = new BattleStage();
        Fighter member = stage.Add(Team.PLAYER);
        Fighter enemy = stage.Add(Team.ENEMY);
        // This effect is applied first and ticks first. It takes the other two out while the tick
        // is under way: attack returns from 60 to 100, and burning costs no health. It stays
        // active itself, with one of its two turns left.
        member.Effects.ApplyStatusEffect(new CleanseEffect(15, 1, 1, 2, TickPhase.START, member, TargetType.SELF, 100f, [Burning, Smudged]), 0);
        member.Effects.ApplyStatusEffect(Attack(Smudged, enemy, 40f), 0);
        member.Effects.ApplyStatusEffect(OverTime(Burning, enemy, 100f), 0);
        member.Effects.TickStatusEffects(TickPhase.START);
        Assert.Equal((800f, 100f), (member.Stats._Health.pCurrentValue, member.Stats._Attack.pCurrentValue));
        Assert.Equal([15], member.Effects.pActiveEffects.Select(effect => effect.pCategoryId));
    }

    /// <summary>
    /// An effect for one fighter hits the special's target if both aim at the same side, and otherwise any fighter of the side that
    /// it aims at.
    /// </summary>
    [Theory]
    [InlineData(TargetType.ENEMY, TargetType.ENEMY, true, "")]
    [InlineData(TargetType.ENEMY, TargetType.ENEMY, false, "enemy")]
    [InlineData(TargetType.FRIENDLY, TargetType.ENEMY, true, "enemy")]
    [InlineData(TargetType.ENEMY, TargetType.FRIENDLY, false, "caster")]
    public void An_effect_finds_its_target(TargetType special, TargetType effect, bool isImmune, string expected)
    {
        using var stage = new BattleStage();
        Fighter caster = stage.Add(Team.PLAYER, null, BattleStage.Ability(AbilityType.DAMAGE, special));
        Fighter enemy = stage.Add(Team.ENEMY);
        if (isImmune)
        {
            enemy.Effects.ApplyStatusEffect(SpecialTests.Control(14, enemy, isImmune: true), 0);
        }
        // Immunity stops an effect that would hit the special's own target, as in the first case.
        // In the third case the special aims at the caster, and the effect still reaches the
        // immune enemy, the only fighter on that side.
        stage.Effects[caster.Specials[0].pData.pID] = _ => [Attack(Smudged, caster, 10f, target: effect)];
        caster.UseSpecial(special == TargetType.ENEMY ? enemy : caster, 0);
        string reached = string.Join(", ", stage.Battle.Party.Concat(stage.Battle.Enemies)
            .Where(fighter => fighter.Effects.pActiveEffects.Any(active => active.pCategoryId == Smudged))
            .Select(fighter => fighter == caster ? "caster" : "enemy"));
        Assert.Equal(expected, reached);
    }

    private static StatEffect Change(int category, Fighter creator, StatType stat, float amount, int turns) =>
        new(category, 1, 1, turns, TickPhase.START, creator, new StatChanger(stat, amount, StatType.NONE, 0f), 100f, TargetType.SELF);

    private static StatEffect Attack(
        int category, Fighter creator, float amount, int turns = 2, int priority = 1, float chance = 100f, TargetType target = TargetType.ENEMY) =>
        new(category, 1, priority, turns, TickPhase.END, creator, new StatChanger(StatType.ATTACK, amount, StatType.NONE, 0f), chance, target);

    /// <summary>
    /// Changes health on each START tick for 3 turns, so it is still active after the single tick
    /// of a test.
    /// </summary>
    private static OverTimeEffect OverTime(int category, Fighter creator, float amount) =>
        new(category, 1, 1, 3, TickPhase.START, creator, new StatChanger(StatType.HEALTH, amount, StatType.NONE, 0f), 100f, TargetType.ENEMY);
}
