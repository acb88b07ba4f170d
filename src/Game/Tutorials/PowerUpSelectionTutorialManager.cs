using Brindlemoor.Battles;
using Brindlemoor.Screens;

namespace Brindlemoor.Tutorials;

// What the steps do before a battle and in the shop.
public partial class PowerUpSelectionTutorialManager
{
    private const string REVIVE = "Revive";
    private const string PLACE = "AddPowerupIcon";
    private const string CHOICE = "SelectPowerup";
    private const string WAY_TO_STORE = "GoToStore";
    private const string PRICE = "BuyPowerUp";

    /// <summary>On these panels there is more room below the buttons.</summary>
    protected override bool pIsBelow => GetStepName() is QUESTION or PRICE;

    protected override void PrepareStep(string step)
    {
        UiPreBattle? screen = Finder.OfType<UiPreBattle>();
        if (screen == null || step != WAY_TO_STORE)
        {
            return;
        }
        UiPreBattlePowerUpDetails? row = FindRow(screen, REVIVE);
        pTarget = row == null ? null : row._GoToStore;
        if (row != null)
        {
            Hold(row._Toggle);
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        UiPreBattle? screen = GetStepName() == CHOICE ? Finder.OfType<UiPreBattle>() : null;
        if (screen == null)
        {
            return;
        }
        List<PowerUp> chosen = screen.GetSelectedPowerUps();
        if (chosen.Exists(static powerUp => powerUp._Name == POWER_UP))
        {
            StartNextTutorial();
            return;
        }
        if (!screen._PowerupsMenu.pVisible && screen.pFreeSlot != null)
        {
            // A tap beside the list has closed it.
            pTarget = screen.pFreeSlot;
            StartStep(PLACE);
            return;
        }
        // Where all places are taken, the last one is emptied first.
        UiPreBattlePowerUpDetails? row = FindRow(screen, screen.pFreeSlot == null && chosen is [.., var last] ? last._Name : POWER_UP);
        pTarget = row == null ? null : row._Toggle;
    }

    protected override bool LeadsTo(HubState place) => place == HubState.PRE_BATTLE || (place == HubState.STORE && GetStepName() == QUESTION);

    /// <summary>Whoever doesn't want to buy anything knows all the same where it can be had. Others may change the party or look at other shelves first.</summary>
    protected override void OnMissing()
    {
        if (pIsBelow)
        {
            Exit();
        }
        else if (GetStepName() is not (PLACE or SHELF))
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

    private static UiPreBattlePowerUpDetails? FindRow(UiPreBattle screen, string powerUp) => screen._PowerupsMenu.FindWidget(powerUp) as UiPreBattlePowerUpDetails;
}
