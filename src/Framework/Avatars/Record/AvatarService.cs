namespace Veltrix.Avatars;

/// <summary>Web-service calls for users' figures.</summary>
public static class AvatarService
{
    public const string GET_AVATAR = "GetAvatar";
    public const string GET_AVATAR_BY_USER_ID = "GetAvatarByUserID";
    public const string SET_AVATAR = "SetAvatar";
    public const string GET_AVATAR_DISPLAY_DATA = "GetAvatarDisplayData";
    public const string GET_AVATAR_DISPLAY_DATA_BY_USER_ID = "GetAvatarDisplayDataByUserID";
    public const string PARAM_USER_ID = "userID";

    private const string PARAM_CONTENT_XML = "contentXML";

    /// <summary>Loads the logged-in user's figure; the result is null if there is none yet.</summary>
    public static void GetAvatarData(ServiceEventHandler? inCallback, object? inUserData)
    {
        ServiceRequest request = WebService.NewRequest(WebService.mContentURL, GET_AVATAR, SanitizeResult(inCallback), inUserData);
        var call = ServiceCall<AvatarData>.Create(request);
        // An unreadable response must not look like a user without a figure: the next save would overwrite the figure.
        call.pMustBeReadable = true;
        call.DoGet();
    }

    public static void GetAvatarByUserID(string inUserID, ServiceEventHandler? inCallback, object? inUserData)
    {
        ServiceRequest request = WebService.NewRequest(WebService.mContentURL, GET_AVATAR_BY_USER_ID, SanitizeResult(inCallback), inUserData);
        request.AddParam(PARAM_USER_ID, inUserID);
        ServiceCall<AvatarData>.Create(request).DoGet();
    }

    public static void SetAvatar(AvatarData inData, ServiceEventHandler? inCallback, object? inUserData)
    {
        ServiceRequest request = WebService.NewRequest(WebService.mContentV2URL, SET_AVATAR, inCallback, inUserData);
        request.AddParam(PARAM_CONTENT_XML, Utilities.ProcessSendObject(inData));
        WebService.Sign(request);
        ServiceCall<SetAvatarResult>.Create(request).DoSet();
    }

    /// <summary>Loads the logged-in user's public data.</summary>
    public static void GetAvatarDisplayData(ServiceEventHandler? inCallback, object? inUserData) =>
        ServiceCall<AvatarDisplayData>
            .Create(WebService.NewRequest(WebService.mContentURL, GET_AVATAR_DISPLAY_DATA, SanitizeResult(inCallback), inUserData))
            .DoGet();

    public static void GetAvatarDisplayDataByUserID(string userID, ServiceEventHandler? inCallback, object? inUserData)
    {
        ServiceRequest request = WebService.NewRequest(WebService.mContentURL, GET_AVATAR_DISPLAY_DATA_BY_USER_ID, SanitizeResult(inCallback), inUserData);
        request.AddParam(PARAM_USER_ID, userID);
        ServiceCall<AvatarDisplayData>.Create(request).DoGet();
    }

    /// <summary>Wraps a callback so that it gets avatar data without invalid values, which other users could have put there.</summary>
    private static ServiceEventHandler? SanitizeResult(ServiceEventHandler? callback) =>
        callback is null ? null : (type, serviceEvent, progress, result, userData) =>
        {
            ((result as AvatarDisplayData)?.AvatarData ?? result as AvatarData)?.Sanitize();
            callback(type, serviceEvent, progress, result, userData);
        };
}
