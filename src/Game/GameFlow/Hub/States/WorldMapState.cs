using Brindlemoor.Screens;

namespace Brindlemoor.GameFlow;

/// <summary>The lands of the world; it needs no bar at the bottom.</summary>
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
}
