using System.Text.Json;

namespace Veltrix.Web;

/// <summary>Web-service calls of the question games, which use JSON, and the check of names.</summary>
public static partial class ContentService
{
    public const string GET_USER_PRODUCT_DETAIL = "api/user/product";
    public const string GET_USER_QUESTION = "api/user/questions";
    public const string SET_USER_ANSWERS = "api/user/answers";
    public const string AUTH_TOKEN = "auth/Token";

    private static readonly JsonSerializerOptions Options = new() { IncludeFields = true };
    private static readonly Dictionary<string, UserQuestionResponse> mBuiltInQuestions = [];

    /// <summary>Token for the service of the question games. While it is empty, the user's token is sent instead.</summary>
    public static string pAuthenticationToken { get; set; } = "";

    /// <summary>Root of the product map that was loaded last.</summary>
    internal static UserProductMap? mCompleteProductDetail { get; private set; }

    /// <summary>Loads the user's progress in the product. The callback gets the root of the product map, or the previous one if none could be loaded.</summary>
    public static void GetUserProductDetail(string productID, ServiceEventHandler? callback, object? userData)
    {
        UserSession userSession = UserProductMap.pUserSession;
        Send<List<UserProductMap>>(GET_USER_PRODUCT_DETAIL, null, OnProductDetail, userData);

        void OnProductDetail(string type, ServiceEvent serviceEvent, float progress, object? result, object? data)
        {
            if (!serviceEvent.IsFinal())
            {
                return;
            }
            // A response that arrives after the user has logged out does not belong to the next user.
            bool isCurrent = userSession == UserProductMap.pUserSession;
            if (isCurrent && result is List<UserProductMap> { Count: > 0 } products)
            {
                mCompleteProductDetail = products[0];
            }
            callback?.Invoke(type, serviceEvent, progress, isCurrent ? mCompleteProductDetail : null, data);
        }
    }

    public static void GetUserQuestions(UserQuestionRequest request, ServiceEventHandler callback, object? userData) =>
        Send<UserQuestionResponse>(GET_USER_QUESTION, JsonSerializer.SerializeToUtf8Bytes(request, Options), callback, userData);

    /// <summary>Sends the answers of a game. Once the server has received them, the game counts as completed.</summary>
    public static void SetUserAnswers(UserAnswer answer, ServiceEventHandler? callback, object? userData)
    {
        UserSession userSession = UserProductMap.pUserSession;
        Send<UserQuestionAnswerResponse>(SET_USER_ANSWERS, JsonSerializer.SerializeToUtf8Bytes(answer, Options), OnAnswers, userData);

        void OnAnswers(string type, ServiceEvent serviceEvent, float progress, object? result, object? data)
        {
            if (!serviceEvent.IsFinal())
            {
                return;
            }
            if (serviceEvent == ServiceEvent.COMPLETE && userSession == UserProductMap.pUserSession && mCompleteProductDetail?.Find(answer.GameId) is { } game)
            {
                (game.UserGameDetails ??= new UserGameDetail()).Status = "Completed";
            }
            callback?.Invoke(type, serviceEvent, progress, result, data);
        }
    }

    /// <summary>Deserialises a JSON text that ships with the game; returns null if there is no such text.</summary>
    public static T? FromJson<T>(string textFileName) where T : class =>
        ResourceManager.LoadAssetFromResources(textFileName, typeof(TextAsset)) is TextAsset text ? JsonSerializer.Deserialize<T>(text.Text, Options) : null;

    /// <summary>Returns the questions for a game that ship with the program, or null if there are none.</summary>
    public static UserQuestionResponse? GetUserQuestionResponseFromJson(string gameId)
    {
        if (!mBuiltInQuestions.TryGetValue(gameId, out UserQuestionResponse? questions)
            && FromJson<UserQuestionResponse>("UserQuestionResponse_" + gameId) is { } found)
        {
            mBuiltInQuestions[gameId] = questions = found;
        }
        return questions;
    }

    /// <summary>Clears the user's progress.</summary>
    internal static void ForgetUser() => mCompleteProductDetail = null;

    private static void Send<TResponse>(string method, byte[]? body, ServiceEventHandler callback, object? userData)
    {
        var request = new ServiceRequest { _Type = method, _EventDelegate = callback, _UserData = userData, _URL = WebService.mTavrelURL + method };
        request.AddHeader("Authorization", pAuthenticationToken.Length > 0 ? pAuthenticationToken : WebService.pUserToken);
        var call = ServiceCall<TResponse>.Create(new OnlineWebContentProvider<TResponse>(), request, ServiceCallType.NONE, ServiceCallContentType.Json);
        if (body is null)
        {
            call.DoGet();
            return;
        }
        request.pData = body;
        call.DoSet();
    }
}
