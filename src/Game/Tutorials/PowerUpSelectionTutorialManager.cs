using Brindlemoor.Screens;

namespace Brindlemoor.Tutorials;

// What the steps do before a battle and in the shop.
public partial class PowerUpSelectionTutorialManager
{
    private const string REVIVE = "Revive";
    private const string CHOICE = "SelectPowerup";
    private const string WAY_TO_STORE = "GoToStore";
    private const string QUESTION = "GoToStoreConfirmDB";
    private const string PRICE = "BuyPowerUp";

    /// <summary>On these panels there is more room below the buttons.</summary>
    protected override bool pIsBelow => GetStepName() is QUESTION or PRICE;

    protected override void PrepareStep(string step)
    {
        UiPreBattle? screen = Finder.OfType<UiPreBattle>();
        if (screen == null || step is not (CHOICE or WAY_TO_STORE))
        {
            return;
        }
        var row = screen._PowerupsMenu.FindWidget(step == CHOICE ? POWER_UP : REVIVE) as UiPreBattlePowerUpDetails;
        pTarget = row == null ? null : step == CHOICE ? row._Toggle : row._GoToStore;
        if (row != null && step == WAY_TO_STORE)
        {
            Hold(row._Toggle);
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
