using Veltrix.Achievement;

namespace Veltrix.Accounts;

/// <summary>Gets the ranks of other users; none when they could not be asked for.</summary>
public delegate void UserRankDataEventHandler(UserRankData[]? userRankData, object? inUserData);

/// <summary>A user's rank, as the server tells it of others.</summary>
public partial class UserRankData
{
    public Guid UserID;
    public int Points;
    public UserRank? CurrentRank;
    public UserRank? MemberRank;
    public UserRank? NextRank;
}

/// <summary>The ranks of all point types, and the signed-in user's points.</summary>
public partial class UserRankData
{
    private static ArrayOfUserAchievementInfo? mInstance;
    private static bool mInitialized;
    private static Dictionary<int, List<UserRank>>? mRanks;
    private static Dictionary<int, RankAttribute[]>? mRankAttributeData;
    private static SignIn? mSignIn;

    /// <summary>The points could not be read again, and may have changed since.</summary>
    private static bool mIsOutdated;

    /// <summary>Told the new player level, or whatever rank the points have reached.</summary>
    public static Action<int>? OnRankUpdate { get; set; }

    /// <summary>The user's points as a player.</summary>
    public static UserAchievementInfo? pInstance => GetUserAchievementInfoByType(UserRankType.UserRank);

    public static bool pIsReady => mInstance is not null && mRanks is not null && mRankAttributeData is not null;

    /// <summary>The user's points could not be loaded; another <see cref="Init()"/> tries again.</summary>
    public static bool pHasFailed { get; private set; }

    /// <summary>Loads what is not there yet.</summary>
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

    /// <summary>Takes the user's points as they came with another answer.</summary>
    public static void Init(ArrayOfUserAchievementInfo userAchievementInfo)
    {
        mInstance = userAchievementInfo;
        Init();
    }

    public static void Init(UserAchievementInfo[] userAchievementInfo) => Init(new ArrayOfUserAchievementInfo { UserAchievementInfo = userAchievementInfo });

    /// <summary>Loads the user's points anew.</summary>
    public static void ReInit()
    {
        mInstance = null;
        LoadPoints();
    }

    /// <summary>Reads the points again that a lost answer has left as they were.</summary>
    public static void Resume()
    {
        if (mIsOutdated)
        {
            LoadPoints();
        }
    }

    /// <summary>Forgets the user; the ranks are the same for everyone.</summary>
    public static void Reset()
    {
        mInstance = null;
        mSignIn = null;
        pHasFailed = mIsOutdated = false;
    }

    public static void InitRanks() => mRanks = [];

    public static void InitRankAttributeData() => mRankAttributeData = [];

    /// <summary>Asks for another user's rank; there is no answer when the call fails.</summary>
    public static void GetUserRankByUserID(string userID, UserRankDataEventHandler userRankEventHandler, object? inUserData) =>
        AchievementService.GetRankByUserID(userID, WsGetEventHandler, new Question(userRankEventHandler, inUserData));

    /// <summary>Asks for the ranks of other users.</summary>
    public static void GetUserRankByUserID(string[] userIDs, UserRankDataEventHandler userRankEventHandler, object? inUserData) =>
        AchievementService.GetRankByUserIDs(Array.ConvertAll(userIDs, static id => Guid.TryParse(id, out Guid user) ? user : default), WsGetEventHandler, new Question(userRankEventHandler, inUserData));

    private static void LoadPoints()
    {
        pHasFailed = mIsOutdated = false;
        mSignIn ??= new SignIn();
        AchievementService.GetUserAchievements(WsGetEventHandler, mSignIn);
    }
}
