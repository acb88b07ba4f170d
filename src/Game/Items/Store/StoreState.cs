/*
 * Shows the store as a tab of the hub. Initialize starts the load and OnStoreLoaded receives the
 * result, which becomes the content of the state or, without a store, sends the player to the main
 * state. DeInitialize undoes this in either case, whether or not the load has finished.
 */
using Brindlemoor.Items;
using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

/// <summary>Hub state with the store. Parameters: the names of the store and its category, both optional.</summary>
public class StoreState : TabbedState
{
    private const string STORE = "store";
    private const string DEFAULT_STORE = "Clothing";

    private UIStore? mUIStore;

    public override void Initialize(List<object?> stateParams)
    {
        base.Initialize(stateParams);
        UICursorManager.SetCursor("Loading", true);
        // Subscribes before Load, so that a result delivered during that call is not missed.
        StoreLoader.OnStoreLoaded += OnStoreLoaded;
        // A missing, empty or non-string name selects the default store.
        string storeName = stateParams.Count > 0 && stateParams[0] is string { Length: > 0 } name ? name : DEFAULT_STORE;
        string category = stateParams.Count > 1 && stateParams[1] is string requestedCategory ? requestedCategory : "";
        StoreLoader.Load(STORE, storeName, category, UILoadOptions.CURRENT_SCENE);
        ShowTab(HubState.STORE);
    }

    public override void DeInitialize()
    {
        // A store that is still loading must not appear over the next state.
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
    /// Removing a handler that is already gone does nothing, so this may follow DeInitialize.
    /// </summary>
    protected override void OnDestroyed() => StoreLoader.OnStoreLoaded -= OnStoreLoaded;

    private void OnStoreLoaded(ResourceLoadEvent loadEvent, UIStore? store)
    {
        // Other events leave the subscription in place, as the final one is still to come.
        if (loadEvent is not (ResourceLoadEvent.COMPLETE or ResourceLoadEvent.ERROR))
        {
            return;
        }
        StoreLoader.OnStoreLoaded -= OnStoreLoaded;
        UICursorManager.SetCursor("Arrow", true);
        if (store == null)
        {
            pStateManager.SetState(HubState.MAIN);
            return;
        }
        mUIStore = store;
        pStateManager.SetContent(store, instantiate: false);
        mAdditionalUI.Add(store);
    }
}
