using Veltrix.Store;

namespace Brindlemoor.Items;

// The tutorial on power-ups leads through the store: to the potion, and to the button that buys it.
public partial class UIStoreBrm
{
    private const string POTION = "Revive Potion";

    private static PowerUpSelectionTutorialManager? pTutorial => PowerUpSelectionTutorialManager.pInstance;

    private void GuideToPotion()
    {
        PowerUpSelectionTutorialManager.Advance(PowerUpSelectionTutorialManager.QUESTION);
        if (pTutorial == null || pTutorial.GetStepName() != PowerUpSelectionTutorialManager.SHELF)
        {
            return;
        }
        // Other shelves use the same rows for what they sell.
        pTutorial.LetGo();
        pTutorial.pTarget = pMenu.FindWidget(POTION);
        if (pTutorial.pTarget != null)
        {
            pTutorial.HoldStill(pMenu.pScrollRect);
        }
    }

    private void GuideToBuyButton(StoreWidgetUserData item)
    {
        if (pTutorial != null && pTutorial.GetStepName() == PowerUpSelectionTutorialManager.SHELF && item is StoreItemData { _ItemData.ItemName: POTION })
        {
            pTutorial.pTarget = _UIStorePreview._BtnBuy;
            pTutorial.StartNextTutorial();
            pTutorial.LetGo();
        }
    }
}
