using Brindlemoor.Battles;
using Brindlemoor.Battles.Rules;
using Brindlemoor.Characters;
using Brindlemoor.SceneParts;
using Veltrix.Ui;

namespace Game.Tests.Battles.Screens;

/// <summary>The battle's screen: who stands where, and what a hand can do there.</summary>
public sealed class FieldTests
{
    [Fact]
    public void The_leader_stands_in_front_and_the_cards_follow_the_places()
    {
        using var stage = new FieldStage();
        Assert.Equal([4, 3, 2, 1], stage.Party.Select(member => member.pCharacterData.pIndex));
        Assert.Equal(stage.Party, stage.Field._CharacterCards.Where(card => card.Owner.IsActive).Select(card => card.pCharacter!));
        Assert.Equal(["0", "1", "2"], stage.Enemies.Select(enemy => $"{enemy.pSlot!._Id}"));
        Assert.All(stage.Enemies, enemy => Assert.True(enemy._UiCharacterBattle!.pVisible && enemy._UiCharacterBattle._HealthBar!.Owner.IsActive));
        Assert.All(stage.Party, member => Assert.False(member._UiCharacterBattle!._HealthBar!.Owner.IsActive));
        Assert.Equal([1f, -1f], new[] { stage.Party[0], stage.Enemies[0] }.Select(fighter => fighter._UiCharacterBattle!._DollHolder!.LocalScale.X));
    }

    [Fact]
    public void A_press_chooses_and_a_long_one_asks_for_details_where_they_are_told()
    {
        using var stage = new FieldStage();
        List<string> told = [];
        stage.Field.CharacterClicked += character => told.Add("chosen " + character.pCharacterData.pIndex);
        stage.Field.CharacterCardClicked += card => told.Add("card");
        stage.Field.CharacterBattleClicked += figure => told.Add("figure");
        stage.Field.CharacterHoldPressed += character => told.Add("held " + character.pCharacterData.pIndex);
        float hold = stage.Field._ToolTipHoldTime;

        stage.Hand.Tap(FieldStage.MiddleOf(stage.Party[0].pCharacterCard!));
        Assert.Equal(["chosen 4", "card"], told);
        told.Clear();
        stage.Hand.Press(FieldStage.MiddleOf(stage.Enemies[0]._UiCharacterBattle!));
        stage.Wait(hold * 2.2f);
        Assert.Equal(["held 8", "held 8"], told);
        stage.Hand.Release();
        told.Clear();
        stage.Hand.Press(FieldStage.MiddleOf(stage.Party[3]._UiCharacterBattle!));
        stage.Wait(hold * 1.2f);
        Assert.Equal(["chosen 1", "figure"], told);
        stage.Hand.Release();
        told.Clear();

        stage.Hand.Press(FieldStage.MiddleOf(stage.Enemies[0]._UiCharacterBattle!));
        stage.Field.pState = WidgetState.NOT_INTERACTIVE;
        stage.Wait(0.1f);
        stage.Hand.Release();
        stage.Field.pState = WidgetState.INTERACTIVE;
        stage.Wait(hold * 3f);
        Assert.Empty(told);
    }

    [Fact]
    public void Everything_that_celebrates_or_hurts_goes_away_by_itself()
    {
        using var stage = new FieldStage();
        stage.Wait(1f);
        int objects = stage.Field.Owner.GetAllBelow<Transform>().Length;
        foreach (string button in new[] { "Word", "Strike", "StrikeBack", "Critical", "Dodge", "Heal", "Turn", "Loot", "Special" })
        {
            stage.Tap(button);
            Assert.True(button == "Special" || stage.Field.Owner.GetAllBelow<Transform>().Length > objects, button);
        }
        stage.Wait(5f);
        Assert.Empty(Finder.AllOfType<DestroyAfterSeconds>());
        Assert.Equal(objects, stage.Field.Owner.GetAllBelow<Transform>().Length);
    }

    [Fact]
    public void A_blow_lands_with_the_attackers_motion()
    {
        using var stage = new FieldStage();
        stage.Enemy.Stats._Dodge.pCurrentValue = 0f;
        float health = stage.Enemy.Stats._Health.pCurrentValue;
        stage.Party[0].pFighter.PrepareAttack(200f, stage.Enemy);
        stage.Party[0].BeginAttack(playAnimation: true);
        stage.Wait(0.1f);
        Assert.Equal(health, stage.Enemy.Stats._Health.pCurrentValue);
        stage.Wait(1f);
        Assert.True(stage.Enemy.Stats._Health.pCurrentValue < health);
    }

    [Fact]
    public void The_end_is_shown_until_the_player_has_seen_enough()
    {
        using var stage = new FieldStage();
        int ends = 0;
        stage.Field.OnGameEndTriggered += () => ends++;
        stage.Tap("Victory");
        Assert.True(stage.Field._VictoryWidget!.pVisible);
        Assert.False(stage.Field._EndTapWidget!.pVisible);
        stage.Wait(2f);
        Assert.Equal(0, ends);
        stage.Hand.Tap(FieldStage.MiddleOf(stage.Field._BattleArea!));
        Assert.Equal(1, ends);
        Assert.False(stage.Field._EndTapWidget.pVisible);
    }

    [Fact]
    public void The_banner_names_the_special_that_comes_and_ends_once()
    {
        using var stage = new FieldStage();
        int ends = 0;
        UiAbilityDisplay.AnimationFinished += () => ends++;
        UiAbilityDisplay banner = stage.Find<UiAbilityDisplay>();
        banner.Show(stage.Party[3], 1);
        Assert.Equal("Campfire Tale", banner._Banner!.pText);
        Assert.Equal(Alignment.Left, banner._Banner._Text!.Align);
        stage.Wait(3f);
        Assert.Equal(1, ends);
        Assert.False(banner.Owner.IsActive);
        banner.Show(stage.Enemies[0], 0);
        Assert.Equal(Alignment.Right, banner._Banner._Text.Align);
        stage.Wait(0.8f);
        Assert.True(banner._Character!.pLocalPosition.X > 0f, "enemies come from the right");
    }

    [Fact]
    public void Details_tell_what_works_on_a_fighter_and_close_at_a_touch_beside_them()
    {
        using var stage = new FieldStage();
        UiCharacterDetailsPopup details = stage.Find<UiCharacterDetailsPopup>();
        Fighter hero = stage.Party[3].pFighter;
        FieldStage.Affect(hero, hero, 4);
        FieldStage.Affect(hero, stage.Enemy, 1);
        details.SetUpDetails(stage.Party[3]);
        stage.Wait(0.1f);
        Assert.Equal("Ember Fox", details._NameWidget!.pText);
        Assert.Equal(Brindlemoor.GameFlow.DataManager.pInstance.GetCharacterStatsByIndex(hero.Data.pIndex)!._MaxStarLevel, details._StarWidgets.Count(static star => star.Owner.IsActive));
        Assert.Equal(11, details._StatsMenu!.pChildWidgets.Count);
        Assert.Equal([true, true, false], details._UiSpecialAbilityDetails.Select(panel => panel.Owner.IsActive));
        Assert.Equal(
            hero.Effects.pActiveEffects.Select(effect => $"turns: {effect.pDuration}"),
            details._UiActiveStatusEffects!._Menu!.pChildWidgets.Select(row => row.pText[^8..]));
        stage.Hand.Tap(FieldStage.MiddleOf(details._ContentArea!));
        Assert.True(details.pVisible);
        stage.Hand.Tap(FieldStage.MiddleOf(stage.Field._BattleArea!));
        Assert.False(details.pVisible);
    }

    [Fact]
    public void A_special_is_explained_in_numbers()
    {
        using var stage = new FieldStage();
        UiSpecialAbilityDetails panel = stage.Find<UiSpecialAbilityDetails>();
        panel._AbilityDetailsWidget = panel._DescriptionWidget;
        panel._DefaultAbilityWidgetText = "{targetType}: {totalAmount} = {baseAmount} + {multiplierAmount}";
        CharacterData data = stage.Party[0].pCharacterData;
        AbilityData ability = data.pAbilityData[0];
        (ability.pBaseValue, ability.pMultiplier, ability.pInfluencingStat, ability.pTargetType) = (20f, 0.5f, StatType.ATTACK, TargetType.ENEMY);
        data.pStats._Attack.pBaseValue = 100f;
        panel.SetUpSpecialAbilityDetails(data, 0);
        Assert.Equal("Damage target enemy: 70 = 20 + 50%", panel._DescriptionWidget!.pText);
    }

    /// <summary>The Blot King is the tallest of them.</summary>
    [Theory]
    [InlineData(103)]
    [InlineData(103, 8)]
    [InlineData(8, 103)]
    [InlineData(103, 8, 8)]
    [InlineData(8, 103, 8)]
    [InlineData(103, 103, 103)]
    public void No_enemy_wears_its_signs_behind_the_buttons_or_those_of_another(params int[] wave)
    {
        using var stage = new FieldStage();
        stage.Enemies.ForEach(enemy => stage.Field.RemoveWidget(enemy._UiCharacterBattle!));
        stage.Enemies.Clear();
        stage.Field.SetEnemyCharacters(Array.ConvertAll(wave, static id => new WaveCharacterInfo { _Id = id, _Level = 5, _StarLevel = StarLevel.STAR_1 }));
        Rect[] signs = [.. stage.Enemies.Select(static enemy => SignsOf(enemy._UiCharacterBattle!))];
        Assert.Equal(wave.Length, signs.Length);
        Assert.All(signs, sign => Assert.InRange(sign.Top, 0f, stage.Field._SettingWidget!.pRectTransform.WorldRect.Y + 1f));
        if (signs is [var left, var back, var right])
        {
            Assert.InRange(back.Y, MathF.Max(left.Top, right.Top) - 5f, 1920f);
        }
        // The whole figure takes taps, wherever its signs are.
        Assert.All(stage.Enemies, static enemy => Assert.Equal(enemy.pCharacterData.pInfo!._Size, enemy._UiCharacterBattle!.pSize));
    }

    [Fact]
    public void A_titan_stands_alone_and_has_its_health_above()
    {
        using var stage = new FieldStage();
        GameManager.pGameMode = GameMode.SOLO_TITAN;
        try
        {
            stage.Enemies.Clear();
            stage.Field.SetEnemyCharacters([new WaveCharacterInfo { _Id = 103, _Level = 5, _StarLevel = StarLevel.STAR_1 }]);
            Character titan = Assert.Single(stage.Enemies);
            Assert.Equal("Titan", titan.pSlot!.Name);
            titan.Spawn();
            stage.Hurt(titan, titan.pCurrentStats._Health.pTotalValue / 2f);
            Assert.Same(stage.Field._TitanHealthBar, titan._UiCharacterBattle!._HealthBar);
            Assert.True(stage.Field._TitanHealthBar!.Owner.ActiveInHierarchy && stage.Field._TitanHealthBar.pVisibleInHierarchy);
            Assert.Equal(0.5f, stage.Field._TitanHealthBar.pProgress, 0.01f);
        }
        finally
        {
            GameManager.pGameMode = GameMode.NORMAL;
        }
    }

    [Fact]
    public void An_enemy_fights_also_where_nobody_sees_it()
    {
        using var stage = new FieldStage();
        SceneObject unseen = SceneObject.NewElement("Unseen");
        unseen.Add<Character>();
        stage.Field._CharacterTemplate = unseen;
        stage.Enemies.Clear();
        stage.Field.SetEnemyCharacters([new WaveCharacterInfo { _Id = 1, _Level = 5, _StarLevel = StarLevel.STAR_1 }]);
        Assert.Single(stage.Enemies);
    }

    /// <summary>What the health, the countdown, the effects and the signs of a target cover together.</summary>
    private static Rect SignsOf(UiCharacterBattle figure)
    {
        Rect[] signs = [.. new UIWidget[] { figure._HealthBar!, figure._Countdown!, figure._Reticle!._CounterWidget! }.Select(static sign => sign.pRectTransform.WorldRect),
            figure._ActiveStatusEffectsMenu!.pRectTransform.WorldRect, figure._Reticle._ReticleWidget!._Background!.Owner.Element!.WorldRect];
        return Rect.FromCorners(new Vector2(signs.Min(static sign => sign.X), signs.Min(static sign => sign.Y)), new Vector2(signs.Max(static sign => sign.Right), signs.Max(static sign => sign.Top)));
    }
}
