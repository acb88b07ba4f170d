/*
 * Plays the first battle of a new player and checks the ways it can go: completed, left, lost and
 * revived, won early, without a connection, or with misplaced letters. FirstBattleStage owns the
 * game. WaitForLesson waits for the step FirstLetter, and GoTo then performs the lesson up to a
 * named step. The static members of the stage read the managers that exist at that moment, so an
 * object kept from before a restart belongs to the old lesson. The last test uses a GameRun of its
 * own for an existing player.
 */
using Backend.Faults;
using Brindlemoor;
using Brindlemoor.Ads;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Brindlemoor.Tutorials;
using Veltrix.Ui;
using static Play.Tests.Battles.FirstBattleStage;

namespace Play.Tests.Battles;

/// <summary>Tests that new players learn the game in a battle, and go on to their egg when they have won it.</summary>
public sealed class FirstBattleTests
{
    [Fact]
    public void A_new_player_gets_from_the_first_start_to_the_egg()
    {
        using var stage = new FirstBattleStage();
        GameRun run = stage.Run;
        List<string> texts = [];
        List<string> tips = [];
        stage.WaitForLesson();
        Assert.Equal("MusBattle", GameRun.Music);
        Assert.True(IsReminded());
        stage.GoTo("End", step =>
        {
            texts.Add(LessonText);
            tips.Add(Board._UiScrabble!._WordTip!.pText);
            run.SaveScreenshot("first battle " + step, 0.8f);
        });
        // The right side leaves out repeated and empty texts, so the counts agree only if each
        // step shows a text of its own.
        Assert.Equal(texts.Count, texts.Distinct().Count(static text => text.Length > 0));
        int tiles = Board._Rules._TileDistribution._Tiles.Sum(static tile => tile._Total);
        // WORD takes four tiles, and so does STORY, because it runs through the O that is already
        // on the board. With 100 tiles in the rules the tips would have to read 100, 96 and 92, in
        // this order.
        Assert.Equal(
            [$"{tiles} tiles left", $"{tiles - 4} tiles left", $"{tiles - 8} tiles left"],
            tips.Distinct().Where(static tip => tip.EndsWith("tiles left", StringComparison.Ordinal)));

        var battle = new PlayedBattle(run, stage, static () => StateManager.FindParam<SelectedLevelInfo>()!);
        // Taken before the fight, to check at the egg that the player owns the three heroes at the
        // levels they fought with.
        int[] levels = [.. Battle._UserCharacters.Select(static hero => hero.pCharacterData.pLevel)];
        battle.Fight(3);
        // Winning alone does not set the flag. It is set by the time the gifts appear, before the
        // player claims them.
        Assert.False(GameData.pIsFirstBattleDone);
        run.WaitUntil(static () => Battle._UiBattle!._EndTapWidget!.pVisible);
        run.Hand.Tap(Battle._UiBattle!._EndTapWidget!);

        run.WaitUntil(static () => Finder.OfType<UiRewardDisplay>() != null && Finder.OfType<UiRewardDisplay>()!._ClaimAllButton.pInteractableInHierarchy);
        run.SaveScreenshot("first battle gifts", 0.5f);
        Assert.True(GameData.pIsFirstBattleDone);
        run.Hand.Tap(Finder.OfType<UiRewardDisplay>()!._ClaimAllButton);
        run.WaitUntil(static () => Finder.OfType<UiRewardDisplay>()!.pIsComplete);
        run.SaveScreenshot("first battle cards", 0.5f);
        Assert.Equal(6, Finder.OfType<UiRewardDisplay>()!._RewardCardMenu.pChildWidgets.Count);

        UiResultScreenWin results = run.WaitForVictory();
        run.SaveScreenshot("first battle results", 0.5f);
        Assert.Equal(("3,000", "100"), (results._UiXpReward._CoinReward.pText, results._UiXpReward._GemReward.pText));
        stage.GoToEgg();
        Assert.Equal(levels, new[] { 17002, 17003, 17004 }.Select(static hero => DataManager.GetLevel(CommonInventoryData.pInstance.FindItem(hero)!)));
        run.SaveScreenshot("first battle egg");
        // The reminder exists when the lesson begins and has to be gone once the player has
        // reached the egg.
        Assert.False(IsReminded());
        Assert.Empty(run.Errors);

        static bool IsReminded() => NotificationData.IsNotificationAvailable(UserInfo.pInstance!.UserID + "FirstBattle1");
    }

    [Theory]
    [InlineData("FirstLetter", "give up")]
    [InlineData("FirstAttack", "close")]
    [InlineData("SecondWord", "lose")]
    [InlineData("TapCrosshair", "give up")]
    public void Leaving_the_battle_in_any_step_restarts_the_lesson(string step, string exit)
    {
        using var stage = new FirstBattleStage();
        stage.WaitForLesson();
        stage.GoTo(step);
        LevelFUEManager oldLesson = Lesson;
        switch (exit)
        {
            case "close":
                stage.Restart();
                break;
            case "lose":
                stage.Run.End(isWon: false);
                stage.Run.WaitUntil(static () => ResultRun.IsSeen<UiResultScreenLose>() && ResultRun.Results._LoseUi._GiveUpBtn.pInteractable);
                stage.Run.SaveScreenshot("first battle lost");
                stage.Run.Hand.Tap(ResultRun.Results._LoseUi._GiveUpBtn);
                break;
            default:
                GameSettings.DisplaySettings(isInBattle: true);
                UIGameSettings settings = stage.Run.WaitFor<UIGameSettings>();
                stage.Run.Hand.Tap(settings._BtnHome);
                stage.Run.WaitUntil(static () => UI._GlobalExclusiveUI is UIGenericDB);
                stage.Run.SaveScreenshot("first battle left");
                stage.Run.Hand.Tap(((UIGenericDB)UI._GlobalExclusiveUI!)._BtnYes!);
                break;
        }
        // A new manager shows that the lesson has really begun again. Without this wait,
        // WaitForLesson could accept the old lesson, which in the first case is still at
        // FirstLetter.
        stage.Run.WaitUntil(() => !ReferenceEquals(Lesson, oldLesson));
        stage.WaitForLesson();
        // Inactive objects are searched too, so that a hidden leftover of the old lesson would be
        // noticed.
        Assert.Single(Finder.AllOfType<LevelFUEManager>(includeInactive: true));
        // Everything that the player needs can be used again.
        stage.GoTo("FirstEnemyAttack");
        Assert.Empty(stage.Run.Errors);
    }

    [Fact]
    public void A_revived_party_continues_the_lesson_at_the_same_step()
    {
        using var stage = new FirstBattleStage();
        stage.WaitForLesson();
        stage.GoTo("UseSpecialAbility");
        string text = LessonText;
        stage.Run.End(isWon: false);
        stage.Run.WaitUntil(static () => ResultRun.IsSeen<UiResultScreenLose>() && ResultRun.Results._LoseUi._ReviveBtn.pInteractableInHierarchy);
        stage.Run.Hand.Wait(0.5f);
        stage.Run.Hand.Tap(ResultRun.Results._LoseUi._ReviveBtn);
        stage.Run.WaitUntil(static () => PlayedBattle.IsTurnOpen);
        // The text is compared as well as the step, because LessonText is empty when neither panel
        // is visible, even if the step is unchanged.
        Assert.Equal(("UseSpecialAbility", text), (Step, LessonText));
        stage.GoTo("End");
    }

    [Theory]
    [InlineData("SecondLetter", false)]
    [InlineData("UseSpecialAbility", true)]
    public void A_victory_ends_the_lesson_in_any_step(string step, bool isClosed)
    {
        using var stage = new FirstBattleStage();
        stage.WaitForLesson();
        stage.GoTo(step);
        stage.Run.End(isWon: true);
        // Closing the game right after the victory, before any result is confirmed, checks that
        // the next start still leads to the egg.
        if (isClosed)
        {
            stage.Restart();
        }
        stage.GoToEgg();
    }

    [Theory]
    [InlineData("scene/gameplay", FaultKind.Error)]
    [InlineData("", FaultKind.NoAnswer)]
    public void The_player_reaches_the_battle_and_the_egg_without_a_connection(string address, FaultKind kind)
    {
        using var stage = new FirstBattleStage(new Fault(kind, address));
        stage.WaitForLesson();
        stage.Run.Backend.Faults.Add(new Fault(kind));
        stage.GoTo("SecondWord");
        stage.Run.End(isWon: true);
        stage.GoToEgg();
        // GoToEgg clears the faults only when it finds a message to close. Clearing them here
        // makes sure that the save below gets through.
        stage.Run.Backend.Faults.Clear();
        // Every save also sends what could not be saved before.
        UserState.Save();
        // Gives the save time to arrive before the game closes. The second GoToEgg then has to
        // find the same 3000 coins after a fresh start.
        stage.Run.Hand.Wait(1f);
        stage.Restart();
        stage.GoToEgg();
    }

    [Fact]
    public void A_misplaced_letter_returns_to_the_hand()
    {
        using var stage = new FirstBattleStage();
        stage.WaitForLesson();
        string instruction = LessonText;
        stage.Drag('W', 2, 2);
        string correction = LessonText;
        stage.Run.SaveScreenshot("first battle mistake");
        Assert.NotEqual(instruction, correction);
        Assert.Empty(Board.pTentativeTiles);
        stage.Drag('W', 5, 4);
        Assert.Equal("SecondLetter", Step);
        stage.GoTo("SecondWord");
        // Nothing counts as a mistake while letters of the word are missing.
        instruction = LessonText;
        // All three letters go to wrong cells of STORY, where T belongs at row 5, R at 3 and Y at
        // 2. The text must stay the same after two of them and change when the third fills the
        // last gap.
        stage.Drag('Y', 6, 5);
        stage.Drag('T', 6, 3);
        Assert.Equal(instruction, LessonText);
        stage.Drag('R', 6, 2);
        Assert.NotEqual(instruction, LessonText);
    }

    /// <summary>The lesson accepts only the first of two equal tiles.</summary>
    [Fact]
    public void The_hand_has_each_letter_of_the_second_word_only_once()
    {
        using var stage = new FirstBattleStage();
        stage.WaitForLesson();
        stage.GoTo("SecondWordFirstLetter");
        // Sorting makes the check independent of the order in the hand. S, T, R and Y appear once
        // each, and the O of STORY comes from the board.
        Assert.Equal("AENRSTY", string.Concat(Board.pHand.Select(static tile => tile.pLetter).Order()));
    }

    /// <summary>Players who have a creature began before there were lessons. Each other lesson is skipped once its level is won.</summary>
    [Fact]
    public void Existing_players_skip_the_first_battle_and_lessons_of_won_levels()
    {
        using var run = new GameRun(hasLessons: true);
        run.Game.Scenes.Load("Startup");
        Assert.Null(new Newcomer(run).Reach(() => run.IsSceneReady("Hub") && Hub.pState == HubState.MAIN));
        Assert.Equal(["FirstBattle"], KnownLessons());
        PlayerProgress progress = PlayerProgress.GetPlayerProgress()!;
        // After the hub has loaded again, index 3 must make LevelSelection, Training and Evolving
        // count as known, while Summons stays open.
        progress._LandsProgress[0]._CurrentLevelIndex = 3;
        progress.SavePlayerProgress(syncToServer: true);
        ResourceManager.LoadLevel("Hub");
        run.WaitUntil(() => run.IsSceneReady("Hub") && Hub.pState == HubState.MAIN);
        Assert.Equal(["FirstBattle", "LevelSelection", "Training", "Evolving"], KnownLessons());

        static string[] KnownLessons() => [.. new[] { "FirstBattle", "LevelSelection", "Training", "Evolving", "Summons" }.Where(UserState.TutorialComplete)];
    }
}
