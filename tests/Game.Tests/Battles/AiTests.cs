/*
 * Checks how computer-controlled fighters choose an ability and its target. Each test builds a
 * BattleStage, adds a caster and possible targets, and asks either the stage's Ai or a settings
 * object filled in by the test. ShouldCastAbility answers whether an ability is worth using,
 * GetBestTarget on whom, and the two can disagree. Settings that a test leaves out keep their
 * defaults, so a score usually comes from the one rule under test. The difficulty passed in
 * decides which rules take part.
 */
using Brindlemoor.Battles;
using Brindlemoor.Battles.Rules;
using Brindlemoor.Characters;

namespace Game.Tests.Battles;

public sealed class AiTests
{
    /// <summary>
    /// Factors of 1 leave the scores of the power map unchanged, whichever side is stronger.
    /// </summary>
    private static readonly PowerScoreMultiplier EqualMultipliers = new()
    {
        _WeakerThanBoth = 1f,
        _WeakerThanOwnTeam = 1f,
        _WeakerThanTargetTeam = 1f,
        _StrongerThanBoth = 1f,
    };

    [Fact]
    public void Only_a_ready_special_is_selected()
    {
        using var stage = new BattleStage();
        Fighter caster = stage.Add(
            Team.ENEMY, null, BattleStage.Ability(AbilityType.DAMAGE, TargetType.ENEMY), BattleStage.Ability(AbilityType.DAMAGE, TargetType.ENEMY));
        caster.Specials[0].SetCooldown(1);
        // The result is an index into Specials. It is -1 if all of them are cooling down or the
        // fighter has none.
        Assert.Equal(1, stage.Ai.SelectAbility(caster));
        caster.Specials[1].SetCooldown(1);
        Assert.Equal(-1, stage.Ai.SelectAbility(caster));
        Assert.Equal(-1, stage.Ai.SelectAbility(stage.Add(Team.ENEMY)));
    }

    /// <summary>The weaker target comes first and scores 40, the other one 5: the last positive score counts, not the best.</summary>
    [Theory]
    [InlineData(5, 1)]
    [InlineData(0, 0)]
    public void The_last_target_with_a_positive_score_is_taken(int scoreOfStronger, int expected)
    {
        using var stage = new BattleStage();
        Fighter caster = stage.Add(Team.ENEMY, row => row._Attack = 10f, BattleStage.Ability(AbilityType.DAMAGE, TargetType.ENEMY));
        stage.Add(Team.PLAYER, row => row._Attack = 50f);
        stage.Add(Team.PLAYER, row => row._Attack = 90f);
        // Attacks of 50 and 90 give the targets ranks 2 and 3, which the map turns into scores.
        // With 40 and 5 the second is taken although it scores less; with 40 and 0 the first
        // remains.
        var settings = new DamageAbilityTargetSettings
        {
            _PowerScoreMap = [new() { _Rank = 2, _Score = 40 }, new() { _Rank = 3, _Score = scoreOfStronger }],
            _PowerScoreMultipliers = EqualMultipliers,
        };
        Assert.Equal(stage.Battle.Party[expected], settings.GetBestTarget(caster.Specials[0], AIDifficulty.EASY));
    }

    /// <summary>
    /// A hit of 100 leaves 0, -70 or 200 health: the optimal amount, too much damage, or a case for the further conditions, which
    /// compare with 0.
    /// </summary>
    [Theory]
    [InlineData(100f, 1, 0, 0)]
    [InlineData(30f, 0, 1, 0)]
    [InlineData(300f, 0, 0, 1)]
    public void Only_clever_fighters_consider_the_health_left_after_a_hit(float health, int optimal, int overkill, int condition)
    {
        using var stage = new BattleStage();
        Fighter caster = stage.Add(Team.ENEMY, null, BattleStage.Ability(AbilityType.DAMAGE, TargetType.ENEMY));
        Fighter target = stage.Add(Team.PLAYER, row => row._Health = health);
        // In each row one of the three scores is 1 and the others are 0, so a target is found only
        // if the matching rule is applied. With 200 health left, the condition for less than 0
        // must not apply, or its -100 would outweigh the 1.
        var settings = new DamageAbilityTargetSettings
        {
            _OptimalHPReductionTolerance = 0.1f,
            _OptimalHPReductionScore = optimal,
            _OverkillHPReductionThreshold = 0.5f,
            _OverkillHPReductionScore = overkill,
            _AverageAttackDamageConditions =
            [
                new() { _Multiplier = 7f, _Comparison = HealthScoreMap.Comparison.GREATER_THAN, _Score = condition },
                new() { _Multiplier = 7f, _Comparison = HealthScoreMap.Comparison.LESS_THAN, _Score = -100 },
            ],
        };
        Assert.Equal(target, settings.GetBestTarget(caster.Specials[0], AIDifficulty.MEDIUM));
        // At EASY the remaining health isn't considered, so no score is positive and there is no
        // target.
        Assert.Null(settings.GetBestTarget(caster.Specials[0], AIDifficulty.EASY));
    }

    [Fact]
    public void A_wound_outside_all_ranges_is_only_healed_by_chance()
    {
        using var stage = new BattleStage();
        Fighter caster = stage.Add(Team.ENEMY, null, BattleStage.Ability(AbilityType.HEAL, TargetType.FRIENDLY));
        stage.Add(Team.PLAYER);
        Fighter woundedFighter = stage.Add(Team.ENEMY);
        woundedFighter.ChangeStat(StatType.HEALTH, -200f, isDisplayed: false);
        var settings = new HealingAbilityTargetSettings { _HealthScoreConfig = [new() { _RemainingHPPercentage = new(0f, 50f), _BaseScore = 10 }] };
        // The wound is large enough to cast, but the remaining health lies above the range of 0 to
        // 50 percent. No score means no target at EASY, while VERY_EASY still picks the wounded
        // ally.
        Assert.True(settings.ShouldCastAbility(caster.Specials[0]));
        Assert.Null(settings.GetBestTarget(caster.Specials[0], AIDifficulty.EASY));
        Assert.Equal(woundedFighter, settings.GetBestTarget(caster.Specials[0], AIDifficulty.VERY_EASY));
        // Together with the first wound 500 health is missing, which brings the fighter into the
        // range and gives it the score of 10.
        woundedFighter.ChangeStat(StatType.HEALTH, -300f, isDisplayed: false);
        Assert.Equal(woundedFighter, settings.GetBestTarget(caster.Specials[0], AIDifficulty.EASY));
    }

    /// <summary>
    /// The buffer of 20 percent lets a heal of 100 count as worthwhile once 80 health is missing.
    /// Exactly 80 is enough.
    /// </summary>
    [Theory]
    [InlineData(79f, false)]
    [InlineData(80f, true)]
    public void An_ally_is_healed_when_enough_health_is_missing(float wound, bool expected)
    {
        using var stage = new BattleStage();
        Fighter caster = stage.Add(Team.ENEMY, null, BattleStage.Ability(AbilityType.HEAL, TargetType.FRIENDLY));
        stage.Add(Team.ENEMY).ChangeStat(StatType.HEALTH, -wound, isDisplayed: false);
        var settings = new HealingAbilityTargetSettings { _HealAmountBufferPercentage = 20f };
        Assert.Equal(expected, settings.ShouldCastAbility(caster.Specials[0]));
    }

    /// <summary>One strong ally near death is reason enough. For any other single wounded ally, the caster's own missing health decides.</summary>
    [Theory]
    [InlineData(750f, 900f, true)]
    [InlineData(750f, 10f, false)]
    [InlineData(40f, 900f, false)]
    public void Healing_for_all_is_used_only_if_it_is_worth_it(float wound, float attack, bool expected)
    {
        using var stage = new BattleStage();
        Fighter caster = stage.Add(Team.ENEMY, null, BattleStage.Ability(AbilityType.HEAL, TargetType.FRIENDLY_AOE, power: 2000f));
        Fighter woundedFighter = stage.Add(Team.ENEMY, row => row._Attack = attack);
        woundedFighter.ChangeStat(StatType.HEALTH, -wound, isDisplayed: false);
        // Only one ally is wounded, fewer than either count of 2, so its own state has to justify
        // the heal. The second row fails for its weak attack, the third for its small wound. The
        // caster has lost no health and can't tip the decision.
        var settings = new AOEHealingAbilityTargetSettings
        {
            _CriticalHealthPercentage = 0.2f,
            _MaxCriticalHealthCharacterCount = 2,
            _MaxPartialHealthCharacterCount = 2,
        };
        Assert.Equal(expected, settings.ShouldCastAbility(caster.Specials[0]));
    }

    /// <summary>
    /// The attacker is of fire. Earth is preferred wherever it stands, water is the last choice,
    /// and among equal targets the first is taken, as the row with three times water shows.
    /// </summary>
    [Theory]
    [InlineData(ElementType.WATER, ElementType.FIRE, ElementType.EARTH, 2)]
    [InlineData(ElementType.WATER, ElementType.FIRE, ElementType.LIGHTNING, 1)]
    [InlineData(ElementType.WATER, ElementType.WATER, ElementType.WATER, 0)]
    public void A_basic_attack_targets_the_weakest_element(ElementType first, ElementType second, ElementType third, int expected)
    {
        using var stage = new BattleStage();
        Fighter attacker = stage.Add(Team.PLAYER, row => row._ElementType = ElementType.FIRE);
        // The enemies are added in the order of the parameters, so that the expected number is an
        // index into Enemies.
        Array.ForEach([first, second, third], element => stage.Add(Team.ENEMY, row => row._ElementType = element));
        // Uses the settings that the stage's Ai brings along, so the expected order of elements
        // depends on them.
        Assert.Equal(stage.Battle.Enemies[expected], stage.Ai._RegularAttackTargetSettings.GetBestTarget(attacker));
    }
}
