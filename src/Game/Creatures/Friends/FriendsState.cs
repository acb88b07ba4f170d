/*
 * Puts the friends screen into the hub: entering the state requests the UI, selects the friends
 * tab, and adds the loaded screen to mAdditionalUI.
 */
using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

/// <summary>Hub state with the player's friends.</summary>
public class FriendsState : TabbedState
{
    public string _UIFriendsPath = "";

    public override void Initialize(List<object?> stateParams)
    {
        base.Initialize(stateParams);
        pStateManager.SetContent(_UIFriendsPath, showLoadingGear: true, OnFriendsLoaded);
        ShowTab(HubState.FRIENDS);
    }

    private void OnFriendsLoaded(UI? ui, object? userData) => mAdditionalUI.Add(ui);
}
