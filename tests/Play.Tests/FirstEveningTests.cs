using Brindlemoor;
using Brindlemoor.Characters;
using Brindlemoor.Creatures;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Brindlemoor.Tutorials;
using Play.Tests.Battles;
using Veltrix.Tutorials;
using Veltrix.Ui;
using static Play.Tests.Battles.PlayedBattle;

namespace Play.Tests;

/// <summary>The first evening as a whole: somebody who has never seen the game does what it shows.</summary>
public sealed class FirstEveningTests : IDisposable
{
    private readonly FirstBattleStage stage = new();

    /// <summary>The lessons and notices of the evening, in their order, with the levels that were won by then.</summary>
    private readonly List<string> greeted = [];
    private int won;
    private int shown;

    private GameRun Run => stage.Run;

    private static PointerTutorial? Lesson => Array.Find(Finder.AllOfType<PointerTutorial>(), static lesson => !lesson.pIsTutorialPaused);

    public void Dispose() => stage.Dispose();

    [Fact]
    public void From_the_first_start_to_the_fourth_level()
    {
        stage.AwaitLesson();
        stage.GoTo("End");
        Win();
        stage.GoToEgg();
        Hatch();
        while (won < 4)
        {
            SetOut();
            Fight();
        }
        AwaitForest();
        Assert.Equal(
            [
                "0 Register", "0 LevelSelection", "0 PowerUpsInBattle",
                "1 Training", "1 UIDailyBonus", "1 UICrossOverEventNotification", "1 PowerUpSelection",
                "2 Evolving",
                "3 Summons",
                "4 UISoloTitanEventNotification", "4 UILimitedTimeSalePopup",
            ],
            greeted);
        Assert.Equal("", string.Join("\n", Run.Errors));
    }

    private void Greet(string what)
    {
        string line = $"{won} {what}";
        if (greeted.LastOrDefault() != line)
        {
            greeted.Add(line);
        }
    }

    /// <summary>The player makes a creature, and stays a guest.</summary>
    private void Hatch()
    {
        Run.PlayUntil(static () => Finder.AllOfType<UIWumbleSelectionMenu>().Any(static menu => menu.pChildWidgets.Count == 4) && CreationStage.Bar != null, "the species");
        Run.Hand.Wait(0.5f);
        Run.Hand.Tap(CreationStage.Bar._NextButton);
        Run.Hand.Wait(0.5f);
        CreationStage.Bar._NameEditBox.pText = "Mossy";
        Run.Hand.Wait(0.1f);
        Run.Hand.Tap(CreationStage.Bar._NextButton);
        Run.WaitFor<LoginPopup>();
        Greet("Register");
        Run.Tap("Later");
    }

    /// <summary>Takes what greets the player in the forest, until nothing more does.</summary>
    private void AwaitForest()
    {
        for (float quiet = 0f; quiet < 3f; quiet = FollowGame() ? 0f : quiet + 0.5f)
        {
            Run.Hand.Wait(0.5f);
        }
    }

    /// <summary>Does what a lesson or a notice asks for; false when nothing does.</summary>
    private bool FollowGame()
    {
        PointerTutorial? lesson = Lesson;
        if (lesson != null)
        {
            Greet(lesson._TutIndexKeyName);
            Follow(lesson);
            return true;
        }
        if (Finder.OfType<UIStoreBrm>() is var store && store != null && store._SyncPopup._BtnContinue!.pVisibleInHierarchy)
        {
            Run.Hand.Tap(store._SyncPopup._BtnContinue!);
            return true;
        }
        UI? screen = UI._GlobalExclusiveUI;
        if (Run.CloseNotice())
        {
            Greet(screen!.GetType().Name);
            return true;
        }
        return false;
    }

    private void Follow(PointerTutorial lesson)
    {
        string? step = lesson.GetStepName();
        string picture = $"evening {won} {lesson._TutIndexKeyName} {++shown:00} {step}";
        if (step == "TokenSelection")
        {
            Run.PlayUntil(static () => Finder.OfType<UiCharacterSummon>() is var place && place != null && place._DragPointer!.pVisible, "the seal");
            UiCharacterSummon place = Finder.OfType<UiCharacterSummon>()!;
            Run.Hand.Wait(0.5f);
            Run.Show(picture, 0f);
            Run.DragSeal(place._CommonTokenWidget!, ScreenPlaces.MiddleOf(place._SummonArea!.pRectTransform));
            Run.MeetFriend();
            return;
        }
        UIWidget? next = null;
        Run.PlayUntil(
            () =>
            {
                UITutorialMessageDB? board = Finder.OfType<UITutorialMessageDB>();
                next = board == null || !board.pVisible ? null : new[] { "BtnHelpNext", "BtnHelpDone" }.Select(name => board.FindWidget(name)).FirstOrDefault(static button => button != null && button.pVisible);
                return lesson == null || lesson.GetStepName() != step || lesson._Pointer.pVisible || next != null;
            },
            $"what to touch in {lesson._TutIndexKeyName}, {step}");
        if (lesson == null || lesson.GetStepName() != step)
        {
            return;
        }
        Run.Hand.Wait(1.2f);
        Run.Show(picture, 0f);
        if (next != null)
        {
            Run.Hand.Tap(next);
        }
        else if (lesson is LevelSelectTutorialManager or AscendTutorialManager)
        {
            Run.TapAtHand();
        }
        else
        {
            Rect hand = lesson._Pointer.pRectTransform.WorldRect;
            Run.Hand.Tap(new Vector2(hand.Center.X, lesson._Pointer.pLocalScale.Y < 0f ? hand.Top : hand.Y));
        }
        Run.Hand.Wait(0.5f);
    }

    /// <summary>From the forest, or from wherever the game has led, into the next battle.</summary>
    private void SetOut()
    {
        string level = GameData.pInstance!._LandData[0]._DifficultyLevels[0]._Levels[won]._Name;
        for (AwaitForest(); !Run.IsSceneReady("Gameplay"); AwaitForest())
        {
            if (HubStage.Hub.pState == HubState.PRE_BATTLE)
            {
                Run.Tap("Battle");
                Run.PlayUntil(() => Run.IsSceneReady("Gameplay"), "the battle");
                return;
            }
            if (HubStage.Hub.pState != HubState.MAIN)
            {
                Run.WalkHome();
                continue;
            }
            foreach ((string button, Func<bool> isThere) in CreationStage.WayIntoBattle[..4])
            {
                string name = button == "The First Page" ? level : button;
                Run.Hand.Tap(Finder.AllOfType<UIWidget>().First(widget => widget.Name == name && widget.pVisibleInHierarchy));
                Run.PlayUntil(isThere, button);
                Run.Hand.Wait(0.5f);
            }
        }
    }

    private void Fight()
    {
        Run.PlayUntil(static () => Brindlemoor.Battles.BattleManager.pInstance != null && Battle.pBattle.Guard.IsPlayerTurn, "the battle");
        AwaitForest();
        Win();
        won++;
        Run.LeaveResults();
        AwaitForest();
        if (HubStage.Hub.pState != HubState.MAIN)
        {
            Run.WalkHome();
        }
    }

    private void Win()
    {
        var battle = new PlayedBattle(Run, stage, static () => StateManager.FindParam<SelectedLevelInfo>()!);
        battle.Fight(4);
        Run.PlayUntil(static () => Battle._UiBattle!._EndTapWidget!.pVisible, "the invitation to go on");
        Run.Hand.Tap(Battle._UiBattle!._EndTapWidget!);
    }
}
