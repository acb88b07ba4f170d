/*
 * Posts the question game's records as JSON and hands the typed response to a callback. Both
 * public calls go through Send, which puts the record in the request body, adds the authorization
 * header and starts a ServiceCall.
 */
using System.Text.Json;

namespace Veltrix.Web;

/// <summary>The calls of the question game. They exchange JSON.</summary>
public static class ContentService
{
    public const string GET_USER_QUESTIONS = "api/user/questions";
    public const string SET_USER_ANSWERS = "api/user/answers";

    /// <summary>
    /// The records consist of public fields, which the serializer skips by default; without this
    /// option a request body would be just {}.
    /// </summary>
    private static readonly JsonSerializerOptions Options = new() { IncludeFields = true };

    /// <summary>Proves to the service who asks.</summary>
    public static string pAuthenticationToken { get; set; } = "";

    public static void GetUserQuestions(UserQuestionRequest request, ServiceEventHandler callback, object? userData) =>
        Send<UserQuestionResponse>(GET_USER_QUESTIONS, request, callback, userData);

    public static void SetUserAnswers(UserAnswer answer, ServiceEventHandler callback, object? userData) =>
        Send<UserQuestionAnswerResponse>(
            SET_USER_ANSWERS,
            answer,
            (type, serviceEvent, progress, result, data) =>
            {
                // Drops progress events, so the callback runs only when the call ends;
                // GetUserQuestions passes them on.
                if (serviceEvent.IsFinal())
                {
                    callback(type, serviceEvent, progress, result, data);
                }
            },
            userData);

    private static void Send<TAnswer>(string method, object record, ServiceEventHandler callback, object? userData)
    {
        var request = new ServiceRequest
        {
            _Type = method,
            _EventDelegate = callback,
            _UserData = userData,
            _URL = WebService.mTavrelURL + method,
            pData = JsonSerializer.SerializeToUtf8Bytes(record, record.GetType(), Options),
        };
        request.AddHeader("Authorization", pAuthenticationToken.Length > 0 ? pAuthenticationToken : WebService.pUserToken);
        // DoSet serves for reading too, because this provider's DoGet would send a GET instead of
        // a POST.
        ServiceCall<TAnswer>.Create(new OnlineWebContentProvider<TAnswer>(), request, ServiceCallType.NONE, ServiceCallContentType.Json).DoSet();
    }
}
