/*
 * Checks that the small displays around a battle follow the state of the fighters: hero cards,
 * effect signs, countdowns, running counters, wave progress and the transition between waves. A
 * test changes a fighter through the stage or calls a display directly, waits as long as its
 * animation needs, and compares texts, visibility or positions. Local functions such as Names and
 * Icons read the widgets anew at each call, because signs are added, removed and reordered between
 * the assertions.
 */
using Brindlemoor.Battles;
using Brindlemoor.Battles.Rules;
using Brindlemoor.GameFlow;
using Veltrix.Ui;

namespace Game.Tests.Battles.Screens;

/// <summary>Tests that cards, signs and counters follow what happens to the fighters.</summary>
public sealed class FighterViewTests
{
    [Fact]
    public void A_card_shows_the_death_and_the_revival_of_its_hero()
    {
        using var stage = new FieldStage();
        Character hero = stage.Party[0];
        UiCharacterCard card = hero.pCharacterCard!;
        float total = hero.pCurrentStats._Health.pTotalValue;
        stage.Damage(hero, 100f);
        Assert.Equal($"{total - 100f}/{total}", card._HealthBar!.pText);
        Assert.Equal((total - 100f) / total, card._HealthBar.pProgress, 0.001f);
        Instantiate(Runtime.Current.Assets.LoadBuiltIn<SceneObject>("PfGameManager")!);
        // Charges the special tick by tick. The sound is checked before each tick, so it must not
        // come early, and right after the loop it must have been played.
        while (!hero.pFighter.Specials[0].pIsAvailable)
        {
            Assert.DoesNotContain("SndStar", SoundEffects.Current);
            hero.pFighter.TickSpecials();
        }
        Assert.True(card._Special!.pVisible);
        Assert.Contains("SndStar", SoundEffects.Current);

        // The damage exceeds the health, and the card has to stop at 0 instead of showing a
        // negative number.
        stage.Damage(hero, 5000f);
        Assert.Equal($"0/{total}", card._HealthBar.pText);
        Assert.Equal((true, false, WidgetState.DISABLED), (card._Mask!.pVisible, card._Special.pVisible, card._Countdown!.pState));
        stage.Wait(0.5f);
        // Negative damage heals, and here it revives the hero. The mask goes, and the special
        // charged before the death is shown again.
        stage.Damage(hero, -300f);
        Assert.Equal((false, true, WidgetState.INTERACTIVE), (card._Mask.pVisible, card._Special.pVisible, card._Countdown.pState));
    }

    [Fact]
    public void Health_of_four_digits_fits_between_the_countdown_and_the_end_of_the_bar()
    {
        using var stage = new FieldStage();
        UiCharacterCard card = stage.Party[0].pCharacterCard!;
        card._HealthBar!.pText = "1050/1050";
        TextElement text = card._HealthBar.Owner.GetAllBelow<TextElement>().Single();
        // Turns a caret position inside the text into a world coordinate, so that it can be
        // compared with the rectangles. Index 0 is the left end of the text and its length the
        // right end.
        float GetX(int index) => text.Element.TransformPoint(new Vector3(text.GetCaret(index).X, 0f, 0f)).X;
        // Four units of the text's own scale are kept free on both sides; at a world scale of 0.5
        // that is 2 in world units.
        float space = 4f * text.Transform.WorldScale.X;
        Assert.True(GetX(0) > card._Countdown!.pRectTransform.WorldRect.Right + space);
        Assert.True(GetX(text.Text.Length) < card._HealthBar._FillImage!.Element.WorldRect.Right - space);
    }

    [Fact]
    public void The_signs_of_effects_appear_and_disappear_with_them()
    {
        using var stage = new FieldStage();
        UiActiveStatusEffectsMenu signs = stage.Enemies[0]._UiCharacterBattle!._ActiveStatusEffectsMenu!;
        string[] Names() => [.. signs.pChildWidgets.Select(sign => sign.Name)];

        FieldStage.Affect(stage.Enemy, stage.Party[0].pFighter, 1);
        FieldStage.Affect(stage.Enemy, stage.Party[0].pFighter, 5);
        Assert.Equal(["Burning", "Smudged"], Names());
        Assert.All(signs.pChildWidgets.Cast<ActiveStatusEffectWidget>(), sign =>
            Assert.True(sign._NegativeArrowWidget!.pVisible && !sign._PositiveArrowWidget!.pVisible));
        // Applying an effect again gives no second sign; its sign moves to the end of the row.
        FieldStage.Affect(stage.Enemy, stage.Party[0].pFighter, 1);
        Assert.Equal(["Smudged", "Burning"], Names());
        // Three ticks at the start of a turn use up the burn but not the other effect. The wait
        // afterwards gives the sign time to disappear.
        for (int turn = 0; turn < 3; turn++)
        {
            stage.Enemy.Effects.TickStatusEffects(TickPhase.START);
        }
        stage.Wait(1f);
        Assert.Equal(["Smudged"], Names());
        stage.Enemy.Effects.RemoveAllStatusEffects();
        stage.Wait(1f);
        Assert.Empty(Names());
    }

    [Fact]
    public void Signs_of_many_effects_do_not_overlap()
    {
        using var stage = new FieldStage();
        // The last enemy stands at the edge of the screen.
        Character enemy = stage.Enemies[^1];
        // Six different conditions are needed, as a repeated one would share its sign.
        Array.ForEach([1, 2, 5, 6, 7, 12], condition => FieldStage.Affect(enemy.pFighter, stage.Party[0].pFighter, condition));
        stage.Wait(1f);
        Rect[] signs = [.. enemy._UiCharacterBattle!._ActiveStatusEffectsMenu!.pChildWidgets.Select(static sign => sign.pRectTransform.WorldRect)];
        Assert.Equal(6, signs.Length);
        // Pairs each sign from the second on with the one before it, giving five pairs for six
        // signs. Each must begin where its neighbour ends or further right, so checking the last
        // one against the screen's edge is enough.
        Assert.All(signs.Skip(1).Zip(signs), static pair => Assert.True(pair.First.X >= pair.Second.Right));
        Assert.InRange(signs[^1].Right, 0f, stage.Field.pRectTransform.WorldRect.Right);
    }

    [Fact]
    public void A_countdown_turns_red_in_the_last_turn()
    {
        using var stage = new FieldStage();
        UiCharacterBattle figure = stage.Enemies[0]._UiCharacterBattle!;
        figure.SetAttackCountdownText(2);
        Assert.Equal(("2", Color.White), (figure._Countdown!.pText, figure._Countdown.pTextColor));
        figure.SetAttackCountdownText(1);
        // Asserts just that the colour differs from white, so the exact shade can change freely.
        Assert.NotEqual(Color.White, figure._Countdown.pTextColor);
    }

    /// <summary>
    /// One case counts up and the other down, which is why the limits below are sorted with Min and
    /// Max.
    /// </summary>
    [Theory]
    [InlineData(0, 7, "7")]
    [InlineData(5, 2, "2")]
    public void A_counter_stays_between_its_start_and_end(int start, int end, string last)
    {
        using var stage = new FieldStage();
        UiTextScoreIncrementer counter = stage.Party[0].pCharacterCard!._ScoreIncrementer!;
        counter.IncrementScore(start, end);
        Assert.Equal($"{start}", counter._Text!.Text);
        List<int> shown = [];
        // Samples the value about every 0.05 seconds, so that overshooting in the middle is
        // noticed even if the end is right.
        for (float time = 0f; time < 1.1f; time += 0.05f)
        {
            stage.Wait(0.05f);
            shown.Add(counter._CurrentValue);
        }
        Assert.All(shown, value => Assert.InRange(value, Math.Min(start, end), Math.Max(start, end)));
        Assert.Equal(last, counter._Text.Text);
    }

    /// <summary>The word's bonus is added while the attack is still being counted up, especially in slow frames.</summary>
    [Fact]
    public void A_counter_keeps_amounts_added_while_it_runs()
    {
        using var stage = new FieldStage();
        UiTextScoreIncrementer counter = stage.Party[0].pCharacterCard!._ScoreIncrementer!;
        counter.IncrementScore(324);
        stage.Wait(counter._IncrementDuration / 2f);
        // The value must lie strictly between 0 and 324, which proves that the next amount arrives
        // while the counter is running. The end is then 324 + 82 = 406.
        Assert.InRange(counter._CurrentValue, 1, 323);
        counter.IncrementScore(82);
        stage.Wait(counter._IncrementDuration + 0.2f);
        Assert.Equal("406", counter._Text!.Text);
        // After the reset the counter starts from zero: 7 is expected, not 406 + 7 = 413.
        stage.Party[0].ResetIncrementer();
        counter.IncrementScore(7);
        stage.Wait(counter._IncrementDuration + 0.2f);
        Assert.Equal("7", counter._Text.Text);
        // A value set directly on an idle counter is the base for the next amount: 20 + 5 = 25.
        counter._CurrentValue = 20;
        counter.IncrementScore(5);
        stage.Wait(counter._IncrementDuration + 0.2f);
        Assert.Equal("25", counter._Text.Text);
    }

    [Fact]
    public void The_arrow_goes_from_wave_to_wave()
    {
        using var stage = new FieldStage();
        UiWaveProgress waves = stage.Find<UiWaveProgress>();
        UIWidget[] Icons() => [.. waves._WaveParent!.pChildWidgets.Select(wave => wave.FindWidget("Widget")!)];
        Assert.Equal([waves._CurrentLevelTexture, waves._ExplosionTexture, waves._BossTexture], Icons().Select(icon => icon.pTexture));
        Assert.Equal(waves._YOffset, waves._ArrowWidget!.pAnchoredPosition.Y);

        // The arrow gets 0.8 seconds to reach the third wave, index 2. It is measured after 0.4
        // seconds and again after 1.0, when it must have arrived.
        waves.SetWaveMilestone(2, 0.8f);
        // The boss wave keeps its own icon even when it becomes the current one, unlike the first
        // wave.
        Assert.Equal([waves._CompletedLevelTexture, waves._CompletedLevelTexture, waves._BossTexture], Icons().Select(icon => icon.pTexture));
        stage.Wait(0.4f);
        float halfwayX = waves._ArrowWidget.pPosition.X;
        stage.Wait(0.6f);
        Assert.Equal(Icons()[2].pPosition.X, waves._ArrowWidget.pPosition.X, 0.5f);
        // A margin of 10 from both icons shows that the arrow glides and doesn't jump.
        Assert.InRange(halfwayX, Icons()[0].pPosition.X + 10f, Icons()[2].pPosition.X - 10f);
    }

    [Fact]
    public void The_transition_names_the_next_wave()
    {
        using var stage = new FieldStage();
        List<string> events = [];
        UiWaveWipe wipe = stage.Find<UiWaveWipe>();
        UiWaveWipe.WaveWipeBegin += (wave, _) => events.Add("begins " + wave);
        UiWaveWipe.WaveReachedHalfway += _ => events.Add("covers");
        UiWaveWipe.WaveWipeEnd += _ => events.Add("ends");
        // The second wave clears the board and the third has a boss, which decides the detail
        // text. The first is plain, as no transition leads to it.
        WaveInfo[] waves = [new(), new() { _ClearBoard = true }, new() { _Characters = [new WaveCharacterInfo { _IsBoss = true }] }];
        foreach (string text in new[] { "Wave 2/3|" + wipe._BoardClear._Text, "Wave 3/3|" + wipe._BossFight._Text })
        {
            // The same waves are passed twice, and the wipe itself moves on to the next one. Its
            // event has an index from 0 and its text a number from 1, so "begins 1" belongs to
            // "Wave 2/3".
            wipe.Play(waves);
            stage.Wait(wipe._Delay + 0.2f);
            Assert.Equal(text, wipe._CountWidget!.pText + "|" + wipe._DetailWidget!.pText);
            stage.Wait(3f);
            Assert.False(wipe.Owner.IsActive);
        }
        Assert.Equal(["begins 1", "covers", "ends", "begins 2", "covers", "ends"], events);
    }
}
