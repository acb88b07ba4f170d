using Brindlemoor.Screens;

namespace Brindlemoor.GameFlow;

/// <summary>A state under the hub's bottom bar, which it keeps or brings.</summary>
public abstract class TabbedState : BaseStateLogic
{
    public string _BottomHudPrefabPath = "RS_DATA/pfuibottomhud/PfUiBottomHud";

    protected void ShowTab(HubState state)
    {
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
