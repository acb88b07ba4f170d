using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

// What the steps do before a battle and in the shop.
public partial class PowerUpSelectionTutorialManager
{
    private const string REVIVE = "Revive";
    private const string QUESTION = "GoToStoreConfirmDB";
    private const string PRICE = "BuyPowerUp";

    /// <summary>The screen on which the lesson is played.</summary>
    public UiPreBattle? pUiPreBattle { get; set; }

    /// <summary>On these panels there is more room below the buttons.</summary>
    protected override bool pIsBelow => GetStepName() is QUESTION or PRICE;

    /// <summary>The player is before a battle: begins with the first step.</summary>
    public void Begin(UiPreBattle screen)
    {
        pUiPreBattle = screen;
        InitTutorial(isFilterSteps: false);
        AnalyticAgent.LogOnBoardingEvent(EngineOnBoardingEvent.TUTORIAL_START, _TutIndexKeyName, 0);
        PlayTutorial();
    }

    public override void StartTutorialStep()
    {
        base.StartTutorialStep();
        if (pIsTutorialPaused || pUiPreBattle == null)
        {
            return;
        }
        string step = GetStepName() ?? "";
        if (step is "SelectPowerup" or "GoToStore")
        {
            var row = pUiPreBattle._PowerupsMenu.FindWidget(step == "GoToStore" ? REVIVE : POWER_UP) as UiPreBattlePowerUpDetails;
            pTarget = row == null ? null : step == "GoToStore" ? row._GoToStore : row._Toggle;
            if (row != null && step == "GoToStore")
            {
                Hold(row._Toggle, WidgetState.DISABLED);
            }
        }
    }

    protected override bool LeadsTo(HubState place) => place == HubState.PRE_BATTLE || (place == HubState.STORE && GetStepName() == QUESTION);

    /// <summary>Whoever doesn't want to buy anything knows all the same where it can be had.</summary>
    protected override void OnMissing()
    {
        if (pIsBelow)
        {
            Exit();
        }
        else
        {
            base.OnMissing();
        }
    }

    /// <summary>It waits until the player is before a battle again.</summary>
    protected override void OnLeft()
    {
        if (GetStepName() == PRICE)
        {
            OnMissing();
        }
        else if (!pIsTutorialPaused)
        {
            FinishStep(isLeft: false);
            InitTutorial(isFilterSteps: false);
            PauseTutorial();
            SetTutorialBoardVisible(false);
            pTarget = null;
            LetGo();
        }
    }
}
