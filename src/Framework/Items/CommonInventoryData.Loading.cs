namespace Veltrix.Items;

// The inventory of the logged-in user, which is loaded once after the login.
public partial class CommonInventoryData
{
    /// <summary>The server's container for the items that the game gives and sells.</summary>
    public const int MAIN_CONTAINER = 1;

    private static CommonInventoryData? mInstance;

    /// <summary>The latest load; responses to earlier ones are ignored.</summary>
    private static Loading? mLoad;

    private static bool mIsLoading;

    private int mContainerId = MAIN_CONTAINER;

    /// <summary>Whether menus show item ids, for developers.</summary>
    public static bool pShowItemID { get; set; }

    /// <summary>Whether the inventory is loaded and not just being reloaded.</summary>
    public static bool pIsReady => mInstance is not null && !mIsLoading;

    /// <summary>
    /// Whether the last load failed. The game goes on with an empty inventory then, so references to missing entries must not be
    /// removed; <see cref="Init()"/> tries again.
    /// </summary>
    public static bool pHasFailed { get; private set; }

    /// <summary>
    /// The user's inventory. It exists in every scene that has opened, until the player logs out, and keeps its old entries during a
    /// reload. Code that may run without a player has to check <see cref="pIsReady"/> first.
    /// </summary>
    public static CommonInventoryData pInstance
    {
        get
        {
            if (mInstance is null && WebService.pUserToken.Length > 0)
            {
                Init();
            }
            return mInstance ?? throw new InvalidOperationException("There is no inventory: wait until CommonInventoryData.pIsReady, or set one with Init.");
        }
    }

    /// <summary>Starts loading the inventory, once for each login; after a failure, tries again.</summary>
    public static void Init()
    {
        if (mLoad is null || pHasFailed)
        {
            ReInit();
        }
    }

    /// <summary>Uses an inventory that was created or loaded elsewhere.</summary>
    public static void Init(CommonInventoryData inventory)
    {
        mLoad = new Loading();
        (pHasFailed, mIsLoading) = (false, false);
        mInstance = CreateInventory(inventory, MAIN_CONTAINER);
    }

    /// <summary>Loads the inventory into a new object after sending the unsent changes. <see cref="Reload"/> updates the existing object instead.</summary>
    public static void ReInit()
    {
        var load = new Loading();
        CommonInventoryData? old = mInstance;
        (mLoad, mIsLoading, pHasFailed) = (load, true, false);
        if (old is null)
        {
            Load(load);
        }
        else
        {
            old.Save((_, _, _) => Load(load));
        }
    }

    public static void Reset() => (mInstance, mLoad, mIsLoading, pHasFailed) = (null, null, false, false);

    /// <summary>Creates an inventory from the response to a load; an empty one if the load failed.</summary>
    internal static CommonInventoryData CreateInventory(object? response, int container)
    {
        CommonInventoryData inventory = response as CommonInventoryData ?? new CommonInventoryData();
        inventory.mContainerId = container;
        inventory.Item ??= [];
        foreach (UserItemData entry in inventory.Item)
        {
            entry.UserItemAttributes?.Init();
            if (entry.Item.ItemID != 0)
            {
                ItemData.AddToCache(entry.Item);
                inventory.AddToCategories(entry);
            }
        }
        return inventory;
    }

    /// <summary>Logs a failed load, and returns whether it failed.</summary>
    internal static bool LogIfFailed(ServiceEvent serviceEvent)
    {
        if (serviceEvent == ServiceEvent.ERROR)
        {
            VlxDebug.LogError("WEB SERVICE CALL GetCommonInventoryData FAILED!!!");
        }
        return serviceEvent == ServiceEvent.ERROR;
    }

    private static void Load(Loading load) => SendStored(() =>
    {
        if (load == mLoad)
        {
            CommonInventoryService.GetCommonInventoryData(MAIN_CONTAINER, OnLoaded, load);
        }
    });

    private static void OnLoaded(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent.IsFinal() && inUserData == mLoad)
        {
            pHasFailed = LogIfFailed(inEvent);
            mInstance = CreateInventory(inObject, MAIN_CONTAINER);
            mIsLoading = false;
            if (!pHasFailed && LoadStoredCalls().Count > 0)
            {
                // Changes that the server hasn't received yet are missing from its response.
                mInstance.Reload();
            }
        }
    }

    private sealed class Loading;
}
