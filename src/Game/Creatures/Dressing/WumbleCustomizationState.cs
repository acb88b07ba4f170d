using Brindlemoor.Creatures;

namespace Brindlemoor.GameFlow;

/// <summary>
/// Hub state with the wardrobe. Parameters: the creature's inventory entry, or null for the one that leads the party, and the
/// previous state.
/// </summary>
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
        int activeId = PlayerPairData.pPairData?.GetIntValue(DataManager.ACTIVE_WUMBLE, -1) ?? -1;
        UserItemData? wumble = entry as UserItemData ?? CommonInventoryData.pInstance.FindItemByUserInventoryID(activeId);
        if (WumbleData.Of(wumble) is null)
        {
            // There is no creature to dress.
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
        RemoveActionBar();
    }

    private void OnCustomizationCompleted() => pStateManager.SetState(mPrevState);
}
