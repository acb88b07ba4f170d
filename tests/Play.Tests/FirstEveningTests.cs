/*
 * Plays from the first battle to the fourth won level by obeying whatever the game shows, and
 * compares the order of tutorials and notices with a fixed list. PassTutorialsAndNotices calls
 * FollowGame until the game is quiet; FollowGame passes tutorial steps to Follow and closes
 * notices, and both kinds end up in shownEvents through RecordEvent. EnterNextBattle and Fight
 * repeat this around each level. The field levelsWon links them: it labels each event and selects
 * the next level.
 */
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

/// <summary>The first evening as a whole: a new player does only what the game suggests.</summary>
public sealed class FirstEveningTests : IDisposable
{
    private readonly FirstBattleStage stage = new();

    /// <summary>The tutorials and notices in the order of their appearance, each with the number of levels won before.</summary>
    private readonly List<string> shownEvents = [];
    /// <summary>
    /// Only Fight raises this, after a victory. It is also the index of the next level to enter.
    /// </summary>
    private int levelsWon;
    private int pictureCount;

    private GameRun Run => stage.Run;

    private static PointerTutorial? Lesson => LessonRun.Running;

    public void Dispose() => stage.Dispose();

    [Fact]
    public void Tutorials_and_notices_appear_in_order_up_to_the_fourth_level()
    {
        stage.WaitForLesson();
        stage.GoTo("End");
        // This battle comes before the creature is hatched and isn't counted, so the events up to
        // the next victory are labelled 0.
        Win();
        stage.GoToEgg();
        Hatch();
        while (levelsWon < 4)
        {
            EnterNextBattle();
            Fight();
        }
        PassTutorialsAndNotices();
        Assert.Equal(
            [
                "0 Register", "0 LevelSelection", "0 PowerUpsInBattle",
                "1 Training", "1 UIDailyBonus", "1 UICrossOverEventNotification", "1 PowerUpSelection",
                "2 Evolving",
                "3 Summons",
                "4 UISoloTitanEventNotification",
            ],
            shownEvents);
        Assert.Equal("", string.Join("\n", Run.Errors));
    }

    /// <summary>
    /// A tutorial is recorded at each of its steps, so neighbouring repeats are merged. If it came
    /// back after another event or another victory, it would get a new entry and the final
    /// comparison would fail.
    /// </summary>
    private void RecordEvent(string eventName)
    {
        string entry = $"{levelsWon} {eventName}";
        if (shownEvents.LastOrDefault() != entry)
        {
            shownEvents.Add(entry);
        }
    }

    /// <summary>Creates a creature and skips the registration.</summary>
    private void Hatch()
    {
        // The menu's four entries and the bar must both exist before the first tap.
        Run.WaitUntil(static () => Finder.AllOfType<UIWumbleSelectionMenu>().Any(static menu => menu.pChildWidgets.Count == 4) && CreationStage.Bar != null);
        Run.Hand.Wait(0.5f);
        Run.Hand.Tap(CreationStage.Bar._NextButton);
        Run.Hand.Wait(0.5f);
        CreationStage.Bar._NameEditBox.pText = "Mossy";
        Run.Hand.Wait(0.1f);
        Run.Hand.Tap(CreationStage.Bar._NextButton);
        Run.WaitFor<LoginPopup>();
        RecordEvent("Register");
        Run.SaveScreenshot("evening 0 Register");
        Run.Hand.Tap(LoginPopup.pInstance!._BtnDecline!);
    }

    /// <summary>Goes through all tutorials and notices in the hub until none has appeared for three seconds.</summary>
    private void PassTutorialsAndNotices()
    {
        // Each pass takes half a second, and anything handled sets the time back to zero. Six
        // quiet passes in a row therefore end the loop.
        for (float quietSeconds = 0f; quietSeconds < 3f; quietSeconds = FollowGame() ? 0f : quietSeconds + 0.5f)
        {
            Run.Hand.Wait(0.5f);
        }
    }

    /// <summary>Does what a tutorial or notice asks for. Returns false if there is none.</summary>
    private bool FollowGame()
    {
        PointerTutorial? lesson = Lesson;
        if (lesson != null)
        {
            RecordEvent(lesson._TutIndexKeyName);
            Follow(lesson);
            return true;
        }
        // The store's popup is closed without being recorded, so it doesn't appear in the expected
        // list.
        if (Finder.OfType<UIStoreBrm>() is var store && store != null && store._SyncPopup._BtnContinue!.pVisibleInHierarchy)
        {
            Run.Hand.Tap(store._SyncPopup._BtnContinue!);
            return true;
        }
        // The screen is remembered before CloseNotice, because the static field may no longer
        // refer to it afterwards and its type name is what gets recorded.
        UI? screen = UI._GlobalExclusiveUI;
        if (Run.CloseNotice())
        {
            RecordEvent(screen!.GetType().Name);
            return true;
        }
        return false;
    }

    private void Follow(PointerTutorial lesson)
    {
        string? step = lesson.GetStepName();
        string picture = $"evening {levelsWon} {lesson._TutIndexKeyName} {++pictureCount:00} {step}";
        // This step wants a seal dragged onto the summoning area, so the tap used for other steps
        // wouldn't complete it.
        if (step == "TokenSelection")
        {
            Run.WaitUntil(static () => Finder.OfType<UiCharacterSummon>() is var summonScreen && summonScreen != null && summonScreen._DragPointer!.pVisible);
            UiCharacterSummon summonScreen = Finder.OfType<UiCharacterSummon>()!;
            Run.Hand.Wait(0.5f);
            Run.SaveScreenshot(picture, 0f);
            Run.DragSeal(summonScreen._CommonTokenWidget!, ScreenCoordinates.GetCenter(summonScreen._SummonArea!.pRectTransform));
            Run.ViewSummonedHero();
            return;
        }
        UIWidget? nextButton = null;
        // Three things can end the wait: the lesson is over or has moved to another step, its
        // pointer is visible, or the message board shows a Next or Done button.
        Run.WaitUntil(
            () =>
            {
                UITutorialMessageDB? board = Finder.OfType<UITutorialMessageDB>();
                UIWidget?[] buttons = board == null || !board.pVisible ? [] : [board.FindWidget("BtnHelpNext"), board.FindWidget("BtnHelpDone")];
                nextButton = Array.Find(buttons, static button => button != null && button.pVisible);
                return lesson == null || lesson.GetStepName() != step || lesson._Pointer.pVisible || nextButton != null;
            },
            $"{lesson._TutIndexKeyName}, {step}");
        // The step has passed by itself, so a tap now could hit something that belongs to the next
        // one. FollowGame will look again.
        if (lesson == null || lesson.GetStepName() != step)
        {
            return;
        }
        Run.Hand.Wait(1.2f);
        Run.SaveScreenshot(picture, 0f);
        // A visible button takes precedence. Otherwise the tap goes where the tutorial's hand is.
        if (nextButton != null)
        {
            Run.Hand.Tap(nextButton);
        }
        else
        {
            Run.TapAtHand();
        }
        Run.Hand.Wait(0.5f);
    }

    /// <summary>Enters the next battle, from the hub or from wherever the game has led the player.</summary>
    private void EnterNextBattle()
    {
        string level = GameData.pInstance!._LandData[0]._DifficultyLevels[0]._Levels[levelsWon]._Name;
        // Tutorials are passed before each check, since they may lead the player part of the way
        // or right into the battle.
        for (PassTutorialsAndNotices(); !Run.IsSceneReady("Gameplay"); PassTutorialsAndNotices())
        {
            if (HubStage.Hub.pState == HubState.PRE_BATTLE)
            {
                Run.Tap("Battle");
                Run.WaitUntil(() => Run.IsSceneReady("Gameplay"));
                return;
            }
            // From any other state the way starts again in the hub. The continue still runs the
            // loop's last clause, so new notices are handled before the next attempt.
            if (HubStage.Hub.pState != HubState.MAIN)
            {
                Run.ReturnToHub();
                continue;
            }
            foreach ((string button, Func<bool> isOpen) in CreationStage.StepsIntoBattle[..4])
            {
                // The shared steps name the first level, which is replaced by the level that is
                // due. With levelsWon at 2, that is the third in the list.
                string name = button == "The First Page" ? level : button;
                Run.Hand.Tap(Finder.AllOfType<UIWidget>().First(widget => widget.Name == name && widget.pVisibleInHierarchy));
                Run.WaitUntil(isOpen, button);
                Run.Hand.Wait(0.5f);
            }
        }
    }

    private void Fight()
    {
        Run.WaitUntil(static () => Brindlemoor.Battles.BattleManager.pInstance != null && Battle.pBattle.Guard.IsPlayerTurn);
        PassTutorialsAndNotices();
        Win();
        // The count rises before the results are left, so notices that appear on the way back
        // already carry the new number.
        levelsWon++;
        Run.LeaveResults();
        PassTutorialsAndNotices();
        if (HubStage.Hub.pState != HubState.MAIN)
        {
            Run.ReturnToHub();
        }
    }

    private void Win()
    {
        // The selected level is looked up through a function, so it is read when the battle needs
        // it.
        var battle = new PlayedBattle(Run, stage, static () => StateManager.FindParam<SelectedLevelInfo>()!);
        battle.Fight(4);
        Run.WaitUntil(static () => Battle._UiBattle!._EndTapWidget!.pVisible);
        Run.Hand.Tap(Battle._UiBattle!._EndTapWidget!);
    }
}
