/*
 * Exercises the battle screen through a FieldStage that sets up a party, enemies and a simulated
 * hand. A test acts by tapping, pressing named buttons or calling the field and its figures
 * directly, lets time pass with Wait, and then reads widgets, positions or collected events.
 * Animations and delays need that waiting, so an assertion placed before a Wait checks the
 * immediate state and one after it the settled state. Layout tests compare world rectangles, whose
 * Y is the lower edge and Top the upper one. Time scale and game mode live outside the stage, so
 * the tests that change them put them back.
 */
using Brindlemoor;
using Brindlemoor.Battles;
using Brindlemoor.Battles.Rules;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Brindlemoor.SceneParts;
using Veltrix.Ui;

namespace Game.Tests.Battles.Screens;

/// <summary>Tests the battle screen: where the fighters stand, and what the player can do there.</summary>
public sealed class FieldTests
{
    [Fact]
    public void The_leader_stands_in_front_and_the_cards_have_the_same_order()
    {
        using var stage = new FieldStage();
        // The leader has character index 4 and the last member index 1. Other tests rely on this:
        // Party[0] reports "chosen 4" and Party[3] reports "chosen 1".
        Assert.Equal([4, 3, 2, 1], stage.Party.Select(member => member.pCharacterData.pIndex));
        // Inactive cards are left out before the comparison, so spare cards don't count, but the
        // active ones must match the party in number and order.
        Assert.Equal(stage.Party, stage.Field._CharacterCards.Where(card => card.Owner.IsActive).Select(card => card.pCharacter!));
        Assert.Equal(["0", "1", "2"], stage.Enemies.Select(enemy => $"{enemy.pSlot!._Id}"));
        Assert.All(stage.Enemies, enemy => Assert.True(enemy._UiCharacterBattle!.pVisible && enemy._UiCharacterBattle._HealthBar!.Owner.IsActive));
        // The bars on the figures of party members stay inactive, while their cards have health
        // bars of their own.
        Assert.All(stage.Party, member => Assert.False(member._UiCharacterBattle!._HealthBar!.Owner.IsActive));
        // The sign of the horizontal scale mirrors a figure: 1 for the party and -1 for the
        // enemies, so the two sides face opposite ways.
        Assert.Equal([1f, -1f], new[] { stage.Party[0], stage.Enemies[0] }.Select(fighter => fighter._UiCharacterBattle!._DollHolder!.LocalScale.X));
    }

    [Fact]
    public void An_icon_beside_the_health_bar_shows_the_element_of_an_enemy()
    {
        using var stage = new FieldStage();
        stage.PlaceEnemies([1, 2, 3]);
        Assert.Equal(
            ["ElementFire", "ElementWater", "ElementNature"],
            stage.Enemies.Select(static enemy => enemy._UiCharacterBattle!._HealthBar!.pSprite!.Name));
    }

    [Fact]
    public void A_tap_selects_a_fighter_and_a_long_press_requests_details()
    {
        using var stage = new FieldStage();
        List<string> events = [];
        // The four handlers write to one list, so the assertions below check which events come,
        // how many there are and in which order.
        stage.Field.CharacterClicked += character => events.Add("chosen " + character.pCharacterData.pIndex);
        stage.Field.CharacterCardClicked += card => events.Add("card");
        stage.Field.CharacterBattleClicked += figure => events.Add("figure");
        stage.Field.CharacterHoldPressed += character => events.Add("held " + character.pCharacterData.pIndex);
        // The waits are fractions of the field's own hold time, so the test still holds when that
        // setting changes.
        float hold = stage.Field._ToolTipHoldTime;

        // A slow tap is not a long press, not even in a fast battle.
        Runtime.Current.Time.Scale = 2f;
        // If the press were measured in time sped up by the scale of 2, 0.7 of the hold time would
        // count as 1.4 and raise a hold event. The expected result is a plain click, with the
        // character reported before the figure.
        stage.Hand.Press(FieldStage.CenterOf(stage.Enemies[0]._UiCharacterBattle!));
        stage.Wait(hold * 0.7f);
        stage.Hand.Release();
        Assert.Equal(["chosen 8", "figure"], events);
        events.Clear();
        Runtime.Current.Time.Scale = 1f;

        stage.Hand.Tap(FieldStage.CenterOf(stage.Party[0].pCharacterCard!));
        Assert.Equal(["chosen 4", "card"], events);
        events.Clear();
        stage.Hand.Press(FieldStage.CenterOf(stage.Enemies[0]._UiCharacterBattle!));
        // A hold repeats while the finger stays down: 2.2 hold times contain two full periods, so
        // two events are expected and no click among them.
        stage.Wait(hold * 2.2f);
        Assert.Equal(["held 8", "held 8"], events);
        stage.Hand.Release();
        // Clearing after the release also drops whatever the release itself raised, so the next
        // assertion starts from an empty list.
        events.Clear();
        stage.Hand.Press(FieldStage.CenterOf(stage.Party[3]._UiCharacterBattle!));
        // On a party member's figure the same long press selects instead of requesting details.
        // The assertion comes before the release, so the click must be raised during the hold.
        stage.Wait(hold * 1.2f);
        Assert.Equal(["chosen 1", "figure"], events);
        stage.Hand.Release();
        events.Clear();

        stage.Hand.Press(FieldStage.CenterOf(stage.Enemies[0]._UiCharacterBattle!));
        // Switching the field off under a pressed finger has to cancel the press. The wait of
        // three hold times after switching it on again would reveal a hold timer that had merely
        // been paused.
        stage.Field.pState = WidgetState.NOT_INTERACTIVE;
        stage.Wait(0.1f);
        stage.Hand.Release();
        stage.Field.pState = WidgetState.INTERACTIVE;
        stage.Wait(hold * 3f);
        Assert.Empty(events);
    }

    /// <summary>The fighters in front overlap those behind them.</summary>
    [Fact]
    public void A_tap_on_the_middle_of_a_fighter_selects_it_even_behind_another_one()
    {
        using var stage = new FieldStage();
        Character? chosen = null;
        stage.Field.CharacterClicked += character => chosen = character;
        foreach (Character fighter in stage.Party.Concat(stage.Enemies))
        {
            // The variable keeps its last value, so a tap that reaches nobody leaves the previous
            // fighter in it and fails the comparison as well.
            stage.Hand.Tap(FieldStage.CenterOf(fighter._UiCharacterBattle!));
            Assert.Same(fighter, chosen);
        }

        // A fallen fighter doesn't take the taps on those around it.
        Character behind = stage.Party[0];
        Character inFront = stage.Party[1];
        // The damage is far beyond the fighter's health, and two seconds give the fall time to
        // finish. The last loop step left an enemy in the variable, so the final check passes only
        // if this tap really reaches the member in front.
        stage.Damage(behind, 100000f);
        stage.Wait(2f);
        stage.Hand.Tap(FieldStage.CenterOf(behind._UiCharacterBattle!));
        Assert.Same(inFront, chosen);
    }

    [Fact]
    public void Visual_effects_remove_themselves()
    {
        using var stage = new FieldStage();
        stage.Wait(1f);
        // The count is taken after a second of play, so that objects created or removed at the
        // start don't distort the comparison at the end.
        int objects = stage.Field.Owner.GetAllBelow<Transform>().Length;
        foreach (string button in new[] { "Word", "Strike", "StrikeBack", "Critical", "Dodge", "Heal", "Turn", "Loot", "Special" })
        {
            stage.Tap(button);
            // Growth is measured against the count from the beginning, not against the one before
            // this button, so remains of earlier effects help to satisfy it. "Special" is exempt
            // from this check but still has to leave nothing behind.
            Assert.True(button == "Special" || stage.Field.Owner.GetAllBelow<Transform>().Length > objects, button);
        }
        stage.Wait(5f);
        // Two checks complement each other: no self-removing component is left anywhere, and the
        // number of objects below the field is back at its first value, which also covers objects
        // without that component.
        Assert.Empty(Finder.AllOfType<DestroyAfterSeconds>());
        Assert.Equal(objects, stage.Field.Owner.GetAllBelow<Transform>().Length);
    }

    [Fact]
    public void Critical_and_doubled_hits_have_an_effect_of_their_own()
    {
        using var stage = new FieldStage();
        Fighter target = stage.Enemy;
        // The name comes from the settings of the battle manager, and the count below compares
        // only its beginning, so copies with something added to their name are found too.
        string effect = BattleManager.pInstance!.GetStatChangeEffects(StatChangeType.CRITICAL)!._StatChangeFx!.Name;
        // No time passes between the calls, so earlier effects are still there and the result is a
        // running total rather than the number caused by one hit.
        int HitAndCountEffects(bool isCritical)
        {
            target.View.OnHit(stage.Party[0].pFighter, isSpecial: false, isCritical);
            return Finder.AllOfType<DestroyAfterSeconds>().Count(found => found.Name.StartsWith(effect, StringComparison.Ordinal));
        }
        // The parts of a tuple are evaluated from left to right: the plain hit comes first and
        // adds none, then the critical one adds one. Swapping them would give (1, 1).
        Assert.Equal((0, 1), (HitAndCountEffects(isCritical: false), HitAndCountEffects(isCritical: true)));
        // The modifier sits on the fighter that is hit, not on the attacker. A plain hit now adds
        // an effect, which makes two with the one left from the critical hit.
        FighterModifier.Attach(target, new ScoringModifierData { _Type = ModifierType.DOUBLE_DAMAGE, _Turns = 1 });
        Assert.Equal(2, HitAndCountEffects(isCritical: false));
    }

    [Fact]
    public void A_found_chest_looks_like_its_rarity()
    {
        using var stage = new FieldStage();
        Transform area = stage.Field._BattleArea!;
        // Goes through the configured rarities, so a newly added one is tested without changing
        // this method.
        Assert.All(GameData.pInstance!._GameplayLootBoxSprites, look =>
        {
            stage.Field.ShowLootDropped(look._RarityType, stage.Enemies[0]);
            // The chest just shown is expected as the last child of the battle area, which tells
            // it apart from those of earlier rounds.
            Assert.Equal(look._Sprite, area.ChildAt(area.ChildCount - 1).Get<UIWidget>()!.pSprite);
        });
    }

    [Fact]
    public void Damage_is_applied_during_the_attack_animation()
    {
        using var stage = new FieldStage();
        // Without any dodge the attack can't miss by chance, which would leave the health
        // unchanged and fail the last assertion.
        stage.Enemy.Stats._Dodge.pCurrentValue = 0f;
        float health = stage.Enemy.Stats._Health.pCurrentValue;
        stage.Party[0].pFighter.PrepareAttack(200f, stage.Enemy);
        // The attack is prepared with its strength and target first; beginning it starts the
        // animation. Health must be untouched after 0.1 seconds and lower after 1.1, while the
        // exact loss is not checked.
        stage.Party[0].BeginAttack(playAnimation: true);
        stage.Wait(0.1f);
        Assert.Equal(health, stage.Enemy.Stats._Health.pCurrentValue);
        stage.Wait(1f);
        Assert.True(stage.Enemy.Stats._Health.pCurrentValue < health);
    }

    [Fact]
    public void The_victory_message_stays_until_the_player_taps()
    {
        using var stage = new FieldStage();
        // Counting the events, rather than remembering that one came, also catches a battle that
        // ends twice.
        int endCount = 0;
        stage.Field.OnGameEndTriggered += () => endCount++;
        stage.Tap("Victory");
        Assert.True(stage.Field._VictoryWidget!.pVisible);
        Assert.False(stage.Field._EndTapWidget!.pVisible);
        // Two seconds without a tap show that time alone doesn't end the battle, and let the
        // message get ready to accept the tap that follows.
        stage.Wait(2f);
        Assert.Equal(0, endCount);
        stage.Hand.Tap(FieldStage.CenterOf(stage.Field._BattleArea!));
        Assert.Equal(1, endCount);
        Assert.False(stage.Field._EndTapWidget.pVisible);
    }

    [Fact]
    public void The_banner_names_the_next_special_and_finishes_once()
    {
        using var stage = new FieldStage();
        int endCount = 0;
        UiAbilityDisplay.AnimationFinished += () => endCount++;
        UiAbilityDisplay banner = stage.Find<UiAbilityDisplay>();
        // The second argument is the index of the special, so 1 picks this hero's second one.
        banner.Show(stage.Party[3], 1);
        Assert.Equal("Campfire Tale", banner._Banner!.pText);
        Assert.Equal(Alignment.Left, banner._Banner._Text!.Align);
        // The helper keeps the names of background parts that can be read as an element, so this
        // demands a single background, that of the hero.
        Assert.Equal([$"{stage.Party[3].pCharacterData.pElementType}"], ShownBackgrounds(banner));
        stage.Wait(3f);
        Assert.Equal(1, endCount);
        Assert.False(banner.Owner.IsActive);
        banner.Show(stage.Enemies[0], 0);
        Assert.Equal(Alignment.Right, banner._Banner._Text.Align);
        // The banner is checked in the middle of its movement, not after its end, when it would be
        // inactive as seen above.
        stage.Wait(0.8f);
        Assert.True(banner._Character!.pLocalPosition.X > 0f, "enemies come from the right");
    }

    [Fact]
    public void The_details_list_active_effects_and_close_at_a_tap_outside()
    {
        using var stage = new FieldStage();
        UiCharacterDetailsPopup details = stage.Find<UiCharacterDetailsPopup>();
        Fighter hero = stage.Party[3].pFighter;
        // Affect takes the fighter that receives the effect first and its creator second: the hero
        // gets one effect from himself and one from the enemy.
        FieldStage.Affect(hero, hero, 4);
        FieldStage.Affect(hero, stage.Enemy, 1);
        // The special of this hero is the first in the table.
        details.SetUpDetails(stage.Party[0]);
        Assert.Equal([true, false, false], details._UiSpecialAbilityDetails.Select(panel => panel.Owner.IsActive));
        // The same popup is filled a second time, so panels and texts of the first hero have to be
        // replaced. The second hero has two specials, hence two active panels.
        details.SetUpDetails(stage.Party[3]);
        stage.Wait(0.1f);
        Assert.Equal("Ember Fox", details._NameWidget!.pText);
        // Active stars show how many levels can be reached, and the interactive ones among them
        // how many the hero has.
        Assert.Equal(
            DataManager.pInstance.GetCharacterStatsByIndex(hero.Data.pIndex)!._MaxStarLevel,
            details._StarWidgets.Count(static star => star.Owner.IsActive));
        Assert.Equal((int)hero.Data.pStarLevel, details._StarWidgets.Count(static star => star.Owner.IsActive && star.pState == WidgetState.INTERACTIVE));
        Assert.Equal(11, details._StatsMenu!.pChildWidgets.Count);
        Assert.Equal([true, true, false], details._UiSpecialAbilityDetails.Select(panel => panel.Owner.IsActive));
        // The last eight characters of a row are compared: "turns: " has seven and a duration of
        // one digit adds the eighth. A duration of 10 or more would no longer fit this slice.
        Assert.Equal(
            hero.Effects.pActiveEffects.Select(effect => $"turns: {effect.pDuration}"),
            details._UiActiveStatusEffects!._Menu!.pChildWidgets.Select(row => row.pText[^8..]));
        // A tap on the popup's own content must leave it open, so that the closing below is due to
        // the place of the second tap.
        stage.Hand.Tap(FieldStage.CenterOf(details._ContentArea!));
        Assert.True(details.pVisible);
        stage.Hand.Tap(FieldStage.CenterOf(stage.Field._BattleArea!));
        Assert.False(details.pVisible);
    }

    [Fact]
    public void A_special_is_explained_in_numbers()
    {
        using var stage = new FieldStage();
        UiSpecialAbilityDetails panel = stage.Find<UiSpecialAbilityDetails>();
        // The details are sent to the description widget, so that the filled-in template can be
        // read there.
        panel._AbilityDetailsWidget = panel._DescriptionWidget;
        panel._DefaultAbilityWidgetText = "{targetType}: {totalAmount} = {baseAmount} + {multiplierAmount}";
        CharacterData data = stage.Party[0].pCharacterData;
        AbilityData ability = data.pAbilityData[0];
        (ability.pBaseValue, ability.pMultiplier, ability.pInfluencingStat, ability.pTargetType) = (20f, 0.5f, StatType.ATTACK, TargetType.ENEMY);
        // Half of the attack of 100 gives 50, and 20 + 50 = 70 is the total. The multiplier
        // appears in the text as a percentage, the other two amounts as plain numbers.
        data.pStats._Attack.pBaseValue = 100f;
        panel.SetUpSpecialAbilityDetails(data, 0);
        Assert.Equal("Damage target enemy: 70 = 20 + 50%", panel._DescriptionWidget!.pText);
    }

    /// <summary>The Blot King (103) is the tallest enemy.</summary>
    [Theory]
    [InlineData(103)]
    [InlineData(103, 8)]
    [InlineData(8, 103)]
    [InlineData(103, 8, 8)]
    [InlineData(8, 103, 8)]
    [InlineData(103, 103, 103)]
    public void The_signs_of_enemies_overlap_neither_buttons_nor_each_other(params int[] wave)
    {
        using var stage = new FieldStage();
        stage.PlaceEnemies(wave);
        // One rectangle per enemy encloses all its signs, so the gaps between them count as
        // covered too.
        Rect[] signs = [.. stage.Enemies.Select(static enemy => SignsOf(enemy._UiCharacterBattle!))];
        Assert.Equal(wave.Length, signs.Length);
        // The upper edge of the signs may reach the lower edge of the settings button, with one
        // unit of tolerance.
        Assert.All(signs, sign => Assert.InRange(sign.Top, 0f, stage.Field._SettingWidget!.pRectTransform.WorldRect.Y + 1f));
        // The pattern matches waves of three, where the second enemy stands behind the others.
        // Smaller waves are checked against the button alone.
        if (signs is [var left, var back, var right])
        {
            // The signs of the enemy behind have to begin above the higher of the two in front,
            // less a tolerance of 5. With tops at 900 and 950, they may start at 945 or higher.
            Assert.InRange(back.Y, MathF.Max(left.Top, right.Top) - 5f, 1920f);
        }
        // The whole figure can be tapped, wherever its signs are.
        Assert.All(stage.Enemies, static enemy => Assert.Equal(enemy.pCharacterData.pInfo!._Size, enemy._UiCharacterBattle!.pSize));
    }

    /// <summary>A Gale Owl (4) between Brook Otters (2), and three Ink Goblins (21), fight together in the first lands.</summary>
    [Theory]
    [InlineData(2, 4, 2)]
    [InlineData(21, 21, 21)]
    public void The_health_bars_in_front_do_not_cover_the_face_of_the_enemy_behind(params int[] wave)
    {
        using var stage = new FieldStage();
        stage.PlaceEnemies(wave);
        UiCharacterBattle[] figures = [.. stage.Enemies.Select(static enemy => enemy._UiCharacterBattle!)];
        // For a figure 500 high, the face below becomes a box 200 wide around the middle, from 200
        // to 300 above the figure's lower edge.
        Rect figure = figures[1]._DollHolder!.WorldRect;
        // All figures have their face around the middle of their height.
        var face = new Rect(figure.Center.X - (figure.Height * 0.2f), figure.Y + (figure.Height * 0.4f), figure.Height * 0.4f, figure.Height * 0.2f);
        // The health bars and countdowns of both enemies in front are tested, four signs in all.
        Assert.All(
            new[] { figures[0], figures[2] }.SelectMany(static figure => new[] { figure._HealthBar!, figure._Countdown! }),
            sign => Assert.False(face.Overlaps(sign.pRectTransform.WorldRect), $"{sign.pRectTransform.WorldRect} covers {face}"));
    }

    /// <summary>The texts and icons that rise from a fighter stay below the buttons and between the edges of the screen until they disappear.</summary>
    [Theory]
    [InlineData(103)]
    [InlineData(8, 103)]
    [InlineData(8, 103, 8)]
    public void Nothing_covers_what_rises_from_a_fighter(params int[] wave)
    {
        using var stage = new FieldStage();
        stage.PlaceEnemies(wave);
        foreach (Character fighter in stage.Party.Concat(stage.Enemies))
        {
            IFighterView view = fighter.pFighter.View;
            // Everything is triggered in the same instant, so the marks of a fighter compete for
            // space as much as they can. The amounts have several digits to make the texts wide.
            view.TookCriticalHit(stage.Enemy);
            view.Dodged(stage.Enemy);
            fighter.ApplySpeedEffects();
            stage.Damage(fighter, 1234f);
            fighter.pFighter.ChangeStat(StatType.ATTACK, -123f, isDisplayed: true);
        }
        Rect field = stage.Field._EffectsHolder!.WorldRect;
        float buttonBottom = stage.Field._SettingWidget!.pRectTransform.WorldRect.Y;
        // Counts the inspected marks. If none were found, the checks in the loop wouldn't run and
        // the test would pass without proving anything.
        int markCount = 0;
        // Sixty steps of 0.05 seconds follow the marks for three seconds. They move, so checking a
        // single moment wouldn't be enough.
        for (int frame = 0; frame < 60; frame++)
        {
            stage.Wait(0.05f);
            foreach (Graphic mark in stage.Field._EffectsHolder.Owner.GetAllBelow<Graphic>().Where(static mark => mark.Enabled))
            {
                Rect rect = mark.Element.WorldRect;
                // A text's rectangle is wider than the text, which is in its middle.
                float halfWidth = (mark is TextElement ? mark.PreferredWidth * mark.Transform.WorldScale.X : rect.Width) / 2f;
                // A text with a preferred width of 200 at a world scale of 0.5 reaches 50 to
                // either side of its centre. Only its upper edge is compared with the buttons,
                // because the marks rise.
                Assert.True(
                    rect.Center.X - halfWidth >= field.X && rect.Center.X + halfWidth <= field.Right && rect.Top <= buttonBottom,
                    $"{mark.Name} of \"{mark.Owner.GetAbove<UIWidget>()!.pText}\" at {rect} is behind a button or beyond the edge.");
                markCount++;
            }
        }
        Assert.True(markCount > 0);
    }

    /// <summary>A burn can hurt an enemy just after it has dodged an attack.</summary>
    [Fact]
    public void A_dodge_and_a_loss_of_health_can_be_read_at_the_same_time()
    {
        using var stage = new FieldStage();
        stage.PlaceEnemies([103]);
        stage.Enemies[0].pFighter.View.Dodged(stage.Party[0].pFighter);
        stage.Wait(0.1f);
        stage.Damage(stage.Enemies[0], 49f);
        stage.Wait(0.3f);
        float[] heights = [.. stage.Field._EffectsHolder!.Owner.GetAllBelow<TextElement>().Select(static text => text.Element.WorldRect.Center.Y)];
        // Both texts must still exist 0.3 seconds after the damage, or there would be nothing to
        // tell apart. The distance is absolute, so either may be the upper one.
        Assert.Equal(2, heights.Length);
        Assert.True(MathF.Abs(heights[0] - heights[1]) > 50f, $"The texts are at {heights[0]} and {heights[1]}.");
    }

    [Fact]
    public void A_titan_has_its_own_slot_and_health_bar()
    {
        using var stage = new FieldStage();
        // The mode is static and has to be set before the enemies, since the expected slot depends
        // on it. The finally block restores it even when an assertion fails, so that later tests
        // don't start in titan mode.
        GameManager.pGameMode = GameMode.SOLO_TITAN;
        try
        {
            // The stage already has enemies. Emptying the list leaves the titan as the single
            // entry.
            stage.Enemies.Clear();
            stage.Field.SetEnemyCharacters([new WaveCharacterInfo { _Id = 103, _Level = 5, _StarLevel = StarLevel.STAR_1 }]);
            Character titan = Assert.Single(stage.Enemies);
            Assert.Equal("Titan", titan.pSlot!.Name);
            titan.Spawn();
            // Half of the total health is taken, so the bar must show 0.5, with a tolerance of
            // 0.01.
            stage.Damage(titan, titan.pCurrentStats._Health.pTotalValue / 2f);
            Assert.Same(stage.Field._TitanHealthBar, titan._UiCharacterBattle!._HealthBar);
            Assert.True(stage.Field._TitanHealthBar!.Owner.ActiveInHierarchy && stage.Field._TitanHealthBar.pVisibleInHierarchy);
            Assert.Equal(0.5f, stage.Field._TitanHealthBar.pProgress, 0.01f);
            Assert.StartsWith("Element", stage.Field._TitanHealthBar.pSprite!.Name, StringComparison.Ordinal);
            // Later siblings are drawn above earlier ones.
            int healthBarIndex = stage.Field._TitanHealthBar.Transform.SiblingIndex;
            // Sibling indexes can be compared like this only while both objects have the same
            // parent.
            Assert.True(stage.Field._EffectsHolder!.SiblingIndex > healthBarIndex, "The health bar hides what rises from the heroes.");
        }
        finally
        {
            GameManager.pGameMode = GameMode.NORMAL;
        }
    }

    [Fact]
    public void An_enemy_can_be_added_without_a_view()
    {
        using var stage = new FieldStage();
        // The template has a Character component but no figure, so setting the enemies must get by
        // without one. It replaces the usual template before the enemies are created from it.
        SceneObject invisibleTemplate = SceneObject.NewElement("Unseen");
        invisibleTemplate.Add<Character>();
        stage.Field._CharacterTemplate = invisibleTemplate;
        stage.Enemies.Clear();
        stage.Field.SetEnemyCharacters([new WaveCharacterInfo { _Id = 1, _Level = 5, _StarLevel = StarLevel.STAR_1 }]);
        Assert.Single(stage.Enemies);
    }

    /// <summary>Returns the elements whose background is shown behind the announcement of a special.</summary>
    private static IEnumerable<string> ShownBackgrounds(UiAbilityDisplay banner) => banner._ElementalBackground!.Owner.GetAllBelow<Transform>()
        .Select(static part => part.Name)
        .Where(static name => Enum.TryParse<ElementType>(name, out _));

    /// <summary>Returns the area that a figure's health bar, countdown, effects and target signs cover together.</summary>
    private static Rect SignsOf(UiCharacterBattle figure)
    {
        // The countdown, health bar and target counter are widgets with rectangles of their own;
        // the effects menu and the background of the target sign are reached in other ways and
        // added below.
        UIWidget[] widgets = [figure._HealthBar!, figure._Countdown!, figure._Reticle!._CounterWidget!];
        Rect[] signs =
        [
            .. widgets.Select(static sign => sign.pRectTransform.WorldRect),
            figure._ActiveStatusEffectsMenu!.pRectTransform.WorldRect,
            figure._Reticle._ReticleWidget!._Background!.Owner.Element!.WorldRect,
        ];
        // The smallest left and lower edges and the largest right and upper edges span the result:
        // signs from 10 to 50 and from 40 to 90 give 10 to 90.
        return Rect.FromCorners(
            new Vector2(signs.Min(static sign => sign.X), signs.Min(static sign => sign.Y)),
            new Vector2(signs.Max(static sign => sign.Right), signs.Max(static sign => sign.Top)));
    }
}
