/*
 * Builds and sends the web requests that load, change, buy, open, sell and use the items in an
 * inventory. Each request goes the same way: it is created for a server method, gets its
 * parameters, is signed if it changes something, and is then wrapped in a ServiceCall whose type
 * argument is the expected result. Loads go out with DoGet and unsigned, changes with DoSet. The
 * New...Request methods stop before sending, so that a caller can also keep a request and send it
 * in its own way. No state is held here: results reach the caller only through the callback, which
 * has to update the local inventory itself.
 */
namespace Veltrix.Items;

/// <summary>Web calls about the items that users own. A response may be a refusal, so callers have to check it.</summary>
public static class CommonInventoryService
{
    /// <summary>
    /// Parameter names as they are sent in the request. Their spelling and casing are uneven, but
    /// they are part of the agreement with the server, so they can't be tidied up here alone.
    /// </summary>
    public const string PARAM_STORE_ID = "storeId";
    public const string PARAM_CONTAINER_ID = "ContainerId";
    public const string PARAM_USER_ID = "userId";
    public const string PARAM_COMMON_INVENTORY_REQUEST_XML = "commonInventoryRequestXml";
    public const string PARAM_ITEM_ID_ARRAY_XML = "itemIDArrayXml";
    public const string PARAM_CURRENCY_TYPE = "currencyType";
    public const string PARAM_MAX_COST = "maxCost";
    public const string PARAM_REQUEST = "request";
    public const string PARAM_USER_INVENTORY_COMMON_IDS = "userInventoryCommonIDs";
    public const string PARAM_COMMON_INVENTORY_ID = "commonInventoryID";
    public const string PARAM_PAIR_XML = "pairxml";
    public const string PARAM_USER_INVENTORY_ID = "userInventoryId";
    public const string PARAM_NUMBER_OF_USES = "numberOfUses";

    /// <summary>
    /// Server methods. The name is appended to a base URL, so the same name can lead to two
    /// different calls, as SELL_ITEMS does.
    /// </summary>
    public const string GET_COMMON_INVENTORY = "GetCommonInventory";
    public const string GET_COMMON_INVENTORY_BY_USER_ID = "GetCommonInventoryByUserID";
    public const string SET_COMMON_INVENTORY = "SetCommonInventory";
    public const string PURCHASE_ITEMS = "PurchaseItems";
    public const string REDEEM_ITEMS = "RedeemItems";
    public const string SELL_ITEMS = "SellItems";
    /// <summary>
    /// A parameter name, not a method: SellItemsV2 sends its whole request object under it.
    /// </summary>
    public const string SELL_ITEMS_REQUEST = "sellItemsRequest";
    public const string SET_COMMON_INVENTORY_ATTRIBUTE = "SetCommonInventoryAttribute";
    public const string USE_INVENTORY = "UseInventory";

    /// <summary>
    /// Uses the logged-in user's token. The callback may run more than once, so callers wait for an
    /// event that IsFinal accepts.
    /// </summary>
    public static void GetCommonInventoryData(int containerid, ServiceEventHandler callback, object? userData) =>
        GetCommonInventoryData(WebService.pUserToken, containerid, callback, userData);

    /// <summary>Loads the inventory of the user with this token.</summary>
    public static void GetCommonInventoryData(string token, int containerid, ServiceEventHandler callback, object? userData)
    {
        // The token decides whose inventory is loaded, so this also serves for accounts other than
        // the logged-in one.
        ServiceRequest request = NewRequest(token, GET_COMMON_INVENTORY, callback, userData);
        request.AddParam(PARAM_CONTAINER_ID, containerid);
        var call = ServiceCall<CommonInventoryData>.Create(request);
        // An unreadable response must not be taken for an empty inventory.
        call.pMustBeReadable = true;
        call.DoGet();
    }

    public static void GetCommonInventoryDataByUserID(string userId, int containerid, ServiceEventHandler callback, object? userData)
    {
        // The user is named by a parameter here, because the caller has only an ID and no token
        // for that user.
        ServiceRequest request = WebService.NewRequest(WebService.mContentURL, GET_COMMON_INVENTORY_BY_USER_ID, callback, userData);
        request.AddParam(PARAM_CONTAINER_ID, containerid);
        request.AddParam(PARAM_USER_ID, userId);
        ServiceCall<CommonInventoryData>.Create(request).DoGet();
    }

    /// <summary>Sends changes; the result is a <see cref="CommonInventoryResponse"/>.</summary>
    public static void SetCommonInventoryData(
        CommonInventoryRequest[] commonInventoryRequests, int containerid, ServiceEventHandler callback, object? userData) =>
        ServiceCall<CommonInventoryResponse>.Create(NewChangeRequest(commonInventoryRequests, containerid, callback, userData)).DoSet();

    public static void PurchaseItems(int[] itemIDs, int currencyType, int inContainerid, int storeid, ServiceEventHandler callback, object? userData) =>
        PurchaseItems(WebService.pUserToken, itemIDs, currencyType, inContainerid, storeid, callback, userData);

    /// <summary>Buys items for the user with this token; an item is listed once for each unit.</summary>
    /// <param name="currencyType">One of <see cref="ItemPurchaseType"/>.</param>
    public static void PurchaseItems(
        string inUserToken, int[] itemIDs, int currencyType, int inContainerid, int storeid, ServiceEventHandler inCallback, object? inUserData) =>
        ServiceCall<CommonInventoryResponse>
            .Create(NewPurchaseRequest(inUserToken, itemIDs, currencyType, inContainerid, storeid, inCallback, inUserData))
            .DoSet();

    /// <param name="maxCost">The server refuses the purchase if it costs more; null for no limit.</param>
    internal static ServiceRequest NewPurchaseRequest(
        string inUserToken, int[] itemIDs, int currencyType, int inContainerid, int storeid, ServiceEventHandler? inCallback = null, object? inUserData = null,
        int? maxCost = null)
    {
        // Serialized once, because the same text is needed twice: as a parameter and as a value
        // for the signature. Three units of item 7 and one of item 9 are passed as 7, 7, 7, 9.
        string items = Utilities.ProcessSendObject(itemIDs);
        ServiceRequest request = NewRequest(inUserToken, PURCHASE_ITEMS, inCallback, inUserData);
        request.AddParam(PARAM_ITEM_ID_ARRAY_XML, items);
        request.AddParam(PARAM_CURRENCY_TYPE, currencyType);
        request.AddParam(PARAM_STORE_ID, storeid);
        request.AddParam(PARAM_CONTAINER_ID, inContainerid);
        // Without a limit the parameter is left out altogether, rather than sent as 0 or as an
        // empty value.
        if (maxCost is { } limit)
        {
            request.AddParam(PARAM_MAX_COST, limit);
        }
        // Signing comes last, when all parameters are in place. The extra values have an order of
        // their own, which differs from that of the parameters above.
        WebService.Sign(request, storeid, items, inContainerid, currencyType);
        return request;
    }

    /// <summary>Opens items; the result is a <see cref="CommonInventoryResponse"/>.</summary>
    public static void RedeemItem(RedeemRequest redeemRequest, ServiceEventHandler callback, object? userData) =>
        ServiceCall<CommonInventoryResponse>.Create(NewRedeemRequest(redeemRequest, callback, userData)).DoSet();

    internal static ServiceRequest NewRedeemRequest(RedeemRequest redeemRequest, ServiceEventHandler? callback = null, object? userData = null)
    {
        // Opening items uses the V2 base URL, unlike purchases. The request object carries the
        // item IDs and the number of prizes, so the signature needs no separate values.
        ServiceRequest request = WebService.NewRequest(WebService.mContentV2URL, REDEEM_ITEMS, callback, userData);
        request.AddParam(PARAM_REQUEST, Utilities.SerializeToXml(redeemRequest));
        WebService.Sign(request);
        return request;
    }

    /// <summary>Sells entries; an entry is listed once for each unit. The result is whether they were sold.</summary>
    public static void SellItems(int[] userInventoryCommonIDs, int containerid, ServiceEventHandler callback, object? userData)
    {
        // Holds IDs of entries, not of items: to sell two units of entry 40, the caller passes 40,
        // 40. The text is used for both the parameter and the signature.
        string entries = Utilities.ProcessSendObject(userInventoryCommonIDs);
        ServiceRequest request = WebService.NewRequest(WebService.mContentURL, SELL_ITEMS, callback, userData);
        request.AddParam(PARAM_USER_INVENTORY_COMMON_IDS, entries);
        request.AddParam(PARAM_CONTAINER_ID, containerid);
        WebService.Sign(request, containerid, entries);
        // The result is only a bool, so it brings neither changed entries nor a new wallet, as a
        // CommonInventoryResponse can.
        ServiceCall<bool>.Create(request).DoSet();
    }

    /// <summary>Sells whole entries, whose price depends on one of their attributes. The result is a <see cref="CommonInventoryResponse"/>.</summary>
    public static void SellItemsV2(
        int[] userInventoryCommonIDs, int containerid, string inUserItemAttributeName, ServiceEventHandler callback, object? userData)
    {
        // The container and the attribute's name travel inside this object, not as parameters of
        // their own. It has no field for a number of units, so an ID stands for the whole entry.
        var sale = new SellItemsRequest
        {
            ContainerID = containerid,
            UserInventoryCommonIDs = userInventoryCommonIDs,
            UserItemAttributeName = inUserItemAttributeName,
        };
        // Same method name as in SellItems; only the base URL selects this variant.
        ServiceRequest request = WebService.NewRequest(WebService.mContentV2URL, SELL_ITEMS, callback, userData);
        request.AddParam(SELL_ITEMS_REQUEST, Utilities.ProcessSendObject(sale));
        WebService.Sign(request);
        ServiceCall<CommonInventoryResponse>.Create(request).DoSet();
    }

    /// <summary>Replaces an entry's attributes.</summary>
    public static void SetCommonInventoryAttribute(int inventoryID, PairData pairData, ServiceEventHandler callback, object? userData) =>
        ServiceCall<bool>.Create(NewAttributesRequest(inventoryID, pairData, callback, userData)).DoSet();

    public static void UseCommonInventoryData(int inventoryId, int numOfUse, ServiceEventHandler callback, object? userData)
    {
        // The entry is addressed by its own ID, not by its item's. The bool result doesn't say how
        // many uses are left, so the caller has to keep count.
        ServiceRequest request = WebService.NewRequest(WebService.mContentURL, USE_INVENTORY, callback, userData);
        request.AddParam(PARAM_USER_INVENTORY_ID, inventoryId);
        request.AddParam(PARAM_NUMBER_OF_USES, numOfUse);
        WebService.Sign(request);
        ServiceCall<bool>.Create(request).DoSet();
    }

    /// <summary>Creates the request that sends changes, for callers that keep it until it is answered.</summary>
    public static ServiceRequest NewChangeRequest(
        CommonInventoryRequest[] changes, int containerid, ServiceEventHandler? callback = null, object? userData = null)
    {
        // Quantities in the changes are differences, not totals: -2 for an entry with 5 units
        // leaves 3. The callback may be null, because StoreAndSend turns the request into a
        // StoredCall, which gets its callback only when it is sent.
        ServiceRequest request = WebService.NewRequest(WebService.mContentURL, SET_COMMON_INVENTORY, callback, userData);
        request.AddParam(PARAM_COMMON_INVENTORY_REQUEST_XML, Utilities.ProcessSendObject(changes));
        request.AddParam(PARAM_CONTAINER_ID, containerid);
        // Has to happen before the request is returned, because a caller may store it as it is and
        // send it in a later session.
        WebService.Sign(request);
        return request;
    }

    internal static ServiceRequest NewAttributesRequest(int inventoryID, PairData pairData, ServiceEventHandler? callback = null, object? userData = null)
    {
        // PrepareArray has to run before the pairs are serialized below, or the XML would lack
        // what it prepares. Without a list there is nothing to prepare, and the object is sent as
        // it stands.
        if (pairData.pPairList is not null)
        {
            pairData.PrepareArray();
        }
        ServiceRequest request = WebService.NewRequest(WebService.mContentURL, SET_COMMON_INVENTORY_ATTRIBUTE, callback, userData);
        request.AddParam(PARAM_COMMON_INVENTORY_ID, inventoryID);
        request.AddParam(PARAM_PAIR_XML, Utilities.ProcessSendObject(pairData));
        WebService.Sign(request);
        return request;
    }

    /// <summary>Creates a request for the user with this token, who need not be the logged-in one.</summary>
    private static ServiceRequest NewRequest(string token, string method, ServiceEventHandler? callback, object? userData)
    {
        // Built by hand because WebService.NewRequest takes no token. The URL is joined without a
        // separator, so the base URL has to end with one. The request is returned unsigned; a
        // caller that needs a signature adds its parameters first and then signs.
        var request = new ServiceRequest { _Type = method, _EventDelegate = callback, _UserData = userData, _URL = WebService.mContentURL + method };
        request.AddParam(WebService.PARAM_API_TOKEN, token);
        WebService.AddCommon(request);
        return request;
    }
}
