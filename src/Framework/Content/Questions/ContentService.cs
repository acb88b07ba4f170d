using System.Text.Json;

namespace Veltrix.Web;

/// <summary>The calls of the question games, which exchange JSON, and the check of names.</summary>
public static partial class ContentService
{
    public const string GET_USER_PRODUCT_DETAIL = "api/user/product";
    public const string GET_USER_QUESTION = "api/user/questions";
    public const string SET_USER_ANSWERS = "api/user/answers";
    public const string AUTH_TOKEN = "auth/Token";

    private static readonly JsonSerializerOptions Options = new() { IncludeFields = true };
    private static readonly Dictionary<string, UserQuestionResponse> mBuiltInQuestions = [];

    /// <summary>Proves to the service of the question games who asks; as long as there is none, the user's token does.</summary>
    public static string pAuthenticationToken { get; set; } = "";

    /// <summary>The root of the product map that came last.</summary>
    internal static UserProductMap? mCompleteProductDetail { get; private set; }

    /// <summary>Fetches what the user has done of the product. The callback gets the map's root: the one before when no other came.</summary>
    public static void GetUserProductDetail(string productID, ServiceEventHandler? callback, object? userData)
    {
        object user = UserProductMap.pUser;
        Send<List<UserProductMap>>(GET_USER_PRODUCT_DETAIL, null, OnProductDetail, userData);

        void OnProductDetail(string type, ServiceEvent serviceEvent, float progress, object? result, object? data)
        {
            if (!serviceEvent.IsFinal())
            {
                return;
            }
            // What comes after the user has signed out is not the next one's.
            bool isCurrent = user == UserProductMap.pUser;
            if (isCurrent && result is List<UserProductMap> { Count: > 0 } products)
            {
                mCompleteProductDetail = products[0];
            }
            callback?.Invoke(type, serviceEvent, progress, isCurrent ? mCompleteProductDetail : null, data);
        }
    }

    public static void GetUserQuestions(UserQuestionRequest request, ServiceEventHandler callback, object? userData) =>
        Send<UserQuestionResponse>(GET_USER_QUESTION, JsonSerializer.SerializeToUtf8Bytes(request, Options), callback, userData);

    /// <summary>Sends a game's answers. When they have arrived, the game counts as completed.</summary>
    public static void SetUserAnswers(UserAnswer answer, ServiceEventHandler? callback, object? userData)
    {
        object user = UserProductMap.pUser;
        Send<UserQuestionAnswerResponse>(SET_USER_ANSWERS, JsonSerializer.SerializeToUtf8Bytes(answer, Options), OnAnswers, userData);

        void OnAnswers(string type, ServiceEvent serviceEvent, float progress, object? result, object? data)
        {
            if (!serviceEvent.IsFinal())
            {
                return;
            }
            if (serviceEvent == ServiceEvent.COMPLETE && user == UserProductMap.pUser && mCompleteProductDetail?.Find(answer.GameId) is { } game)
            {
                (game.UserGameDetails ??= new UserGameDetail()).Status = "Completed";
            }
            callback?.Invoke(type, serviceEvent, progress, result, data);
        }
    }

    /// <summary>Reads a record from a text that ships with the game; none when there is no such text.</summary>
    public static T? FromJson<T>(string textFileName) where T : class =>
        ResourceManager.LoadAssetFromResources(textFileName, typeof(TextAsset)) is TextAsset text ? JsonSerializer.Deserialize<T>(text.Text, Options) : null;

    /// <summary>The questions of a game that ship with it; none when it has no such.</summary>
    public static UserQuestionResponse? GetUserQuestionResponseFromJson(string gameId)
    {
        if (!mBuiltInQuestions.TryGetValue(gameId, out UserQuestionResponse? questions) && FromJson<UserQuestionResponse>("UserQuestionResponse_" + gameId) is { } found)
        {
            mBuiltInQuestions[gameId] = questions = found;
        }
        return questions;
    }

    /// <summary>Forgets what the user has done.</summary>
    internal static void ForgetUser() => mCompleteProductDetail = null;

    private static void Send<TAnswer>(string method, byte[]? body, ServiceEventHandler callback, object? userData)
    {
        var request = new ServiceRequest { _Type = method, _EventDelegate = callback, _UserData = userData, _URL = WebService.mTavrelURL + method };
        request.AddHeader("Authorization", pAuthenticationToken.Length > 0 ? pAuthenticationToken : WebService.pUserToken);
        var call = ServiceCall<TAnswer>.Create(new OnlineWebContentProvider<TAnswer>(), request, ServiceCallType.NONE, ServiceCallContentType.Json);
        if (body is null)
        {
            call.DoGet();
            return;
        }
        request.pData = body;
        call.DoSet();
    }
}
