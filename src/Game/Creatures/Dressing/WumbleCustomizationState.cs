using Brindlemoor.Creatures;

namespace Brindlemoor.GameFlow;

/// <summary>The wardrobe. The parameters: the creature's entry, none for the one that leads, and the place from which the player comes.</summary>
public class WumbleCustomizationState : BaseStateLogic
{
    private HubState mPrevState;

    private static CustomizationManager? pManager => CustomizationManager.pInstance;

    public override void Initialize(List<object?> stateParams)
    {
        base.Initialize(stateParams);
        if (stateParams is not [var entry, HubState previous] || pManager == null)
        {
            return;
        }
        mPrevState = previous;
        int active = PlayerPairData.pPairData?.GetIntValue(DataManager.ACTIVE_WUMBLE, -1) ?? -1;
        UserItemData? wumble = entry as UserItemData ?? CommonInventoryData.pInstance.FindItemByUserInventoryID(active);
        if (WumbleData.Of(wumble) is null)
        {
            // There is nobody to dress.
            OnCustomizationCompleted();
            return;
        }
        pStateManager.ShowTopHud(false);
        pManager.OnCustomizationCompleted += OnCustomizationCompleted;
        pManager.InitCustomization(wumble!);
    }

    public override void DeInitialize()
    {
        base.DeInitialize();
        if (pManager != null)
        {
            pManager.OnCustomizationCompleted -= OnCustomizationCompleted;
            pManager.Leave();
        }
        DropActionBar();
    }

    private void OnCustomizationCompleted() => pStateManager.SetState(mPrevState);
}
