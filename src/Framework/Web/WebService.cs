namespace Veltrix.Web;

/// <summary>Keys, user token and signatures for requests to the web services, and the URLs of the services.</summary>
public static partial class WebService
{
    public const string GET_VALIDATED_USER_ID = "GetValidatedUserID";
    public const string IS_VALID_TOKEN = "IsValidApiToken";
    public const string IS_VALID_API_TOKEN = "IsValidApiToken_V2";
    public const string PARAM_API_TOKEN = "apiToken";
    public const string PARAM_API_KEY = "apiKey";
    public const string PARAM_APP_NAME = "appName";
    public const string PARAM_SIGNATURE = "signature";
    public const string PARAM_TICKS = "ticks";
    public const string PARAM_CURRENCY_TYPE = "currencyType";
    public const string FORCE_HTTP = "forceHTTP";

    private static string mApiKey = "";
    private static string mSecret = "";
    private static string mUserToken = "";
    private static long mTicks;

    public static string pAPIKey => mApiKey;

    public static string pSecret => mSecret;

    public static string pUserToken => mUserToken;

    public static ApiTokenStatus pTokenStatus { get; set; } = ApiTokenStatus.TokenValid;

    /// <summary>A number for signatures that increases with each access, so no two requests of a run use the same one.</summary>
    public static long Ticks => mTicks++;

    /// <summary>Reads keys, token and URLs from the product configuration.</summary>
    public static void Init()
    {
        SetURLs(Runtime.Current.Store.GetInt(FORCE_HTTP, 0) == 1);
        mUserToken = ProductConfig.pToken.ToLowerInvariant();
        mApiKey = ProductConfig.pApiKey.ToLowerInvariant();
        mSecret = ProductConfig.pSecret;
        mTicks = Runtime.Current.Time.UtcNow.Ticks;
    }

    public static void SetToken(string token) => mUserToken = token.ToLowerInvariant();

    /// <summary>Adds the user token and the API key, which nearly every request needs.</summary>
    public static void AddCommon(ServiceRequest? request)
    {
        request?.AddParam(PARAM_API_TOKEN, mUserToken);
        request?.AddParam(PARAM_API_KEY, mApiKey);
    }

    public static void IsValidApiToken(ServiceEventHandler callback, object? userData) =>
        SendTokenRequest<ApiTokenStatus>(IS_VALID_API_TOKEN, callback, userData);

    public static void IsValidToken(ServiceEventHandler callback, object? userData) => SendTokenRequest<bool>(IS_VALID_TOKEN, callback, userData);

    public static void GetValidatedUserID(ServiceEventHandler callback, object? userData) => SendTokenRequest<Guid>(GET_VALIDATED_USER_ID, callback, userData);

    private static void SendTokenRequest<T>(string method, ServiceEventHandler callback, object? userData)
    {
        var request = new ServiceRequest { _Type = method, _EventDelegate = callback, _UserData = userData, _URL = mAuthenticationURL + method };
        AddCommon(request);
        ServiceCall<T>.Create(request).DoGet();
    }
}
