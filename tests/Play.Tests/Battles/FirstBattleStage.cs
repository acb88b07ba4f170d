using System.IO;
using Backend.Faults;
using Brindlemoor.Battles;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Brindlemoor.Tutorials;
using Veltrix.Ui;

namespace Play.Tests.Battles;

/// <summary>Runs the game for a new player who follows the lesson of the first battle. The game can be restarted at any moment.</summary>
internal sealed class FirstBattleStage : IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-first-");

    /// <param name="faults">Faults of the services from the start.</param>
    public FirstBattleStage(params Fault[] faults) => Run = Enter(faults);

    public GameRun Run { get; private set; }

    public static StateManager Hub => StateManager.pInstance!;

    public static LevelFUEManager Lesson => LevelFUEManager.pInstance!;

    public static string? Step => LevelFUEManager.pInstance == null ? null : Lesson.GetStepName();

    public static ScrabbleManager Board => ScrabbleManager.pInstance!;

    public static BattleManager Battle => BattleManager.pInstance!;

    /// <summary>The text that the lesson shows now.</summary>
    public static string LessonText => Lesson._UIScrabbleTutorPanel.pVisible
        ? Lesson._UIScrabbleTutorPanel.pText
        : Lesson._UIBattleTutorPanel.pVisible ? Lesson._UIBattleTutorPanel.pText : "";

    /// <summary>Closes the game and starts it again.</summary>
    public void Restart()
    {
        Run.Dispose();
        Run = Enter();
    }

    /// <summary>Follows the lesson until it reaches a step.</summary>
    public void GoTo(string step, Action<string>? onStep = null)
    {
        for (int i = 0; i < 30 && Step != step; i++)
        {
            string currentStep = Step!;
            onStep?.Invoke(currentStep);
            PerformStep(currentStep);
            Run.WaitUntil(() => Step != currentStep, currentStep);
            Run.Hand.Wait(0.6f);
        }
        Assert.Equal(step, Step);
        onStep?.Invoke(step);
    }

    /// <summary>Drags a letter from the hand to a cell of the board.</summary>
    public void Drag(char letter, int x, int y)
    {
        LetterTile tile = Board.pHand.First(tile => tile.pLetter == letter && tile.pState == WidgetState.INTERACTIVE && tile._Cell!.pUiGrid == Board._TrayGrid);
        Run.Hand.Drag(ScreenCoordinates.GetCenter(tile.pRectTransform), ScreenCoordinates.GetCenter(Board._WordGrid!.GetCellByPosition(x, y)!.pRectTransform));
        Run.Hand.Wait(0.4f);
    }

    /// <summary>Plays from the end of a won battle to the egg, and closes every screen and message on the way.</summary>
    public void GoToEgg()
    {
        Run.WaitUntil(
            () =>
            {
                SceneObject? button = Newcomer.FindMessageButton();
                if (button != null)
                {
                    // The services work again as soon as the player has read an error message.
                    Run.Backend.Faults.Clear();
                    Run.Hand.Tap(button);
                }
                else if (Run.IsSceneReady("Login"))
                {
                    Run.Tap("TapToStart");
                }
                else if (!Run.OpenChest() && ResultRun.IsSeen<UiResultScreenWin>() && ResultRun.Results._WinUi._OkBtn.pInteractableInHierarchy)
                {
                    Run.Hand.Tap(ResultRun.Results._WinUi._OkBtn);
                }
                return Run.IsSceneReady("Hub") && Hub != null && Hub.pState == HubState.CREATION;
            },
            // Every request without a response is tried three times.
            seconds: 200f);
        Assert.True(LevelFUEManager.pInstance == null);
        Assert.Equal(3000, Run.ReadCoins());
    }

    public void WaitForLesson()
    {
        Run.WaitUntil(() => Run.IsSceneReady("Gameplay") && Step == "FirstLetter");
        Run.Hand.Wait(1.5f);
    }

    public void Dispose()
    {
        Run.Dispose();
        folder.Delete(recursive: true);
    }

    /// <summary>Taps where the lesson's hand points.</summary>
    private void TapPointer() => Run.Hand.Tap(ScreenCoordinates.GetCenter(Lesson._Pointer.pRectTransform));

    private void PerformStep(string step)
    {
        if (step is not ("FirstEnemyAttack" or "SecondWord"))
        {
            Run.WaitUntil(static () => Lesson._Pointer.pVisible);
        }
        switch (step)
        {
            case "FirstLetter":
                Drag('W', 5, 4);
                break;
            case "SecondLetter":
                Drag('O', 6, 4);
                break;
            case "ThirdLetter":
                Drag('R', 7, 4);
                break;
            case "FourthLetter":
                Drag('D', 8, 4);
                break;
            case "SecondWordFirstLetter":
                Drag('S', 6, 6);
                break;
            case "SecondWord":
                Drag('T', 6, 5);
                Drag('R', 6, 3);
                Drag('Y', 6, 2);
                break;
            case "FirstAttack" or "SecondAttack" or "UseSpecialAbility" or "TapCrosshair":
                TapPointer();
                break;
        }
    }

    private GameRun Enter(params Fault[] faults)
    {
        var run = new GameRun(userFolder: folder.FullName, hasEgg: true, hasLessons: true);
        Array.ForEach(faults, run.Backend.Faults.Add);
        var player = new Newcomer(run);
        run.Game.Scenes.Load("Startup");
        Assert.Null(player.Reach(() => run.IsSceneReady("Gameplay") || (run.IsSceneReady("Hub") && Hub.pState == HubState.CREATION)));
        run.Hand.FrameSeconds = 0.05f;
        return run;
    }
}
