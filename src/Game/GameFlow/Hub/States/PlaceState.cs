using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

/// <summary>A place of the hub with one screen and a tab on the bottom bar.</summary>
public abstract class PlaceState : BaseStateLogic
{
    public string _ScreenPath = "";
    public string _BottomHudPrefabPath = "RS_DATA/pfuibottomhud/PfUiBottomHud";

    /// <summary>The state whose tab is marked.</summary>
    protected abstract HubState pTab { get; }

    public override void Initialize(List<object?> stateParams)
    {
        base.Initialize(stateParams);
        pStateManager.SetContent(_ScreenPath, showLoadingGear: true, (ui, _) =>
        {
            mAdditionalUI.Add(ui);
            OnScreenLoaded(ui!);
        });
        if (pStateManager.pBottomHud is UiMainBottomHUD bar && bar != null)
        {
            bar.SetToggleButton(pTab);
        }
        else
        {
            pStateManager.SetBottomActionBar(_BottomHudPrefabPath, (ui, _) => ((UiMainBottomHUD)ui!).SetToggleButton(pTab));
        }
    }

    protected virtual void OnScreenLoaded(UI ui)
    {
    }
}

public class StoreState : PlaceState
{
    protected override HubState pTab => HubState.STORE;
}

public class InventoryState : PlaceState
{
    protected override HubState pTab => HubState.INVENTORY;
}

public class SummonsState : PlaceState
{
    protected override HubState pTab => HubState.SUMMONS;
}

public class RewardState : PlaceState
{
    protected override HubState pTab => HubState.REWARDS;
}

/// <summary>The lands of the world; it needs no bar at the bottom.</summary>
public class WorldMapState : BaseStateLogic
{
    public string _UIWorldPrefabPath = "";

    public override void Initialize(List<object?> stateParams)
    {
        base.Initialize(stateParams);
        pStateManager.ShowTopHud(true);
        pStateManager.SetBottomActionBar(null, instantiate: false);
        pStateManager.SetContent(_UIWorldPrefabPath, showLoadingGear: true, (ui, _) =>
        {
            mAdditionalUI.Add(ui);
            ((UiWorldMap)ui!).Setup();
        });
    }
}

/// <summary>The battle. Until it is built, it tells who would fight and lets the player win or leave.</summary>
public class BattleState : BaseStateLogic
{
    public string _ScreenPath = "";

    public override void Initialize(List<object?> stateParams)
    {
        base.Initialize(stateParams);
        pStateManager.ShowTopHud(false);
        pStateManager.SetContent(_ScreenPath, showLoadingGear: true, (ui, _) => mAdditionalUI.Add(ui));
    }
}
