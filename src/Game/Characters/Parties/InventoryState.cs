/*
 * Entering sets the state manager's content to null, shows the character inventory UI and selects
 * its tab; leaving hides that UI before the base class cleans up.
 */
namespace Brindlemoor.GameFlow;

/// <summary>The hub state with the team screen.</summary>
public class InventoryState : TabbedState
{
    public override void Initialize(List<object?> stateParams)
    {
        base.Initialize(stateParams);
        pStateManager.SetContent(null, instantiate: false);
        CharacterInventoryManager.pInstance!.ShowUI();
        ShowTab(HubState.INVENTORY);
    }

    public override void DeInitialize()
    {
        CharacterInventoryManager.pInstance!.HideUI();
        base.DeInitialize();
    }
}
