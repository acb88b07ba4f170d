namespace Veltrix.Avatars;

/// <summary>Loads the public data of a user and keeps it.</summary>
public class AvatarDisplayDataInstance
{
    /// <summary>The logged-in user's data.</summary>
    public static AvatarDisplayDataInstance? pInstance { get; private set; }

    public static bool pIsReady => pInstance is { pIsDataReady: true };

    /// <summary>Null until it is loaded.</summary>
    public AvatarDisplayData? pAvatarDisplayData { get; private set; }

    public bool pIsDataReady => pAvatarDisplayData is not null;

    /// <summary>Loads the logged-in user's data, once.</summary>
    public static AvatarDisplayDataInstance Init()
    {
        if (pInstance is null)
        {
            pInstance = new AvatarDisplayDataInstance();
            pInstance.GetData();
        }
        return pInstance;
    }

    /// <summary>Loads the data of any user. For other users, each call creates a new instance.</summary>
    public static AvatarDisplayDataInstance Init(string userID)
    {
        if (userID == UserInfo.pInstance?.UserID)
        {
            return Init();
        }
        var instance = new AvatarDisplayDataInstance();
        instance.GetData(userID);
        return instance;
    }

    /// <summary>Clears the data of a player who logs out.</summary>
    public static void Reset() => pInstance = null;

    public void GetData() => AvatarService.GetAvatarDisplayData(WsEventHandler, null);

    public void GetData(string uid) => AvatarService.GetAvatarDisplayDataByUserID(uid, WsEventHandler, null);

    public string? GetDisplayName() => pAvatarDisplayData?.GetDisplayName();

    public void WsEventHandler(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent == ServiceEvent.COMPLETE && inType is AvatarService.GET_AVATAR_DISPLAY_DATA or AvatarService.GET_AVATAR_DISPLAY_DATA_BY_USER_ID)
        {
            pAvatarDisplayData = inObject as AvatarDisplayData;
        }
    }
}
