/*
 * Turns operations on pair groups into server requests. Each public method creates a request with
 * the server's method name, the callback and the caller's userData, then adds its parameters.
 * Reads go through LoadGroup, which expects a PairData as the answer, while writes and deletes go
 * to SendSigned. No group is held here: PairData and PairDataInstance keep the local copies and
 * update them in their callbacks.
 */
namespace Veltrix.Accounts;

public static partial class UserService
{
    private const string PARAM_PAIR_ID = "pairId";
    private const string PARAM_PAIR_KEY = "pairKey";
    private const string PARAM_PAIR_KEYS = "pairKeys";

    public static void GetKeyValuePair(int pairID, ServiceEventHandler? callback, object? userData)
    {
        ServiceRequest request = NewRequest("GetKeyValuePair", callback, userData);
        request.AddParam(PARAM_PAIR_ID, pairID);
        LoadGroup(request);
    }

    /// <summary>
    /// The receiver has to call Init on the group: until then pPairList is null and GetValue
    /// returns LIST_NOT_VALID.
    /// </summary>
    public static void GetKeyValuePairByUserID(string userID, int pairID, ServiceEventHandler? callback, object? userData)
    {
        ServiceRequest request = NewRequest("GetKeyValuePairByUserID", callback, userData);
        request.AddParam(PARAM_USER_ID, userID);
        request.AddParam(PARAM_PAIR_ID, pairID);
        LoadGroup(request);
    }

    /// <summary>
    /// Only Pairs is serialized, because pPairList is marked XmlIgnore, so fill the array first,
    /// for example with PrepareArray. PairData passes its change numbers as userData: if change 3
    /// of a key is sent and change 4 follows before the response, the key stays unconfirmed.
    /// </summary>
    public static void SetKeyValuePair(int pairID, PairData pairData, ServiceEventHandler? callback, object? userData)
    {
        ServiceRequest request = NewRequest("SetKeyValuePair", callback, userData);
        request.AddParam(PARAM_PAIR_ID, pairID);
        request.AddParam(PARAM_CONTENT_XML, Utilities.ProcessSendObject(pairData));
        SendSigned(request);
    }

    public static void SetKeyValuePairByUserID(string userID, int pairID, PairData pairData, ServiceEventHandler? callback, object? userData)
    {
        ServiceRequest request = NewRequest("SetKeyValuePairByUserID", callback, userData);
        // Writing the same pairs twice does no harm, so the call can be repeated early.
        request.pTimeoutSeconds = ServiceRequest.SHORT_TIMEOUT_SECONDS;
        request.AddParam(PARAM_USER_ID, userID);
        request.AddParam(PARAM_PAIR_ID, pairID);
        request.AddParam(PARAM_CONTENT_XML, Utilities.ProcessSendObject(pairData));
        SendSigned(request);
    }

    public static void DeleteKeyValuePair(int pairID, ServiceEventHandler? callback, object? userData)
    {
        ServiceRequest request = NewRequest("DelKeyValuePair", callback, userData);
        request.AddParam(PARAM_PAIR_ID, pairID);
        SendSigned(request);
    }

    /// <summary>
    /// Leaves the local group as it is; PairData.RemoveByKey removes the pair there.
    /// </summary>
    public static void DeleteKeyValuePairByKey(int pairID, string key, ServiceEventHandler? callback, object? userData)
    {
        ServiceRequest request = NewRequest("DelKeyValuePairByKey", callback, userData);
        request.AddParam(PARAM_PAIR_ID, pairID);
        request.AddParam(PARAM_PAIR_KEY, key);
        SendSigned(request);
    }

    /// <summary>
    /// All keys travel serialized in one parameter, so one request covers them.
    /// </summary>
    public static void DeleteKeyValuePairByKeys(string userID, int pairID, string[] keys, ServiceEventHandler? callback, object? userData)
    {
        ServiceRequest request = NewRequest("DelKeyValuePairByKeys", callback, userData);
        request.AddParam(PARAM_USER_ID, userID);
        request.AddParam(PARAM_PAIR_ID, pairID);
        request.AddParam(PARAM_PAIR_KEYS, Utilities.ProcessSendObject(keys));
        SendSigned(request);
    }

    /// <summary>
    /// Loads a group. An unreadable response must not be taken for an empty group, because the next save would overwrite the user's
    /// progress.
    /// </summary>
    private static void LoadGroup(ServiceRequest request)
    {
        var call = ServiceCall<PairData>.Create(request);
        // Has to be set before DoGet, because PairDataInstance turns a completed call without a
        // PairData into an empty group.
        call.pMustBeReadable = true;
        call.DoGet();
    }
}
