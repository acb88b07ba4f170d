using Brindlemoor.Screens;

namespace Brindlemoor.GameFlow;

/// <summary>A state that is shown between the hub's top and bottom bars. It loads them if they are missing.</summary>
public abstract class TabbedState : BaseStateLogic
{
    public string _BottomHudPrefabPath = "RS_DATA/pfuibottomhud/PfUiBottomHud";

    protected void ShowTab(HubState state)
    {
        pStateManager.ShowTopHud(true);
        if (pStateManager.pBottomHud is UiMainBottomHUD bar && bar != null)
        {
            bar.SetToggleButton(state);
        }
        else
        {
            pStateManager.SetBottomActionBar(_BottomHudPrefabPath, (ui, _) => ((UiMainBottomHUD)ui!).SetToggleButton(state));
        }
    }
}
