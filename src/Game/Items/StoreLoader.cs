using Veltrix.Ui;

namespace Brindlemoor.Items;

public enum StoreLoadOptions
{
    CURRENT_SCENE,
}

/// <summary>Loads the item stores.</summary>
public static class StoreLoader
{
    private const string STORE_SCREEN = "RS_DATA/hubscreens/PfUiStore";

    /// <summary>Raised when the store stands, and with ERROR when there is none to be had.</summary>
    public static event Action<ResourceLoadEvent, UIStore?>? OnStoreLoaded;

    public static void Load(string store, string storeName, string category, StoreLoadOptions options) => ResourceManager.LoadAssetFromBundle(
        STORE_SCREEN,
        (_, loadEvent, _, loaded, _) =>
        {
            // The player may have left the place meanwhile.
            UIStore? screen = loaded is SceneObject template && OnStoreLoaded is not null ? EngineObject.Instantiate(template).Get<UIStore>() : null;
            OnStoreLoaded?.Invoke(loadEvent, screen);
        },
        typeof(SceneObject));

    public static void UnloadStore(string store) => ResourceManager.Unload(STORE_SCREEN);

    public static void Reset()
    {
    }
}

/// <summary>A store's screen.</summary>
public class UIStore : Screens.PlaceScreen
{
}

/// <summary>The game's own store.</summary>
public class UIStoreBrm : UIStore
{
    /// <summary>Ends the visit.</summary>
    public void LeaveStore()
    {
    }
}
