using Backend.Faults;
using Brindlemoor;
using Brindlemoor.Ads;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Brindlemoor.Tutorials;
using Veltrix.Ui;
using static Play.Tests.Battles.FirstBattleStage;

namespace Play.Tests.Battles;

/// <summary>New players learn the game in a battle, and go on to their egg when they have won it.</summary>
public sealed class FirstBattleTests
{
    [Fact]
    public void From_the_first_start_to_the_egg()
    {
        using var stage = new FirstBattleStage();
        GameRun run = stage.Run;
        List<string> said = [];
        List<string> tips = [];
        stage.AwaitLesson();
        Assert.True(IsReminded());
        stage.GoTo("End", step =>
        {
            said.Add(Said);
            tips.Add(Board._UiScrabble!._WordTip!.pText);
            run.Show("first battle " + step, 0.8f);
        });
        Assert.Equal(said.Count, said.Distinct().Count(static text => text.Length > 0));
        int tiles = Board._Rules._TileDistribution._Tiles.Sum(static tile => tile._Total);
        Assert.Equal([$"{tiles} tiles left", $"{tiles - 4} tiles left", $"{tiles - 8} tiles left"], tips.Distinct().Where(static tip => tip.EndsWith("tiles left", StringComparison.Ordinal)));

        var battle = new PlayedBattle(run, stage, static () => StateManager.FindParam<SelectedLevelInfo>()!);
        battle.Fight(3);
        Assert.False(GameData.pIsFirstBattleDone);
        run.PlayUntil(static () => Battle._UiBattle!._EndTapWidget!.pVisible, "the invitation to go on");
        run.Hand.Tap(Battle._UiBattle!._EndTapWidget!);

        run.PlayUntil(static () => Finder.OfType<UiRewardDisplay>() != null && Finder.OfType<UiRewardDisplay>()!._ClaimAllButton.pInteractableInHierarchy, "the gifts");
        run.Show("first battle gifts", 0.5f);
        Assert.True(GameData.pIsFirstBattleDone);
        run.Hand.Tap(Finder.OfType<UiRewardDisplay>()!._ClaimAllButton);
        run.PlayUntil(static () => Finder.OfType<UiRewardDisplay>()!.pIsComplete, "the cards");
        run.Show("first battle cards", 0.5f);
        Assert.Equal(6, Finder.OfType<UiRewardDisplay>()!._RewardCardMenu.pChildWidgets.Count);

        UiResultScreenWin results = run.SeeVictory();
        run.Show("first battle results", 0.5f);
        Assert.Equal(("3,000", "100"), (results._UiXpReward._CoinReward.pText, results._UiXpReward._GemReward.pText));
        stage.GoToEgg();
        run.Show("first battle egg");
        Assert.False(IsReminded());
        Assert.Empty(run.Errors);

        static bool IsReminded() => NotificationData.IsNotificationAvailable(UserInfo.pInstance!.UserID + "FirstBattle1");
    }

    [Theory]
    [InlineData("FirstLetter", "give up")]
    [InlineData("FirstAttack", "close")]
    [InlineData("SecondWord", "lose")]
    [InlineData("TapCrosshair", "give up")]
    public void Whoever_leaves_a_step_begins_anew(string step, string way)
    {
        using var stage = new FirstBattleStage();
        stage.AwaitLesson();
        stage.GoTo(step);
        LevelFUEManager left = Lesson;
        switch (way)
        {
            case "close":
                stage.Restart();
                break;
            case "lose":
                stage.Run.End(isWon: false);
                stage.Run.PlayUntil(static () => ResultRun.IsSeen<UiResultScreenLose>(), "the defeat");
                stage.Run.Show("first battle lost");
                stage.Run.Hand.Tap(ResultRun.Results._LoseUi._GiveUpBtn);
                break;
            default:
                GameSettings.DisplaySettings(isInBattle: true);
                UIGameSettings settings = stage.Run.WaitFor<UIGameSettings>();
                stage.Run.Hand.Tap(settings._BtnHome);
                stage.Run.PlayUntil(static () => UI._GlobalExclusiveUI is UIGenericDB, "the question");
                stage.Run.Show("first battle left");
                stage.Run.Hand.Tap(((UIGenericDB)UI._GlobalExclusiveUI!)._BtnYes!);
                break;
        }
        stage.Run.PlayUntil(() => !ReferenceEquals(Lesson, left), "another lesson");
        stage.AwaitLesson();
        Assert.Single(Finder.AllOfType<LevelFUEManager>(includeInactive: true));
        // All that the player needs is usable again.
        stage.GoTo("FirstEnemyAttack");
        Assert.Empty(stage.Run.Errors);
    }

    [Fact]
    public void A_revived_party_goes_on_where_it_fell()
    {
        using var stage = new FirstBattleStage();
        stage.AwaitLesson();
        stage.GoTo("UseSpecialAbility");
        string said = Said;
        stage.Run.End(isWon: false);
        stage.Run.PlayUntil(static () => ResultRun.IsSeen<UiResultScreenLose>() && ResultRun.Results._LoseUi._ReviveBtn.pInteractableInHierarchy, "the offer");
        stage.Run.Hand.Wait(0.5f);
        stage.Run.Hand.Tap(ResultRun.Results._LoseUi._ReviveBtn);
        stage.Run.PlayUntil(static () => PlayedBattle.IsTurnOpen, "the player's turn");
        Assert.Equal(("UseSpecialAbility", said), (Step, Said));
        stage.GoTo("End");
    }

    [Theory]
    [InlineData("SecondLetter", false)]
    [InlineData("UseSpecialAbility", true)]
    public void A_victory_ends_the_lesson_in_any_step(string step, bool isClosed)
    {
        using var stage = new FirstBattleStage();
        stage.AwaitLesson();
        stage.GoTo(step);
        stage.Run.End(isWon: true);
        if (isClosed)
        {
            stage.Restart();
        }
        stage.GoToEgg();
    }

    [Theory]
    [InlineData("scene/gameplay", FaultKind.Error)]
    [InlineData("", FaultKind.NoAnswer)]
    public void A_lost_connection_keeps_nobody_from_the_battle_or_the_egg(string address, FaultKind kind)
    {
        using var stage = new FirstBattleStage(new Fault(kind, address));
        stage.AwaitLesson();
        stage.Run.Backend.Faults.Add(new Fault(kind));
        stage.GoTo("SecondWord");
        stage.Run.End(isWon: true);
        stage.GoToEgg();
        stage.Run.Backend.Faults.Clear();
        // Anything that is saved takes along what could not be.
        UserState.Save();
        stage.Run.Hand.Wait(1f);
        stage.Restart();
        stage.GoToEgg();
    }

    [Fact]
    public void A_letter_that_goes_astray_comes_back()
    {
        using var stage = new FirstBattleStage();
        stage.AwaitLesson();
        string asked = Said;
        stage.Drag('W', 2, 2);
        string mistake = Said;
        stage.Run.Show("first battle mistake");
        Assert.NotEqual(asked, mistake);
        Assert.Empty(Board.pTentativeTiles);
        stage.Drag('W', 5, 4);
        Assert.Equal("SecondLetter", Step);
        stage.GoTo("SecondWord");
        // Nothing is a mistake while letters are missing.
        asked = Said;
        stage.Drag('Y', 6, 5);
        stage.Drag('T', 6, 3);
        Assert.Equal(asked, Said);
        stage.Drag('R', 6, 2);
        Assert.NotEqual(asked, Said);
    }

    /// <summary>Whoever has a creature has played before there were lessons, and each lesson has its time.</summary>
    [Fact]
    public void Players_of_today_are_past_the_battle_and_other_lessons_whose_level_is_won()
    {
        using var run = new GameRun(hasLessons: true);
        run.Game.Scenes.Load("Startup");
        Assert.Null(new Newcomer(run).Reach(() => run.IsSceneReady("Hub") && Hub.pState == HubState.MAIN));
        Assert.Equal(["FirstBattle"], KnownLessons());
        PlayerProgress progress = PlayerProgress.GetPlayerProgress()!;
        progress._LandsProgress[0]._CurrentLevelIndex = 3;
        progress.SavePlayerProgress(syncToServer: true);
        ResourceManager.LoadLevel("Hub");
        run.PlayUntil(() => run.IsSceneReady("Hub") && Hub.pState == HubState.MAIN, "the hub");
        Assert.Equal(["FirstBattle", "LevelSelection", "Training", "Evolving"], KnownLessons());

        static string[] KnownLessons() => [.. new[] { "FirstBattle", "LevelSelection", "Training", "Evolving", "Summons" }.Where(UserState.TutorialComplete)];
    }
}
