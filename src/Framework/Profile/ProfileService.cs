/*
 * Sends the web service requests that read and save profile data. Each method builds a request for
 * the profile server through NewRequest, adds its parameters and starts a call typed with the
 * expected response: DoGet for reading, DoSet for saving. Nothing is returned directly; the
 * outcome goes to the callback, along with the caller's user data.
 */
using System.Globalization;
using System.Linq;

namespace Veltrix.Profile;

/// <summary>Requests about user profiles.</summary>
public static class ProfileService
{
    /// <summary>
    /// These names are passed on as the service methods to call, so they must match the server's.
    /// </summary>
    public const string GET_USER_PROFILE = "GetUserProfile";
    public const string GET_USER_PROFILE_BY_USER_ID = "GetUserProfileByUserID";
    public const string GET_QUESTIONS = "GetQuestions";
    public const string GET_USER_ANSWERS = "GetUserAnswers";
    public const string SET_USER_PROFILE_ANSWERS = "SetUserProfileAnswers";

    /// <summary>Gets the profile of the logged-in user.</summary>
    public static void GetUserProfile(ServiceEventHandler callback, object? userData) =>
        ServiceCall<UserProfileData>.Create(NewRequest(GET_USER_PROFILE, callback, userData)).DoGet();

    public static void GetUserProfileByUserID(string userID, ServiceEventHandler callback, object? userData)
    {
        ServiceRequest request = NewRequest(GET_USER_PROFILE_BY_USER_ID, callback, userData);
        request.AddParam("userId", userID);
        ServiceCall<UserProfileData>.Create(request).DoGet();
    }

    public static void GetQuestions(bool activeOnly, ServiceEventHandler callback, object? userData)
    {
        ServiceRequest request = NewRequest(GET_QUESTIONS, callback, userData);
        request.AddParam("activeOnly", activeOnly);
        ServiceCall<ProfileQuestionData>.Create(request).DoGet();
    }

    public static void GetUserAnswers(ServiceEventHandler callback, object? userData) =>
        ServiceCall<UserAnswerData>.Create(NewRequest(GET_USER_ANSWERS, callback, userData)).DoGet();

    /// <summary>
    /// Sends only answer IDs, without the questions they belong to. A null array throws before
    /// anything is sent.
    /// </summary>
    public static void SetUserProfileAnswers(int[] answers, ServiceEventHandler callback, object? userData)
    {
        ServiceRequest request = NewRequest(SET_USER_PROFILE_ANSWERS, callback, userData);
        // The IDs go as one text parameter, so 227 and 33 become "227,33"; an empty array gives an
        // empty text. The invariant culture keeps the format independent of the device's language.
        request.AddParam("profileAnswerIDs", string.Join(',', answers.Select(static id => id.ToString(CultureInfo.InvariantCulture))));
        // NORESULT marks a call without response data, so object merely fills the type parameter.
        ServiceCall<object>.Create(request, ServiceCallType.NORESULT).DoSet();
    }

    private static ServiceRequest NewRequest(string method, ServiceEventHandler callback, object? userData) =>
        WebService.NewRequest(WebService.mProfileURL, method, callback, userData);
}
