namespace Brindlemoor.Items;

// The tutorial on power-ups leads through the store: to the potion, and to the button that buys it.
public partial class UIStoreBrm
{
    private const string POTION = "Revive Potion";

    private static PowerUpSelectionTutorialManager? pTutorial => PowerUpSelectionTutorialManager.pInstance;

    private void GuideToConfirmation()
    {
        if (pTutorial != null && pTutorial.GetStepName() == "GoToStoreConfirmDB")
        {
            pTutorial.StartNextTutorial();
            pTutorial.pTarget = _UIStoreCategoryItemsMenu.FindWidget(POTION);
            pTutorial.HoldStill(_UIStoreCategoryItemsMenu.pScrollRect);
        }
    }

    private void GuideToBuyButton()
    {
        if (pTutorial != null && pTutorial.GetStepName() == "SelectPowerupStoreIcon")
        {
            pTutorial.pTarget = _UIStorePreview._BtnBuy;
            pTutorial.StartNextTutorial();
            pTutorial.LetGo();
        }
    }
}
