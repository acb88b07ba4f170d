/*
 * Exchanges lesson results and mastered lessons with the web service. Both setters turn their data
 * into a text and pass it to SendLessons, which sends it as a signed request; GetMasteryData makes
 * a typed call instead.
 */
namespace Veltrix.Accounts;

public static partial class UserService
{
    public const string GET_LESSON_MASTERY = "GetLessonMastery";
    public const string SET_LESSON_MASTERY = "SetLessonMastery";
    public const string SET_LESSON_STATUS = "SetLessonStatus";

    public static void GetMasteryData(ServiceEventHandler? callback, object? userData) =>
        ServiceCall<MasteryData>.Create(NewRequest(GET_LESSON_MASTERY, callback, userData)).DoGet();

    public static void SetMasteryData(MasteryData masteryData, ServiceEventHandler? callback, object? userData) =>
        SendLessons(SET_LESSON_MASTERY, Utilities.ProcessSendObject(masteryData), callback, userData);

    public static void SetLessonData(LessonData lessonData, ServiceEventHandler? callback, object? userData) =>
        SendLessons(SET_LESSON_STATUS, Utilities.ProcessSendObject(lessonData), callback, userData);

    /// <summary>
    /// Both kinds of lessons travel in the same parameter, so besides the text only the method name
    /// tells them apart.
    /// </summary>
    private static void SendLessons(string method, string lessons, ServiceEventHandler? callback, object? userData)
    {
        ServiceRequest request = NewRequest(method, callback, userData);
        request.AddParam(PARAM_CONTENT_XML, lessons);
        SendSigned(request);
    }
}
