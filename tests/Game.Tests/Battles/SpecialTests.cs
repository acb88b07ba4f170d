/*
 * Tests the rules of specials on a BattleStage without a screen: damage, healing, valid targets
 * and cooldown. A test adds fighters with chosen stats and abilities, uses a special or applies an
 * effect, and reads health, targets or the missions the stage has recorded. Fighters have 800
 * health unless a test changes it, and the expected numbers build on that.
 */
using Brindlemoor.Battles.Rules;
using Brindlemoor.Characters;
using Brindlemoor.Events;

namespace Game.Tests.Battles;

public sealed class SpecialTests
{
    [Fact]
    public void Damage_to_all_enemies_counts_armor_once_and_cannot_be_dodged()
    {
        using var stage = new BattleStage();
        Fighter caster = stage.Add(Team.PLAYER, null, BattleStage.Ability(AbilityType.DAMAGE, TargetType.ENEMY_AOE, power: 120f));
        // The first enemy would dodge with a value of 100 and has 20 armour: 800 - (120 - 20) =
        // 700. The second has no armour: 800 - 120 = 680.
        Fighter[] enemies = [stage.Add(Team.ENEMY, row => (row._Dodge, row._Armour) = (100f, 20f)), stage.Add(Team.ENEMY)];
        caster.UseSpecial(enemies[0], 0);
        Assert.Equal([700f, 680f], enemies.Select(enemy => enemy.Stats._Health.pCurrentValue));
        Assert.Equal([TaskSubType.ABILITY_DAMAGE, TaskSubType.ABILITY_AOE_DAMAGE], stage.Missions);
    }

    [Fact]
    public void Healing_oneself_counts_for_both_healing_missions()
    {
        using var stage = new BattleStage();
        // The caster is alone in its team, so the friendly target is the caster itself.
        Fighter caster = stage.Add(Team.PLAYER, null, BattleStage.Ability(AbilityType.HEAL, TargetType.FRIENDLY));
        caster.UseSpecial(caster, 0);
        Assert.Equal([TaskSubType.ABILITY_SELF_HEAL, TaskSubType.ABILITY_HEALER], stage.Missions);
    }

    /// <summary>Two opponents draw the attention, one of them immune and one dead. The third can't be a target while one of the two is alive.</summary>
    [Fact]
    public void A_fighter_that_draws_attention_is_the_only_target()
    {
        using var stage = new BattleStage();
        Fighter caster = stage.Add(Team.PLAYER, null, BattleStage.Ability(AbilityType.DAMAGE, TargetType.ENEMY));
        Fighter ordinaryEnemy = stage.Add(Team.ENEMY);
        Fighter immune = stage.Add(Team.ENEMY);
        Fighter fallen = stage.Add(Team.ENEMY);
        immune.Effects.ApplyStatusEffect(Control(1, caster, isImmune: true, isForcing: true), 0);
        // The immune enemy draws the attention and thereby bars the ordinary one, but can't be
        // chosen itself, so no target is left.
        Assert.Empty(caster.Specials[0].GetValidTargets());
        fallen.Effects.ApplyStatusEffect(Control(1, caster, isForcing: true), 0);
        // Takes the full health of 800. The dead fighter remains a valid target for the special as
        // long as the immune one lives, while a basic attack goes to the immune one.
        fallen.ChangeStat(StatType.HEALTH, -800f, isDisplayed: false);
        Assert.Equal([fallen], caster.Specials[0].GetValidTargets());
        Assert.Equal(immune, Targeting.GetBasicTarget(caster));
        immune.ChangeStat(StatType.HEALTH, -800f, isDisplayed: false);
        Assert.Equal([ordinaryEnemy], caster.Specials[0].GetValidTargets());
    }

    [Fact]
    public void A_special_cools_down_from_the_turn_after_its_use()
    {
        using var stage = new BattleStage();
        Fighter caster = stage.Add(Team.PLAYER, null, BattleStage.Ability(AbilityType.DAMAGE, TargetType.ENEMY, cooldown: 2));
        Fighter enemy = stage.Add(Team.ENEMY);
        caster.UseSpecial(enemy, 0);
        List<int> cooldowns = [];
        for (int turn = 0; turn < 3; turn++)
        {
            // The first tick after the use leaves the cooldown at 2; the next two bring it to 1
            // and 0.
            caster.TickSpecials();
            caster.BeginTurn();
            cooldowns.Add(caster.Specials[0].pCurrentCooldown);
        }
        Assert.Equal([2, 1, 0], cooldowns);
        // The cooldown has run out by now, so it is the silence that makes the special
        // unavailable.
        caster.Effects.ApplyStatusEffect(Control(1, enemy, isSilent: true), 0);
        Assert.False(caster.IsSpecialAvailable(caster.Specials[0]));
    }

    /// <summary>
    /// Builds an effect that changes no stat but can silence, protect or draw attention. It counts
    /// down at the end of a turn and is shared with the turn tests.
    /// </summary>
    internal static ControlEffect Control(int category, Fighter creator, bool isSilent = false, bool isImmune = false, bool isForcing = false, int turns = 2) =>
        new(category, 1, 1, turns, TickPhase.END, creator, TargetType.ENEMY, 100f, isSilent, isImmune, isForcing);
}
