namespace Veltrix.Accounts;

/// <summary>Receives a user's friend code.</summary>
public delegate void BuddyCodeEventHandler(string buddyCode);

// The logged-in user.
public partial class UserInfo
{
    private const double MAX_DAYS_TO_BIRTHDAY = 3.0;

    private static UserInfo? mInstance;
    private static RecordRequest? mPendingRequest;
    private static UserSession mUserSession = new();
    private static bool mHasFailed;
    private static string mBuddyCode = "";
    private static BuddyCodeEventHandler? mBuddyCodeCallback;
    private static string mUserToken = "";

    public static UserInfo? pInstance => mInstance;

    public static bool pIsReady => mInstance is not null;

    /// <summary>Whether the record could not be loaded; <see cref="Init()"/> tries again.</summary>
    public static bool pHasFailed => mHasFailed;

    public static string pBuddyCode => mBuddyCode;

    /// <summary>The token with which the record was loaded.</summary>
    public static string pUserToken => mUserToken;

    public static string pParentUserID => mInstance?.ParentUserID ?? "";

    /// <summary>Requests the record, unless it is loaded or already requested.</summary>
    public static void Init()
    {
        if (mInstance is null && mPendingRequest is null)
        {
            mPendingRequest = new RecordRequest();
            mHasFailed = false;
            UserService.GetUserInfoByApiToken(WsGetEventHandler, mPendingRequest);
        }
    }

    /// <summary>Uses a record that came with another response.</summary>
    public static void Init(UserInfo userInfo)
    {
        mHasFailed = false;
        mInstance = userInfo;
        VlxDebug.LogWarning(Describe(userInfo) + " IsApproved: " + userInfo.IsApproved);
    }

    public static void Reset()
    {
        mBuddyCode = "";
        mBuddyCodeCallback = null;
        mUserSession = new UserSession();
        mPendingRequest = null;
        mHasFailed = false;
        mInstance = null;
    }

    /// <summary>Clears the user and the token. <see cref="Reset"/> alone keeps the token, which stays valid on a change between parent and child.</summary>
    public static void LogOut()
    {
        Reset();
        mUserToken = "";
    }

    /// <summary>Passes the friend code to the callback, and requests it first if it is unknown. Only the latest callback receives the response.</summary>
    public static void GetBuddyCode(BuddyCodeEventHandler callback)
    {
        if (mBuddyCode.Length == 0)
        {
            ForceGetBuddyCode(callback);
        }
        else
        {
            mBuddyCodeCallback = callback;
            callback(mBuddyCode);
        }
    }

    /// <summary>Whether the friend code could not be loaded. Only <see cref="ForceGetBuddyCode"/> tries again.</summary>
    public static bool pHasBuddyCodeFailed => mBuddyCode.StartsWith('?');

    public static void ForceGetBuddyCode(BuddyCodeEventHandler callback)
    {
        mBuddyCodeCallback = callback;
        UserService.GetFriendCode(mInstance?.UserID ?? "", WsGetEventHandler, mUserSession);
    }

    /// <summary>Returns the age in years, or 0 if it is unknown.</summary>
    public static int GetAge() => mInstance?.Age ?? 0;

    public static Gender GetGender() => mInstance?.GenderID ?? Gender.Unknown;

    public static string GetPartner() => mInstance?.Partner ?? "";

    /// <summary>Whether the user's birthday is at most three days away.</summary>
    public static bool IsBirthdayWeek()
    {
        if (mInstance?.BirthDate is not { } birthDate)
        {
            return false;
        }
        DateTime now = ServerTime.pIsReady ? ServerTime.pCurrentTime.ToLocalTime() : Runtime.Current.Options.TimeProvider.GetLocalNow().DateTime;
        return IsNear(now.Year - 1) || IsNear(now.Year) || IsNear(now.Year + 1);

        // Around New Year, the nearest birthday can be in the year before or after.
        bool IsNear(int year)
        {
            int day = Math.Min(birthDate.Day, DateTime.DaysInMonth(year, birthDate.Month));
            DateTime birthday = new DateTime(year, birthDate.Month, day).Add(birthDate.TimeOfDay);
            return Math.Abs((now - birthday).TotalDays) <= MAX_DAYS_TO_BIRTHDAY;
        }
    }

    /// <summary>Handles the responses to both requests; those for a user who has logged out since are ignored.</summary>
    private static void WsGetEventHandler(string serviceType, ServiceEvent serviceEvent, float progress, object? result, object? userData)
    {
        if (!serviceEvent.IsFinal())
        {
            return;
        }
        if (serviceType == UserService.GET_USERINFO_BY_TOKEN && userData == mPendingRequest)
        {
            mPendingRequest = null;
            OnRecordReceived(serviceEvent, result as UserInfo);
        }
        else if (serviceType == UserService.GET_FRIEND_CODE && userData == mUserSession)
        {
            OnBuddyCodeReceived(serviceEvent, result as string);
        }
    }

    private static void OnRecordReceived(ServiceEvent serviceEvent, UserInfo? record)
    {
        if (record is null)
        {
            VlxDebug.LogError(
                serviceEvent == ServiceEvent.ERROR ? "WEB SERVICE CALL GetUserInfo FAILED!!!" : "WEB SERVICE CALL GetUserInfo RETURNED NO DATA!!!", 0);
            // A record that came with another response in the meantime is kept.
            mHasFailed = mInstance is null;
            return;
        }
        mInstance = record;
        mUserToken = WebService.pUserToken;
        VlxDebug.LogWarning(Describe(record));
    }

    private static void OnBuddyCodeReceived(ServiceEvent serviceEvent, string? code)
    {
        if (serviceEvent == ServiceEvent.ERROR)
        {
            VlxDebug.LogError("WEB SERVICE CALL GetFriendCode FAILED!!!", 0);
            mBuddyCode = "?ERROR?";
        }
        else if (string.IsNullOrEmpty(code))
        {
            VlxDebug.LogError("WEB SERVICE CALL GetFriendCode RETURNED NO DATA!!!", 0);
            mBuddyCode = "?EMPTY?";
        }
        else
        {
            mBuddyCode = code;
        }
        mBuddyCodeCallback?.Invoke(mBuddyCode);
    }

    private static string Describe(UserInfo user) =>
        $"User ID is {user.UserID} MMO enabled: {user.MultiplayerEnabled} Chat enabled: {user.OpenChatEnabled}";

    /// <summary>Identifies a request for the record, so that responses to older requests are ignored.</summary>
    private sealed class RecordRequest;
}
