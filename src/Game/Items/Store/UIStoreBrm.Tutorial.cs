using Veltrix.Store;

namespace Brindlemoor.Items;

// The power-up tutorial guides the player through the store: first to the potion, then to the buy button.
public partial class UIStoreBrm
{
    private const string POTION = "Revive Potion";

    private static PowerUpSelectionTutorialManager? pTutorial => PowerUpSelectionTutorialManager.pInstance;

    private void GuideToPotion()
    {
        PowerUpSelectionTutorialManager.Advance(PowerUpSelectionTutorialManager.QUESTION);
        if (pTutorial == null || pTutorial.GetStepName() != PowerUpSelectionTutorialManager.STORE_ICON)
        {
            return;
        }
        // All categories are shown in one list, which may still be locked from the potion's category.
        pTutorial.UnlockAll();
        pTutorial.pTarget = pMenu.FindWidget(POTION);
        if (pTutorial.pTarget != null)
        {
            pTutorial.LockScrolling(pMenu.pScrollRect);
        }
    }

    private void GuideToBuyButton(StoreWidgetUserData item)
    {
        if (pTutorial != null && pTutorial.GetStepName() == PowerUpSelectionTutorialManager.STORE_ICON && item is StoreItemData { _ItemData.ItemName: POTION })
        {
            pTutorial.pTarget = _UIStorePreview._BtnBuy;
            pTutorial.StartNextTutorial();
            pTutorial.UnlockAll();
        }
    }
}
