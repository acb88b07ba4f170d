using Brindlemoor.Battles;
using Brindlemoor.Screens;

namespace Brindlemoor.Tutorials;

// What the steps do before a battle and in the shop.
public partial class PowerUpSelectionTutorialManager
{
    private const string REVIVE = "Revive";
    private const string SLOT = "AddPowerupIcon";
    private const string CHOICE = "SelectPowerup";
    private const string GO_TO_STORE = "GoToStore";
    private const string PURCHASE = "BuyPowerUp";

    /// <summary>These panels have more room below their buttons.</summary>
    protected override bool pIsBelow => GetStepName() is QUESTION or PURCHASE;

    protected override void PrepareStep(string step)
    {
        UiPreBattle? screen = Finder.OfType<UiPreBattle>();
        if (screen == null || step != GO_TO_STORE)
        {
            return;
        }
        UiPreBattlePowerUpDetails? row = FindRow(screen, REVIVE);
        pTarget = row == null ? null : row._GoToStore;
        if (row != null)
        {
            LockWidget(row._Toggle);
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
        List<PowerUp> selected = screen.GetSelectedPowerUps();
        if (selected.Exists(static powerUp => powerUp._Name == POWER_UP))
        {
            StartNextTutorial();
            return;
        }
        if (!screen._PowerupsMenu.pVisible && screen.pFreeSlot != null)
        {
            // A tap outside the list has closed it.
            pTarget = screen.pFreeSlot;
            StartStep(SLOT);
            return;
        }
        // If all slots are filled, the last power-up has to be removed first.
        UiPreBattlePowerUpDetails? row = FindRow(screen, screen.pFreeSlot == null && selected is [.., var last] ? last._Name : POWER_UP);
        pTarget = row == null ? null : row._Toggle;
    }

    protected override bool ContinuesIn(HubState place) => place == HubState.PRE_BATTLE || (place == HubState.STORE && GetStepName() == QUESTION);

    /// <summary>
    /// A player who doesn't want to buy anything has still learned where power-ups are sold, so the tutorial is completed. Before
    /// choosing a slot or the potion, the player may do other things.
    /// </summary>
    protected override void OnTargetMissing()
    {
        if (pIsBelow)
        {
            Exit();
        }
        else if (GetStepName() is not (SLOT or STORE_ICON))
        {
            base.OnTargetMissing();
        }
    }

    /// <summary>Pauses the tutorial until the player is at the screen before a battle again.</summary>
    protected override void OnPlayerLeft()
    {
        if (GetStepName() == PURCHASE)
        {
            OnTargetMissing();
        }
        else if (!pIsTutorialPaused)
        {
            FinishStep(isLeft: false);
            InitTutorial(isFilterSteps: false);
            PauseTutorial();
            SetTutorialBoardVisible(false);
            pTarget = null;
            UnlockAll();
        }
    }

    private static UiPreBattlePowerUpDetails? FindRow(UiPreBattle screen, string powerUp) =>
        screen._PowerupsMenu.FindWidget(powerUp) as UiPreBattlePowerUpDetails;
}
