using System.IO;
using Backend.Faults;
using Brindlemoor.Battles;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Brindlemoor.Tutorials;
using Veltrix.Ui;

namespace Play.Tests.Battles;

/// <summary>Somebody who has never seen the game, and does in the first battle what its lesson says.</summary>
internal sealed class FirstBattleStage : IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-first-");

    /// <param name="faults">What is wrong with the services from the start.</param>
    public FirstBattleStage(params Fault[] faults) => Run = Enter(faults);

    public GameRun Run { get; private set; }

    public static StateManager Hub => StateManager.pInstance!;

    public static LevelFUEManager Lesson => LevelFUEManager.pInstance!;

    public static string? Step => LevelFUEManager.pInstance == null ? null : Lesson.GetStepName();

    public static ScrabbleManager Board => ScrabbleManager.pInstance!;

    public static BattleManager Battle => BattleManager.pInstance!;

    /// <summary>What the lesson says now.</summary>
    public static string Said => Lesson._UIScrabbleTutorPanel.pVisible ? Lesson._UIScrabbleTutorPanel.pText : Lesson._UIBattleTutorPanel.pVisible ? Lesson._UIBattleTutorPanel.pText : "";

    /// <summary>Closes the game and opens it again.</summary>
    public void Restart()
    {
        Run.Dispose();
        Run = Enter();
    }

    /// <summary>Does what the lesson says until it comes to a step.</summary>
    public void GoTo(string step, Action<string>? onStep = null)
    {
        for (int i = 0; i < 30 && Step != step; i++)
        {
            string present = Step!;
            onStep?.Invoke(present);
            Do(present);
            Run.PlayUntil(() => Step != present, "the end of " + present);
            Run.Hand.Wait(0.6f);
        }
        Assert.Equal(step, Step);
        onStep?.Invoke(step);
    }

    public void Drag(char letter, int x, int y)
    {
        LetterTile tile = Board.pHand.First(tile => tile.pLetter == letter && tile.pState == WidgetState.INTERACTIVE && tile._Cell!.pUiGrid == Board._TrayGrid);
        Run.Hand.Drag(ScreenPlaces.MiddleOf(tile.pRectTransform), ScreenPlaces.MiddleOf(Board._WordGrid!.GetCellByPosition(x, y)!.pRectTransform));
        Run.Hand.Wait(0.4f);
    }

    /// <summary>From the end of a won battle to the egg, whatever is shown or asked on the way.</summary>
    public void GoToEgg()
    {
        Run.PlayUntil(
            () =>
            {
                SceneObject? answer = Newcomer.FindButton();
                if (answer != null)
                {
                    // Whatever fails is well again as soon as the player has read of it.
                    Run.Backend.Faults.Clear();
                    Run.Hand.Tap(answer);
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
            "the egg",
            // Every request that nobody answers is tried three times.
            seconds: 200f);
        Assert.True(LevelFUEManager.pInstance == null);
        Assert.Equal(3000, Run.ReadCoins());
    }

    public void AwaitLesson()
    {
        Run.PlayUntil(() => Run.IsSceneReady("Gameplay") && Step == "FirstLetter", "the first letter");
        Run.Hand.Wait(1.5f);
    }

    public void Dispose()
    {
        Run.Dispose();
        folder.Delete(recursive: true);
    }

    /// <summary>Presses what the hand shows.</summary>
    private void TapWhereShown() => Run.Hand.Tap(ScreenPlaces.MiddleOf(Lesson._Pointer.pRectTransform));

    private void Do(string step)
    {
        if (step is not ("FirstEnemyAttack" or "SecondWord"))
        {
            Run.PlayUntil(static () => Lesson._Pointer.pVisible, "the hand");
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
                TapWhereShown();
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
