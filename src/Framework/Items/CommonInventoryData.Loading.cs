namespace Veltrix.Items;

// The inventory of the signed-in user, which is loaded once after the sign-in.
public partial class CommonInventoryData
{
    /// <summary>The part of the server's inventories that holds what the game gives and sells.</summary>
    public const int MAIN_CONTAINER = 1;

    private static CommonInventoryData? mInstance;

    /// <summary>The last load that was begun; answers to others come too late.</summary>
    private static Loading? mLoad;

    private static bool mIsLoading;

    private int mContainerId = MAIN_CONTAINER;

    /// <summary>Menus show the numbers of items, for developers.</summary>
    public static bool pShowItemID { get; set; }

    /// <summary>It is there, and not just being loaded anew.</summary>
    public static bool pIsReady => mInstance is not null && !mIsLoading;

    /// <summary>
    /// The last load has failed. The game goes on with an empty inventory then, so whatever names entries that are missing from
    /// it must not be tidied up; <see cref="Init()"/> tries again.
    /// </summary>
    public static bool pHasFailed { get; private set; }

    /// <summary>
    /// The user's inventory. It is there in all scenes that have opened, until the player signs out; while it is loaded anew, as
    /// it was before. Whatever may run without a player asks <see cref="pIsReady"/> first.
    /// </summary>
    public static CommonInventoryData pInstance
    {
        get
        {
            if (mInstance is null && WebService.pUserToken.Length > 0)
            {
                Init();
            }
            return mInstance ?? throw new InvalidOperationException("There is no inventory: wait until CommonInventoryData.pIsReady, or give it one with Init.");
        }
    }

    /// <summary>Begins to load the inventory, once for each sign-in.</summary>
    public static void Init()
    {
        if (mLoad is null || pHasFailed)
        {
            ReInit();
        }
    }

    /// <summary>Takes an inventory that came in another way.</summary>
    public static void Init(CommonInventoryData inventory)
    {
        mLoad = new Loading();
        (pHasFailed, mIsLoading) = (false, false);
        mInstance = Open(inventory, MAIN_CONTAINER);
    }

    /// <summary>Loads the inventory anew, when the server has heard of what was changed here.</summary>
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

    /// <summary>Makes an inventory of the answer to a load; an empty one where the load has failed.</summary>
    internal static CommonInventoryData Open(object? answer, int container)
    {
        CommonInventoryData inventory = answer as CommonInventoryData ?? new CommonInventoryData();
        inventory.mContainerId = container;
        inventory.Item ??= [];
        foreach (UserItemData entry in inventory.Item)
        {
            entry.UserItemAttributes?.Init();
            if (entry.Item.ItemID != 0)
            {
                ItemData.AddToCache(entry.Item);
                inventory.File(entry);
            }
        }
        return inventory;
    }

    /// <summary>Tells of a failed load.</summary>
    internal static bool HasFailed(ServiceEvent serviceEvent)
    {
        if (serviceEvent == ServiceEvent.ERROR)
        {
            VlxDebug.LogError("WEB SERVICE CALL GetCommonInventoryData FAILED!!!");
        }
        return serviceEvent == ServiceEvent.ERROR;
    }

    private static void Load(Loading load) => SendKept(() =>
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
            pHasFailed = HasFailed(inEvent);
            mInstance = Open(inObject, MAIN_CONTAINER);
            mIsLoading = false;
            if (!pHasFailed && ReadKept().Count > 0)
            {
                // What the services could not be told yet is missing from their answer.
                mInstance.ReadAgain();
            }
        }
    }

    private sealed class Loading;
}
