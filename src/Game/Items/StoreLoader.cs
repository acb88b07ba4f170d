using Brindlemoor.Screens;

namespace Brindlemoor.Items;

/// <summary>Opens store screens.</summary>
public static class StoreLoader
{
    private const string DEFAULT_RESOURCE = "Store";
    private const string SCENE = "StoreScene";
    private const string OBJECT_NAME = "PfUiStores";

    private static ScreenRequest? mRequest;

    /// <summary>Told whether the store opens within the present scene.</summary>
    public static event Action<bool>? OnStoreLoadInitiated;

    /// <summary>Raised when the store stands, and with ERROR when the player doesn't want to wait for it.</summary>
    public static event Action<ResourceLoadEvent, UIStore?>? OnStoreLoaded;

    public static void Load(string storeResource, Selection selection, UILoadOptions loadOption) =>
        Load(storeResource, selection._Store, selection._Category, loadOption);

    /// <param name="storeResource">The key under which the game's configuration has the screen.</param>
    public static void Load(string storeResource, string storeName, string categoryName, UILoadOptions loadOption)
    {
        UIStore._EnterStoreName = storeName;
        UIStore._EnterCategoryName = categoryName;
        bool isHere = MobileUtilities.CanLoadInCurrentScene(UiType.Store, loadOption);
        OnStoreLoadInitiated?.Invoke(isHere);
        if (!isHere)
        {
            ResourceManager.LoadLevel(GameConfig.GetKeyData(SCENE)!);
            return;
        }
        mRequest?.Drop();
        mRequest = ScreenRequest.For<UIStore>(PathOf(storeResource), OnOpened, onGivenUp: () => OnStoreLoaded?.Invoke(ResourceLoadEvent.ERROR, null));
        mRequest.Send();
    }

    /// <summary>A store that is still on its way doesn't come any more; the bundle of one that stands goes with its screen.</summary>
    public static void UnloadStore(string storeResource)
    {
        mRequest?.Drop();
        mRequest = null;
    }

    /// <summary>Nobody is told of stores any more.</summary>
    public static void Reset()
    {
        UnloadStore(DEFAULT_RESOURCE);
        OnStoreLoadInitiated = null;
        OnStoreLoaded = null;
        UIStore.Forget();
    }

    private static string PathOf(string storeResource) => GameConfig.GetKeyData(storeResource.Length > 0 ? storeResource : DEFAULT_RESOURCE) ?? "";

    private static void OnOpened(UIStore screen)
    {
        screen.Owner.Name = OBJECT_NAME;
        OnStoreLoaded?.Invoke(ResourceLoadEvent.COMPLETE, screen);
    }

    /// <summary>What to open, for content.</summary>
    public class Selection
    {
        public string _Store = "";

        /// <summary>Without one, the store's own first entry.</summary>
        public string _Category = "";
    }
}
