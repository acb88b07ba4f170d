namespace Veltrix.Avatars;

/// <summary>The calls for users' figures.</summary>
public static class AvatarService
{
    public const string GET_AVATAR = "GetAvatar";
    public const string GET_AVATAR_BY_USER_ID = "GetAvatarByUserID";
    public const string SET_AVATAR = "SetAvatar";
    public const string GET_AVATAR_DISPLAY_DATA = "GetAvatarDisplayData";
    public const string GET_AVATAR_DISPLAY_DATA_BY_USER_ID = "GetAvatarDisplayDataByUserID";
    public const string PARAM_USER_ID = "userID";

    private const string PARAM_CONTENT_XML = "contentXML";

    /// <summary>The signed-in user's figure; none for who has none yet.</summary>
    public static void GetAvatarData(ServiceEventHandler? inCallback, object? inUserData)
    {
        ServiceRequest request = WebService.NewRequest(WebService.mContentURL, GET_AVATAR, Tidy(inCallback), inUserData);
        var call = ServiceCall<AvatarData>.Create(request);
        // A garbled answer must not pass for a user without a figure: the next save would overwrite it.
        call.pMustBeReadable = true;
        call.DoGet();
    }

    /// <param name="inUserID">Whose figure.</param>
    /// <param name="inCallback">Gets it.</param>
    /// <param name="inUserData">Handed to the callback.</param>
    public static void GetAvatarByUserID(string inUserID, ServiceEventHandler? inCallback, object? inUserData)
    {
        ServiceRequest request = WebService.NewRequest(WebService.mContentURL, GET_AVATAR_BY_USER_ID, Tidy(inCallback), inUserData);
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

    /// <summary>What others may see of the signed-in user.</summary>
    public static void GetAvatarDisplayData(ServiceEventHandler? inCallback, object? inUserData) =>
        ServiceCall<AvatarDisplayData>.Create(WebService.NewRequest(WebService.mContentURL, GET_AVATAR_DISPLAY_DATA, Tidy(inCallback), inUserData)).DoGet();

    public static void GetAvatarDisplayDataByUserID(string userID, ServiceEventHandler? inCallback, object? inUserData)
    {
        ServiceRequest request = WebService.NewRequest(WebService.mContentURL, GET_AVATAR_DISPLAY_DATA_BY_USER_ID, Tidy(inCallback), inUserData);
        request.AddParam(PARAM_USER_ID, userID);
        ServiceCall<AvatarDisplayData>.Create(request).DoGet();
    }

    /// <summary>Hands on records in which others can have left nothing that breaks a figure.</summary>
    private static ServiceEventHandler? Tidy(ServiceEventHandler? callback) => callback is null ? null : (type, serviceEvent, progress, answer, userData) =>
    {
        ((answer as AvatarDisplayData)?.AvatarData ?? answer as AvatarData)?.Tidy();
        callback(type, serviceEvent, progress, answer, userData);
    };
}
