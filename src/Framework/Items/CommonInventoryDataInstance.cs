namespace Veltrix.Items;

/// <summary>Another user's inventory, such as the parent account's.</summary>
public class CommonInventoryDataInstance
{
    /// <summary>The inventory; null until it is loaded.</summary>
    public CommonInventoryData? pData { get; private set; }

    public string pUserID { get; private set; } = "";

    public string pUserToken { get; private set; } = "";

    /// <summary>Whether loading has ended; after a failure the inventory is empty.</summary>
    public bool pIsReady => pData is not null;

    /// <summary>Starts loading the inventory of the user with this token.</summary>
    public static CommonInventoryDataInstance LoadByToken(string token)
    {
        var instance = new CommonInventoryDataInstance { pUserToken = token };
        CommonInventoryService.GetCommonInventoryData(token, CommonInventoryData.MAIN_CONTAINER, instance.OnLoaded, null);
        return instance;
    }

    /// <summary>Starts loading a user's inventory; for the logged-in user it uses the one that is loaded already.</summary>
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

    /// <summary>Buys the added items in this user's name.</summary>
    public void DoPurchase(int currencyType, int storeID, PurchaseEventHandler? callback) => pData?.DoPurchase(pUserToken, currencyType, storeID, callback);

    private void OnLoaded(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent.IsFinal())
        {
            CommonInventoryData.LogIfFailed(inEvent);
            pData = CommonInventoryData.CreateInventory(inObject, CommonInventoryData.MAIN_CONTAINER);
        }
    }
}
