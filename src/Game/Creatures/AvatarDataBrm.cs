namespace Brindlemoor.Creatures;

/// <summary>
/// The player's own figure as others see it. Nobody is kept waiting when the services fail: the game goes on with what there is,
/// and the next scene tries again.
/// </summary>
public static class AvatarDataBrm
{
    /// <summary>Stands for the player's time in the game: an answer that comes after the log-out is not the next one's.</summary>
    private static object mSignIn = new();
    private static bool mIsAsking;
    private static bool mIsUnsaved;

    /// <summary>The first question after the sign-in has ended, well or not.</summary>
    public static bool pIsReady { get; private set; }

    /// <summary>The record; none before it has arrived.</summary>
    public static AvatarData? pAvatarData { get; private set; }

    public static void Init()
    {
        // An unsaved record isn't just sent again: the player may have dressed the figure since.
        if (!mIsAsking && (pAvatarData is null || mIsUnsaved))
        {
            mIsAsking = true;
            AvatarService.GetAvatarData(OnRecord, mSignIn);
        }
    }

    public static void Reset()
    {
        mSignIn = new object();
        pAvatarData = null;
        pIsReady = mIsAsking = mIsUnsaved = false;
    }

    private static void Save(AvatarData record)
    {
        mIsAsking = mIsUnsaved = true;
        AvatarService.SetAvatar(record, OnSaved, mSignIn);
    }

    private static void OnRecord(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal() || inUserData != mSignIn)
        {
            return;
        }
        mIsAsking = false;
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
        if (!inEvent.IsFinal() || inUserData != mSignIn)
        {
            return;
        }
        mIsAsking = false;
        pIsReady = true;
        mIsUnsaved = inObject is not SetAvatarResult { Success: true };
        if (inObject is SetAvatarResult { Success: false } refusal)
        {
            VlxDebug.LogError("Set Avatar Failed. Status Code: " + refusal.StatusCode);
        }
    }
}
