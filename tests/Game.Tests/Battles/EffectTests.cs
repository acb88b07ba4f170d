using Brindlemoor.Battles.Rules;
using Brindlemoor.Characters;

namespace Game.Tests.Battles;

public sealed class EffectTests
{
    private const int Smudged = 5;
    private const int Burning = 1;

    [Fact]
    public void Effects_of_a_special_land_by_priority_and_one_of_each_condition()
    {
        using var stage = new BattleStage();
        Fighter caster = stage.Add(Team.PLAYER, null, BattleStage.Ability(AbilityType.DAMAGE, TargetType.ENEMY));
        Fighter enemy = stage.Add(Team.ENEMY);
        stage.Effects[caster.Specials[0].pData.pID] = _ => [Attack(7, caster, 10f, priority: 3), Attack(8, caster, 10f, priority: 1), Attack(9, caster, 10f, priority: 2), Attack(8, caster, 99f)];
        caster.UseSpecial(enemy, 0);
        Assert.Equal([8, 9, 7], enemy.Effects.pActiveEffects.Select(effect => effect.pCategoryId));
        Assert.Equal(70f, enemy.Stats._Attack.pCurrentValue);
    }

    [Theory]
    [InlineData(50f, 49, true)]
    [InlineData(50f, 50, false)]
    [InlineData(50.5f, 50, true)]
    [InlineData(0f, 0, false)]
    public void Effects_land_by_chance(float chance, int roll, bool lands)
    {
        using var stage = new BattleStage();
        Fighter caster = stage.Add(Team.PLAYER);
        Fighter enemy = stage.Add(Team.ENEMY);
        enemy.Effects.ApplyStatusEffect(Attack(Smudged, caster, 10f, chance: chance), roll);
        Assert.Equal(lands ? 1 : 0, enemy.Effects.pActiveEffects.Count);
    }

    [Fact]
    public void A_new_effect_takes_the_place_of_the_old_one_and_gives_back_what_that_took()
    {
        using var stage = new BattleStage();
        Fighter caster = stage.Add(Team.PLAYER);
        Fighter enemy = stage.Add(Team.ENEMY, row => row._Attack = 30f);
        List<string> events = [];
        enemy.Effects.StatusEffectApplied += _ => events.Add("applied");
        enemy.Effects.StatusEffectRemoved += _ => events.Add("removed");
        enemy.Effects.StatusEffectReplaced += _ => events.Add("replaced");
        enemy.Effects.ApplyStatusEffect(Attack(Smudged, caster, 50f), 0);
        Assert.Equal(0f, enemy.Stats._Attack.pCurrentValue);
        enemy.Effects.ApplyStatusEffect(Attack(Smudged, caster, 10f, turns: 1), 0);
        Assert.Equal(20f, enemy.Stats._Attack.pCurrentValue);
        enemy.Effects.TickStatusEffects(TickPhase.START);
        Assert.Equal(20f, enemy.Stats._Attack.pCurrentValue);
        enemy.Effects.TickStatusEffects(TickPhase.END);
        Assert.Equal(30f, enemy.Stats._Attack.pCurrentValue);
        Assert.Equal("applied, removed, replaced, removed", string.Join(", ", events));
    }

    [Fact]
    public void What_burns_away_stays_lost_and_what_weakens_over_time_comes_back()
    {
        using var stage = new BattleStage();
        Fighter caster = stage.Add(Team.PLAYER);
        Fighter enemy = stage.Add(Team.ENEMY);
        foreach (StatType stat in new[] { StatType.HEALTH, StatType.ATTACK })
        {
            // 10 and a quarter of the caster's attack.
            var changer = new StatChanger(stat, 10f, StatType.ATTACK, 0.25f);
            enemy.Effects.ApplyStatusEffect(new OverTimeEffect((int)stat, 1, 1, 2, TickPhase.START, caster, changer, 100f, TargetType.ENEMY), 0);
        }
        enemy.Effects.TickStatusEffects(TickPhase.START);
        Assert.Equal((765f, 65f), (enemy.Stats._Health.pCurrentValue, enemy.Stats._Attack.pCurrentValue));
        enemy.Effects.TickStatusEffects(TickPhase.START);
        Assert.Equal((730f, 100f), (enemy.Stats._Health.pCurrentValue, enemy.Stats._Attack.pCurrentValue));
    }

    /// <summary>The one who burnt to death doesn't get up by the healing that comes next.</summary>
    [Fact]
    public void A_fighter_that_an_effect_strikes_down_stays_down()
    {
        using var stage = new BattleStage();
        Fighter enemy = stage.Add(Team.ENEMY);
        Fighter member = stage.Add(Team.PLAYER);
        member.Effects.ApplyStatusEffect(OverTime(Burning, enemy, 900f), 0);
        member.Effects.ApplyStatusEffect(OverTime(3, member, 50f), 0);
        member.Effects.TickStatusEffects(TickPhase.START);
        Assert.True(member.IsDead);
    }

    /// <summary>What weakens for a while gives health back at its end, which must not call the dead.</summary>
    [Fact]
    public void Health_that_comes_back_does_not_raise_the_fallen()
    {
        using var stage = new BattleStage();
        Fighter enemy = stage.Add(Team.ENEMY);
        Fighter member = stage.Add(Team.PLAYER);
        member.Effects.ApplyStatusEffect(Change(4, enemy, StatType.HEALTH, 300f, turns: 1), 0);
        member.Effects.ApplyStatusEffect(OverTime(Burning, enemy, 500f), 0);
        member.Effects.TickStatusEffects(TickPhase.START);
        Assert.Equal((true, 0f, 1), (member.IsDead, member.Stats._Health.pCurrentValue, member.Effects.pActiveEffects.Count));
    }

    /// <summary>A strengthened fighter may fall when its strength goes, and who watches may then clear what is left on it.</summary>
    [Fact]
    public void An_effect_whose_end_is_deadly_ends_once()
    {
        using var stage = new BattleStage();
        Fighter member = stage.Add(Team.PLAYER);
        member.ChangeStat(StatType.HEALTH, -400f, isDisplayed: false);
        member.Effects.ApplyStatusEffect(Change(Smudged, member, StatType.ATTACK, 30f, turns: 1), 0);
        member.Effects.ApplyStatusEffect(Change(4, member, StatType.HEALTH, 300f, turns: 1), 0);
        member.ChangeStat(StatType.HEALTH, -600f, isDisplayed: false);
        member.View = new NotingView { AtDeath = member.Effects.RemoveAllStatusEffects };
        member.Effects.TickStatusEffects(TickPhase.START);
        Assert.Equal((true, 100f), (member.IsDead, member.Stats._Attack.pCurrentValue));
    }

    [Fact]
    public void The_end_of_one_control_effect_leaves_what_another_still_asks_for()
    {
        using var stage = new BattleStage();
        Fighter caster = stage.Add(Team.PLAYER);
        Fighter enemy = stage.Add(Team.ENEMY);
        enemy.Effects.ApplyStatusEffect(SpecialTests.Control(12, caster, isSilent: true, turns: 1), 0);
        enemy.Effects.ApplyStatusEffect(SpecialTests.Control(13, caster, isSilent: true, isForcing: true), 0);
        enemy.Effects.TickStatusEffects(TickPhase.END);
        Assert.True(enemy.IsAbilityDisabled && enemy.IsForcingTarget);
        enemy.Effects.TickStatusEffects(TickPhase.END);
        Assert.False(enemy.IsAbilityDisabled || enemy.IsForcingTarget);
    }

    [Fact]
    public void A_cleansing_effect_takes_others_away_also_while_they_tick()
    {
        using var stage = new BattleStage();
        Fighter member = stage.Add(Team.PLAYER);
        Fighter enemy = stage.Add(Team.ENEMY);
        member.Effects.ApplyStatusEffect(new CleanseEffect(15, 1, 1, 2, TickPhase.START, member, TargetType.SELF, 100f, [Burning, Smudged]), 0);
        member.Effects.ApplyStatusEffect(Attack(Smudged, enemy, 40f), 0);
        member.Effects.ApplyStatusEffect(OverTime(Burning, enemy, 100f), 0);
        member.Effects.TickStatusEffects(TickPhase.START);
        Assert.Equal((800f, 100f), (member.Stats._Health.pCurrentValue, member.Stats._Attack.pCurrentValue));
        Assert.Equal([15], member.Effects.pActiveEffects.Select(effect => effect.pCategoryId));
    }

    /// <summary>An effect for one goes to the special's target when both aim alike, and otherwise to anyone of the right side.</summary>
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
        stage.Effects[caster.Specials[0].pData.pID] = _ => [Attack(Smudged, caster, 10f, target: effect)];
        caster.UseSpecial(special == TargetType.ENEMY ? enemy : caster, 0);
        string reached = string.Join(", ", stage.Battle.Party.Concat(stage.Battle.Enemies)
            .Where(fighter => fighter.Effects.pActiveEffects.Any(active => active.pCategoryId == Smudged))
            .Select(fighter => fighter == caster ? "caster" : "enemy"));
        Assert.Equal(expected, reached);
    }

    private static StatEffect Change(int category, Fighter creator, StatType stat, float amount, int turns) =>
        new(category, 1, 1, turns, TickPhase.START, creator, new StatChanger(stat, amount, StatType.NONE, 0f), 100f, TargetType.SELF);

    private static StatEffect Attack(int category, Fighter creator, float amount, int turns = 2, int priority = 1, float chance = 100f, TargetType target = TargetType.ENEMY) =>
        new(category, 1, priority, turns, TickPhase.END, creator, new StatChanger(StatType.ATTACK, amount, StatType.NONE, 0f), chance, target);

    private static OverTimeEffect OverTime(int category, Fighter creator, float amount) =>
        new(category, 1, 1, 3, TickPhase.START, creator, new StatChanger(StatType.HEALTH, amount, StatType.NONE, 0f), 100f, TargetType.ENEMY);
}
