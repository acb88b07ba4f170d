/*
 * Holds the logic of the hub's places: entering one calls Initialize, which asks the StateManager
 * for its screen or has another manager show it, and leaving calls DeInitialize where there is
 * something to undo. Screens that are loaded arrive later through callbacks, which enter them in
 * mAdditionalUI. The tabbed places share one bottom bar through ShowTab, while the world map and
 * the battle set the top bar instead.
 */
using Brindlemoor.Characters;
using Brindlemoor.Events;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Brindlemoor.Tutorials;
using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

/// <summary>A state with a tab on the hub's bottom bar, which it keeps or brings.</summary>
public abstract class TabbedState : BaseStateLogic
{
    public string _BottomHudPrefabPath = "RS_DATA/pfuibottomhud/PfUiBottomHud";

    protected void ShowTab(HubState state)
    {
        // The type pattern looks at the bare reference and ignores any operator the class defines,
        // so the second test, which does use one, is not a repetition.
        if (pStateManager.pBottomHud is UiMainBottomHUD bar && bar != null)
        {
            bar.SetToggleButton(state);
        }
        else
        {
            // The tab can be marked only once the bar has arrived; a bar that fails to load never
            // reaches this callback.
            pStateManager.SetBottomActionBar(_BottomHudPrefabPath, (ui, _) => ((UiMainBottomHUD)ui!).SetToggleButton(state));
        }
    }
}

public class StoreState : TabbedState
{
    private const string STORE = "store";
    private const string DEFAULT_STORE = "Clothing";

    private UIStore? mUIStore;

    public override void Initialize(List<object?> stateParams)
    {
        base.Initialize(stateParams);
        UICursorManager.SetCursor("Loading", true);
        // Subscribed before Load, so that a store which is ready at once is not missed.
        StoreLoader.OnStoreLoaded += OnStoreLoaded;
        // The first parameter is the store, the second the category. An absent, empty or non-text
        // store falls back to the default: "" and "Hats" open Clothing with the category Hats.
        string storeName = stateParams.Count > 0 && stateParams[0] is string { Length: > 0 } name ? name : DEFAULT_STORE;
        string category = stateParams.Count > 1 && stateParams[1] is string wanted ? wanted : "";
        StoreLoader.Load(STORE, storeName, category, StoreLoadOptions.CURRENT_SCENE);
        ShowTab(HubState.STORE);
    }

    public override void DeInitialize()
    {
        // A store that is still on its way must not cover the next place.
        StoreLoader.OnStoreLoaded -= OnStoreLoaded;
        UICursorManager.SetCursor("Arrow", true);
        if (mUIStore is UIStoreBrm store && store != null)
        {
            store.LeaveStore();
        }
        mUIStore = null;
        base.DeInitialize();
        StoreLoader.UnloadStore(STORE);
    }

    /// <summary>
    /// The event is static and would keep a destroyed state reachable. Removing a handler that is
    /// no longer there does nothing, so this may follow DeInitialize.
    /// </summary>
    protected override void OnDestroyed() => StoreLoader.OnStoreLoaded -= OnStoreLoaded;

    private void OnStoreLoaded(ResourceLoadEvent loadEvent, UIStore? store)
    {
        if (!loadEvent.IsFinal())
        {
            return;
        }
        // The final event is the last one wanted; staying subscribed would let a later load fill
        // this place again.
        StoreLoader.OnStoreLoaded -= OnStoreLoaded;
        UICursorManager.SetCursor("Arrow", true);
        if (store == null)
        {
            pStateManager.SetState(HubState.MAIN);
            return;
        }
        mUIStore = store;
        // The store itself goes into the content place, not a copy, so mUIStore stays the very
        // screen that is shown.
        pStateManager.SetContent(store, instantiate: false);
        mAdditionalUI.Add(store);
    }
}

public class InventoryState : TabbedState
{
    public override void Initialize(List<object?> stateParams)
    {
        base.Initialize(stateParams);
        // Clears the last state's screen, since the inventory is shown by its own manager and does
        // not pass through the content place.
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

public class SummonsState : TabbedState
{
    public string _UICharacterSummonPath = "";

    public override void Initialize(List<object?> stateParams)
    {
        base.Initialize(stateParams);
        // The parameters travel along as user data, because the summon they may hold can be
        // triggered only when the screen is there.
        pStateManager.SetContent(_UICharacterSummonPath, showLoadingGear: true, OnSummonsLoaded, stateParams);
        ShowTab(HubState.SUMMONS);
    }

    private void OnSummonsLoaded(UI? ui, object? userData)
    {
        mAdditionalUI.Add(ui);
        // A tutorial has precedence: while its manager exists, a SummonData among the parameters
        // is not triggered.
        if (SummonsTutorialManager.pInstance != null)
        {
            SummonsTutorialManager.pInstance.StartNextTutorial();
        }
        else if (ui is UiCharacterSummon summons && userData is List<object?> and [SummonData summon, ..])
        {
            summons.TriggerSummon(summon);
        }
    }
}

public class RewardState : TabbedState
{
    public override void Initialize(List<object?> stateParams)
    {
        base.Initialize(stateParams);
        pStateManager.SetContent(null, instantiate: false);
        RewardManager.pInstance!.LoadUI(RewardTab.DAILY);
        ShowTab(HubState.REWARDS);
    }

    public override void DeInitialize()
    {
        base.DeInitialize();
        // Undoes the LoadUI of Initialize; the reward screen is not in the content place, so
        // replacing the content would not remove it.
        RewardManager.pInstance!.Destroy();
    }
}

/// <summary>The lands of the world; it needs no bar at the bottom.</summary>
public class WorldMapState : BaseStateLogic
{
    public string _UIWorldPrefabPath = "";

    public override void Initialize(List<object?> stateParams)
    {
        base.Initialize(stateParams);
        // The top bar outlives a change of state, so it has to be shown again after the battle has
        // hidden it.
        pStateManager.ShowTopHud(true);
        pStateManager.SetContent(_UIWorldPrefabPath, showLoadingGear: true, (ui, _) =>
        {
            mAdditionalUI.Add(ui);
            ((UiWorldMap)ui!).Setup();
        });
    }
}

/// <summary>The battle. Until it is built, it tells where the player is.</summary>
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
