namespace Veltrix.Accounts;

/// <summary>Gets a user's friend code.</summary>
public delegate void BuddyCodeEventHandler(string buddyCode);

// The signed-in user.
public partial class UserInfo
{
    private const double BIRTHDAY_DAYS = 3.0;

    private static UserInfo? mInstance;
    private static Question? mQuestion;
    private static SignIn mSignIn = new();
    private static bool mHasFailed;
    private static string mBuddyCode = "";
    private static BuddyCodeEventHandler? mBuddyCodeCallback;
    private static string mUserToken = "";

    public static UserInfo? pInstance => mInstance;

    public static bool pIsReady => mInstance is not null;

    /// <summary>The record was asked for and did not come; <see cref="Init()"/> asks again.</summary>
    public static bool pHasFailed => mHasFailed;

    public static string pBuddyCode => mBuddyCode;

    /// <summary>The token with which the record was fetched.</summary>
    public static string pUserToken => mUserToken;

    public static string pParentUserID => mInstance?.ParentUserID ?? "";

    /// <summary>Asks for the record, once for each sign-in.</summary>
    public static void Init()
    {
        if (mInstance is null && mQuestion is null)
        {
            mQuestion = new Question();
            mHasFailed = false;
            UserService.GetUserInfoByApiToken(WsGetEventHandler, mQuestion);
        }
    }

    /// <summary>Takes a record that came with another answer.</summary>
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
        mSignIn = new SignIn();
        mQuestion = null;
        mHasFailed = false;
        mInstance = null;
    }

    /// <summary>Forgets the user together with the token, which outlasts a change between a parent and a child.</summary>
    public static void SignOut()
    {
        Reset();
        mUserToken = "";
    }

    /// <summary>Hands the friend code over, fetching it when it isn't known. Only the last who asked gets the answer.</summary>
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

    /// <summary>Whether the friend code was fetched in vain, which only a forced call tries again.</summary>
    public static bool pIsBuddyCodeLost => mBuddyCode.StartsWith('?');

    public static void ForceGetBuddyCode(BuddyCodeEventHandler callback)
    {
        mBuddyCodeCallback = callback;
        UserService.GetFriendCode(mInstance?.UserID ?? "", WsGetEventHandler, mSignIn);
    }

    /// <summary>In years; 0 when unknown.</summary>
    public static int GetAge() => mInstance?.Age ?? 0;

    public static Gender GetGender() => mInstance?.GenderID ?? Gender.Unknown;

    public static string GetPartner() => mInstance?.Partner ?? "";

    /// <summary>Whether the user's birthday is at most three days away.</summary>
    public static bool IsBirthdayWeek()
    {
        if (mInstance?.BirthDate is not { } birth)
        {
            return false;
        }
        DateTime now = ServerTime.pIsReady ? ServerTime.pCurrentTime.ToLocalTime() : Runtime.Current.Options.TimeProvider.GetLocalNow().DateTime;
        return IsNear(now.Year - 1) || IsNear(now.Year) || IsNear(now.Year + 1);

        // Around New Year the nearest birthday can be one of a neighbouring year.
        bool IsNear(int year)
        {
            int day = Math.Min(birth.Day, DateTime.DaysInMonth(year, birth.Month));
            DateTime birthday = new DateTime(year, birth.Month, day).Add(birth.TimeOfDay);
            return Math.Abs((now - birthday).TotalDays) <= BIRTHDAY_DAYS;
        }
    }

    /// <summary>The answer to both calls; those to a user who has signed out since are let go.</summary>
    private static void WsGetEventHandler(string serviceType, ServiceEvent serviceEvent, float progress, object? result, object? userData)
    {
        if (!serviceEvent.IsFinal())
        {
            return;
        }
        if (serviceType == UserService.GET_USERINFO_BY_TOKEN && userData == mQuestion)
        {
            mQuestion = null;
            TakeRecord(serviceEvent, result as UserInfo);
        }
        else if (serviceType == UserService.GET_FRIEND_CODE && userData == mSignIn)
        {
            TakeBuddyCode(serviceEvent, result as string);
        }
    }

    private static void TakeRecord(ServiceEvent serviceEvent, UserInfo? record)
    {
        if (record is null)
        {
            VlxDebug.LogError(serviceEvent == ServiceEvent.ERROR ? "WEB SERVICE CALL GetUserInfo FAILED!!!" : "WEB SERVICE CALL GetUserInfo RETURNED NO DATA!!!", 0);
            // A record that came with another answer meanwhile stays.
            mHasFailed = mInstance is null;
            return;
        }
        mInstance = record;
        mUserToken = WebService.pUserToken;
        VlxDebug.LogWarning(Describe(record));
    }

    private static void TakeBuddyCode(ServiceEvent serviceEvent, string? code)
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

    /// <summary>One asking for the record; the answer to an older one is let go.</summary>
    private sealed class Question;
}
