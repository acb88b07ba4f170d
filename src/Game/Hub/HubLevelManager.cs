using Brindlemoor.Creatures;
using Brindlemoor.Items;

namespace Brindlemoor.GameFlow;

/// <summary>Chooses the state in which the player begins when the hub's scene is ready.</summary>
public class HubLevelManager : Component
{
    protected override void OnCreated() => CommonLevelBrm.OnLevelReady += OnLevelReady;

    protected override void OnDestroyed() => CommonLevelBrm.OnLevelReady -= OnLevelReady;

    private void OnLevelReady(string sceneName)
    {
        CommonLevelBrm.OnLevelReady -= OnLevelReady;
        StateManager hub = StateManager.pInstance!;
        if (CommonLevelBrm.IsFirstBattleNext())
        {
            // The first battle takes precedence over any other requested state.
            hub.SetState(HubState.FTUE, HubState.CREATION);
            return;
        }
        if (hub.pState is not (HubState.MAIN or HubState.NONE))
        {
            return;
        }
        if (CommonInventoryData.pInstance.GetItems(ItemCategory.CREATION_TOKEN) is { Length: > 0 } && hub.HasState(HubState.CREATION))
        {
            hub.SetState(HubState.CREATION, CustomizationManager.pIsFirstCreationNext, HubState.MAIN);
        }
        else if (hub.pState == HubState.NONE)
        {
            hub.SetState(HubState.MAIN);
        }
    }
}
