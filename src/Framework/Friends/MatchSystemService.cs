namespace Veltrix.Accounts;

/// <summary>Web calls that suggest players with a similar number of points, and report with whom the user has played.</summary>
public static class MatchSystemService
{
    public const string GET_SUGGESTED_FRIEND_LIST = "GetSuggestedFriendList";
    public const string INITIATE_MATCH = "InitiateMatch";
    public const string PARAM_REQUEST = "request";

    public static void GetSuggestedFriendList(
        int count, int pointStart, int pointEnd, DateTime fromDate, int pairDataId, int pointType, ServiceEventHandler? inCallback, object? inUserData)
    {
        var request = new SuggestFriendListRequest
        {
            count = count,
            fromDate = fromDate,
            pairID = pairDataId,
            pointsRange = new PointsRange { pointstart = pointStart, pointsend = pointEnd },
            pointtype = pointType,
        };
        Send<SuggestFriendListResponse>(GET_SUGGESTED_FRIEND_LIST, request, inCallback, inUserData);
    }

    /// <summary>Reports that the user has just played with these players, so that they are not matched again for some minutes.</summary>
    public static void InitiateMatchRequest(
        string userId, int expiryMin, string[] buddyIds, ServiceEventHandler? inCallback = null, object? inUserData = null) =>
        Send<bool>(INITIATE_MATCH, new InitiateMatchRequest { userId = userId, ExpiryMin = expiryMin, PartnerList = buddyIds }, inCallback, inUserData);

    private static void Send<TResponse>(string method, object record, ServiceEventHandler? callback, object? userData)
    {
        ServiceRequest request = WebService.NewRequest(WebService.mMatchSystemURL, method, callback, userData);
        request.AddParam(PARAM_REQUEST, Utilities.SerializeToXml(record));
        WebService.Sign(request);
        ServiceCall<TResponse>.Create(request).DoGet();
    }
}
