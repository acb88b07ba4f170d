using Brindlemoor.Screens;

namespace Brindlemoor.Items;

/// <summary>Opens store screens.</summary>
public static class StoreLoader
{
    private const string DEFAULT_RESOURCE = "Store";
    private const string SCENE = "StoreScene";
    private const string OBJECT_NAME = "PfUiStores";

    private static ScreenRequest? mRequest;

    /// <summary>Raised before a store opens, with whether it opens in the current scene.</summary>
    public static event Action<bool>? OnStoreLoadInitiated;

    /// <summary>Raised when the store is open, or with ERROR if it failed to load and the player chose to go back.</summary>
    public static event Action<ResourceLoadEvent, UIStore?>? OnStoreLoaded;

    public static void Load(string storeResource, Selection selection, UILoadOptions loadOption) =>
        Load(storeResource, selection._Store, selection._Category, loadOption);

    /// <param name="storeResource">Key of the screen's path in the game's configuration; empty for the default store.</param>
    public static void Load(string storeResource, string storeName, string categoryName, UILoadOptions loadOption)
    {
        UIStore._EnterStoreName = storeName;
        UIStore._EnterCategoryName = categoryName;
        bool isInCurrentScene = MobileUtilities.CanLoadInCurrentScene(UiType.Store, loadOption);
        OnStoreLoadInitiated?.Invoke(isInCurrentScene);
        if (!isInCurrentScene)
        {
            ResourceManager.LoadLevel(GameConfig.GetKeyData(SCENE)!);
            return;
        }
        mRequest?.Cancel();
        mRequest = ScreenRequest.For<UIStore>(GetPath(storeResource), OnOpened, onGivenUp: () => OnStoreLoaded?.Invoke(ResourceLoadEvent.ERROR, null));
        mRequest.Send();
    }

    /// <summary>Cancels a store that is still loading. The bundle of an open store is released with its screen.</summary>
    public static void UnloadStore(string storeResource)
    {
        mRequest?.Cancel();
        mRequest = null;
    }

    /// <summary>Cancels loading and removes all event handlers.</summary>
    public static void Reset()
    {
        UnloadStore(DEFAULT_RESOURCE);
        OnStoreLoadInitiated = null;
        OnStoreLoaded = null;
        UIStore.Reset();
    }

    private static string GetPath(string storeResource) => GameConfig.GetKeyData(storeResource.Length > 0 ? storeResource : DEFAULT_RESOURCE) ?? "";

    private static void OnOpened(UIStore screen)
    {
        screen.Owner.Name = OBJECT_NAME;
        OnStoreLoaded?.Invoke(ResourceLoadEvent.COMPLETE, screen);
    }

    /// <summary>The store and category to open, as set in content.</summary>
    public class Selection
    {
        public string _Store = "";

        /// <summary>Empty to open the store's default category.</summary>
        public string _Category = "";
    }
}
