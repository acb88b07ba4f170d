namespace Veltrix.Currency;

/// <summary>Web calls for a user's two currencies, coins and gems.</summary>
public static class CurrencyService
{
    public const string GET_GAME_CURRENCY = "GetGameCurrency";
    public const string GET_GAME_CURRENCY_BY_USER_ID = "GetGameCurrencyByUserID";
    public const string GET_USER_GAME_CURRENCY = "GetUserGameCurrency";
    public const string SET_GAME_CURRENCY = "SetGameCurrency";
    public const string PARAM_USER_ID = "userId";
    public const string PARAM_AMOUNT = "amount";

    public static void GetGameCurrency(ServiceEventHandler callback, object? userData) =>
        ServiceCall<int>.Create(WebService.NewRequest(WebService.mContentURL, GET_GAME_CURRENCY, callback, userData)).DoGet();

    public static void GetGameCurrencyByUserID(string userID, ServiceEventHandler callback, object? userData) =>
        SendUserRequest<int>(GET_GAME_CURRENCY_BY_USER_ID, userID, callback, userData);

    /// <summary>Loads a user's coins and gems.</summary>
    public static void GetUserGameCurrency(string userID, ServiceEventHandler callback, object? userData) =>
        SendUserRequest<UserGameCurrency>(GET_USER_GAME_CURRENCY, userID, callback, userData);

    /// <summary>Adds an amount to the coins, or subtracts it if negative; the result is the new total.</summary>
    public static void SetGameCurrency(int amount, ServiceEventHandler callback, object? userData) => SendChange(NewChangeRequest(amount, callback, userData));

    internal static ServiceRequest NewChangeRequest(int amount, ServiceEventHandler? callback = null, object? userData = null)
    {
        ServiceRequest request = WebService.NewRequest(WebService.mContentURL, SET_GAME_CURRENCY, callback, userData);
        request.AddParam(PARAM_AMOUNT, amount);
        WebService.Sign(request);
        return request;
    }

    /// <summary>
    /// Sends a change. The server counts a request that is sent again unchanged only once. An unreadable response gives null, not a
    /// total of 0.
    /// </summary>
    internal static void SendChange(ServiceRequest change) => ServiceCall<int?>.Create(change).DoSet();

    private static void SendUserRequest<T>(string method, string userID, ServiceEventHandler callback, object? userData)
    {
        ServiceRequest request = WebService.NewRequest(WebService.mContentURL, method, callback, userData);
        request.AddParam(PARAM_USER_ID, userID);
        ServiceCall<T>.Create(request).DoGet();
    }
}
