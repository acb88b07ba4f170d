namespace Veltrix.Items;

/// <summary>Another user's inventory, such as the parent account's.</summary>
public class CommonInventoryDataInstance
{
    /// <summary>The inventory; none until it has been loaded.</summary>
    public CommonInventoryData? pData { get; private set; }

    public string pUserID { get; private set; } = "";

    public string pUserToken { get; private set; } = "";

    /// <summary>The load has ended; after a failure the inventory is empty.</summary>
    public bool pIsReady => pData is not null;

    /// <summary>Begins to load the inventory of the user whose token this is.</summary>
    public static CommonInventoryDataInstance LoadByToken(string token)
    {
        var instance = new CommonInventoryDataInstance { pUserToken = token };
        CommonInventoryService.GetCommonInventoryData(token, CommonInventoryData.MAIN_CONTAINER, instance.OnLoaded, null);
        return instance;
    }

    /// <summary>Begins to load a user's inventory; that of the signed-in user is shared.</summary>
    public static CommonInventoryDataInstance LoadByUserID(string userID)
    {
        var instance = new CommonInventoryDataInstance { pUserID = userID };
        if (UserInfo.pInstance?.UserID == userID && CommonInventoryData.pIsReady)
        {
            (instance.pData, instance.pUserToken) = (CommonInventoryData.pInstance, WebService.pUserToken);
        }
        else
        {
            CommonInventoryService.GetCommonInventoryDataByUserID(userID, CommonInventoryData.MAIN_CONTAINER, instance.OnLoaded, null);
        }
        return instance;
    }

    public UserItemData[]? GetItems(int category) => pData?.GetItems(category);

    public int GetQuantity(int itemID) => pData?.GetQuantity(itemID) ?? 0;

    public void AddPurchaseItem(int itemID, int quantity) => pData?.AddPurchaseItem(itemID, quantity);

    /// <summary>Buys what was added, in this user's name.</summary>
    public void DoPurchase(int currencyType, int storeID, PurchaseEventHandler? callback) => pData?.DoPurchase(pUserToken, currencyType, storeID, callback);

    private void OnLoaded(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent.IsFinal())
        {
            CommonInventoryData.HasFailed(inEvent);
            pData = CommonInventoryData.Open(inObject, CommonInventoryData.MAIN_CONTAINER);
        }
    }
}
