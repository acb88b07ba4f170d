using Brindlemoor.Screens;

namespace Brindlemoor.Items;

public enum StoreLoadOptions
{
    CURRENT_SCENE,
}

/// <summary>Loads the item stores.</summary>
public static class StoreLoader
{
    private const string STORE_SCREEN = "RS_DATA/hubscreens/PfUiStore";

    private static ScreenRequest? mRequest;

    /// <summary>Raised when the store stands, and with ERROR when the player doesn't want to wait for it.</summary>
    public static event Action<ResourceLoadEvent, UIStore?>? OnStoreLoaded;

    public static void Load(string store, string storeName, string category, StoreLoadOptions options)
    {
        mRequest = ScreenRequest.For<UIStore>(
            STORE_SCREEN,
            screen => OnStoreLoaded?.Invoke(ResourceLoadEvent.COMPLETE, screen),
            onGivenUp: () => OnStoreLoaded?.Invoke(ResourceLoadEvent.ERROR, null));
        mRequest.Send();
    }

    /// <summary>The store's bundle goes with its screen.</summary>
    public static void UnloadStore(string store) => Reset();

    /// <summary>A store that is still on its way doesn't come any more.</summary>
    public static void Reset()
    {
        mRequest?.Drop();
        mRequest = null;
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
