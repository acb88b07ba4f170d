/*
 * Checks the rules for single hits and stat changes on a BattleStage, which is given its random
 * numbers in advance: first the roll for dodging, then the one for a critical hit. Each fighter is
 * added with changes to its row of data and starts with 800 health, and the tests then call it
 * directly and compare the change returned or the health left.
 */
using Brindlemoor.Battles;
using Brindlemoor.Battles.Rules;
using Brindlemoor.Characters;
using Brindlemoor.Events;

namespace Game.Tests.Battles;

public sealed class HitTests
{
    /// <summary>
    /// The order of the two matters: water against fire is positive, fire against water negative.
    /// Equal or unrelated elements are neutral.
    /// </summary>
    [Theory]
    [InlineData(ElementType.WATER, ElementType.FIRE, CounterResult.POSITIVE)]
    [InlineData(ElementType.FIRE, ElementType.WATER, CounterResult.NEGATIVE)]
    [InlineData(ElementType.FIRE, ElementType.LIGHTNING, CounterResult.NEUTRAL)]
    [InlineData(ElementType.EARTH, ElementType.EARTH, CounterResult.NEUTRAL)]
    [InlineData(ElementType.ALL, ElementType.EARTH, CounterResult.POSITIVE)]
    public void Elements_counter_each_other(ElementType attacker, ElementType defender, CounterResult expected) =>
        Assert.Equal(expected, Elements.Compare(attacker, defender));

    /// <summary>Armor counts when the attack is prepared and again when it lands. The random numbers are for dodging and for a critical hit.</summary>
    [Theory]
    [InlineData(25f, 0f, 99f, -104f)]
    [InlineData(25f, 100f, 0f, -156f)]
    [InlineData(3f, 0f, 99f, -150f)]
    public void Armor_element_and_critical_hits_change_the_damage_of_a_basic_attack(float armor, float criticalChance, float criticalRoll, float expected)
    {
        // Armor 25 less penetration 5 leaves 20. The expected values agree with 100 * 1.5 for the
        // element, divided by 1.2 twice, which is 104.17 and rounds to 104; a critical hit adds
        // half, 156.25. Armor 3 is below the penetration and takes nothing off, hence 150.
        using var stage = new BattleStage(0f, criticalRoll);
        Fighter attacker = stage.Add(Team.PLAYER, row =>
            (row._ElementType, row._ArmourPenetration, row._CritChance, row._CritMultiplier) = (ElementType.FIRE, 5f, criticalChance, 50f));
        Fighter target = stage.Add(Team.ENEMY, row => (row._ElementType, row._Armour) = (ElementType.EARTH, armor));
        attacker.PrepareAttack(100f, target);
        attacker.Strike();
        // The first strike uses up the prepared attack, so this one must add no damage.
        attacker.Strike();
        Assert.Equal(expected, target.Stats._Health.pCurrentValue - 800f);
    }

    [Theory]
    [InlineData(10f, 10f, 0f, false)]
    [InlineData(100f, 0f, 99f, true)]
    [InlineData(25.9f, 0f, 24f, true)]
    [InlineData(25.9f, 0f, 25f, false)]
    public void A_dodged_hit_does_no_damage_and_heals_no_attacker(float dodge, float accuracy, float roll, bool isDodged)
    {
        // Accuracy is subtracted from dodge, and the hit is dodged if the roll is below the
        // result. Dodge 25.9 counts as 25: a roll of 24 dodges, a roll of 25 doesn't.
        using var stage = new BattleStage(roll, 99f);
        Fighter attacker = stage.Add(Team.PLAYER, row => row._Accuracy = accuracy);
        Fighter target = stage.Add(Team.ENEMY, row => row._Dodge = dodge);
        // Even with 150, the attacker regains no more than the 100 damage done: from 500 to 600.
        attacker.Stats._Leech.pCurrentValue = 150f;
        attacker.ChangeStat(StatType.HEALTH, -300f, isDisplayed: false);
        float change = target.TakeHit(-100f, attacker, HitKind.BASIC);
        Assert.Equal(isDodged ? 0f : -100f, change);
        Assert.Equal(isDodged ? 500f : 600f, attacker.Stats._Health.pCurrentValue);
    }

    [Theory]
    [InlineData(12.5f, 12f)]
    [InlineData(-13.5f, -14f)]
    public void Stat_changes_are_rounded_to_whole_numbers(float amount, float expected)
    {
        using var stage = new BattleStage();
        Fighter fighter = stage.Add(Team.PLAYER);
        // Halves go to the even neighbor; rounding away from zero would turn 12.5 into 13.
        Assert.Equal(expected, fighter.ChangeStat(StatType.HEALTH, amount, isDisplayed: true));
    }

    [Fact]
    public void A_fighter_dies_once_and_lives_again_when_it_is_healed()
    {
        using var stage = new BattleStage();
        Fighter enemy = stage.Add(Team.ENEMY);
        var view = new RecordingView();
        enemy.View = view;
        stage.Battle.ChosenTarget = enemy;
        enemy.ChangeStat(StatType.HEALTH, -900f, isDisplayed: true);
        enemy.ChangeStat(StatType.HEALTH, -50f, isDisplayed: true);
        enemy.ChangeStat(StatType.HEALTH, 30f, isDisplayed: true);
        // The first blow is cut to the 800 health left. The second changes nothing and reports no
        // second death, and the healing revives before its number is shown.
        Assert.Equal("died, -800, 0, revived, 30", string.Join(", ", view.Calls));
        Assert.Null(stage.Battle.ChosenTarget);
        Assert.Equal([TaskSubType.ONE_TURN_KILL], stage.Missions);
    }

    [Fact]
    public void An_invulnerable_fighter_ignores_deadly_damage()
    {
        using var stage = new BattleStage();
        Fighter member = stage.Add(Team.PLAYER);
        member.Modifiers.Add(new ScoringModifierData { _Type = ModifierType.INVULNERABILITY });
        Assert.Equal(0f, member.ChangeStat(StatType.HEALTH, -900f, isDisplayed: true));
        Assert.False(member.IsDead);
        // This blow leaves 100 health, so it isn't deadly and counts in full.
        Assert.Equal(-700f, member.ChangeStat(StatType.HEALTH, -700f, isDisplayed: true));
    }
}
