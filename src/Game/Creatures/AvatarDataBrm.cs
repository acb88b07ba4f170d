namespace Brindlemoor.Creatures;

/// <summary>The player's avatar as others see it. If the server fails, the game goes on with the data it has, and the next scene tries again.</summary>
public static class AvatarDataBrm
{
    private static UserSession mUserSession = new();
    private static bool mIsRequesting;
    private static bool mIsUnsaved;

    /// <summary>Whether the first request after the login has ended, successfully or not.</summary>
    public static bool pIsReady { get; private set; }

    /// <summary>Null until it is loaded.</summary>
    public static AvatarData? pAvatarData { get; private set; }

    public static void Init()
    {
        // An unsaved record is loaded again instead of resent, because the player may have changed the avatar since.
        if (!mIsRequesting && (pAvatarData is null || mIsUnsaved))
        {
            mIsRequesting = true;
            AvatarService.GetAvatarData(OnRecordLoaded, mUserSession);
        }
    }

    public static void Reset()
    {
        mUserSession = new UserSession();
        pAvatarData = null;
        pIsReady = mIsRequesting = mIsUnsaved = false;
    }

    private static void Save(AvatarData record)
    {
        mIsRequesting = mIsUnsaved = true;
        AvatarService.SetAvatar(record, OnSaved, mUserSession);
    }

    private static void OnRecordLoaded(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal() || inUserData != mUserSession)
        {
            return;
        }
        mIsRequesting = false;
        if (inEvent == ServiceEvent.ERROR)
        {
            VlxDebug.LogError("WEB SERVICE CALL GetAvatarData FAILED!!!");
            pIsReady = true;
        }
        else if (inObject is AvatarData record)
        {
            pAvatarData = record;
            mIsUnsaved = false;
            if (!LoginManager.pLoginAsGuest && UserInfo.pInstance is { Username.Length: > 0 } user && record.DisplayName != user.Username)
            {
                record.DisplayName = user.Username;
                Save(record);
            }
            pIsReady = true;
        }
        else
        {
            pAvatarData = new AvatarData(AvatarData.VERSION) { GenderType = Gender.Female, SetUserNameToDisplayName = true };
            Save(pAvatarData);
        }
    }

    private static void OnSaved(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal() || inUserData != mUserSession)
        {
            return;
        }
        mIsRequesting = false;
        pIsReady = true;
        mIsUnsaved = inObject is not SetAvatarResult { Success: true };
        if (inObject is SetAvatarResult { Success: false } refusal)
        {
            VlxDebug.LogError("Set Avatar Failed. Status Code: " + refusal.StatusCode);
        }
    }
}
