/*
 * Shows the top HUD and the world map tab at once, while the map itself loads behind a loading
 * gear. Setup runs in the callback, because the screen exists only then.
 */
using Brindlemoor.Screens;

namespace Brindlemoor.GameFlow;

/// <summary>The lands of the world.</summary>
public class WorldMapState : TabbedState
{
    public string _UIWorldPrefabPath = "";

    public override void Initialize(List<object?> stateParams)
    {
        base.Initialize(stateParams);
        pStateManager.ShowTopHud(true);
        ShowTab(HubState.WORLD_MAP);
        pStateManager.SetContent(_UIWorldPrefabPath, showLoadingGear: true, (ui, _) =>
        {
            mAdditionalUI.Add(ui);
            ((UiWorldMap)ui!).Setup();
        });
    }
}
