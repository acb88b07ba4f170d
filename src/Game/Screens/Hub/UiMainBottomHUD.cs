using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>The bar of tabs that leads to the places of the hub.</summary>
public class UiMainBottomHUD : UI
{
    public UIToggleButton _Store;
    public UIToggleButton _Main;
    public UIToggleButton _Team;
    public UIToggleButton _Summons;
    public UIToggleButton _Rewards;

    /// <summary>Marks the tab of a state; a state without one marks the hub's.</summary>
    public void SetToggleButton(HubState state) => TabOf(state).pChecked = true;

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget != _Team && CharacterInventoryManager.pInstance != null)
        {
            CharacterInventoryManager.pInstance.ResetUncompleteParty();
        }
        foreach (HubState state in (ReadOnlySpan<HubState>)[HubState.MAIN, HubState.STORE, HubState.INVENTORY, HubState.SUMMONS, HubState.REWARDS])
        {
            if (widget == TabOf(state))
            {
                StateManager.pInstance!.SetState(state);
            }
        }
    }

    private UIToggleButton TabOf(HubState state) => state switch
    {
        HubState.STORE => _Store,
        HubState.INVENTORY => _Team,
        HubState.SUMMONS => _Summons,
        HubState.REWARDS => _Rewards,
        _ => _Main,
    };
}
