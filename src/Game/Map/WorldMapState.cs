/*
 * Shows the map screen while the state is active; the callback registers the screen before Setup,
 * so that the base DeInitialize destroys it.
 */
using Brindlemoor.Screens;

namespace Brindlemoor.GameFlow;

/// <summary>The hub state that shows the map of the world.</summary>
public class WorldMapState : BaseStateLogic
{
    public string _UIWorldPrefabPath = "";

    public override void Initialize(List<object?> stateParams)
    {
        base.Initialize(stateParams);
        pStateManager.ShowTopHud(true);
        pStateManager.SetContent(_UIWorldPrefabPath, showLoadingGear: true, (ui, _) =>
        {
            mAdditionalUI.Add(ui);
            ((UiWorldMap)ui!).Setup();
        });
    }

    public override void DeInitialize()
    {
        base.DeInitialize();
        // The bar was installed by Setup and is not in mAdditionalUI.
        RemoveActionBar();
    }
}
