using Veltrix.Achievement;

namespace Veltrix.Accounts;

/// <summary>Receives the ranks of other users, or null if they could not be loaded.</summary>
public delegate void UserRankDataEventHandler(UserRankData[]? userRankData, object? inUserData);

/// <summary>Another user's rank, as sent by the server.</summary>
public partial class UserRankData
{
    public Guid UserID;
    public int Points;
    public UserRank? CurrentRank;
    public UserRank? MemberRank;
    public UserRank? NextRank;
}

/// <summary>The ranks of all point types, and the logged-in user's points.</summary>
public partial class UserRankData
{
    private static ArrayOfUserAchievementInfo? mInstance;
    private static bool mInitialized;
    private static Dictionary<int, List<UserRank>>? mRanks;
    private static Dictionary<int, RankAttribute[]>? mRankAttributeData;
    private static UserSession? mUserSession;

    /// <summary>Whether reloading the points failed, so that the current ones may be outdated.</summary>
    private static bool mIsOutdated;

    /// <summary>Called with the new rank when points of any type reach a higher one.</summary>
    public static Action<int>? OnRankUpdate { get; set; }

    /// <summary>The logged-in user's player points and level.</summary>
    public static UserAchievementInfo? pInstance => GetUserAchievementInfoByType(UserRankType.UserRank);

    public static bool pIsReady => mInstance is not null && mRanks is not null && mRankAttributeData is not null;

    /// <summary>Whether loading the user's points failed; <see cref="Init()"/> tries again.</summary>
    public static bool pHasFailed { get; private set; }

    /// <summary>Loads the ranks and points that are not loaded yet.</summary>
    public static void Init()
    {
        if (!mInitialized)
        {
            mInitialized = true;
            AchievementService.GetAllRanks(WsGetEventHandler, null);
            TempServices.GetRankAttributeData(WsGetEventHandler, null);
        }
        if (mInstance is null)
        {
            LoadPoints();
        }
    }

    /// <summary>Uses points that came with another response, instead of loading them.</summary>
    public static void Init(ArrayOfUserAchievementInfo userAchievementInfo)
    {
        mInstance = userAchievementInfo;
        Init();
    }

    public static void Init(UserAchievementInfo[] userAchievementInfo) => Init(new ArrayOfUserAchievementInfo { UserAchievementInfo = userAchievementInfo });

    /// <summary>Reloads the user's points.</summary>
    public static void ReInit()
    {
        mInstance = null;
        LoadPoints();
    }

    /// <summary>Loads the user's points. The current ones stay until the response arrives.</summary>
    public static void LoadPoints()
    {
        pHasFailed = mIsOutdated = false;
        mUserSession ??= new UserSession();
        AchievementService.GetUserAchievements(WsGetEventHandler, mUserSession);
    }

    /// <summary>Reloads the points if the last reload failed.</summary>
    public static void Resume()
    {
        if (mIsOutdated)
        {
            LoadPoints();
        }
    }

    /// <summary>Clears the user's points; the ranks stay, because they are the same for every user.</summary>
    public static void Reset()
    {
        mInstance = null;
        mUserSession = null;
        pHasFailed = mIsOutdated = false;
    }

    public static void InitRanks() => mRanks = [];

    public static void InitRankAttributeData() => mRankAttributeData = [];

    /// <summary>Loads another user's rank; the callback is not called if the request fails.</summary>
    public static void GetUserRankByUserID(string userID, UserRankDataEventHandler userRankEventHandler, object? inUserData) =>
        AchievementService.GetRankByUserID(userID, WsGetEventHandler, new RankCallback(userRankEventHandler, inUserData));

    /// <summary>Loads the ranks of other users.</summary>
    public static void GetUserRankByUserID(string[] userIDs, UserRankDataEventHandler userRankEventHandler, object? inUserData)
    {
        Guid[] users = Array.ConvertAll(userIDs, static id => Guid.TryParse(id, out Guid user) ? user : default);
        AchievementService.GetRankByUserIDs(users, WsGetEventHandler, new RankCallback(userRankEventHandler, inUserData));
    }
}
